/*
 * Runs the chat panel: it picks a page by its tab, lets that page's part draw itself, and on
 * closing reports where the player was. Drawing goes through UpdateUI, which rebuilds the tabs,
 * replaces a selection that has gone, shows the page and then fills its list. Clicks mostly redraw
 * at once, while most events set flags that OnUpdate turns into one redraw. The open private
 * conversation is kept in gChatData.privateTargetId and the one about a transfer in targetId_; the
 * root's skin tells whether the latter or the list of applications shows.
 */
#include "game/chat/windows/panel/chat_window.h"

#include <algorithm>
#include <utility>

#include "game/chat/windows/window_322_chat.h"
#include "game/common/controls/list.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/while_shown.h"
#include "game/corps/data_corps.h"
#include "game/player/transfer.h"

namespace {

constexpr double kPanelWidth = 290;

// What stands at the left edge of the screen: the layout's own group for it, or all of it.
Ref<Node> GetContent(const Ref<Node>& root) {
  for (const char* name : {"left_center", "left", "left_top", "left_bottom", "node"}) {
    if (const Ref<Node> group = root->Find(name)) return group;
  }
  return root;
}

const RegisterWindow<WindowChat> kChat(ChatWindowParam::kWindow);

}  // namespace

// Turns a page into the address that requests use. The scrumGroup and chatKVK pages read records
// that may be null, so these types may be passed only while their record exists; PrePareBtns
// offers their tabs under the same condition.
ChatAddress GetAddress(const ChatPage& page) {
  switch (page.type) {
    case CHAT_TYPE::alliance: return {ChatType::alliance, page.targetId};
    case CHAT_TYPE::migration: return {ChatType::transfer, page.targetId};
    case CHAT_TYPE::private_: return {ChatType::private_, gChatData.privateTargetId};
    case CHAT_TYPE::scrumGroup: return {ChatType::scrumGroup, gChatData.chatScrumGroup->targetId};
    case CHAT_TYPE::chatKVK: return {ChatType::chatKVK, gChatData.chatKVK->targetId};
    default: return {ChatType::world, page.targetId};
  }
}

// Does nothing unless the panel is open, so replies that arrive late can call it without holding
// on to the window.
void RedrawChat(bool isKeepPosition) {
  const auto chat =
      RefCast<WindowChat>(WindowManager.GetCurrentWindowManager().GetWindowByID(ChatWindowParam::kWindow));
  if (chat && chat->IsOpen()) chat->UpdateUI(isKeepPosition);
}

void WindowChat::InitUI() {
  AlignCenter();
  LoadLayout("popup_left_chat_hud.ani");
  GetContent(root)->setPositionX(-GetScreenSize().width / 2);
  SetCloseableMask(true);
  SetClickBoundBox({0, 0, kPanelWidth, GetScreenSize().height});

  PartAt(root, "world_channel")->setString(tr("loc_chat_servers_title"));
  PartAt(root, "return_label")->setString(tr("loc_commander_battle_end"));
  input_.InitUI();
  transfer_.InitUI();

  root->OnClick([this](const Ref<Node>& button) { OnButton(button); });
  root->callbackAnimEnd = [this](const Ref<Node>& node, const std::string& name) {
    // Tab buttons play animations with the same names, so without this check the end of one of
    // theirs could close the panel.
    if (node != root) return;
    if (name == "Push") SetCloseableMask(true);
    if (name == "Release") GoBack();
  };
  callbackOnUpdate = [this](double) { OnUpdate(); };
  ResetChatData();
}

void WindowChat::OnOpenWindow(const WindowParam& param) {
  WindowBase::OnOpenWindow(param);
  SetCloseableMask(false);
  const ChatWindowParam opened = *ReadParam<ChatWindowParam>(param);
  targetId_ = opened.targetId;
  callback_ = opened.callback;
  messages_.OnOpenWindow();
  transfer_.OnOpenWindow();
  corps_.OnOpenWindow(opened.corpsPageIdx);
  // The talk that was open last time may have been deleted since.
  if (!GetPrivateChatByPlayerId(gChatData.privateTargetId)) gChatData.privateTargetId = 0;
  gChatData.privateTargetId = opened.privateTargetId.value_or(gChatData.privateTargetId);
  showShieldList_ = false;
  // The message announced last before the opening is noted as known, so OnNewMessage doesn't count
  // it as new.
  lastNewMsg_ = gChatData.NewChatMsgData;

  PrePareBtns();
  const int idx = opened.pageIdx.value_or(1);
  // pageIdx counts from 1: 2 gives btns_[1], the alliance, while 0 or a number beyond the tabs
  // gives the first tab. A pageType then overrides this, but if no tab has that type, the choice
  // by index stands.
  selected_ = btns_[idx >= 1 && idx <= Count(btns_) ? idx - 1 : 0];
  if (opened.pageType) SelectTab(*opened.pageType);
  UpdateUI(false, true);
  root->playAnimation("Push");
  if (GetPageType() == CHAT_TYPE::alliance) corps_.UpdateCorpsOnlineNum();
  // Must follow UpdateUI, which sets targetId_ to 0 on other pages and draws the list of
  // applications that the conversation then replaces.
  OpenConvertChat(targetId_, GetOwnName());  // who comes from elsewhere has applied himself
  if (opened.pageType == CHAT_TYPE::private_) RequestPrivateChatList([] { RedrawChat(); });
}

// ---- Tabs ----

void WindowChat::PrePareBtns() {
  // World and alliance are added in all cases, so btns_ isn't empty after this and front() is the
  // world tab, as UpdateUI needs.
  btns_ = {{.type = CHAT_TYPE::world, .name = tr("loc_chat_servers")},
           {.type = CHAT_TYPE::alliance, .name = tr("loc_chat_corps")}};
  if (gChatData.chatScrumGroup) btns_.push_back({.type = CHAT_TYPE::scrumGroup, .name = tr("loc_chat_scrum")});
  if (gChatData.chatKVK) btns_.push_back({.type = CHAT_TYPE::chatKVK, .name = "kvk 战"});
  const bool hasApplied = !GetTransferZoneApply().empty(), hasToVote = !GetTransferZoneApprove().empty();
  if (hasApplied) btns_.push_back({.type = CHAT_TYPE::migration, .name = tr("loc_chat_trans_massage")});
  if (hasToVote) btns_.push_back({.type = CHAT_TYPE::migration, .isOthers = true, .name = tr("loc_chat_trans_apply")});
  if (GetPrivateChatNum() > 0) btns_.push_back({.type = CHAT_TYPE::private_, .name = tr("loc_1v1_chat")});
}

int WindowChat::FindTab(const Tab& tab) const {
  const auto found = std::ranges::find_if(btns_, [&](const Tab& held) { return held.IsSame(tab); });
  return found == btns_.end() ? -1 : static_cast<int>(found - btns_.begin());
}

// Copies the tab, so the selection survives the next rebuild of btns_. With both transfer tabs
// present it picks the player's own applications, which PrePareBtns adds first.
bool WindowChat::SelectTab(int pageType) {
  const auto found = std::ranges::find(btns_, pageType, &Tab::type);
  if (found == btns_.end()) return false;
  selected_ = *found;
  return true;
}

void WindowChat::UpdateTagBtn() {
  if (!tabSlider_) {
    tabSlider_ = CreateList(
        PartAt(root, "slider_tag"),
        {.count = [this] { return Count(btns_); },
         .file = "popup_left_chat_hud_tag_btn.ani",
         .heights = {62},
         .show = [this](int index, const Ref<Node>& row) { UpdateTabButton(row->At("tag_anim"), index); },
         .click =
             [this](int index, const Ref<Node>& button) {
               if (button->buttonType() == "tag") OnTab(index);
             }});
  }
  tabSlider_->refresh();
}

void WindowChat::UpdateTabButton(const Ref<Node>& buttonAnim, int idx) {
  const Tab& tab = btns_[idx];
  const bool isSelected = tab.IsSame(selected_);
  buttonAnim->playLoop(isSelected ? "Release" : "Push");
  // Showing a page counts as reading it, except for transfers, whose marks belong to single
  // conversations, and for the alliance while its notices show instead of its messages.
  if (isSelected && tab.type != CHAT_TYPE::migration && (tab.type != CHAT_TYPE::alliance || corps_.IsChat())) {
    ClearChatChannelRedPointNumType(tab.type);
  }

  const char* skin = "world";
  int count = 0;
  bool isNotified = !isSelected;
  switch (tab.type) {
    case CHAT_TYPE::alliance:
      skin = "corps";
      count = GetChatChannelRedPointNumType(CHAT_TYPE::alliance) + GetUnReadCorpsNoticeNum();
      isNotified = !isSelected && IsHasCorps();
      break;
    case CHAT_TYPE::scrumGroup: skin = "scuffle"; break;
    case CHAT_TYPE::chatKVK: skin = "kvk"; break;
    case CHAT_TYPE::migration: {
      // While the player has applications of his own, both tabs show them.
      const bool isOwn = FindTab({.type = CHAT_TYPE::migration}) >= 0;
      skin = isOwn ? "convert1" : "convert2";
      count = GetChatChannelRedPointNumType(CHAT_TYPE::migration, isOwn ? kOwnApplications : kOthersApplications);
      break;
    }
    case CHAT_TYPE::private_:
      skin = "private";
      count = GetPrivateChatRedPointNum();
      // Even the selected tab shows its number, since conversations other than the open one may
      // have unread messages.
      isNotified = true;
      break;
    default: break;
  }
  buttonAnim->setSkin(skin);
  buttonAnim->At("name_label")->setString(tab.name);
  buttonAnim->At("num")->setString(ToText(count));
  for (const char* part : {"notify", "num"}) buttonAnim->At(part)->setVisible(isNotified && count > 0);
}

void WindowChat::OnTab(int idx) {
  if (btns_[idx].IsSame(selected_)) return UpdateTagBtn();
  // Must come before selected_ changes, because it looks at the page and the conversation being
  // left.
  ClearCurPrivateChatRedPoint();
  selected_ = btns_[idx];
  messages_.ForgetNewMessages();
  showShieldList_ = false;
  UpdateUI(false, true);
  if (GetPageType() == CHAT_TYPE::alliance) corps_.UpdateCorpsOnlineNum();
  if (GetPageType() == CHAT_TYPE::private_) RequestPrivateChatList([] { RedrawChat(); });
}

// ---- Views ----

void WindowChat::UpdateUI(bool isKeepPosition, bool isTab) {
  PrePareBtns();
  gChatData.curPrivatChatTargetId = 0;
  // When the selected tab has gone, another of the same type is tried first: if the player's own
  // applications vanish, the tab with those of others takes over. Failing that, world is selected
  // and its input cleared.
  if (FindTab(selected_) < 0 && !SelectTab(GetPageType())) {
    // Text written for one page must not be sent on another.
    selected_ = btns_.front();
    input_.Clear(CHAT_TYPE::world);
    messages_.ForgetNewMessages();
  }
  if (GetPageType() != CHAT_TYPE::migration) targetId_ = 0;  // or other pages' requests would name that conversation
  UpdateTagBtn();
  const bool hasMessages = ShowView(isKeepPosition, isTab);
  // The alliance page ends here when it shows notices or the player has no alliance, as there are
  // no messages to list.
  if (!hasMessages) return messages_.UpdateChatInfo();
  messages_.PrepareChatData(GetPage());
  UpdateChatManager(isKeepPosition);
  messages_.UpdateChatInfo();
  PartAt(root, "shield_anim")->setVisible(true);
}

bool WindowChat::ShowView(bool isKeepPosition, bool isTab) {
  if (showShieldList_) {
    shields_.UpdateShieldList();
    return true;
  }
  switch (GetPageType()) {
    case CHAT_TYPE::alliance: return corps_.UpdateUI(isKeepPosition);
    case CHAT_TYPE::migration:
      // An open conversation survives ordinary redraws; isTab brings the list of applications
      // back, as on a change of tab or in OnBack.
      if (!IsConvertChat() || isTab) transfer_.UpdateUI();
      return true;
    case CHAT_TYPE::private_: private_.UpdateUI(isKeepPosition); return true;
    default:
      root->setSkin("world");
      PartAt(root, "world_channel")->setString(tr("loc_chat_servers_title"));
      PartAt(root, "channel_number")->setString(tr("loc_chat_servers_show", {"1"}));
      return true;
  }
}

void WindowChat::UpdateChatManager(bool isKeepPosition) {
  if (GetPageType() == CHAT_TYPE::migration && !IsConvertChat()) {
    transfer_.UpdateTarnsferList(isKeepPosition);
  } else {
    messages_.UpdateChatList(isKeepPosition);
  }
}

void WindowChat::OpenConvertChat(std::int64_t targetId, const std::string& applicant) {
  targetId_ = targetId;
  if (targetId_ == 0 || GetPageType() != CHAT_TYPE::migration) return;
  PartAt(root, "world_channel")->setString(tr("loc_chat_trans_application", {applicant}));
  root->setSkin("convert_chat");
  ClearChatMsgByType(CHAT_TYPE::migration);
  // Pages share this list, which still shows the previous page's messages.
  messages_.ForgetNewMessages();
  ShowConvertChat();
  // The target is copied to recognize a late answer: if 7 was asked for and 9 is open when it
  // comes, 7 differs from targetId_ and nothing is drawn.
  const auto show = [this, target = targetId_] {
    // The player may have gone on to another page.
    if (IsConvertChat() && target == targetId_) ShowConvertChat();
  };
  RequestChatData({.channel = ChatType::transfer, .targetId = targetId_, .lockAddMsgEvent = true},
                  [target = targetId_, show = WhileOpen(show)] {
                    ClearChatTransferIsRed(target);
                    show();
                  });
}

void WindowChat::ShowConvertChat() {
  messages_.PrepareChatData(GetPage());
  messages_.UpdateChatList(false);
  messages_.UpdateChatInfo();
}

void WindowChat::OnUpdate() {
  messages_.OnUpdate();
  transfer_.OnUpdate();
  // Taken out before drawing, so a request made during the drawing waits for the next frame
  // instead of being lost. RedrawSoon has merged the earlier ones: true and then false gives
  // false, so the lists don't keep their places.
  if (const auto isKeepPosition = std::exchange(redraw_, std::nullopt)) {
    UpdateUI(*isKeepPosition);
  } else if (hasSideNews_) {
    // The lists of applications and of conversations show the same counts as the tabs.
    PrePareBtns();
    // A page that lists such counts itself needs a full redraw, and so does one whose tab has
    // gone, because UpdateUI must then choose another. Elsewhere the tabs are enough.
    const int page = GetPageType();
    const bool isListed =
        page == CHAT_TYPE::migration || (page == CHAT_TYPE::private_ && gChatData.privateTargetId <= 0);
    (isListed && !showShieldList_) || FindTab(selected_) < 0 ? UpdateUI(true) : UpdateTagBtn();
  }
  hasSideNews_ = false;
}

// ---- The panel's buttons ----

void WindowChat::OnButton(const Ref<Node>& button) {
  const std::string& type = button->buttonType();
  const int id = GetButtonNumber(*button);
  // Closing starts here but happens in callbackAnimEnd, which calls GoBack when Release has ended.
  if (type == "shouqi") root->playAnimation("Release");
  if (type == "fanhui") OnBack();
  if (type == "fasong") SendChatMsg();
  if (type == "tishi" && id == 2) {
    messages_.ForgetNewMessages();
    UpdateUI();
  }
  if (type == "pignbi") {
    // The toggle waits for the answer, both to show and to hide the list, so the view stays
    // unchanged until then.
    RequestShieldList(true, WhileOpen([this] {
                        showShieldList_ = !showShieldList_;
                        UpdateUI();
                      }));
  }
  corps_.OnButton(button);
  transfer_.OnButton(button);
}

void WindowChat::SendChatMsg() {
  // An application has a conversation, but the list of applications has none.
  input_.SendChatMsg({GetPageType(), IsConvertChat() ? targetId_ : 0}, WhileShown(this, [](auto& window) {
                       for (const int page : {CHAT_TYPE::world, CHAT_TYPE::alliance}) window.input_.Clear(page);
                     }));
}

// Goes back one level per click. The shield list comes first, since it lies over the page; then a
// private conversation returns to the list of conversations, and one about a transfer to the list
// of applications. Elsewhere nothing happens.
void WindowChat::OnBack() {
  if (showShieldList_) {
    showShieldList_ = false;
    ClearCurPrivateChatRedPoint();
    UpdateUI(true);
  } else if (GetPageType() == CHAT_TYPE::private_ && gChatData.privateTargetId > 0) {
    ClearCurPrivateChatRedPoint();
    gChatData.privateTargetId = 0;
    UpdateUI(true);
  } else if (IsConvertChat()) {
    // isTab is needed here: with the skin still convert_chat, ShowView would otherwise keep the
    // conversation.
    UpdateUI(true, true);
  }
}

// ---- Events ----

bool WindowChat::OnDoEvent(const Event& event) {
  switch (event.GetEvent()) {
    case EVENT_TYPE::e_event_type_chat_add_one_msg: OnNewMessage(); break;
    case EVENT_TYPE::e_event_type_gve_update_rally_detail:
    case EVENT_TYPE::e_event_type_gve_rally_team_fail:
    case EVENT_TYPE::e_event_type_gve_rally_delete_rally:
    case EVENT_TYPE::e_event_type_slg_update_military:
    case EVENT_TYPE::e_event_type_chat_update_msg: RedrawSoon(true); break;
    case EVENT_TYPE::e_event_type_push_msg_migrateIn:
    case EVENT_TYPE::e_event_type_shield_list_change: RedrawSoon(false); break;
    case EVENT_TYPE::e_event_type_chat_skip_to_private: SkipToPrivateTab(gChatData.curPrivateTargetId); break;
    case EVENT_TYPE::e_event_type_update_private_chat_red_point: hasSideNews_ = true; break;
    case EVENT_TYPE::e_event_type_is_has_corps_change:
      hasSideNews_ = true;
      if (!IsHasCorps()) input_.Clear(CHAT_TYPE::alliance);  // the next alliance must not read it
      if (GetPageType() == CHAT_TYPE::alliance) RedrawSoon(false);
      break;
    case EVENT_TYPE::e_event_type_add_corps_notice:
      // Messages keep their place, but the list of notices goes back to its start, where the
      // newest one stands.
      if (GetPageType() == CHAT_TYPE::alliance) RedrawSoon(corps_.IsChat());
      break;
    case EVENT_TYPE::e_event_type_corps_title_up_push:  // who may publish notices has changed
    case EVENT_TYPE::e_event_type_corps_title_down_push:
    case EVENT_TYPE::e_event_type_corps_replace_leader_success:
    case EVENT_TYPE::e_event_type_delete_corps_notice:
      if (GetPageType() == CHAT_TYPE::alliance) RedrawSoon(true);
      break;
    default: break;
  }
  return true;
}

void WindowChat::OnNewMessage() {
  const Ref<ChatMessageRecord> message = gChatData.NewChatMsgData;
  // Set before the checks, so the numbers on the tabs are refreshed for messages of other pages,
  // too.
  hasSideNews_ = true;
  // An application to this server is announced in the same way, but without a message.
  if (!message || std::exchange(lastNewMsg_, message) == message || message->channelType != GetPageType()) return;
  if (IsConvertChat() && message->targetId == targetId_) ClearChatTransferIsRed(targetId_);  // he reads it
  RedrawSoon(messages_.CountNewMessage());
}

void WindowChat::SkipToPrivateTab(std::int64_t playerId) {
  // The private tab may have come into being since the last rebuild. If there is still none,
  // privateTargetId stays as it was.
  PrePareBtns();
  if (!SelectTab(CHAT_TYPE::private_)) return UpdateTagBtn();
  gChatData.privateTargetId = playerId;
  UpdateUI();
}

// ---- What is read, and the way out ----

void WindowChat::ClearCurPrivateChatRedPoint() {
  if (GetPageType() != CHAT_TYPE::private_ || gChatData.privateTargetId <= 0) return;
  const auto rows = GetChatMsgListByType(CHAT_TYPE::private_, false, gChatData.privateTargetId);
  if (!rows.empty()) RequestChatRead(ChatType::private_, rows.back().message->baseChat.id, gChatData.privateTargetId);
}

void WindowChat::GoBack() {
  // pageIdx counts from 1, as in OnOpenWindow, and pageType stays 0 for pages told by their index.
  // The alliance, second in btns_, gives 2 and 0; a private conversation gives 1 and its type;
  // transfers give 1 and 0, the same as world.
  int pageIdx = 1, pageType = 0;
  switch (GetPageType()) {
    case CHAT_TYPE::world: pageIdx = FindTab(selected_) + 1; break;
    case CHAT_TYPE::alliance: pageIdx = IsHasCorps() ? FindTab(selected_) + 1 : 1; break;
    case CHAT_TYPE::migration: break;
    default: pageType = GetPageType(); break;
  }
  CloseAfter([callback = callback_, pageIdx, pageType] {
    if (callback) callback(pageIdx, pageType);
  });
}

void WindowChat::OnClose() {
  ClearCurPrivateChatRedPoint();
  gChatData.curPrivatChatTargetId = 0;
  input_.OnClose();
}
