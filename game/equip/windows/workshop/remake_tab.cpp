// The tab for remaking a piece. The server rolls new values, which wait beside the piece until the player takes them or
// rolls again. He can also let it roll automatically until the result is good.
#include <utility>

#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/stringutils.h"
#include "game/common/warnings.h"
#include "game/common/while_shown.h"
#include "game/common/windows/window_201_confirm_dialog.h"
#include "game/equip/data_equip.h"
#include "game/equip/equip_attributes.h"
#include "game/equip/equip_messages.h"
#include "game/equip/equip_quality.h"
#include "game/equip/windows/workshop/workshop.h"
#include "game/guide/jump_func.h"
#include "game/icons/equip_icons.h"
#include "game/tips/equip_attr_tips.h"
#include "host/config_table.h"
#include "host/event.h"
#include "host/net/network.h"
#include "host/platform.h"

namespace {

// Reads the first entry alone, so the parsed list must not be empty. A missing ID or count becomes
// 0, and a count of 0 never falls short.
ItemCost GetCost(const ConfigRow& design) {
  const ItemCount& cost = design.Parsed("refresh_materials", SplitItemRewards).front();
  return {cost.id.value_or(0), cost.count.value_or(0)};
}

bool IsShort(const ItemCost& cost) { return GetItemNum(cost.itemId) < cost.itemNum; }

// Whether a result is too good to be thrown away unasked.
bool IsPrecious(const Ref<HeroEquipRecord>& offer) {
  constexpr int kGearToAskFor = 7;  // in ct_hero_equipment_config
  const auto row = TD.getTable("ct_hero_equipment_config").row(kGearToAskFor);
  // Without an offer or without the row there is nothing to ask about. The limit itself counts as
  // precious: if para were 8, a total of 8 would bring up the question and 7 would not.
  return offer && row && offer->totalGear >= row->intValue("para");
}

// No handler is given for cancelling, so a refusal leaves everything as it was.
void Ask(const char* question, std::function<void()> onOK) {
  OpenWindow(ConfirmDialogParam{
      .title = tr("loc_hero_equipment_reset_title"),
      .content = tr(question),
      .buttons = {tr("loc_confirm"), tr("loc_cancel")},
      .onOK = std::move(onOK)});
}

// A roll passes from EquipRemake, if need be through a question, to Remake, and the reply comes
// back to TakeOffer. The first tick is a wish; isContinuous_ says that a run is really going on,
// and it is set when the first offer has arrived. From then on the animation started in TakeOffer
// closes the circle: at its end OnIdleEnd calls EquipRemake again.
class RemakeTab final : public WorkshopTab {
 public:
  using WorkshopTab::WorkshopTab;

  void UpdateEquipInfo() override;
  // Clears the ticks along with the run, so the next roll is a single one without automatic
  // buying. It draws nothing; that is left to the caller.
  void Stop() override { selectContinuous_ = selectAutoBuy_ = isContinuous_ = false; }
  void OnClick(const Ref<Node>& button) override;
  void OnDoEvent(const Event& event) override;
  void OnIdleEnd() override {
    if (isContinuous_) EquipRemake(true);
  }

 private:
  void ShowPiece(const Ref<Node>& info, const HeroEquipRecord& shown, const HeroEquipRecord& piece);
  void ShowButtons(const ItemCost& cost, bool hasOffer);
  void ShowTick(int number);

  void SaveRemakeSelected(int number);
  void EquipRemake(bool isContinuous = false);
  void Remake(std::int64_t equipId);
  void TakeOffer(std::int64_t equipId, const Ref<HeroEquipRecord>& offer);
  void EndRun();
  void SaveRemakeResult();
  void Replace(std::int64_t equipId);

  const Ref<Node> piecePanel_ = PanelAt(panel, "fujia"), resultPanel_ = PanelAt(panel, "add", "fujia");
  bool selectContinuous_ = false, selectAutoBuy_ = false;  // the ticks
  bool isContinuous_ = false;                              // it rolls automatically
};

// ---- What it shows ----

void RemakeTab::UpdateEquipInfo() {
  const Ref<HeroEquipRecord> equip = window.GetSelectedEquip();
  if (!equip) return window.ShowEmpty(tr("loc_hero_equipment_none_to_reset"));
  // Looked up by the piece's ID and not taken from a reply, so an offer that was already waiting
  // when the tab opened is shown too.
  const Ref<HeroEquipRecord> offer = GetEquipRemakeRecord(equip->id);
  window.root->setSkin(offer ? "recover" : "recover_empty");
  if (offer) ShowPiece(resultPanel_, *offer, *equip);
  ShowButtons(GetCost(*window.GetSelected()->equipCfg), static_cast<bool>(offer));
  for (const int number : {1, 2}) ShowTick(number);
  ShowPiece(piecePanel_, *equip, *equip);
  ShowButton(ButtonAt(piecePanel_, "fujia"), false);
}

// The piece itself, or what it may become, with arrows that compare the two.
void RemakeTab::ShowPiece(const Ref<Node>& info, const HeroEquipRecord& shown, const HeroEquipRecord& piece) {
  // It is the identity of the two objects that counts, not their values. UpdateEquipInfo passes
  // the same piece twice for the left side of this choice; a copy with equal values would be shown
  // as an offer.
  const bool isOffer = &shown != &piece;
  window.UpdateEquipBaseInfo(info);
  ShowEquipIcon(info->At("icon_anim"), DescribeEquip(shown));
  const std::string color = GetEquipNameQualityRichColor(shown.quality);
  info->At("name_label")->setString(color + tr(window.GetSelected()->equipCfg->strValue("name")));
  info->At("forge_label")->setString(color + GetEquipForgeText(shown));
  info->At("score_label")->setString(GetEquipScoreText(shown) + GetEquipCompareMark(shown.quality, piece.quality));

  // Both are worked out with the same second argument, so the arrows compare like with like.
  const EquipBaseAttrInfo values = GetEquipBaseAttrValue(shown, 1), before = GetEquipBaseAttrValue(piece, 1);
  const auto describe = [&](const Ref<ConfigRow>& gear, double value, double lowest, double highest, double old) {
    return GetEquipAttrText(gear, value, "{C=#FFFFFF}  " + GetEquipAttrRangeText(lowest, highest)) +
           (isOffer ? "  " + GetEquipCompareMark(value, old) : "");
  };
  ShowEquipAttributes(info, "loc_hero_equipment_init_attribute",
                      describe(values.curHpGearCfg, values.curHp, values.minHp, values.maxHp, before.curHp),
                      describe(values.curAtkGearCfg, values.curAtk, values.minAtk, values.maxAtk, before.curAtk));
  // The additions of an offer are shown against those the piece has now; the piece itself has
  // nothing to be compared with.
  if (isOffer) {
    window.ShowAdditions(info, shown, WindowEquipMake::kRemakeTags, piece.addition);
  } else {
    window.ShowAdditions(info, shown);
  }
  // With an offer the tip tells how often the piece has been rolled, or 0 if no count is known.
  info->At("tip_label")
      ->setString(isOffer ? tr("loc_hero_equipment_reset_info", {GetEquipRemakeCount(piece.id).value_or(0)})
                          : tr("loc_hero_equipment_reset_info_2"));
}

void RemakeTab::ShowButtons(const ItemCost& cost, bool hasOffer) {
  const Ref<Node> buttons = GroupAt(panel, "btn");
  // During a run the skin stays "btn1" even if an offer is waiting, in keeping with
  // SaveRemakeResult, which refuses to take one then.
  buttons->setSkin(hasOffer && !isContinuous_ ? "btn2" : "btn1");
  const std::string price = (IsShort(cost) ? " {C=#FF6D5A}" : " {C=#FFFFFF}") + ToText(cost.itemNum);
  // The run is tested first, because a run has an offer as well and its button must read as stop.
  // The price appears just in the labels that lead to a roll.
  SetButtonText(ButtonAt(panel, "btn", "1"),
                isContinuous_ ? tr("loc_hero_equipment_reset_stop")
                : hasOffer    ? tr("loc_hero_equipment_continue_reset_button", {price})
                              : tr("loc_hero_equipment_reset_button", {price}));
  SetButtonText(ButtonAt(panel, "btn", "2"), tr("loc_hero_equipment_replace_button"));
}

void RemakeTab::ShowTick(int number) {
  SetButtonLook(ButtonAt(panel, "tick", ToText(number)),
                (number == 1 ? selectContinuous_ : selectAutoBuy_) ? "activation" : "not_activation");
  panel->At("tick_label" + ToText(number))
      ->setString(tr(number == 1 ? "loc_hero_equipment_reset_auto" : "loc_hero_equipment_reset_auto_buy"));
}

// ---- What the player does ----

void RemakeTab::OnClick(const Ref<Node>& button) {
  const std::string& type = button->buttonType();
  const int number = GetButtonNumber(*button);
  // Button 1 stops a run and otherwise rolls. The run has to be tested first, since EquipRemake
  // ignores a tap while one is going on. Stop doesn't redraw, hence the second call.
  if (type == "btn" && number == 1 && isContinuous_) {
    Stop();
    UpdateEquipInfo();
  } else if (type == "btn") {
    number == 1 ? EquipRemake() : SaveRemakeResult();
  } else if (type == "tick") {
    SaveRemakeSelected(number);
  } else if (type == "pingfen") {
    ShowEquipAttrQualityTips(
        {.parent = piecePanel_->At("score_label"),
         .file = "tips_commander_equip_recover_quality.ani",
         .offsetPos = {6, 0}});
  }
}

void RemakeTab::OnDoEvent(const Event& event) {
  // The colour of the price depends on what the player owns, so a change in his items calls for a
  // redraw.
  if (event.GetEvent() == EVENT_TYPE::e_event_type_items_updated) UpdateEquipInfo();
}

void RemakeTab::SaveRemakeSelected(int number) {
  // A reference, so that flipping it changes the member itself. Remake reads the ticks at each
  // request, so a change doesn't affect a roll already sent.
  bool& isSelected = number == 1 ? selectContinuous_ : selectAutoBuy_;
  isSelected = !isSelected;
  ShowTick(number);
}

void RemakeTab::EquipRemake(bool isContinuous) {
  const Ref<HeroEquipRecord> equip = window.GetSelectedEquip();
  // Nothing happens without a piece, while a roll of this piece is under way, or when the player
  // taps during a run. The run's own call passes true and so gets by the last test.
  if (!equip || IsUnderWay(EquipRemakeRequest{equip->id}) || (isContinuous_ && !isContinuous)) return;
  const ItemCost cost = GetCost(*window.GetSelected()->equipCfg);
  // With automatic buying ticked a shortage is no obstacle here; the tick goes out with the
  // request.
  if (!selectAutoBuy_ && IsShort(cost)) {
    // The run must end before the return: no further roll will come to end it, and the button
    // would go on reading as stop.
    EndRun();
    if (!OpenSourceJumpView(SourceCfgType::item, cost.itemId)) {
      Warn("回炉材料不足");
    }
    return;
  }
  // Another roll gives up the offer that is waiting, so a precious one needs the player's consent.
  // This holds for a roll of the run as well. The question keeps the ID, so his answer applies to
  // the piece he was asked about.
  if (!IsPrecious(GetEquipRemakeRecord(equip->id))) return Remake(equip->id);
  Ask("loc_hero_equipment_reset_confirm_content", window.WhileOpen([this, id = equip->id] { Remake(id); }));
}

void RemakeTab::Remake(std::int64_t equipId) {
  // The reply doesn't hold on to this tab, which may have been replaced by then. It asks the
  // window for its present tab, and the cast yields null if that is of another kind, in which case
  // nothing is done.
  RequestEquipRemake(equipId, selectContinuous_, selectAutoBuy_,
                     WhileShown(&window, [equipId](WindowEquipMake& shown, const Ref<HeroEquipRecord>& offer) {
                       if (auto* tab = dynamic_cast<RemakeTab*>(&shown.GetTab())) tab->TakeOffer(equipId, offer);
                     }));
}

void RemakeTab::TakeOffer(std::int64_t equipId, const Ref<HeroEquipRecord>& offer) {
  constexpr int kGoodGear = 10;
  const Ref<HeroEquipRecord> equip = window.GetSelectedEquip();
  if (!equip || equip->id != equipId) return;  // the player has turned to something else
  // A reply without an offer ends a run; after a single roll EndRun changes nothing.
  if (!offer) return EndRun();
  // A total of 10 ends the run and clears the ticks, while 9 lets it go on. The flags have to be
  // settled before the redraw below, which picks the buttons by them.
  if (offer->totalGear >= kGoodGear) {
    Stop();
  } else if (selectContinuous_) {
    isContinuous_ = true;
  }
  SoundManager.PlayEffect(ENUM_SOUND_INDEX::sound_hero_equip_remake);
  window.root->playAnimation("idle");  // when it ends, an automatic run rolls again
  UpdateEquipInfo();
}

// It can't continue automatically.
void RemakeTab::EndRun() {
  // After a single roll the ticks stay as the player set them.
  if (!isContinuous_) return;
  // Unlike Stop, this leaves the tick for automatic buying alone.
  selectContinuous_ = isContinuous_ = false;
  UpdateEquipInfo();
}

void RemakeTab::SaveRemakeResult() {
  const Ref<HeroEquipRecord> equip = window.GetSelectedEquip();
  // Without a piece the offer is empty too, so the next line, which tests it first, doesn't reach
  // for the ID.
  const auto offer = equip ? GetEquipRemakeRecord(equip->id) : Ref<HeroEquipRecord>();
  if (!offer || isContinuous_ || IsUnderWay(EquipRemakeSaveRequest{equip->id})) return;
  // Equal quality is taken without a question: 4 in place of 4 goes straight through, 3 in place
  // of 4 is asked about. Just the quality counts here, not the score or the single values.
  if (offer->quality >= equip->quality) return Replace(equip->id);
  Ask("loc_hero_equipment_replace_confirm_content", window.WhileOpen([this, id = equip->id] { Replace(id); }));
}

void RemakeTab::Replace(std::int64_t equipId) {
  // The redraw goes through the window and names the page, so the callback needs nothing of this
  // tab.
  RequestSaveRemakeResult(
      equipId, true, WhileShown(&window, [](WindowEquipMake& shown) { shown.UpdateTab(Equip_Make_Page::Remake); }));
}

}  // namespace

std::unique_ptr<WorkshopTab> CreateRemakeTab(WindowEquipMake& window, const Ref<Node>& panel) {
  return std::make_unique<RemakeTab>(window, panel);
}
