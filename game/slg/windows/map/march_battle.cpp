// Marches that fight: who attacks whom, their bars, the damage, and how it ends.
#include <cmath>
#include <random>

#include "game/common/localization.h"
#include "game/common/points.h"
#include "game/common/record_list.h"
#include "game/common/utils.h"
#include "game/player/config_models.h"
#include "game/player/player_records.h"
#include "game/slg/enums.h"
#include "game/slg/windows/map/marches.h"

namespace {

// Just below kMarchTipZOrder, so names on the same map node cover heads and damage numbers.
constexpr int kMarkZOrder = 29'000;
constexpr double kBeside = 80;  // the distance of a head from its fighter
constexpr char kExplosion[] = "bombEff", kBlast[] = "4x4", kAttack[] = "attack";

int Roll(int low, int high) {
  static std::mt19937 random{std::random_device{}()};  // only looks depend on it
  return std::uniform_int_distribution(low, high)(random);
}

void PlayUnlessPlaying(const Ref<Node>& node, const std::string& animation) {
  if (node->getCurrentAnimation() != animation) node->playLoop(animation);
}

// ---- Heads ----

void FillBar(const Ref<Node>& head, const char* bar, double share) {
  constexpr double kWidth = 46, kHeight = 10;
  // Rounded down to whole units: a share of 0.5 gives 23 of 46, and 0.01 gives 0.
  head->At(bar)->setContentSize({std::floor(share * kWidth), kHeight});
}
void FillHp(const Ref<Node>& head, double hp, double maxHp) { FillBar(head, "army_hpbar/hp_bar", GetShare(hp, maxHp)); }
void FillEnergy(const Ref<Node>& head, double energy) {
  constexpr double kFull = 1000;
  FillBar(head, "army_hpbar/energy_bar", GetShare(energy, kFull));
}

bool ShowsNoHero(const SLGMarchData& march) {
  // Tests what UpdateHeroHead tests before it draws. When this is true the card is left as it was,
  // so a used head has to be reset or it could show the hero of an earlier march.
  return march.hero.empty() || !GetHeroCfgById(march.hero.front().modelId);
}

// With the march's first hero.
void DressArmyHead(const Ref<Node>& head, const SLGMarchData& march) {
  head->setSkin("energy_green");
  const Ref<Node> card = head->At("army_hpbar/army_head");
  card->setSkin("shield");
  if (!march.hero.empty()) UpdateHeroHead(card, march.hero.front());
}

constexpr char kArmyHead[] = "slg_army_hpbar_battle.ani", kNpcHead[] = "slg_npc_hpbar_battle.ani";

Point GetPlaceAbove(const Node& object) {
  constexpr double kAbove = 60;
  // HasUnitBattleHead compares positions for equality, so both it and AddUnitBattleHead must take
  // the place from here.
  return {object.getPosition().x, object.getPosition().y + kAbove};
}

// ---- Monsters ----

void AddExplosion(const Ref<Node>& place, const Point& position) {
  // One for each place, found by its name. It stays there as a child and later blasts play it, so
  // a repeated call adds nothing.
  if (place->getChildByName(kExplosion)) return;
  const Ref<Node> explosion = Node::createNodeFromFile("slg_tank_skill_explode_eff1.ani");
  explosion->setName(kExplosion);
  explosion->setPosition(position);
  place->addChild(explosion, 10);
}

void Explode(const Ref<Node>& place) {
  if (const Ref<Node> explosion = place->getChildByName(kExplosion)) explosion->playAnimation(kBlast);
}

// A blast hits one of a squad, or the middle of a giant.
void Blast(const SLGUnitData& unit, const Ref<Node>& target) {
  const Ref<Node> squad = unit.type == SLGObjectType::monster ? target->Find("npc_body") : Ref<Node>();
  if (squad && !squad->getChildren().empty()) {
    const int last = static_cast<int>(squad->getChildren().size()) - 1;
    Explode(squad->getChildren()[Roll(0, last)]);
  }
  const Ref<Node> boom = unit.type == SLGObjectType::assembleMonster ? target->Find("boom") : Ref<Node>();
  if (boom) Explode(boom);
}

// ---- Damage ----

void AddDpsTxt(MapStage& stage, const Ref<Node>& anchor, double value, double seconds) {
  if (!anchor) return;
  // Runs only when the delay is over: the captured reference keeps the anchor's node, but not its
  // place on the map.
  const auto pop = [&stage, anchor, value] {
    if (!anchor->getParent()) return;  // it has left the map meanwhile
    const Ref<Node> number = stage.GetAnimByName("slg_battle_word_damage.ani", true);
    number->At("number_label")->setString(ToText(value));
    number->setPosition(anchor->getPosition());
    number->setSkin("white");
    stage.GetMap()->addChild(number, kMarkZOrder);
    // The plain pointer avoids a node that owns itself through its own callback. The check lets
    // the end of another node's animation pass without parking the number.
    number->callbackAnimEnd = [&stage, number = number.get()](const Ref<Node>& node, const std::string&) {
      if (node.get() == number) stage.RemoveAnim(node);
    };
    number->playAnimation("Animation");
  };
  stage.GetMap()->scheduleOnce(pop, seconds);
}

}  // namespace

// A used one only has to be reset when no hero covers the one before him.
Ref<Node> MapMarches::AddHead(std::int64_t objId, const char* file, bool isReset) {
  const Ref<Node> head = stage.GetAnimByName(file, isReset);
  // Callers first make sure that there is no entry: an overwritten head would stay on the map, and
  // ClearBattleHead could no longer find it.
  battleHead[objId] = head;
  stage.GetMap()->addChild(head, kMarkZOrder);
  // A used head may still have the bars of an earlier fight.
  FillBar(head, "army_hpbar/hp_bar", 1);
  FillEnergy(head, 0);
  return head;
}

void MapMarches::AddMarchBattleHead(const Ref<Node>& marchAnim, const Ref<Node>& target, const SLGMarchData& march) {
  if (battleHead.contains(march.id)) return;
  const Ref<Node> head = AddHead(march.id, kArmyHead, ShowsNoHero(march));
  FillHp(head, march.battling->maxHp, march.battling->initHp);
  head->setPosition(GetTwoPointDisPos(target->getPosition(), marchAnim->getPosition(), kBeside));
  DressArmyHead(head, march);
  head->setVisible(stage.IsOn("head_show"));
}

void MapMarches::AddNpcBattleHead(const Ref<Node>& marchAnim, std::int64_t objId, const Ref<Node>& target,
                                  const SLGMarchData& march) {
  // Each refresh of the unit shows its plate again.
  if (const Ref<Node> plate = FindRecord(plates, objId)) plate->setVisible(false);
  // An existing head may end the call only after the plate is hidden: RepeatBlast takes a visible
  // plate as a sign that the fight has to be set up again.
  if (battleHead.contains(objId)) return;
  const Ref<Node> head = AddHead(objId, kNpcHead);
  const Point attacker = marchAnim->getPosition(), defender = target->getPosition();
  head->setPosition(
      march.player ? GetTwoPointDisPos(attacker, defender, kBeside) : GetTwoPointDisPos(defender, attacker, kBeside));
  head->setVisible(stage.IsOn("head_show"));
}

// Monsters turn to their attackers, and strike back at one after the other.
void MapMarches::FightBack(std::int64_t unitId, const Ref<Node>& monster, const Ref<Node>& marchAnim) {
  constexpr double kStep = 0.1;  // seconds
  const Point &from = monster->getPosition(), &to = marchAnim->getPosition();
  const std::vector<Ref<Node>> squad = monster->At("npc_body")->getChildren();
  for (std::size_t index = 0; index < squad.size(); ++index) {
    const Ref<Node>& soldier = squad[index];
    if (!(from == to)) soldier->setSkin(GetSkinNameByAngle(ConvertAngle360(from, to), soldier->CountSkins()));
    AddExplosion(soldier, {0, 0});
    if (soldier->getCurrentAnimation() == kAttack) continue;
    // Holds ids and an index rather than nodes: within the delay the fight may end, or the unit
    // may be drawn anew with fewer soldiers. So everything is looked up again when the time comes.
    const auto attack = [this, unitId, index] {
      const Ref<SLGUnitData> unit = GetSLGUnitById(unitId);
      const auto shown = units.find(unitId);
      if (!unit || !IsSLGUnitBattling(*unit) || shown == units.end()) return;
      const Ref<Node> body = shown->second.node->Find("npc_body");
      if (body && index < body->getChildren().size()) PlayUnlessPlaying(body->getChildren()[index], kAttack);
    };
    // Each soldier starts after a random 0 to 1 second in tenths, so the squad doesn't strike in
    // step. The name counts soldiers from 1: the first of unit 7 gets "attack_7_1".
    stage.GetMap()->scheduleOnce(attack, kStep * Roll(0, 10), "attack_" + ToText(unitId) + "_" + ToText(index + 1));
  }
}

Ref<Node> MapMarches::FindObject(std::int64_t unitId) const {
  const auto unit = units.find(unitId);
  return unit == units.end() ? Ref<Node>() : unit->second.node;
}

Ref<Node> MapMarches::FindAnchor(const SLGBattleHurt& hurt) const {
  // The number appears at the march, else at an invading march with the same id, else at a unit
  // with that id, and last at the unit of tgtUnitId. If none of them is on the map the result is
  // null, which AddDpsTxt ignores.
  for (const MarchKey& key : {MarchKey{hurt.objId}, MarchKey{hurt.objId, MarchRole::Invade}}) {
    if (const MarchObject* march = Find(key); march && march->anim) return march->anim;
  }
  const Ref<Node> unit = FindObject(hurt.objId);
  return unit ? unit : FindObject(hurt.tgtUnitId);
}

double MapMarches::GetMaxHp(std::int64_t objId) const {
  const auto march = marchMap.find({objId});
  if (march != marchMap.end() && march->second.march) {
    // A march with a record decides alone: when it isn't battling the answer is 0, even if a unit
    // has the same id.
    const auto& record = *march->second.march;
    return record.state == SLGTroopState::battling && record.battling ? record.battling->maxHp : 0;
  }
  const Ref<SLGUnitData> unit = GetSLGUnitById(objId);
  return unit && unit->battling ? unit->battling->maxHp : 0;
}

void MapMarches::UpdateMarchBattle(const MarchKey& key) {
  const auto found = marchMap.find(key);
  // Needs the march's battle record and, below, a target that is on the map. Otherwise it ends
  // before isAttacking is set, so a later call can still begin the fight.
  if (found == marchMap.end() || !found->second.march || !found->second.march->battling) return;
  const Ref<SLGMarchData> march = found->second.march;
  const Ref<SLGUnitData> unit = GetSLGUnitById(march->battling->tgtId);
  const Ref<Node> target = unit ? FindObject(unit->id) : Ref<Node>();
  if (!target) return;
  if (found->second.tip) found->second.tip->setVisible(false);
  const Ref<Node> boom = unit->type == SLGObjectType::assembleMonster ? target->Find("boom") : Ref<Node>();

  if (const Ref<Node> anim = found->second.anim) {
    found->second.isAttacking = true;
    PlayMarchUnits(anim, kAttack);
    Blast(*unit, target);
    if (march->player) {
      AddMarchBattleHead(anim, target, *march);
    } else {
      AddNpcBattleHead(anim, march->id, target, *march);
    }
    // For a city or a box, the head of the march named in its record is moved over it. This comes
    // after AddMarchBattleHead, whose head it can then reuse.
    if (unit->type == SLGObjectType::city || unit->type == SLGObjectType::box) {
      AddUnitBattleHead(*unit);
    } else {
      AddNpcBattleHead(anim, unit->id, target, *march);
    }
    if (unit->type == SLGObjectType::monster) FightBack(unit->id, target, anim);
  }
  // The explosion doubles as the mark that this giant was already made to strike, so further
  // marches that attack it skip this.
  if (boom && !boom->getChildByName(kExplosion)) {
    AddExplosion(boom, {-10, 0});
    PlayUnlessPlaying(target, kAttack);
  }
}

// A target may appear after those who attack it, or be drawn anew. Its record names only one of them.
bool MapMarches::RepeatBlast(const MarchObject& object) const {
  // The result is true when nothing is left to set up, and false when the fight still has to be
  // shown in full. The object must have a march record.
  if (object.isAttacking && object.march->target == SLGObjectType::city) return true;  // nothing explodes there
  const auto& battling = object.march->battling;
  const Ref<SLGUnitData> unit = battling ? GetSLGUnitById(battling->tgtId) : Ref<SLGUnitData>();
  const Ref<Node> target = unit ? FindObject(unit->id) : Ref<Node>();
  if (!target) return true;
  if (!object.isAttacking) return false;
  if (unit->type != SLGObjectType::city && unit->type != SLGObjectType::box) {
    // A missing head or a visible plate means that AddNpcBattleHead has to run again: it hides the
    // plate, and a refresh of the unit brings it back.
    const Ref<Node> plate = FindRecord(plates, unit->id);
    if (!battleHead.contains(unit->id) || (plate && plate->isVisible())) return false;
  }
  Blast(*unit, target);
  return true;
}

// Shows the head of the march that fights an attacked unit over the unit. The march may arrive later than the unit.
void MapMarches::AddUnitBattleHead(const SLGUnitData& unit) {
  const Ref<Node> object = FindObject(unit.id);
  if (!unit.battling || !object) return;
  const std::int64_t marchId = unit.battling->objId;
  const auto march = marchMap.find({marchId});
  if (march == marchMap.end() || !march->second.march) return;
  const auto held = battleHead.find(marchId);
  const SLGMarchData& record = *march->second.march;
  // The head is held under the march's id, so one that stood beside the march moves over the unit
  // and no second one is made.
  const Ref<Node> head = held == battleHead.end() ? AddHead(marchId, kArmyHead, ShowsNoHero(record)) : held->second;
  // Most views bring nothing new, and then the latest blow is newer than the record.
  const std::pair told(unit.id, GetShare(unit.battling->maxHp, unit.battling->initHp));
  // The pair of unit and share is stored for each march, and the bar is filled only when it
  // differs from the last one. Otherwise the bar keeps what UpdateBattleEvents put there.
  if (std::exchange(toldHp[marchId], told) != told) FillHp(head, unit.battling->maxHp, unit.battling->initHp);
  head->setPosition(GetPlaceAbove(*object));
  DressArmyHead(head, record);
  head->setVisible(stage.IsOn("head_show"));
}

bool MapMarches::HasUnitBattleHead(const MapObject& object) const {
  // The unit needs a battle record. A head that still stands beside its march doesn't count, only
  // one at the exact place above this object.
  const auto head = battleHead.find(object.unit->battling->objId);
  return head != battleHead.end() && head->second->getPosition() == GetPlaceAbove(*object.node);
}

void MapMarches::UpdateHeadVisible() {
  for (const auto& [id, head] : battleHead) head->setVisible(stage.IsOn("head_show"));
}

void MapMarches::UpdateBattleEvents() {
  constexpr double kStep = 0.1;  // seconds between the numbers of one blow
  // The numbers aren't shown from afar.
  const std::size_t hurts = stage.IsOn("harm_show") ? gSLGData.battleHurt.size() : 0;
  // The number is taken beforehand, so hurts that are added meanwhile wait for the next call. The
  // check for an empty queue covers one that shrinks meanwhile.
  for (std::size_t count = 0; count < hurts && !gSLGData.battleHurt.empty(); ++count) {
    const SLGBattleHurt hurt = gSLGData.battleHurt.front();
    gSLGData.battleHurt.pop_front();
    const Ref<Node> anchor = FindAnchor(hurt);
    int shown = 0;
    for (const double value : {hurt.atkHp, hurt.csHp, hurt.atkDef, hurt.csDef}) {
      // Zeros are skipped and take no time: the values 50, 0, 0, 20 show 50 after 0.1 and 20 after
      // 0.2 seconds.
      if (value != 0) AddDpsTxt(stage, anchor, value, kStep * ++shown);
    }
  }
  for (std::size_t left = gSLGData.battleObj.size(); left > 0 && !gSLGData.battleObj.empty(); --left) {
    const SLGBattleObj object = gSLGData.battleObj.front();
    gSLGData.battleObj.pop_front();
    const auto head = battleHead.find(object.objId);
    // The entry is already off the queue: news for someone without a head is dropped.
    if (head == battleHead.end()) continue;
    FillHp(head->second, object.hp, GetMaxHp(object.objId));
    FillEnergy(head->second, object.xp);
  }
}

void MapMarches::UpdateMarchResult() {
  if (!gSLGData.battleResult) return;
  const SLGBattleResult result = *gSLGData.battleResult;
  auto found = marchMap.find({result.marchId});
  if (found == marchMap.end() || !found->second.march) found = marchMap.find({result.marchId, MarchRole::Invade});
  const Ref<SLGMarchData> march = found == marchMap.end() ? Ref<SLGMarchData>() : found->second.march;
  if (march && !march->player) return RemoveMarch({result.marchId}, true);
  if (result.result == "retreat") return;
  const bool isLost = result.result == "loser";
  const Ref<Node> anim = march ? found->second.anim : Ref<Node>();
  // The warning comes even when the march isn't shown; only the mark needs its anim.
  if (isLost) OpenWarningTipsView(SLGWarning::kBattleLost, true);
  if (!anim) return;

  const Ref<Node> mark = Node::createNodeFromFile("slg_battle_settle_accounts.ani");
  mark->setName(kBattleResultMark);
  if (isLost) {
    mark->At("fail_label")->setString(tr("loc_corps_war_result_lose_no_rich"));
  } else {
    mark->At("win_label")->setString(tr("loc_corps_war_result_win_no_rich"));
  }
  anim->addChild(mark, 100);
  // Removed for good rather than parked, as it was not taken from the stage's cache.
  mark->callbackAnimEnd = [mark = mark.get()](const Ref<Node>& node, const std::string&) {
    if (node.get() == mark) mark->removeFromParent();
  };
  mark->playAnimation(isLost ? "fail" : "win");
}

void MapMarches::ClearBattleHead(std::int64_t objId) {
  const auto found = battleHead.find(objId);
  if (found == battleHead.end()) return;
  stage.RemoveAnim(found->second);
  battleHead.erase(found);
  // Otherwise a new head for the same march and unit could pass for one already filled, and would
  // keep its full bar.
  toldHp.erase(objId);
}
