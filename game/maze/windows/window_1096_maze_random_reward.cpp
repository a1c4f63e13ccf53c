// A box that was found in the maze (1096): each tap may improve it, until it opens. And the reminder of full energies
// (1097).
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/undo.h"
#include "game/items/award.h"
#include "game/items/windows/window_203_custom_reward.h"
#include "game/maze/data_maze.h"
#include "game/maze/maze_messages.h"
#include "game/player/config_models.h"
#include "host/config_table.h"

namespace {

// Each tap sends a request, and the reply chooses an animation whose end drives the next step.
// Without goods the box shakes and is then drawn anew; with goods the opening for its quality
// plays, then box_anim1, and then the reward is shown.
class WindowMazeRandomReward : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("reichtreasure_reward_unbox.ani");
    SetCloseableMask(false);
    SetNeedMask(true);
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "box") Improve();
    });
    root->At("box_anim")->callbackAnimEnd = [this](const Ref<Node>& node, const std::string& name) {
      if (name == "shake") {
        // Without a box, and without a reward, nothing is left to do here.
        GetBox() ? UpdateUI() : GoBack();
      } else if (name == "box_anim1") {
        // This name also begins with "box_", so it must be matched before the prefix test below;
        // otherwise the animation would start itself again at each end.
        ShowReward();
      } else if (name.starts_with("box_")) {
        node->playAnimation("box_anim1");
      }
    };
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    // An opening that was cut short may have left a reward here, which must not appear for another
    // box.
    reward_.reset();
    if (gDataMaze.randomBox.id <= 0) return GoBack();
    // The reply to a tap disables the button, and the window may have closed before the shake
    // enabled it again.
    ButtonAt(root, "box")->setEnabled(true);
    UpdateUI();
    root->playAnimation("Push");
    root->At("box_anim")->playAnimation("idle");
  }

  void GoBack() override {
    WindowBase::GoBack();
    PostEvent(EVENT_TYPE::e_event_type_lua_view_goback);
  }

 private:
  // Looked up anew at each use, because the box's id may change between taps. The result is null
  // if the table has no such row.
  static Ref<ConfigRow> GetBox() { return TD.getTable("ct_maze_drop_box").row(gDataMaze.randomBox.id); }

  void UpdateUI() {
    const auto box = GetBox();
    if (!box) return;
    const Ref<Node> node = root->At("box_anim");
    node->playLoop("idle");
    node->setSkin(box->strValue("box_img"));
    node->At("light_anim")->setSkin(box->strValue("box_quality"));
    const auto& made = gDataMaze.randomBox.improveNum;
    const std::int64_t most = box->intValue("upgrade_times");
    // Tries not yet made get skin1, those that brought 0 get skin2, and the others skin3. With 4
    // tries and results 0 and 2 the marks are skin2, skin3, skin1, skin1. A layout with fewer
    // marks than tries ends the loop early.
    for (std::int64_t i = 0; i < most; ++i) {
      const Ref<Node> mark = root->Find("icon_anim" + ToText(i + 1));
      if (!mark) break;
      mark->setSkin(i >= std::ssize(made) ? "skin1" : made[i] == 0 ? "skin2" : "skin3");
    }
    root->At("tips_label")
        ->setString(tr(std::ssize(made) >= most ? "loc_maze_open_box_tips2" : "loc_maze_open_box_tips1"));
    ButtonAt(root, "box")->setEnabled(true);
  }

  void Improve() {
    const auto box = GetBox();
    // Read before the request and captured by value, so the opening animation suits the box that
    // was tapped even if the box data has changed by the time of the reply.
    const std::string quality = box ? box->strValue("box_quality") : "green";
    // A box that the server doesn't open stays for the next visit.
    const UndoIfRefused undo(WhileOpen([this] { GoBack(); }));
    RequestMazeRandomBox(undo.Unless(WhileOpen([this, quality](const MazeBoxReply& reply) {
      ButtonAt(root, "box")->setEnabled(false);  // until the box lies still
      // A reply without goods counts as a try, after which the box shakes and stays.
      const bool isOpen = reply.reward && reply.reward->HasGoods();
      if (isOpen) reward_ = reply.reward;
      root->At("box_anim")->playAnimation(isOpen ? "box_" + quality : "shake");
    })));
  }

  void ShowReward() {
    // Taking the reward out of the member before closing keeps it from being shown twice. The
    // window closes before the reward popup opens.
    const Ref<Award> reward = std::exchange(reward_, {});
    GoBack();
    if (reward) OpenWindow(RewardPopupParam{.rewardData = reward});
  }

  Ref<Award> reward_;
};

// Shows both energies against their limits and leads to the maze. Closing is handed to
// OpenMazeView as a callback instead of being done at the tap.
class WindowMazeReminder : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("popup_reichtreasure_restore_tips.ani", Size{288, 200});
    root->At("title/title_label")->setString(tr("loc_guide_treasure_prompt_title"));
    root->At("desc_label")->setString(tr("loc_guide_treasure_prompt_desc"));
    SetButtonText(ButtonAt(root, "queren"), tr("loc_task_button_goto"));
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      if (button->buttonType() == "queren") OpenMazeView(WhileOpen([this] { GoBack(); }));
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    root->playAnimation("idle");
    // The values are read at opening, and nothing here redraws them afterwards. With 7 of 20 moves
    // the label reads "7/20".
    const MazeMemberRecord& member = gDataMaze.mineData;
    root->At("shovel_label")->setString(ToText(member.moveValue) + "/" + GetBattelCfgValueById(BattleCfg::kMazeMoves));
    root->At("detonator_label")
        ->setString(ToText(member.attackValue) + "/" + GetBattelCfgValueById(BattleCfg::kMazeAttacks));
  }
};

const RegisterWindow<WindowMazeRandomReward> kMazeBox(kMazeBoxWindow);
const RegisterWindow<WindowMazeReminder> kMazeReminder(kMazeReminderWindow);

}  // namespace
