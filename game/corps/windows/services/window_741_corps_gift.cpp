/*
 * Shows the player's own gifts and the alliance's in two sections that fold, with four gifts to a
 * row. UpdateUI is the one way to redraw: it rebuilds rows_ from the player's and the corps data,
 * drops the old countdowns and refreshes the list, whose callbacks read rows_. A click finds its
 * gift through the row and the cell's name, and the gift's state decides whether it is handed out,
 * claimed or opened in detail.
 */
#include <algorithm>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "game/common/controls/countdown_labels.h"
#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/common/warnings.h"
#include "game/common/while_shown.h"
#include "game/common/windows/window_208_custom_rule.h"
#include "game/corps/corps_services.h"
#include "game/corps/data_corps.h"
#include "game/corps/windows/services/window_742_corps_gift_detail.h"
#include "game/player/data_player.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/platform.h"

namespace {

constexpr int kColumns = 4;

// Serves both the first text of a gift and the later updates, so the two cannot differ.
std::string CountdownText(std::int64_t seconds) {
  return tr("loc_guild_gift_auto_send", {timeutils::FormatTimePeriod(seconds).text});
}

// In the order in which the alliance's gifts are listed. The player's own ones have a separate section.
enum class GiftState { own, claimable, held, done };

struct GiftLook {
  const char *skin, *label;
  bool isCounting;
};

const GiftLook& GetLook(GiftState state) {
  // Indexed by the value of GiftState, so the entries must keep its order: claimable is 1 and gets
  // the green button. A new state needs its entry at the same place.
  static constexpr GiftLook kLooks[] = {
      {"blue_xd1", "loc_guild_gift_send", true},
      {"green_xd1", "loc_guild_gift_get", false},
      {"grey_xd1", "loc_guild_gift_not_send", true},
      {"blue_xd1", "loc_guild_gift_info", false}};
  return kLooks[static_cast<int>(state)];
}

struct GiftCell {
  GiftState state = GiftState::own;
  std::int64_t id = 0;  // of the player's item, or of the alliance's gift
  std::int64_t itemId = 0, expireTime = 0;
  std::string provider;
};

// The values are also the indexes into the list's files and heights: kBar is 0 and 26 high, kEmpty
// 25, kGifts 138. Change them together.
enum RowKind { kBar, kEmpty, kGifts };

// One row of the list: a section's bar, the note that it is empty, or one to four gifts. cells is
// filled for kGifts alone, and text is used by the other two.
struct GiftRow {
  RowKind kind = kBar;
  int section = 0;
  std::string text;
  std::vector<GiftCell> cells;
};

GiftState GetState(const AllianceGiftRecord& gift) {
  // Tested first: a gift that has not been sent is held, whatever its log says.
  if (!gift.isSend) return GiftState::held;
  const Ref<ConfigRow> item = TD.getTable("ct_item").row(gift.itemId);
  // The log has one entry for each claim, and item_para2 is the limit. With a limit of 10, ten
  // entries make the gift done; with nine it is claimable unless one of them is the player's. An
  // unknown item has a limit of 0 and so counts as full.
  const bool isFull = static_cast<double>(gift.logs.size()) >= (item ? item->doubleValue("item_para2") : 0);
  const bool isClaimed = std::ranges::any_of(gift.logs, [](const std::string& log) {
    return ReadGiftClaim(log).playerId == DataPlayer.GetPlayerID();
  });
  return isFull || isClaimed ? GiftState::done : GiftState::claimable;
}

std::vector<GiftCell> ListOwnGifts() {
  std::vector<GiftCell> cells;
  for (const auto& item : gPlayerData.corpsItems) {
    const std::int64_t end = item->expireTime / 1000;
    // Leaves out items without an expiry, those already expired and those unknown to the table.
    // Times are stored in milliseconds, and the server's clock counts seconds. The cells made
    // below keep the default state, own.
    if (end <= 0 || end <= ServerSeconds() || !TD.getTable("ct_item").row(item->itemId)) continue;
    cells.push_back({.id = item->id, .itemId = item->itemId, .expireTime = item->expireTime});
  }
  return cells;
}

std::vector<GiftCell> ListCorpsGifts() {
  std::vector<GiftCell> cells;
  for (const auto& gift : gCorpsData.giftList) {
    cells.push_back({GetState(*gift), gift->giftId, gift->itemId, gift->expireTime, gift->providerName});
  }
  // The state goes before the time: a claimable gift that expires at 900 stands before a held one
  // that expires at 100. Gifts equal in both keep their order in giftList.
  std::ranges::stable_sort(cells, {}, [](const GiftCell& cell) { return std::pair(cell.state, cell.expireTime); });
  return cells;
}

// Indexes start at 0 but the names at 1, so index 0 is "res_anim1".
std::string GetCellName(int index) { return "res_anim" + ToText(index + 1); }
Ref<Node> GetCell(const Ref<Node>& row, int index) { return row->At(GetCellName(index)); }

// The cell of a row in which a button stands, from 0.
std::optional<std::size_t> FindCell(Ref<Node> node) {
  // The button may lie deep inside a cell, so this climbs from parent to parent until a name fits.
  // It ends without a result when there is no parent left.
  for (; node; node = node->getParent()) {
    for (int i = 0; i < kColumns; ++i) {
      if (node->getName() == GetCellName(i)) return i;
    }
  }
  return {};
}

class WindowCorpsGift : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("popup_gift_box_corps.ani", Size{460, 326});
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(rows_); },
         .files = {"popup_gift_box_corps_show.ani", "popup_gift_box_corps_res_line.ani",
                   "popup_gift_box_corps_res_line.ani"},
         .heights = {26, 25, 138},
         .kind = [this](int index) { return static_cast<int>(rows_[index].kind); },
         .show = [this](int index, const Ref<Node>& row) { ShowRow(rows_[index], row); },
         .click = [this](int index, const Ref<Node>& button) { ClickRow(rows_[index], button); }});
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      if (button->buttonType() == "xinxi") {
        OpenWindow(RuleTextParam{.content = tr("loc_guild_gift_rules_content")});
      }
    });
    callbackOnUpdate = [this](double) { giftEndTimeLabels_.Update(CountdownText); };
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    // Both sections are unfolded at each opening, whatever the player had folded before.
    isShowMyGift_ = isShowCorpsGift_ = true;
    UpdateUI(false);
    root->playAnimation("Push");
  }

  bool OnDoEvent(const Event& event) override {
    if (event.GetEvent() == EVENT_TYPE::e_event_type_corps_gift_send) UpdateUI(true);
    if (event.GetEvent() == EVENT_TYPE::e_event_type_corps_update_red_point) ShowClaimsLeft();  // as on a new day
    return true;
  }

 private:
  void ShowClaimsLeft() {
    root->At("remainder_label")->setString(tr("loc_guild_gift_get_times") + ToText(GetCorpsGiftClaimsLeft()));
  }

  void UpdateUI(bool isKeepPosition) {
    root->At("title/title_label")->setString(tr("loc_guild_gift_title"));
    ShowClaimsLeft();
    PrePareGiftData();
    // Must come before the refresh, because the rows drawn there register their labels anew in
    // ShowGift. Cleared afterwards, the new countdowns would be lost.
    giftEndTimeLabels_.Clear();
    list_->refresh(!isKeepPosition);
  }

  void PrePareGiftData() {
    rows_.clear();
    AddSection(1, "loc_guild_my_gift", "loc_guild_gift_no_gift_self", isShowMyGift_, ListOwnGifts());
    AddSection(2, "loc_guild_others_gift", "loc_guild_gift_no_gift_other", isShowCorpsGift_, ListCorpsGifts());
  }

  void AddSection(int section, const char* name, const char* emptyText, bool isUnfolded,
                  const std::vector<GiftCell>& cells) {
    // The bar is added even if the section is folded, as it holds the button that unfolds it
    // again.
    rows_.push_back({kBar, section, tr(name), {}});
    if (!isUnfolded) return;
    if (cells.empty()) rows_.push_back({kEmpty, section, tr(emptyText), {}});
    for (std::size_t i = 0; i < cells.size(); ++i) {
      // Starts a new row at each fourth gift, so six gifts make a row of 4 and one of 2. Index 0
      // starts one too, which keeps the gifts out of the bar's row.
      if (i % kColumns == 0) rows_.push_back({kGifts, section, "", {}});
      rows_.back().cells.push_back(cells[i]);
    }
  }

  // ---- Rows ----

  void ShowRow(const GiftRow& data, const Ref<Node>& row) {
    switch (data.kind) {
      case kBar: {
        row->At("box_label")->setString(data.text);
        const bool isUnfolded = data.section == 1 ? isShowMyGift_ : isShowCorpsGift_;
        row->At("btn_anim")->setSkin(isUnfolded ? "triangle_upward_white3" : "triangle_pulldown_white3");
        row->At("btn_anim")->playLoop("Push");
        break;
      }
      case kEmpty:
        row->playAnimation("empty");
        row->At("empty_label")->setString(data.text);
        // Empty rows and gift rows share one layout file, so the gift cells have to be hidden
        // here.
        for (int i = 0; i < kColumns; ++i) GetCell(row, i)->setVisible(false);
        break;
      case kGifts:
        row->playAnimation("box");
        for (int i = 0; i < kColumns; ++i) {
          // Set both ways, because the row may have shown another number of gifts. In a row of
          // two, cells 0 and 1 are visible and the others hidden.
          GetCell(row, i)->setVisible(i < Count(data.cells));
          if (i < Count(data.cells)) ShowGift(data.cells[i], GetCell(row, i));
        }
        break;
    }
  }

  void ShowGift(const GiftCell& gift, const Ref<Node>& cell) {
    const GiftLook& look = GetLook(gift.state);
    const Ref<ConfigRow> item = TD.getTable("ct_item").row(gift.itemId);
    cell->At("number_label")
        ->setString("{T=rich/diamond_12.png}" + ToText(item ? item->intValue("item_para1") : std::int64_t(0)));
    cell->At("box_label")->setString(Local::GetItemName(gift.itemId));
    cell->At("name_label")->setString(gift.provider);
    cell->At("btn_anim")->setSkin(look.skin);
    cell->At("btn_anim/btn_label")->setString(tr(look.label));
    const Ref<Node> time = cell->At("time_label");
    const std::int64_t end = gift.expireTime / 1000;
    time->setVisible(look.isCounting);
    giftEndTimeLabels_.Set(time, look.isCounting ? end : 0);
    // Sets the text now rather than wait for the next update. An end already past, or none at all,
    // counts as 0 seconds, not as a negative time.
    if (look.isCounting) time->setString(CountdownText(end > 0 ? std::max<std::int64_t>(end - ServerSeconds(), 0) : 0));
  }

  void ClickRow(const GiftRow& row, const Ref<Node>& button) {
    if (button->buttonType() == "sanjiao" && row.kind == kBar) {
      bool& isUnfolded = row.section == 1 ? isShowMyGift_ : isShowCorpsGift_;
      isUnfolded = !isUnfolded;
      // This rebuilds rows_, to which row refers, so row must not be used after the call.
      UpdateUI(true);
    } else if (button->buttonType() == "queren") {
      const auto cell = FindCell(button);
      // The last row may have fewer gifts than cells, and a bar or an empty row has none, so the
      // index is checked first.
      if (cell && *cell < row.cells.size()) ClickGift(row.cells[*cell]);
    }
  }

  // The meaning of id depends on the state: for own it is the player's item, which HandOut needs,
  // and for the others the alliance's gift. A held gift does not react.
  void ClickGift(const GiftCell& gift) {
    switch (gift.state) {
      case GiftState::own: HandOut(gift.id); break;
      case GiftState::claimable: Claim(gift.id); break;
      case GiftState::held: break;
      case GiftState::done: OpenWindow(CorpsGiftDetailParam{gift.id}); break;
    }
  }

  // ---- Requests ----

  void HandOut(std::int64_t id) {
    // The list changes with the push that goes to all members.
    RequestSendCorpsGift(id, [] { GlobleFunc.ShowNormalMessageOnMessageLayer(tr("loc_guild_gift_send_tips")); });
  }

  void Claim(std::int64_t giftId) {
    if (GetCorpsGiftClaimsLeft() <= 0) return WarnKey("loc_guild_gift_no_times");
    // The answer's values are not looked at. The redraw works out each gift's state again from the
    // data and keeps the scroll position.
    RequestReceiveCorpsGift(
        giftId, WhileShown(this, [](WindowCorpsGift& window, bool, const Ref<Award>&) { window.UpdateUI(true); }));
  }

  bool isShowMyGift_ = true, isShowCorpsGift_ = true;
  std::vector<GiftRow> rows_;
  CountdownLabels giftEndTimeLabels_;
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowCorpsGift> kCorpsGift(kCorpsGiftWindow);

}  // namespace
