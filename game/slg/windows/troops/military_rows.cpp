// The rows of marches, invasions, bosses and declared wars. A row is repainted whenever the list reuses it for another
// entry, so each painter writes everything that its skin shows.
#include <algorithm>
#include <cmath>

#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/server_timing.h"
#include "game/common/texture_pool.h"
#include "game/common/timeutils.h"
#include "game/corps/data_corps.h"
#include "game/player/player_icons.h"
#include "game/player/player_records.h"
#include "game/slg/data_slg_create_unit.h"
#include "game/slg/enums.h"
#include "game/slg/map_names.h"
#include "game/slg/march_way.h"
#include "game/slg/slg_config.h"
#include "game/slg/windows/troops/military.h"
#include "game/slg/windows/troops/window_622_slg_team_list.h"
#include "game/slg/windows/window_620_slg_union_map.h"
#include "game/slg/windows/window_630_slg_march_retreat.h"
#include "game/slg/windows/window_636_slg_military_details.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/platform.h"
#include "host/scene.h"

namespace military {

// The leader is taken over unchecked and has to exist; empty joiners are dropped, so callers can
// use the entries without a test. A leader with seven joiners is cut to the leader and the first
// five.
std::vector<Ref<SLGMarchData>> ListMembers(const SLGMilitaryData& military) {
  std::vector<Ref<SLGMarchData>> members{military.march};
  std::ranges::copy_if(military.joiner, std::back_inserter(members), [](const auto& march) { return bool(march); });
  if (members.size() > kSlots) members.resize(kSlots);
  return members;
}

// The result can be null when the record is not among the people; GetName and ShowHead accept
// that.
Ref<PlayerSimpleRecord> GetSender(const SLGPeople& people, const SLGMarchData& march) {
  return FindRecord(people.player, march.senderId);
}

// An unknown player gives an empty text, which also clears the name that a reused row showed
// before.
std::string GetName(const Ref<PlayerSimpleRecord>& player) {
  return player ? GetNameAddServerID(player->serverId, player->name) : "";
}

std::string GetCoordinate(const TilePoint& tile) { return "x:" + ToText(tile.x) + " y:" + ToText(tile.y); }

std::string GetPower(double power) {
  return "{T=rich/icon_fighting_capacity_12.png}" + GlobleFunc.FormatThousand(power);
}

// A march without a line gives a default point. Whoever acts on the point, as JumpPosition does,
// has to test the line first.
TilePoint GetStart(const SLGMarchData& march) { return march.line.empty() ? TilePoint{} : march.line.front(); }
TilePoint GetGoal(const SLGMarchData& march) { return march.line.empty() ? TilePoint{} : march.line.back(); }

// The separator keeps the ids apart: map 1 with march 23 gives "1_23", map 12 with march 3 gives
// "12_3".
std::string GetMapKey(const SLGMarchData& march) { return ToText(march.mapId) + "_" + ToText(march.id); }

}  // namespace military

using namespace military;

namespace {

constexpr auto kPose = "ui_build_ui1";

void CloseCorpsMain() { WindowManager.GetCurrentWindowManager().CloseWindow(kAllianceWindow); }

void ShowHead(const Ref<Node>& head, const Ref<PlayerSimpleRecord>& player) {
  if (player) {
    UpdatePlayerHeadAndFrame(head, player->headIcon.cfgId, player->headFrame.cfgId, "ordinary");
  } else {
    UpdatePlayerHeadAndFrame(head);
  }
}

void ShowSlots(const Ref<Node>& row, const SLGPeople& people, const std::vector<Ref<SLGMarchData>>& marches) {
  for (int i = 0; i < kSlots; ++i) {
    const Ref<Node> head = row->At("initiate_player" + ToText(i + 1));
    // The list may be shorter than the row or contain empty entries; both count as free places. A
    // taken place whose sender is unknown gets a plain head, but not the "join" skin.
    const bool isTaken = i < Count(marches) && marches[i];
    ShowHead(head, isTaken ? GetSender(people, *marches[i]) : nullptr);
    if (!isTaken) head->setSkin("join");
  }
}

// The config is a lookup's result and may be null; then the icon and the level are left alone.
void ShowMonster(const Ref<Node>& icon, const Ref<Node>& level, const Ref<ConfigRow>& monster) {
  if (!monster) return;
  CommanderTexPool.ShowFrame(icon, monster->strValue("ui_model"));
  level->setString(tr("loc_hero_level", {monster->intValue("level")}));
}

void ShowBuilding(const Ref<Node>& building, const Ref<ConfigRow>& row) {
  if (!row) return;
  building->changeFile(row->strValue("res_ui"));
  // The animation belongs to the file just loaded, so it can start only after the change.
  building->playLoop(kPose);
}

// Returns a text key, which the caller still has to translate. In KVK and capital wars the current
// scene decides and the goal is not used. Elsewhere the level of the goal's tile decides: 5 and 6
// have their own name, and a tile without a level counts as 0.
std::string GetSceneName(const TilePoint& goal) {
  if (gSLGData.isKVk || gSLGData.isCapital) {
    switch (SceneManager.GetCurScene()->GetSceneType()) {
      case SCENE_TYPE::SCENE_SLG_KVK: return "loc_mapname_kvk";
      case SCENE_TYPE::SCENE_SLG_CAPITAL: return "loc_mapname_kvk2";
      default: return "loc_mapname_union";
    }
  }
  const int zone = DataSLGCreateUnit::GetMapTileLevelByPos(goal).value_or(0);
  return zone == 5 || zone == 6 ? "loc_mapname_kingwar" : "loc_mapname_union";
}

// How much of a bar is filled, in whole units; a bar without a length is complete.
double GetWidth(double part, double whole, double width) {
  // With width 290, 30 of 120 gives 72.5 and is cut to 72. 150 of 120 stops at 290, and a negative
  // part gives 0. The test of the length also prevents a division by zero.
  return whole > 0 ? std::clamp(std::floor(part / whole * width), 0.0, width) : width;
}

// The time label and the two bars that share a name's prefix, such as "join_time_label" and
// "join_bar_yellow". Tickers capture it by value and so hold references to the nodes. Creating it
// resets the time, so a row that gets no ticker shows zero instead of an old time.
struct Bars {
  Ref<Node> label, yellow, red;

  Bars(const Ref<Node>& row, const std::string& name)
      : label(row->At(name + "_time_label")), yellow(row->At(name + "_bar_yellow")), red(row->At(name + "_bar_red")) {
    label->setString("00:00:00");
  }
  // Sets the visibility of both bars on each call, so it does not matter which of them the row
  // showed before.
  void Show(double width) const {
    constexpr double kHeight = 13;
    yellow->setVisible(true);
    red->setVisible(false);
    yellow->setContentSize({width, kHeight});
  }
};

// Tells whether the march is aimed at the player's own city; a march that has no city as its
// target gives false.
bool IsOwnCity(const SLGMarchData& march) { return march.city && march.city->pid == DataPlayer.GetPlayerID(); }

}  // namespace

// ---- Painters ----

void windowSlgMapMilitary::ShowRow(int index, const Ref<Node>& row) {
  // The copy keeps the entry's records alive while the row is painted.
  const SLGMilitaryEntry entry = militarList[index];
  // The old tickers have to go before painting adds new ones. Otherwise the countdown of the
  // previous entry would go on writing into the reused row.
  tickers_.erase(row.get());
  // kFolded and the states above it are rallies that still gather; TapRow draws the same border.
  // Their painter gets the row itself, the others get its inner node.
  if (entry.militaryState >= kFolded) {
    UpdateMilitaryAssemble(entry, row);
  } else {
    const Ref<Node> res = row->At("res_anim");
    // The painters below receive res and store their tickers under it, so these have to be erased
    // under that key.
    tickers_.erase(res.get());
    switch (entry.militaryState) {
      case kBoss: UpdateBossMilitary(*entry.boss, res); break;
      case kInvasion: UpdateInvadeAttack(*entry.military, res); break;
      case kDeclaredWar: UpdateCapitalBuilding(entry, res); break;
      case kOnItsWay:
        // A rally that has set out or is shown in short form lists its members; any other march
        // shows its two sides.
        if (entry.military->march->action == SLGAtkType::rally) {
          UpdateMilitaryAssembleWarking(*entry.military, res);
        } else {
          UpdateMilitaryJoin(*entry.military, res);
        }
        break;
    }
  }
  // Fills in the times at once; until then the row shows only the zeros or blanks that the painter
  // wrote.
  UpdateTimes();
}

void windowSlgMapMilitary::UpdateTimes() const {
  // The clock is read once, so all rows count from the same second.
  const std::int64_t now = ServerSeconds();
  for (const auto& [row, tickers] : tickers_) {
    // A ticker must not repaint a row: ShowRow erases from the map that is being walked here and
    // would destroy the running function.
    for (const Ticker& tick : tickers) tick(now);
  }
}

void windowSlgMapMilitary::UpdateBossMilitary(const BossRallyData& boss, const Ref<Node>& row) {
  row->setSkin("boss");
  // The config can be missing; the name is then left blank.
  const auto monster = GetAssembleMonsterById(boss.cfgId);
  ShowMonster(row->At("npc_icon"), row->At("lv_label"), monster);
  row->At("initiate_name")->setString(monster ? tr(monster->strValue("name"), {monster->intValue("level")}) : "");
  row->At("initiate_btn_anim/btn_label")->setString(tr("loc_slg_map_intro_label_3"));
  row->At("coordinate_label")->setString(GetCoordinate(boss.point));
  ShowSlots(row, boss, boss.rally);
  const Bars bars(row, "initiate");
  tickers_[row.get()].push_back([bars, timing = boss.timing](std::int64_t now) {
    constexpr double kWidth = 290;
    const std::int64_t left = timing.EndSecond() - now;
    bars.label->setString(
        left > 0 ? tr("loc_badarmy_time_left", {timeutils::FormatTimePeriod(left).text}) : "00:00:00");
    const auto total = static_cast<double>(timing.duration);
    // The bar fills as the time runs out: with 900 of 3600 seconds left it is 2700 / 3600 * 290 =
    // 217.5, cut to 217. After the end the time left is negative, and GetWidth holds the bar at
    // 290.
    bars.Show(GetWidth(total - static_cast<double>(left), total, kWidth));
  });
}

void windowSlgMapMilitary::UpdateMilitaryAssembleWarking(const SLGMilitaryData& military, const Ref<Node>& row) {
  const SLGMarchData& march = *military.march;
  const auto members = ListMembers(military);
  double power = 0;
  // The sum covers the members that ListMembers returns, so the power matches the places shown.
  for (const auto& member : members) power += member->power;
  const bool isIn = std::ranges::any_of(members, [](const auto& member) { return IsOwnMarch(*member); });

  row->setSkin("initiate");
  row->At("coordinate_label")->setString(GetCoordinate(GetGoal(march)));
  row->At("scene_label")->setString(tr(GetSceneName(GetGoal(march))));
  row->At("initiate_name")->setString(GetName(GetSender(military, march)));
  row->At("initiate_fighting")->setString(GetPower(power));
  // The button to join is hidden from those who are already in and from the owner of the city
  // under attack.
  row->At("initiate_btn_anim")->setVisible(!isIn && !IsOwnCity(march));
  row->At("initiate_btn_anim/btn_label")->setString(tr("loc_guild_join_button"));
  ShowSlots(row, military, members);
  // This has to follow the general painting, because for a city it replaces both the skin and the
  // coordinates set above, and for a building the skin.
  ShowTarget(military, row);

  constexpr double kWidth = 290;
  // While troops gather, the bar stays empty and the time runs to the departure. Afterwards
  // ShowWalk fills the bar with the distance covered.
  if (march.assembling) {
    const Bars bars(row, "initiate");
    bars.Show(0);
    ShowCountdown(row, bars.label, march.assembling->timing.EndSecond(), "");
  } else {
    ShowWalk(march, row, "initiate", kWidth);
  }
}

void windowSlgMapMilitary::ShowTarget(const SLGMilitaryData& military, const Ref<Node>& row) {
  // This word tells which of the record's fields describes the target. The records themselves can
  // still be missing, so they are tested as well.
  const std::string& target = military.target;
  if (target == "assembleMonster" || target == "placementBoss") {
    const auto& monster = target == "assembleMonster" ? military.assembleMonster : military.placementBoss;
    if (monster) ShowMonster(row->At("npc_icon"), row->At("lv_label"), GetAssembleMonsterById(monster->cfgId));
  } else if (target == "pid" && military.march->city) {
    const auto owner = FindRecord(military.player, military.march->city->pid);
    row->setSkin(IsOwnCity(*military.march) ? "city2" : "city1");
    // For a city the owner's name takes the place of the coordinates.
    row->At("coordinate_label")->setString(GetName(owner));
    const Ref<Node> city = row->At("building_anim");
    DataSLGCreateUnit::ShowCityLook(city, owner);
    // The pose is started after the look has been set, so that it plays on the new look.
    city->playAnimation(kPose);
  } else if (const auto building = GetTargetBuilding(military)) {
    // A building shares the skin of a foreign city, since both are drawn in the same node.
    row->setSkin("city1");
    ShowBuilding(row->At("building_anim"), building);
  }
}

void windowSlgMapMilitary::UpdateMilitaryJoin(const SLGMilitaryData& military, const Ref<Node>& row) {
  const SLGMarchData& march = *military.march;
  // The sender stands on the first side, the player whom the march concerns on the second. Either
  // can be null and is then shown with a plain head and an empty name.
  const auto sender = GetSender(military, march), other = FindRecord(military.player, military.pid);
  if (march.action == SLGAtkType::join) {
    row->setSkin("join");
    row->At("join_label")->setString(tr("loc_guild_join_button"));
  } else if (march.action == SLGAtkType::attack && march.city) {
    // The skin tells an attack on the player's own city from one on somebody else's.
    row->setSkin(IsOwnCity(march) ? "attack2" : "attack1");
    row->At("join_label")->setString(tr("loc_slg_energy_desc_2"));
  } else if (march.action == SLGAtkType::reinforce) {
    row->setSkin("join2");
    row->At("join_label")->setString("增援");
  } else {
    return row->setVisible(false);
  }
  ShowHead(row->At("join_player1"), sender);
  row->At("join_name1")->setString(GetName(sender));
  row->At("join_fighting1")->setString(GetPower(march.power));
  row->At("join_coordinate1")->setString(GetCoordinate(GetStart(march)));
  ShowHead(row->At("join_player2"), other);
  row->At("join_name2")->setString(GetName(other));
  // This is the player's total power from the record, while the first side shows the power of the
  // marching troop.
  row->At("join_fighting2")->setString(GetPower(other ? static_cast<double>(other->power) : 0));
  row->At("join_coordinate2")->setString(GetCoordinate(GetGoal(march)));
  // Speeding up is offered for the player's own marches alone.
  row->At("join_btn_anim")->setVisible(IsOwnMarch(march));
  row->At("join_btn_anim/btn_label")->setString(tr("loc_speedup_title"));
  constexpr double kWidth = 394;
  ShowWalk(march, row, "join", kWidth);
}

void windowSlgMapMilitary::UpdateInvadeAttack(const SLGMilitaryData& military, const Ref<Node>& row) {
  const SLGMarchData& march = *military.march;
  // The sides are the reverse of UpdateMilitaryJoin: the attacked player comes first, and the
  // monster that marches comes second with its start.
  const auto attacked = FindRecord(military.player, military.pid);
  row->setSkin("aaslt");
  row->At("join_label")->setString(tr("loc_slg_map_button_attack"));
  ShowHead(row->At("join_player1"), attacked);
  row->At("join_name1")->setString(GetName(attacked));
  // The icon follows the number here, whereas GetPower puts it in front.
  row->At("join_fighting1")
      ->setString(GlobleFunc.FormatThousand(attacked ? static_cast<double>(attacked->power) : 0) +
                  "{T=rich/icon_fighting_capacity_12.png}");
  // The second point of the line is taken, not the last: a line of three points gives the middle
  // one. With fewer than two points it falls back to the goal.
  row->At("join_coordinate1")->setString(GetCoordinate(march.line.size() > 1 ? march.line[1] : GetGoal(march)));
  const auto monster = GetSLGMarchNpcCfg(march);
  row->At("join_name2")->setString(monster ? tr(monster->strValue("name"), {monster->intValue("level")}) : "");
  row->At("join_fighting2")->setString(GetPower(march.power));
  row->At("join_coordinate2")->setString(GetCoordinate(GetStart(march)));
  ShowMonster(row->At("aaslt_res_anim/npc_icon"), row->At("aaslt_res_anim/lv_label"), monster);
  row->At("aaslt_btn_anim/btn_label")->setString(tr("loc_slg_map_button_reinforce"));
  row->At("aaslt_btn_anim")->setVisible(false);
  constexpr double kWidth = 394;
  ShowWalk(march, row, "join", kWidth);
}

void windowSlgMapMilitary::UpdateCapitalBuilding(const SLGMilitaryEntry& entry, const Ref<Node>& row) {
  row->setSkin("struggle1");
  ShowBuilding(row->At("struggle_building"), entry.buildingCfg);
  row->At("struggle_label")->setString(tr("loc_kvk2_contend_tips"));
  const auto& building = entry.buildingCfg;
  row->At("struggle_desc")
      ->setString(
          building ? tr("loc_kvk2_contend_city_desc",
                        {tr("loc_hero_level", {building->intValue("building_level")}), tr(building->strValue("name"))})
                   : "");
  SetButtonText(ButtonAt(row, "struggle"), tr("loc_kvk_2_goto"));
  row->At("coordinate_label")->setString("X:" + ToText(entry.point.x) + " Y:" + ToText(entry.point.y));
  const Ref<Node> label = row->At("struggle_time_label");
  label->setString("");
  // startTime is in milliseconds, the configured length in seconds. A start of 5000000 with a
  // length of 600 ends at 5000 + 600 = 5600.
  ShowCountdown(
      row, label, entry.startTime / 1000 + static_cast<std::int64_t>(GetSLGCfgNumberById(SLGCfg::kDeclarationSeconds)),
      "loc_badarmy_time_left");
}

void windowSlgMapMilitary::ShowWalk(const SLGMarchData& march, const Ref<Node>& row, const std::string& name,
                                    double width) {
  const Bars bars(row, name);
  // A march that is not walking keeps this empty bar and the zero time that Bars has set.
  bars.Show(0);
  if (!march.walking) return;
  // The lambda owns copies of the walking data and of the length, so it does not depend on the
  // march record later. It is mutable because curPassed has to last from one tick to the next.
  tickers_[row.get()].push_back([bars, walking = *march.walking, totalDis = GetMarchLength(march), width,
                                 curPassed = 0.0](std::int64_t now) mutable {
    const std::int64_t left = walking.timing.EndSecond() - now;
    bars.label->setString(left > 0 ? timeutils::FormatTimePeriod(left).text : "00:00:00");
    const auto seconds = static_cast<double>(now - walking.timing.startTime / 1000);
    // With 100 passed, speed 2 and 25 seconds since the start, 150 is covered; of a length of 300
    // that fills half the bar, 145 of 290. The maximum keeps the bar in place if the clock is set
    // back. A repaint creates a new ticker and starts this value over.
    curPassed = std::max(curPassed, walking.passed + walking.speed * seconds);  // never back
    bars.Show(GetWidth(curPassed, totalDis, width));
  });
}

// Adds a ticker that stops at zero instead of counting below it. With an empty key the bare time
// is shown, otherwise the time is inserted into the translated text. The row must be the node that
// ShowRow gave the painter, or the ticker outlives a repaint.
void windowSlgMapMilitary::ShowCountdown(const Ref<Node>& row, const Ref<Node>& label, std::int64_t endTime,
                                         const std::string& keyStr) {
  tickers_[row.get()].push_back([label, endTime, keyStr](std::int64_t now) {
    const std::string time = timeutils::FormatTimePeriod(std::max<std::int64_t>(endTime - now, 0)).text;
    label->setString(keyStr.empty() ? time : tr(keyStr, {time}));
  });
}

// ---- What the player does ----

void windowSlgMapMilitary::TapRow(int index, const Ref<Node>& button) {
  const SLGMilitaryEntry entry = militarList[index];
  const std::string& type = button->buttonType();
  // These two buttons work in any state, so they are tested before gathering rallies are handed
  // over to TapRally.
  if (type == "zuobiao" || type == "struggle") return JumpPosition(entry);
  // From here on the entry is a boss, an invasion, a declared war or a march on its way.
  if (entry.militaryState >= kFolded) return TapRally(index, button);
  // A boss has no march record, so it has to be handled before ItemClick.
  if (type == "initiate" && entry.boss) return InitiateClick1(*entry.boss);
  if (type == "initiate" || type == "res") ItemClick(entry);
  if (type == "jiasu") SpeedClick(entry);
  if (type == "aaslt" && entry.military) reinforceClick(*entry.military);
}

// A player who wants to join a rally shown in short form finds its free places there.
void windowSlgMapMilitary::ItemClick(const SLGMilitaryEntry& entry) {
  // The state is tested first, because only then is the march certain to exist; bosses and
  // declared wars come here as well.
  if (entry.militaryState != kOnItsWay || entry.military->march->action != SLGAtkType::rally) return;
  OpenWindow(SLGRallyDetailsParam{entry.military->march->id});
}

void windowSlgMapMilitary::JumpPosition(const SLGMilitaryEntry& entry) {
  // Without a line the goal would be a default point, and the camera would move to a place that
  // has nothing to do with the march.
  if (entry.military && entry.military->march->line.empty()) return;
  // A boss and a declared war carry their own point; a march is followed to its goal.
  const TilePoint point =
      entry.boss       ? entry.boss->point
      : entry.military ? GetGoal(*entry.military->march)
                       : entry.point;
  // The point is captured by value, so the action does not depend on the entry or on this window,
  // which is left right afterwards.
  DoOnSLGMap([point] { MoveSLGCamera(point); });
  CloseCorpsMain();
  GoBack();
}

void windowSlgMapMilitary::SpeedClick(const SLGMilitaryEntry& entry) {
  if (!entry.military) return;
  // The march is captured as a Ref, which keeps it alive for the action after the window has been
  // left.
  DoOnSLGMap([march = entry.military->march] {
    event_script script;
    script.m_Event = EVENT_TYPE::e_event_type_slg_select_march;
    script.tableAddress = GetAddressFromTable(SLGMarchChoice{march->id});
    // The march is selected on the map before the window for its speed opens.
    PostEvent(script.Make());
    OpenWindow(kMarchSpeedWindow, SLGSelectMarchParam{march});
  });
  CloseCorpsMain();
  GoBack();
}

void windowSlgMapMilitary::reinforceClick(const SLGMilitaryData& military) {
  // The camera goes to the goal of the invading march, the end of its line.
  DoOnSLGMap([point = GetGoal(*military.march)] { MoveSLGCamera(point, JumpTileParam::kSeconds); });
  GoBack();
}

void windowSlgMapMilitary::InitiateClick1(const BossRallyData& boss) {
  DoOnSLGMap([point = boss.point] { MoveSLGCamera(point); });
  GoBack();
}

void windowSlgMapMilitary::InitiateClick2(const SLGMarchData& rally) {
  // A rally is not a unit on the map, so one is made up for the order. It carries the id of the
  // rally's march and the tile where the leader's line starts, since that is where joining troops
  // have to go.
  const auto goal = MakeRef<SLGUnitData>();
  goal->id = rally.id;
  goal->point = GetStart(rally);
  DoOnSLGMap([goal] {
    MoveSLGCamera(goal->point);
    // The order names the rally by its march id as well. For this type of attack MarchTip's
    // GetGoal returns the default goal, so joining asks for no energy.
    OpenWindow(SLGMarchOrder{.unit = goal, .attackType = std::string(SLGAtkType::join), .marchId = goal->id});
  });
  GoBack();
}
