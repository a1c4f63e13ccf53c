/*
 * Shows a preview of one frame or skin above a list of the ways to get it, and carries out the way
 * that the player taps. Opening stores the wanted skin, and Show then fills the preview and reads
 * the ways from ct_skin, leaving out those whose condition isn't met. A change of the player's
 * items runs Show again, so that counts and colours stay right. A tap uses an item, exchanges the
 * cost for the skin, or points to a source of what is lacking; the window closes when a request
 * has succeeded or been answered through its callback.
 */
#include "game/player/windows/window_341_skin_active.h"

#include <algorithm>

#include "game/building/data_building.h"
#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/stringutils.h"
#include "game/common/warnings.h"
#include "game/common/while_shown.h"
#include "game/guide/jump_func.h"
#include "game/icons/item_icon.h"
#include "game/items/item_messages.h"
#include "game/player/config_models.h"
#include "game/player/cosmetics.h"
#include "game/player/data_player.h"
#include "game/player/player_icons.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/net/network.h"
#include "host/net/records.h"
#include "host/ui/node.h"

namespace {

constexpr std::int64_t kVoucher = 180140000;
// Where the "goumai" button leads, as a number for JumpToManager.
constexpr std::int64_t kJumpToShop = 45;
constexpr int kUseItem = 1;  // in param_type: the item itself brings the skin

// Type 1 asks for a tier of at least the parameter. Type 2 asks for a rank at least as good, where
// smaller is better and 0 doesn't count: with parameter 10, rank 3 passes, while 11 and 0 fail.
// Other types set no condition.
bool IsOffered(const ConfigRow& way) {
  const PlayerInfoRecord& player = gPlayerData.playerInfo;
  const std::int64_t param = way.intValue("unlock_param");
  switch (way.intValue("unlock_type")) {
    case 1: return player.historyMaxTier >= param;
    case 2: return player.historyMaxRank >= 1 && player.historyMaxRank <= param;
    default: return true;
  }
}

// What a way to the skin costs.
ItemCount GetCost(const ConfigRow& way) { return way.Parsed("param", SplitItemRewards).front(); }

class WindowSkinActive : public WindowBase {
 public:
  void InitUI() override {
    InitModal("popup_player_head_city_skin_activation.ani", Size{460, 266});
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(ways_); },
         .file = "popup_player_head_city_skin_activation_res_btn.ani",
         .heights = {51},
         .show = [this](int index, const Ref<Node>& row) { ShowWay(*ways_[index], row); },
         .click =
             [this](int index, const Ref<Node>& button) {
               if (button->buttonType() == "anniu") Obtain(*ways_[index]);
             }});
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      if (button->buttonType() == "goumai") JumpToManager(kJumpToShop);
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    // Must be set before Show, which picks both the preview and the ways by it.
    skin_ = *ReadParam<SkinActiveParam>(param);
    Show();
  }

  bool OnDoEvent(const Event& event) override {
    if (event.GetEvent() == EVENT_TYPE::e_event_type_items_updated) Show();
    return true;
  }

 private:
  void Show() {
    ShowPreview();
    root->At("skin_voucher_anim/diamond_increase")->setVisible(true);
    root->At("skin_voucher_anim/numLabel")->setString(ToText(GetItemNum(kVoucher)));
    // The lookup goes by the skin's id alone, so it can also bring rows of another skin type; the
    // filter below removes them.
    ways_ = SortRows(TD.getTable("ct_skin").rowsInt("skin", skin_.skinId), "order");
    std::erase_if(ways_, [this](const auto& way) {
      return way->intValue("type") != skin_.skinType || !IsOffered(*way);
    });
    list_->refresh();
  }

  // ---- The preview ----

  void ShowPreview() {
    struct Kind {
      const char *skin, *title, *table;
    };
    // In the order of SKIN_TYPE from FRAME to MARCH, because the type less 1 is the index: type 1
    // takes the "head" entry.
    static constexpr Kind kKinds[] = {
        {"head", "loc_player_frame_title", "ct_player_frame"},
        {"city", "loc_player_skin_castle_title", "ct_skin_castle"},
        {"name", "loc_player_skin_name_frame_title", "ct_skin_name_board"},
        {"march", "loc_player_skin_march_title", "ct_skin_march"}};
    // Keeps the index inside kKinds; for another type the preview is left as it is.
    if (skin_.skinType < SKIN_TYPE::FRAME || skin_.skinType > SKIN_TYPE::MARCH) return;
    const Kind& kind = kKinds[skin_.skinType - 1];
    root->setSkin(kind.skin);
    root->At("title/title_label")->setString(tr(kind.title));
    const auto row = TD.getTable(kind.table).row(skin_.skinId);
    root->At("player_name")->setString(row ? tr(row->strValue("name")) : "");
    if (!row) return;
    switch (skin_.skinType) {
      case SKIN_TYPE::FRAME: ShowFrame(*row); break;
      case SKIN_TYPE::CASTLE: ShowCastle(*row); break;
      case SKIN_TYPE::NAME_BOARD: PlayFile("build_name_frame", row->strValue("res"), "eff"); break;
      case SKIN_TYPE::MARCH: PlayFile("march_anim", row->strValue("res_ui"), "idle"); break;
    }
  }

  // An empty file name leaves the node alone. Otherwise the file is changed first, since the
  // animation has to be played from the new one.
  void PlayFile(const std::string& path, const std::string& file, const std::string& animation) {
    if (file.empty()) return;
    const Ref<Node> node = root->At(path);
    node->changeFile(file);
    node->playAnimation(animation);
  }

  void ShowFrame(const ConfigRow& frame) {
    const Ref<Node> head = root->At("player_head_anim");
    // Puts the frame on offer around the player's current head, so he sees it as it would look on
    // him.
    UpdatePlayerHeadAndFrame(head, gPlayerData.useHead.cfgId, skin_.skinId);
    head->At("frame_upper")->setVisible(!frame.strValue("hanging").empty());
  }

  void ShowCastle(const ConfigRow& castle) {
    const Ref<Node> node = root->At("city_anim");
    // The default skin has no picture of its own here: it looks like the player's headquarters,
    // drawn for his nation and level, with 1 if the level is missing. If no such building is
    // found, the node keeps its file.
    if (skin_.skinId == kDefaultSkin) {
      constexpr std::int64_t kHeadquarters = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Base;
      if (const auto found = GetBuildingsOfModel(kHeadquarters); !found.empty()) {
        ChangeBuildingAnim(node, kHeadquarters, &found[0], DataPlayer.GetNationType(), found[0].level.value_or(1));
      }
    } else if (!castle.strValue("res_city").empty()) {
      node->changeFile(castle.strValue("res_city"));
    }
    // Not each file has the variant with the effect, so the plain animation is the fallback.
    node->playAnimation(node->hasAnimation("ui_build_ui1_eff") ? "ui_build_ui1_eff" : "ui_build_ui1");
  }

  // ---- The ways to obtain it ----

  void ShowWay(const ConfigRow& way, const Ref<Node>& row) {
    const std::int64_t target = way.intValue("target");
    const Ref<Node> item = row->At("res_anim");
    item->setSkin("prop");
    const Ref<Node> icon = item->At("prop_anim");
    UpdateItemIcon(icon, {.row = GetItemById(target), .count = GetItemNum(target)}, false, "reward");
    row->At("name_label")->setString(Local::GetItemName(target));
    row->At("desc_label")->setString(Local::GetItemDesc(target));
    std::string label = tr("loc_use");
    // For an item to use, the icon shows how many the player owns. For the other ways that number
    // is cleared, which must come after UpdateItemIcon, and the button shows the cost: white if he
    // can pay it, red if not.
    if (way.intValue("param_type") != kUseItem) {
      icon->At("amount")->setString("");
      const std::int64_t count = GetCost(way).count.value_or(0);
      label = "{T=rich/btn_consume_12_voucher_skin.png}" +
              std::string(CanPay(way) ? " {C=#FFFFFF} " : " {C=#ef201a} ") + ToText(count);
    }
    row->At("btn_anim/btn_label")->setString(label);
  }

  static bool CanPay(const ConfigRow& way) {
    const ItemCount cost = GetCost(way);
    return GetItemNum(cost.id.value_or(0)) >= cost.count.value_or(0);
  }

  // The skin is then on its way, so the player mustn't pay for it again.
  bool IsItemInUse() const {
    // Looks through all the ways on show, so one item in use blocks the exchanges too, not just
    // its own row.
    return std::ranges::any_of(ways_, [](const auto& way) {
      return way->intValue("param_type") == kUseItem &&
             IsUnderWay(UseItemRequest{.itemId = GetCost(*way).id.value_or(0)});
    });
  }

  void Obtain(const ConfigRow& way) {
    if (IsItemInUse()) return;
    const ItemCount cost = GetCost(way);
    const std::int64_t item = cost.id.value_or(0), count = cost.count.value_or(0);
    // Also when it was opened again meanwhile, or the player could pay for the skin once more.
    const auto close = WhileShown(this, [skin = skin_](auto& window) {
      // The window may show another skin by the time the callback runs, and must then stay open.
      // That is why the skin is captured as a copy and compared by type and id.
      if (window.skin_.skinType == skin.skinType && window.skin_.skinId == skin.skinId) window.GoBack();
    });
    if (way.intValue("param_type") == kUseItem) {
      RequestUseItem(item, count, {}, false, close);
    } else if (!CanPay(way)) {
      // Without enough items nothing is requested. The player is led to a source of the item, and
      // warned just when that view doesn't open.
      if (!OpenSourceJumpView(SourceCfgType::item, item)) {
        WarnKey("loc_commander_item_not_enough");
      }
    } else {
      RequestExchangeSkin(way.intValue("id"), close);
    }
  }

  SkinActiveParam skin_;
  std::vector<Ref<ConfigRow>> ways_;
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowSkinActive> kSkinActive(SkinActiveParam::kWindow);

}  // namespace
