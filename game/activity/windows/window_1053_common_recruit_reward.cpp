/*
 * Reveals the rewards of a recruitment in up to ten slots and offers to recruit again. Opening
 * copies the rewards, fills the slots and starts two animations, one on the group of slots and one
 * on the window. While the window's animation runs, isRevealing_ keeps GoBack from closing it. The
 * recruit buttons call the caller's functions, which can open this window again with a new result.
 */
#include "game/activity/windows/window_1053_common_recruit_reward.h"

#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/stringutils.h"
#include "game/icons/item_icon.h"
#include "game/icons/quality.h"
#include "game/items/award.h"
#include "game/player/config_models.h"
#include "game/tips/item_tips.h"
#include "host/config_table.h"
#include "host/platform.h"
#include "host/ui/window.h"

namespace {

constexpr int kSlots = 10;

class WindowCommonRecruitReward : public WindowBase {
 public:
  void InitUI() override {
    InitModal("ui_reward_activity_recruit.ani", Size{});
    SetButtonText(ButtonAt(root, "queren"), tr("loc_playername_confirm"));
    root->At("time_label")->setString("");
    NumberButtons(root, "item");
    rewards_ = GroupAt(root, "item");
    // Only the end of the root's own animation lifts the block on closing; the slots' animation
    // ends don't count.
    root->callbackAnimEnd = [this](const Ref<Node>& node, const std::string&) {
      if (node == root) isRevealing_ = false;
    };
    root->callbackAnimEvent = [this](const Ref<Node>& node, const std::string& mark) {
      const auto slot = ToNumber(mark);
      // The layout may have more slots than there are rewards. With seven rewards in the layout
      // for ten, marks 8 to 10 make no sound, and a mark that isn't a number is ignored.
      if (node == rewards_ && slot && *slot <= Count(items_)) {
        SoundManager.PlayEffect(ENUM_SOUND_INDEX::MUSIC_STAR_SHOW);
      }
    };
    root->OnClick([this](const Ref<Node>& button) { OnButton(button); });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    SoundManager.PlayEffect(ENUM_SOUND_INDEX::MUSIC_CARD_BUY);
    param_ = *ReadParam<RecruitRewardParam>(param);
    items_ = param_.rewardList ? param_.rewardList->items : std::vector<ItemRecord>();
    // Rewards beyond the tenth are cut off, so that slot numbers and items_ stay in step.
    if (Count(items_) > kSlots) items_.resize(kSlots);
    ShowRecruitButton("yici", param_.btnLabel1, param_.skin1);
    ShowRecruitButton("duoci", param_.btnLabel2, param_.skin2);
    // All ten slots are visited, not just the filled ones, to hide those left over from a larger
    // result.
    for (int slot = 1; slot <= kSlots; ++slot) ShowSlot(slot);
    // There are layouts for one, five and ten; any other number uses the next larger one.
    const std::string look = Count(items_) <= 1 ? "1" : Count(items_) <= 5 ? "5" : "10";
    // Set before the animations start, so that their end can clear it.
    isRevealing_ = true;
    // Three rewards play "5" on the slots and "into5" on the window. An empty result uses the
    // layout for one, with its slot hidden.
    rewards_->playAnimation(look);
    root->playAnimation("into" + look);
  }

  void GoBack() override {
    // This also holds for the confirm button, as OnButton closes through here.
    if (isRevealing_) return;
    WindowBase::GoBack();
    PostEvent(EVENT_TYPE::e_event_type_lua_view_goback);
  }

 private:
  RewardEntry GetReward(int slot) const {
    // Slots count from 1 and items from 0; callers must check the slot against the number of items
    // first.
    const ItemRecord& item = items_[slot - 1];
    return {.rewardId = item.itemId, .rewardCount = item.count, .skin = "reward"};
  }

  void ShowRecruitButton(const char* type, const std::string& label, const std::string& skin) {
    const Ref<Node> button = ButtonAt(root, type);
    SetButtonLook(button, skin);
    SetButtonText(button, label);
  }

  void ShowSlot(int slot) {
    const Ref<Node> button = ButtonAt(root, "item", slot), name = GetButtonLabel(button);
    ShowButton(button, slot <= Count(items_));
    if (slot > Count(items_)) return;
    const RewardEntry reward = GetReward(slot);
    const auto row = GetItemById(reward.rewardId);
    // One call both draws the icon and returns the text for the label.
    name->setString(UpdateRewardIcon(GetButtonFace(button), reward));
    name->setTextColor(GetItemQualityColorValue(row ? row->int32Value("item_quality") : 0));
  }

  void OnButton(const Ref<Node>& button) {
    const std::string& type = button->buttonType();
    if (type == "item") {
      const int slot = GetButtonNumber(*button);
      if (slot >= 1 && slot <= Count(items_)) ShowRewardItemView(button, GetReward(slot));
      return;
    }
    // The player can recruit again before everything is revealed: the window then shows the new result.
    const auto recruit = type == "yici" ? param_.btnBack1 : type == "duoci" ? param_.btnBack2 : nullptr;
    // For buttons other than the two recruit buttons, recruit is empty and closing is all that
    // happens.
    GoBack();
    if (recruit) recruit();
  }

  RecruitRewardParam param_;
  std::vector<ItemRecord> items_;
  bool isRevealing_ = false;
  Ref<Node> rewards_;
};

const RegisterWindow<WindowCommonRecruitReward> kCommonRecruitReward(RecruitRewardParam::kWindow);

}  // namespace
