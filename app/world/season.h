// The sample world's season of attacks on cities.
#pragma once

bool BeginNextSampleSeason();  // ahead of time; false when there is none
