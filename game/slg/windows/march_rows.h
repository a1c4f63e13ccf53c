// The rows that describe single marches: who is coming, with what, and when. The windows on rallies and on
// reinforcements share their layout, "slg_popup_corps_muster_details_res_btn.ani".
#pragma once

#include <string>

#include "host/ref.h"

class CountdownLabels;
class Node;
struct PlayerSimpleRecord;
struct SLGMarchData;

// The power is written as given. The nation only matters for the default head.
void ShowMarchRow(const Ref<Node>& row, const SLGMarchData& march, const Ref<PlayerSimpleRecord>& sender,
                  const std::string& power, int nation);
// How much longer the march is on its way, and then that it has arrived.
void ShowArrival(const Ref<Node>& row, const SLGMarchData& march, CountdownLabels& countdowns);
// A free place, and what it invites to.
void ShowFreeRow(const Ref<Node>& row, const std::string& invitation);
