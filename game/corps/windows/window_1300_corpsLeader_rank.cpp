#include "game/corps/windows/window_1300_corpsLeader_rank.h"

#include <algorithm>

#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/timeutils.h"
#include "game/corps/data_corps.h"
#include "game/panels/rank_rows.h"
#include "game/player/player_icons.h"
#include "game/tips/explain_tips.h"

namespace {

class WindowCorpsLeaderRank : public WindowBase {
 public:
  void InitUI() override {
    InitModal("popup_recruit_corps_commander_ranking.ani");
    static constexpr std::pair<const char*, const char*> kLabels[] = {
        {"title/title_label", "loc_toparena_hall_7"},   {"rank_label", "loc_rank_hero_ce_ranking"},
        {"leader_label", "loc_guild_job_leader"},       {"zone_label", "loc_toparena_course_rank_title3"},
        {"integral_label", "loc_rank_corp_score"},      {"reward_label", "loc_commander_battle_reward"},
        {"empty_label", "loc_recruit_legion_rank_none"}};
    for (const auto& [path, key] : kLabels) root->At(path)->setString(tr(key));
    root->At("time_label")->setString("");
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(param_.rankList); },
         .file = "popup_recruit_corps_commander_ranking_res.ani",
         .heights = {45},
         .show = [this](int index, const Ref<Node>& row) { UpdateItem(param_.rankList[index], row); },
         .click = [](int, const Ref<Node>& button) { Explain(button); }});
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      Explain(button);
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<LeaderRankParam>(param);
    const bool isRanking = !param_.rankList.empty();
    root->setSkin(isRanking ? "ranking" : "empty");
    if (!isRanking) return;
    const std::int64_t start = param_.rankTiming.startTime / 1000;
    root->At("time_label")
        ->setString(
            timeutils::FormatUTCDate(start) + " - " + timeutils::FormatUTCDate(start + param_.rankTiming.duration));
    list_->refresh(true);
    UpdateOwn();
  }

  void GoBack() override {
    WindowBase::GoBack();
    PostEvent(EVENT_TYPE::e_event_type_lua_view_goback);
  }

 private:
  static void Explain(const Ref<Node>& button) {
    if (button->buttonType() == "prop") ShowcouponDecTips(button);
  }

  static void UpdateItem(const LeaderRankEntry& entry, const Ref<Node>& row) {
    row->setSkin(GetRankSkin(entry.rank));
    UpdateAllianceIconAndName(row->At("badge_anim"), row->At("corps_name_label"), entry.alliance);
    row->At("leader_name_label")->setString(entry.alliance.leaderName);
    row->At("rank_label")->setString(ToText(entry.rank));
    row->At("zone_label")->setString(tr("loc_commander_battle_server2", {entry.alliance.zoneId}));
    row->At("integral_label")->setString(ToText(entry.score));
    row->At("number_label")->setString(ToText(entry.token.value_or(0)));
  }

  void UpdateOwn() {
    const Ref<Node> own = root->At("own_anim");
    const auto entry =
        std::ranges::find_if(param_.rankList, [](const auto& entry) { return IsOwnAlliance(entry.alliance.alliId); });
    if (entry != param_.rankList.end()) return UpdateItem(*entry, own);
    own->setSkin("empty");
    own->At("rank_label")->setString(tr("loc_commander_battle_no_rank"));
  }

  LeaderRankParam param_;
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowCorpsLeaderRank> kLeaderRank(LeaderRankParam::kWindow);

}  // namespace
