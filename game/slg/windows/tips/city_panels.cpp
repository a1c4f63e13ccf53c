// The tip of a player's city, and that of a resource point, where somebody may be gathering.
#include <algorithm>
#include <cmath>

#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/rounding.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/common/utils.h"
#include "game/common/warnings.h"
#include "game/corps/alliance_records.h"
#include "game/player/player_icons.h"
#include "game/player/player_records.h"
#include "game/player/profile.h"
#include "game/radar/data_radar.h"
#include "game/slg/data_slg.h"
#include "game/slg/enums.h"
#include "game/slg/slg_config.h"
#include "game/slg/windows/tips/union_map_tip.h"
#include "host/config_table.h"
#include "host/platform.h"

namespace {

// ---- Cities ----

SLGCity GetCity(const SLGUnitData& unit) {
  // A record is used only if it belongs to the unit's type. Otherwise an empty city is returned,
  // so the caller needs no check for null.
  if (unit.type == SLGObjectType::city && unit.city) return *unit.city;
  if (unit.type == SLGObjectType::shadowCity && unit.shadowCity) return *unit.shadowCity;
  return {};
}

// Writes the defence as "value/most" and sets the width of the bar. A share of 0.25 gives 37.5 of
// the 150 units, which is rounded down to 37.
void ShowDefence(const Ref<Node>& root, double defence) {
  constexpr std::int64_t kMost = 413;  // tunable
  constexpr double kFull = 150, kHeight = 12;
  const double most = GetSLGCfgNumberById(kMost);
  root->At("morale_anim/morale_label2")->setString(ToText(defence) + "/" + ToText(most));
  root->At("morale_anim/bar")->setContentSize({std::floor(GetShare(defence, most) * kFull), kHeight});
}

// Shows a city to its owner, to an ally or to others. The view type selects the animation and with
// it the buttons; OnClick then goes by the type of the button and needn't ask whose city it is.
class CityPanel final : public MapTipPanel {
 public:
  using MapTipPanel::MapTipPanel;

  void Show(bool isReturn) override;
  void OnClick(const Ref<Node>& button) override;
};

// Whether the tip is being redrawn makes no difference here: the animation plays from its start
// each time.
void CityPanel::Show(bool) {
  // Without a player record, an empty one stands in: name and head are then the defaults, and the
  // details button does nothing.
  const PlayerSimpleRecord owner = data.playerData ? *data.playerData : PlayerSimpleRecord();
  const SLGCity city = GetCity(*data.unit);
  UpdatePlayerHeadAndFrame(
      root->At("player_anim"), owner.headIcon.cfgId, owner.headFrame.cfgId, "world_chat", owner.nation);
  Set("name_label", owner.name);
  Set("fighting_label2", GlobleFunc.FormatThousand(city.power));
  Set("corps_label2", data.unionData ? data.unionData->name : tr("loc_guild_none"));
  Set("queue_label", "x" + ToText(city.defendCount));
  ShowDefence(root, city.defense);

  const auto label = [this](const char* button, const char* key) { Set(std::string(button) + "/btn_label", tr(key)); };
  if (opened.viewType == SLGMapTipType::player) {
    label("player_btn_anim1", "loc_slg_back");
    label("player_btn_anim2", "loc_corps_scrum_skill_name_4");
    Play("player2", false);
  } else if (opened.viewType == SLGMapTipType::ally) {
    label("ally_btn_anim1", "loc_slg_map_button_details");
    // With a march of the player's on record, the second button recalls it; without one, it sends
    // reinforcements. OnClick tests the same marchId, so label and action agree.
    label("ally_btn_anim2", opened.marchId != 0 ? "loc_slg_recall" : "loc_slg_map_button_reinforce");
    label("ally_btn_anim3", "loc_guild_help");
    // "ally2" is shown when there is a radar task with which this ally can be helped. The button
    // for it looks the task up again.
    Play(ArdarIsHelp(owner.playerId) ? "ally2" : "ally", false);
    // Posted for allies alone, and also when the tip is redrawn.
    PostEvent(EVENT_TYPE::e_event_trigger_event_enter_slg_ally_ui);
  } else {
    label("enemy_btn_anim1", "loc_slg_map_button_details");
    label("enemy_btn_anim2", "loc_guild_gather");
    label("enemy_btn_anim3", "loc_corps_table_button_attack");
    Play("enemy", false);
  }
}

// A button has one type, so at most one of the groups below applies. The number only tells the two
// "jidi" buttons apart: 1 leaves the map, 2 opens the window for the shield.
void CityPanel::OnClick(const Ref<Node>& button) {
  constexpr int kShieldWindow = 1024;
  const std::string type = button->buttonType();
  const int number = GetButtonNumber(*button);
  if (type == "jidi" && number == 1) QuitSLGMap();
  if (type == "jidi" && number == 2) OpenWindow(kShieldWindow);
  if (type == "xiangqing" && data.playerData) OpenOtherPlayerInfoWindow(data.playerData->playerId);
  if (type == "yuanzhu") opened.marchId != 0 ? Recall(opened.marchId) : March(SLGAtkType::reinforce);
  if (type == "bangzhu") {
    // The task may be gone since the tip was drawn. Then nothing is requested, but the tip closes
    // all the same.
    const auto task = data.playerData ? ArdarIsHelp(data.playerData->playerId) : Ref<RadarTaskRecord>();
    if (task) RequestRadarStartTask(task->taskId);
    close();
  }
  // Where CheckKingWarMap doesn't allow a rally, the player gets a warning and the tip isn't
  // closed here.
  if (type == "jijie") CheckKingWarMap() ? RallyOnPlace() : WarnKey("loc_activity_slg_king_war_tips_3");
}

// ---- Resource points ----

class ResourcePanel final : public MapTipPanel {
 public:
  using MapTipPanel::MapTipPanel;

  void Show(bool isReturn) override;
  void ShowInfo() override { ShowInfoText("collect_info", "collect_info", tr("loc_slg_resource_help")); }
  void OnClick(const Ref<Node>& button) override;
  void OnAnimationEnd(const Ref<Node>& node) override;

 private:
  void ShowButton() const;
  void ShowGathering(const SLGOccupier& occupier);

  int relation_ = 0;          // of the one who gathers there to the player; 0: nobody does
  std::int64_t marchId_ = 0;  // of those who gather there
  bool showsAmount_ = false;  // of gathering, in place of the time left
};

constexpr double kFullBar = 180;
constexpr const char* kGathererColours[] = {"{C=#299F00}", "{C=#169BEF}", "{C=#D64730}"};

// Links the resource code of a configuration row to its icon and to the event posted on opening.
struct Resource {
  int code;
  const char* icon;
  int event;  // for the guide; 0: none
};
constexpr Resource kResources[] = {
    {1, "icon_hud_gold.png", EVENT_TYPE::e_event_trigger_event_enter_slg_resource_gold_ui},
    {2, "icon_hud_wood.png", EVENT_TYPE::e_event_trigger_event_enter_slg_resource_wood_ui},
    {3, "icon_hud_oil.png", EVENT_TYPE::e_event_trigger_event_enter_slg_resource_oil_ui},
    {4, "icon_hud_iron.png", EVENT_TYPE::e_event_trigger_event_enter_slg_resource_steel_ui},
    {11, "icon_hud_diamond.png", 0},
};

void ResourcePanel::Show(bool isReturn) {
  const SLGUnitData& unit = *data.unit;
  // A unit that comes from the radar carries its deposit inside the radar record, others carry it
  // directly. If neither is there, an empty deposit is shown.
  const auto& found = unit.radarUnit ? unit.radarUnit->resource : unit.resource;
  const SLGDeposit deposit = found ? *found : SLGDeposit();
  const auto row = GetSLGResourceCfgById(data.cfgId);
  Set("name_label", row ? tr(row->strValue("name"), {row->intValue("level")}) : "");
  if (row) root->At("resource_anim")->changeFile(row->strValue("model"));
  root->At("resource_anim")->playLoop("idle");
  // Without a row, 0 is searched for. No entry has that code, so the icon of the layout stays and
  // no event is posted.
  const auto resource = std::ranges::find(kResources, row ? row->intValue("resource") : 0, &Resource::code);
  if (resource != std::end(kResources)) {
    root->At("collect_icon")->changeTextureName(std::string("ui_common_hard_edge/") + resource->icon);
  }
  Set("collect_player", tr("loc_kvk2_building_info_gather"));
  // What is left is the capacity less what has been claimed: 1000 with 250 claimed shows 750 of
  // 1000 and fills three quarters of the bar.
  const double left = deposit.capacity - deposit.claimed;
  Set("collect_num_anim/collect_number",
      GlobleFunc.FormatThousand(left) + "/" + GlobleFunc.FormatThousand(deposit.capacity));
  ShowBar(root->At("collect_bar"), kFullBar, GetShare(left, deposit.capacity));

  const auto& occupier = deposit.occupier;
  // Has to be known before ShowButton, which draws the button from it, and before the animation is
  // chosen below.
  relation_ = occupier ? GetTargetState(GetSLGPlayerById(occupier->pid)) : 0;
  ShowButton();
  Set("collect_player_id",
      occupier ? ColourName(occupier->pid, kGathererColours) : "{C=#634323}" + tr("loc_guild_none"));
  if (occupier) {
    // Without an occupier the old value stays, which does no harm: OnClick reads it only if the
    // player is the one who gathers.
    marchId_ = occupier->marchId;
    if (relation_ == SLGRelation::stranger) Set("fighting_label1", tr("loc_kvk_2_power"));
    Set("fighting_label2", GlobleFunc.FormatThousand(occupier->power));
    // While the gathering runs, its refresh writes over the bar and the number set above, so it
    // comes after them.
    ShowGathering(*occupier);
  }
  Play(relation_ == SLGRelation::stranger ? "collect3" : "collect2", isReturn);
  // Only a first showing posts the event; a redraw after news from the map doesn't repeat it.
  if (!isReturn && resource != std::end(kResources) && resource->event != 0) {
    PostEvent(resource->event);
  }
}

// The relation is used directly as an index into both tables, so it must stay between 0 and 3, and
// the tables must follow the order of SLGRelation. Place 0 is the free resource point, which has
// another skin for the whole button and needs none for its inner part.
void ResourcePanel::ShowButton() const {
  constexpr const char* kLabels[] = {
      "loc_slg_resource_desc_3", "loc_slg_recall", "loc_slg_resource_desc_7", "loc_kvk_2_attack"};
  constexpr const char* kSkins[] = {"", "green0", "blue0", "red0"};
  const Ref<Node> button = root->At("collect_btn_anim");
  button->setSkin(relation_ != 0 ? "callback" : "collect");
  if (relation_ != 0) button->At("btn_anim")->setSkin(kSkins[relation_]);
  button->At("btn_anim/btn_label")->setString(tr(kLabels[relation_]));
}

// Follows the same relation as the label. If an ally gathers there, no order applies, and the tap
// just closes the tip.
void ResourcePanel::OnClick(const Ref<Node>& button) {
  if (button->buttonType() != "btn") return;
  if (relation_ == 0) March(SLGAtkType::gather);
  if (relation_ == SLGRelation::own && marchId_ != 0) Recall(marchId_);
  if (relation_ == SLGRelation::stranger) March(SLGAtkType::attack);
  close();
}

// Alternately the time left, and how much has been gathered.
void ResourcePanel::ShowGathering(const SLGOccupier& occupier) {
  if (!occupier.timing) return;
  // The start comes in milliseconds, the duration in seconds. A start of 5,000 with a duration of
  // 60 ends at second 65.
  const double start = static_cast<double>(occupier.timing->startTime) / 1000;
  const double duration = static_cast<double>(occupier.timing->duration), end = start + duration;
  // A gathering that is already over gets no countdown; the bar goes on showing the deposit.
  if (end <= ExactServerSeconds()) return;
  // The amount claimed was settled at this moment. If that lies before the start, counting begins
  // at the start.
  const double settled = std::max(static_cast<double>(occupier.settledAt) / 1000, start);
  showsAmount_ = false;
  root->At("collect_num_anim")->playAnimation("Animation");
  // The occupier's values are copied, because this function goes on being called after the
  // reference passed in may have ended.
  refresh = [=, this, speed = occupier.speed, claimed = occupier.claimed](double now) {
    const auto rest = ToWholeSeconds(end - now);
    if (rest <= 0) return close();
    // From now on the bar shows the time left and no longer the deposit.
    ShowBar(root->At("collect_bar"), kFullBar, GetShare(static_cast<double>(rest), duration));
    // Continues from the last settled amount: 100 claimed, a speed of 2 a second and 30 seconds
    // since then make 160.
    const double gathered = claimed + RoundDown(speed * (now - settled)), all = RoundDown(claimed + speed * duration);
    Set("collect_num_anim/collect_number",
        showsAmount_ ? tr("loc_kvk2_set_up_trops_gather_num") + " " + GlobleFunc.FormatThousand(gathered) + "/" +
                           GlobleFunc.FormatThousand(all)
                     : tr("loc_kvk2_set_up_trops_gather_time") + " " + timeutils::FormatTimePeriod2(rest));
  };
}

// Restarting the animation here keeps the change going: whenever it ends, the other text gets its
// turn. The text itself is written by the next refresh.
void ResourcePanel::OnAnimationEnd(const Ref<Node>& node) {
  if (node != root->At("collect_num_anim")) return;
  showsAmount_ = !showsAmount_;
  node->playAnimation("Animation");
}

}  // namespace

// A new panel is made for each call, so nothing remains of the object shown before; the tip gets
// it and draws it.
void UpdateCityView(WindowSLGUnionMapTip& tip) { tip.Show(MakeRef<CityPanel>(tip)); }
void UpdateResourceView(WindowSLGUnionMapTip& tip) { tip.Show(MakeRef<ResourcePanel>(tip)); }
