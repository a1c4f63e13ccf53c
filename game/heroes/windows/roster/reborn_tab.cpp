// A hero of five stars is reborn as one of another model. Some attempts end at once; others leave a result that the
// player keeps or drops before he goes on.
#include <algorithm>
#include <tuple>

#include "game/common/controls/list.h"
#include "game/common/descending.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/common/timeutils.h"
#include "game/common/warnings.h"
#include "game/common/windows/window_207_confirm_today_not_prompt.h"
#include "game/heroes/data_embattle.h"
#include "game/heroes/hero_camp.h"
#include "game/heroes/hero_growth.h"
#include "game/heroes/hero_messages.h"
#include "game/heroes/windows/roster/hero_list.h"
#include "game/heroes/windows/roster/window_421_hero_reborn_select_hero.h"
#include "game/heroes/windows/window_405_heroes_show.h"
#include "game/icons/hero_icons.h"
#include "game/icons/hero_parts.h"
#include "game/items/award.h"
#include "game/items/price.h"
#include "game/player/config_models.h"
#include "game/slg/data_slg.h"
#include "host/config_table.h"
#include "host/platform.h"

namespace {

constexpr int kStars = 5;  // exactly
// The value under this key is a time in server seconds, written as text. It is set when the player
// confirms and asks not to be prompted again that day.
constexpr char kConfirmedAt[] = "Hero_Reborn_Confirm";

// The lock isn't tested here: a locked hero stays in the list, marked as such, and TapHero refuses
// to pick it.
bool CanBeReborn(const HeroRecord& hero) {
  return hero.star == kStars && !hero.symbiosis && !HeroIsOnHeroArenaDefend(hero.heroId) &&
         !HeroIsInSLGTroop(hero.heroId) && CheckHeroIsGarrisonInCamp(hero.heroId) == CAMP_GARRISON::NONE;
}

// The price is the same for all heroes: it comes from row 1, and only the first entry of cost_item
// counts.
ItemCost GetRebornCost() {
  const auto row = TD.getTable("ct_hero_reborn").row(1);
  if (!row) return {};
  const ItemCount cost = row->Parsed("cost_item", SplitItemRewards).front();
  return {cost.id.value_or(0), cost.count.value_or(0)};
}

// A card that waits for a hero, with five lit stars.
void ShowEmptyCard(const Ref<Node>& card, const char* skin) {
  card->setSkin(skin);
  card->At("star_anim")->setSkin("star5");
  UpdateHeroStars(card->At("star_anim"), 1, kStars);
}

// An attempt runs from TapHero through RebornHero, Send and TakeResult. If that leaves
// rebornHeroData_ set, SelectRebornResult has to settle it: until then the material can't be
// changed, no new attempt starts and IsHeld keeps the player on the tab.
class RebornTab : public HeroListTab {
 public:
  using HeroListTab::HeroListTab;

  // With the result forgotten, the next UpdateUI clears the material as well.
  void OnOpenWindow() override { rebornHeroData_ = {}; }

  void OnEnter() override {
    // Asked for only while no target model is known. OnDoEvent redraws the window when the info
    // has come.
    if (!gHeroData.rebornInfo.modelId) RequestHeroRebortInfo();
  }

  void UpdateUI(bool isKeepPosition) override {
    // The material of an unsaved result stays until the result replaces it or is dropped.
    if (!rebornHeroData_) selectRebornHeroId_ = 0;
    selectRebornTargetId_ = gHeroData.rebornInfo.modelId.value_or(0);
    // The list reads rebornHeroList_ by index, so the vector has to be rebuilt before the list is
    // refreshed.
    SortRebornHeroData();
    UpdateRebornHeroList(isKeepPosition);
    UpdateRebornInfo();
  }

  void Refresh() override {
    SortRebornHeroData();
    // Comes before the list, because it drops a pick whose hero is gone, and the cards compare
    // themselves with that pick.
    UpdateRebornInfo();
    UpdateRebornHeroList(true);
  }

  // The pick survives even if the new filter hides its card; only the list is rebuilt, and it
  // doesn't keep its position.
  void OnFilter() override {
    SortRebornHeroData();
    UpdateRebornHeroList(false);
  }

  bool IsHeld() override { return IsHasNotSaveRebornHero(); }

  void OnDoEvent(const Event& event) override {
    // Events arrive whatever tab is shown. A hidden tab can ignore them, since UpdateUI reads the
    // target afresh from gHeroData.rebornInfo.
    if (!window.IsShown(*this)) return;
    if (event.GetEvent() == EVENT_TYPE::e_event_type_hero_request_reborn_info_success) window.UpdateUI(true);
    if (event.GetEvent() == EVENT_TYPE::e_event_type_hero_reborn_select_target) {
      selectRebornTargetId_ = gHeroData.rebornInfo.modelId.value_or(0);
      UpdateRebornInfo();
    }
  }

  void OnClick(const Ref<Node>& button) override {
    const std::string& type = button->buttonType();
    if (type == "qiehuan") OpenWindow(RebornTargetParam{selectRebornTargetId_});
    if (type == "chongsheng") RebornHero();
    if (type == "baocun") SelectRebornResult(true);
    if (type == "quxiao") SelectRebornResult(false);
  }

 private:
  // This also warns the player, so ask it only in answer to something he does. Code that merely
  // draws tests rebornHeroData_ itself.
  bool IsHasNotSaveRebornHero() const {
    if (!rebornHeroData_) return false;
    WarnKey("loc_hero_reborn_choose_first_tips");
    return true;
  }

  // ---- The heroes that can be given up ----

  void SortRebornHeroData() {
    rebornHeroList_.clear();
    for (const auto& hero : gHeroData.heroes) {
      const auto model = GetHeroCfgById(hero->modelId);
      if (model && CanBeReborn(*hero) && window.PassesFilter(*model)) rebornHeroList_.push_back(hero);
    }
    // High levels come first, then low quality, then low model ids: level 100 with quality 3
    // stands before level 100 with quality 4, and both before level 80. Equal heroes keep their
    // order from gHeroData.heroes. The row can be used unchecked because heroes without one were
    // left out above.
    std::ranges::stable_sort(rebornHeroList_, {}, [](const Ref<HeroRecord>& hero) {
      return std::tuple(Descending(hero->level), GetHeroCfgById(hero->modelId)->intValue("quality"), hero->modelId);
    });
  }

  void UpdateRebornHeroList(bool isKeepPosition) {
    // The list is made once, on first use. Its callbacks look into rebornHeroList_ each time, so
    // every change to that vector needs a refresh, or a card could stand for an index that no
    // longer exists.
    if (!list_) {
      list_ = CreateList(
          root->At("slider_reborn"),
          {.count = [this] { return Count(rebornHeroList_); },
           .file = "popup_consume_material_hero_card_item_line.ani",
           .heights = {76},
           .columns = 3,
           .cell = "card_anim",
           .show = [this](int i, const Ref<Node>& card) { ShowCard(*rebornHeroList_[i], card); },
           .click =
               [this](int i, const Ref<Node>& button) {
                 if (button->buttonType() == "card") TapHero(*rebornHeroList_[i]);
               }});
    }
    list_->refresh(!isKeepPosition);
  }

  void ShowCard(const HeroRecord& hero, const Ref<Node>& card) const {
    ShowPlainCard(card, hero, hero.heroId == selectRebornHeroId_ ? "card_select" : "card");
    card->At("lock")->setVisible(hero.isLock);
  }

  void TapHero(const HeroRecord& hero) {
    if (IsHasNotSaveRebornHero()) return;
    const bool isChosen = hero.heroId == selectRebornHeroId_;
    // Only a new pick is refused for its lock; a hero who was locked after he was picked can still
    // be taken back with a second tap.
    if (!isChosen && hero.isLock) return WarnKey("loc_hero_reborn_unlock_first_tips");
    selectRebornHeroId_ = isChosen ? 0 : hero.heroId;
    UpdateRebornHeroList(true);
    UpdateRebornInfo();
  }

  // ---- Who becomes what ----

  void UpdateRebornInfo() {
    // A chosen hero may have gone in another way.
    if (!rebornHeroData_ && !GetHeroDataByHeroId(selectRebornHeroId_)) selectRebornHeroId_ = 0;
    ShowMaterial();
    ShowTarget();
    const Ref<Node> reborn = ButtonAt(root, "chongsheng"), drop = ButtonAt(root, "quxiao"),
                    keep = ButtonAt(root, "baocun");
    SetButtonText(ButtonAt(root, "qiehuan"), tr("loc_hero_switch_target"));
    SetButtonText(drop, tr("loc_cancel"));
    SetButtonText(keep, tr("loc_hero_reborn_accept"));
    const bool hasResult = static_cast<bool>(rebornHeroData_);
    // The price plays no part here: the button also shows when items are short, and RebornHero
    // then tells the player.
    const bool isReady = !hasResult && selectRebornHeroId_ != 0 && selectRebornTargetId_ > 0;
    ShowButton(drop, hasResult);
    ShowButton(keep, hasResult);
    ShowButton(reborn, isReady);
    // With a result waiting, neither branch runs and the label keeps its former text.
    if (isReady) {
      root->At("tips_label")
          ->setString(tr("loc_hero_reborn_tips",
                         {gHeroData.rebornInfo.remainTimes, Local::GetCommanderName(selectRebornTargetId_)}));
    } else if (!hasResult) {
      root->At("tips_label")->setString(tr("loc_hero_reborn_tips2"));
    }
    const ItemCost cost = GetRebornCost();
    const std::int64_t held = GetItemNum(cost.itemId);
    // Holding exactly the price is enough: at a price of 50, 50 items give the normal text and 49
    // the other one.
    const char* price = held >= cost.itemNum ? "loc_hero_reborn_cost" : "loc_hero_reborn_cost_not_enough";
    SetButtonText(reborn, tr(price, {cost.itemNum}));
    root->At("own_label")->setString(ToText(held));
  }

  void ShowMaterial() {
    const Ref<Node> card = root->At("material_anim");
    // A waiting result takes the material's place on this card, while selectRebornHeroId_ still
    // holds the material's id.
    const auto hero = rebornHeroData_ ? rebornHeroData_ : GetHeroDataByHeroId(selectRebornHeroId_);
    if (!hero) return ShowEmptyCard(card, "insertion");
    ShowHeroPortraitCard(card, hero->modelId, hero->star, "ordinary");
  }

  void ShowTarget() {
    const Ref<Node> card = root->At("target_anim");
    const auto model = GetHeroCfgById(selectRebornTargetId_);
    if (!model) return ShowEmptyCard(card, "change");
    // The target is shown with the stars its model starts with, not with kStars.
    ShowHeroPortraitCard(card, selectRebornTargetId_, model->int32Value("init_star"), "ordinary");
  }

  // ---- The attempt ----

  void RebornHero() {
    if (IsHasNotSaveRebornHero()) return;
    // Run before the checks, since it resets the pick to 0 if that hero has gone in the meantime.
    UpdateRebornInfo();
    if (selectRebornHeroId_ == 0) return WarnKey("loc_hero_reborn_choose_material");
    if (selectRebornTargetId_ <= 0) return WarnKey("loc_hero_reborn_choose_target");
    const ItemCost cost = GetRebornCost();
    if (GetItemNum(cost.itemId) < cost.itemNum) {
      return WarnKey("loc_hero_reborn_item_not_enough", {Local::GetItemName(cost.itemId)});
    }
    // The hero's id is copied now, so the confirmation applies to the hero picked at the tap,
    // whatever is picked later.
    auto send = window.WhileOpen([this, heroId = selectRebornHeroId_] { Send(heroId); });
    // A missing or unreadable time becomes 0, a day long past, so the dialog opens.
    const auto confirmedAt = ToWholeNumber(PreferencesStore.getStringForKey(kConfirmedAt, "0"));
    if (timeutils::isSameDay(confirmedAt.value_or(0), ServerSeconds())) return send();
    OpenWindow(DailyConfirmParam{
        .title = tr("loc_title_tips"), .content = tr("loc_hero_reborn_confirm"), .onOK = [send](bool notToday) {
          if (notToday) {
            PreferencesStore.setStringForKey(kConfirmedAt, ToText(ServerSeconds()));
          }
          send();
        }});
  }

  void Send(std::int64_t heroId) {
    // The cost is read when the request is sent, and the reply pays just that. Pay stands outside
    // WhileOpen because the items are spent even if the window has closed by then; only TakeResult
    // needs the window.
    RequestHeroRebort(heroId, [cost = GetRebornCost(), show = window.WhileOpen([this, heroId](const auto& reply) {
                        TakeResult(heroId, reply);
                      })](const HeroRebornReply& reply) {
      Pay({.items = {cost}});
      show(reply);
      if (reply.result) {
        if (reply.hero) OpenWindow(HeroesShowParam{.modelId = reply.hero->modelId, .heroId = reply.hero->heroId});
      } else if (reply.award && reply.award->HasGoods()) {
        ShowReward(reply.award);
      }
    });
  }

  // There are three outcomes. With result set, the attempt is over and the new hero becomes the
  // pick. Without it, a hero in the reply is a result still to be kept or dropped. With neither,
  // the pick stays as long as its hero exists, and Send shows the award if it has goods.
  void TakeResult(std::int64_t materialId, const HeroRebornReply& reply) {
    if (reply.result) {
      rebornHeroData_ = {};
      ChooseNew(reply.hero);
    } else if (reply.hero) {
      rebornHeroData_ = reply.hero;
      // Set again because the pick may have changed while the request was under way, and
      // SelectRebornResult deletes the hero with this id.
      selectRebornHeroId_ = materialId;
    }
    UpdateRebornInfo();
  }

  void ChooseNew(const Ref<HeroRecord>& hero) {
    // Set before the list is refreshed, so that the new hero's card is drawn as selected. The
    // filter or CanBeReborn may keep him out of the list; he is the pick all the same.
    selectRebornHeroId_ = hero ? hero->heroId : 0;
    SortRebornHeroData();
    UpdateRebornHeroList(true);
  }

  void SelectRebornResult(bool isKeep) {
    if (!rebornHeroData_) return;
    RequestSaveRebortResult(
        isKeep,
        [isKeep, materialId = selectRebornHeroId_, show = window.WhileOpen([this, isKeep](const Ref<HeroRecord>& hero) {
          // Cleared first, so that UpdateRebornInfo checks the material again. After a drop the
          // material is still the pick and can be tried once more.
          rebornHeroData_ = {};
          if (isKeep && hero) ChooseNew(hero);
          UpdateRebornInfo();
        })](const HeroReply& reply) {
          // A kept hero with the material's own id must not be deleted, as he would be the very
          // hero just kept. The deletion comes before show, so that ChooseNew builds the list
          // without the material, and it also happens when the window has closed.
          const bool isReplaced = isKeep && reply.hero && reply.hero->heroId != materialId;
          if (isReplaced) DeleteOneHero(materialId);
          show(reply.hero);
        });
  }

  std::vector<Ref<HeroRecord>> rebornHeroList_;
  std::int64_t selectRebornHeroId_ = 0;    // the material; 0: none. It can't change while there is a result
  std::int64_t selectRebornTargetId_ = 0;  // a model; 0: none
  Ref<HeroRecord> rebornHeroData_;         // the result that is neither kept nor dropped yet
  Ref<GUIScrollSlider> list_;
};

}  // namespace

std::unique_ptr<HeroListTab> CreateRebornTab(WindowHeroList& window) { return std::make_unique<RebornTab>(window); }
