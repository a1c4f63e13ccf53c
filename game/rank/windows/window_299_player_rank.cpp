// The leaderboards: groups that unfold into the leaderboards of a range, the places of the chosen one, and the player's
// own. Open it with OpenRank.
#include <algorithm>
#include <map>
#include <string>
#include <tuple>
#include <utility>
#include <vector>

#include "game/common/controls/list.h"
#include "game/common/controls/tabs.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/register_window.h"
#include "game/corps/alliance_records.h"
#include "game/corps/data_corps.h"
#include "game/equip/data_equip.h"
#include "game/heroes/data_hero.h"
#include "game/icons/equip_icons.h"
#include "game/icons/hero_icons.h"
#include "game/panels/rank_rows.h"
#include "game/player/data_player.h"
#include "game/player/player_icons.h"
#include "game/rank/data_rank.h"
#include "game/rank/windows/window_299_rank.h"
#include "game/tips/simple_tips.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/platform.h"

namespace {

// The same numbers serve as values of the column rank_range in ct_rank and as the numbers of the
// two tab buttons, so they can't be changed here alone.
constexpr int kServer = 1, kWorld = 2;  // ranges

// ---- Kinds of leaderboards, `rank_type` of ct_rank ----

bool IsHeroKind(int kind) { return kind >= RankType::HeroAtkPower && kind <= RankType::HeroAstPower; }
// Like its neighbours, this test includes both ends and relies on the kinds of a family being
// contiguous in RankType.
bool IsAllianceKind(int kind) { return kind >= RankType::CropsPower && kind <= RankType::CorpsScore; }
bool IsExpeditionKind(int kind) { return kind >= RankType::ExpeditionHero && kind <= RankType::ExpeditionBuild; }
bool IsEquipKind(int kind) { return kind >= RankType::CustomEquipScore && kind <= RankType::HighEquipScore; }

// The families are tested before the switch, which handles the single kinds that are left. A kind
// that neither covers gets an empty skin name.
const char* GetRowSkin(int kind) {
  if (IsHeroKind(kind)) return "hero";
  if (IsExpeditionKind(kind)) return "star";
  if (IsEquipKind(kind)) return "equip";
  switch (kind) {
    case RankType::PlayerPower: return "fighting";
    case 2: return "plume";
    case 3: return "town";
    case RankType::CropsPower: return "corps_fighting";
    case RankType::CorpsScore: return "corps_integral";
    case RankType::BossScore: return "player_integral";
    default: return "";
  }
}

// The columns of a ct_rank row that this window sorts and selects by. tab1 is the group, and tab2
// the position within it.
struct RankCfg {
  explicit RankCfg(const ConfigRow& row)
      : id(row.intValue("id")),
        kind(row.int32Value("rank_type")),
        group(row.int32Value("tab1")),
        order(row.int32Value("tab2")) {}

  std::int64_t id;
  int kind, group, order;
};

// An entry of the tab list: a leaderboard, or the header of its group, which is made from the first one.
struct RankTab {
  // The value is also the index into the files and heights given to CreateList, and the last sort
  // key in PrePareRankTabData. So kHeader must stay 0 and kLeaderboard 1.
  enum Type { kHeader, kLeaderboard };  // in the order of the list
  Type type = kHeader;
  // For a header this is the row that created it. Its kind is the one chosen when the group is
  // clicked, and its ID supplies the group's name.
  RankCfg cfg;
  bool isShowRed = false;
};

// ---- A place ----

void ShowPlace(const Ref<Node>& badge, int rank, bool hasPlaces) {
  constexpr int kLastNumber = 200;
  ShowRankBadge(badge, rank, kLastNumber);
  // Hero and equipment leaderboards have no places. The override must follow ShowRankBadge, so
  // that the skin and the hidden number have the last word.
  if (hasPlaces) return;
  badge->setSkin("other");
  badge->At("rank_label")->setVisible(false);
}

// RefreshRankData has just shown hero_anim for a row with a player, so a row without a hero has to
// hide it again here.
void ShowHero(const Ref<Node>& icon, const Ref<HeroRecord>& hero) {
  icon->setVisible(bool(hero));
  if (!hero) return;
  ShowHeroHeadIcon(
      icon, {.heroModelId = hero->modelId,
             .star = hero->star,
             .level = hero->level,
             .isAwake = GetHeroIsAwakeByHeroData(hero),
             .weaponLvl = hero->weaponLvl});
}

void ShowEquip(const Ref<Node>& row, const Ref<HeroEquipRecord>& piece) {
  const Ref<Node> icon = row->At("equip_anim");
  icon->setVisible(bool(piece));
  // Cleared before the early return, so that a node that showed a piece before doesn't keep its
  // score.
  row->At("score_label")->setString("");
  if (!piece) return;
  const HeroEquipRecord& equip = *ExtendEquipData(piece);
  const auto design = TD.getTable("ct_hero_equipment").row(equip.cfgId);
  EquipIconParam shown = DescribeEquip(equip);
  // A piece whose cfgId has no row in ct_hero_equipment is still drawn, with type 0.
  shown.equipType = design ? design->int32Value("type") : 0;
  ShowEquipIcon3(icon, shown);
  row->At("score_label")->setString(tr("loc_rank_equipment_score", {equip.score}));
}

void ShowAlliance(const Ref<Node>& row, const Ref<AllianceSimpleRecord>& alliance) {
  UpdateAllianceIconAndName(row->At("alliance_anim"), row->At("corps_name_label"), alliance);
  const Ref<Node> flag = row->At("flag_anim");
  flag->setVisible(bool(alliance));
  // Emptied first, for the same reason as the score in ShowEquip. With 12 members of 50, the text
  // below ends in "12/50".
  row->At("member_label")->setString("");
  if (!alliance) return;
  flag->setSkin("skin2");
  row->At("member_label")
      ->setString(tr("loc_guild_member_num") + ToText(alliance->allyCount) + "/" + ToText(alliance->allyCapacity));
  // A country of 0 or less counts as country 1. If the table lacks the row, the flag keeps the
  // picture it has.
  const std::int64_t country = std::max<std::int64_t>(1, alliance->countryId);
  if (const auto nation = TD.getTable("ct_corps_nation").row(country)) {
    flag->At("icon")->changeTextureName(nation->strValue("pic"));
  }
}

// The skin decides which of the labels show.
void RefreshRankData(const Ref<Node>& node, const RankRow& row, int kind, bool isOwn) {
  // Written before the check for a player, because ShowOwn passes an empty row when the player has
  // no place, and this line is to be filled then, too.
  node->At("fight_label")->setString(tr("loc_player_ce", {GlobleFunc.FormatThousand(static_cast<double>(row.score))}));
  node->setSkin(GetRowSkin(kind));
  for (const char* part : {"rank_anim", "player_head_anim", "alliance_anim", "flag_anim", "hero_anim", "equip_anim"}) {
    // Hides these parts when the row has no player. Otherwise it shows them all, and ShowAlliance,
    // ShowHero and ShowEquip hide again what the row lacks, so they must run after this loop.
    node->At(part)->setVisible(bool(row.player));
  }
  if (!row.player) return;

  const PlayerSimpleRecord& player = *row.player;
  const bool hasPlaces = !IsHeroKind(kind) && !IsEquipKind(kind);
  ShowPlace(node->At("rank_anim"), row.rank, hasPlaces);
  UpdatePlayerHeadAndFrame(
      node->At("player_head_anim"), player.headIcon.cfgId, player.headFrame.cfgId, "world_chat", player.nation);
  node->At("lv_label")->setString(tr("loc_hero_level", {player.level}));
  // The colour is text at the front of the string, ahead of the leader's title. Alliance
  // leaderboards get that title because the player in their rows stands for the alliance.
  node->At("name_label")
      ->setString(
          GetRankNameColor(row, isOwn, hasPlaces) + (IsAllianceKind(kind) ? tr("loc_guild_leader") : "") + player.name);
  ShowAlliance(node, row.alliance);
  ShowHero(node->At("hero_anim"), row.hero);
  ShowEquip(node, row.heroEquip);
  node->At("number_label")->setString(ToText(row.score));
  node->At("zone_label")->setString("");
  node->At("result_label")->setString(IsExpeditionKind(kind) ? "" : tr("loc_activity_boss_rank_score", {row.score}));
}

// Range, group and kind are the choice, and everything else follows from them. UpdateUI rebuilds
// the tab list, looks up the leaderboard's ID in it and opens that on board_, whose callbacks then
// fetch, lay out and show the rows. A click changes the choice and goes through UpdateUI again,
// except that folding a group only rebuilds the tab list.
class WindowPlayerRank : public WindowBase {
 public:
  void InitUI() override;
  void OnOpenWindow(const WindowParam& param) override;
  bool OnDoEvent(const Event& event) override;
  void OnClose() override {
    // The rows are in the global gRankData, not in the window, so they have to be cleared
    // explicitly when it closes.
    ClearRankData();
    WindowBase::OnClose();
  }

 private:
  void UpdateUI();
  void SelectRange(int range);
  void ShowRanges();
  void ShowRewardRed();

  void PrePareRankTabData();
  void UpdateRankTabList();
  void ShowTab(const RankTab& tab, const Ref<Node>& node) const;
  void SelectTab(const RankTab& tab);

  static const RankRows* FindRows(std::int64_t rankId);  // null until they are fetched
  void PrepareList(std::int64_t rankId);
  void ShowOwn(std::int64_t rankId);
  void OpenRow(const RankRow& row, const Ref<Node>& button);

  // The kind is kept rather than the ID, because each range has its own row, and so its own ID,
  // for the same kind. A change of range can then stay with the same sort of leaderboard.
  int curSelectRankRange_ = kServer, curSelectRankMainType_ = 1, curSelectRankType_ = RankType::PlayerPower;
  bool switch_ = true;          // the chosen group is unfolded
  std::int64_t curRankId_ = 0;  // the leaderboard; 0: the range has none of the kind
  // Rebuilt on every refresh of the tabs, so no reference or iterator into it may be kept across
  // UpdateRankTabList.
  std::vector<RankTab> rankTabList_;
  Ref<GUIScrollSlider> tabList_;
  RankBoard board_;  // its tabs are the leaderboards, by their IDs
  // The player's own places. A list that opens over this window removes those in the store when it closes.
  std::map<std::int64_t, Ref<RankRow>> ownRows_;
};

Ref<ConfigRow> GetRankRow(std::int64_t rankId) { return TD.getTable("ct_rank").row(rankId); }
// An ID without a row in ct_rank gives kind 0.
int GetKind(std::int64_t rankId) {
  const auto row = GetRankRow(rankId);
  return row ? RankCfg(*row).kind : 0;
}

void WindowPlayerRank::InitUI() {
  InitPopup("popup_player_ranking_list.ani", Size{553, 333});
  SetButtonText(ButtonAt(root, "jiangli"), tr("loc_rank_reward"));
  root->At("empty_label")->setString(tr("loc_commander_battle_nobody"));
  // The entry's type picks the layout and height: a header (0) takes the big button at 44, a
  // leaderboard (1) the small one at 39. The click passes on a copy of the entry, because
  // SelectTab rebuilds rankTabList_ and a reference into it would dangle.
  tabList_ = CreateList(
      root->At("slider_tag"),
      {.count = [this] { return Count(rankTabList_); },
       .files = {"tag_big_btn_ranking_list.ani", "tag_small_btn_ranking_list.ani"},
       .heights = {44, 39},
       .kind = [this](int index) { return static_cast<int>(rankTabList_[index].type); },
       .show = [this](int index, const Ref<Node>& node) { ShowTab(rankTabList_[index], node); },
       .click = [this](int index, const Ref<Node>&) { SelectTab(RankTab(rankTabList_[index])); }});
  // The board calls its tabs by leaderboard IDs, which is why the callbacks take a rankId. Those
  // for showing and clicking a row dereference FindRows, which holds because a row's index exists
  // only once count has reported fetched rows.
  board_.Install(
      root->At("slider"),
      {.tabs = 0,
       .count = [](int rankId) -> std::optional<int> {
         // Tab 0 stands for a missing leaderboard. It counts as a known, empty list, so there is
         // nothing to fetch.
         if (rankId == 0) return 0;
         const RankRows* rows = FindRows(rankId);
         // No value means that the rows have not been fetched, whereas 0 means that they have and
         // that nobody is listed. The two must stay distinct.
         return rows ? std::optional(Count(*rows)) : std::nullopt;
       },
       .fetch = [this](int rankId, std::function<void()> done) { RequestRankData(rankId, WhileOpen(std::move(done))); },
       .prepare = [this](int rankId) { PrepareList(rankId); },
       .file = "popup_player_ranking_list_res_btn.ani",
       .show = [](int rankId, int index,
                  const Ref<Node>& row) { RefreshRankData(row, *FindRows(rankId)->at(index), GetKind(rankId), false); },
       .click =
           [this](int rankId, int index, const Ref<Node>& button) { OpenRow(*FindRows(rankId)->at(index), button); },
       .showOwn = [this](int rankId) { ShowOwn(rankId); }});
  root->OnClick([this](const Ref<Node>& button) {
    const std::string& type = button->buttonType();
    if (type == "guanbi") GoBack();
    if (type == "tab") SelectRange(GetButtonNumber(*button));
    if (type == "jiangli" && curRankId_ != 0) OpenRankReward(curRankId_, curSelectRankType_);
    if (type == "queren") {
      // Goes by the tab that the board shows, as OpenRow does, so the player's place and the kind
      // that decides the click belong together.
      if (const auto own = FindRecord(ownRows_, board_.GetShownTab())) OpenRow(*own, button);
    }
  });
}

void WindowPlayerRank::OnOpenWindow(const WindowParam& param) {
  WindowBase::OnOpenWindow(param);
  // Resets the choice at each opening, so nothing remains from an earlier one.
  curSelectRankRange_ = kServer;
  curSelectRankMainType_ = 1;
  curSelectRankType_ = RankType::PlayerPower;
  switch_ = true;
  // Only the group and the kind are taken from the requested leaderboard, while the range stays
  // kServer. An ID without a row leaves the defaults above in place.
  if (const auto row = GetRankRow(ReadParam<RankWindowParam>(param)->rankId)) {
    curSelectRankMainType_ = RankCfg(*row).group;
    curSelectRankType_ = RankCfg(*row).kind;
  }
  UpdateUI();
}

bool WindowPlayerRank::OnDoEvent(const Event& event) {
  if (event.GetEvent() == EVENT_TYPE::e_event_type_rank_reward_red_point) {
    ShowRewardRed();
    // The marks are copied into the entries when the list is built, so a changed red point needs a
    // rebuild and not just a redraw.
    UpdateRankTabList();
  }
  return true;
}

// The order matters: the tab list must be rebuilt before it is searched for the leaderboard. The
// chosen group must also be unfolded, since a folded one has no leaderboard entries and the search
// would end with ID 0. That is why the callers set switch_ to true first.
void WindowPlayerRank::UpdateUI() {
  ShowRanges();
  UpdateRankTabList();
  const auto current = std::ranges::find_if(rankTabList_, [this](const RankTab& tab) {
    return tab.type == RankTab::kLeaderboard && tab.cfg.kind == curSelectRankType_;
  });
  curRankId_ = current == rankTabList_.end() ? 0 : current->cfg.id;
  board_.Open(static_cast<int>(curRankId_));
  const auto row = GetRankRow(curRankId_);
  // A leaderboard without a reward ID, or no leaderboard at all, hides the button for the rewards.
  ShowButton(ButtonAt(root, "jiangli"), row && row->intValue("rank_reward_id") > 0);
  ShowRewardRed();
}

void WindowPlayerRank::SelectRange(int range) {
  // A click on the current range, or on a number that is no range, only paints the tabs again from
  // the unchanged choice.
  if (range == curSelectRankRange_ || (range != kServer && range != kWorld)) return ShowRanges();
  curSelectRankRange_ = range;
  switch_ = true;
  UpdateUI();
}

void WindowPlayerRank::ShowRanges() {
  ShowTabs(root, "tab", {tr("loc_rank_server"), tr("loc_rank_world")}, curSelectRankRange_);
  for (const int range : {kServer, kWorld}) {
    FaceAt(root, "tab", range)->playAnimation(range == curSelectRankRange_ ? "Release" : "Push");
  }
  // The world tab is offered only while the player's data says that cross-server ranking is open.
  ShowButton(ButtonAt(root, "tab", kWorld), gPlayerData.openCrossRank);
}

void WindowPlayerRank::ShowRewardRed() { GetButtonMark(ButtonAt(root, "jiangli"))->setVisible(HasRankRed(curRankId_)); }

// ---- The list of leaderboards ----

void WindowPlayerRank::PrePareRankTabData() {
  rankTabList_.clear();
  for (const auto& row : TD.getTable("ct_rank").rowsInt("rank_range", curSelectRankRange_)) {
    const RankCfg cfg(*row);
    const bool isRed = HasRankRed(cfg.id);
    auto header = std::ranges::find_if(rankTabList_, [&](const RankTab& tab) {
      return tab.type == RankTab::kHeader && tab.cfg.group == cfg.group;
    });
    // The first row seen of a group makes its header. insert returns an iterator to the new
    // element, which stays valid for the next line even if the vector has moved.
    if (header == rankTabList_.end()) header = rankTabList_.insert(header, RankTab{RankTab::kHeader, cfg});
    // Must come before the push_back below, which may reallocate the vector and invalidate header.
    // Every row of the group adds its mark, so a folded group still shows that something inside is
    // red.
    header->isShowRed |= isRed;
    if (switch_ && cfg.group == curSelectRankMainType_) {
      rankTabList_.push_back({RankTab::kLeaderboard, cfg, isRed});
    }
  }
  // Sorts by group, then order, then type. If group 2 has the orders 1 and 2 and its header came
  // from the first, the keys are (2,1,0), (2,1,1), (2,2,1), and the header leads. This needs the
  // table to give the row with the group's lowest order first.
  std::ranges::stable_sort(rankTabList_, {}, [](const RankTab& tab) {
    return std::tuple(tab.cfg.group, tab.cfg.order, tab.type);
  });
}

void WindowPlayerRank::UpdateRankTabList() {
  PrePareRankTabData();
  tabList_->refresh();
}

void WindowPlayerRank::ShowTab(const RankTab& tab, const Ref<Node>& node) const {
  const bool isHeader = tab.type == RankTab::kHeader;
  const bool isSelected = isHeader ? tab.cfg.group == curSelectRankMainType_ : tab.cfg.kind == curSelectRankType_;
  const auto row = GetRankRow(tab.cfg.id);
  // The row is there without a check because cfg was read from ct_rank itself. A header takes the
  // group's name from the row that created it.
  SetButtonText(node, tr(row->strValue(isHeader ? "tab1_name" : "tab2_name")));
  if (isHeader) node->playAnimation("Push");
  node->setSkin(isSelected ? "select" : "ordinary");
  GetButtonMark(node)->setVisible(tab.isShowRed);
}

// A click on the chosen group's header folds or unfolds it and leaves the places alone. Another
// group's header chooses the leaderboard that the header was made from. The leaderboard already
// chosen does nothing.
void WindowPlayerRank::SelectTab(const RankTab& tab) {
  if (tab.type == RankTab::kHeader && tab.cfg.group == curSelectRankMainType_) {
    switch_ = !switch_;
    return UpdateRankTabList();
  }
  if (tab.type == RankTab::kLeaderboard && tab.cfg.kind == curSelectRankType_) return;
  curSelectRankMainType_ = tab.cfg.group;
  curSelectRankType_ = tab.cfg.kind;
  switch_ = true;
  UpdateUI();
}

// ---- The places ----

const RankRows* WindowPlayerRank::FindRows(std::int64_t rankId) {
  const auto row = GetRankRow(rankId);
  if (!row) return nullptr;
  // The store is keyed by range and kind, not by ID, so the row of ct_rank has to translate. The
  // pointer returned leads into the store and must not be kept beyond ClearRankData.
  const auto rows = gRankData.rows.find({row->int32Value("rank_range"), RankCfg(*row).kind});
  return rows == gRankData.rows.end() ? nullptr : &rows->second;
}

void WindowPlayerRank::PrepareList(std::int64_t rankId) {
  // Groups whose window has the hero skins and a taller list. With places in group 2 the skin is
  // "hero" and the height 270, while an empty group 1 gets "empty" and 218.
  constexpr int kHeroGroups[] = {2, 3};
  const bool isHeroGroup = std::ranges::count(kHeroGroups, curSelectRankMainType_) > 0;
  const RankRows* rows = FindRows(rankId);
  // Rows that have not been fetched count as empty here, unlike in the board's count.
  const bool isEmpty = !rows || rows->empty();
  if (isEmpty) {
    root->setSkin(isHeroGroup ? "empty_hero" : "empty");
  } else {
    root->setSkin(isHeroGroup ? "hero" : "ordinary");
  }
  root->At("slider")->setContentSize({430, isHeroGroup ? 270.0 : 218.0});
}

void WindowPlayerRank::ShowOwn(std::int64_t rankId) {
  const Ref<Node> node = root->At("own_anim");
  // The file is changed before RefreshRankData fills the node, so that the texts go into the parts
  // of this layout.
  node->changeFile("popup_player_ranking_list_own.ani");
  node->setVisible(rankId != 0);  // where the range has no such leaderboard, he has no place
  // A place found in the store replaces the copy, and otherwise the earlier copy serves. Without
  // either, an empty row is shown, whose missing player hides the parts.
  if (const auto own = FindRecord(gRankData.selfRankData, rankId)) ownRows_[rankId] = own;
  const auto own = FindRecord(ownRows_, rankId);
  RefreshRankData(node, own ? *own : RankRow(), GetKind(rankId), true);
}

// Serves both the listed rows and the player's own. The kind decides what opens: the hero's or the
// piece's own leaderboard, the alliance's details, or for other kinds the player's bubble. A row
// that lacks the record needed opens nothing.
void WindowPlayerRank::OpenRow(const RankRow& row, const Ref<Node>& button) {
  const std::int64_t rankId = board_.GetShownTab();
  const int kind = GetKind(rankId);
  if (button->buttonType() != "queren") return;
  if (IsHeroKind(kind)) {
    if (row.hero) OpenRankByHero(rankId, row.hero->modelId, kind);
  } else if (IsAllianceKind(kind)) {
    if (!row.alliance || row.alliance->alliId <= 0) return;
    RequestCorpsInfo(row.alliance->alliId, WhileOpen(OpenCorpsInfo));
  } else if (IsEquipKind(kind)) {
    if (row.heroEquip) OpenRankByEquip(rankId, row.heroEquip->cfgId, kind);
  } else if (row.player && row.player->playerId != DataPlayer.GetPlayerID()) {
    ShowPlayerBubble(
        {.parent = button->getParent(), .playerInfo = row.player, .alliance = row.alliance, .offsetPos = {-130, 0}});
  }
}

const RegisterWindow<WindowPlayerRank> kPlayerRank(RankWindowParam::kWindow);

}  // namespace
