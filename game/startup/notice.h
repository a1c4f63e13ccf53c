// The notices and the age warning that lie on the host's login window before the game starts.
#pragma once

void InstallNoticeCallbacks();
