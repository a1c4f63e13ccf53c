// The enumerations of the shared maps: objects, tips, marches, troops.
#pragma once

#include <string_view>

// An event used only by the maps, in addition to those in game/common/enums.h.
namespace EVENT_TYPE {
// Gives the code of the shared maps one set of names for objects, tips, marches, troops, relations
// and searches. The first four are string views, which compare by their text, and the last two are
// plain ints. Since they are namespaces and not enum types, the compiler doesn't stop a value of
// one set from being passed where another is expected. The event below joins the namespace of the
// common ones, so its number must differ from all of theirs.
inline constexpr int e_event_type_slg_own_marches_update = 10301;  // a push about the player's troops was stored
}

// What is drawn on the shared maps.
namespace SLGObjectType {
// The compiler checks the names but not the texts. Where a text is written out or arrives as data,
// changing it here would make comparisons fail without an error.
inline constexpr std::string_view city = "city";
inline constexpr std::string_view monster = "monster";
inline constexpr std::string_view resource = "resource";
inline constexpr std::string_view radarUnit = "radarUnit";
inline constexpr std::string_view radarUnitMark = "radarUnitMark";
// Comparison is on the whole text, so marchText doesn't match march; a check for the object
// doesn't cover its label.
inline constexpr std::string_view marchText = "marchText";
inline constexpr std::string_view objText = "objText";
inline constexpr std::string_view march = "march";
inline constexpr std::string_view decoration = "decoration";
inline constexpr std::string_view assembleMonster = "assembleMonster";
inline constexpr std::string_view placementBoss = "placementBoss";
inline constexpr std::string_view front = "front";
inline constexpr std::string_view buildSign = "buildSign";
inline constexpr std::string_view shadowCity = "shadowCity";
inline constexpr std::string_view kvkAlliBase = "kvkAlliBase";
inline constexpr std::string_view kvkDoor = "kvkDoor";
inline constexpr std::string_view kvkFlag = "kvkFlag";
// A kind of its own beside front and alliFront: code meant for all three has to name each of them.
inline constexpr std::string_view kvkFront = "kvkFront";
inline constexpr std::string_view kvkThrone = "kvkThrone";
inline constexpr std::string_view kvkBuildingText = "kvkBuildingText";
inline constexpr std::string_view kvkTimeState = "kvkTimeState";
inline constexpr std::string_view kvkUnitFlag = "kvkUnitFlag";
inline constexpr std::string_view alliFront = "alliFront";
inline constexpr std::string_view capitalBuilding = "capitalBuilding";
inline constexpr std::string_view capitalCenter = "capitalCenter";
inline constexpr std::string_view capitalBuildingText = "capitalBuildingText";
inline constexpr std::string_view capitalBuildingSecondText = "capitalBuildingSecondText";
inline constexpr std::string_view capitalBuildingProtectTimeText = "capitalBuildingProtectTimeText";
// Comparison minds capitals, so the NPC in this text must stay as it is, unlike the npc among the
// tips.
inline constexpr std::string_view capitalBuildingNPC = "capitalBuildingNPC";
inline constexpr std::string_view capitalBuildingDeclareWarIcon = "capitalBuildingDeclareWarIcon";
inline constexpr std::string_view capitalBuildingGarrsionNum = "capitalBuildingGarrsionNum";
inline constexpr std::string_view capitalBuildingAbandonTime = "capitalBuildingAbandonTime";
inline constexpr std::string_view capitalBuildingOccupiedTime = "capitalBuildingOccupiedTime";
inline constexpr std::string_view capitalBuildingDeclareWarWord = "capitalBuildingDeclareWarWord";
inline constexpr std::string_view capitalBuildingShieldEff = "capitalBuildingShieldEff";
inline constexpr std::string_view assembleTip = "assembleTip";
inline constexpr std::string_view cityCover = "cityCover";
inline constexpr std::string_view cityCoverTimer = "cityCoverTimer";
inline constexpr std::string_view scalePlayerHead = "scalePlayerHead";
inline constexpr std::string_view box = "box";
inline constexpr std::string_view rebelsBoss = "rebelsBoss";
inline constexpr std::string_view rebelsBossLabel = "rebelsBossLabel";
}  // namespace SLGObjectType

// The tips of map objects.
namespace SLGMapTipType {
// These texts are not those of SLGObjectType: player, ally, enemy, npc, assembleNpc and land don't
// occur there, so an object's kind can't simply be passed on as its tip.
inline constexpr std::string_view player = "player";
inline constexpr std::string_view ally = "ally";
inline constexpr std::string_view enemy = "enemy";
inline constexpr std::string_view resource = "resource";
inline constexpr std::string_view npc = "npc";
inline constexpr std::string_view assembleNpc = "assembleNpc";
inline constexpr std::string_view land = "land";
inline constexpr std::string_view placementBoss = "placementBoss";
inline constexpr std::string_view front = "front";
inline constexpr std::string_view kvkAlliBase = "kvkAlliBase";
inline constexpr std::string_view kvkDoor = "kvkDoor";
inline constexpr std::string_view kvkFlag = "kvkFlag";
inline constexpr std::string_view kvkFront = "kvkFront";
inline constexpr std::string_view kvkThrone = "kvkThrone";
inline constexpr std::string_view alliFront = "alliFront";
inline constexpr std::string_view capitalBuilding = "capitalBuilding";
inline constexpr std::string_view capitalCenter = "capitalCenter";
// The one tip whose text differs from its name: code comparing with a written-out "radar" would
// not match it.
inline constexpr std::string_view radar = "radarCollect";
inline constexpr std::string_view box = "box";
inline constexpr std::string_view rebelsBoss = "rebelsBoss";
}  // namespace SLGMapTipType

// What a march is for.
namespace SLGAtkType {
// On the player's own city this raises the red warning in GetSLGWarning; on another player's city
// it becomes an entry of GetSLGMilitary.
inline constexpr std::string_view attack = "attack";
// On the player's own city this raises the blue warning, but only if no attack is under way there.
inline constexpr std::string_view reinforce = "reinforce";
// GetRallies accepts this action alone, so a march that is on its way to join a rally isn't listed
// as a rally itself.
inline constexpr std::string_view rally = "rally";
inline constexpr std::string_view join = "join";
inline constexpr std::string_view encamp = "encamp";
inline constexpr std::string_view gather = "gather";
}  // namespace SLGAtkType

// What one of the player's troops is doing.
namespace SLGTroopState {
inline constexpr std::string_view idling = "idling";
inline constexpr std::string_view marching = "marching";
// GetSLGMilitary leaves out rallies and attacks in this state, while GetSLGWarning and
// GetMilitaryRedNum still count them.
inline constexpr std::string_view battling = "battling";
inline constexpr std::string_view garrisoning = "garrisoning";
inline constexpr std::string_view backing = "backing";
inline constexpr std::string_view treating = "treating";
// GetRallies doesn't test for this state: it takes the remaining time from the march's assembling
// data and the entry's state from walking.
inline constexpr std::string_view assembling = "assembling";
}  // namespace SLGTroopState

// What a person is to the player: GetTargetState.
namespace SLGRelation {
inline constexpr int own = 1;
inline constexpr int ally = 2;  // a member of his alliance
// GetTargetState also gives this for a null record, so it doesn't show that the person is known.
inline constexpr int stranger = 3;
}  // namespace SLGRelation

// What the map search looks for.
namespace SLGSearchType {
// The numbers start at 0, so a search type left at zero means Monster and not "nothing chosen".
inline constexpr int Monster = 0;
inline constexpr int AssembleMonster = 1;
// The resources run from 2 to 5 after the two kinds of monsters. Each number is written out, so
// adding a name between them doesn't shift the others.
inline constexpr int Gold = 2;
inline constexpr int Wood = 3;
inline constexpr int Oil = 4;
inline constexpr int Steel = 5;
}  // namespace SLGSearchType
