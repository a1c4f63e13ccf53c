/*
 * Lets the player spend speed-up items on the piece in one upgrade queue. A click in the list goes
 * through OnUse, which checks the stock and the piece and asks first when EquipUpgradeTryAddExp
 * reports an overflow, and then through Use, which sends the request. The answer and the change
 * events are not tied to a fixed order; msgState_ decides which of them redraws the window.
 * upgradeInfo_ is a copy of the queue record, renewed on each change event, and the shown
 * experience and the bulk counts are computed from it.
 */
#include "game/equip/windows/window_353_equip_upgrade_speed.h"

#include <algorithm>
#include <cmath>
#include <utility>
#include <vector>

#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/push_rows.h"
#include "game/common/register_window.h"
#include "game/common/server_timing.h"
#include "game/common/warnings.h"
#include "game/common/windows/window_201_confirm_dialog.h"
#include "game/equip/equip_guides.h"
#include "game/equip/equip_messages.h"
#include "game/equip/equip_quality.h"
#include "game/guide/guide.h"
#include "game/guide/jump_func.h"
#include "game/icons/equip_icons.h"
#include "game/icons/item_icon.h"
#include "game/icons/quality.h"
#include "game/items/items.h"
#include "game/player/data_player.h"
#include "host/config_table.h"
#include "host/event.h"
#include "host/net/network.h"
#include "host/platform.h"

namespace {

// A snapshot made by ListItems; bulks stays empty except for the item last used singly. bulks[0]
// belongs to button 1 of the bubble.
struct SpeedItem {
  Ref<ConfigRow> cfg;  // of ct_item
  std::int64_t itemId = 0;
  bool isOwned = false;             // when it was listed
  std::vector<std::int64_t> bulks;  // counts that can be used at once
};

// item_para3 is in seconds and the speed is per minute. Rounding down comes after the count: 90
// seconds at speed 25 give 37 for one item, from 37.5, but 375 for ten.
std::int64_t GetExp(const ConfigRow& item, std::int64_t count) {
  const auto speed = static_cast<double>(GetEquipUpgradeExpSpeedAndMaxLevel().expSpeed);
  const double seconds = item.doubleValue("item_para3") * static_cast<double>(count);
  return static_cast<std::int64_t>(std::floor(seconds / 60 * speed));
}

// 10 and 100 at once, limited by what the player has and the piece can take. Each is only offered where the piece can
// take more than the previous step.
std::vector<std::int64_t> GetBulks(std::int64_t owned, std::int64_t each, std::int64_t need) {
  std::vector<std::int64_t> bulks;
  // With 35 owned, 50 each and 1200 needed, the first step offers 10, worth 500. The second
  // applies because those 500 are still below 1200; 35 items would give 1750, so it offers 1200 /
  // 50 = 24. The result is {10, 24}.
  for (const auto& [least, most] : {std::pair(2, 10), std::pair(10, 100)}) {
    // Past this test need exceeds each * least, so need / each can't fall below least, and an each
    // of 0 never reaches the division.
    if (owned < least || each * least >= need) continue;
    const std::int64_t count = std::min<std::int64_t>(owned, most);
    bulks.push_back(each * count < need ? count : need / each);
  }
  return bulks;
}

// The buttons of the bubble are 1 and 2; any other is the one beside it, which uses a single item: 0.
int GetBulkNumber(const Ref<Node>& button) {
  const int number = GetButtonNumber(*button);
  return number == 1 || number == 2 ? number : 0;
}

Ref<Node> GetUseButton(const Ref<Node>& row) {
  const auto buttons = FindButtons(row, "btn");
  // GetBulkNumber maps a button that isn't in the bubble to 0, so this finds the single-use button
  // by the same rule that OnUse applies to the click.
  const auto use = std::ranges::find(buttons, 0, GetBulkNumber);
  return use != buttons.end() ? *use : row->At("use_btn");
}

class WindowEquipUpgradeSpeed : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("confirm_window_equip_upgrade_speed.ani", Size{366, 248});
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(speedItemList_); },
         .file = "confirm_window_equip_upgrade_speed_res.ani",
         .heights = {52},
         .show = [this](int index, const Ref<Node>& row) { ShowItem(speedItemList_[index], row); },
         .click =
             [this](int index, const Ref<Node>& button) {
               if (button->buttonType() == "btn") OnUse(speedItemList_[index], button);
             }});
    root->OnClick(GoBackOn("guanbi"));
    root->OnAnimationEnd("Animation", [] {
      const bool isGuided = GetIsTriggerGuide() && GetTriggerGuideId() == TRIGGER_GUIDE::First_Make_Hero_Equip;
      if (isGuided) ShowHeroEquipUpgradeGuide5();
    });
    callbackOnUpdate = [this](double) { UpdateExp(); };
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    upgradeInfo_ = ReadParam<EquipUpgradeSpeedParam>(param)->upgradeInfo;
    lastUpdateTime_ = 0;
    // Bulk use is offered only after a single use in this opening.
    lastUseItemId_ = 0;
    msgState_ = kIdle;
    root->playAnimation("Animation");
    UpdateUI();
  }

  bool OnDoEvent(const Event& event) override;

 private:
  // A speed-up changes the queue and the piece, and each change has an event: the window waits for both.
  enum MsgState { kIdle, kSent, kHalfDone };

  // Looked up at each call, as the piece can change or leave the queue while the window is open.
  Ref<HeroEquipRecord> GetEquip() const { return GetEquipDataById(upgradeInfo_.equipId); }

  void UpdateUI(bool isKeepPosition = false);
  void ShowEquip(const HeroEquipRecord& equip);
  void UpdateExp();
  void ListItems();
  void ShowItem(const SpeedItem& item, const Ref<Node>& row) const;

  void OnUse(const SpeedItem& item, const Ref<Node>& button);
  bool CanGrow() const;
  void Use(std::int64_t itemId, std::int64_t count, const Ref<Node>& button);

  EquipUpgradeSlotRecord upgradeInfo_;
  std::vector<SpeedItem> speedItemList_;
  Ref<GUIScrollSlider> list_;
  std::int64_t lastUseItemId_ = 0;   // the item used last, one by one: it is now offered in bulk, too
  std::int64_t lastUpdateTime_ = 0;  // ms
  MsgState msgState_ = kIdle;
};

// ---- What it shows ----

void WindowEquipUpgradeSpeed::UpdateUI(bool isKeepPosition) {
  root->At("title/title_label")->setString(tr("loc_hero_equipment_levelup"));
  if (const auto equip = GetEquip()) {
    ShowEquip(*equip);
    ListItems();
    list_->refresh(!isKeepPosition);
  }
  UpdateExp();
}

void WindowEquipUpgradeSpeed::ShowEquip(const HeroEquipRecord& equip) {
  EquipIconParam icon = DescribeEquip(equip);
  icon.level.reset();  // it stands beside the name
  icon.heroId = equip.heroId;
  ShowEquipIcon(root->At("equip_anim"), icon);
  const auto design = TD.getTable("ct_hero_equipment").row(equip.cfgId);
  const std::string color = GetEquipNameQualityRichColor(equip.quality);
  root->At("name_label")
      ->setString(color + (design ? tr(design->strValue("name")) : "") + "  " + tr("loc_hero_level", {equip.lvl}));
  root->At("forge_label")->setString(color + GetEquipForgeText(equip));
}

void WindowEquipUpgradeSpeed::UpdateExp() {
  constexpr std::int64_t kPause = 500;  // ms
  if (MillisecondsSince(lastUpdateTime_) < kPause || !GetEquip()) return;
  lastUpdateTime_ = ServerMilliseconds();
  const EquipLevelExp exp = GetShownUpgradeExp(upgradeInfo_);
  root->At("exp_label")->setString(tr("loc_hero_equipment_exp", {exp.exp, exp.maxExp}));
}

// The items that the player owns come first.
void WindowEquipUpgradeSpeed::ListItems() {
  speedItemList_.clear();
  const Ref<HeroEquipRecord> equip = GetEquip();
  const EquipLevelExp exp = GetShownUpgradeExp(upgradeInfo_);
  for (const auto& row : TD.getTable("ct_item").rowsStr("item_type", "equip_speedup")) {
    // The reference holds until the next emplace_back, which may move the elements.
    SpeedItem& item = speedItemList_.emplace_back(SpeedItem{.cfg = row, .itemId = row->intValue("ID")});
    item.isOwned = GetItemNum(item.itemId) > 0;
    if (item.itemId != lastUseItemId_ || !equip || !exp.isGrowing) continue;
    const int maxLevel = GetEquipUpgradeExpSpeedAndMaxLevel().maxLevel;
    // What the piece can still take: the rest of this level plus the further levels up to
    // maxLevel. At level 4 with 300 of 1000, that is 700 plus the levels from 5 on.
    item.bulks = GetBulks(
        GetItemNum(item.itemId), GetExp(*row, 1), exp.maxExp - exp.exp + GetEquipExpOfLevels(equip->lvl + 1, maxLevel));
  }
  // isOwned is negated because false sorts first; items of equal rank keep the order of the table.
  std::ranges::stable_sort(speedItemList_, {}, [](const SpeedItem& item) {
    return std::pair(!item.isOwned, item.cfg->intValue("item_rank"));
  });
}

void WindowEquipUpgradeSpeed::ShowItem(const SpeedItem& item, const Ref<Node>& row) const {
  // The count is read anew at each draw, while isOwned and the order stay as listed.
  const std::int64_t owned = GetItemNum(item.itemId);
  row->playLoop("idle");
  UpdateItemIcon(row->At("prop_anim"), {.row = item.cfg, .count = owned}, false, "reward");
  row->At("name_label")->setString(Local::GetItemName(item.itemId));
  row->At("name_label")->setTextColor(GetItemQualityColorValue(item.cfg->int32Value("item_quality")));
  row->At("desc_label")
      ->setString(tr("loc_hero_equipment_speedup_item_exp",
                     {GlobleFunc.FormatThousand(static_cast<double>(GetExp(*item.cfg, 1)))}));
  const Ref<Node> use = GetUseButton(row), face = GetButtonFace(use);
  face->playLoop("Push");
  face->setSkin(owned > 0 ? "green0" : "blue0");
  SetButtonText(use, tr(owned > 0 ? "loc_bag_use" : "loc_way_to_obtain"));

  const Ref<Node> bubble = GroupAt(row, {ButtonAt(row, "btn", "1"), ButtonAt(row, "btn", "2")});
  bubble->setVisible(!item.bulks.empty());
  if (item.bulks.empty()) return;
  bubble->playLoop("Push");
  bubble->setSkin(item.bulks.size() == 2 ? "skin1" : "skin2");
  // Buttons count from 1 and bulks from 0; OnUse turns the number back with bulk - 1.
  for (int number = 0; const std::int64_t count : item.bulks) {
    SetButtonText(ButtonAt(row, "btn", ToText(++number)), "x" + ToText(count));
  }
}

// ---- Using items ----

void WindowEquipUpgradeSpeed::OnUse(const SpeedItem& item, const Ref<Node>& button) {
  // Asks for the current stock, since items may have been used up after the list was made.
  if (GetItemNum(item.itemId) <= 0) {
    OpenSourceJumpView(SourceCfgType::item, item.itemId);
    return;
  }
  if (!item.isOwned) return UpdateUI(true);  // obtained since: its button doesn't offer the use yet
  if (!CanGrow()) return;
  const int bulk = GetBulkNumber(button);
  if (bulk > Count(item.bulks)) return;
  // Makes ListItems offer this item in bulk at the next redraw.
  if (bulk == 0) lastUseItemId_ = item.itemId;
  const std::int64_t count = bulk == 0 ? 1 : item.bulks[bulk - 1];
  const EquipExpOverflow overflow = EquipUpgradeTryAddExp(upgradeInfo_.slot, GetExp(*item.cfg, count));
  if (overflow.state == 0) return Use(item.itemId, count, button);
  // The dialog can outlast this list entry, as ListItems rebuilds speedItemList_; so id and count
  // are captured by value.
  OpenWindow(ConfirmDialogParam{
      .title = tr("loc_hero_equipment_exp_over_title"),
      .content = overflow.desc,
      .buttons = {tr("loc_confirm"), tr("loc_cancel")},
      .onOK = WhileOpen([this, id = item.itemId, count, button] { Use(id, count, button); })});
}

// Tells the player why when the piece can't grow any more.
bool WindowEquipUpgradeSpeed::CanGrow() const {
  const Ref<HeroEquipRecord> equip = GetEquip();
  // No message for these two: there is no piece to speak of, or an earlier request for this slot
  // is still running.
  if (!equip || IsUnderWay(EquipSpeedUpRequest{.slot = upgradeInfo_.slot})) return false;
  if (!IsFullyGrown(*equip)) return true;
  WarnKey("loc_hero_equipment_max_level_tips");
  return false;
}

void WindowEquipUpgradeSpeed::Use(std::int64_t itemId, std::int64_t count, const Ref<Node>& button) {
  if (!CanGrow()) return;  // he was asked first, and things may have changed meanwhile
  button->setEnabled(false);
  // Set before the request goes out, so that events arriving before the answer are counted.
  msgState_ = kSent;
  auto done = WhileOpen([this, button] {
    button->setEnabled(true);
    // Any other state means that a change event has come, and OnDoEvent takes care of the redraw.
    if (msgState_ != kSent) return;
    // Even without news of the queue, the items are gone.
    msgState_ = kIdle;
    UpdateUI(true);
  });
  RequestEquipUpgradeSpeed(upgradeInfo_.equipId, upgradeInfo_.slot, {{itemId, count}}, [done] {
    SoundManager.PlayEffect(ENUM_SOUND_INDEX::sound_hero_equip_speed);
    done();
  });
}

bool WindowEquipUpgradeSpeed::OnDoEvent(const Event& event) {
  switch (event.GetEvent()) {
    case EVENT_TYPE::e_event_type_equip_upgrade_change:
    case EVENT_TYPE::e_event_type_update_one_equip_data:
      // When the queue has no record any more, an empty one keeps the slot number, so a later
      // event can look the slot up again.
      upgradeInfo_ =
          GetEquipUpgradeInfoByIdx(upgradeInfo_.slot).value_or(EquipUpgradeSlotRecord{.slot = upgradeInfo_.slot});
      // The first event after a request only marks the half; the second redraws, so queue and
      // piece are shown in agreement. Without a request under way, an event redraws at once.
      if (msgState_ == kSent) {
        msgState_ = kHalfDone;
      } else {
        msgState_ = kIdle;
        UpdateUI(true);
      }
      break;
    case EVENT_TYPE::e_event_type_request_msg_error:
      if (gPlayerData.errorMsgType == kRefusalOf<EquipSpeedUpRequest>)
        list_->refresh();  // its buttons can be used again
      break;
  }
  WindowBase::OnDoEvent(event);
  return true;
}

const RegisterWindow<WindowEquipUpgradeSpeed> kEquipUpgradeSpeed(EquipUpgradeSpeedParam::kWindow);

}  // namespace
