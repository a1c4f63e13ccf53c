#include "game/heroes/windows/detail/exp_items.h"

#include <algorithm>
#include <memory>

#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/warnings.h"
#include "game/common/windows/window_201_confirm_dialog.h"
#include "game/common/windows/window_202_floating_window.h"
#include "game/guide/guide.h"
#include "game/guide/jump_func.h"
#include "game/heroes/hero_growth.h"
#include "game/heroes/hero_stats.h"
#include "game/icons/item_icon.h"
#include "game/items/items.h"
#include "game/player/config_models.h"
#include "game/player/services.h"
#include "game/tips/tip_placement.h"
#include "host/config_table.h"
#include "host/data/building.h"
#include "host/ui/window.h"

namespace {

constexpr double kStep = 0.1;          // seconds of a held finger
constexpr char kItems[] = "ExpItems";  // the field in which the node holds its ExpItems

// Lives as long as its node, or any answer that it is waiting for; the node may go first.
class ExpItems : public std::enable_shared_from_this<ExpItems> {
 public:
  ExpItems(const ExpItemsParam& param, const Ref<Node>& tip)
      : param_(param), tip_(tip.weak()), hero_(GetHeroDataByHeroId(param.heroId)) {
    param_.parent = {};
    const auto model = GetHeroCfgById(hero_->modelId);  // a newer server may know more heroes
    quality_ = model ? model->int32Value("quality") : 0;
    cap_ = GetHeroLimitLevel(quality_);
    ReadHero();
  }

  void RefreshExpItems() {
    for (int slot = 0; slot < static_cast<int>(kExpBooks.size()); ++slot) RefreshExpItem(slot);
  }

  void RefreshExpItem(int slot) {
    const Ref<Node> tip = tip_;
    if (!tip) return;
    const std::int64_t itemId = kExpBooks[slot], count = GetShownCount(slot);
    ItemIconData icon{.row = GetItemById(itemId)};
    if (GetItemNum(itemId) > 0) icon.count = count;  // no number for what the bag lacks
    UpdateItemIcon(tip->At("prop" + ToText(slot + 1)), icon, false, count > 0 ? "reward" : "hui");
  }

  // Another finger, or the end of the pop-up: sends what this press has used.
  void EndPress() {
    if (const Ref<Node> tip = tip_) tip->unschedule("press");
    isTap_ = false;
    RequestLevelUp();
  }

  void OnButton(const Node& button, YXButtonEvent event) {
    const int slot = GetButtonNumber(button) - 1;
    if (button.buttonType() != "daoju" || slot < 0 || slot >= static_cast<int>(kExpBooks.size())) return;
    switch (event) {
      case YXButtonEventTouchDown: Press(slot); break;
      case YXButtonEventTouchUpInside:
      case YXButtonEventTouchUpOutside: Release(slot); break;
      default: break;
    }
  }

 private:
  // ---- What is left of the items: those on their way to the server are still in the bag ----

  static std::int64_t GetUnsentCount(int slot) {
    std::int64_t count = GetItemNum(kExpBooks[slot]);
    for (const ItemRecord& sent : GetLevelUpItemsUnderWay(0)) {
      if (sent.itemId == kExpBooks[slot]) count -= sent.count;
    }
    return count;
  }
  std::int64_t GetShownCount(int slot) const {
    return std::max<std::int64_t>(0, GetUnsentCount(slot) - (slot == pressedSlot_ ? used_ : 0));
  }

  static std::int64_t GetItemExp(std::int64_t itemId) {
    const auto row = GetItemById(itemId);
    return row ? row->intValue("item_para1") : 0;
  }

  // As he will be when the server has answered.
  void ReadHero() {
    if (const auto hero = GetHeroDataByHeroId(param_.heroId)) hero_ = hero;
    level_ = hero_->level;
    exp_ = hero_->exp;
    for (const ItemRecord& sent : GetLevelUpItemsUnderWay(param_.heroId)) AddExp(sent.count * GetItemExp(sent.itemId));
  }

  std::int64_t GetExpToNextLevel() const {
    return std::max<std::int64_t>(0, GetHeroLevelExp(quality_, level_ + 1) - exp_);
  }
  // What the hero can still take; anything above that is lost.
  std::int64_t GetExpToCap() const {
    std::int64_t exp = GetExpToNextLevel();
    for (int level = level_ + 2; level <= cap_; ++level) exp += GetHeroLevelExp(quality_, level);
    return exp;
  }

  // ---- A press ----

  void Press(int slot) {
    const Ref<Node> tip = tip_;
    const std::int64_t itemExp = GetItemExp(kExpBooks[slot]);
    if (!tip || itemExp <= 0 || !GetHeroDataByHeroId(param_.heroId)) return;
    EndPress();
    pressedSlot_ = slot;
    isTap_ = true;
    ReadHero();
    canUse_ = GetExpToCap() / itemExp;
    Repeat(*tip);
  }

  void Repeat(Node& tip) {
    tip.scheduleOnce(
        [this, &tip] {
          isTap_ = false;
          if (AddUpgradeLevelCostItem(false)) Repeat(tip);
        },
        kStep, "press");
  }

  void Release(int slot) {
    if (slot != pressedSlot_) return;
    const auto self = shared_from_this();  // the pop-up may close
    if (const Ref<Node> tip = tip_) tip->unschedule("press");
    if (std::exchange(isTap_, false) && !AddUpgradeLevelCostItem(true)) return;
    RequestLevelUp();
  }

  // Uses one item for a tap, else as many as the next level needs. False when that has ended the press.
  bool AddUpgradeLevelCostItem(bool isTap) {
    const auto self = shared_from_this();
    const int slot = pressedSlot_;
    const std::int64_t itemExp = GetItemExp(kExpBooks[slot]), shown = GetShownCount(slot);
    if (level_ >= cap_) {
      RequestLevelUp();
      ShowHeroLevelCapTips();
      return false;
    }
    if (shown <= 0) {
      RequestLevelUp();
      WindowManager.GetCurrentWindowManager().CloseWindow(FloatingWindowParam::kWindow);
      OpenSourceJumpView(SourceCfgType::item, kExpBooks[slot]);
      return false;
    }
    const std::int64_t wanted = isTap ? 1 : std::max<std::int64_t>(1, (GetExpToNextLevel() + itemExp - 1) / itemExp);
    const std::int64_t count = std::min({wanted, canUse_ - used_, shown});
    if (count <= 0) {
      RequestLevelUp();
      AskForWaste(slot, std::max<std::int64_t>(0, itemExp - GetExpToCap()));
      return false;
    }
    const int before = level_;
    AddExp(count * itemExp);
    used_ += count;
    param_.preview(level_, exp_);
    RefreshExpItem(slot);
    for (int level = before; level < level_; ++level) param_.levelPassed(level, 0.01 * (level - before));
    return true;
  }

  void AddExp(std::int64_t add) {
    while (add > 0 && TD.getTable("ct_hero_level").row(quality_, level_ + 1)) {
      const std::int64_t missing = GetExpToNextLevel();
      if (add < missing) {
        exp_ += add;
        return;
      }
      add -= missing;
      ++level_;
      exp_ = 0;
    }
  }

  void AskForWaste(int slot, std::int64_t lostExp) {
    OpenWindow(ConfirmDialogParam{
        .title = tr("loc_hero_exp_full_title"),
        .content = tr("loc_hero_exp_full_content", {lostExp}),
        .buttons = {tr("loc_confirm"), tr("loc_cancel")},
        .onOK = [self = shared_from_this(), slot] { self->SendLevelUpMsg(slot, 1, true); }});
  }

  // ---- The request ----

  void RequestLevelUp() {
    const std::int64_t count = std::exchange(used_, 0);
    SendLevelUpMsg(pressedSlot_, count);
  }

  // isNew: the hero's rise wasn't shown in advance.
  void SendLevelUpMsg(int slot, std::int64_t wanted, bool isNew = false) {
    const std::int64_t count = std::min(wanted, GetUnsentCount(slot));
    if (count <= 0 || !GetHeroDataByHeroId(param_.heroId)) return;  // he may have gone while the finger was down
    RequestHeroLevelUp(
        param_.heroId, {{kExpBooks[slot], count}},
        [self = shared_from_this(), slot, isNew](int oldLevel) { self->OnAnswer(slot, oldLevel, isNew); });
  }

  void OnAnswer(int slot, int oldLevel, bool isNew) {
    if (used_ == 0) ReadHero();
    const auto hero = GetHeroDataByHeroId(param_.heroId);
    const int newLevel = hero ? hero->level : oldLevel;
    RefreshExpItem(slot);
    if (isNew && newLevel > oldLevel) param_.levelPassed(oldLevel, 0);
    param_.levelStored(oldLevel, newLevel);
    if (!IsHaveExpBook()) RequestUIParam("expBookNull");
  }

  ExpItemsParam param_;
  std::weak_ptr<Node> tip_;
  Ref<HeroRecord> hero_;
  int quality_ = 0, cap_ = 0;

  int level_ = 1;  // as shown
  std::int64_t exp_ = 0;

  int pressedSlot_ = 0;
  bool isTap_ = false;       // the finger has only just gone down
  std::int64_t canUse_ = 0;  // the most items for this press, without wasting part of one
  std::int64_t used_ = 0;    // items used by this press, and not yet sent
};

}  // namespace

Ref<Node> ShowExpItems(const ExpItemsParam& param) {
  const Ref<Node> tip = Node::createNodeFromFile("tips_use_prop_hero.ani");
  tip->setSkin("prop");
  tip->At("desc_label")->setString(tr("loc_hero_choose_exp_item"));
  const auto items = std::make_shared<ExpItems>(param, tip);
  items->RefreshExpItems();
  tip->SetField(kItems, items);
  tip->callbackButton = [items](const Ref<Node>& button, YXButtonEvent event) { items->OnButton(*button, event); };
  OpenTip(tip, {.parent = param.parent,
                .background = tip->At("tips_bg"),
                .edges = {{TipEdge::LeftSafe}, {TipEdge::Top}, {TipEdge::Bottom}}});
  return tip;
}

void RefreshExpItems(const Ref<Node>& tip) {
  if (const auto* items = tip->GetField<std::shared_ptr<ExpItems>>(kItems)) (*items)->RefreshExpItems();
}

void EndExpItemsPress(const Ref<Node>& tip) {
  if (const auto* items = tip->GetField<std::shared_ptr<ExpItems>>(kItems)) (*items)->EndPress();
}

void ShowHeroLevelCapTips() {
  const int level = DataBuilding.GetPlayerHQLevel();
  Warn(level >= GetMaxBaseLevel().value_or(0)
           ? tr("loc_hero_level_max_tips")
           : tr("loc_base_limited_level_tips", {level + 1}));
}

std::int64_t GetHeroLevelExp(int quality, int level) {
  const auto row = TD.getTable("ct_hero_level").row(quality, level);
  return row ? row->intValue("exp") : 0;
}
