#include "game/common/content_check.h"
#include "game/common/crash_report.h"
#include "game/common/explain_tips.h"
#include "game/common/focus.h"
#include "game/common/jump_func.h"
#include "game/common/points.h"
#include "game/common/scenes.h"
#include "game/common/skill_desc_script.h"
#include "game/common/slg_tips.h"
#include "game/common/texture_pool.h"
#include "game/common/unbuilt.h"
#include "game/common/utils.h"
#include "host/scroll_slider.h"

// ---- content_check.h ----

[[gnu::weak]] void TestHeroSkillDesc() { NotBuilt("TestHeroSkillDesc"); }
[[gnu::weak]] void TestEliteArmySkillDesc() { NotBuilt("TestEliteArmySkillDesc"); }
[[gnu::weak]] void BuildingAnimTest(const Ref<Node>&) { NotBuilt("BuildingAnimTest"); }

// ---- crash_report.h ----

[[gnu::weak]] void SendKeyToCrashReporter(const std::string&, const TextArg&) { NotBuilt("SendKeyToCrashReporter"); }

// ---- explain_tips.h ----

[[gnu::weak]] void ShowcouponDecTips(const Ref<Node>&) { NotBuilt("ShowcouponDecTips"); }
[[gnu::weak]] void ShowHeroWeaponTips(int, const Ref<Node>&) { NotBuilt("ShowHeroWeaponTips"); }
[[gnu::weak]] void ShowBindAccountSuccessView() { NotBuilt("ShowBindAccountSuccessView"); }
[[gnu::weak]] void ShowTimesSpeedUseBubble(const TimesSpeedUseParam&, std::function<void()>) {
  NotBuilt("ShowTimesSpeedUseBubble");
}

// ---- focus.h ----

[[gnu::weak]] void SetFocusArrow(int, const Point&) { NotBuilt("SetFocusArrow"); }
[[gnu::weak]] void FocusOneButton(const Ref<Node>&, int, const Point&, bool) { NotBuilt("FocusOneButton"); }
[[gnu::weak]] void FocusOneButton2(const Ref<Node>&) { NotBuilt("FocusOneButton2"); }
[[gnu::weak]] void FocusOneBuilding(std::int64_t) { NotBuilt("FocusOneBuilding"); }
[[gnu::weak]] void FocusOneBuildingBubble(std::int64_t) { NotBuilt("FocusOneBuildingBubble"); }
[[gnu::weak]] void FocusOneWorldMapHistoryBattle(std::int64_t, std::optional<std::int64_t>) {
  NotBuilt("FocusOneWorldMapHistoryBattle");
}
[[gnu::weak]] void TriggerMoveToObject(std::int64_t, const MoveToObjectParam&) { NotBuilt("TriggerMoveToObject"); }
[[gnu::weak]] void TryFocusOneObjectByBuildingId(std::int64_t, const MoveToObjectParam&) {
  NotBuilt("TryFocusOneObjectByBuildingId");
}
[[gnu::weak]] void OpenOneBuildingMenu(std::int64_t) { NotBuilt("OpenOneBuildingMenu"); }
[[gnu::weak]] void OpenOneBuildingMenuByBuildingId(std::int64_t) { NotBuilt("OpenOneBuildingMenuByBuildingId"); }
[[gnu::weak]] void CheckSpeedUpGuide(std::optional<std::int64_t>) { NotBuilt("CheckSpeedUpGuide"); }
[[gnu::weak]] bool IsCanOpenHeroRecruit(bool, bool) {
  NotBuilt("IsCanOpenHeroRecruit");
  return true;
}

// ---- jump_func.h ----

[[gnu::weak]] Ref<GUIScrollSlider> StrongJump(const Ref<Node>&) {
  NotBuilt("StrongJump");
  return {};
}

// ---- points.h ----

[[gnu::weak]] double GetTwoPointDistance(const Point&, const Point&) {
  NotBuilt("GetTwoPointDistance");
  return 0;
}
[[gnu::weak]] double GetAngleByPos(const Point&, const Point&) {
  NotBuilt("GetAngleByPos");
  return 0;
}
[[gnu::weak]] double GetAngleByPos2(const Point&, const Point&) {
  NotBuilt("GetAngleByPos2");
  return 0;
}
[[gnu::weak]] double ConvertAngle(double, const Point&, const Point&) {
  NotBuilt("ConvertAngle");
  return 0;
}

// ---- scenes.h ----

[[gnu::weak]] bool Utils::GetCurSceneIsCanShowTips() {
  NotBuilt("GetCurSceneIsCanShowTips");
  return false;
}
[[gnu::weak]] bool IsSceneView() {
  NotBuilt("IsSceneView");
  return false;
}
[[gnu::weak]] void EnterMainCityScene(std::function<void()> callback) { NotBuilt("EnterMainCityScene", callback); }
[[gnu::weak]] void EnterWorldMapScene(std::optional<std::int64_t>, std::optional<std::int64_t>) {
  NotBuilt("EnterWorldMapScene");
}
[[gnu::weak]] void PlayCityBgMusic() { NotBuilt("PlayCityBgMusic"); }

// ---- skill_desc_script.h ----

[[gnu::weak]] std::optional<std::string> ExcuteDescScript(const std::string&, const std::string&,
                                                          const ScriptValue::Record&) {
  NotBuilt("ExcuteDescScript");
  return {};
}
[[gnu::weak]] std::optional<std::string> ExcuteHeroSkillDescScript(const std::string&, const SkillDescParam&) {
  NotBuilt("ExcuteHeroSkillDescScript");
  return {};
}
[[gnu::weak]] std::optional<std::string> ExcuteEliteSkillDescScript(const std::string&,
                                                                    const std::vector<NamedValue>&) {
  NotBuilt("ExcuteEliteSkillDescScript");
  return {};
}

// ---- slg_tips.h ----

[[gnu::weak]] void ShowSLGTeamHeroFight(const SLGTeamTipParam&) { NotBuilt("ShowSLGTeamHeroFight"); }
[[gnu::weak]] void ShowSLGTeamHeroGather(const SLGTeamTipParam&) { NotBuilt("ShowSLGTeamHeroGather"); }
[[gnu::weak]] void ShowSLGMailHeroAndEliteFight(const SLGMailFightTipParam&) {
  NotBuilt("ShowSLGMailHeroAndEliteFight");
}
[[gnu::weak]] void UpdateArmyItem(const Ref<Node>&, const SLGReportTroop&) { NotBuilt("UpdateArmyItem"); }
[[gnu::weak]] void UpdateArmyItemProgress(const Ref<Node>&, const SLGReportTroop&) {
  NotBuilt("UpdateArmyItemProgress");
}
[[gnu::weak]] void UpdateSLGMailHeroHead(const Ref<Node>&, const SLGReportHero&, const std::string&, bool,
                                         const Ref<SLGReportEntry>&) {
  NotBuilt("UpdateSLGMailHeroHead");
}
[[gnu::weak]] void UpdateSLGMailHeroHp(const Ref<Node>&, const SLGRoundHero&, const SLGReportHero&) {
  NotBuilt("UpdateSLGMailHeroHp");
}
[[gnu::weak]] void ShowSLGSpecialUnit(const SLGSpecialUnitTipParam&) { NotBuilt("ShowSLGSpecialUnit"); }
[[gnu::weak]] std::string SetSLGSpecialUnitStr(const RadarUnitDetails&, int) {
  NotBuilt("SetSLGSpecialUnitStr");
  return {};
}
[[gnu::weak]] double SetSLGSpecialUnitWidth(const std::string&) {
  NotBuilt("SetSLGSpecialUnitWidth");
  return 0;
}
[[gnu::weak]] SLGSpecialUnitText SetSLGSpecialUnitWidthMax(const std::string&, double) {
  NotBuilt("SetSLGSpecialUnitWidthMax");
  return {};
}

// ---- texture_pool.h ----

[[gnu::weak]] void TexturePool::ShowFrame(const Ref<Node>&, const std::string&) { NotBuilt("TexturePool::ShowFrame"); }
[[gnu::weak]] void TexturePool::LoadTextureFromFrame(const std::string&) {
  NotBuilt("TexturePool::LoadTextureFromFrame");
}
[[gnu::weak]] void TexturePool::LoadTextureFile(const std::string&) { NotBuilt("TexturePool::LoadTextureFile"); }
[[gnu::weak]] void TexturePool::setPoolSize(int) { NotBuilt("TexturePool::setPoolSize"); }
[[gnu::weak]] void TexturePool::clean() { NotBuilt("TexturePool::clean"); }
[[gnu::weak]] void CreateTexturePools() { NotBuilt("CreateTexturePools"); }
