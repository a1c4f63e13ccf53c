/*
 * Asks for a slogan and declares war on one unit of the map, after showing when the war would
 * begin and end and how many declarations are left today. Opening resets the slogan and its hint,
 * then fills the texts from the unit and the capital's data. Confirming closes the window and
 * sends the unit's id with the slogan, which may be empty.
 */
#include "game/capital/windows/window_662_slg_capital_declare_war.h"

#include <fmt/format.h>

#include <algorithm>

#include "game/capital/data_capital.h"
#include "game/common/controls/edit_box.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/common/timeutils.h"
#include "game/icons/map_building.h"
#include "game/slg/slg_config.h"
#include "host/config_table.h"
#include "host/ui/node.h"

namespace {

std::string FormatMoment(std::int64_t time) {
  const CalendarDate date = timeutils::TimeStampToDate(time);
  // Two digits are the least, not the most, so a year keeps its four: 2031, 3, 5, 7, 4, 9 gives
  // "2031-03-05 07:04:09".
  return fmt::format(
      "{:02}-{:02}-{:02} {:02}:{:02}:{:02}", date.year, date.month, date.day, date.hour, date.min, date.sec);
}

// When a declaration made now takes effect, in seconds: not before the building's protection ends.
std::int64_t GetWarBegin(const SLGBuilding& building) {
  const std::int64_t now = ServerSeconds();
  // Endless protection has no end to wait for, so the time is taken as now, just as without
  // protection.
  if (!building.guard || building.guard->IsEndless()) return now;
  // The start is kept in milliseconds and must be divided before it is compared with the server's
  // seconds. With protection from 100 to 400, now 250 gives 400, while 50 or 401 gives now itself.
  const std::int64_t start = building.guard->startTime / 1000, end = building.guard->EndSecond();
  return start <= now && now <= end ? end : now;
}

class WindowSLGCapitalDeclareWar : public WindowBase {
 public:
  void InitUI() override {
    constexpr int kMaxLength = 40;
    InitPopup("slg_popup_capital_war_declarewar.ani", Size{366, 248});
    hint_ = root->At("specifics_label");
    // The hint is a separate label over the box: it goes when typing begins and comes back if the
    // text has no width at the end.
    slogan_ = CreateEditBox(
        *this, root->At("input_bg"), root->At("declarewar_label"),
        {.maxLength = kMaxLength,
         .began = [this] { hint_->setVisible(false); },
         .ended = [this] { hint_->setVisible(GetStringCharCount(slogan_->getText()).width == 0); }});
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      if (button->buttonType() == "confirm") Declare();
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    unit_ = ReadParam<CapitalDeclareWarParam>(param)->unit;
    // Show reads the unit without a check, so an opening without one ends here.
    if (!unit_) return GoBack();
    slogan_->setText("");
    hint_->setString(tr("loc_kvk_2_input"));
    hint_->setVisible(true);
    Show();
  }

 private:
  void Show() {
    root->At("title/title_label")->setString(tr("loc_kvk_2_declarewar"));
    if (unit_->capitalBuilding) ShowBuilding(*unit_->capitalBuilding);
    root->At("coordinate_label")->setString(tr("loc_slg_map_coordinate", {unit_->point.x, unit_->point.y}));
    root->At("declarewar_label")->setString(tr("loc_kvk_2_slogan"));
    const int most = static_cast<int>(GetSLGCfgNumberById(SLGCfg::kDeclarationsPerDay));
    // Bounded below, so a count of used declarations above the limit shows 0: with a limit of 3
    // and 4 used, 3 - 4 = -1 becomes 0.
    const int left = std::max(0, most - gCapitalData.capitalInfo.markTimes);
    root->At("number_label")->setString(tr("loc_kvk_2_remaining_times", {left, most}));
    root->At("confirm_btn/btn_label")->setString(tr("loc_kvk_2_submit"));
  }

  void ShowBuilding(const SLGBuilding& building) {
    const std::int64_t begin = GetWarBegin(building);
    // The end is counted from the moment the war takes effect, not from now, so protection shifts
    // the whole period.
    const std::int64_t end = begin + static_cast<std::int64_t>(GetSLGCfgNumberById(SLGCfg::kDeclarationSeconds));
    root->At("time_label")->setString(tr("loc_kvk_2_effective_time", {FormatMoment(begin), FormatMoment(end)}));
    const auto row = GetSLGBuildingCfgById(building.cfgId);
    ShowMapBuilding(root->At("building_anim"), row);
    root->At("name_label")
        ->setString(
            row ? tr("loc_hero_level", {row->intValue("building_level")}) + " " + tr(row->strValue("name")) : "");
  }

  void Declare() {
    // Read before the window closes, so that the request doesn't depend on the box afterwards.
    const std::string word = slogan_->getText();
    GoBack();
    RequestCapitallDeclareWar(unit_->id, word);
  }

  Ref<SLGUnitData> unit_;
  Ref<EditBox> slogan_;
  Ref<Node> hint_;  // in the empty box
};

const RegisterWindow<WindowSLGCapitalDeclareWar> kDeclareWar(CapitalDeclareWarParam::kWindow);

}  // namespace
