// There are none.
#include "host/platform.h"

bool HostDataLibrary::GameSDK_IsADReady(int) const { return false; }
void HostDataLibrary::GameSDK_ShowAD(int) {}
