/*
 * Shows a rule book whose tabs are the rows of a config table and whose pages hold either one
 * scrolling text or a series of pictures and building lists. Picking a tab runs ShowPage, which
 * splits the row into sub-pages, and ShowSubPage draws the current one; the arrows move the index
 * and draw again. InitUI builds the tab list before the rows are loaded, so its callbacks read the
 * members anew at each refresh. The picture and the building list are made at first use, then
 * shown and hidden in turn.
 */
#include "game/panels/rule_book.h"

#include "game/common/controls/list.h"
#include "game/common/controls/scroll_text.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/stringutils.h"
#include "game/common/texture_pool.h"
#include "host/config_table.h"

namespace {

// Values of the table's "type" column, where a page with several sub-pages joins them with a bar,
// as in "2|3".
constexpr const char *kText = "1", *kPicture = "2", *kBuildings = "3";

// A column with too few parts gives an empty string for the rest, so "a|b" yields "" for part 2.
std::string GetPart(const std::string& text, std::size_t part) {
  const auto parts = split(text, "|");
  return part < parts.size() ? parts[part] : "";
}

}  // namespace

void RuleBook::InitUI() {
  InitPopup(param_.file + ".ani", Size{460, 326});
  root->At("title/title_label")->setString(tr(param_.title));
  tabs_ = CreateList(
      root->At("slider_tag"),
      {.count = [this] { return Count(pages_); },
       .file = "tag_btn_" + param_.file + ".ani",
       .heights = {105},
       .show =
           [this](int index, const Ref<Node>& tab) {
             const auto page = static_cast<std::size_t>(index);
             tab->setSkin(page == page_ ? "select" : "ordinary");
             SetButtonText(tab, tr(pages_[page]->strValue("label_key")));
           },
       .click =
           [this](int index, const Ref<Node>& button) {
             const auto page = static_cast<std::size_t>(index);
             if (button->buttonType() != "yeqian" || page == page_) return;
             // Set before the calls below, as both read it: ShowPage to find the row, the tabs to
             // pick their skin.
             page_ = page;
             ShowPage();
             tabs_->refresh();
           },
       .direction = GUI_SCROLL_DIRECTION::SCROLL_DIRECTION_RIGHT});
  root->OnClick([this](const Ref<Node>& button) {
    if (button->buttonType() == "guanbi") return GoBack();
    const std::size_t count = kinds_.size();
    // A page of text ends here too, because ShowPage empties kinds_ for it.
    if (count < 2) return;
    // Adding count first keeps the unsigned index from wrapping below zero: from 0 of 3 it goes to
    // (0 + 3 - 1) % 3 = 2.
    if (button->buttonType() == "shang") subPage_ = (subPage_ + count - 1) % count;
    if (button->buttonType() == "xia") subPage_ = (subPage_ + 1) % count;
    ShowSubPage();
  });
}

void RuleBook::OnOpenWindow(const WindowParam& param) {
  constexpr std::size_t kPagesThatFit = 4;
  WindowBase::OnOpenWindow(param);
  pages_ = TD.getTable(param_.table).m_rows;
  page_ = 0;
  // Four tabs of 105 take 420 of the window's 460.
  tabs_->setScrollEnabled(pages_.size() > kPagesThatFit);
  tabs_->refresh(true);
  ShowPage();
  root->playAnimation("Push");
}

void RuleBook::Pose(const Ref<Node>& part, const std::string& animation) const {
  param_.isStill ? part->playAnimation(animation, 0, true) : part->playLoop(animation);
}

void RuleBook::ShowPage() {
  constexpr double kDotDistance = 20;
  for (const Ref<Node>& dot : dots_) dot->removeFromParent();
  dots_.clear();
  kinds_.clear();
  subPage_ = 0;
  // With an empty table kinds_ stays empty, and ShowSubPage returns before it touches pages_.
  if (page_ < pages_.size()) kinds_ = split(pages_[page_]->strValue("type"), "|");
  const bool isText = kinds_ == std::vector<std::string>{kText};
  const bool hasArrows = !isText && kinds_.size() > 1;
  for (const char* arrow : {"shang", "xia"}) ShowButton(ButtonAt(root, arrow), hasArrows);
  root->setSkin(isText ? "word" : "pic");
  if (isText) {
    if (picture_) picture_->setVisible(false);
    if (buildings_) buildings_->setVisible(false);
    text_ = ShowScrollText(
        root->At("word_area"), param_.file + "_res.ani", "desc_label", tr(pages_[page_]->strValue("content")));
    Pose(text_->getChildren().front(), "word");
    kinds_.clear();
    return;
  }
  if (text_) text_->setVisible(false);
  for (std::size_t i = 0; hasArrows && i < kinds_.size(); ++i) {
    const Ref<Node> dot = Node::createNodeFromFile(param_.file + "_pic_dot.ani");
    // Centres the dots around 0: three stand at -20, 0 and 20, two at -10 and 10.
    dot->setPosition((static_cast<double>(i) - static_cast<double>(kinds_.size() - 1) / 2) * kDotDistance, 0);
    root->At("dots")->addChild(dot);
    dots_.push_back(dot);
  }
  ShowSubPage();
}

void RuleBook::ShowSubPage() {
  if (subPage_ >= kinds_.size()) return;
  // One index picks the kind, the text and the picture, so the columns must list their parts in
  // the same order.
  const std::string text = tr(GetPart(pages_[page_]->strValue("content"), subPage_));
  if (kinds_[subPage_] == kPicture) ShowPicture(GetPart(pages_[page_]->strValue("pic"), subPage_), text);
  if (kinds_[subPage_] == kBuildings) ShowBuildings(text);
  for (std::size_t i = 0; i < dots_.size(); ++i) dots_[i]->setSkin(i == subPage_ ? "select" : "ordinary");
}

void RuleBook::ShowPicture(const std::string& picture, const std::string& text) {
  if (!picture_) {
    const Ref<Node> area = root->At("pic_area");
    picture_ = Node::createNodeFromFile(param_.file + "_res.ani");
    picture_->setPosition(area->getContentSize().width / 2, area->getContentSize().height / 2);
    area->addChild(picture_);
    Pose(picture_, "pic");
  }
  picture_->setVisible(true);
  if (buildings_) buildings_->setVisible(false);
  CommanderTexPool.LoadTextureFromFrame(picture);
  picture_->At("pic")->changeTextureName(picture);
  ShowScrollText(picture_->At("slider"), param_.file + "_pic_word.ani", "desc_label", text);
}

void RuleBook::ShowBuildings(const std::string& text) {
  constexpr double kHeaderHeight = 26;
  if (picture_) picture_->setVisible(false);
  // Kept in a member because the list outlives this call and its header row reads the text at each
  // refresh; a captured copy would stay at the first one.
  buildingsText_ = text;
  if (!buildings_) {
    buildings_ = CreateList(
        root->At("pic_area"),
        {.count = [this] { return Count(param_.buildings) + 1; },
         .files = {param_.buildingFile, param_.buildingFile},
         .heights = {kHeaderHeight, param_.buildingHeight},
         .kind = [](int index) { return index == 0 ? 0 : 1; },
         .show =
             [this](int index, const Ref<Node>& row) {
               Pose(row, index == 0 ? "word" : "build");
               if (index == 0) return row->At("desc_label")->setString(buildingsText_);
               // Row 0 is the header, so row 1 shows buildings[0].
               const auto& [building, key] = param_.buildings[index - 1];
               const Ref<Node> icon = row->At("build_anim");
               param_.showBuilding ? param_.showBuilding(icon, building) : icon->setSkin(building);
               row->At("desc_label")->setString(tr(key));
             }});
  }
  buildings_->setVisible(true);
  buildings_->refresh(true);
}
