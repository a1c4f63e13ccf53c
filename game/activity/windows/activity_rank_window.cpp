/*
 * Shows ranking lists, fetched separately for each pair of left tab and range and kept as boards
 * until the next Begin. Begin must come first, since it supplies the first board. Painting expects
 * a board for the current pair, so a switch to a list not yet held calls Request, which puts in an
 * empty board, before UpdateUI. UpdateUI rebuilds places_, which the list's callbacks read by
 * index.
 */
#include "game/activity/windows/activity_rank_window.h"

#include <algorithm>

#include "game/activity/activity_requests.h"
#include "game/activity/config/config_activity_model.h"
#include "game/common/controls/list.h"
#include "game/common/controls/tabs.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/corps/alliance_records.h"
#include "game/panels/rank_rows.h"
#include "game/player/player_icons.h"
#include "game/tips/simple_tips.h"
#include "host/config_table.h"
#include "host/data/player.h"

void ActivityRankWindow::InitUI() {
  constexpr auto kRow = "ranking_list_popup_common1_res.ani";
  InitModal("ranking_list_popup_common1.ani");
  SetButtonText(ButtonAt(root, "jiangli"), tr("loc_rank_reward"));
  root->At("empty_label")->setString("");
  root->At("self_anim")->changeFile(kRow);
  list_ = CreateList(
      root->At("slider"),
      {.count = [this] { return Count(places_); },
       .file = kRow,
       .heights = {46},
       .show = [this](int index, const Ref<Node>& row) { ShowPlace(places_[index], row); },
       .click = [this](int index, const Ref<Node>& button) { OnRow(places_[index], button); }});
  root->OnClick([this](const Ref<Node>& button) {
    const std::string& type = button->buttonType();
    if (type == "guanbi") GoBack();
    if (type == "tab") UpdateTopTabUI(GetButtonNumber(*button));
    if (type == "jiangli") OpenRewards();
  });
}

void ActivityRankWindow::GoBack() {
  // Must be qualified, or the method would call itself.
  WindowBase::GoBack();
  PostEvent(EVENT_TYPE::e_event_type_lua_view_goback);
}

// ---- Ranges ----

void ActivityRankWindow::Begin(std::int64_t actId, int leftTab, int range, bool isOpenSecond, RankReply fetched) {
  actId_ = actId;
  leftTab_ = leftTab;
  range_ = range;
  isOpenSecond_ = isOpenSecond;
  // Replaces the whole map: its keys don't include the activity, so boards of an earlier one would
  // otherwise be shown for this one.
  fetched_ = {{{leftTab, range}, MakeRef(Board{std::move(fetched), true})}};
  ShowTopTabs();
  UpdateUI();
}

void ActivityRankWindow::UpdateTopTabUI(int range) {
  if (range == range_) return;
  range_ = range;
  ShowTopTabs();
  // A board still waiting for its answer counts as well, so switching to and fro doesn't ask
  // twice.
  if (!fetched_.contains({leftTab_, range_})) Request();
  UpdateUI();
}

// Unlike a change of range, this asks anew each time: a board already held gives way to an empty
// one until the answer comes.
void ActivityRankWindow::SelectLeftTab(int leftTab) {
  leftTab_ = leftTab;
  Request();
  UpdateUI();
}

void ActivityRankWindow::ShowTopTabs() {
  ShowTabs(root, "tab", {tr(GetFirstTab()), tr("loc_rank_world")}, range_);
  ShowButton(ButtonAt(root, "tab", 2), isOpenSecond_);
}

// The answer belongs to the list that asked, whatever the player has chosen since.
void ActivityRankWindow::Request() {
  // Each request has a board of its own. If the same list is asked for twice, a late first answer
  // fills a board that the map has already let go, and can't overwrite the second.
  const auto asked = fetched_[{leftTab_, range_}] = MakeRef<Board>();
  RequestActivityRank({.actId = actId_, .rankRange = range_, .rankType = GetRankType()},
                      [asked, show = WhileOpen([this] { UpdateUI(); })](const RankReply& reply) {
                        *asked = {reply, true};
                        // Only after the board is filled, since UpdateUI reads hasCome. It
                        // repaints the list chosen now, which may not be the one answered.
                        show();
                      });
}

// Throws for a pair without a board, so Begin or Request must have run for the current one.
const RankReply& ActivityRankWindow::GetFetched() const { return *fetched_.at({leftTab_, range_}); }

std::int64_t ActivityRankWindow::GetActivityKind() const {
  const Ref<ConfigRow> activity = GetActivityCfgById(actId_);
  return activity ? activity->intValue("module_id") : 0;
}

// ---- The list ----

std::vector<ActivityRankWindow::Place> ActivityRankWindow::SortRankData() const {
  std::vector<Place> places;
  for (const auto& row : GetFetched().rank) places.push_back({row->rank, row, {}});
  // Stable, so places with equal ranks stay in the order of the reply.
  std::ranges::stable_sort(places, {}, &Place::rank);
  return places;
}

void ActivityRankWindow::UpdateUI() {
  // A list still on its way looks like one without places: both get the empty skin.
  places_ = fetched_.at({leftTab_, range_})->hasCome ? SortRankData() : std::vector<Place>();
  ShowOwn(GetFetched().self, root->At("self_anim"));
  root->setSkin(places_.empty() ? "empty" : "ordinary");
  // Has to follow the change of places_, as the row count and the rows are read from it.
  list_->refresh();
}

// Without data, the row gets rank 0, a default head and an empty emblem. Both cases set the same
// parts, so a row painted before keeps nothing of its former place.
void ActivityRankWindow::PaintRow(const Ref<Node>& row, const std::string& skin, const Ref<RankRow>& data,
                                  const Texts& texts) {
  row->setSkin(skin);
  const Ref<Node> badge = row->At("rank_anim");
  ShowRankBadge(badge, data ? data->rank : 0);
  // Comes after ShowRankBadge, so that the label ends up blank whatever was made of the 0.
  if (!data) badge->At("rank_label")->setString("");
  const Ref<Node> head = row->At("player_head_anim");
  // The player can be missing on his own; badge and alliance still come from the data then.
  if (data && data->player) {
    const PlayerSimpleRecord& player = *data->player;
    UpdatePlayerHeadAndFrame(head, player.headIcon.cfgId, player.headFrame.cfgId, "", player.nation);
  } else {
    UpdatePlayerHeadAndFrame(head);
  }
  UpdateAllianceIconAndName(
      row->At("alliance_anim"), row->At("corps_name_label"), data ? AllianceEmblem(data->alliance) : AllianceEmblem());
  row->At("name_label")->setString(texts.name);
  row->At("member_label")->setString(texts.members);
  row->At("server_label")->setString(texts.server);
  row->At("integral_label")->setString(texts.score);
  row->At("desc_label")->setString(texts.desc);
}

void ActivityRankWindow::OnRow(const Place& place, const Ref<Node>& button) {
  // Places without a player end here, because the next line reads his id.
  if (button->buttonType() != "queren" || !place.data || !place.data->player) return;
  // The player's own row opens no bubble.
  if (place.data->player->playerId == DataPlayer.GetPlayerID()) return;
  ShowPlayerBubble({.parent = button->getParent(),
                    .playerInfo = place.data->player,
                    .alliance = place.data->alliance,
                    .offsetPos = {-130, 0}});
}
