/*
 * Shows one match with the share of cheerers, the odds and the player's own stake on each side,
 * and leads to the window that takes a stake. UpdateUI draws everything from param_, on opening
 * and again after each answer to an update event. Such an answer replaces only param_.reply; the
 * match, the entrants, the stage and the state stay as they were on opening.
 */
#include "game/top_pvp/windows/window_1228_top_pvp_cheer.h"

#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/register_window.h"
#include "game/common/warnings.h"
#include "game/items/items.h"
#include "game/top_pvp/data_top_pvp.h"
#include "game/top_pvp/windows/top_pvp_views.h"
#include "game/top_pvp/windows/window_1229_top_pvp_cheer_num.h"
#include "host/ui/node.h"

namespace {

// The node names of the teams end in 1 to this number. TopPvpClock::kTeams, used further down, is
// a state of the clock and has nothing to do with this count.
constexpr int kTeams = 3;

class WindowTopPvpCheer : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("popup_chiefcommander_battle_cheer.ani", Size{533, 336});
    root->At("title/title_label")->setString(tr("loc_toparena_cheer1"));
    root->At("tips_label")->setString(tr("loc_toparena_cheer11"));
    root->OnClick(GoBackOn("guanbi"));
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<TopPvpCheerParam>(param);
    UpdateUI();
  }

  bool OnDoEvent(const Event& event) override {
    if (event.GetEvent() == EVENT_TYPE::e_event_type_top_arena_update_cheer) {
      // The event is only a signal; the new numbers come with the answer, which must be stored
      // before the redraw because ShowSide reads param_.reply.
      RequestTopPvpCheer2(param_.address, param_.stage, WhileOpen([this](const TopPvpCheerReply& reply) {
                            param_.reply = reply;
                            UpdateUI();
                          }));
    }
    return true;
  }

 private:
  TopPvpEntrant GetEntrant(std::int64_t player) const { return FindRecord(param_.mass, player); }
  TopPvpCheerTally GetTally(std::int64_t player) const { return FindRecord(param_.reply.encourage, player); }

  void UpdateUI() {
    // Cheer turns down clicks in the same state, so the two checks belong together.
    root->setSkin(param_.stateNum == TopPvpClock::kBattle ? "empty" : "cheer");
    ShowSide("player1", param_.match.left, param_.match.right, true);
    ShowSide("player2", param_.match.right, param_.match.left, false);
  }

  void ShowSide(const std::string& name, const TopPvpMatchSide& side, const TopPvpMatchSide& other, bool isLeft) {
    const Ref<Node> node = root->At(name);
    const TopPvpEntrant entrant = GetEntrant(side.pid);
    ShowEntrantAndAlliance(node, entrant.player);
    node->At("share_title")->setString(tr("loc_toparena_cheer8"));
    node->At("odds_title")->setString(tr("loc_toparena_cheer3"));
    const TopPvpCheerTally own = GetTally(side.pid), others = GetTally(other.pid);
    // The limit of 10^12 keeps the later multiplication by 100 far inside 64 bits, and a negative
    // count is taken as 0.
    const auto count = [](const TopPvpCheerTally& tally) {
      return std::clamp<std::int64_t>(tally.member, 0, 1'000'000'000'000);
    };
    // At least 1, so that a match without cheerers shows 0 on both sides instead of dividing by
    // zero.
    const std::int64_t all = std::max<std::int64_t>(count(own) + count(others), 1), hundredfold = count(own) * 100;
    // The left share is rounded down and the right one up, so that together they make 100. With 1
    // and 2 cheerers the left shows 100 / 3 = 33 and the right (200 + 2) / 3 = 67.
    node->At("share_label")
        ->setString(tr("loc_toparena_cheer2", {isLeft ? hundredfold / all : (hundredfold + all - 1) / all}));
    const std::string odds =
        TopPvpCheerOdds(static_cast<double>(own.amount + others.amount), static_cast<double>(own.amount),
                        entrant.hisMaxPower, GetEntrant(other.pid).hisMaxPower);
    node->At("odds_label")->setString(tr("loc_toparena_cheer6", {odds}));

    // The map goes from a player's ID to the coins staked on them. An entry of 0 is treated like a
    // missing one.
    const auto stake = param_.reply.self.find(side.pid);
    const bool hasStake = stake != param_.reply.self.end() && stake->second > 0;
    const Ref<Node> panel = node->At("cheer_anim");
    panel->setSkin(hasStake ? "skin2" : "skin1");
    panel->At("stake_label")
        ->setString(hasStake ? "{T=rich/icon_chiefcommander_cheercoin_12.png}" + ToText(stake->second) : "");
    panel->At("btn_label")->setString(tr(hasStake ? "loc_toparena_cheer10" : "loc_toparena_cheer4"));
    // The ID is captured by value, since side is a reference that need not outlive this call,
    // while the click comes later.
    panel->OnClick([this, player = side.pid](const Ref<Node>&) { Cheer(player); });
    for (int team = 1; team <= kTeams; ++team) {
      const std::string number = ToText(team);
      const Ref<Node> cards = node->At("team" + number), label = node->At("empty_label" + number);
      node->At("index_label" + number)->setString(number);
      // Outside the team-setting state both line-ups come from the match itself. During it the
      // player sees only their own, taken from topArena and only if that was passed in; the other
      // entrants' teams stay hidden.
      if (param_.stateNum != TopPvpClock::kTeams) {
        ShowTeam(cards, label, GetTeam(FindTeam(side, team)));
      } else if (IsMe(side.pid) && param_.topArena) {
        ShowTeam(cards, label, GetOwnTeam(*param_.topArena, team));
      } else {
        HideTeam(cards, label, "loc_toparena_cheer9");  // nobody may see it yet
      }
    }
  }

  void Cheer(std::int64_t player) {
    if (param_.stateNum == TopPvpClock::kBattle) return;  // the fights have begun: it is only looked at
    // With less than one step of coins the next window would have a maximum of 0 and nothing to
    // confirm, so a warning appears instead.
    if (GetItemNum(kCheerCoin) < kCheerStep) {
      return WarnKey("loc_hero_reborn_item_not_enough", {Local::GetItemName(kCheerCoin)});
    }
    OpenWindow(TopPvpCheerNumParam{GetEntrant(player).player, param_.address});
  }

  TopPvpCheerParam param_;
};

const RegisterWindow<WindowTopPvpCheer> kCheer(TopPvpCheerParam::kWindow);

}  // namespace
