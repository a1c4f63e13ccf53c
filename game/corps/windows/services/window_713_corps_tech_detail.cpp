/*
 * Shows one alliance tech with its level, effect and cost, and lets a member vote for it or, with
 * the authority, start its upgrade. The tech arrives as the window's parameter, and its state is
 * worked out again at each update. A reply first changes the alliance's records and then posts the
 * tech list event, which this window answers itself by redrawing. UpdateTechInfo also sets next_,
 * on which the buttons, the effect text and the upgrade rely.
 */
#include <string>
#include <vector>

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/player_text.h"
#include "game/common/register_window.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/common/utils.h"
#include "game/common/warnings.h"
#include "game/corps/corps_messages.h"
#include "game/corps/corps_services.h"
#include "game/corps/data_corps.h"
#include "game/corps/enums.h"
#include "game/corps/windows/services/corps_tech.h"
#include "host/config_table.h"
#include "host/net/network.h"
#include "host/platform.h"

namespace {

// This is also how the window refreshes itself after a reply, through OnDoEvent, so the records
// must be changed before the call.
void TellTechList() { PostEvent(EVENT_TYPE::e_event_type_corps_update_tech_list); }

bool CanUpgrade() { return GetAuthorityByType(CORPS_AUTHORITY_TYPE::upgrade); }

// Takes the row of the next level, which is missing when there is none, so callers test next_
// first.
bool CanPay(const ConfigRow& next) { return gCorpsData.corpsInfo->materialNum >= next.intValue("cost_goods"); }

class Window_Corps_Tech_Detail : public WindowBase {
 public:
  void InitUI() override {
    InitModal("popup_technology_specifics_corps.ani", Size{458, 266});
    root->OnClick([this](const Ref<Node>& button) {
      const std::string& type = button->buttonType();
      if (type == "guanbi") GoBack();
      if (type == "jiacheng") OpenWindow(kCorpsTechEffectWindow, CorpsTechParam{tech_});
      if (type == "toupiao") VoteTech();
      if (type == "shengji") UpgradeTech();
    });
    callbackOnUpdate = [this](double) { UpdateCountdown(); };
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    tech_ = ReadParam<CorpsTechParam>(param)->techInfo;
    // Must come before the update, which reads the tech's row.
    if (!tech_.techConfig) return GoBack();  // opened without a tech
    UpdateTechInfo();
  }

  bool OnDoEvent(const Event& event) override {
    if (event.GetEvent() == EVENT_TYPE::e_event_type_corps_update_tech_list) UpdateTechInfo();
    return true;
  }

 private:
  std::int64_t GetId() const { return tech_.techConfig->intValue("id"); }

  // ---- What it shows ----

  void UpdateTechInfo() {
    const CorpsTechState state = GetCorpsTechState(tech_);
    // Set before the parts are drawn, since ShowButtons and ShowEffect read the member and not the
    // state.
    next_ = state.next;
    const std::string name = tr(state.row->strValue("name"));
    ShowVariant(state, name);

    root->At("technology_icon_anim")->setSkin(state.isUnlocked ? "light" : "dim");
    root->At("technology_icon")->changeTextureName(state.row->strValue("icon") + ".png");
    ShowCorpsTechVotes(root->At("praise_anim"), GetId());
    root->At("icon_label")->setString(name);
    root->At("describe_label")->setString(tr(state.row->strValue("desc")));
    ShowBar(root->At("number_progress"), 82, GetShare(state.level, tech_.maxLevel, 1));
    root->At("number_label")->setString(GetCorpsTechLevelText(state, tech_.maxLevel));
    root->At("lv_label")
        ->setString(state.isMaxed ? tr("loc_guild_tech_level_up_max", {state.level})
                                  : tr("loc_guild_tech_level_up", {state.level, state.level + 1}));
    root->At("name_describe_label")->setString(tr(state.row->strValue("content")));
    ShowEffect(*state.row);
    // Without a next level there is no cost to read, so the cost label is left alone.
    if (!next_) return;
    root->At("corps_number_label")->setString(GlobleFunc.FormatThousand(next_->doubleValue("cost_goods")));
    root->At("corps_number_label")->setTextColor(CanPay(*next_) ? 0x603f28ff : 0xff0000ff);
  }

  // Picks one of three looks. Being locked goes first; then a tech that is maxed or upgrading
  // shows a line of text, and only one at rest gets the buttons for voting and upgrading.
  void ShowVariant(const CorpsTechState& state, const std::string& name) {
    const Ref<Node> title = root->At("title/title_label");
    title->setString(state.isMaxed ? name : tr("loc_guild_tech_update_title", {name, state.level + 1}));
    const bool isResting = state.isUnlocked && !state.isMaxed && !state.isUpgrading;
    if (!state.isUnlocked) {
      // Despite its name, this skin is for a tech that is still locked; it goes with the prompt
      // that tells what is needed.
      root->setSkin("unlocked");
      root->At("unlock_prompt_label")->setString(GetUnlockPrompt());
    } else if (!isResting) {
      root->setSkin("upgrading_maxed");
      root->At("upgrade_label")->setString(tr(state.isMaxed ? "loc_guild_tech_level_max" : "loc_guild_tech_updating"));
    } else {
      root->setSkin("upgrade");
      ShowButtons();
    }
  }

  std::string GetUnlockPrompt() const {
    // The arguments go in pairs of name and level, so two needs give four. The text is chosen by
    // tech id, and its placeholders have to follow the order of that tech's needs.
    std::vector<TextArg> needs;
    for (const std::int64_t id : GetCorpsTechNeeds(*tech_.techConfig)) {
      const Ref<ConfigRow> need = TD.getTable("ct_corps_tech").row(id);
      // Skips name and level together, which keeps the remaining pairs whole.
      if (!need) continue;
      needs.push_back(tr(need->strValue("name")));
      needs.push_back(need->intValue("level"));
    }
    return needs.empty() ? "" : tr("loc_guild_tech_unlock_" + ToText(GetId()), needs);
  }

  void ShowButtons() {
    const bool isVoted = GetIsHasVoteByTechId(GetId());
    root->At("poll_btn")->setSkin(isVoted ? "grey_kc1" : "blue_kc1");
    root->At("poll_btn/btn_label")->setString(tr(isVoted ? "loc_guild_tech_voted" : "loc_guild_tech_vote"));
    root->At("upgrade_btn")->setSkin(CanUpgrade() ? "green_kc1" : "grey_kc1");
    if (!next_) return;
    // Red is kept for members who could upgrade if the alliance had the materials. Without the
    // authority the button is grey and its text stays white.
    root->At("upgrade_btn/btn_label")
        ->setString((CanUpgrade() && !CanPay(*next_) ? "{C=#ff0000}" : "{C=#ffffff}") + tr("loc_guild_tech_update") +
                    "{N}{T=rich/btn_consume_11_time.png}" + timeutils::FormatTimePeriod2(next_->intValue("time")));
  }

  void ShowEffect(const ConfigRow& row) {
    // A negative ability_type marks a tech without a value to show, so the label and the info
    // button are hidden.
    const bool hasValue = row.intValue("ability_type") >= 0;
    root->At("raise_label")->setVisible(hasValue);
    root->At("info_btn")->setVisible(hasValue);
    // The current row's type formats both values, so the present one and the one of the next level
    // are written alike.
    const std::int64_t type = row.intValue("type");
    const std::string value = FormatCorpsTechValue(row, type);
    root->At("raise_label")
        ->setString(next_ ? tr("loc_guild_tech_num_up", {value, "+" + FormatCorpsTechValue(*next_, type)}) : value);
  }

  // The tree below requests the list when an upgrade ends.
  void UpdateCountdown() {
    // Writes over the level text that UpdateTechInfo put in the same label. Without a running
    // upgrade it returns early and that text stays.
    const Ref<AllianceTechRecord> record = GetTechById(GetId());
    if (!record || record->techUpEndTime <= 0 || record->techUpEndTime < ServerMilliseconds()) return;
    // Milliseconds become whole seconds, rounded down: 61,900 left shows as 61 seconds.
    const std::int64_t left = (record->techUpEndTime - ServerMilliseconds()) / 1000;
    root->At("number_label")->setString(timeutils::FormatTimePeriod(left).text);
  }

  // ---- What the player does ----

  void VoteTech() {
    const auto onReply = [id = GetId(),
                          name = tr(tech_.techConfig->strValue("name"))](const CorpsTechVoteReply& reply) {
      // The reply can carry several techs, and they are stored before the message is chosen: the
      // same request gives a vote or takes it back, and only the updated records tell which it
      // was.
      for (const auto& tech : reply.tech) UpdateOneTech(tech);
      TellTechList();
      GlobleFunc.ShowNormalMessageOnMessageLayer(
          tr(GetIsHasVoteByTechId(id) ? "loc_guild_tech_suggest_tips" : "loc_guild_tech_cancel_suggest_tips", {name}));
    };
    SendRequest(CorpsTechVoteRequest{GetId()}, WhileMember(onReply));
  }

  void UpgradeTech() {
    // Authority, a running upgrade and the cost are refused with a message of their own, in this
    // order. A tech without a next level is passed over silently.
    if (!CanUpgrade()) return WarnKey("loc_guild_tech_cant_update");
    if (GetIsHasTechUpgrading()) return WarnKey("loc_guild_tech_update_only_one");
    if (!next_) return;
    if (!CanPay(*next_)) return WarnKey("loc_server_guild_manage_msg_20022");
    // Cost and name are taken at the press, because an update before the reply may replace next_.
    const auto onReply = [cost = next_->intValue("cost_goods"),
                          name = tr(tech_.techConfig->strValue("name"))](const CorpsTechUpgradeReply& reply) {
      UpdateOneTech(reply.tech);
      // The cost leaves the alliance's materials only once a reply has come, and before the event,
      // so that the redraw compares prices with the new amount.
      ReduceCorpsGoods(cost);
      TellTechList();
      GlobleFunc.ShowNormalMessageOnMessageLayer(tr("loc_guild_tech_update_tips", {GetOwnName(), name}));
    };
    SendRequest(CorpsTechUpgradeRequest{GetId()}, WhileMember(onReply));
  }

  CorpsTechInfo tech_;
  // Null when there is no next level; only as fresh as the last UpdateTechInfo.
  Ref<ConfigRow> next_;
};

const RegisterWindow<Window_Corps_Tech_Detail> kCorpsTechDetail(kCorpsTechDetailWindow);

}  // namespace
