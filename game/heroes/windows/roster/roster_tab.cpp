// All heroes of the game, one card for each model: those who can be bought with fragments, the player's own, and those
// without enough fragments.
#include <algorithm>
#include <cmath>
#include <tuple>
#include <unordered_map>

#include "game/common/controls/list.h"
#include "game/common/descending.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/utils.h"
#include "game/heroes/hero_camp.h"
#include "game/heroes/hero_growth.h"
#include "game/heroes/hero_messages.h"
#include "game/heroes/hero_red_points.h"
#include "game/heroes/hero_stats.h"
#include "game/heroes/windows/detail/window_411_hero_detail.h"
#include "game/heroes/windows/roster/hero_list.h"
#include "game/heroes/windows/window_405_heroes_show.h"
#include "game/hud/windows/window_204_resources_bar.h"
#include "game/icons/hero_icons.h"
#include "game/items/items.h"
#include "game/player/config_models.h"
#include "host/config_table.h"

namespace {

// The numbers are the order of the groups in the list: ComesBefore wraps them in Descending, so
// that 1 stands first although larger ranks win otherwise.
enum HasType { kSummonable = 1, kOwned = 2, kMissing = 3 };

// One card. Without heroData the defaults stay, level 1 and fight 0, so such cards are equal in
// both when they are sorted.
struct HeroRosterEntry {
  int hasType = kMissing;
  int quality = 0, level = 1;
  std::int64_t modelId = 0;
  Ref<HeroRecord> heroData;  // of an owned hero
  std::int64_t fight = 0;
};

struct ShardCount {
  std::int64_t held = 0, needed = 0;
  // Without exists, the default count of 0 held and 0 needed would pass, and a model that has no
  // fragment item would look summonable.
  bool IsEnough() const { return exists && held >= needed; }
  bool exists = false;  // other models can't be obtained this way
};

// The fragments needed for a hero of the model.
ShardCount CountShards(const ConfigRow& model) {
  const std::int64_t shardId = model.intValue("shard_exchange_1");
  const auto shard = GetItemById(shardId);
  if (!shard) return {};
  return {GetItemNum(shardId), static_cast<std::int64_t>(std::floor(shard->doubleValue("item_para2"))), true};
}

// Owning a hero comes first: the fragments are counted for the other models alone, so a hero whom
// the player has isn't offered for fragments again.
HeroRosterEntry Describe(const Ref<ConfigRow>& model, const Ref<HeroRecord>& hero) {
  HeroRosterEntry entry{
      .quality = model->int32Value("quality"), .modelId = model->intValue("hero_id"), .heroData = hero};
  if (hero) {
    entry.hasType = kOwned;
    entry.level = hero->level;
    entry.fight = GetHeroFight(hero);
  } else if (CountShards(*model).IsEnough()) {
    entry.hasType = kSummonable;
  }
  return entry;
}

// Within a group the larger value wins: fight, then quality, level and model id. Two missing
// heroes both have fight 0 and level 1, so quality 5 stands before quality 4. The id settles the
// remaining ties, which keeps the order the same from one refresh to the next, since the sort
// isn't stable.
bool ComesBefore(const HeroRosterEntry& a, const HeroRosterEntry& b) {
  const auto rank = [](const HeroRosterEntry& entry) {
    return std::tuple(Descending(entry.hasType), entry.fight, entry.quality, entry.level, entry.modelId);
  };
  return rank(a) > rank(b);
}

// What the hero could do next: a mark on his card.
void SetHeroSignSkinName(const Ref<HeroRecord>& hero, const Ref<Node>& badge) {
  const char *animation = nullptr, *caption = "";
  // The first match wins: star, then stage, then level. The star is tested before the camp, so it
  // also marks a hero who isn't in use.
  if (IsShowHeroStarRedPoint(hero)) {
    animation = "ascending_star", caption = "loc_hero_short_star";
  } else if (CheckHeroIsGarrisonInCamp(hero->heroId) == CAMP_GARRISON::NONE) {
    // A hero who isn't in use doesn't need to grow.
  } else if (IsShowHeroStageRedPoint(hero)) {
    animation = "advance", caption = "loc_hero_short_stage";
  } else if (IsShowHeroUpgradeRedPoint(hero)) {
    animation = "upgrade", caption = "loc_hero_short_level";
  }
  badge->setVisible(animation != nullptr);
  if (!animation) return;
  badge->playAnimation(animation);
  badge->At("sign_label")->setString(tr(caption));
}

std::string GetCampText(std::int64_t heroId) {
  switch (CheckHeroIsGarrisonInCamp(heroId)) {
    case CAMP_GARRISON::ATTACK: return tr("loc_hero_in_atk");
    case CAMP_GARRISON::DEFENSE: return tr("loc_hero_in_def");
    case CAMP_GARRISON::BOTH: return tr("loc_hero_in_both");
    default: return "";
  }
}

void ShowOwned(const Ref<HeroRecord>& hero, const Ref<Node>& card) {
  ShowPlainCard(card, *hero, "ordinary");
  card->At("reddot")->setVisible(IsShowHeroRedPoint(hero));
  SetHeroSignSkinName(hero, card->At("sign_anim"));
  card->At("desc_label")->setString(GetCampText(hero->heroId));
  card->At("lock")->setVisible(hero->isLock);
}

void ShowUnowned(const HeroRosterEntry& entry, const Ref<Node>& card) {
  constexpr double kBarWidth = 60;
  const auto model = GetHeroCfgById(entry.modelId);
  const bool isSummonable = entry.hasType == kSummonable;
  ShowPlainCard(card, {.heroModelId = entry.modelId,
                       .star = model->int32Value("init_star"),
                       .level = 1,
                       .skinName = isSummonable ? "shard2" : "shard1"});
  // A model without a fragment item gets the default count, and its label reads 0/0.
  const ShardCount count = CountShards(*model);
  ShowBar(card->At("progress_bar"), kBarWidth,
          GetShare(static_cast<double>(count.held), static_cast<double>(count.needed)));
  card->At("progress_label")->setString(ToText(count.held) + "/" + ToText(count.needed));
  if (isSummonable) card->At("recruit_label")->setString(tr("loc_hero_recruitable"));
}

class RosterTab : public HeroListTab {
 public:
  using HeroListTab::HeroListTab;

  void UpdateUI(bool isKeepPosition) override {
    // The list's callbacks read heroDataList_ by index, so the entries have to be new before the
    // list repaints.
    SortHeroData();
    UpdateHeroList(isKeepPosition);
  }
  void OnFilter() override { UpdateUI(false); }

  void OnDoEvent(const Event& event) override {
    // The hero may have changed in the detail window, and with him his place in the order.
    if (event.GetEvent() == EVENT_TYPE::e_event_type_hero_close_detail) UpdateUI(true);
    if (event.GetEvent() == EVENT_TYPE::e_event_type_jump_to_hero_detail_ui) JumpToFirstHeroDetail();
  }

 private:
  // Builds one entry for each model that is shown and passes the window's filter. With two heroes
  // of one model, the later one in gHeroData.heroes gives the card its level and fight.
  void SortHeroData() {
    std::unordered_map<std::int64_t, Ref<HeroRecord>> owned;  // by model: the last one stands for all
    for (const auto& hero : gHeroData.heroes) owned[hero->modelId] = hero;
    heroDataList_.clear();
    for (const auto& model : TD.getTable("ct_hero").m_rows) {
      if (!HeroIsShow(model) || !window.PassesFilter(*model)) continue;
      heroDataList_.push_back(Describe(model, FindRecord(owned, model->intValue("hero_id"))));
    }
    std::ranges::sort(heroDataList_, ComesBefore);
  }

  void UpdateHeroList(bool isKeepPosition) {
    // Made on the first call; later calls just repaint, as the callbacks look up the current
    // entries through this.
    if (!list_) {
      list_ = CreateList(
          root->At("slider"),
          {.count = [this] { return Count(heroDataList_); },
           .file = "popup_hero_card_item_line.ani",
           .heights = {126},
           .columns = 5,
           .cell = "card_anim",
           .show =
               [this](int index, const Ref<Node>& card) {
                 const HeroRosterEntry& entry = heroDataList_[index];
                 entry.heroData ? ShowOwned(entry.heroData, card) : ShowUnowned(entry, card);
               },
           .click =
               [this](int index, const Ref<Node>& button) {
                 if (button->buttonType() == "card") TapCard(index);
               }});
    }
    list_->refresh(!isKeepPosition);
  }

  // A summonable hero is bought at once, without a detail window. Owned and missing ones both open
  // it, the missing ones with hero id 0.
  void TapCard(int index) {
    if (heroDataList_[index].hasType == kSummonable) return Summon(heroDataList_[index].modelId);
    OpenDetail(index, {});
    OpenWindow(ResourceBarParam{.isForceNotFlipX = true, .frontWindowId = HeroDetailParam::kWindow});
    window.HideContent();
  }

  // Repaints before the new hero is shown. Just the repaint is wrapped in WhileOpen; the window
  // for the hero opens from the answer itself, if there is a hero in it.
  void Summon(std::int64_t modelId) {
    RequestHeroListRecruit(
        {modelId}, [show = window.WhileOpen([this] { window.UpdateUI(true); })](const HeroReply& reply) {
          show();
          if (reply.hero) OpenWindow(HeroesShowParam{.modelId = reply.hero->modelId, .heroId = reply.hero->heroId});
        });
  }

  // Opens the detail window on the first of the player's heroes. When it closes, it closes the list as well.
  void JumpToFirstHeroDetail() {
    // The list is sorted, so this is the owned hero with the most fight among those who pass the
    // filter, even when summonable cards stand before him. When none passes, nothing opens.
    const auto first = std::ranges::find(heroDataList_, static_cast<int>(kOwned), &HeroRosterEntry::hasType);
    if (first == heroDataList_.end()) return;
    OpenDetail(static_cast<int>(first - heroDataList_.begin()),
               {.isCloseHeroList = true, .pageType = gHeroData.jumpPageType});
    OpenWindow(ResourceBarParam{});
    window.HideContent();
  }

  // Hands over the whole list in the order of the cards, so the detail window's places match those
  // here. index must be a place in heroDataList_.
  void OpenDetail(int index, HeroDetailParam param) const {
    for (const HeroRosterEntry& entry : heroDataList_) {
      param.heroDataList.push_back({entry.modelId, entry.heroData ? entry.heroData->heroId : 0});
    }
    param.modelId = param.heroDataList[index].modelId;
    param.heroId = param.heroDataList[index].heroId;
    // Counted from 1: the first card, index 0, becomes 1.
    param.heroIdx = index + 1;
    param.sourceType = "HeroList";
    OpenWindow(param);
  }

  std::vector<HeroRosterEntry> heroDataList_;
  Ref<GUIScrollSlider> list_;
};

}  // namespace

std::unique_ptr<HeroListTab> CreateRosterTab(WindowHeroList& window) { return std::make_unique<RosterTab>(window); }
