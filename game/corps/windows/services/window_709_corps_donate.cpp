/*
 * Shows what the alliance has donated today and in total, takes donations of gold or diamonds from
 * a pressed or held button, and gives out reward boxes once the day's total reaches them. Limits,
 * prices and gains are read from the config tables, counts from gCorpsData. A press passes the
 * checks for a request under way, the day's limit and the payment before a request goes out; the
 * reply is stored, then booked and announced, and last the window is redrawn from the stored data.
 * Both donation buttons share one named timer on the root node and the isHeld_ flag.
 */
#include <algorithm>
#include <cmath>
#include <functional>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "game/common/controls/effect.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/rounding.h"
#include "game/common/stringutils.h"
#include "game/common/utils.h"
#include "game/common/warnings.h"
#include "game/common/while_shown.h"
#include "game/corps/corps_messages.h"
#include "game/corps/corps_services.h"
#include "game/corps/data_corps.h"
#include "game/corps/enums.h"
#include "game/corps/windows/services/window_715_corps_donate_bubble.h"
#include "game/items/award.h"
#include "game/items/price.h"
#include "game/player/resources.h"
#include "host/config_table.h"
#include "host/net/network.h"
#include "host/platform.h"

namespace {

constexpr auto kHold = "donate";  // the timer of a held button
// Used both for the bar's fill and for finding its left edge in PlaceBox, so the boxes go astray
// if only one of the two changes.
constexpr double kBarWidth = 410;

using DonateType = CorpsDonateRequest::Type;
using enum CorpsDonateRequest::Type;

// ---- The rules ----

double GetConst(int constKey) { return GetCorpsConstValue(constKey).value_or(0); }

// A field that ToNumber can't read becomes 0 instead of being dropped, so the entries after it
// keep their places in the daily lists.
std::vector<double> ReadNumbers(const std::string& text) {
  std::vector<double> numbers;
  for (const std::string& field : split(text, ",")) numbers.push_back(ToNumber(field).value_or(0));
  return numbers;
}

// A list's entry for the day's Nth donation, from 1; beyond the end, the last entry.
double GetDailyValue(int constKey, int number) {
  const Ref<ConfigRow> row = TD.getTable("ct_corps_config").row(constKey);
  if (!row) return 0;
  const std::vector<double>& values = row->Parsed("value", ReadNumbers);
  // Numbers count from 1, indices from 0: with three entries, number 5 is clamped to 3 and reads
  // index 2. The lower bound is needed as well, since GetNextNumber gives 0 when the limit is 0,
  // and that would read index -1.
  return values[std::clamp(number, 1, static_cast<int>(values.size())) - 1];
}

// A missing constant gives a limit of 0, which IsUsedUp takes as used up, so the donation is then
// closed and not unlimited.
int GetMaxDonations(DonateType type) {
  return static_cast<int>(
      GetConst(type == kGold ? CORPS_CONST_KEY::donate_gold_max : CORPS_CONST_KEY::donate_diamond_max));
}

// The member's own count for today: gold is kept in ordinaryDonate, diamonds in seniorDonate.
// Without a record, a default one stands in.
int GetDonations(DonateType type) {
  const MemberDonateRecord today = gCorpsData.memberDonateInfo.value_or(MemberDonateRecord());
  return type == kGold ? today.ordinaryDonate : today.seniorDonate;
}

bool IsUsedUp(DonateType type) { return GetDonations(type) >= GetMaxDonations(type); }

// The number of the next donation of diamonds; the last one when none is left.
int GetNextNumber() { return std::min(GetDonations(kDiamond) + 1, GetMaxDonations(kDiamond)); }

// Measured by the whole alliance's materials of the day, not by the member's share; meeting the
// amount exactly is enough.
bool IsReached(const ConfigRow& box) { return gCorpsData.allianceDonateInfo.todayMaterialNum >= box.intValue("res"); }

// The personal gain comes first here, while ShowGains takes the materials first. Both are plain
// doubles, so swapped arguments would compile unnoticed.
void ShowSuccess(double personal, double materials) {
  GlobleFunc.ShowNormalMessageOnMessageLayer(tr("loc_guild_donate_succ_tips", {personal, materials}));
}

// ---- The window ----

class Window_Corps_Donate : public WindowBase {
 public:
  void InitUI() override {
    InitModal("popup_contribute_corps.ani", Size{460, 270});
    root->At("title/title_label")->setString(tr("loc_guild_donate"));
    root->callbackButton = [this](const Ref<Node>& button, YXButtonEvent event) {
      const std::string& type = button->buttonType();
      // The two donation buttons need the touch phases to tell a short press from a held one, so
      // they are served before the next check drops what isn't a click.
      if (type == "jinbi") return Press(kGold, event);
      if (type == "zuanshi") return Press(kDiamond, event);
      if (event != YXButtonEventClick) return;
      if (type == "guanbi") GoBack();
      if (type == "jiangli") ClickRewardBox(button, GetButtonNumber(*button));
    };
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    // A timer or flag left from an earlier opening would carry an old hold into this one, and ids
    // left in justClaimed_ would replay a claim. The redraw reads that set, so the clearing comes
    // first.
    StopRepeating();
    isHeld_ = false;
    justClaimed_.clear();
    UpdateCorpsDonateInfo();
    PostEvent(EVENT_TYPE::e_event_trigger_event_enter_corps_donate_ui);
  }

  bool OnDoEvent(const Event& event) override {
    switch (event.GetEvent()) {
      case EVENT_TYPE::e_event_type_corps_receive_donate_push: UpdateCorpsDonateInfo(); break;
      case EVENT_TYPE::e_event_type_span_day_time_stamp: RequestCorpsDonate(ShowLater()); break;  // counted anew
      // These two are the events that donateGold gives to Cover as its resume; the second starts
      // the donation again with isUseDiamond set.
      case EVENT_TYPE::e_event_type_use_item_continue_corps_gold_donate: donateGold(false); break;
      case EVENT_TYPE::e_event_type_use_diamond_continue_corps_gold_donate: donateGold(true); break;
    }
    return true;
  }

 private:
  // ---- What it shows ----

  std::function<void()> ShowLater() {
    return WhileShown(this, [](Window_Corps_Donate& window) { window.UpdateCorpsDonateInfo(); });
  }

  // Redraws the whole content from gCorpsData and the config tables, so callers needn't know what
  // changed. It also empties justClaimed_ by way of ShowBoxes.
  void UpdateCorpsDonateInfo() {
    const AllianceDonateRecord& today = gCorpsData.allianceDonateInfo;
    const auto show = [this](const char* label, const char* text, double number) {
      root->At(label)->setString(tr(text) + GlobleFunc.FormatThousand(number));
    };
    show("people_label", "loc_guild_daily_donate_number", today.memberCount);
    show("today_label", "loc_guild_daily_donate_resouce", static_cast<double>(today.todayMaterialNum));
    show("total_label", "loc_guild_total_resouce", static_cast<double>(today.totalMaterialNum));
    ShowBar(
        root->At("progress"), kBarWidth,
        GetShare(static_cast<double>(today.todayMaterialNum), GetConst(CORPS_CONST_KEY::donate_daily_progress_max)));
    ShowBoxes();
    ShowGold();
    ShowDiamond();
  }

  // Boxes go by row order: the first row belongs to the "jiangli" button numbered 1, and
  // ClickRewardBox maps the number back the same way. A row without a button is skipped.
  void ShowBoxes() {
    static constexpr const char* kSkins[] = {"lower", "intermediate", "senior"};
    const double full = GetConst(CORPS_CONST_KEY::donate_daily_progress_max);
    const Ref<Node> bar = root->Find("progress");
    const auto& rows = TD.getTable("ct_corps_donate").m_rows;
    for (std::size_t i = 0; i < rows.size(); ++i) {
      const Ref<Node> button = FindButton(root, "jiangli", ToText(i + 1));
      if (!button) continue;
      const Ref<Node> box = GetButtonFace(button);
      const ConfigRow& row = *rows[i];
      const double need = row.doubleValue("res");
      // Distances are spread over 400, a little less than the bar's width. Where GetShare gives
      // 0.25, the box stands 100 from the start; the box that needs the full amount stands at 400
      // - 20 = 380, short of the bar's end.
      if (bar) PlaceBox(*bar, std::floor(GetShare(need, full) * 400) - (need == full ? 20 : 0), box, button);
      if (i < std::size(kSkins)) box->setSkin(kSkins[i]);
      const std::int64_t id = row.intValue("id");
      if (!GetCorpsDonateBoxRewardIsDraw(id)) {
        box->playAnimation(IsReached(row) ? "available" : "not_available");
      } else if (justClaimed_.contains(id)) {
        box->playAnimation("received");
      } else {
        box->playAnimation("received", -1, true);
      }
      box->At("number_label")->setString(GlobleFunc.FormatThousand(need));
    }
    // Emptied only after the loop, in which the boxes look themselves up. If it stayed filled, the
    // redraw after the next donation would show the claim as new again.
    justClaimed_.clear();
  }

  // So far from the bar's start. A button that lies beside its box goes with it.
  void PlaceBox(const Node& bar, double distance, const Ref<Node>& box, const Ref<Node>& button) const {
    const Ref<Node> area = box->getParent();
    // The bar's left edge is its position less the anchor's share of its width: at x 230 with
    // anchor 0.5 it is 230 - 205 = 25, and a distance of 100 leads to 125.
    double x = bar.getPosition().x - bar.getAnchorPoint().x * kBarWidth + distance;
    // Up to here x counts in the root's coordinates; a box with another parent needs it in that
    // parent's.
    if (area != root) x = area->convertToNodeSpace(root->convertToWorldSpace({x, 0})).x;
    if (button != box && button->getParent() == area) {
      // The button moves by the same step as the box, new x less old x. It must move before the
      // box, or the step would already be 0.
      button->setPositionX(button->getPosition().x + x - box->getPosition().x);
    }
    box->setPositionX(x);
  }

  void ShowGold() {
    ShowGains("gold_", "loc_guild_normal_donate_rewards", GetConst(CORPS_CONST_KEY::donate_gold_get_score),
              GetConst(CORPS_CONST_KEY::donate_gold_get_personal_score));
    ShowDonation(kGold, "jinbi", "green_kc1", "{T=rich/btn_consume_12_gold.png}", RESOURCE_CODE::GOLD,
                 GetConst(CORPS_CONST_KEY::donate_gold_cost));
  }

  void ShowDiamond() {
    // For diamonds, price and personal gain follow the number of the day's donation, while the
    // materials stay the same. With 2 of 5 made, the entries for number 3 are shown; with 5 of 5
    // they stay at number 5.
    const int number = GetNextNumber();
    ShowGains("diamond_", "loc_guild_diamond_donate_rewards", GetConst(CORPS_CONST_KEY::donate_diamond_get_score),
              GetDailyValue(CORPS_CONST_KEY::donate_diamond_get_personal_score, number));
    root->At("tips_label")->setString(tr("loc_guild_diamond_donate_tips"));
    ShowDonation(kDiamond, "zuanshi", "yellow_kc1", "{T=rich/btn_consume_12_diamond.png}", RESOURCE_CODE::DIAMOND,
                 GetDailyValue(CORPS_CONST_KEY::donate_diamond_cost, number));
  }

  void ShowGains(const std::string& prefix, const char* title, double materials, double personal) {
    root->At(prefix + "label")->setString(tr(title));
    root->At(prefix + "number_label1")->setString(GlobleFunc.FormatThousand(materials));
    root->At(prefix + "number_label2")->setString(GlobleFunc.FormatThousand(personal));
  }

  void ShowDonation(DonateType type, const char* buttonType, const char* skin, const char* picture, int resource,
                    double price) {
    const Ref<Node> button = ButtonAt(root, buttonType);
    SetButtonLook(button, IsUsedUp(type) ? "grey_kc1" : skin);
    // Red only tells that the stock is short. The button still reacts, as the decision falls in
    // Cover when it is pressed.
    const char* color = GetPlayerResource(resource) >= price ? "{C=#ffffff}" : "{C=#ff0000}";
    SetButtonText(button, tr("loc_guild_donate") + " (" + ToText(GetDonations(type)) + "/" +
                              ToText(GetMaxDonations(type)) + ")" + picture + color + GlobleFunc.FormatThousand(price));
  }

  // A donation that counts double.
  void AddCommanderUpgradeEffect() {
    const Ref<Node> effect = Node::createNodeFromFile("tips_critical_blow_corps.ani");
    effect->At("tips_label")->setString(tr("loc_guild_donate_critical"));
    PlayEffectOnce(root, effect, "Animation", 100);
  }

  // ---- The buttons: a short press donates once, a held one again and again ----

  void Press(DonateType type, YXButtonEvent event) {
    // Touch down starts a timer of 0.2 seconds. Released after 0.1, it has not fired and the
    // release itself donates once. Released after 0.5, it has fired at about 0.2 and 0.4, Repeat
    // has tried to donate twice, and the release only stops it.
    switch (event) {
      case YXButtonEventTouchDown:
        StopRepeating();
        isHeld_ = false;
        // With none left no timer starts, so isHeld_ stays false and the release still reaches
        // CanDonate, which tells the player why nothing happens.
        if (!IsUsedUp(type)) WaitToRepeat(type);
        break;
      case YXButtonEventTouchUpInside:
        StopRepeating();
        if (!std::exchange(isHeld_, false)) Donate(type);
        break;
      // Sliding off the button before letting go cancels a press that has not begun to repeat.
      case YXButtonEventTouchUpOutside:
        StopRepeating();
        isHeld_ = false;
        break;
      default: break;
    }
  }

  void WaitToRepeat(DonateType type) {
    root->scheduleOnce([this, type] { Repeat(type); }, 0.2, kHold);
  }

  void Repeat(DonateType type) {
    // The limit can be reached between two turns. With the flag cleared, the release goes through
    // Donate once more and brings up the warning.
    if (IsUsedUp(type)) {
      isHeld_ = false;
      return;
    }
    isHeld_ = true;
    // Scheduled before donating, because Donate may call StopRepeating when the limit is reached
    // or the payment isn't covered. The other way round, the timer would be set after that stop
    // and the repetition would go on.
    WaitToRepeat(type);
    Donate(type);
  }

  // When the repetition ends, the button is still held: letting go of it must not ask the player a second time.
  void StopRepeating() { root->unschedule(kHold); }

  void Donate(DonateType type) { type == kGold ? donateGold(false) : donateDiamond(); }

  // More than a check: a refusal also warns the player and ends the repetition, so it belongs
  // right before a donation and not in drawing code.
  bool CanDonate(DonateType type) {
    if (!IsUsedUp(type)) return true;
    WarnKey("loc_guild_donate_failed_tips");
    StopRepeating();
    return false;
  }

  // ---- Donations ----

  void donateGold(bool isUseDiamond) {
    // A turn that comes while the same request is under way is dropped without a word, and the
    // held button goes on at a later turn. This is tested first, since the counts behind CanDonate
    // are still the old ones then.
    if (IsUnderWay(CorpsDonateRequest{kGold, isUseDiamond}) || !CanDonate(kGold)) return;
    const auto payment =
        Cover({.gold = GetConst(CORPS_CONST_KEY::donate_gold_cost),
               .resume = {.useDiamond = EVENT_TYPE::e_event_type_use_diamond_continue_corps_gold_donate,
                          .useItem = EVENT_TYPE::e_event_type_use_item_continue_corps_gold_donate}},
              isUseDiamond);
    // The repetition has to end here, or a held button would go through Cover again 0.2 seconds
    // later.
    if (!payment) return StopRepeating();
    // Runs only when a reply has come, so a failed request books nothing.
    RequestDonate(kGold, isUseDiamond, [payment](const CorpsDonateReply&) {
      payment->Book();
      ShowSuccess(GetConst(CORPS_CONST_KEY::donate_gold_get_personal_score),
                  GetConst(CORPS_CONST_KEY::donate_gold_get_score));
      SoundManager.PlayEffect(ENUM_SOUND_INDEX::MUSIC_GOLD_COLLECT);
    });
  }

  void donateDiamond() {
    if (IsUnderWay(CorpsDonateRequest{kDiamond}) || !CanDonate(kDiamond)) return;
    const int number = GetNextNumber();
    const auto getPrice = [](int donation) {
      return Price{.diamonds = GetDailyValue(CORPS_CONST_KEY::donate_diamond_cost, donation)};
    };
    if (!Cover(getPrice(number))) return StopRepeating();
    // Wrapped before the request, so that the reply below uses no member itself: the price is paid
    // and the gain announced without touching the window.
    const std::function<void()> showCritical = WhileOpen([this] { AddCommanderUpgradeEffect(); });
    RequestDonate(kDiamond, false, [=](const CorpsDonateReply& reply) {
      // The number may differ from the one shown, as after midnight.
      const int made =
          reply.memberDonate ? std::min(reply.memberDonate->seniorDonate, GetMaxDonations(kDiamond)) : number;
      // If number 4 was on display but the reply counts 1, the price of the first entry is paid.
      // The gain below goes by the same number.
      Pay(getPrice(made));
      // Without a factor in the reply the gain counts once. A factor of 2 turns 15 into 30 and
      // brings the effect; 1.5 would give 22.5, shown as 22, without it.
      const double times = reply.critical.value_or(1);
      ShowSuccess(RoundDown(GetDailyValue(CORPS_CONST_KEY::donate_diamond_get_personal_score, made) * times),
                  RoundDown(GetConst(CORPS_CONST_KEY::donate_diamond_get_score) * times));
      if (times == 2) showCritical();
      SoundManager.PlayEffect(ENUM_SOUND_INDEX::MUSIC_DIAMOND_COLLECT);
    });
  }

  void RequestDonate(DonateType donateType, bool useDiamond, std::function<void(const CorpsDonateReply&)> callback) {
    const auto store = WhileMember([](const CorpsDonateReply* reply) {
      if (!reply) return;
      SetCorpsAllianceDonateInfo(reply->allianceDonate);
      SetCorpsMemberDonateInfo(reply->memberDonate);
      CalculateCorpsDonateRedPoint();
    });
    SendRequest(CorpsDonateRequest{donateType, useDiamond},
                [=, callback = std::move(callback), show = ShowLater()](const CorpsDonateReply* reply) {
                  // The order matters: store puts the new counts in place, the callback books the
                  // payment, and the redraw comes last so that it reads both. Store checks for a
                  // missing reply itself.
                  store(reply);
                  if (!reply) return;
                  callback(*reply);
                  show();
                });
  }

  // ---- The boxes ----

  void ClickRewardBox(const Ref<Node>& button, int boxIdx) {
    const auto& rows = TD.getTable("ct_corps_donate").m_rows;
    if (boxIdx < 1 || boxIdx > std::ssize(rows)) return;
    const ConfigRow& box = *rows[boxIdx - 1];
    // A box not yet reached, or claimed before, opens the bubble with its rewards instead.
    if (!GetCorpsDonateBoxRewardIsDraw(box.intValue("id")) && IsReached(box)) return Claim(box.intValue("id"));
    OpenWindow(CorpsDonateBubbleParam{
        .rewards = box.strValue("reward"), .position = button->getParent()->convertToWorldSpace({20, 8})});
  }

  void Claim(std::int64_t boxId) {
    const std::function<void(std::set<std::int64_t>)> show =
        WhileShown(this, [](Window_Corps_Donate& window, std::set<std::int64_t> claimed) {
          window.justClaimed_ = std::move(claimed);
          window.UpdateCorpsDonateInfo();
        });
    const auto store = WhileMember([show](const CorpsDonateBoxReply* reply) {
      if (!reply) return;
      std::set<std::int64_t> claimed;
      for (const std::int64_t id : reply->claimed) {
        // The reply may name boxes that are already marked. If 1 and 2 are known and it lists 1, 2
        // and 3, only 3 is added and animated as new.
        if (GetCorpsDonateBoxRewardIsDraw(id)) continue;
        AddCorpsDonateBoxId(id);
        claimed.insert(id);
      }
      CalculateCorpsDonateRedPoint();
      show(claimed);
    });
    SendRequest(CorpsDonateBoxRequest{boxId}, [store](const CorpsDonateBoxReply* reply) {
      if (!reply) return;
      HandleRewardData(reply->award);
      store(reply);
      if (reply->award) ShowReward(reply->award);
    });
  }

  bool isHeld_ = false;  // the button has repeated at least once
  // Ids from the latest claim, kept only until the next ShowBoxes.
  std::set<std::int64_t> justClaimed_;
};

const RegisterWindow<Window_Corps_Donate> kCorpsDonate(kCorpsDonateWindow);

}  // namespace
