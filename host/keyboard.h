// The device's keyboard: what the player types goes into the edit box that his finger has touched.
#pragma once

#include "host/ui/widgets.h"

namespace host {

// Show a keyboard while there is one. The editing has begun already: pass on the text by ChangeText, and by PressReturn
// that the player has pressed return or put the keyboard away. His next touch beside the box does the same.
Ref<EditBox> GetTouchedBox();
void ForgetTouchedBox();  // its editing has ended

}  // namespace host
