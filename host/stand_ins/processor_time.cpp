// Yours measures it. Here it only counts how often it was read, so that the same steps give the same result.
#include "host/clock.h"

std::int64_t host::Clocks::ProcessorTime() { return processorTime += processorTick; }
