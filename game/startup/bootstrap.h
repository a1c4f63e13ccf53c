// The boot of the layer: from the host's first call to the first scene, and the list that the host loads once the game
// may start.
#pragma once

#include <string>

#include "host/script_handler.h"

namespace bootstrap {

// Both set a host up once: a second call of main only shows the first scene again.
void main();        // sets the engine up, starts the crash reporter on phones, shows the first scene
void at_startup();  // ends with the game's initialisation
void Exit();        // lets go of everything that was held; for a host that boots again

}  // namespace bootstrap

inline constexpr host::Layer kGameLayer{bootstrap::main, bootstrap::at_startup};

// The client's version as major and minor number joined by a point; also told to the crash reporter on phones.
std::string GetClientVersionText();

// ---- Given by the game's interfaces; nothing here calls them yet ----

// Writes a console line for every node that is shown or held: "#", its number and what it is. For developers.
void PrintAllObjects();
