/*
 * Spends a material and gold to raise a hero by one stage or by several at once. UpdateUI draws
 * the hero, the list and the buttons; a click on a card changes selectItemId_, from which
 * CountBatch works out the size of the larger step. HeroStageUp checks the choice, the storage and
 * the payment before it sends the request, and a successful answer opens the result window. The
 * success event comes in through OnDoEvent and leads to ShowStep, which reads the hero again and
 * redraws. The material list keeps its order over these steps, until the filter changes or the
 * window opens anew.
 */
#include "game/heroes/windows/growth/window_414_hero_stage.h"

#include <algorithm>
#include <tuple>
#include <utility>
#include <vector>

#include "game/common/controls/list.h"
#include "game/common/controls/pull_down.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/stringutils.h"
#include "game/common/texture_pool.h"
#include "game/common/warnings.h"
#include "game/guide/jump_func.h"
#include "game/heroes/hero_growth.h"
#include "game/heroes/hero_stats.h"
#include "game/heroes/windows/detail/shard_price.h"
#include "game/heroes/windows/growth/growth_views.h"
#include "game/heroes/windows/growth/window_415_hero_stage_success.h"
#include "game/icons/hero_icons.h"
#include "game/items/items.h"
#include "game/items/price.h"
#include "game/player/config_models.h"
#include "game/player/resources.h"
#include "game/shop/data_shop.h"
#include "game/tips/simple_tips.h"
#include "host/config_table.h"
#include "host/platform.h"
#include "host/script_handler.h"

namespace {

constexpr std::int64_t kFirstStageItem = 140410001;
constexpr int kAll = 1, kMostStars = 5;  // values of the filter: all materials, or those for a star up to 5

struct StageMaterial {
  std::int64_t itemId = 0;
  int star = 0;           // of a hero whom the item replaces; 0 for a stage item
  bool isUsable = false;  // when the list was made: the order stays while the hero rises
};

class WindowHeroStage : public WindowBase {
 public:
  void InitUI() override;
  void OnOpenWindow(const WindowParam& param) override;
  bool OnDoEvent(const Event& event) override;

 private:
  void OnClick(const Ref<Node>& button);
  void UpdateUI(bool isKeepPosition);

  // ---- The hero ----
  void ReadHero(std::int64_t heroId);
  int GetStageCap() const { return GetHeroLimitStage(heroConfig_->int32Value("quality")); }
  void UpdateHeroInfo();
  void UpdateSkill();

  // ---- The materials ----
  bool IsUsable(std::int64_t itemId) const;
  void ListMaterials();
  void DropUsedUpMaterials();
  void ShowMaterials(bool isKeepPosition);
  void ShowMaterial(const StageMaterial& material, const Ref<Node>& card) const;
  void SelectMaterial(std::int64_t itemId);
  void ShowFilter() { ShowPullDownChoice(root, GetFilterName(filter_)); }
  static std::string GetFilterName(int filter);
  void ShowSortTips();

  // ---- The step ----
  int CountBatch() const;
  void UpdateBtnView();
  void HeroStageUp(bool useDiamond = false);
  void ShowStep();  // shows the result

  Ref<HeroRecord> heroData_;
  Ref<ConfigRow> heroConfig_;
  std::vector<GrownSkill> heroStageSkills_;

  int filter_ = kAll;
  std::vector<StageMaterial> materialList_;
  std::int64_t selectItemId_ = 0;
  Ref<GUIScrollSlider> list_;

  // Remembers which of the two buttons was pressed, because the events that resume a step after
  // payment call HeroStageUp without a button.
  bool isBatch_ = false;  // several stages at once
  // Worked out by UpdateBtnView for the button's text and price; HeroStageUp sends this same
  // number.
  int batch_ = 1;         // this many, with the selected material
};

void WindowHeroStage::InitUI() {
  InitModal("popup_advanced_hero.ani", Size{522, 326});
  const std::pair<const char*, const char*> labels[] = {
      {"title/title_label", "loc_hero_stage_up_title"},
      {"material_label", "loc_hero_add_material_stage"},
      {"attribute_label", "loc_stage_up_attribute"},
      {"attribute_anim1/name_label", "loc_hero_hp"},
      {"attribute_anim2/name_label", "loc_hero_dps"}};
  for (const auto& [label, text] : labels) root->At(label)->setString(tr(text));
  SetButtonText(ButtonAt(root, "gain"), tr("loc_hero_tactics_getway"));
  SetButtonText(ButtonAt(root, "hecheng"), tr("loc_hero_add_material_synthesis"));
  // The callbacks look entries up in materialList_ by index, so the list needs a refresh whenever
  // that vector changes.
  list_ = CreateList(
      root->At("slider"),
      {.count = [this] { return Count(materialList_); },
       .file = "popup_consume_material_hero_card_item_line.ani",
       .heights = {76},
       .columns = 3,
       .cell = "card_anim",
       .show = [this](int i, const Ref<Node>& card) { ShowMaterial(materialList_[i], card); },
       .click = [this](int i, const Ref<Node>&) { SelectMaterial(materialList_[i].itemId); }});
  root->OnClick([this](const Ref<Node>& button) { OnClick(button); });
  root->OnAnimationEnd("Push", [] { PostEvent(EVENT_TYPE::e_event_trigger_event_enter_hero_stage_ui); });
}

void WindowHeroStage::OnOpenWindow(const WindowParam& param) {
  WindowBase::OnOpenWindow(param);
  ReadHero(ReadParam<HeroStageParam>(param)->heroId);
  if (!heroConfig_) return GoBack();
  filter_ = kAll;
  selectItemId_ = 0;
  // An empty list makes UpdateUI build a new one; entries left from an earlier opening would carry
  // the usability for another hero or stage.
  materialList_.clear();
  root->setSkin("overseas");
  root->playAnimation("Push");
  UpdateUI(false);
}

void WindowHeroStage::OnClick(const Ref<Node>& button) {
  const std::string& type = button->buttonType();
  if (type == "guanbi") GoBack();
  if (type == "dropdown") ShowSortTips();
  if (type == "xinxi") {
    ShowDescTips({.parent = button,
                  .desc = tr("loc_stage_up_tips"),
                  .bgWidth = 208,
                  .offsetPos = {6, 6},
                  .bgAnchorPoint = Point{0, 0}});
  }
  if (type == "btn") {
    isBatch_ = GetButtonNumber(*button) == 2;
    HeroStageUp();
  }
  if (type == "gain") OpenSourceJumpView(SourceCfgType::item, kFirstStageItem);
  if (type == "hecheng") {
    constexpr int kMaterials = 8;
    OpenShopList(kMaterials);
  }
  if (type == "jineng") {
    ShowGrownSkillTip(root, heroStageSkills_, GetButtonNumber(*button), heroData_);
  }
}

bool WindowHeroStage::OnDoEvent(const Event& event) {
  switch (event.GetEvent()) {
    // This event and the next resume a step that Cover had held up, with the item and button
    // chosen before; the next one also passes useDiamond on.
    case EVENT_TYPE::e_event_type_use_item_continue_hero_stage: HeroStageUp(); break;
    case EVENT_TYPE::e_event_type_use_diamond_continue_hero_stage: HeroStageUp(true); break;
    case EVENT_TYPE::e_event_type_resource_not_enough_close: GoBack(); break;
    case EVENT_TYPE::e_event_type_hero_stage_success: ShowStep(); break;
  }
  return true;
}

void WindowHeroStage::UpdateUI(bool isKeepPosition) {
  UpdateHeroInfo();
  ShowFilter();
  // Only an empty list is built anew. Otherwise the used-up kinds are taken out and the rest stay
  // in place, so that the cards don't change their order between steps.
  if (materialList_.empty()) {
    ListMaterials();
  } else {
    DropUsedUpMaterials();
  }
  // Only the opening picks a material by itself: the first usable one, which after sorting has the
  // lowest id. After a step that has used up the selected kind, the player has to choose again.
  if (!isKeepPosition && selectItemId_ == 0) {
    const auto usable = std::ranges::find(materialList_, true, &StageMaterial::isUsable);
    if (usable != materialList_.end()) selectItemId_ = usable->itemId;
  }
  UpdateBtnView();
  ShowMaterials(isKeepPosition);
}

// ---- The hero ----

void WindowHeroStage::ReadHero(std::int64_t heroId) {
  heroData_ = GetHeroDataByHeroId(heroId);
  heroConfig_ = heroData_ ? GetHeroCfgById(heroData_->modelId) : Ref<ConfigRow>();
}

void WindowHeroStage::UpdateHeroInfo() {
  const HeroRecord& hero = *heroData_;
  const Ref<Node> card = root->At("card_anim");
  ShowStageCard(card, hero, "no_appoint", hero.stage, hero.stage + 1);
  for (const char* part : {"reddot", "sign_anim"}) card->At(part)->setVisible(false);

  const auto hp = [&](int stage) {
    return GlobleFunc.FormatThousand(GetHeroHpValue(heroConfig_, hero.GetGrowth().AtStage(stage), heroData_).value);
  };
  const auto damage = [&](int stage) {
    return GetHeroSecondAtkValue(heroConfig_, hero.GetGrowth().AtStage(stage), heroData_).value;
  };
  root->At("attribute_anim1/number_label")
      ->setString(tr("loc_stage_up_attribute_change", {hp(hero.stage), hp(hero.stage + 1)}));
  root->At("attribute_anim2/number_label")
      ->setString(tr("loc_stage_up_attribute_change", {damage(hero.stage), damage(hero.stage + 1)}));
  UpdateSkill();
}

// Only the second skill grows with the stage.
void WindowHeroStage::UpdateSkill() {
  const int stage = heroData_->stage, level = GetStageSkillLevel(*heroConfig_, stage);
  heroStageSkills_.clear();
  if (auto skill = GetGrownSkill(*heroConfig_, 2, heroData_->star, level)) {
    StarSkillPreview& preview = skill->preview;
    preview.curStage = stage;
    preview.isBeforeUpStage = true;
    // A locked skill is shown at level 1, whatever level the stage would give.
    if (!preview.isUnlock) preview.skillLevel = 1;
    const auto& stages = TD.getTable("ct_hero_stage");
    const std::int64_t quality = heroConfig_->intValue("quality");
    // Looks for the first later stage that gives a higher skill level. With level 2 at stages 3
    // and 4 and level 3 at stage 5, a hero at stage 3 gets 5. The search ends at the first stage
    // without a row for his quality, and then nextSkillLevelStage stays unset.
    for (int next = stage + 1; preview.isUnlock && !preview.nextSkillLevelStage && stages.row(quality, next); ++next) {
      if (GetStageSkillLevel(*heroConfig_, next) > level) preview.nextSkillLevelStage = next;
    }
    heroStageSkills_.push_back(*skill);
  }
  root->At("skill_label")->setString(tr("loc_hero_skill_levelup_title"));
  root->At("none_label")->setString(heroStageSkills_.empty() ? tr("loc_hero_skill_levelup_none") : "");
  ShowGrownSkills(root, heroStageSkills_);
}

// ---- The materials ----

// Each item raises heroes of certain stages.
bool WindowHeroStage::IsUsable(std::int64_t itemId) const {
  // Both ends count: with item_para1 2 and item_para3 5 the item serves a hero at stages 2 to 5,
  // and the last use takes him to 6. An id without an item is unusable.
  const auto item = GetItemById(itemId);
  return item && heroData_->stage >= item->intValue("item_para1") && heroData_->stage <= item->intValue("item_para3");
}

void WindowHeroStage::ListMaterials() {
  materialList_.clear();
  const auto add = [this](std::int64_t itemId, int star) {
    if (GetItemNum(itemId) > 0) materialList_.push_back({itemId, star, IsUsable(itemId)});
  };
  for (const std::int64_t itemId : GetHeroStageItemTotal()) add(itemId, 0);
  // Stage items go in under every filter, as the filter concerns only the star items: 5 leaves out
  // the one for star 4, and 2 or 3 leave out both.
  for (const int star : {4, 5}) {
    const auto itemId = GetHeroStarItem(star);
    if (itemId && (filter_ == kAll || filter_ == star)) add(*itemId, star);
  }
  // false sorts before true, so usable entries come first, and each group goes by id: usable 30
  // and 20 and unusable 10 end up as 20, 30, 10.
  std::ranges::sort(materialList_, {}, [](const auto& entry) { return std::tuple(!entry.isUsable, entry.itemId); });
}

void WindowHeroStage::DropUsedUpMaterials() {
  std::erase_if(materialList_, [this](const StageMaterial& material) {
    if (GetItemNum(material.itemId) > 0) return false;
    if (material.itemId == selectItemId_) selectItemId_ = 0;
    return true;
  });
}

void WindowHeroStage::ShowMaterials(bool isKeepPosition) {
  constexpr int kMixed = 3;  // this many become one of the next kind
  list_->refresh(!isKeepPosition);
  ShowButton(ButtonAt(root, "gain"), materialList_.empty());
  const auto isMany = [](const StageMaterial& material) { return GetItemNum(material.itemId) >= kMixed; };
  ShowButton(ButtonAt(root, "hecheng"), std::ranges::any_of(materialList_, isMany));
}

void WindowHeroStage::ShowMaterial(const StageMaterial& material, const Ref<Node>& card) const {
  const auto item = GetItemById(material.itemId);
  // Asked again for the present stage, since material.isUsable dates from the making of the list.
  // A card may thus turn locked in its place while the hero rises.
  const bool isUsable = IsUsable(material.itemId);
  card->playLoop("Push");
  card->setSkin(std::string(isUsable ? "prop" : "prop_lock") + (material.itemId == selectItemId_ ? "_select" : ""));
  if (!isUsable) card->At("lock_label")->setString(tr("loc_hero_add_material_unavailable"));
  card->At("number_label")->setString("1/" + ToText(GetItemNum(material.itemId)));
  CommanderBGTexPool.ShowFrame(card->At("head_card_icon"), item->strValue("item_icon"));
  const std::string quality = GetHeroQualityBgSkinName(item->int32Value("item_quality"));
  for (const char* part : {"card_bottom", "quality_frame_anim"}) card->At(part)->setSkin(quality);
  card->At("name_label")->setString(Local::GetItemName(material.itemId));
  UpdateHeroStars(card, material.star > 0 ? 1 : 0, material.star);  // only that of a hero's star has any
}

void WindowHeroStage::SelectMaterial(std::int64_t itemId) {
  // A second click on the same card takes the choice back; 0 means none.
  selectItemId_ = itemId == selectItemId_ ? 0 : itemId;
  list_->refresh();
  UpdateBtnView();
}

std::string WindowHeroStage::GetFilterName(int filter) {
  return filter == kAll ? tr("loc_hero_order_all") : tr("loc_hero_star", {filter});
}

void WindowHeroStage::ShowSortTips() {
  PullDownParam menu{.file = "btn_sort_pulldown_popup_advanced_hero.ani",
                     .choose = WhileOpen([this](int filter) {
                       filter_ = filter;
                       ShowFilter();
                       ListMaterials();
                       list_->refresh(true);
                     })};
  for (int filter = kAll; filter <= kMostStars; ++filter) menu.names.push_back(GetFilterName(filter));
  ShowPullDown(root->At("align"), menu);
}

// ---- The step ----

int WindowHeroStage::CountBatch() const {
  constexpr int kMostAtOnce = 305;  // in ct_battle_config
  if (selectItemId_ == 0 || !IsUsable(selectItemId_)) return 1;
  const int stage = heroData_->stage;
  // The tightest of four limits wins. At stage 3 with a cap of 10, item_para3 6, 5 items owned and
  // 8 allowed at once, they are 7, 4, 5 and 8, so 4. The + 1 is there because the item still works
  // at stage 6 itself: 3, 4, 5 and 6 make four steps.
  return static_cast<int>(std::min<std::int64_t>(
      {GetStageCap() - stage, GetItemById(selectItemId_)->intValue("item_para3") - stage + 1, GetItemNum(selectItemId_),
       static_cast<std::int64_t>(GetBattelCfgNumberById(kMostAtOnce))}));
}

void WindowHeroStage::UpdateBtnView() {
  constexpr std::uint32_t kShort = 0xff6d5aff, kEnough = 0x603f28ff;
  constexpr double kGap = 4;
  const auto next = TD.getTable("ct_hero_stage").row(heroConfig_->intValue("quality"), heroData_->stage + 1);
  const std::size_t kinds = next ? next->Parsed("cost_res", SplitItemRewards).size() : 1;
  batch_ = CountBatch();
  const Ref<Node> bar = GroupAt(root, "btn");
  bar->setSkin(batch_ > 1 ? "skin2" : "skin1");
  // Button 1 is for a single stage, button 2 for the batch, and each shows the price of its whole
  // step.
  for (const auto& [number, stages] : {std::pair(1, 1), {2, batch_}}) {
    const Ref<Node> button = ButtonAt(root, "btn", ToText(number)), cost = GetButtonFace(button)->At("cost_anim");
    SetButtonText(button, tr("loc_button_hero_advanced", {stages}));
    cost->playAnimation("res" + ToText(kinds));
    const double gold = GetHeroStagePrice(*heroData_, stages);
    const Ref<Node> icon = cost->At("icon"), label = cost->At("number_label");
    label->setString(GlobleFunc.FormatThousand(gold));
    label->setTextColor(GetPlayerResource(RESOURCE_CODE::GOLD) < gold ? kShort : kEnough);
    // Both side by side, in the middle.
    const double iconWidth = icon->getContentSize().width, labelWidth = label->getContentSize().width;
    // The widths are taken after the text is set, as the label's depends on the price. An icon 20
    // wide and a label 36 wide make 60 with the gap of 4: left is -30, the icon's centre -20 and
    // the label's 12.
    const double left = -(iconWidth + kGap + labelWidth) / 2;
    icon->setPositionX(left + iconWidth / 2);
    label->setPositionX(left + iconWidth + kGap + labelWidth / 2);
  }
}

void WindowHeroStage::HeroStageUp(bool useDiamond) {
  if (heroData_ && !GetHeroDataByHeroId(heroData_->heroId)) return GoBack();  // he has left meanwhile
  if (selectItemId_ == 0) return WarnKey("loc_hero_choose_material_tips");
  if (!IsUsable(selectItemId_)) {
    const auto item = GetItemById(selectItemId_);
    // item_para3 + 1 is the first stage past the item's reach: 6 for an item that serves up to 5.
    return WarnKey("loc_hero_add_material_item_tips", {(item ? item->intValue("item_para3") : 0) + 1});
  }
  const int count = isBatch_ ? batch_ : 1;
  const double gold = GetHeroStagePrice(*heroData_, count);
  const auto& fitsStorage = GameScriptHandler.checkResourceMaxLimit;
  // The check is optional: while the handler is unset, the step goes on without it.
  if (fitsStorage && !fitsStorage(gold, {}, {}, {})) return;
  const auto payment =
      Cover({.gold = gold,
             .resume = {.useDiamond = EVENT_TYPE::e_event_type_use_diamond_continue_hero_stage,
                        .useItem = EVENT_TYPE::e_event_type_use_item_continue_hero_stage}},
            useDiamond);
  // No payment means the step stops here; a resume event brings it back to the top of this method,
  // so the checks above run again.
  if (!payment) return;
  // The id and the old stage are copied before the request goes out, because the record may show
  // the new stage by the time the answer is handled.
  const auto booked =
      [=, heroId = heroData_->heroId, oldStage = heroData_->stage](bool result, const Ref<Award>& award) {
        payment->Book();  // a failed attempt costs as much
        // What the step gave back waits until the result window is closed. If the step fails or
        // that window doesn't open, it's handed over at once, so each of the three outcomes has
        // its own point at which this runs.
        const auto takeBack = [award] { TakeReturnedMaterial(award); };
        if (!result) {
          WarnKey("loc_stage_up_failed");
          takeBack();
        } else if (!OpenWindow(HeroStageSuccessParam{heroId, oldStage, takeBack})) {
          takeBack();  // the player has left
        }
      };
  RequestHeroStageUp(heroData_->heroId, selectItemId_, 0, useDiamond, count, booked);
}

void WindowHeroStage::ShowStep() {
  ReadHero(heroData_->heroId);
  if (GetItemNum(selectItemId_) == 0) selectItemId_ = 0;
  // A hero at the cap has no further stage to show, so the window closes; otherwise the list keeps
  // its position.
  if (!heroConfig_ || heroData_->stage >= GetStageCap()) return GoBack();
  UpdateUI(true);
}

const RegisterWindow<WindowHeroStage> kHeroStage(HeroStageParam::kWindow);

}  // namespace
