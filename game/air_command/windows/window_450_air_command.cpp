/*
 * Shows the current chapter's aircraft and its five parts, and lets the player build a part, claim
 * its reward or do both in one go. Each paint reads the global record afresh through GetPart; the
 * window itself keeps only the next weapon and whether the quick reward can be had. A click sends
 * a request, and its callback books or shows the result, then repaints. Every claim is followed by
 * a full fetch, which may bring the next chapter, and GoOn then repaints or, after the last
 * chapter, gives way to the closing window.
 */
#include <algorithm>
#include <functional>
#include <string>
#include <utility>

#include "game/air_command/data_air_command.h"
#include "game/air_command/windows/air_parts.h"
#include "game/air_command/windows/window_453_support_weapon_unlock.h"
#include "game/common/controls/effect.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/texture_pool.h"
#include "game/common/warnings.h"
#include "game/common/while_shown.h"
#include "game/common/windows/window_208_custom_rule.h"
#include "game/guide/jump_func.h"
#include "game/items/award.h"
#include "game/items/price.h"
#include "game/tips/item_tips.h"
#include "game/tips/resource_tips.h"
#include "host/commands.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/platform.h"
#include "host/ui/window.h"

namespace {

AirPart GetPart(int number) { return GetAirPart(gAirCommandData.chapterId, number); }

// An award that is empty or holds no goods opens nothing.
void ShowGoods(const Ref<Award>& award) {
  if (award && award->HasGoods()) ShowReward(award);
}

// The aircraft of the current chapter, its five parts and what they bring.
class WindowAirCommand : public WindowBase {
 public:
  void InitUI() override {
    AlignCenter();
    SetNeedMask(true);
    LoadLayout("ui_air_command.ani");
    // The layout is centred on 0, so a width of 1280 puts the sides at -640 and 640.
    const double half = GetSafeAreaSize().width / 2;
    root->At("left")->setPositionX(-half);
    root->At("right")->setPositionX(half);
    SetButtonText(ButtonAt(root, "back"), tr("loc_air_command"));
    // OnOpenWindow plays this animation; the event goes out once it has ended.
    root->OnAnimationEnd("Push", [] { PostEvent(EVENT_TYPE::e_event_trigger_event_enter_air_command_ui); });
    root->OnClick([this](const Ref<Node>& button) { OnButton(button->buttonType(), GetButtonNumber(*button)); });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    UpdateUI();
    root->playAnimation("Push");
    // The next chapter needs its own request, which may have been refused after the last claim.
    bool isAllClaimed = true;
    // With no record loaded the parts count as not built, so this stays false and no request is
    // sent.
    for (int number = 1; number <= kAirParts; ++number)
      isAllClaimed &= GetPart(number).task.state == AirCommandTask::kClaimed;
    if (isAllClaimed) RequestNextChapter(WhileShown(this, [](auto& window) { window.GoOn(); }));
  }

  bool OnDoEvent(const Event& event) override {
    switch (event.GetEvent()) {
      case EVENT_TYPE::e_event_trigger_action_focus_air_command_fix_button: {
        // Points at the first part's build button, whichever part is next.
        event_trigger_layer_focus_button focus;
        focus.m_pButtonNode = GetRight("use_anim", 1);
        PostEvent(focus.Make());
        break;
      }
      case EVENT_TYPE::e_event_type_jump_world_map_scene_but_not_jump: GoBack(); break;
    }
    // The base class gets every event, including those handled above.
    WindowBase::OnDoEvent(event);
    return true;
  }

 private:
  void UpdateUI() {
    UpdateMiddle();
    UpdateRight();
  }

  // ---- The aircraft ----

  void UpdateMiddle() {
    int progress = 0;
    for (int number = 1; number <= kAirParts; ++number) {
      const AirPart part = GetPart(number);
      // An oil part ends the count: a refuelling chapter shows lv5 from the start, while a repair
      // chapter with two parts built shows lv2.
      if (part.isOil) {  // to be refuelled it has to be whole
        progress = kAirParts;
        break;
      }
      if (!part.IsOpen()) ++progress;
    }
    PartAt(root, "tips_label")->setString(tr("loc_air_command_tips"));
    if (const auto row = GetPart(1).row) {
      const Ref<Node> aircraft = PartAt(root, "airplane");
      aircraft->changeFile(row->strValue("aircraft_shape") + ".ani");
      aircraft->playAnimation("lv" + ToText(progress));
      PartAt(root, "takeoff_airplane")->changeFile(row->strValue("fly_anim") + ".ani");
    }
    ShowNextWeapon();
  }

  // How many parts have to be built before the chapter that ends with a support weapon.
  void ShowNextWeapon() {
    // Walks on from the current chapter's first part until one brings a weapon, counting the parts
    // passed. In chapter 2, with the weapon as part 5 of chapter 4, the count is 15.
    int count = 0;
    nextWeapon_ = {};
    while (!nextWeapon_.row) {
      // Every five parts lead to the next chapter: count 7 is part 3 of the next one.
      const int chapter = gAirCommandData.chapterId + count / kAirParts;
      const AirPart part = GetAirPart(chapter, count % kAirParts + 1);
      // Past the last chapter or the table's end there is no weapon to come, and nextWeapon_ stays
      // empty.
      if (chapter > kLastAirChapter || !part.row) break;
      ++count;
      if (part.isWeapon) nextWeapon_ = part;
    }
    // The weapon's own chapter doesn't count, and neither do parts already built: 15 less 5, less
    // 3 built, leaves 7.
    count -= kAirParts;
    for (const AirCommandTask& task : gAirCommandData.tasks) count -= task.state > AirCommandTask::kNotBuilt;
    const Ref<Node> unlock = PartAt(root, "unlock");
    // Hidden in a chapter whose own fifth part brings a weapon, and when no part is left to build
    // before it.
    unlock->setVisible(nextWeapon_.row && count > 0 && !GetPart(kAirParts).isWeapon);
    if (!unlock->isVisible()) return;
    const std::string weapon = ToText(nextWeapon_.rewardId);
    CommanderTexPool.ShowFrame(
        unlock->At("weapon_icon"), "battlefield_card_super_weapon/super_weapon_" + weapon + ".png");
    unlock->At("desc_label")
        ->setString(tr("loc_air_command_weapon_unlock", {count, tr("loc_air_command_plane_" + weapon)}));
  }

  // ---- The parts ----

  void UpdateRight() {
    const AirPart first = GetPart(1);
    PartAt(root, "part_label")->setString(tr("loc_air_command_required"));
    PartAt(root, "award_label")->setString(tr("loc_air_command_rewards"));
    PartAt(root, "desc_label")
        ->setString(tr(first.isOil ? "loc_air_command_oil_title" : "loc_air_command_repair_title") +
                    tr("loc_air_commander_" + ToText(gAirCommandData.chapterId)));
    bool isNext = true;  // the part before is built
    for (int number = 1; number <= kAirParts; ++number) {
      const AirPart part = GetPart(number);
      ShowPart(number, part);
      // Only the part after a built one gets its button: with parts 1 and 2 built, that is part 3.
      GetRight("use_anim", number)->setVisible(isNext && part.IsOpen());
      isNext = !part.IsOpen();
    }
    UpdateQuickReward();
  }

  // Numbered parts have their number at the end of the name, as in right_anim/use_anim3.
  Ref<Node> GetRight(const std::string& part, int number) const {
    return PartAt(root, "right_anim/" + part + ToText(number));
  }

  Ref<Node> GetPartNode(int number) const { return FaceAt(root, "lingjian", number); }

  // Never the part around the button: it loads files, and would lose the button with all else that it holds.
  Ref<Node> GetRewardNode(int number) const {
    const Ref<Node> button = ButtonAt(root, "daoju", number);
    return button->buttonFace().empty() ? button : GetButtonFace(button);
  }

  void ShowPart(int number, const AirPart& part) {
    constexpr std::uint32_t kGreen = 0x62ff24ff, kWhite = 0xffffffff;
    const Ref<Node> cell = GetPartNode(number);
    const int state = part.task.state;
    cell->setSkin(part.IsOpen() ? "ordinary" : "use");
    // The line to the next part is drawn once the part is built.
    GetRight("line_anim", number)->playAnimation("idle", part.IsOpen() ? 0 : -1, true);
    SetButtonText(GetRight("use_anim", number), tr(part.isOil ? "loc_air_command_oil" : "loc_air_command_fix"));
    // Without a config row there is no icon, cost or reward to draw.
    if (!part.row) return;
    cell->At("icon")->changeTextureName(
        part.isOil ? "airport_command_ui/airplane_spare_part6.png" : part.row->strValue("icon"));
    // Reads as held and needed: 3/10 is white, 10/10 green. A built part has nothing left to pay
    // and shows no count.
    if (part.IsOpen()) {
      const Ref<Node> label = cell->At("number_label");
      label->setString(ToText(GetItemNum(part.cost.itemId)) + "/" + ToText(part.cost.itemNum));
      label->setTextColor(part.IsPayable() ? kGreen : kWhite);
    }
    // The skin tells the three states apart, and only a reward that waits to be claimed gets the
    // effects animation.
    ShowAirReward(GetRewardNode(number), part, "model_icon",
                  state == AirCommandTask::kNotBuilt ? "reward"
                  : state == AirCommandTask::kBuilt  ? "effects"
                                                     : "collected",
                  state == AirCommandTask::kBuilt ? "effects" : "Push");
  }

  // The first part that isn't finished decides.
  void UpdateQuickReward() {
    AirPart next = GetPart(1);
    // Stops at the first part not claimed yet: with 1 and 2 claimed and 3 built, it is part 3. If
    // all are claimed, it ends at part 5 and the button stays off.
    for (int number = 2; number <= kAirParts && next.task.state == AirCommandTask::kClaimed; ++number)
      next = GetPart(number);
    // A weapon's part is left to the single buttons, and the next part's cost has to be at hand.
    isUse_ = next.row && next.task.state != AirCommandTask::kClaimed && !next.isWeapon && next.IsPayable() &&
             !gAirCommandData.isPass;
    const Ref<Node> button = PartAt(root, "onekey_anim");
    // The first chapter has to be done part by part.
    button->setVisible(gAirCommandData.chapterId > 1);
    button->At("name_label")->setString(tr(next.isOil ? "loc_aircommand_quick_patrol" : "loc_aircommand_quick_fix"));
    // Gives cruise1 or repair1 when it can be used, and cruise2 or repair2 when not. The skin
    // doesn't stop clicks, so OnButton checks isUse_ as well.
    button->setSkin(std::string(next.isOil ? "cruise" : "repair") + (isUse_ ? "1" : "2"));
  }

  // ---- Buttons ----

  void OnButton(const std::string& type, int number) {
    if (type == "back") return GoBack();
    if (type == "tishi") OpenWindow(RuleTextParam{.content = tr("loc_intro_air_command")});
    if (type == "wuqi" && nextWeapon_.row) ShowWeaponTips(PartAt(root, "unlock/weapon_icon"), nextWeapon_.rewardId);
    if (type == "yijian" && isUse_) QuickReward();
    // The buttons above have no part; those below need one from 1 to 5 with a config row.
    if (number < 1 || number > kAirParts || !GetPart(number).row) return;
    if (type == "lingjian") {
      const ItemCost cost = GetPart(number).cost;
      ShowItemTips(GetPartNode(number), cost.itemId, cost.itemNum);
    }
    if (type == "shiyong") UseAirItem(number);
    if (type == "daoju") ClickRewardItem(number);
  }

  // For callbacks of requests, whose answers may come after the window has gone.
  std::function<void()> GetRepaint() const {
    return WhileShown(this, [](auto& window) { window.UpdateUI(); });
  }

  void UseAirItem(int number) {
    constexpr int kItemSources = 2;
    const AirPart part = GetPart(number);
    if (!part.IsPayable()) {
      // Offers the places where the item can be had, and warns only if no such view opens.
      if (!OpenSourceJumpView(kItemSources, part.cost.itemId)) {
        WarnKey("loc_hero_reborn_item_not_enough", {Local::GetItemName(part.cost.itemId)});
      }
      return;
    }
    // A part beyond the task list has no id that the server would know.
    if (!part.IsOpen() || number > std::ssize(gAirCommandData.tasks)) return;
    // The part is captured by value, so the answer is matched with the id and cost that were
    // clicked, whatever the record holds by then.
    RequestBuildAirPart(part.task.taskId, [part, repaint = GetRepaint(),
                                           celebrate = WhileOpen([this, isOil = part.isOil] { Celebrate(isOil); })] {
      // If the part isn't in the answer, the server hasn't built it.
      const auto& tasks = gAirCommandData.tasks;
      const auto task = std::ranges::find(tasks, part.task.taskId, &AirCommandTask::taskId);
      if (task != tasks.end() && task->state == AirCommandTask::kNotBuilt) return;
      // Booked before the repaint, which shows the amounts held. It stands outside the two wrapped
      // callbacks, so the cost is booked even if the window has closed meanwhile.
      Pay({.items = {part.cost}});
      repaint();
      celebrate();
      PostEvent(EVENT_TYPE::e_event_trigger_event_air_command_fix_success);
    });
  }

  // Refuelling makes the aircraft take off, with two sounds; a repair plays a single effect over
  // the window.
  void Celebrate(bool isOil) {
    if (isOil) {
      SoundManager.PlayEffect(ENUM_SOUND_INDEX::sound_air_command_add_oil_success);
      root->playAnimation("takeoff");
      SoundManager.PlayEffect(ENUM_SOUND_INDEX::sound_air_command_takeoff);
    } else {
      PlayEffectOnce(root, Node::createNodeFromFile("eff_upgrade_airplane.ani"), "Animation");
      SoundManager.PlayEffect(ENUM_SOUND_INDEX::sound_air_command_fix_success);
    }
  }

  void ClickRewardItem(int number) {
    const AirPart part = GetPart(number);
    // Only a part that is built but not claimed can be claimed. In the other states a click just
    // explains the reward.
    if (part.task.state != AirCommandTask::kBuilt) {
      const Ref<Node> node = GetRewardNode(number);
      return part.isWeapon ? ShowWeaponTips(node, part.rewardId) : ShowItemTips(node, part.rewardId, part.rewardCount);
    }
    RequestDrawAirPartReward(
        part.task.taskId, [part, number, repaint = GetRepaint(),
                           goOn = WhileShown(this, [](auto& window) { window.GoOn(); })](const Ref<Award>& award) {
          // Shows the reward as collected at once, without waiting for the fetch below.
          repaint();
          // A weapon at the end of a chapter gets its own window in place of the list of goods.
          if (number == kAirParts && part.isWeapon) {
            OpenWindow(SupportWeaponUnlockParam{part.rewardId});
          } else {
            ShowGoods(award);
          }
          // Sent after every claim, not just the fifth; if the chapter is still the same, the
          // answer only repaints.
          RequestNextChapter(goOn);
        });
  }

  // Fetches the whole record, then goes on. goOn is called unchecked, so it mustn't be empty.
  static void RequestNextChapter(std::function<void()> goOn) {
    // The chapter is noted before the request, because the answer overwrites the global; comparing
    // the two shows the step from 1 to 2.
    RequestAirCommandInfo([chapter = gAirCommandData.chapterId, goOn = std::move(goOn)] {
      goOn();
      // Runs whether or not the window is still shown, as it changes the player's data and not the
      // window.
      if (chapter == 1 && gAirCommandData.chapterId == 2) DataPlayer.SetDelayMapResTime(0);
    });
  }

  void QuickReward() {
    RequestAirQuickReward([goOn = WhileShown(this, [](auto& window) { window.GoOn(); })](const Ref<Award>& award) {
      // Going on comes first: if it closes this window and opens the last one, the goods are shown
      // after that.
      goOn();
      ShowGoods(award);
    });
  }

  // Hands over to the last window when every chapter is done.
  void GoOn() {
    // Also serves answers that change nothing: without isPass it is a plain repaint.
    UpdateUI();
    if (!gAirCommandData.isPass) return;
    // This window closes before the last one opens, so GoBack applies to this one.
    GoBack();
    OpenWindow(kAirCommandFinishedWindow);
  }

  // Set by each repaint and kept for the click on the weapon's picture.
  AirPart nextWeapon_;  // the next one to come
  bool isUse_ = false;  // the quick reward can be had
};

const RegisterWindow<WindowAirCommand> kAirCommand(kAirCommandWindow);

}  // namespace
