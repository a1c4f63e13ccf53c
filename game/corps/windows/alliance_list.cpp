/*
 * Runs a window that lists either the recommended alliances from its opening parameter or those
 * found by name. InitUI builds the controls, and OnOpenWindow then fills in the recommended ones.
 * The list counts its rows through showCorpsList, so a change of source means pointing that at
 * another vector and then calling ShowCorpsList, which the derived window implements. Derived
 * windows also draw the rows, for which the static helpers here fill in the common parts.
 */
#include "game/corps/windows/alliance_list.h"

#include <utility>

#include "game/common/controls/edit_box.h"
#include "game/common/controls/list.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/corps/corps_messages.h"
#include "game/corps/data_corps.h"
#include "game/corps/windows/window_703_corps_join.h"
#include "game/panels/corps_panel.h"
#include "host/net/network.h"

void AllianceListWindow::InitUI() {
  InitModal("popup_search_corps.ani", Size{520, 320});
  SetButtonText(ButtonAt(root, "sousuo"), tr("loc_guild_search_button"));
  root->At("search_label")->setVisible(false);
  search_ = CreateEditBox(*this, root->At("search_bg"), root->At("search_label"), {});
  search_->setPlaceHolder(tr("loc_guild_create_type_in_name"));
  list = CreateList(
      root->At("slider"),
      {.count = [this] { return Count(*showCorpsList); },
       .file = rowFile_,
       .heights = {52},
       .show = [this](int index, const Ref<Node>& row) { ShowRow(index, row->At("res_anim")); },
       .click = [this](int index, const Ref<Node>& button) { ClickRow(index, button); }});
  root->OnClick([this](const Ref<Node>& button) {
    if (button->buttonType() == "guanbi") return GoBack();
    if (button->buttonType() == "sousuo") return SearchCorps();
    // Closing and searching are handled above; any other button is left to the derived window.
    Click(button);
  });
}

void AllianceListWindow::OnOpenWindow(const WindowParam& param) {
  WindowBase::OnOpenWindow(param);
  recommendList = ReadParam<AllianceListParam>(param)->recommendList;
  search_->setText("");
  ShowRecommended();
}

void AllianceListWindow::ShowRecommended() {
  isShowRecommend = true;
  showCorpsList = &recommendList;
  ShowCorpsList(recommendList.empty());
}

// Without a name the recommended ones come back.
void AllianceListWindow::SearchCorps() {
  const std::string name = search_->getText();
  if (name.empty()) {
    // If the recommended ones are already on display, an empty search changes nothing.
    if (!isShowRecommend) ShowRecommended();
    return;
  }
  const std::function<void(std::vector<Ref<AllianceRecord>>)> show =
      WhileOpen([this](std::vector<Ref<AllianceRecord>> found) {
        // The flag is cleared even if nothing was found, although the previous list then stays. An
        // empty search afterwards therefore shows the recommended ones afresh and tells the
        // derived window that the list isn't empty, provided there are any.
        isShowRecommend = false;
        const bool isEmpty = found.empty();
        if (!isEmpty) {
          searchCorpsList = std::move(found);
          showCorpsList = &searchCorpsList;
        }
        ShowCorpsList(isEmpty);
      });
  SendRequest(CorpsSearchRequest{name}, [show](CorpsListReply& reply) { show(std::move(reply.alliance)); });
}

Ref<Node> AllianceListWindow::PartOf(const Ref<Node>& row, const char* path) {
  // Looks under the row's parent first. Find may give nothing, and only then is the part taken
  // from the row itself.
  const Ref<Node> beside = row->getParent()->Find(path);
  return beside ? beside : row->At(path);
}

void AllianceListWindow::ShowAlliance(const Ref<Node>& row, const Ref<AllianceRecord>& alliance) {
  row->playLoop("Push");
  UpdateCorpsFlag(PartOf(row, "badge"), alliance);
  PartOf(row, "name_label")->setString(alliance->name);
  PartOf(row, "number_label")->setString(ToText(alliance->curNum) + "/" + ToText(alliance->maxNum));
}

void AllianceListWindow::ShowLanguage(const Ref<Node>& row, const Ref<AllianceRecord>& alliance) {
  const std::string language = GetCorpsLanguageName(alliance->languageCode);
  // The entry for all languages stands alone, while a particular language gets the "language"
  // prefix.
  const bool isAll = alliance->languageCode == gCorpsData.allLanguage;
  PartOf(row, "language_label")->setString(isAll ? language : tr("loc_corps_language") + language);
}
