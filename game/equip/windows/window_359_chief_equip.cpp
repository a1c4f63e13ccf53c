/*
 * Shows the chief's equipment on two pages, one for raising the selected piece and one for raising
 * its gems. The numbers of page, piece and gem are the state: a tap changes them, and the window
 * is drawn again from them. Drawing the panel of the current page also stores the price of the
 * next level, through ShowCosts. The two upgrade methods send that stored price, so a panel must
 * have been drawn before either can do anything. When the reply comes, the whole window is redrawn
 * with the new levels.
 */
#include "game/equip/windows/window_359_chief_equip.h"

#include <algorithm>
#include <map>
#include <string>
#include <vector>

#include "game/common/controls/list.h"
#include "game/common/controls/tabs.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/spine_figure.h"
#include "game/common/stringutils.h"
#include "game/common/warnings.h"
#include "game/common/while_shown.h"
#include "game/equip/data_chief_equip.h"
#include "game/equip/equip_quality.h"
#include "game/guide/jump_func.h"
#include "game/icons/chief_equip_icons.h"
#include "game/icons/cost_text.h"
#include "game/icons/item_icon.h"
#include "game/items/items.h"
#include "game/player/config_models.h"
#include "game/tips/chief_equip_tips.h"
#include "game/tips/item_tips.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/ui/node.h"

namespace {

using namespace Commander_Equip_Page;

// The chief as his nation dresses him.
std::string GetFigurePath(const std::string& nation) {
  // Built once, at the first call. The names differ just for "me", whose figure is called "arab".
  static const std::map<std::string, std::string> kFigures{
      {"usa", "usa"}, {"deu", "deu"}, {"jap", "jap"}, {"sov", "sov"}, {"me", "arab"}};
  const auto found = kFigures.find(nation);
  // A nation that isn't in the map gets the "usa" figure. The name serves as both folder and file:
  // "sov" gives "spine_chiefcommander_sov/spine_chiefcommander_sov", to which the caller adds
  // ".png" for the texture.
  const std::string name = "spine_chiefcommander_" + (found == kFigures.end() ? "usa" : found->second);
  return name + "/" + name;
}

// Pages, positions and gem slots count from 1, as the buttons do, while materials_ is indexed from
// 0.
class WindowChiefEquip : public WindowBase {
 public:
  void InitUI() override;
  void OnOpenWindow(const WindowParam& param) override;

 private:
  void UpdateUI();
  void UpdateTabButton(int page);
  void UpdateChiefSpine();
  void UpdateChiefEquips();

  // What a panel says of the selected piece or gem: what it gives now, and what its next level costs.
  void UpdateChiefEquipInfo();
  void UpdateChiefEquipGemInfo();
  void UpdateGemSlot(const ChiefEquipRecord& piece, int slot);
  void ShowAttributes(const Ref<Node>& panel, const Ref<ConfigRow>& row);
  void ShowCosts(const Ref<Node>& panel, const Ref<ConfigRow>& next);

  void OnClick(const Ref<Node>& button);
  void ChangeTab(int page);
  void SelectEquip(int pos);
  void SelectGem(int slot);
  void ShowMaterialTips(int number);
  bool CheckMaterials() const;  // leads the player to what he lacks
  void UpgradeChiefEquip();
  void UpgradeChiefGem();

  Ref<ChiefEquipRecord> GetEquip() const { return GetChiefEquipDataByPos(curEquipIdx_); }
  // Follows curPageIdx_, so the page must be set before a panel is filled or a tip is placed on
  // one of its cells.
  Ref<Node> GetPanel() const {
    return curPageIdx_ == Gem ? PanelAt(root, "queren", "shengji") : PanelAt(root, "shengji", "queren");
  }

  int curPageIdx_ = Upgrade;
  int curEquipIdx_ = 1, curGemIdx_ = 1;
  bool canUpgrade_ = false;  // there is a next level, and its price is on display
  // The price on display, in the order of the cells: cell 1 shows materials_[0]. The same list
  // goes out with the upgrade request.
  std::vector<ItemCost> materials_;
};

void WindowChiefEquip::InitUI() {
  InitPopup("popup_chiefcommander_equip_institute.ani", Size{520, 326});
  root->At("title/title_label")->setString(tr("loc_cheif_function_name"));
  root->OnClick([this](const Ref<Node>& button) { OnClick(button); });
}

void WindowChiefEquip::OnOpenWindow(const WindowParam& param) {
  WindowBase::OnOpenWindow(param);
  const auto opening = ReadParam<ChiefEquipWindowParam>(param);
  // The state has to be complete before UpdateUI, which draws from it. The opener chooses the page
  // and the piece, but the gem isn't among the parameters and starts at the first slot.
  curPageIdx_ = opening->pageIdx;
  curEquipIdx_ = opening->equipIdx;
  curGemIdx_ = 1;
  root->playAnimation("Push");
  UpdateUI();
}

void WindowChiefEquip::UpdateUI() {
  for (const int page : {Upgrade, Gem}) UpdateTabButton(page);
  UpdateChiefSpine();
  UpdateChiefEquips();
  // Just the panel of the current page is filled, because both panels write to the same
  // canUpgrade_ and materials_. Filling the other one afterwards would leave its price behind the
  // visible button.
  if (curPageIdx_ == Upgrade) UpdateChiefEquipInfo();
  if (curPageIdx_ == Gem) UpdateChiefEquipGemInfo();
}

void WindowChiefEquip::UpdateTabButton(int page) {
  // The titles and the selected tab don't depend on the parameter; it only decides whose red mark
  // is set.
  ShowTabs(root, "tga", {tr("loc_cheif_equip"), tr("loc_cheif_gem")}, curPageIdx_);
  GetButtonMark(FaceAt(root, "tga", page))->setVisible(IsShowChiefRedPointByPage(page));
}

void WindowChiefEquip::UpdateChiefSpine() {
  const std::string nation = GetNationName(DataPlayer.GetNationType());
  root->At("bg")->changeTextureName("chiefcommander_bg_" + nation + "/chiefcommander_popup_bg_" + nation + ".png");
  // The layout's body node marks the spot: it is hidden, and the figure takes over its parent and
  // position.
  const Ref<Node> place = root->At("chief_anim/body");
  place->setVisible(false);
  const std::string path = GetFigurePath(nation);
  const auto figure = ShowSpineFigure(place->getParent(), path, "idle1");
  figure->setAnchorPoint({0.5, 0});
  figure->setPosition(place->getPosition());
  AddSpineTexture(path + ".png");
}

void WindowChiefEquip::UpdateChiefEquips() {
  // The two page flags passed along depend on the open page, so a red mark speaks of pieces on the
  // first page and of gems on the second.
  for (int pos = 1; pos <= kChiefPieces; ++pos) {
    ShowChiefEquipIcon(
        FaceAt(root, "equip", pos),
        {.chiefEquipData = GetChiefEquipDataByPos(pos),
         .isShowRedPoint = IsShowChiefEquipRedPointByIdx(pos, curPageIdx_ == Upgrade, curPageIdx_ == Gem),
         .isShowSelect = pos == curEquipIdx_});
  }
}

// ---- The panels ----

void WindowChiefEquip::UpdateChiefEquipInfo() {
  // Cleared before the early return, so a position without a piece can't be upgraded at the price
  // of the one shown before. The old materials may stay in the list, but UpgradeChiefEquip looks
  // at this flag first.
  canUpgrade_ = false;
  const Ref<ChiefEquipRecord> piece = GetEquip();
  if (!piece || !piece->chiefEquipCfg) return;
  const ConfigRow& cfg = *piece->chiefEquipCfg;
  const Ref<Node> panel = GetPanel();
  ShowChiefEquipIcon(panel->At("icon_anim"), {.chiefEquipData = piece, .isNotShowGem = true});
  const std::string quality = GetEquipGearQualityBigIconPath(cfg.int32Value("quality"));
  panel->At("name_label")->setString(tr(cfg.strValue("name")));
  panel->At("position_label")
      ->setString(tr("loc_cheif_equip_position", {tr("loc_chief_position_" + ToText(cfg.intValue("position")))}));
  // The path of the quality picture is put into the text as a {T=...} tag.
  panel->At("quality_label")->setString(tr("loc_cheif_equip_quality", {"{T=" + quality + "}"}));
  ShowAttributes(panel, piece->chiefEquipCfg);

  // At level 0 the piece isn't built yet, and its own row already holds the price of building it.
  // After that the price is in the row one level higher: a piece at level 3 looks up its position
  // with level 4. If there is no such row, the piece is at its highest level and the skin changes
  // to "equip_max".
  const auto next =
      piece->lv <= 0 ? piece->chiefEquipCfg : TD.getTable("ct_chief_equip").row(piece->pos, piece->lv + 1);
  root->setSkin(next ? "equip" : "equip_max");
  ShowCosts(panel, next);
  SetButtonText(ButtonAt(root, "shengji"), tr(piece->lv <= 0 ? "loc_collection_activate" : "loc_hero_level_up"));
}

void WindowChiefEquip::UpdateChiefEquipGemInfo() {
  canUpgrade_ = false;
  const Ref<ChiefEquipRecord> piece = GetEquip();
  if (!piece) return;
  const Ref<Node> panel = GetPanel();
  // All slots are redrawn, since a new selection changes the slot that loses the frame as well as
  // the one that gets it. SelectGem relies on this.
  for (int slot = 1; slot <= kChiefGems; ++slot) UpdateGemSlot(*piece, slot);

  const int level = GetChiefGemLevel(*piece, curGemIdx_);
  // A gem at level 0 has nothing to show yet, so the panel lists what level 1 will give. At level
  // 0 the attributes and the price both come from level 1; at level 4 the attributes are those of
  // 4 and the price that of 5.
  ShowAttributes(panel, GetChiefGemCfg(*piece, std::max(level, 1)));
  // Widened before the addition, so that adding 1 can't overflow an int.
  const auto next = GetChiefGemCfg(*piece, std::int64_t{level} + 1);
  root->setSkin(next ? "quality" : "quality_max");
  ShowCosts(panel, next);
  // Gems need a built piece. Without one the button turns grey and reads as activation whatever
  // the level of the gem; UpgradeChiefGem makes the same test and tells the player why.
  const bool isBuilt = piece->lv > 0;
  const Ref<Node> button = ButtonAt(root, "queren");
  SetButtonLook(button, isBuilt ? "blue_xc1" : "grey_xc1");
  SetButtonText(button, tr(!isBuilt || level <= 0 ? "loc_collection_activate" : "loc_hero_level_up"));
}

void WindowChiefEquip::UpdateGemSlot(const ChiefEquipRecord& piece, int slot) {
  const int level = GetChiefGemLevel(piece, slot);
  const auto shown = GetChiefGemCfg(piece, std::max(level, 1));
  const bool canPay = IsShowChiefGemRedPointByIdx(piece.pos, slot);  // never for a piece that isn't built
  // An unbuilt piece comes first and leaves the slot empty. Otherwise level and means decide:
  // level 0 gives "activation" if it can be paid and "empty" if not, while level 2 gives "upgrade"
  // or "ordinary".
  const char* skin =
      piece.lv <= 0 ? "empty"
      : level == 0  ? (canPay ? "activation" : "empty")
                    : (canPay ? "upgrade" : "ordinary");
  ShowChiefGemIcon(
      FaceAt(root, "quality", slot),
      {.chiefGemCfgId = shown ? shown->intValue("id") : 0,
       .skinName = skin,
       .lv = level,
       .isSelect = slot == curGemIdx_});
}

void WindowChiefEquip::ShowAttributes(const Ref<Node>& panel, const Ref<ConfigRow>& row) {
  panel->At("attribute_label")->setString(tr("loc_cheif_equip_stats_info"));
  const auto buffs = ListChiefBuffs(row);
  // The callbacks hold their own copies of the buffs, because the list may ask for a row after
  // this method has returned. Jumping to row 0 undoes any scrolling left from the piece or gem
  // shown before.
  ShowList(panel->At("slider"),
           {.count = [buffs] { return Count(buffs); },
            .file = "popup_chiefcommander_equip_institute_attribute.ani",
            .heights = {18},
            .show = [buffs](int index, const Ref<Node>& line) { ShowChiefBuff(line, buffs[index]); }})
      ->jumpToRow(0);
}

// Both pages come through here, and the flag and the list are set together, so what an upgrade
// sends is what the player saw.
void WindowChiefEquip::ShowCosts(const Ref<Node>& panel, const Ref<ConfigRow>& next) {
  canUpgrade_ = static_cast<bool>(next);
  materials_.clear();
  if (!next) return root->At("max_label")->setString(tr("loc_corps_war_buff_maxlevel"));
  for (const ItemCount& cost : next->Parsed("cost_item", SplitItemRewards)) {
    // An entry without an ID takes no cell. If the second of three lacks one, the third goes into
    // cell 2 and the cells stay without a gap. A missing count is taken as 0.
    if (!cost.id) continue;
    // These names refer into the vector, so they hold only until the next emplace_back, which may
    // move its elements.
    const auto& [itemId, needed] = materials_.emplace_back(ItemCost{*cost.id, cost.count.value_or(0)});
    const Ref<Node> cell = FaceAt(panel, "item", Count(materials_));
    const std::int64_t owned = GetItemNum(itemId);
    UpdateItemIcon(cell, {.row = GetItemById(itemId), .count = needed}, false, "reward");
    // Just the owned number changes colour: with 3 of 10 the "3" gets the colour of a shortage and
    // "/10" the ordinary one.
    cell->At("number_label")
        ->setString(
            (owned < needed ? kIconShortColor : kEnoughColor) + ToText(owned) + kEnoughColor + "/" + ToText(needed));
  }
  // The skin is named after the number of cells in use, "prop2" for two, so it can't be chosen
  // before the loop has skipped the entries without an ID.
  GroupAt(panel, "item")->setSkin("prop" + ToText(materials_.size()));
  panel->At("material_label")->setString(tr("loc_cheif_equip_upgrade_info"));
}

// ---- What the player does ----

void WindowChiefEquip::OnClick(const Ref<Node>& button) {
  const std::string& type = button->buttonType();
  const int number = GetButtonNumber(*button);
  const ChiefEquipTipParam handbook{.parent = button, .offsetPos = {12, 12}};
  if (type == "guanbi") GoBack();
  if (type == "tujian") ShowChiefEquipHandbookTips(handbook);
  if (type == "pinzhi") ShowChiefEquipGemHandbookTips(handbook);
  if (type == "tga") ChangeTab(number);
  if (type == "equip") SelectEquip(number);
  if (type == "quality") SelectGem(number);
  if (type == "item") ShowMaterialTips(number);
  if (type == "shengji") UpgradeChiefEquip();
  if (type == "queren") UpgradeChiefGem();
}

void WindowChiefEquip::ChangeTab(int page) {
  // A tap on the open tab redraws the tabs and keeps the selected piece and gem. Another page
  // starts at the first of both.
  if (page == curPageIdx_) return UpdateTabButton(page);
  curPageIdx_ = page;
  curEquipIdx_ = curGemIdx_ = 1;
  UpdateUI();
}

void WindowChiefEquip::SelectEquip(int pos) {
  if (pos == curEquipIdx_) return;
  curEquipIdx_ = pos;
  // The slot chosen on the last piece says nothing about this one, so the choice starts again at
  // the first.
  curGemIdx_ = 1;
  UpdateUI();
}

void WindowChiefEquip::SelectGem(int slot) {
  if (slot == curGemIdx_) return;
  curGemIdx_ = slot;
  // The selected gem affects the slots and the gem panel alone, so the figure, the tabs and the
  // pieces needn't be redrawn.
  UpdateChiefEquipGemInfo();
}

void WindowChiefEquip::ShowMaterialTips(int number) {
  // The number comes from the button and counts from 1. With two materials 1 and 2 pass, while 3
  // would read past the end of the list.
  if (number < 1 || number > Count(materials_)) return;
  const auto& [itemId, needed] = materials_[number - 1];
  ShowItemTips(FaceAt(GetPanel(), "item", number), itemId, needed);
}

bool WindowChiefEquip::CheckMaterials() const {
  // The amounts are read anew here, since the bag may have changed after the price was drawn. The
  // first material that falls short, in the order of the cells, is the one dealt with; having
  // exactly enough passes.
  const auto lack =
      std::ranges::find_if(materials_, [](const ItemCost& cost) { return GetItemNum(cost.itemId) < cost.itemNum; });
  if (lack == materials_.end()) return true;
  // The warning is for an item whose source can't be opened; otherwise the view that opens is
  // answer enough.
  if (!OpenSourceJumpView(SourceCfgType::item, lack->itemId)) {
    WarnKey("loc_superweapon_lack_material");
  }
  return false;
}

void WindowChiefEquip::UpgradeChiefEquip() {
  // The flag has to be tested as well as the materials: at the highest level the list is empty,
  // and an empty list would pass CheckMaterials.
  if (!canUpgrade_ || !CheckMaterials()) return;
  RequestChiefEquipUpgrade(curEquipIdx_, materials_, WhileShown(this, [](auto& shown) { shown.UpdateUI(); }));
}

void WindowChiefEquip::UpgradeChiefGem() {
  const Ref<ChiefEquipRecord> piece = GetEquip();
  if (!piece) return;
  // Tested before the price, so the player learns that the piece must be built first even if he
  // also lacks materials.
  if (piece->lv <= 0) return WarnKey("loc_cheif_gems_unlock_tips");
  if (!canUpgrade_ || !CheckMaterials()) return;
  RequestChiefGemUpgrade(curEquipIdx_, curGemIdx_, materials_, WhileShown(this, [](auto& shown) { shown.UpdateUI(); }));
}

const RegisterWindow<WindowChiefEquip> kChiefEquip(ChiefEquipWindowParam::kWindow);

}  // namespace
