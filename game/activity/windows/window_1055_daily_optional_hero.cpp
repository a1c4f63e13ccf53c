/*
 * Flattens the unlocked and the locked offers into one list of lines: a heading for each group,
 * then its heroes in slices. Show cuts the lines from the offers that the base class holds. A
 * click on a card changes the chosen hero and redraws the list, and the confirm button hands over
 * to the base class. Locked heroes are displayed, but clicks on them change nothing.
 */
#include "game/activity/windows/window_1055_daily_optional_hero.h"

#include <algorithm>

#include "game/activity/windows/daily_hero_window.h"
#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/icons/hero_icons.h"
#include "game/player/data_player.h"
#include "host/config_table.h"
#include "host/platform.h"

namespace {

// Also the number of "xuanze" buttons that ShowLine expects in the row layout.
constexpr int kInLine = 7;

// A heading, or heroes side by side.
struct Line {
  std::string heading;
  // Empty marks a heading: the list picks its layout by this, and ShowLine its way of drawing. A
  // line of heroes must therefore hold at least one offer.
  ConfigRows offers;
  bool isLocked = false;
  const char* board = "bottom";
};

class WindowDailyOptionalHero : public DailyHeroWindow {
 public:
  void InitUI() override {
    InitModal("popup_optional_hero_select.ani");
    root->At("title/title_label")->setString(tr("loc_choose_title"));
    root->At("number_label")->setString("");
    SetButtonText(ButtonAt(root, "queren"), tr("loc_playername_confirm"));
    // The kind is an index into both files and heights: 0 is the heading, 22 high, and 1 the
    // cards, 66 high. The two lists must stay in step.
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(lines_); },
         .files = {"popup_optional_hero_select_res_word.ani", "popup_optional_hero_select_card_line.ani"},
         .heights = {22, 66},
         .kind = [this](int index) { return lines_[index].offers.empty() ? 0 : 1; },
         .show = [this](int index, const Ref<Node>& row) { ShowLine(lines_[index], row); },
         .click =
             [this](int index, const Ref<Node>& button) {
               if (button->buttonType() == "xuanze") Choose(lines_[index], GetButtonNumber(*button));
             }});
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      if (button->buttonType() == "queren") Confirm();
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    SoundManager.PlayEffect(ENUM_SOUND_INDEX::MUSIC_CARD_BUY);
    DailyHeroWindow::OnOpenWindow(param);
  }

 private:
  // The lines hold their own slices of offers_, so a change in the offers appears only after this
  // has run again.
  void Show() override {
    lines_.clear();
    AddLines("loc_daily_discount_open_hero", offers_.unlocked, false);
    AddLines("loc_daily_discount_soon_hero", offers_.locked, true);
    list_->refresh();
  }

  // The heading is added even if the group is empty. With 16 offers the slices are 0 to 6, 7 to 13
  // and 14 to 15, with the boards "top", "middle" and "bottom"; with 3 offers there is one
  // "bottom" line.
  void AddLines(const char* heading, const ConfigRows& offers, bool isLocked) {
    lines_.push_back({.heading = tr(heading)});
    const int count = Count(offers);
    for (int first = 0; first < count; first += kInLine) {
      const int end = std::min(first + kInLine, count);
      const bool isFull = end - first == kInLine;
      lines_.push_back(
          {.offers = ConfigRows(offers.begin() + first, offers.begin() + end),
           .isLocked = isLocked,
           .board = !isFull       ? "bottom"
                    : first == 0  ? "top"
                    : end < count ? "middle"
                                  : "bottom"});
    }
  }

  void ShowLine(const Line& line, const Ref<Node>& row) {
    if (line.offers.empty()) return row->At("name_label")->setString(line.heading);
    row->setSkin(line.board);
    // Buttons are numbered from 1, offers from 0. All places are visited so that a short line
    // hides the rest: two offers leave places 3 to 7 hidden.
    for (int place = 1; place <= kInLine; ++place) {
      const bool isUsed = place <= Count(line.offers);
      ShowButton(ButtonAt(row, "xuanze", place), isUsed);
      if (isUsed) ShowCard(*line.offers[place - 1], line.isLocked, FaceAt(row, "xuanze", place));
    }
  }

  void ShowCard(const ConfigRow& offer, bool isLocked, const Ref<Node>& card) {
    const std::int64_t heroId = offer.intValue("hero_id");
    // The mark of the choice takes precedence over the locked look.
    ShowHeroHeadIcon(
        card, {.heroModelId = heroId,
               .star = GetInitStar(heroId),
               .level = 1,
               .skinName = IsChosen(offer) ? "ordinary_select"
                           : isLocked      ? "card_unlocked"
                                           : "ordinary"});
    // Counts the days from the zone's present day: an unlock_day of 10 on day 7 gives 3.
    card->At("lock_label")
        ->setString(tr("loc_wait_to_unlock",
                       {offer.intValue("unlock_day") - gPlayerData.zoneDay, Local::GetCommanderName(heroId)}));
  }

  void Choose(const Line& line, int place) {
    // The number comes from the clicked button, so it is checked before it becomes an index. A
    // heading has no offers and fails for any place.
    if (line.isLocked || place < 1 || place > Count(line.offers)) return;
    heroModelId_ = line.offers[place - 1]->intValue("hero_id");
    // Redrawing moves the mark, since ShowCard picks the skin of a card anew.
    list_->refresh();
  }

  std::vector<Line> lines_;
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowDailyOptionalHero> kDailyOptionalHero(kDailyHeroWindow);

}  // namespace
