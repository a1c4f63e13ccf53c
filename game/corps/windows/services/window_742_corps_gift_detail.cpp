/*
 * Shows who has claimed from one gift of the alliance, and how much. Opening looks up the gift by
 * its id, and UpdateUI fills the labels and has PrePareGiftLogsData turn the log into claims_,
 * with the best claim and whether the gift is full. The list is refreshed last, because ShowClaim
 * reads these three members.
 */
#include "game/corps/windows/services/window_742_corps_gift_detail.h"

#include <algorithm>
#include <string>
#include <vector>

#include "game/common/controls/list.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/rounding.h"
#include "game/corps/corps_services.h"
#include "host/config_table.h"
#include "host/data/player.h"

namespace {

constexpr char kDiamond[] = "{T=rich/diamond_12.png}";

class WindowCorpsGiftDetail : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("ui_gift_box_receive_state_crops.ani", Size{220, 300});
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(claims_); },
         .file = "ui_gift_box_receive_state_crops_res.ani",
         .heights = {20},
         .show = [this](int index, const Ref<Node>& row) { ShowClaim(claims_[index], row); }});
    // With no claims there is nothing to scroll.
    list_->callbackSliderCanScroll = [this] { return !claims_.empty(); };
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    UpdateUI(GetCorpsGiftDataByGiftId(ReadParam<CorpsGiftDetailParam>(param)->giftId));
    root->playAnimation("Push");
  }

 private:
  // A gift that the alliance no longer has shows without a log.
  void UpdateUI(const Ref<AllianceGiftRecord>& gift) {
    root->At("close_label")->setString(tr("loc_commander_recruit_show_close"));
    root->At("name_label")->setString(gift ? Local::GetItemName(gift->itemId) : "");
    root->At("player_name")->setString(gift ? gift->providerName : "");
    PrePareGiftLogsData(gift);
    list_->refresh(true);
  }

  void PrePareGiftLogsData(const Ref<AllianceGiftRecord>& gift) {
    // All that depends on the gift is reset before the return for a missing one; otherwise the
    // claims and totals of a gift shown earlier could stay.
    claims_.clear();
    best_ = 0;
    isFull_ = false;
    root->At("diamond_label")->setString("");
    root->At("receive_label")->setString("");
    if (!gift) return;

    const Ref<ConfigRow> item = TD.getTable("ct_item").row(gift->itemId);
    const std::int64_t total = item ? item->intValue("item_para1") : 0;
    const std::int64_t limit = item ? item->intValue("item_para2") : 0;
    double sum = 0;
    for (const std::string& log : gift->logs) {
      claims_.push_back(ReadGiftClaim(log));
      sum += static_cast<double>(claims_.back().diamonds);
      best_ = std::max(best_, claims_.back().diamonds);
    }
    isFull_ = std::ssize(claims_) == limit;
    // All shares are gone and none is the player's. He then reads that the gift is finished, in
    // place of its total of diamonds.
    const bool isMissed = std::ssize(claims_) >= limit && std::ranges::none_of(claims_, IsOwn);
    root->At("diamond_label")->setString(isMissed ? tr("loc_guild_gift_finished") : kDiamond + ToText(total));
    // Gives the claims against the limit, then the diamonds claimed against the total: claims of
    // 30 and 50 from a gift of 200 end in "80/200".
    root->At("receive_label")
        ->setString(tr("loc_guild_gift_get_info", {claims_.size(), limit}) + kDiamond + ToText(ToCount(sum)) + "/" +
                    ToText(total));
  }

  static bool IsOwn(const GiftClaim& claim) { return claim.playerId == DataPlayer.GetPlayerID(); }

  void ShowClaim(const GiftClaim& claim, const Ref<Node>& row) const {
    row->setSkin(IsOwn(claim) ? "own" : "ordinary");
    row->At("name_label")->setString(claim.name);
    row->At("number_label")->setString(ToText(claim.diamonds));
    row->At("best_label")->setString(tr("loc_guild_gift_best"));
    // The best claim is marked once the gift is full, as a later claim could still beat it. Equal
    // claims share the mark: of 30, 50 and 50, both 50s get it.
    row->At("best_label")->setVisible(isFull_ && claim.diamonds == best_);
  }

  std::vector<GiftClaim> claims_;
  std::int64_t best_ = 0;
  bool isFull_ = false;
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowCorpsGiftDetail> kCorpsGiftDetail(CorpsGiftDetailParam::kWindow);

}  // namespace
