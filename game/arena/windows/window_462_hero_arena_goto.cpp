// Announces a new period of the hero arena with the servers of the player's group. The host opens it.
#include "game/arena/data_hero_arena.h"
#include "game/common/controls/list.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/stringutils.h"
#include "game/common/timeutils.h"

namespace {

class WindowHeroArenaGoto : public WindowBase {
 public:
  // The window is built here without contents: the list reads servers_, which ShowGroup fills when
  // the window is opened.
  void InitUI() override {
    InitPopup("popup_new_group_arena.ani", Size{298, 338});
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(servers_); },
         .file = "popup_new_group_arena_res.ani",
         .show = [this](int index, const Ref<Node>& row) { ShowServer(index, row); }});
    root->OnClick(GoBackOn("guanbi"));
    root->At("go_btn")->OnClick([this](const Ref<Node>&) {
      // The window goes back in the callback of the request, not on the click, and WhileOpen
      // leaves that out if the player has closed it meanwhile.
      RequestOpenHeroArenaWindow(WhileOpen([this] { GoBack(); }));
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    // Without an announcement the labels and the list are left as they are, and the window still
    // opens.
    if (gHeroArenaData.newGroupInfo) ShowGroup(*gHeroArenaData.newGroupInfo);
    root->playAnimation("Push");
  }

  // Closing uses up the announcement: another opening shows a group only if newGroupInfo has been
  // set again.
  void GoBack() override {
    WindowBase::GoBack();
    gHeroArenaData.newGroupInfo.reset();
  }

 private:
  void ShowGroup(const HeroArenaNewGroup& group) {
    root->At("name_label")->setString(tr("loc_commander_battle"));
    root->At("desc_label")->setString(tr("loc_commander_battle_title"));
    root->At("list_label")->setString(tr("loc_commander_battle_server_group"));
    root->At("go_btn/btn_label")->setString(tr("loc_task_button_goto"));
    const CalendarDate start = timeutils::TimeStampToDate(group.startAt), end = timeutils::TimeStampToDate(group.endAt);
    // The six values go into the pattern by position, start date before end date, so every
    // translation has to count on this order.
    root->At("time_label")
        ->setString(FillPattern(
            tr("loc_commander_battle_time"), {start.year, start.month, start.day, end.year, end.month, end.day}));
    // The window keeps its own list, as GoBack resets the announcement. Both fields are set before
    // the refresh because ShowServer compares each row with ownServer_.
    servers_ = group.server;
    ownServer_ = group.selfServerId;
    list_->refresh(true);
  }

  void ShowServer(int index, const Ref<Node>& row) {
    const std::int64_t server = servers_[index].serverId;
    row->setSkin(server == ownServer_ ? "select" : "ordinary");
    row->At("number_label")->setString(ToText(index + 1));
    row->At("server_label")->setString(tr("loc_commander_battle_server2", {server}));
  }

  std::vector<HeroArenaZone> servers_;
  std::int64_t ownServer_ = 0;
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowHeroArenaGoto> kGoto(462);

}  // namespace
