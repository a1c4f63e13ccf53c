// The tab for dismantling a piece: what it is, and what it yields.
#include <fmt/format.h>

#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/common/timeutils.h"
#include "game/common/warnings.h"
#include "game/common/while_shown.h"
#include "game/common/windows/window_207_confirm_today_not_prompt.h"
#include "game/equip/data_equip.h"
#include "game/equip/equip_attributes.h"
#include "game/equip/equip_messages.h"
#include "game/equip/equip_quality.h"
#include "game/equip/windows/workshop/workshop.h"
#include "game/icons/equip_icons.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/net/network.h"
#include "host/platform.h"

namespace {

// When the player last asked not to be asked again that day.
std::string GetConfirmKey() { return "Hero_Equip_Decompose_Confirm_" + ToText(DataPlayer.GetPlayerID().value_or(0)); }

// The time is kept as text, in seconds of the server's clock, and compared with that same clock.
// If nothing is stored or the text isn't a number, the time counts as 0, which isn't today, so the
// player is asked.
bool MustAsk() {
  const std::string last = PreferencesStore.getStringForKey(GetConfirmKey(), "0");
  return !timeutils::isSameDay(ServerSeconds(), ToWholeNumber(last).value_or(0));
}

// Keeps no selection of its own. Each action asks the window which piece is selected at that
// moment, and from there on passes just the ID.
class DecomposeTab final : public WorkshopTab {
 public:
  using WorkshopTab::WorkshopTab;

  void UpdateEquipInfo() override;
  void OnClick(const Ref<Node>& button) override {
    if (button->buttonType() == "queren") EquipDecompose();
  }

 private:
  void EquipDecompose();
  void Decompose(std::int64_t equipId);
};

void DecomposeTab::UpdateEquipInfo() {
  const Ref<HeroEquipRecord> equip = window.GetSelectedEquip();
  if (!equip) return window.ShowEmpty(tr("loc_hero_equipment_none_to_dismiss"));
  // Relies on the window having a selected entry whenever it has a selected piece.
  const ConfigRow& design = *window.GetSelected()->equipCfg;
  ShowEquipIcon2(panel->At("icon_anim"), DescribeEquip(*equip));
  panel->At("material_label")->setString(tr("loc_hero_equipment_dismiss_item"));
  // The flag is true here for what a piece yields; the tab for making passes false for what one
  // costs.
  window.ShowMaterials(design.Parsed("decompose_materials", SplitItemRewards), true);
  const Ref<Node> confirm = ButtonAt(panel, "queren");
  SetButtonLook(confirm, "blue_kc1");
  SetButtonText(confirm, tr("loc_hero_equipment_dismiss"));

  const Ref<Node> info = panel->At("info_anim");
  window.UpdateEquipBaseInfo(info);
  const std::string color = GetEquipNameQualityRichColor(equip->quality);
  const EquipBaseAttrInfo values = GetEquipBaseAttrValue(*equip);
  // Adds the raise in white behind a value, with three decimals: 1.5 is written as 1.500.
  const auto remark = [](double raise) {
    return "{C=#FFFFFF}  (" + tr("loc_commander_levelup_addition", {fmt::format("{:.3f}", raise)}) + ")";
  };
  info->At("name_label")->setString(color + tr(design.strValue("name")) + "  " + tr("loc_hero_level", {equip->lvl}));
  info->At("forge_label")->setString(color + GetEquipForgeText(*equip));
  info->At("score_label")->setString(GetEquipScoreText(*equip));
  ShowEquipAttributes(
      info, "loc_hero_equipment_attribute", GetEquipAttrText(values.curHpGearCfg, values.curHp, remark(values.hpRaise)),
      GetEquipAttrText(values.curAtkGearCfg, values.curAtk, remark(values.atkRaise)));
  SetButtonLook(ButtonAt(panel, "lock"), equip->lock ? "lock" : "open");
  window.ShowAdditions(panel, *equip);
}

void DecomposeTab::EquipDecompose() {
  const Ref<HeroEquipRecord> equip = window.GetSelectedEquip();
  // While a request for this same piece is under way another tap does nothing, so it isn't sent
  // twice.
  if (!equip || IsUnderWay(EquipDecomposeRequest{equip->id})) return;
  // Comes before the question, so the player isn't asked to confirm what would then be refused.
  if (equip->lock) return WarnKey("loc_hero_equipment_locked_tips");
  if (!MustAsk()) return Decompose(equip->id);
  // The ID is captured, so the answer applies to the piece he was asked about even if another is
  // selected by then. The lambda uses this tab, which may be gone when he answers; hence the
  // wrapping in WhileOpen.
  auto decompose = window.WhileOpen([this, id = equip->id] { Decompose(id); });
  OpenWindow(DailyConfirmParam{
      .title = tr("loc_hero_equipment_dismiss_title"),
      .content = tr("loc_hero_equipment_dismiss_content"),
      .onOK = [decompose](bool notToday) {
        decompose();
        // Stored on OK alone, so cancelling with the tick set leaves the question in place. It
        // uses nothing of the tab and needs no guard.
        if (notToday) PreferencesStore.setStringForKey(GetConfirmKey(), ToText(ServerSeconds()));
      }});
}

void DecomposeTab::Decompose(std::int64_t equipId) {
  // Just the refresh of the window depends on its being shown. The sound and the reward come in
  // any case, as the piece is gone even if the player has closed the window meanwhile.
  auto show = WhileShown(&window, [](WindowEquipMake& shown) { shown.OnEquipGone(); });
  RequestEquipDecompose(equipId, [show](const EquipDecomposeReply& reply) {
    show();
    SoundManager.PlayEffect(ENUM_SOUND_INDEX::sound_hero_equip_decompose);
    // A reply may carry no reward or an empty one, and then nothing is opened.
    if (reply.reward && reply.reward->HasGoods()) ShowReward(reply.reward);
  });
}

}  // namespace

// The class stays hidden in this file; the caller gets a WorkshopTab and owns it.
std::unique_ptr<WorkshopTab> CreateDecomposeTab(WindowEquipMake& window, const Ref<Node>& panel) {
  return std::make_unique<DecomposeTab>(window, panel);
}
