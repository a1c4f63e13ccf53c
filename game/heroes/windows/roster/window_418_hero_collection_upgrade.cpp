/*
 * Shows one book in a modal: its card, the bonus it gives now and with the next star, and a button
 * to claim that star. OnOpenWindow keeps the book's config row, and Show draws all parts from that
 * row and the current book record. GetPhase ties them together: it decides the title, tip and
 * button as well as what ClaimBook is asked to do. After a claim, Show runs again as the
 * follow-up, so the window moves on to the next star without being reopened.
 */
#include "game/heroes/windows/roster/window_418_hero_collection_upgrade.h"

#include <algorithm>
#include <cmath>

#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/heroes/windows/roster/book_claims.h"
#include "game/icons/hero_icons.h"
#include "game/player/config_models.h"
#include "host/config_table.h"

namespace {

// Serves both as the top star for GetBookPhase and as the cap on the next star in ShowBonus.
constexpr int kHighestStar = 15;

class WindowHeroCollectionUpgrade : public WindowBase {
 public:
  void InitUI() override {
    InitModal("popup_activation_upgrade_illustrated_handbook.ani", Size{366, 248});
    root->At("attribute_anim1/name_label")->setString(tr("loc_collection_all_hero_hp_addition"));
    root->At("attribute_anim2/name_label")->setString(tr("loc_collection_all_hero_dps_addition"));
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      // row_ is null when the window was opened without a row. The private methods use it
      // unchecked, so it is tested here and in OnOpenWindow before they are reached.
      if (button->buttonType() == "queren" && row_) {
        ClaimBook(GetModelId(), GetPhase(), WhileOpen([this] { Show(); }));
      }
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    row_ = ReadParam<HeroCollectionUpgradeParam>(param)->collectionConfig;
    root->playAnimation("Push");
    if (row_) Show();
  }

 private:
  std::int64_t GetModelId() const { return row_->intValue("hero_id"); }
  Ref<HeroBookRecord> GetBook() const { return GetOneCollectionDataByModelId(GetModelId()); }

  // Awakening isn't handled here.
  BookPhase GetPhase() const {
    // The three awakening phases are turned into Full, so a book that could be awakened shows the
    // maximum level here and ClaimBook receives Full for it.
    const BookPhase phase = GetBookPhase(GetBook(), *GetHeroCfgById(GetModelId()), kHighestStar);
    const bool isFull = phase == BookPhase::Asleep || phase == BookPhase::Awaken || phase == BookPhase::Awakened;
    return isFull ? BookPhase::Full : phase;
  }

  void Show() {
    ShowCard();
    ShowBonus();
    ShowStep();
  }

  void ShowCard() {
    const auto book = GetBook();
    // A record can exist with no stars yet, and back() on an empty vector is undefined. Such a
    // book shows the star from its config row.
    const bool hasStars = book && !book->states.empty();
    const int star = hasStars ? book->states.back().star : row_->int32Value("star");
    ShowPlainCard(root->At("card_anim"), {.heroModelId = GetModelId(), .star = star, .skinName = "handbook"});
  }

  // ---- What this book gives all heroes, now and with its next star ----

  void ShowBonus() {
    const int begin = row_->int32Value("star");
    const auto book = GetBook();
    const bool isFull = GetPhase() == BookPhase::Full;
    int current = 0, next = begin;
    if (book && !book->states.empty()) {
      // The first ready star counts as the next one, and the star before it as reached: with 4 and
      // 5 ready, current is 3 and next is 4. This relies on the states being in ascending order.
      const auto step = std::ranges::find(book->states, HeroBookStar::kReady, &HeroBookStar::state);
      const bool isReady = step != book->states.end();
      current = isReady ? step->star - 1 : book->states.back().star;
      // With nothing ready, a last star of 5 gives 6 as next, and 15 stays 15. The outer max keeps
      // next from falling below current.
      next = isReady ? step->star : std::max(current, std::min(current + 1, kHighestStar));
    }
    // Below the book's first star there is no bonus to look up: with begin 3 and star 3 ready,
    // current is 2 and the default attributes are used. A full book compares now with itself, so
    // nothing turns green.
    const CollectionAttr now = current < begin ? CollectionAttr() : GetCollectionAttrByStar(current);
    const CollectionAttr then = isFull ? now : GetCollectionAttrByStar(next);
    ShowLine("attribute_anim1", now.hp, then.hp);
    ShowLine("attribute_anim2", now.atk, then.atk);
  }

  void ShowLine(const char* path, double now, double then) {
    constexpr std::uint32_t kWhite = 0xffffffff, kGreen = 0x83f735ff;
    const Ref<Node> line = root->At(path), next = line->At("number_label2");
    line->At("number_label1")->setString(FormatProbability(now * 100));
    next->setString(FormatProbability(then * 100));
    // The values are fractions held as doubles, so they are compared with a tolerance; only a real
    // change is shown in green.
    next->setTextColor(std::abs(then - now) > 0.000001 ? kGreen : kWhite);
  }

  // ---- The button ----

  void ShowStep() {
    const std::string name = Local::GetCommanderName(GetModelId());
    // These starting values suit a book that is being levelled, and the cases replace only what
    // differs. The button stays grey unless the phase is Activate or Raise.
    std::string title = "loc_collection_levelup_title", tip, skin = "grey_kc1", label = "loc_collection_levelup";
    switch (GetPhase()) {
      case BookPhase::Missing:
        title = "loc_collection_activate_title";
        tip = tr("loc_collection_activate_tips", {name});
        label = "loc_collection_activate";
        break;
      case BookPhase::Activate:
        title = "loc_collection_activate_title";
        skin = "blue_kc1";
        label = "loc_collection_activate";
        break;
      case BookPhase::Raise: skin = "blue_kc1"; break;
      case BookPhase::Waiting: {
        const auto& states = GetBook()->states;
        // Names the star after the last one in the record: 5 after 4, or 1 when there is none.
        // Waiting must therefore mean that the book has a record, as it is used unchecked.
        tip = tr("loc_collection_levelup_tips", {name, (states.empty() ? 0 : states.back().star) + 1});
        break;
      }
      default: label = "loc_collection_level_max";
    }
    root->At("title/title_label")->setString(tr(title));
    // Set even when empty, so that a tip from before a claim doesn't stay on screen.
    root->At("tips_label")->setString(tip);
    const Ref<Node> button = ButtonAt(root, "queren");
    SetButtonLook(button, skin);
    SetButtonText(button, tr(label));
  }

  Ref<ConfigRow> row_;
};

const RegisterWindow<WindowHeroCollectionUpgrade> kCollectionUpgrade(HeroCollectionUpgradeParam::kWindow);

}  // namespace
