// The looks of a hero's model. They belong to the player: each is activated and raised with its own shards, and adds to
// all heroes of the model; the shown one wears one of them.
#include <algorithm>
#include <array>

#include "game/common/controls/list.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/texture_pool.h"
#include "game/common/utils.h"
#include "game/guide/jump_func.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/hero_camp.h"
#include "game/heroes/hero_skins.h"
#include "game/heroes/hero_weapon.h"
#include "game/heroes/windows/detail/hero_detail.h"
#include "game/items/items.h"
#include "game/items/price.h"
#include "host/config_table.h"

namespace {

// This red differs from the one in shard_price.cpp, so sharing one constant would change a colour
// on screen.
constexpr char kEnough[] = "{C=#83f735}", kShort[] = "{C=#ff6d5a}";

// Qualities count from 1: 1 gives "initial" and 3 gives "blue". Values outside the table are
// pulled to its ends, so 0 also gives "initial" and 9 gives "gold".
std::string GetQualityLook(const ConfigRow& skin) {
  constexpr std::array kLooks{"initial", "green", "blue", "purple", "orange", "red", "gold"};
  return kLooks[std::clamp<std::int64_t>(skin.intValue("quality"), 1, Count(kLooks)) - 1];
}

// The choice itself is window.skinSelectId; skin_ is a copy of that look's entry, taken at each
// redraw of the right panel. The drawing helpers and both buttons work on skin_, so whoever
// changes the choice has to redraw the window, or the buttons would act on the look chosen before.
class SkinTab : public HeroDetailTab {
 public:
  using HeroDetailTab::HeroDetailTab;

  void UpdateRight(bool) override { UpdateHeroSkin(); }

  void OnClick(const Ref<Node>& button) override {
    if (button->buttonType() == "skin") SkinUpBtn();
    if (button->buttonType() == "jihuo") SkinActivityBtn();
  }

 private:
  void UpdateHeroSkin() {
    const auto& skins = GetHeroSkinCfgsById(window.modelId);
    if (skins.empty()) return;
    // 0 means that nothing is chosen yet; the model's first look is then taken and written back to
    // the window, so that the list marks it too.
    if (window.skinSelectId == 0) window.skinSelectId = skins.front()->intValue("id");
    const auto skin = GetHeroSkinById(window.skinSelectId);
    if (!skin) return;
    // Must come before the calls below, because GetCost, GetShard, ShowAttrs and ShowWearButton
    // read skin_. The early returns above leave the former look in place.
    skin_ = *skin;
    const ConfigRow& cfg = *skin_.cfg;
    const auto& levels = GetSkinLevelCfg(window.skinSelectId);
    const int top = levels.empty() ? 1 : levels.back()->int32Value("level");
    // A skin that isn't owned, or whose hero isn't, is shown at its highest level.
    const int level = window.heroData && skin_.data ? skin_.data->level : top;

    CommanderTexPool.ShowFrame(At("skin_icon"), GetPicture(cfg, "res_ui"));
    At("skin_name_anim")->setSkin(GetQualityLook(cfg));
    At("skin_name_anim/name_label")->setString(tr(cfg.strValue("name")));
    At("skin_lv_label")->setString(tr("loc_hero_level_ui", {level, top}));
    At("skin_attribute_label")->setString(tr("loc_hero_skin_activate_addition"));
    At("skin_list_label")->setString(tr("loc_hero_skin_wear_addition"));
    // A look that isn't owned is shown at its top level, so this button is hidden for it as well;
    // activation belongs to the other button.
    ShowButton(ButtonAt(window.root, "skin"), level < top);
    UpdateSkinList();
    // An empty cost tells ShowProgress that there is no further level.
    ShowProgress(level < top ? GetCost(level + 1) : std::nullopt);
    ShowAttrs(level);
    ShowWearButton();
  }

  // The exclusive weapon changes the default look.
  std::string GetPicture(const ConfigRow& cfg, const char* column) const {
    const std::string& picture = cfg.strValue(column);
    // The model's first look counts as the default one. Calling front() relies on UpdateHeroSkin
    // having returned early for a model without looks.
    const bool isDefault = cfg.intValue("id") == GetHeroSkinCfgsById(window.modelId).front()->intValue("id");
    return isDefault && IsHeroWeapon(window.modelId, window.starNum)
               ? GetHeroWeaponRes(window.heroWeaponLevel, window.modelId, column, picture)
               : picture;
  }

  // The shards needed for a level; empty after the last. A look without levels is activated for free.
  std::optional<std::int64_t> GetCost(int level) const {
    // The row of level n is taken from place n - 1, so the table must list its levels from 1
    // without gaps. With five rows, level 5 reads place 4, while levels 0 and 6 give no cost.
    const auto& levels = GetSkinLevelCfg(skin_.cfg->intValue("id"));
    if (levels.empty() && level == 1) return 0;
    if (level < 1 || level > Count(levels)) return {};
    return levels[level - 1]->intValue("shard_num");
  }
  // A level without a cost can't be paid for, whatever the bag holds; a cost of 0 always can.
  bool CanPay(int level) const {
    const auto cost = GetCost(level);
    return cost && GetItemNum(GetShard()) >= *cost;
  }
  std::int64_t GetShard() const { return skin_.cfg->intValue("shard_id"); }

  static std::string GetCountText(std::int64_t held, std::int64_t cost) {
    return (held >= cost ? kEnough : kShort) + ToText(held) + "/" + ToText(cost);
  }

  // For the next level.
  void ShowProgress(std::optional<std::int64_t> cost) {
    const std::int64_t held = GetItemNum(GetShard());
    // With no further level the bar is full.
    const double share = cost ? GetShare(static_cast<double>(held), static_cast<double>(*cost), 1) : 1;
    ShowBar(At("skin_progress_bar"), share);
    At("skin_progress_label")
        ->setString(cost ? "{T=rich/shard_skin_rich_" + ToText(GetShard()) + ".png}" + GetCountText(held, *cost)
                         : tr("loc_hero_skin_levelup_max"));
    GetButtonMark(ButtonAt(window.root, "skin"))->setVisible(cost && held >= *cost);
  }

  void ShowAttrs(int level) {
    // The next level's values are matched to the current ones by their place in the list, so both
    // lists must have the same order.
    const auto attrs = GetHeroCurSkinAttr(skin_.cfg, level), next = GetHeroCurSkinAttr(skin_.cfg, level + 1);
    const Ref<Node> groups[] = {At("add_anim1"), At("add_anim2")};
    const char* looks[] = {"add2", "add1"};
    for (int i = 0; i < 2; ++i) {
      groups[i]->setSkin(attrs.empty() ? "add0" : looks[i]);
      groups[i]->At("empty_label")->setString(attrs.empty() ? tr("loc_recommend_label3_7") : "");
    }
    // There are three places for attributes, two in the first group and one in the second. All are
    // cleared first, because the nodes are reused and a look with fewer attributes would otherwise
    // keep texts of the one shown before.
    const std::pair<Ref<Node>, const char*> rows[] = {{groups[0], "1"}, {groups[0], "2"}, {groups[1], "1"}};
    for (const auto& [group, number] : rows) {
      for (const char* label : {"name_label", "number_label"}) group->At(std::string(label) + number)->setString("");
    }
    for (int i = 0; i < Count(attrs); ++i) {
      const auto& [group, number] = rows[std::min<int>(i, std::size(rows) - 1)];
      const std::string& value = attrs[i].valueStr;
      group->At(std::string("name_label") + number)->setString(attrs[i].title);
      group->At(std::string("number_label") + number)
          ->setString(i < Count(next)
                          ? "{C=#ffefda}" + value + "{T=rich/arrow_left_yellow_8.png}{C=#83f735}" + next[i].valueStr
                          : value);
    }
  }

  // Wears the look, activates it, or leads to its shards.
  void ShowWearButton() {
    const Ref<Node> button = ButtonAt(window.root, "jihuo"), box = At("shard_anim");
    // The shard box serves activation only, so it is hidden once the look is unlocked, and also
    // for a hero who isn't owned.
    box->setVisible(window.heroData && !skin_.unlock);
    // A hero without a look of his own wears the first one, which may still have to be activated.
    const bool isWorn = skin_.unlock && window.skinSelectId == GetHeroCurSkinId(window.heroData);
    ShowButton(button, window.heroData && !isWorn);
    const std::int64_t held = GetItemNum(GetShard()), cost = GetCost(1).value_or(0);
    // Three cases share this button: an unlocked look can be worn, a locked one with enough shards
    // can be activated, and a locked one without them leads to their source. SkinActivityBtn
    // follows the same order, so change the two together.
    const bool isActivatable = !skin_.unlock && CanPay(1);
    SetButtonLook(button, isActivatable ? "green" : "blue");
    SetButtonText(button, tr(skin_.unlock    ? "loc_guild_transform_button_transform"
                             : isActivatable ? "loc_collection_activate"
                                             : "loc_recommend_source"));
    if (skin_.unlock) return;
    box->At("icon")->changeTextureName("ui_package/shard_skin_pack_" + ToText(GetShard()) + ".png");
    box->At("number_label")->setString(GetCountText(held, cost));
  }

  // ---- The list ----

  void UpdateSkinList() {
    // Filled before the refresh, because the list's callbacks read skinList_ by index. The control
    // is made once; later calls only replace the entries and redraw it.
    skinList_ = GetHeroSkinList(window.modelId);
    if (!skinsSlider_) {
      skinsSlider_ = CreateList(
          At("slider_skin"),
          {.count = [this] { return Count(skinList_); },
           .file = "battlefield_skin_list_state_btn.ani",
           .show = [this](int i, const Ref<Node>& row) { ShowSkin(i, row); },
           .click = [this](int i, const Ref<Node>&) { SelectSkin(i); },
           .direction = GUI_SCROLL_DIRECTION::SCROLL_DIRECTION_RIGHT});
    }
    skinsSlider_->refresh();
  }

  void ShowSkin(int index, const Ref<Node>& row) const {
    const HeroSkinEntry& entry = skinList_[index];
    const ConfigRow& cfg = *entry.cfg;
    const std::int64_t id = cfg.intValue("id");
    // For a hero who isn't owned, every look appears as ordinary, with neither a lock nor an
    // upgrade sign.
    const bool isOrdinary = !window.heroData || (entry.unlock && !entry.isUp);
    row->setSkin(isOrdinary ? "ordinary" : entry.unlock ? "upgrade" : "locked");
    row->At("frame_anim")->setSkin(id == window.skinSelectId ? "select" : "ordinary");
    CommanderTexPool.ShowFrame(row->At("icon"), GetPicture(cfg, "res_ui_small"));
    row->At("quality_anim")->setSkin(GetQualityLook(cfg));
    row->At("name_label")->setString(tr(cfg.strValue("name")));
    const Ref<Node> use = row->At("using_anim");
    use->setVisible(window.heroData && id == GetHeroCurSkinId(window.heroData));
    use->At("using_label")->setString(tr("loc_using"));
  }

  void SelectSkin(int index) {
    // Sets only the choice; the redraw of the whole window then brings skin_, the figure and the
    // list into line with it.
    window.skinSelectId = skinList_[index].cfg->intValue("id");
    window.UpdateUI();
  }

  // ---- What the buttons do ----

  void SkinUpBtn() {
    if (skin_.data) Raise(skin_.data->level + 1);
  }

  void SkinActivityBtn() {
    if (!window.heroData) return;
    // A locked look goes to Raise, which itself decides between activating it and leading to its
    // shards. Only an unlocked one is put on.
    if (!skin_.unlock) return Raise(1);
    RequestHeroSkinOpen({window.heroId, window.skinSelectId},
                        [heroId = window.heroId, show = window.WhileOpen([this] { window.UpdateHeroInfo(); })] {
                          show();
                          RedrawCampDefender(heroId);
                        });
  }

  // Level 1 activates the look.
  void Raise(int level) {
    const std::int64_t shard = GetShard(), skinId = skin_.cfg->intValue("id");
    if (!CanPay(level)) {
      OpenSourceJumpView(SourceCfgType::item, shard);
      return;
    }
    // The cost is taken now, because by the time of the answer another look may be selected and
    // skin_ replaced. CanPay has just made sure that there is a cost to dereference.
    RequestHeroSkinUp({skinId, level}, [=, cost = *GetCost(level),
                                        show = window.WhileOpen([this] { window.UpdateUI(); })] {
      // Paying comes before the redraw, so that the panel counts the shards after the payment.
      // Neither the payment nor the success view depends on the window, which may have closed
      // meanwhile.
      Pay({.items = {{shard, cost}}});
      show();
      OpenHeroSkinActOrUpView({skinId, level == 1 ? HeroSkinSuccess::kActivated : HeroSkinSuccess::kLevelUp, level});
    });
  }

  // Its cfg is empty until UpdateHeroSkin has found a look, so the helpers that read it must not
  // run earlier.
  HeroSkinEntry skin_;  // the selected one
  std::vector<HeroSkinEntry> skinList_;
  Ref<GUIScrollSlider> skinsSlider_;
};

}  // namespace

std::unique_ptr<HeroDetailTab> CreateSkinTab(WindowHeroDetail& window) { return std::make_unique<SkinTab>(window); }
