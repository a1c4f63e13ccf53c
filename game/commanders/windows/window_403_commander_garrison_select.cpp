/*
 * Offers the commanders who fit a garrison slot and puts the chosen one into it. The candidates
 * are gathered and sorted once per opening, and the list draws straight from that vector. A choice
 * is written into a copy of the garrison and sent off. Only the reply stores the copy as the
 * player's garrison, closes the window and posts the success event on which windows 400 and 401
 * redraw.
 */
#include "game/commanders/windows/window_403_commander_garrison_select.h"

#include <algorithm>
#include <tuple>
#include <vector>

#include "game/commanders/garrison.h"
#include "game/common/controls/list.h"
#include "game/common/descending.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/texture_pool.h"
#include "game/heroes/hero_messages.h"
#include "game/panels/commander_parts.h"
#include "game/player/data_player.h"
#include "host/config_table.h"
#include "host/net/network.h"
#include "host/platform.h"

namespace {

// Both references are set, because PrepareCommanderData skips a commander without a config row.
// The row methods dereference them unchecked.
struct Candidate {
  Ref<CommanderRecord> data;
  Ref<ConfigRow> config;

  // The best one has the lowest rank; among equal ones, the lower ID comes first.
  auto GetRank() const {
    // The parts are compared from left to right: quality 4 with star 2 comes before quality 3 with
    // star 5. The ID at the end settles ties, so the order doesn't depend on the sort being
    // stable.
    return std::tuple(Descending(config->intValue("quality")), Descending(config->intValue("star")),
                      Descending(data->stage), Descending(data->level), data->heroId);
  }
};

// Called only from the reply to the request, so the player's own data stays unchanged until then.
void StoreGarrison(const CommanderGarrisonInfo& garrison) {
  SoundManager.PlayEffect(ENUM_SOUND_INDEX::MUSIC_HERO_GARRISON);
  UpdatePlayerGarrisonInfo(garrison);
  UpdateGarrisonRedPointToBuildingMain();
}

class Window_Commander_Garrison_Select : public WindowBase {
 public:
  void InitUI() override {
    constexpr double kFirstRow = 90, kRow = 84;
    InitModal("ui_select_commander.ani");
    root->At("title/title_label")->setString(tr("loc_title_choose_commander"));
    // The kind is the index into the heights: row 0 is 90 high and the later rows are 84.
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(candidates_); },
         .file = "ui_select_commander_res_btn.ani",
         .heights = {kFirstRow, kRow},
         .kind = [](int index) { return index == 0 ? 0 : 1; },
         .show = [this](int index, const Ref<Node>& row) { ShowCandidate(candidates_[index], row); },
         .click = [this](int index, const Ref<Node>& button) { OnRowButton(candidates_[index], button); }});
    root->OnClick(GoBackOn("guanbi"));
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    // The parameter is required, as it names the slot to fill. There is no default as in windows
    // 400 and 401.
    param_ = *ReadParam<CommanderGarrisonSelectParam>(param);
    PrepareCommanderData();
    list_->refresh();
    list_->jumpToRow(0);
  }

 private:
  void PrepareCommanderData() {
    // The window object can be opened again for another slot, so the candidates of the last
    // opening are dropped first.
    candidates_.clear();
    for (const auto& commander : gPlayerData.heroes) {
      const auto config = TD.getTable("ct_new_commander").row(commander->heroId);
      // Leaves out those of another type and those who already hold a slot, so one commander can't
      // be placed twice from here.
      if (!config || config->intValue("type") != param_.garrisonType || IsGarrisonByHeroId(commander->heroId)) continue;
      candidates_.push_back({commander, config});
    }
    std::ranges::sort(candidates_, {}, &Candidate::GetRank);
  }

  static void ShowCandidate(const Candidate& candidate, const Ref<Node>& row) {
    const CommanderRecord& commander = *candidate.data;
    const ConfigRow& config = *candidate.config;
    const Ref<Node> head = row->At("head_anim");
    head->playAnimation("idle");
    head->setSkin("recruited");
    // The frame's number is derived from the quality: 3 gives texture 103.
    head->At("frame")->changeTextureName(static_cast<int>(100 + config.intValue("quality")));
    CommanderTexPool.ShowFrame(head->At("commander_head"), config.strValue("icon"));
    head->At("stage_label")->setString("+" + ToText(commander.stage));
    head->At("lv_label")->setString(tr("loc_commander_level", {commander.level}));
    head->At("type_anim")->setSkin("label" + config.strValue("type"));
    head->At("star_anim")->setSkin("stars" + config.strValue("star"));
    row->At("name_label")->setString(Local::GetCommanderName(commander.heroId));

    row->At("skill_label")->setString(tr("loc_commander_garrison_skills"));
    ShowCommanderSkills(row, TD.getTable("ct_commander_stage").row(commander.heroId, commander.stage));
    row->At("friendship_label")->setString(tr("loc_commander_garrison_friendship"));
    // Asks only about the friends, because a candidate isn't garrisoned yet. The skill can
    // therefore appear as active before he is placed.
    const bool isActive = IsFriendShipActive(commander.heroId);
    const Ref<Node> friends = ButtonAt(row, "jiban");
    ShowCommanderSkillIcon(friends, {config.intValue("friendship_skill"), isActive});
    SetButtonLook(friends, isActive ? "fetters" : "fetters_gray");
    const auto level = TD.getTable("ct_commander_level").row(commander.heroId, commander.level);
    for (const int index : {1, 2}) {
      UpdateHeroAttribute(row->At("attribute" + ToText(index)), level, index, "select_commander");
    }
  }

  // The two types in the first branch do the same. The others only open a tip and leave the
  // garrison alone.
  void OnRowButton(const Candidate& candidate, const Ref<Node>& button) {
    const std::string& type = button->buttonType();
    const CommanderRecord& commander = *candidate.data;
    if (type == "confirm" || type == "shangzhen") {
      Garrison(commander.heroId);
    } else if (type == "skill") {
      const auto stage = TD.getTable("ct_commander_stage").row(commander.heroId, commander.stage);
      ShowSkillTips(button, GetCommanderSkill(*stage, GetButtonNumber(*button)), false);
    } else if (type == "jiban") {
      ShowSkillTips(
          button, {candidate.config->intValue("friendship_skill"), IsFriendShipActive(commander.heroId)}, true);
    }
  }

  void Garrison(std::int64_t heroId) {
    CommanderGarrisonInfo garrison = gPlayerData.garrisonInfo;
    // A reference into the local copy, so the changes below don't touch the player's data.
    auto& group = garrison.GetGroup(param_.garrisonType);
    const auto held = std::ranges::find(group, param_.garrisonId, &GarrisonSlotEntry::index);
    if (held != group.end()) {
      held->heroId = heroId;  // also of a slot that was emptied
    } else if (!param_.isChange) {
      // A slot that was never filled has no entry yet. For slot 7 without one, the pair of 7 and
      // the commander's ID is added.
      group.push_back({param_.garrisonId, heroId});
    }
    // The lambda keeps its own copy of the garrison, because the local one is gone when the reply
    // arrives. Closing goes through WhileOpen, as the player may have left the window by then,
    // while storing and the event happen either way. Storing comes before the event, since its
    // receivers draw from the player's data.
    SendRequest(HeroRebornInfoRequest{garrison}, [garrison, close = WhileOpen([this] { GoBack(); })](auto*) {
      StoreGarrison(garrison);
      close();
      PostEvent(EVENT_TYPE::e_event_type_commander_garrison_success);
    });
  }

  CommanderGarrisonSelectParam param_;
  std::vector<Candidate> candidates_;
  Ref<GUIScrollSlider> list_;
};

// Ties the class to the window number in CommanderGarrisonSelectParam.
const RegisterWindow<Window_Commander_Garrison_Select> kCommanderGarrisonSelect(CommanderGarrisonSelectParam::kWindow);

}  // namespace
