/*
 * Shows the countries' flags in a grid and gives the chosen row's id to the opener. The list's
 * handlers and Choose share countryList and find a row by its index, so the list has to be
 * refreshed whenever the rows are read again.
 */
#include "game/corps/windows/window_737_corps_select_country.h"

#include <vector>

#include "game/common/controls/list.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/corps/windows/window_701_corps_create.h"
#include "host/config_table.h"

namespace {

class Window_Corps_Select_Country : public WindowBase {
 public:
  void InitUI() override {
    InitModal("popup_select_country_flag_corps.ani", Size{522, 326});
    // The handlers read countryList when they are called, so the list can be created while it is
    // still empty.
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(countryList); },
         .file = "popup_select_country_flag_corps_res.ani",
         .heights = {40},
         .columns = 9,
         .cell = "flag_anim",
         .show =
             [this](int index, const Ref<Node>& cell) {
               cell->playAnimation("Push", 0, true);
               cell->At("icon")->changeTextureName(countryList[index]->strValue("pic"));
             },
         .click = [this](int index, const Ref<Node>&) { Choose(index); }});
    root->OnClick([this](const Ref<Node>& button) {
      // This button also closes the alliance's settings, while "fanhui" closes only the choice of
      // flags.
      if (button->buttonType() == "guanbi")
        WindowManager.GetCurrentWindowManager().CloseWindow(AllianceSettingsParam::kWindow);
      if (button->buttonType() == "guanbi" || button->buttonType() == "fanhui") GoBack();
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<AllianceCountryParam>(param);
    root->At("title/title_label")->setString(tr("loc_choose_corps_country_title"));
    countryList = TD.getTable("ct_corps_nation").m_rows;
    list_->refresh(true);
  }

 private:
  void Choose(int index) {
    const std::int64_t id = countryList[index]->intValue("ID");
    // Passes on the ID column, not the index in the grid. The callback is copied, so it doesn't
    // depend on param_, and it may be empty.
    CloseAfter([callback = param_.callback, id] {
      if (callback) callback(id);
    });
  }

  AllianceCountryParam param_;
  std::vector<Ref<ConfigRow>> countryList;
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<Window_Corps_Select_Country> kSelectCountry(AllianceCountryParam::kWindow);

}  // namespace
