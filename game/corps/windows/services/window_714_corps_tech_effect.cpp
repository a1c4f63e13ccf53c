/*
 * Lists what a corps tech gives at each of its levels, in a modal window. InitUI builds the list,
 * whose callbacks read levels_ when they are called. OnOpenWindow takes the tech from the param,
 * loads its level rows into levels_ and then refreshes, so the rows must be there before the
 * refresh.
 */
#include <vector>

#include "game/common/controls/list.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/corps/data_corps.h"
#include "game/corps/windows/services/corps_tech.h"
#include "host/config_table.h"

namespace {

class Window_Corps_Tech_Effect : public WindowBase {
 public:
  void InitUI() override {
    InitModal("popup_technology_grade_specifics_corps.ani", Size{362, 250});
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(levels_); },
         .file = "popup_technology_grade_specifics_corps_res.ani",
         .heights = {20},
         .show = [this](int index, const Ref<Node>& row) { ShowLevel(*levels_[index], row); }});
    root->OnClick(GoBackOn("guanbi"));
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const Ref<ConfigRow> tech = ReadParam<CorpsTechParam>(param)->techInfo.techConfig;
    // Leaves before any label or row is set, since all that follows reads the tech's row.
    if (!tech) return GoBack();  // opened without a tech
    root->At("title/title_label")->setString(tr("loc_guild_tech_info"));
    root->At("tech_level_label")->setString(tr("loc_guild_tech_level"));
    root->At("level_addition_label")->setString(tr(tech->strValue("content")));
    levels_ = GetCorpsTechLevels(tech->intValue("id"));
    // True gives up the scroll position, which belonged to the tech shown before.
    list_->refresh(true);
  }

 private:
  static void ShowLevel(const ConfigRow& level, const Ref<Node>& row) {
    row->At("level_label")->setString(tr("loc_guild_tech_level") + ToText(level.intValue("level")));
    row->At("addition_label")->setString("+" + FormatCorpsTechValue(level, level.intValue("type")));
  }

  std::vector<Ref<ConfigRow>> levels_;
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<Window_Corps_Tech_Effect> kCorpsTechEffect(kCorpsTechEffectWindow);

}  // namespace
