// The sample player's expedition, as others speak of it.
#pragma once

int CountSampleStars(int trial);  // one of ExpeditionType
