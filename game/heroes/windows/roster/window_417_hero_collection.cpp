// Window 417 shows the hero books as a strip of cards. Their stars are claimed here.
#include <algorithm>
#include <optional>
#include <vector>

#include "game/common/controls/list.h"
#include "game/common/controls/tabs.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/hero_stats.h"
#include "game/heroes/windows/detail/window_411_hero_detail.h"
#include "game/heroes/windows/roster/book_claims.h"
#include "game/hud/windows/window_204_resources_bar.h"
#include "game/icons/hero_icons.h"
#include "game/icons/hero_parts.h"
#include "game/player/config_models.h"
#include "host/config_table.h"

namespace {

// The window behind the yulan button; it is opened by number, without a parameter.
constexpr int kOverview = 419;
// kCardWidth is both the height entry of the list, which scrolls sideways, and the tolerance in
// NotePosition. kHalfCard is one less than its half, so a card is measured as 124 wide and has a
// little slack at the strip's edges.
constexpr double kCardWidth = 126, kHalfCard = 62;

struct ClaimButton {
  const char *skin, *label;
};

// Phases without a case of their own get the grey level-up button. The skin "max" also decides in
// ShowBook which label node receives the text.
ClaimButton GetClaimButton(BookPhase phase) {
  switch (phase) {
    case BookPhase::Missing: return {"grey", "loc_handbook_have_not"};
    case BookPhase::Asleep: return {"grey", "loc_hero_waken"};
    case BookPhase::Awaken: return {"blue", "loc_hero_waken"};
    case BookPhase::Awakened: return {"max", "loc_hero_awakened"};
    case BookPhase::Full: return {"max", "loc_collection_level_max"};
    case BookPhase::Activate: return {"blue", "loc_collection_activate"};
    case BookPhase::Raise: return {"blue", "loc_collection_levelup"};
    default: return {"grey", "loc_collection_levelup"};
  }
}

// ShowTab filters the books into books_, and everything else addresses a book by its place there.
// The list, ShowBook and OpenDetail count from 0, while the arrows and IsRed count positions from
// 1, so each crossing needs a shift by one.
class WindowHeroCollection : public WindowBase {
 public:
  void InitUI() override {
    InitScreen("ui_illustrated_handbook_commander.ani");
    SetButtonText(ButtonAt(root, "fanhui"), tr("loc_hero_collection"));
    SetButtonText(ButtonAt(root, "yulan"), tr("loc_collection_addition_overview"));
    root->At("info_label")->setString(tr("loc_collection_activate_info"));
    strip_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(books_); },
         .file = "hero_card_show_item_line_illustrated_handbook.ani",
         .heights = {kCardWidth},
         .show = [this](int index, const Ref<Node>& row) { ShowBook(index, row); },
         .click =
             [this](int index, const Ref<Node>& button) {
               if (button->buttonType() == "hero") OpenDetail(index);
               if (button->buttonType() == "queren") {
                 // No follow-up is passed here. The strip is redrawn when the upgrade event
                 // reaches OnDoEvent.
                 ClaimBook(GetModelId(index), GetPhase(index));
               }
             },
         .direction = GUI_SCROLL_DIRECTION::SCROLL_DIRECTION_RIGHT});
    strip_->callbackSliderUpdatePosition = [this](const auto&, int index, const Ref<Node>& card, double) {
      NotePosition(index + 1, *card);
    };
    root->OnClick([this](const Ref<Node>& button) { OnButton(button); });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    // Each opening starts on the tab with all books, whichever tab was shown last.
    ShowTab(1);
    root->playAnimation("Push");
  }

  bool OnDoEvent(const Event& event) override {
    switch (event.GetEvent()) {
      case EVENT_TYPE::e_event_type_hero_collection_upgrade_success:
        // books_ stays as it is, since a claim changes only a book's state, and ShowBook reads
        // that anew for each card.
        strip_->refresh();
        ShowOverviewRedPoint();
        break;
      case EVENT_TYPE::e_event_type_hero_redpoint_upgrade:
        // The redraw waits for the request's callback. That callback holds this, so it is wrapped
        // in WhileOpen.
        RequestHeroCollection(WhileOpen([this] { strip_->refresh(); }));
        break;
      default: break;
    }
    return true;
  }

  void GoBack() override {
    WindowBase::GoBack();
    PostEvent(EVENT_TYPE::e_event_type_return_hero_list_ui);
  }

 private:
  void OnButton(const Ref<Node>& button) {
    const std::string& type = button->buttonType();
    if (type == "fanhui") GoBack();
    if (type == "shang") ShowPrevious();
    if (type == "xia") ShowNext();
    if (type == "tga") {
      const int tab = GetButtonNumber(*button);
      // A tap on the current tab only redraws the tab buttons; the filter and the scroll position
      // are left alone.
      tab == curPageIdx_ ? ShowTabButtons() : ShowTab(tab);
    }
    if (type == "yulan") {
      OpenWindow(kOverview);
      // The flag is shared through gHeroData, so opening the overview also keeps the mark off when
      // ShowTab asks again, until something sets the flag anew.
      gHeroData.isShowCollectionTotalRedPoint = false;
      ShowOverviewRedPoint();
    }
  }

  // ---- Tabs ----

  void ShowTab(int tab) {
    curPageIdx_ = tab;
    // The noted positions belong to the previous books_. They are dropped before the refresh, as
    // in a shorter tab they could lie past the end, where books_.at throws. Until NotePosition has
    // set them again, the arrows do nothing.
    minShowIdx_.reset();
    maxShowIdx_.reset();
    ShowTabButtons();
    ShowOverviewRedPoint();
    books_ = GetShownBooks();
    // Tab 1 keeps every book. The others keep the heroes whose type is one less than the tab: type
    // 1 appears on tab 2, type 3 on tab 4.
    std::erase_if(books_, [tab](const auto& row) {
      return tab != 1 && GetHeroCfgById(row->intValue("hero_id"))->intValue("type") + 1 != tab;
    });
    strip_->refresh(true);
  }

  void ShowTabButtons() {
    // The order of the labels has to match the filter in ShowTab, as a label's place is its tab
    // number.
    ShowTabs(root, "tga",
             {tr("loc_hero_order_all"), tr("loc_hero_type_atk"), tr("loc_hero_type_def"), tr("loc_hero_type_ass")},
             curPageIdx_);
  }

  void ShowOverviewRedPoint() {
    GetButtonMark(ButtonAt(root, "yulan"))->setVisible(gHeroData.isShowCollectionTotalRedPoint);
  }

  // ---- Cards ----

  std::int64_t GetModelId(int index) const { return books_.at(index)->intValue("hero_id"); }
  // Worked out afresh at each call and never stored, so a refresh is enough to show a changed
  // record.
  BookPhase GetPhase(int index) const {
    const std::int64_t modelId = GetModelId(index);
    return GetBookPhase(GetOneCollectionDataByModelId(modelId), *GetHeroCfgById(modelId), GetHeroMaxStar());
  }
  // Positions in the strip, from 1.
  bool IsRed(int position) const { return IsBookClaimable(GetPhase(position - 1)); }

  void ShowBook(int index, const Ref<Node>& row) {
    const std::int64_t modelId = GetModelId(index);
    const auto model = GetHeroCfgById(modelId);
    const auto book = GetOneCollectionDataByModelId(modelId);
    const int first = model->int32Value("init_star"), claimed = GetActivatedStar(book);
    // With no star claimed, the card shows the hero's initial star: init_star 3 and claimed 0 give
    // 3, claimed 4 gives 4.
    const int star = claimed > 0 ? claimed : first, upStar = model->int32Value("up_star");
    row->setSkin("illustrated");
    const Ref<Node> card = GetButtonFace(ButtonAt(row, "hero"));
    ShowHeroPortraitCard(card, modelId, star, book ? "ordinary" : "unlocked");
    // A hero with a non-zero up_star gets the skin star5; otherwise the initial star picks it, so
    // init_star 3 gives star3.
    card->At("star_anim")->setSkin("star" + ToText(upStar != 0 ? 5 : first));

    const BookPhase phase = GetPhase(index);
    const ClaimButton claim = GetClaimButton(phase);
    const Ref<Node> button = ButtonAt(row, "queren");
    // Compared as string_view, because comparing the two pointers would not compare the text. The
    // "max" look has a label node of its own, which is filled instead of the usual one.
    const bool isMax = std::string_view(claim.skin) == "max";
    SetButtonLook(button, claim.skin);
    (isMax ? GetButtonFace(button)->At("max_label") : GetButtonLabel(button))->setString(tr(claim.label));
    GetButtonMark(button)->setVisible(IsBookClaimable(phase));
  }

  void OpenDetail(int index) {
    // The detail window gets all books of the current tab in strip order, and heroIdx is the
    // tapped one's position from 1: index 4 is passed as 5.
    HeroDetailParam detail{.modelId = GetModelId(index), .heroIdx = index + 1, .sourceType = "CollectionList"};
    for (int i = 0; i < Count(books_); ++i) detail.heroDataList.push_back({.modelId = GetModelId(i)});
    OpenWindow(detail);
    OpenWindow(ResourceBarParam{.isForceNotFlipX = true, .frontWindowId = HeroDetailParam::kWindow});
  }

  // ---- Arrows: what lies beyond the cards in view ----

  void NotePosition(int position, const Node& card) {
    const Rect strip = strip_->GetWorldBoundingBox(), box = card.GetWorldBoundingBox();
    const double middle = box.x + box.width / 2, left = middle - kHalfCard, right = middle + kHalfCard;
    const double begin = strip.x, end = strip.x + strip.width;
    // The range is half open and as wide as a card, so of cards 126 apart only one can match. With
    // a strip from 0 to 600, a left edge at 10 makes a card the first in view and a right edge at
    // 590 the last; a card cut off at -5 is not the first.
    if (left >= begin && left < begin + kCardWidth) minShowIdx_ = position;
    if (right > end - kCardWidth && right <= end) maxShowIdx_ = position;
    // With cards 5 to 8 of 12 in view, the left arrow stands for 1 to 4 and the right one for 9 to
    // 12.
    if (minShowIdx_) ShowArrow("shang", 1, *minShowIdx_ - 1);
    if (maxShowIdx_) ShowArrow("xia", *maxShowIdx_ + 1, Count(books_));
  }

  // from, to: the positions of the cards that the arrow leads to.
  void ShowArrow(const char* type, int from, int to) {
    const Ref<Node> arrow = ButtonAt(root, type);
    // An empty range, such as 1 to 0 at the start of the strip, hides the arrow and skips the loop
    // below.
    ShowButton(arrow, from <= to);
    bool isRed = false;
    for (int position = from; position <= to && !isRed; ++position) isRed = IsRed(position);
    GetButtonMark(arrow)->setVisible(isRed);
  }

  // Goes to the nearest claimable card before the first in view. With 6 first and 3 claimable, it
  // jumps to row 1, which is position 2, so card 3 comes second. If none is claimable the target
  // is 6 itself, and the strip moves back by one card.
  void ShowPrevious() {
    if (!minShowIdx_) return;
    int target = *minShowIdx_ - 1;
    while (target >= 1 && !IsRed(target)) --target;
    if (target < 1) target = *minShowIdx_;
    // Targets 1 and 2 both lead to row 0, as there is nothing before it.
    strip_->jumpToRow(std::max(target - 2, 0));
  }

  // Scrolls to the next card with a star to claim, from the last but one in view on; if there is none, to that last but
  // one. The target becomes the second card in view.
  void ShowNext() {
    if (!maxShowIdx_) return;
    // With card 8 last in view the search starts at 7; the lower bound of 1 matters when card 1 is
    // the last in view.
    const int from = std::max(*maxShowIdx_ - 1, 1);
    int target = from;
    while (target <= Count(books_) && !IsRed(target)) ++target;
    if (target > Count(books_)) target = from;
    // A target of 1 would ask for row -1, so the strip stays where it is.
    if (target >= 2) strip_->jumpToRow(target - 2);
  }

  int curPageIdx_ = 1;
  std::vector<Ref<ConfigRow>> books_;           // of ct_hero_collection
  std::optional<int> minShowIdx_, maxShowIdx_;  // the first and the last card in view; none while it is empty
  Ref<GUIScrollSlider> strip_;
};

const RegisterWindow<WindowHeroCollection> kHeroCollection(417);

}  // namespace
