// The sample alliance's maze, as others speak of it.
#pragma once

#include <cstdint>

struct MazeState;

MazeState DescribeSampleMaze();  // what the player has left to spend there
std::int64_t GetSampleMazeScore();  // its level, or the milliseconds that the whole maze took
