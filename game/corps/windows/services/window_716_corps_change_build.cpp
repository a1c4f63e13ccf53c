// The shapes of the alliance's headquarters in the player's city. He pays for a change with his contribution.
#include <algorithm>

#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/warnings.h"
#include "game/corps/corps_services.h"
#include "game/corps/data_corps.h"
#include "host/config_table.h"
#include "host/data/building.h"
#include "host/data/player.h"
#include "host/ui/node.h"

namespace {

constexpr auto kContribution = "{T=rich/btn_consume_12_contribution.png}";

// Lists the shapes with their prices and lets the player change to one. Nothing is drawn on
// opening: the techs and then the members are requested, and UpdateUI runs after both. It loads
// contribution_'s text, shapes_ and building_ before it refreshes, as ShowShape reads all three
// members.
class WindowCorpsChangeBuildLayer : public WindowBase {
 public:
  void InitUI() override {
    InitModal("popup_building_deform_corps.ani");
    root->At("title/title_label")->setString(tr("loc_guild_transform_title"));
    // The contribution is unknown until the member list has come, so the label starts empty.
    root->At("number_label")->setString("");
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(shapes_); },
         .file = "popup_building_deform_corps_item_btn.ani",
         .heights = {152},
         .show = [this](int index, const Ref<Node>& item) { ShowShape(*shapes_[index], item); },
         .click = [this](int index, const Ref<Node>& button) { Click(*shapes_[index], *button); },
         .direction = GUI_SCROLL_DIRECTION::SCROLL_DIRECTION_RIGHT});
    root->OnClick(GoBackOn("guanbi"));
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    // The requests are nested because UpdateUI needs both answers: ShowShape looks up techs to
    // tell which shapes are locked, and ReadContribution searches the member list.
    RequestCorpsTech(WhileOpen([this] {
      RequestCorpsMemberList(gCorpsData.corpsId, WhileOpen([this] {
                               contribution_ = ReadContribution();
                               UpdateUI();
                             }));
    }));
  }

  void GoBack() override {
    WindowBase::GoBack();
    PostEvent(EVENT_TYPE::e_event_type_lua_view_goback);
  }

 private:
  // A player who is not in the member list counts as having 0, so a positive price is then beyond
  // his means.
  static std::int64_t ReadContribution() {
    const auto& members = gCorpsData.memberList;
    const auto own =
        std::ranges::find_if(members, [](const auto& member) { return member->memberId == DataPlayer.GetPlayerID(); });
    return own == members.end() ? 0 : (*own)->contributionNum;
  }

  void UpdateUI() {
    root->At("number_label")->setString(kContribution + ToText(contribution_));
    shapes_ = GetCropsBuildAllCfg();
    building_ = GetCorpsBuilding();
    list_->refresh();
  }

  static int GetShape(const ConfigRow& row) { return row.int32Value("type"); }
  // The price depends on the shape and on the building's present level. Without a value there is
  // no change to buy: ShowShape hides the button and Change returns.
  static std::optional<std::int64_t> GetPrice(const ConfigRow& row) {
    return GetCropsBuildCost(GetShape(row), DataBuilding.getArmyGroupBuildingLevel());
  }

  void ShowShape(const ConfigRow& row, const Ref<Node>& item) const {
    const int shape = GetShape(row);
    const std::int64_t techId = row.intValue("tech_level") - 1;  // the row names the tech's first level
    const Ref<AllianceTechRecord> tech = GetTechById(techId);
    // A tech without a record counts as one at level 0, and both lock the shape.
    const bool isLocked = !tech || tech->level == 0;
    const bool isCurrent = !isLocked && building_ && building_->shape == shape;
    // The skin called "unlocked" is the one for a shape that is still locked. The lock is tested
    // first, so a locked shape is not marked as current even if the building has it.
    item->setSkin(isLocked ? "unlocked" : isCurrent ? "activation" : "upgrade");
    item->At("name_label")->setString(DataArmyGroup.GetShapeName(shape));
    item->At("desc_label")->setString(DataArmyGroup.GetShapeDesc(shape));
    std::string tip = isCurrent ? tr("loc_transform_selected") : "";
    if (isLocked) {
      const Ref<ConfigRow> techRow = TD.getTable("ct_corps_tech").row(techId);
      tip = tr("loc_guild_tech_unlock_tips", {techRow ? tr(techRow->strValue("name")) : ""});
    }
    item->At("tips_label")->setString(tip);
    ShowModel(item->At("build_anim"), shape, isLocked);
    item->At("lv_label")->setString(tr("loc_hero_level", {DataBuilding.getArmyGroupBuildingLevel()}));

    const std::optional<std::int64_t> price = GetPrice(row);
    const Ref<Node> confirm = ButtonAt(item, "queren");
    ShowButton(confirm, price.has_value());  // the row may have shown another shape
    if (!price) return;
    // A contribution equal to the price is enough, here as in Change: with 300 against a price of
    // 300 the first colour is used, with 299 the second.
    SetButtonText(
        confirm, (contribution_ >= *price ? "{C=#FFFFFF}" : "{C=#F54E2D}") + ToText(*price) + " " + kContribution);
  }

  static void ShowModel(const Ref<Node>& model, int shape, bool isLocked) {
    // The file has to be changed before the animation and the skin are set, as those belong to the
    // new model.
    model->changeFile(DataArmyGroup.GetShapeAnimName(shape, DataPlayer.GetNationType()));
    model->playAnimation(isLocked ? "ui_build_hui1" : "ui_build_ui");
    if (shape == 0) {
      for (const char* part : {"body/jiqiangta", "body/yinying"}) {  // the tower and its shadow
        if (const Ref<Node> found = model->Find(part)) found->setVisible(true);
      }
    }
    model->setSkin("F8");
  }

  void Click(const ConfigRow& row, const Node& button) {
    // Does nothing while the building is unknown, since its id is needed to open the info.
    if (button.buttonType() == "info" && building_) {
      DataBuilding.showBuildingInfoOrUpgradeUI(building_->id, false, GetShape(row));
    }
    if (button.buttonType() == "queren") Change(row);
  }

  void Change(const ConfigRow& row) {
    // Worked out again at the click, because the building's level may have changed since the item
    // was drawn.
    const std::optional<std::int64_t> price = GetPrice(row);
    if (!price) return;
    if (contribution_ < *price) {
      return WarnKey("loc_server_guild_manage_msg_20020");
    }
    // The price is captured by value, so the answer takes off the amount that was checked here,
    // whatever the level is by then. With 500 and a price of 120, contribution_ becomes 380.
    // UpdateUI does not read the member list again, so without this subtraction the old number
    // would stay.
    RequestCorpsChangeBuild(GetShape(row), WhileOpen([this, price = *price] {
                              contribution_ -= price;
                              WarnKey("loc_transform_succ");
                              UpdateUI();
                            }));
  }

  std::int64_t contribution_ = 0;  // the player's
  // Empty if there is no building: then no shape is marked as current.
  std::optional<CorpsBuilding> building_;
  std::vector<Ref<ConfigRow>> shapes_;
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowCorpsChangeBuildLayer> kChangeBuild(kCorpsShapeWindow);

}  // namespace
