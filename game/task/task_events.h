// Events of this feature alone.
#pragma once

// All tasks have been loaded anew. Whoever has asked for them repaints itself; the list beside the HUD hears it here.
inline constexpr int kTasksLoaded = 10901;
