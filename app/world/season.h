// The sample world's season of attacks on cities.
#pragma once

class LocalServer;

bool BeginNextSampleSeason(LocalServer& server);  // ahead of time; false when there is none
