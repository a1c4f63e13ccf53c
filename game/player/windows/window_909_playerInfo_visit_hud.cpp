// The HUD over another player's city: his name, and the way home.
#include "game/common/register_window.h"
#include "game/player/data_player.h"
#include "game/player/profile.h"
#include "host/enums.h"

namespace {

class WindowVisitHud : public WindowBase {
 public:
  void InitUI() override {
    AlignCenter();
    LoadLayout("ui_city_visit.ani");
    root->OnClick(GoBackOn("fanhui"));
  }

  bool AnswersBackKey() const override { return true; }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const auto& visited = gPlayerData.otherPlayerInfo;
    root->At("name_label")->setString(visited ? visited->name : "");
  }

  // The scene closes, and this window with it.
  void GoBack() override { LeaveVisitedCity(); }
};

const RegisterWindow<WindowVisitHud> kVisitHud(WINDOW_TYPE::WINDOW_CITY_VISIT);

}  // namespace
