// The sample player's tasks.
#pragma once

class LocalServer;

// Something has happened that tasks may ask for: the player hears at once which have got on.
void CountSampleTasks(LocalServer& server);
