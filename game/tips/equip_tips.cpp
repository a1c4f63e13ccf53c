/*
 * Shows the details of a piece of hero equipment, alone or beside the piece it is compared with,
 * and a small menu for sharing one. UpdateEquipTipInfo fills a panel and leaves a copy of the
 * parameters in its tap handler, which passes them to OnButton. The operatorType decides twice: in
 * ShowButtons how the second button looks, and in OnSecondButton what it requests, so both have to
 * know the same names. The lock can be switched while the tip stays open, so its state is read
 * again by id instead of from the record shown.
 */
#include "game/tips/equip_tips.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "game/chat/data_chat.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/warnings.h"
#include "game/corps/data_corps.h"
#include "game/equip/data_equip.h"
#include "game/equip/equip_attributes.h"
#include "game/equip/equip_guides.h"
#include "game/equip/equip_quality.h"
#include "game/guide/guide.h"
#include "game/guide/windows/window_232_guide_arrow.h"
#include "game/icons/equip_icons.h"
#include "game/tips/equip_attr_tips.h"
#include "game/tips/tip_placement.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/ui/node.h"
#include "host/ui/window.h"

namespace {

const std::vector<TipEdgeRule> kHeld{{TipEdge::Left, TipWhen::Always}, {TipEdge::Bottom, TipWhen::Always}};

void CloseTips() { PostEvent(EVENT_TYPE::e_event_type_close_floating_window); }

bool IsRunningUpgradeGuide() {
  return GetIsTriggerGuide() && GetTriggerGuideId() == TRIGGER_GUIDE::First_Make_Hero_Equip;
}

// ---- What the tip shows ----

std::string GetAttributeText(const Ref<ConfigRow>& gear, double value, double raise, const std::string& mark) {
  // The growth per level follows the value in grey brackets, and the comparison mark comes last.
  const std::string growth = tr("loc_commander_levelup_addition", {fmt::format("{:.3f}", raise)});
  return GetEquipAttrText(gear, value, "  {C=#ababab}(" + growth + ")") + "  " + mark;
}

void ShowAttributes(const Ref<Node>& panel, const HeroEquipRecord& equip, const Ref<HeroEquipRecord>& worn) {
  const EquipBaseAttrInfo info = GetEquipBaseAttrValue(equip);
  // Both marks stay empty when there is no piece to compare with. The shown piece goes in first
  // and the worn one second; keep that order, as the mark rates the one against the other.
  std::string hpMark, atkMark;
  if (worn) {
    const EquipBaseAttrInfo wornInfo = GetEquipBaseAttrValue(*worn);
    hpMark = GetEquipCompareMark(info.curHp, wornInfo.curHp);
    atkMark = GetEquipCompareMark(info.curAtk, wornInfo.curAtk);
  }
  ShowEquipAttributes(
      panel, "loc_hero_equipment_attribute", GetAttributeText(info.curHpGearCfg, info.curHp, info.hpRaise, hpMark),
      GetAttributeText(info.curAtkGearCfg, info.curAtk, info.atkRaise, atkMark));
}

void ShowLock(const Ref<Node>& lock, bool isLocked) { SetButtonLook(lock, isLocked ? "lock" : "open"); }

void ShowButtons(const Ref<Node>& panel, const EquipTipParam& param) {
  struct Action {
    const char *type, *skin, *label;
  };
  constexpr Action kActions[] = {
      {"off", "red0", "loc_hero_equipment_take_off"},
      {"on", "green0", "loc_hero_equipment_wear"},
      {"upgrade_on", "green0", "loc_hero_equipment_levelup"},
      {"upgrade_off", "red0", "loc_pop_button_clean"}};
  SetButtonText(ButtonAt(panel, "btn", "1"), tr("loc_hero_equipment_upgrade"));
  const auto* action = std::ranges::find(kActions, param.operatorType, &Action::type);
  // With a type that isn't in the table, the second button keeps the look and text of the layout.
  // OnSecondButton does nothing for such a type either.
  if (action == std::end(kActions)) return;
  const Ref<Node> second = ButtonAt(panel, "btn", "2");
  SetButtonLook(second, action->skin);
  SetButtonText(second, tr(action->label));
}

// ---- What its buttons do ----

void PutInQueue(std::int64_t equipId) {
  for (int queue = 1; queue <= kEquipUpgradeQueues; ++queue) {
    const auto info = GetEquipUpgradeInfoByIdx(queue);
    // Only an unlocked queue that holds this very piece gets past this check, and it ends in the
    // warning. The test for null has to stay first, since the next ones read info.
    if (!info || info->equipId <= 0 || info->equipId != equipId || !GetEquipUpgradeSlotIsUnlock(queue).isUnlock) {
      continue;
    }
    return WarnKey("loc_hero_equipment_upgrading_tips");
  }
  const int queue = GetFirstEmptyUpgradeSlotIdx();
  // Queues count from 1, so 0 means that none is free.
  if (queue == 0) return WarnKey("loc_hero_equipment_queue_full_tips");
  // The guide is checked when the callback runs, not when the request goes out, because it may
  // have moved on in between.
  RequestEquipUpgrade(equipId, queue, [queue] {
    if (IsRunningUpgradeGuide()) ShowHeroEquipUpgradeGuide4(queue);
  });
}

void OnSecondButton(const EquipTipParam& param) {
  const std::int64_t equipId = param.equipData->id;
  if (param.operatorType == "off") {
    // Each slot maps to a pair: the piece to take off, then the piece to put on. The 0 means that
    // nothing takes its place.
    RequestEquipWear(param.heroId, {{param.slot, {equipId, 0}}});
  } else if (param.operatorType == "on") {
    // The piece compared with is the one that gives way. With 11 worn in slot 2 and 15 shown, the
    // request is {2, {11, 15}}; with an empty slot it is {2, {0, 15}}.
    const std::int64_t worn = param.compareEquipData ? param.compareEquipData->id : 0;
    RequestEquipWear(param.heroId, {{param.slot, {worn, equipId}}});
  } else if (param.operatorType == "upgrade_on") {
    PutInQueue(equipId);
  } else if (param.operatorType == "upgrade_off") {
    // Looked up at the time of the tap. The request names the piece that is in the queue now, and
    // none goes out if the queue has emptied since the tip was opened.
    const auto queue = GetEquipUpgradeInfoByIdx(param.upgradeSlotIdx);
    if (queue && queue->equipId > 0) RequestEquipStopUpgrade(queue->equipId, param.upgradeSlotIdx);
  }
}

void SwitchLock(const Ref<Node>& lock, const HeroEquipRecord& shown) {
  const auto equip = GetEquipDataById(shown.id);  // it may have been switched since the tip was opened
  // Asks for the opposite of the latest known state; the record shown serves only if the piece
  // can't be found by its id.
  RequestEquipLock(shown.id, !(equip ? equip->lock : shown.lock),
                   [weak = lock->weak_from_this(), id = shown.id](const Ref<HeroEquipRecord>&) {
                     const auto switched = GetEquipDataById(id);
                     if (const Ref<Node> node = weak; node && switched) ShowLock(node, switched->lock);
                   });
}

void OnButton(const EquipTipParam& param, const Ref<Node>& button) {
  const std::string& type = button->buttonType();
  const int number = GetButtonNumber(*button);
  // Only these buttons close the tips. The lock has to stay on screen to show its new state, and
  // an addition's explanation opens beside the button tapped.
  if (type == "btn") {
    CloseTips();
    if (number == 1) RequestOpenEquipUradeUI();
    if (number == 2) OnSecondButton(param);
  } else if (type == "lock") {
    SwitchLock(button, *param.equipData);
  } else if (type == "add") {
    // The button's number picks the addition. If the piece has none there,
    // ShowEquipAdditionAttrTips gets a null additionCfg and opens nothing.
    ShowEquipAdditionAttrTips(
        {.parent = GetButtonFace(button),
         .additionCfg = GetEquipAddition(*param.equipData, number),
         .offsetPos = {-12, 10}});
  }
}

void UpdateEquipTipInfo(const Ref<Node>& panel, const EquipTipParam& param) {
  const HeroEquipRecord& equip = *param.equipData;
  const auto& worn = param.compareEquipData;
  const auto design = TD.getTable("ct_hero_equipment").row(equip.cfgId);
  // Leaves the panel as it is and without a tap handler. ShowEquipCompareTips counts on this for a
  // worn piece without a design, and then hides its panel.
  if (!design) return;
  panel->setSkin(param.skinName);
  const int type = design->int32Value("type");
  EquipIconParam icon = DescribeEquip(equip);
  icon.equipType = type;
  ShowEquipIcon3(panel->At("icon_anim"), icon);

  const std::string color = GetEquipNameQualityRichColor(equip.quality);
  panel->At("name_label")->setString(color + tr(design->strValue("name")));
  panel->At("forge_label")->setString(color + GetEquipForgeText(equip));
  panel->At("type_label")
      ->setString(tr("loc_hero_equipment_type_show", {tr("loc_hero_equipment_type_" + ToText(type))}));
  // The mark beside the score compares the qualities of the two pieces, not their scores.
  panel->At("score_label")
      ->setString(GetEquipScoreText(equip) + "  " + (worn ? GetEquipCompareMark(equip.quality, worn->quality) : ""));
  const Ref<Node> lock = ButtonAt(panel, "lock");
  ShowLock(lock, equip.lock);
  // The lock is offered only where the piece can be put on or taken off, not in the tips of the
  // upgrade queues.
  ShowButton(lock, param.operatorType == "on" || param.operatorType == "off");
  panel->At("wear_anim")->setVisible(equip.heroId > 0);
  ShowAttributes(panel, equip, worn);
  panel->At("addition_label")->setString(tr("loc_hero_equipment_addition"));
  ShowEquipAdditions(panel, equip);
  ShowButtons(panel, param);

  // Taps come after the caller's param may be gone, so the handler needs a copy of its own. The
  // copy also holds on to the records that the buttons act on.
  EquipTipParam kept = param;
  kept.parent = {};  // the tapped node may go before the tip
  panel->OnClick([kept = std::move(kept)](const Ref<Node>& button) { OnButton(kept, button); });
}

// ---- Sharing ----

void Share(std::int64_t equipId, int entry) {
  constexpr int kWorld = 0, kAlliance = 2;  // chat channels
  if (entry == 1) {
    // A player exactly at kWorldChatLevel may share; only lower levels get the warning.
    if (DataPlayer.GetPlayerLevel() < kWorldChatLevel) {
      return WarnKey("loc_chat_level_limited_tips");
    }
    RequestEquipShare(equipId, kWorld);
  } else if (entry == 2) {
    if (!IsHasCorps()) return WarnKey("loc_slg_unlock_union");
    RequestEquipShare(equipId, kAlliance);
  }
}

// A newer server may hand out pieces that aren't in the tables yet; there is nothing to show about them.
bool IsKnown(const Ref<HeroEquipRecord>& equip) { return equip && TD.getTable("ct_hero_equipment").row(equip->cfgId); }

}  // namespace

void ShowEquipTips(const EquipTipParam& param) {
  if (!param.parent || !IsKnown(param.equipData)) return;
  const Ref<Node> tip = Node::createNodeFromFile("tips_commander_equip_info.ani");
  UpdateEquipTipInfo(tip, param);
  const Ref<Node> board = tip->At("board");
  if (param.anchorPoint) board->setAnchorPoint(*param.anchorPoint);
  // With a worldPos the tip gets no edge rules, otherwise those of kHeld.
  OpenTip(tip,
          {.parent = param.parent,
           .offsetPos = param.offsetPos,
           .worldPos = param.worldPos,
           .background = board,
           .edges = param.worldPos ? std::vector<TipEdgeRule>() : kHeld,
           .levels = 2,
           .windowId = param.windowId,
           .isKeepOpen = true,
           .isTouchEndClose = param.isTouchEndClose});
  // Comes after the tip has been opened, because the arrow points at the tip's own second button.
  if (IsRunningUpgradeGuide()) {
    OpenWindow(
        GuideArrowParam{.focusNode = tip->At("btn2"), .arrowText = tr("loc_guide_tactics_click_9"), .isForce = true});
  }
}

void ShowEquipCompareTips(const EquipTipParam& param) {
  // The piece to compare with only has to be there; whether its design is known is settled below,
  // by hiding its panel.
  if (!param.parent || !IsKnown(param.equipData) || !param.compareEquipData) return;
  const Ref<Node> tip = Node::createNodeFromFile("tips_commander_equip_info_contrast.ani");
  UpdateEquipTipInfo(PartAt(tip, "equip_anim1"), param);
  // A copy, so that param still describes the first piece when the tip is opened.
  EquipTipParam worn = param;
  // Moves the worn piece into equipData and empties compareEquipData in one step. The second panel
  // thus has nothing to compare with and shows no marks.
  worn.equipData = std::exchange(worn.compareEquipData, {});
  worn.skinName = "chat";
  const Ref<Node> second = PartAt(tip, "equip_anim2");
  UpdateEquipTipInfo(second, worn);
  second->setVisible(IsKnown(worn.equipData));
  const Ref<Node> board = tip->At("node");
  if (param.anchorPoint) board->setAnchorPoint(*param.anchorPoint);
  OpenTip(tip, {.parent = param.parent,
                .offsetPos = param.offsetPos,
                .worldPos = param.worldPos,
                .background = board,
                .edges = kHeld,
                .levels = 2,
                .isKeepOpen = true});
}

void ShowEquipShareTips(const EquipShareTipParam& param) {
  if (!param.parent || param.equipId == 0) return;
  const Ref<Node> tip = Node::createNodeFromFile("tips_equip_package_share.ani");
  // The entries are told apart by the order in which FindButtons returns them, and Share reads the
  // same numbers: 1 is the world channel, 2 the alliance.
  for (int entry = 0; const Ref<Node>& button : FindButtons(tip, "jump")) {
    ++entry;
    SetButtonText(
        button, tr(entry == 1 ? "loc_hero_equipment_share_to_chat" : "loc_hero_equipment_share_to_corp_chat"));
    // Only the id and the entry number are captured, so the handler needs nothing of the tip after
    // CloseTips.
    button->OnClick([equipId = param.equipId, entry](const Ref<Node>&) {
      CloseTips();
      Share(equipId, entry);
    });
  }
  OpenTip(tip, {.parent = param.parent,
                .offsetPos = param.offsetPos,
                .background = tip->At("board_node"),
                .edges = {{TipEdge::Right, TipWhen::Always}},
                .isKeepOpen = true});
}
