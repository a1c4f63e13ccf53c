// The game's servers in pages of twenty. A tap on one creates a role there, and the game starts again with it.
#include <algorithm>
#include <vector>

#include "game/common/controls/list.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/warnings.h"
#include "game/player/data_player.h"
#include "host/platform.h"
#include "host/scheduler.h"

namespace {

constexpr int kZonesPerTab = 20;
constexpr int kZonesPerRow = 2;

// Rounds up for numbers from 0: 41 servers at 20 a tab make (41 + 19) / 20 = 3 tabs, and 0 servers
// make none.
int DivideUp(int number, int divisor) { return (number + divisor - 1) / divisor; }

void CreateRole(std::int64_t zoneId) {
  WindowManager.GetCurrentWindowManager().ResetWindow();
  RequestNewRole(zoneId, [] {
    gPlayerData.zoneList.clear();  // the next opening asks for the servers and roles anew
    // The reload waits for a timer, so it isn't started from inside the handler of the reply. A
    // missing publish version counts as 0 and passes true.
    host::timers.Once(0.01, [] { DataLibrary.GameReload(ClientVersion.getPublishVersion().value_or(0) == 0); });
  });
}

class WindowServerList : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("popup_war_zone_select.ani");
    root->At("title/title_label")->setString(tr("loc_choose_server"));
    root->At("state_label1")->setString(tr("loc_server_low load"));
    root->At("state_label2")->setString(tr("loc_server_full"));
    root->OnClick([this](const Ref<Node>& button) { OnButton(*button); });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    // Draws at once what has already been fetched. Only an empty list leads to a request, and its
    // answer draws the window a second time.
    ShowZones();
    if (!servers_.empty()) return;
    RequestPlayerRoleList([show = WhileOpen([this] { ShowZones(); })] {
      show();
      // Stands outside the function wrapped by WhileOpen, so the shared list is emptied whatever
      // becomes of the window.
      gPlayerData.zoneList.clear();  // the next window asks anew, unless whoever opens it has fetched the list
    });
  }

 private:
  void ShowZones() {
    // An own copy, so that emptying the shared list afterwards doesn't take the servers away from
    // the rows on display.
    servers_ = gPlayerData.zoneList;
    tab_ = 0;
    Draw();
  }

  void Draw() {
    // The two lists are made once. Their callbacks read servers_ and tab_ anew, so a later change
    // of either needs no more than a refresh.
    if (!tabs_) {
      tabs_ = CreateList(
          root->At("slider_tag"),
          {.count = [this] { return DivideUp(Count(servers_), kZonesPerTab); },
           .file = "tag_btn_popup_war_zone_select.ani",
           .heights = {40},
           .show = [this](int index, const Ref<Node>& row) { DrawTab(index, row); }});
      zones_ = CreateList(
          root->At("slider_res"),
          {.count =
               [this] {
                 // What is left from this tab on, cut to one tab's share. With 45 servers tab 0
                 // has 45, cut to 20, and so 10 rows; tab 2 has 5 and so 3 rows. Without servers
                 // there are none.
                 const int behind = Count(servers_) - tab_ * kZonesPerTab;
                 return DivideUp(std::clamp(behind, 0, kZonesPerTab), kZonesPerRow);
               },
           .file = "popup_war_zone_select_res_line.ani",
           .heights = {46},
           .show = [this](int index, const Ref<Node>& row) { DrawRow(index, row); }});
    }
    tabs_->refresh();
    zones_->refresh(true);
  }

  void DrawTab(int tab, const Ref<Node>& row) {
    const Ref<Node> face = row->At("tag_anim");
    const int first = tab * kZonesPerTab;
    // The label names the full range, 21 to 40 for tab 1, even when the last tab holds fewer
    // servers.
    face->At("war_zone_label")->setString(tr("loc_server_label", {first + 1, first + kZonesPerTab}));
    face->setSkin(tab == tab_ ? "select" : "ordinary");
    row->At("tag_btn")->setTag(tab);
  }

  void DrawRow(int index, const Ref<Node>& row) {
    for (int slot = 0; slot < kZonesPerRow; ++slot) {
      // Tab 1, row 3, slot 1 gives 20 + 6 + 1 = 27, the 28th server. The nodes in the row are
      // numbered from 1, hence slot + 1.
      DrawZone(tab_ * kZonesPerTab + index * kZonesPerRow + slot, row, std::to_string(slot + 1));
    }
  }

  // Zones are numbered by their place in the list, not by their ID.
  void DrawZone(int position, const Ref<Node>& row, const std::string& slot) {
    const Ref<Node> face = row->At("res_anim" + slot), button = row->At("res_btn" + slot);
    const bool exists = position < Count(servers_);
    face->setVisible(exists);
    button->setVisible(exists);
    // With an odd number of servers the last row has an empty half. It is hidden, and leaving here
    // keeps servers_ from being read past its end.
    if (!exists) return;
    const ServerZoneRecord& zone = servers_[position];
    // The button carries the ID, because the number on its label is only a place in the list.
    // OnButton must read the field with the same type.
    button->SetField("zoneId", zone.id);
    face->At("war_zone_label")->setString(tr("loc_commander_battle_server2", {position + 1}));
    face->At("state")->setSkin(zone.state == 0 ? "red" : "green");
    face->At("have_icon")->setVisible(CheckHaveRoleInZone(zone.id));
    face->At("btn_merge")->setVisible(!zone.mergedId.empty());
    face->At("new")->setVisible(zone.fresh);
    face->At("new_label")->setVisible(zone.fresh);
    face->At("new_label")->setString(tr("loc_server_new"));
  }

  void OnButton(const Node& button) {
    const std::string& type = button.buttonType();
    if (type == "guanbi") GoBack();
    if (type == "qiehuan") DataLibrary.GameSwitchAccount();
    if (type == "tag") {
      // The tag was set in DrawTab and counts from 0, like tab_.
      tab_ = button.getTag();
      Draw();
    }
    if (type == "res") {
      if (const auto* zoneId = button.GetField<std::int64_t>("zoneId")) OnZone(*zoneId);
    }
  }

  void OnZone(std::int64_t zoneId) {
    // The limit is tested first, so a player with all his roles used reads about the limit even
    // when he taps a server where he already has one.
    if (Count(gPlayerData.roleList) >= gPlayerData.maxRoles) {
      WarnKey("loc_role_max_tips");
    } else if (CheckHaveRoleInZone(zoneId)) {
      WarnKey("loc_already_created_tips");
    } else {
      CreateRole(zoneId);
    }
  }

  std::vector<ServerZoneRecord> servers_;
  int tab_ = 0;  // from 0
  Ref<GUIScrollSlider> tabs_, zones_;
};

const RegisterWindow<WindowServerList> kServerList(217);

}  // namespace
