#pragma once

// The host opens a box of the campaign map: the player gets its diamonds, and they fly to their counter.
void OpenCampaignBox(int diamonds);
