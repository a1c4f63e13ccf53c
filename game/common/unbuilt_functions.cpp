/*
 * Weak definitions that let callers link and run while a feature has no body of its own. Each one
 * logs its name through NotBuilt and ignores its arguments; those with a result return an empty or
 * zero value. The included headers supply the declarations, and a definition replaces its
 * placeholder only if the parameter types match exactly, since C++ treats others as a separate
 * overload.
 */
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
// No callback is passed on in this group, so nothing happens after the log entry.
[[gnu::weak]] void BuildingAnimTest(const Ref<Node>&) { NotBuilt("BuildingAnimTest"); }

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
// The explicit return is needed, because running off the end of a function with a result is
// undefined. Callers get an empty text.
[[gnu::weak]] std::string SetSLGSpecialUnitStr(const RadarUnitDetails&, int) {
  NotBuilt("SetSLGSpecialUnitStr");
  return {};
}
// Callers that lay out by this width must cope with 0.
[[gnu::weak]] double SetSLGSpecialUnitWidth(const std::string&) {
  NotBuilt("SetSLGSpecialUnitWidth");
  return 0;
}
// The empty braces give a default-initialised result, whatever text and limit were passed.
[[gnu::weak]] SLGSpecialUnitText SetSLGSpecialUnitWidthMax(const std::string&, double) {
  NotBuilt("SetSLGSpecialUnitWidthMax");
  return {};
}
