// Window 431 lists the heroes of the collection with the stars that their books have.
#include <algorithm>
#include <vector>

#include "game/common/controls/list.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/heroes/hero_books.h"
#include "game/icons/hero_icons.h"
#include "host/config_table.h"

namespace {

// Each opening fetches the shown rows of the collection and works out the totals. The list then
// draws each row by looking up the player's book for that row's hero, so nothing about the books
// themselves is stored in the window.
class WindowHeroCollectionStar : public WindowBase {
 public:
  void InitUI() override {
    InitModal("popup_add_attribute_show_illustrated_handbook.ani", Size{288, 200});
    root->At("title/title_label")->setString(tr("loc_hero_info"));
    root->At("hero_label")->setString(tr("loc_commander"));
    root->At("star_label")->setString(tr("loc_collection_addition_star"));
    root->At("awake_label")->setString(tr("loc_hero_waken"));
    root->OnClick(GoBackOn("guanbi"));
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(books_); },
         .file = "popup_add_attribute_show_res_illustrated_handbook.ani",
         .heights = {32},
         .show = [this](int index, const Ref<Node>& row) { ShowBook(*books_[index], row); }});
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    books_ = GetShownBooks();
    // Awakened heroes are counted over the shown rows alone, while the star total comes ready-made
    // from the collection's own count.
    const auto awakened = std::ranges::count_if(books_, [](const auto& row) { return IsAwakened(*row); });
    root->At("total_star_label")->setString(tr("loc_collection_addition_star_total", {GetCurHeroCollectionStarNum()}));
    root->At("total_awake_label")->setString(tr("loc_collection_awaken_hero_total", {awakened}));
    // The refresh comes after books_ is replaced, since the rows are drawn by index into it.
    list_->refresh(true);
  }

 private:
  // The result is empty for a hero without a book, and callers have to allow for that.
  static Ref<HeroBookRecord> GetBook(const ConfigRow& row) {
    return GetOneCollectionDataByModelId(row.intValue("hero_id"));
  }
  static bool IsAwakened(const ConfigRow& row) {
    const auto book = GetBook(row);
    // A hero without a book counts as not awakened, both in the total and in his row.
    return book && book->awakenState == HeroBookRecord::kAwakened;
  }

  void ShowBook(const ConfigRow& row, const Ref<Node>& node) {
    const std::int64_t modelId = row.intValue("hero_id");
    const int star = GetActivatedStar(GetBook(row)), first = row.int32Value("star");
    const Ref<Node> head = node->At("hero_anim");
    // With no activated star the head shows the star from the config, while the label below still
    // gives the real number: 0 activated and 3 configured draws a head with 3 stars beside the
    // text "0".
    ShowHeroHeadIcon(head, {.heroModelId = modelId, .star = star > 0 ? star : first, .level = 1});
    // The level 1 given to the head is no real level of the hero, so its number is cleared. This
    // has to follow the drawing of the head.
    head->At("number_label")->setString("");
    node->At("name_label")->setString(Local::GetCommanderName(modelId));
    node->At("star_label")->setString(ToText(star));
    node->At("awake_label")->setString(tr(IsAwakened(row) ? "loc_hero_awakened" : "loc_collection_awaken_tips_2"));
  }

  std::vector<Ref<ConfigRow>> books_;  // of ct_hero_collection
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowHeroCollectionStar> kCollectionStar(431);

}  // namespace
