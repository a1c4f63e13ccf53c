/*
 * Shows chat messages as single lines in a strip and opens the chat panel from it. The pages are
 * the entries of chatTypes_, the opener's channel first and then the alliance's;
 * gChatData.previewPageIdx, counted from 1, remembers the page beyond this window. UpdateUI copies
 * the page's messages into chatMsgList_, and the rows are drawn from that copy. A new message only
 * changes the count and sets redraw_, and the next frame draws it. OnOpenWindow must settle the
 * mirroring and the pages before it calls UpdateUI, which needs both.
 */
#include "game/chat/windows/window_321_chat_preview.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <utility>
#include <vector>

#include "game/chat/data_chat.h"
#include "game/chat/windows/window_322_chat.h"
#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/flip_x.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/safe_area.h"
#include "game/corps/alliance_records.h"
#include "game/corps/data_corps.h"
#include "game/equip/data_equip.h"
#include "game/equip/equip_quality.h"
#include "game/guide/scenes.h"
#include "game/player/func_unlock.h"
#include "game/player/transfer.h"
#include "host/commands.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/ui/scroll_slider.h"

namespace {

// In the wars of several alliances colours tell friend from foe.
std::string GetSideColor(const ChatBaseRecord& sender) {
  // The player's own messages are picked out before the alliance is looked at. A sender without an
  // alliance record counts as a foe.
  if (sender.senderId == DataPlayer.GetPlayerID()) return "{C=#acfe71}";
  const bool isAlly = sender.alliSimple && IsOwnAlliance(sender.alliSimple->alliId);
  return isAlly ? "{C=#7ed9ff}" : "{C=#ff7171}";
}

// Keywords in `content` are tried first, and those that need a record count only when it is there.
// A "rally" without its rally record falls through to the switch and is shown by its channel, with
// an empty text if it has none.
std::string GetLine(const ChatMessageRecord& message) {
  const std::string sender = message.baseChat.senderName;
  const std::string& content = message.content;
  if (content == "cfg" && message.cfg && !message.cfg->cfgId.empty()) {
    return tr("loc_chat_preview_corps") + GetChatCfgText(*message.cfg);
  }
  if (content == "rally" && message.rally) {
    return tr("loc_chat_preview_player", {sender}) + message.rally->msg;
  }
  if (content == "equip" && message.equip) {
    const auto kind = TD.getTable("ct_hero_equipment").row(message.equip->cfgId);
    return tr("loc_hero_equipment_share_review", {sender, GetEquipNameQualityRichColor(message.equip->quality), "[",
                                                  kind ? tr(kind->strValue("name")) : "", "]"});
  }
  if (content == "mapUnit") return sender + " {C=#69c6ed}" + tr("loc_chat_simple_share");
  if (content == "mapRally") return sender + " {C=#ff9e2c}" + tr("loc_chat_simple_rally");
  if (content == "friendWar") return sender + " {C=#d086ff}" + tr("loc_chat_simple_war");

  const std::string text = message.text ? message.text->content : "";
  switch (message.channelType) {
    case CHAT_TYPE::private_: return tr("loc_1v1_chat_preview", {sender, text});
    case CHAT_TYPE::allianceNotice: return tr("loc_corps_notice_preview", {sender});
    case CHAT_TYPE::scrumGroup:
    case CHAT_TYPE::chatKVK: {
      // The colour tag goes before the name and again before the text, because the translated
      // phrase stands between them.
      const std::string color = GetSideColor(message.baseChat);
      return tr("loc_chat_preview_player", {color + sender}) + color + text;
    }
    default: return tr("loc_chat_preview_player", {sender}) + text;
  }
}

class WindowChatPreview : public ChatPreviewView {
 public:
  void InitUI() override {
    AlignCenter();
    LoadLayout("chat_specifics_hud.ani");
    SetAcceptBackKey(false);  // the player didn't open this window
    strip_ = root->At("left_bottom");
    root->callbackButton = [this](const Ref<Node>& button, YXButtonEvent event) { OnButton(*button, event); };
    callbackOnUpdate = [this](double) {
      // redraw_ is emptied before the drawing starts, so a request made meanwhile is kept for the
      // next frame.
      if (const auto isKeepPosition = std::exchange(redraw_, std::nullopt)) UpdateUI(*isKeepPosition);
    };
  }

  void OnOpenWindow(const WindowParam& param) override {
    const ChatPreviewParam opened = *ReadParam<ChatPreviewParam>(param);
    if (!opened.animationName.empty()) {
      const bool isOnce = opened.animationName == "enter" || opened.animationName == "out";
      isOnce ? root->playAnimation(opened.animationName) : root->playLoop(opened.animationName);
    }
    // The strip may be mirrored in these scenes alone, and even here the opener can forbid it.
    constexpr int kMirrored[] = {SCENE_TYPE::SCENE_MAIN_CITY, SCENE_TYPE::SCENE_SLG_UNION, SCENE_TYPE::SCENE_SLG_KVK,
                                 SCENE_TYPE::SCENE_SLG_CAPITAL};
    isForceNotFlipX_ = opened.isForceNotFlipX || std::ranges::count(kMirrored, GetCurSceneType()) == 0;
    isFlipX_ = Is_FlipX && !isForceNotFlipX_;
    UpdateChatView(opened.chatType);
    PlaceInSafeArea(strip_, {0, 0});
    // The offset is added to the place found for the safe area, so this has to come second.
    strip_->setPositionX(strip_->getPosition().x + opened.offsetX);
    PartAt(root, "decorat")->setVisible(opened.offsetX > 0);
    curChannelNewMsgNum_ = 0;
    isClickNewMsg_ = false;
    // The latest message counts as handled, or an event that brings nothing newer would add it to
    // the news.
    lastNewMsg_ = gChatData.NewChatMsgData;
    UpdateUI();
    if (IsFuncOpen(FUNC_UNLOCK_TYPE::transferZone)) {
      RequestTransferServerList();
      RequestTransferServerInto();
    }
    ResetChatData();
  }

  // Sets the pages but draws nothing, so UpdateUI has to follow.
  void UpdateChatView(int chatType) override {
    // Each war and map begins on its own chat.
    if (std::exchange(gChatData.previewChatType, chatType) != chatType) gChatData.previewPageIdx = 1;
    chatTypes_ = {chatType};
    if (IsHasCorps()) {
      chatTypes_.push_back(CHAT_TYPE::previewAlliance);
      // isLogin is used up here: the alliance's page comes to the front once after a login, and
      // later openings keep the remembered page. It stands after the reset above so as to win over
      // it.
      if (std::exchange(gChatData.isLogin, false)) gChatData.previewPageIdx = 2;
    }
    // A remembered page 2 becomes 1 when there is no alliance page.
    gChatData.previewPageIdx = std::min(gChatData.previewPageIdx, Count(chatTypes_));
  }

  // The list is updated before the hints, because an empty list resets the count that
  // UpdateNewMsgInfo shows.
  void UpdateUI(bool isKeepPosition = false) override {
    NodeFlipXAdaptation(root, isForceNotFlipX_);
    ShowPageMarks();
    chatMsgList_ = GetChatMsgListByType(GetPageType(), false);
    UpdateChatList(isKeepPosition);
    UpdateNewMsgInfo();
    AddTouchLayer();
  }

  bool OnDoEvent(const Event& event) override {
    constexpr auto kHide = "hide";
    switch (event.GetEvent()) {
      case EVENT_TYPE::e_event_type_hide_hud_ui:
        // The hiding is delayed under a key so that a show event which follows at once can still
        // cancel it.
        if (!DataPlayer.IsInGuideStatus()) scheduleOnce([this] { root->setVisible(false); }, 0.01, kHide);
        break;
      case EVENT_TYPE::e_event_type_show_hud_ui:
        if (DataPlayer.IsInGuideStatus()) break;
        unschedule(kHide);
        root->setVisible(true);
        break;
      case EVENT_TYPE::e_event_type_is_has_corps_change: OnCorpsChange(); break;
      case EVENT_TYPE::e_event_type_chat_add_one_msg: OnNewMessage(); break;
      case EVENT_TYPE::e_event_type_update_private_chat_red_point: UpdateNewMsgInfo(); break;
      case EVENT_TYPE::e_event_trigger_action_set_chat_visible:
        if (const auto* command = event.As<event_trigger_action_set_chat_visible>()) {
          root->setVisible(command->m_bVisible);
        }
        break;
      case EVENT_TYPE::e_event_type_shield_list_change: UpdateUI(); break;
      default: break;
    }
    return true;
  }

 private:
  // The index is bounded only from above, so whoever sets previewPageIdx must keep it at 1 or
  // more.
  int GetPageType() const { return chatTypes_[std::min(gChatData.previewPageIdx, Count(chatTypes_)) - 1]; }

  void ShowPageMarks() {
    for (int page = 1; page <= 2; ++page) {
      const Ref<Node> mark = PartAt(root, "cut_anim" + ToText(page));
      mark->setVisible(chatTypes_.size() > 1);
      mark->playLoop(page == gChatData.previewPageIdx ? "Release" : "Push");
    }
  }

  // ---- The lines ----

  void UpdateChatList(bool isKeepPosition) {
    const Ref<Node> area = PartAt(root, "slider");
    NodeFlipXAdaptation(area, isForceNotFlipX_);
    // The list is made at the first drawing. Its functions read the members when they are called,
    // so later drawings only replace chatMsgList_ and refresh.
    if (!chatListSlider_) {
      chatListSlider_ = CreateList(
          area, {.count = [this] { return Count(chatMsgList_); },
                 .file = "word_chat_hud.ani",
                 .heights = {13},
                 .show =
                     [this](int index, const Ref<Node>& row) {
                       NodeFlipXAdaptation(row, isForceNotFlipX_);
                       const Ref<Node> label = row->At("chat_label");
                       label->SetRightToLeft(isFlipX_);
                       label->setLineWidth(10'000);  // one line, which the strip cuts off
                       label->setString(GetLine(*chatMsgList_[index].message));
                     }});
      chatListSlider_->callbackSliderUpdatePosition =
          [this](const Ref<GUIScrollSlider>& list, int index, const Ref<Node>& row, double) {
            OnRowMoved(*list, index, *row);
          };
    }
    // Without rows OnRowMoved cannot correct these numbers. With both at 0 the player counts as
    // standing at the newest line, so the first message is followed and not counted as news.
    if (chatMsgList_.empty()) curShowMaxIdx_ = curChannelNewMsgNum_ = 0;
    chatListSlider_->refresh();
    if (!isKeepPosition && !chatMsgList_.empty()) chatListSlider_->jumpToRow(Count(chatMsgList_) - 1);
  }

  // Works out how many lines the player has reached. The distance runs from the list's lower edge
  // up to a point on the row's label; from -4 to 2 the row is the lowest in view and gives index +
  // 1, otherwise index. With 10 rows, index 9 at distance 1 gives 10, which equals the count and
  // clears the news, while at -13 it gives 9. A last row that stands higher, as in a list too
  // short to fill the area, counts as reached too.
  void OnRowMoved(const GUIScrollSlider& list, int index, Node& row) {
    const int count = Count(chatMsgList_);
    // chatMsgList_ is replaced before the list is refreshed, so a row may still point past its
    // end.
    if (index >= count) return;
    constexpr double kBelow = 4, kAbove = 2;
    const double distance = row.At("chat_label")->convertToWorldSpace({0, -4.5}).y - list.GetWorldBoundingBox().y;
    const bool isLastAbove = distance > kAbove && index == count - 1;
    curShowMaxIdx_ = (distance >= -kBelow && distance <= kAbove) || isLastAbove ? index + 1 : index;
    if (curShowMaxIdx_ != count || curChannelNewMsgNum_ == 0) return;
    curChannelNewMsgNum_ = 0;
    UpdateNewMsgInfo();
  }

  void UpdateNewMsgInfo() {
    PartAt(root, "tips_up")->setVisible(false);
    const Ref<Node> news = PartAt(root, "tips_down");
    news->setVisible(curChannelNewMsgNum_ > 0);
    news->At("number_label2")->setString(tr("loc_chat_new_massage", {curChannelNewMsgNum_}));
    // A flag left set after the button is hidden would keep taps on the strip from opening the
    // chat.
    if (!news->isVisible()) isClickNewMsg_ = false;
    const int unread = GetChatChannelRedPointNumType(GetPageType());
    PartAt(root, "chat_anim/notify")->setVisible(unread > 0);
    PartAt(root, "chat_anim/num")->setVisible(unread > 0);
    PartAt(root, "chat_anim/num")->setString(ToText(unread));
    PartAt(root, "tips_private")->setVisible(GetPrivateChatRedPointNum() > 0);
    PartAt(root, "tips_private/messages_label")->setString(tr("loc_1v1_chat_new_massage"));
  }

  // ---- News ----

  void OnNewMessage() {
    const Ref<ChatMessageRecord> message = gChatData.NewChatMsgData;
    // The same record can be announced again; comparing it with the last one handled keeps it from
    // being counted twice.
    if (!message || std::exchange(lastNewMsg_, message) == message) return;
    const int channel = message->channelType, page = GetPageType();
    // The two preview pages take news of their own channels only. On a page of another type, such
    // as a war's, messages of each channel pass.
    if (page == CHAT_TYPE::preview && channel != CHAT_TYPE::world && channel != CHAT_TYPE::private_) return;
    if (page == CHAT_TYPE::previewAlliance && channel != CHAT_TYPE::alliance && channel != CHAT_TYPE::allianceNotice) {
      return UpdateNewMsgInfo();
    }
    // chatMsgList_ doesn't hold the new message yet, so this asks where the player stood before it
    // came. At the newest line the list follows; further up it keeps its place and the count
    // rises, say from 2 to 3.
    const bool isAtNewest = curShowMaxIdx_ == Count(chatMsgList_);
    curChannelNewMsgNum_ = isAtNewest ? 0 : curChannelNewMsgNum_ + 1;
    // One message that finds the player at the newest line is enough to turn this to false, and
    // then the list jumps down.
    redraw_ = redraw_.value_or(true) && !isAtNewest;  // once a frame: many may come together
  }

  void OnCorpsChange() {
    const auto page = std::ranges::find(chatTypes_, CHAT_TYPE::previewAlliance);
    if (IsHasCorps()) {
      if (page == chatTypes_.end()) chatTypes_.push_back(CHAT_TYPE::previewAlliance);
      return ShowPageMarks();
    }
    // The page must be asked for before the erasure; afterwards GetPageType could no longer tell
    // that the alliance's was showing.
    if (GetPageType() == CHAT_TYPE::previewAlliance) gChatData.previewPageIdx = 1;
    std::erase(chatTypes_, CHAT_TYPE::previewAlliance);
    UpdateUI();
  }

  // ---- The finger ----

  void AddTouchLayer() {
    if (!touchLayer_) {
      constexpr int kAboveAll = 1000;
      const Ref<Node> area = PartAt(root, "slider");
      touchLayer_ = Node::create();
      touchLayer_->setName("touch_layer");
      touchLayer_->setContentSize(area->getContentSize());
      touchLayer_->setAnchorPoint(area->getAnchorPoint());
      // The layer is a child of strip_ and the slider has a parent of its own, so the position is
      // converted through world coordinates.
      touchLayer_->setPosition(strip_->convertToNodeSpace(area->getParent()->convertToWorldSpace(area->getPosition())));
      // Touches are not swallowed, so the list and the buttons underneath get them as well.
      touchLayer_->SetTouchListener(
          {.began = [](const Touch&) { return true; },
           .ended = [this](const Touch& touch) { OnTouch(touch); },
           .swallow = false});
      strip_->addChild(touchLayer_, kAboveAll);
    }
    NodeFlipXAdaptation(touchLayer_, isForceNotFlipX_);
  }

  void OnTouch(const Touch& touch) {
    constexpr double kSwipe = 15, kTap = 5;
    const Rect area = touchLayer_->GetWorldBoundingBox();
    // Both ends of the movement must lie in the layer, so a finger that slides in or out does
    // nothing.
    if (DataPlayer.IsInGuideStatus() || !root->IsShown() || !RectUtils::containsPoint(area, touch.startLocation) ||
        !RectUtils::containsPoint(area, touch.location)) {
      return;
    }
    const double across = touch.location.x - touch.startLocation.x, up = touch.location.y - touch.startLocation.y;
    if (std::abs(across) > kSwipe) {
      const int pages = Count(chatTypes_);
      // A swipe to the right goes one page back and one to the left goes forward, both round the
      // end. With two pages, right from page 1 gives (0 + 1) % 2 + 1 = 2; with one page it stays
      // at 1.
      gChatData.previewPageIdx = (gChatData.previewPageIdx - 1 + (across > 0 ? pages - 1 : 1)) % pages + 1;
      curChannelNewMsgNum_ = 0;
      UpdateUI();
    } else if (std::abs(up) < kTap && !isClickNewMsg_) {
      // A movement of 5 or more up or down is left to the list as scrolling. While isClickNewMsg_
      // is set, the finger belongs to the button for new messages.
      OpenChatWindow();
    }
  }

  void OnButton(const Node& button, YXButtonEvent event) {
    const std::string& type = button.buttonType();
    if (type == "tishi" && GetButtonNumber(button) == 2) {
      // The touch layer gets the same finger, so the flag is set as soon as the button is pressed,
      // before OnTouch can take the release for a tap on the strip.
      if (event == YXButtonEventTouchDown) isClickNewMsg_ = true;
      if (event == YXButtonEventTouchUpOutside) isClickNewMsg_ = false;
      if (event != YXButtonEventClick) return;
      curChannelNewMsgNum_ = 0;
      UpdateUI();
      isClickNewMsg_ = false;
    } else if (event == YXButtonEventClick && type == "liaotian") {
      OpenChatWindow();
    } else if (event == YXButtonEventClick && type == "private") {
      OpenWindow(ChatWindowParam{.pageType = CHAT_TYPE::private_, .privateTargetId = 0});
    }
  }

  void OpenChatWindow() {
    const auto takePage = [this](int pageIdx, int) {
      // The panel's tab number may exceed the strip's pages: with two pages, tab 4 leads back to
      // page 2.
      gChatData.previewPageIdx = std::clamp(pageIdx, 1, Count(chatTypes_));
      UpdateUI();
    };
    OpenWindow(ChatWindowParam{
        .pageIdx = gChatData.previewPageIdx, .pageType = GetPageType(), .callback = WhileOpen(takePage)});
  }

  Ref<Node> strip_, touchLayer_;
  Ref<GUIScrollSlider> chatListSlider_;
  std::vector<int> chatTypes_{CHAT_TYPE::world};
  std::vector<ChatRow> chatMsgList_;
  // The first counts messages that came while the player was reading older ones. The second counts
  // lines from the top and equals the list's size at the newest line.
  int curChannelNewMsgNum_ = 0, curShowMaxIdx_ = 0;  // see the chat window
  Ref<ChatMessageRecord> lastNewMsg_;
  std::optional<bool> redraw_;  // in the next frame: whether the list keeps its place
  bool isClickNewMsg_ = false, isForceNotFlipX_ = false, isFlipX_ = false;
};

const RegisterWindow<WindowChatPreview> kChatPreview(ChatPreviewParam::kWindow);

}  // namespace
