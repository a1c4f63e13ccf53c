#include "game/corps/windows/window_702_corps_select_badge.h"

#include <random>

#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/corps/corps_messages.h"
#include "game/corps/data_corps.h"
#include "game/corps/enums.h"
#include "game/items/price.h"
#include "host/config_table.h"
#include "host/net/network.h"

namespace {

constexpr int kColumns = 5;

class Window_Corps_Select_Badge : public WindowBase {
 public:
  void InitUI() override {
    InitModal("popup_badge_revise_corps.ani", Size{460, 320});
    root->At("title/title_label")->setString(tr("loc_guild_flag"));
    root->At("bg_label")->setString(tr("loc_guild_far"));
    root->At("pattern_label")->setString(tr("loc_guild_near"));
    root->At("emblem_label")->setString(tr("loc_guild_flag"));
    CreateGrid(middle_, "bg_slider", "popup_badge_revise_corps_bg_line.ani");
    CreateGrid(front_, "pattern_slider", "popup_badge_revise_corps_pattern_line.ani");
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      if (button->buttonType() == "zidong") RandomEmblem();
      if (button->buttonType() == "confirm") ConfirmFlag();
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<AllianceBadgeParam>(param);
    middle_.parts = TD.getTable("ct_corps").rowsStr("Type", "Middle");
    middle_.chosen = param_.curMidId;
    front_.parts = TD.getTable("ct_corps").rowsStr("Type", "Foreground");
    front_.chosen = param_.curIconId;
    ShowEmblem();
    for (const Grid* grid : {&middle_, &front_}) grid->list->refresh(true);
    const Ref<Node> button = ButtonAt(root, "confirm");
    SetButtonLook(button, "blue_kc1");
    SetButtonText(button, param_.isCreate ? tr("loc_guild_create_save") : GetPriceText());
  }

 private:
  struct Grid {
    std::vector<Ref<ConfigRow>> parts;
    std::int64_t chosen = 0;
    Ref<GUIScrollSlider> list;

    int CountRows() const { return (Count(parts) + kColumns - 1) / kColumns; }
  };

  static void ShowPressed(const Ref<Node>& cell, bool isPressed) {
    cell->playAnimation("Push", isPressed ? -1 : 0, true);
  }

  void CreateGrid(Grid& grid, const char* area, const char* file) {
    grid.list = CreateList(
        root->At(area),
        {.count = [&grid] { return grid.CountRows(); },
         .files = {file, file},
         .heights = {52, 60},
         .kind = [&grid](int row) { return row == grid.CountRows() - 1; },
         .show = [this, &grid](int row, const Ref<Node>& node) { ShowParts(grid, row, node); }});
  }

  void ShowParts(Grid& grid, int row, const Ref<Node>& node) {
    for (int i = 0; i < kColumns; ++i) {
      const Ref<Node> cell = node->At(ToText(i + 1));
      const int index = row * kColumns + i;
      cell->setVisible(index < Count(grid.parts));
      if (index >= Count(grid.parts)) continue;
      cell->At("badge_bg")->changeTextureName(grid.parts[index]->strValue("SWF"));
      ShowPressed(cell, grid.parts[index]->intValue("ID") == grid.chosen);
    }
    node->callbackButton = [this, &grid, row, node = node.get()](const Ref<Node>& button, YXButtonEvent event) {
      const int number = GetButtonNumber(*button), index = row * kColumns + number - 1;
      if (button->buttonType() != "xuanze" || number < 1 || number > kColumns || index >= Count(grid.parts)) return;
      const std::int64_t id = grid.parts[index]->intValue("ID");
      if (event == YXButtonEventClick && id != grid.chosen) {
        grid.chosen = id;
        ShowEmblem();
        grid.list->refresh();
      } else if (event != YXButtonEventTouchDown && id == grid.chosen) {
        ShowPressed(node->At(ToText(number)), true);  // a finger has let go of the chosen one
      }
    };
  }

  void ShowEmblem() {
    UpdateCorpsFlag(
        root->At("emblem"), MakeRef(AllianceRecord{.flagBack = middle_.chosen, .flagFront = front_.chosen}));
  }

  void RandomEmblem() {
    static std::mt19937 random{std::random_device{}()};
    for (Grid* grid : {&middle_, &front_}) {
      if (grid->parts.empty()) continue;
      std::uniform_int_distribution<std::size_t> any(0, grid->parts.size() - 1);
      grid->chosen = grid->parts[any(random)]->intValue("ID");
      grid->list->refresh();
    }
    ShowEmblem();
  }

  static Price GetPrice() {
    return {.diamonds = GetCorpsConstValue(CORPS_CONST_KEY::modify_flag_cost_diamond).value_or(0)};
  }
  static std::string GetPriceText() {
    return "{T=rich/btn_consume_12_diamond.png}" + std::string(CanPay(GetPrice()) ? "{C=#ffffff}" : "{C=#ff0000}") +
           ToText(GetPrice().diamonds);
  }

  void ConfirmFlag() {
    const std::int64_t back = middle_.chosen, front = front_.chosen;
    const auto choose = [callback = param_.callback, back, front] {
      if (callback) callback(back, front);
    };
    if (param_.isCreate) return CloseAfter(choose);
    const auto payment = Cover(GetPrice());
    if (!payment) return;
    const std::function<void()> close = WhileOpen([this] { GoBack(); });
    const auto change = WhileMember([=](const EmptyReply* reply) {
      if (!reply) return;
      gCorpsData.corpsInfo->flagBack = back;
      gCorpsData.corpsInfo->flagFront = front;
      choose();
    });
    const auto show = WhileMember([close](const EmptyReply* reply) {
      if (!reply) return;
      PostEvent(EVENT_TYPE::e_event_type_corps_modify_info_success);
      close();
    });
    SendRequest(CorpsFlagRequest{back, front}, [=](const EmptyReply* reply) {
      change(reply);
      if (reply) payment->Book();  // also when he has left the alliance
      show(reply);
    });
  }

  AllianceBadgeParam param_;
  Grid middle_, front_;
};

const RegisterWindow<Window_Corps_Select_Badge> kSelectBadge(AllianceBadgeParam::kWindow);

}  // namespace
