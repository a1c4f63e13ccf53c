// The rows that tell of marches one by one: who comes, with what, and when. The windows on rallies and on
// reinforcements share their layout, "slg_popup_corps_muster_details_res_btn.ani".
#pragma once

#include <string>

#include "host/ref.h"

class CountdownLabels;
class Node;
struct PlayerSimpleRecord;
struct SLGMarchData;

// The power is written as it stands. The nation matters for the default head alone.
void ShowMarchRow(const Ref<Node>& row, const SLGMarchData& march, const Ref<PlayerSimpleRecord>& sender,
                  const std::string& power, int nation);
// How long the march is still on its way; then that it has come.
void ShowArrival(const Ref<Node>& row, const SLGMarchData& march, CountdownLabels& countdowns);
// A free place, and what it invites to.
void ShowFreeRow(const Ref<Node>& row, const std::string& invitation);
