/*
 * Checks the functions that open the map's windows or send its camera somewhere. Several of them
 * fetch something first, so a test stages the answer, makes the call and lets Settle or Run bring
 * the result before it looks. Downloaded files, the clock and stored preferences aren't part of
 * gSLGData and outlive ClearSLGData, so the tests that use them clean them up themselves.
 */
#include <filesystem>

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/corps/alliance_records.h"
#include "game/guide/scenes.h"
#include "game/mail/windows/window_210_mail.h"
#include "game/player/player_records.h"
#include "game/player/resources.h"
#include "game/slg/enums.h"
#include "game/slg/slg_requests.h"
#include "game/slg/windows/fronts/window_641_slg_king_war_report.h"
#include "game/slg/windows/fronts/window_642_slg_support.h"
#include "game/slg/windows/fronts/window_643_slg_build_occupy_time.h"
#include "host/data/player.h"
#include "host/files.h"
#include "host/resources.h"
#include "tests/game/slg/map_fixture.h"

namespace {

class MapWindowsTest : public MapTest {
 protected:
  MapWindowsTest() { ClearSLGData(); }
};

Ref<AllianceSimpleRecord> Alliance(std::int64_t id) { return MakeRef(AllianceSimpleRecord{.alliId = id}); }

}  // namespace

TEST_F(MapWindowsTest, TheSearchTakesThePlaceOfTheHud) {
  EnterMap("union");
  OpenSLGSearchView(true, SLGSearchType::Wood);
  for (const int hud : {200, 215, 900, 321, 898}) EXPECT_FALSE(IsOpen(hud)) << hud;
  EXPECT_TRUE(IsOpen("slg_search_hud"));
  OpenSearchView(SLGSearchType::Wood, {10, 20});
  EXPECT_TRUE(IsOpen("slg_search_detail"));

  // Closing the search also closes the details that were opened on top of it.
  OpenSLGSearchView(false);
  EXPECT_FALSE(IsOpen("slg_search_hud"));
  EXPECT_FALSE(IsOpen("slg_search_detail"));
  // The HUD is the map's own again: neither a jump nor the back key closes it.
  EXPECT_TRUE(IsSceneView());
  WindowManager.ResetWindow();
  WindowManager.PressBack();
  for (const int hud : {200, 215, 900, 321, 898}) EXPECT_TRUE(IsOpen(hud)) << hud;
}

TEST_F(MapWindowsTest, ReinforcementsAreFetchedFirst) {
  EnterScene();
  SLGUnitData unit;
  unit.id = 5;
  unit.mapId = 2;
  const auto place = MakeRef<SLGUnitData>(unit);
  SLGSupportData support;
  support.benefit[1] = {.value = 3};
  // If the server refuses, no window may open, not even an empty one.
  server.Refuse<SLGSupportRequest>();
  OpenSLGSupportView(place, SLGSupportState::ownCity);
  Settle();
  EXPECT_FALSE(IsOpen("slg_support"));

  server.Reply<SLGSupportRequest>(support);
  // From here on the windows are recorded by number, 642 for the plain map and 655 for the other;
  // both are filled by the same request.
  Stage<SLGSupportParam> list(642), kvkList(655);
  OpenSLGSupportView(place, SLGSupportState::ownCity);
  EXPECT_FALSE(IsOpen("slg_support"));
  Settle();
  ASSERT_EQ(list.seen.size(), 1u);
  EXPECT_EQ(list.seen[0].supportData->benefit.at(1).value, 3);
  EXPECT_EQ(list.seen[0].unit, place);
  EXPECT_EQ(list.seen[0].supportState, SLGSupportState::ownCity);
  OpenSLGKVKSupportView(place, SLGSupportState::building);
  Settle();
  EXPECT_EQ(kvkList.seen.size(), 1u);
  EXPECT_EQ(MessageCodec::Dump(server.Sent<SLGSupportRequest>().back()), "{mapId: 2, objId: 5}");
}

TEST_F(MapWindowsTest, WhoHoldsAFrontNowHoldsItLonger) {
  EnterScene();
  SLGUnitData unit;
  // The server's clock counts milliseconds and the start is in seconds, hence the division. The
  // front has been held for 100 seconds.
  unit.front = MakeRef(SLGFront{.cfgId = 401, .occupiedStartAt = host::clocks.serverTime / 1000 - 100});
  const auto front = MakeRef<SLGUnitData>(unit);
  // The shorter time comes first here, so the order in the window shows that the rows are sorted.
  server.Reply<SLGOccupyTimeRequest>({{{Alliance(1), 50}, {Alliance(2), 80}}});
  const struct {
    Ref<AllianceSimpleRecord> holder;
    std::vector<std::int64_t> order, durations;
    int now;  // the row of the holder; -1: none
  } cases[] = {
      {Alliance(1), {1, 2}, {150, 80}, 0}, {Alliance(3), {3, 2, 1}, {100, 80, 50}, 0}, {{}, {2, 1}, {80, 50}, -1}};
  // The 100 seconds since the start are added to the holder's time. Alliance 1 gets 50 + 100 = 150
  // and passes the 80 of alliance 2. Alliance 3 isn't in the answer and gets a row of its own with
  // 100. Without a holder the times stay at 80 and 50, and no row is marked.
  for (const auto& [holder, order, durations, now] : cases) {
    Stage<SLGOccupyTimeParam> window(643);
    OpenSLGBuildOccupyTimeView(front, holder);
    Settle();
    ASSERT_EQ(window.seen.size(), 1u);
    EXPECT_EQ(window.seen[0].cfgId, 401);
    const auto& rows = window.seen[0].occupyTime;
    ASSERT_EQ(rows.size(), order.size());
    for (int i = 0; i < std::ssize(rows); ++i) {
      EXPECT_EQ(rows[i].alliance->alliId, order[i]);
      // One second is allowed for rounding and for a clock that moves on between setting up and
      // opening.
      EXPECT_NEAR(static_cast<double>(rows[i].duration), static_cast<double>(durations[i]), 1);
      EXPECT_EQ(rows[i].occupyNow, i == now);
    }
  }
}

TEST_F(MapWindowsTest, TheCameraGoesToATileFromAnywhere) {
  const auto entries = [] { return server.CountSent<SLGEnterRequest>(); };
  const auto moves = [this] { return CountPosted(EVENT_TYPE::e_event_type_slg_move_camera_to_tile); };
  EnterMap("kvk");
  Forget();
  // The player is on this map already, so the camera moves at once and nothing is loaded.
  JumpSLGMapPos({12, 34});
  EXPECT_EQ(moves(), 1);
  EXPECT_EQ(entries(), 0);

  EnterScene();
  // The jump above may have left its target here, and the next one has to set its own.
  gSLGData.jumpTileParam.reset();
  JumpSLGMapPos({12, 34});
  EXPECT_EQ(moves(), 1);  // the map doesn't stand yet
  Settle();
  EXPECT_EQ(moves(), 2);
  EXPECT_EQ(GetCurSceneType(), SCENE_TYPE::SCENE_SLG_KVK);

  snapshot.mapDesc[1].type = "union";
  EnterSLGMap();
  Settle();
  // Moves and entries are counted from here, so that entering the map just now doesn't count.
  Forget();
  JumpSLGMapPos({12, 34});
  Settle();
  EXPECT_EQ(moves(), 1);
  EXPECT_EQ(entries(), 1);  // that map is loaded anew
}

TEST_F(MapWindowsTest, ADamagedBattleRecordIsFetchedOnceMore) {
  EnterScene();
  const std::string folder = ResourceManager.getDownloadPath("slgPVPReport/"),
                    address = "https://files.example/a/7.bin";
  // A record left by an earlier run would be opened without a download and spoil the counts.
  std::filesystem::remove_all(folder);
  gSLGData.pvpReportDetailUrlPrefix = "https://files.example";
  const std::string whole = MessageCodec::Encode(TRBMapPvpReportDetail{.round = {{.tick = 4}}});
  ResourceManager.web[address] = whole;
  const auto report = MakeRef(SLGFrontReport{.detailUri = "a/7.bin"});
  Stage<SLGKingWarReportParam> window(641);
  Open(MailParam{});  // which asks again after each download
  // Both numbers are differences, so each call tells only what this one replay opened and
  // downloaded.
  const auto show = [&] {
    Forget();
    const std::size_t shown = window.seen.size(), before = ResourceManager.downloaded.size();
    ReplaySLGBattleRecord(2, report);
    Run(0.5);
    return std::pair(window.seen.size() - shown, ResourceManager.downloaded.size() - before);
  };
  using Result = std::pair<std::size_t, std::size_t>;  // openings, downloads

  // Without a report nothing opens: the first opening recorded below has tab 2, not 1.
  ReplaySLGBattleRecord(1, {});
  EXPECT_EQ(show(), Result(1, 1));
  EXPECT_EQ(window.seen[0].tabIndex, 2);
  EXPECT_EQ(window.seen[0].reportDetails->round.at(0).tick, 4);
  EXPECT_EQ(window.seen[0].report, report);
  EXPECT_EQ(show(), Result(1, 0));  // it lies there

  // An empty file and one that lacks its last byte can't be read. Each is fetched once more, and
  // the replay then opens.
  for (const std::string& damaged : {std::string(), whole.substr(0, whole.size() - 1)}) {
    host::WriteFile(folder + "7.bin", damaged);
    EXPECT_EQ(show(), Result(1, 1));
  }
  // Now the source itself is damaged. The file is fetched, found unreadable and fetched a second
  // time, then the replay gives up with a message. The second round gives the same result, so each
  // replay has its own two tries.
  ResourceManager.web[address] = whole.substr(0, whole.size() - 1);
  std::filesystem::remove_all(folder);
  for (int opening = 0; opening < 2; ++opening) {
    EXPECT_EQ(show(), Result(0, 2));
    EXPECT_EQ(Messages(), std::vector<std::string>{"loc_download_failed"});
  }

  // The last part of the address becomes the name of the file, and this one names no file, so the
  // call throws.
  report->detailUri = "..";
  EXPECT_ANY_THROW(ReplaySLGBattleRecord(1, report));
}

TEST_F(MapWindowsTest, ADownloadedBattleRecordOpensForWhoStillWaits) {
  EnterScene();
  std::filesystem::remove_all(ResourceManager.getDownloadPath("slgPVPReport/"));
  gSLGData.pvpReportDetailUrlPrefix = "https://files.example";
  for (const char* file : {"/1.bin", "/2.bin"}) {
    ResourceManager.web[gSLGData.pvpReportDetailUrlPrefix + file] =
        MessageCodec::Encode(TRBMapPvpReportDetail{.round = {{.tick = 1}}});
  }
  const auto first = MakeRef(SLGFrontReport{.detailUri = "1.bin"}),
             second = MakeRef(SLGFrontReport{.detailUri = "2.bin"});
  Stage<SLGKingWarReportParam> window(641);

  Open(MailParam{});
  ReplaySLGBattleRecord(1, first);
  // The mail window that asked is closed and another is opened in its place. The download still
  // finishes, but the new window didn't ask for it.
  WindowManager.GetCurrentWindowManager().CloseWindow(MailParam::kWindow);
  Open(MailParam{});
  Run(0.5);
  EXPECT_EQ(window.seen.size(), 0u);

  // The first record has been downloaded meanwhile and would open at once, so it is removed to
  // make the replay wait again.
  std::filesystem::remove_all(ResourceManager.getDownloadPath("slgPVPReport/"));
  ReplaySLGBattleRecord(1, first);
  PostEvent(EVENT_TYPE::e_event_resouce_download_success);  // of something else
  // The later request takes the place of the first, so only the second record opens when the
  // downloads are done.
  ReplaySLGBattleRecord(2, second);
  Run(0.5);
  // The request is used up by now, and another event must not open the window again.
  PostEvent(EVENT_TYPE::e_event_resouce_download_success);
  ASSERT_EQ(window.seen.size(), 1u);
  EXPECT_EQ(window.seen[0].report, second);
  EXPECT_EQ(window.seen[0].tabIndex, 2);
}

TEST_F(MapWindowsTest, TheSimpleDisplayIsOfferedOnceADay) {
  const auto isOffered = [this] {
    UpdateEasyMode(true, true);
    return IsOpen("confirm_dialog");
  };
  // The day of the last offer is kept here and not in the map's data, so an earlier run could hold
  // back the first offer.
  PreferencesStore.deleteValueForKey("show_easy_mode");
  EnterScene();
  DataPlayer.id = 7;
  // The three marches differ in what the checks look at: the player's own, another player's, and
  // one without a player.
  SLGMarchData own, others, invasion;
  own.senderId = 7;
  own.player = others.player = MakeRef<PlayerSimpleRecord>();
  others.senderId = 8;
  EXPECT_TRUE(isOffered());
  Window("confirm_dialog")->GoBack();
  // Going back without an answer leaves the display as it was and still uses up the day's offer.
  EXPECT_FALSE(IsSetEasyMode(others));
  EXPECT_FALSE(isOffered());
  ClearSLGData();  // a new login, on the same day
  EXPECT_FALSE(isOffered());
  host::clocks.serverTime += kDay * kMs;
  EXPECT_TRUE(isOffered());
  Tap("confirm");
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_slg_update_easyMode), 1);
  // The first check spares the player's own marches and the second includes them. A march without
  // a player stays out of it even there.
  EXPECT_TRUE(IsSetEasyMode(others));
  EXPECT_TRUE(IsSetEasyMode2(others));
  EXPECT_TRUE(IsSetEasyMode2(own));
  EXPECT_FALSE(IsSetEasyMode(own));
  EXPECT_FALSE(IsSetEasyMode2(invasion));
  UpdateEasyMode(false, false);
  EXPECT_FALSE(IsSetEasyMode2(others));
  // The clock is shared with other tests, so the day is taken back.
  host::clocks.serverTime -= kDay * kMs;
}

TEST_F(MapWindowsTest, TheCityReturnsToItsShadow) {
  Text("loc_slg_go_back_to_shadow_confirm", "to {0},{1}?");
  Config("ct_battle_config", "id,value\n275,15000");
  EnterScene();
  SLGReturnShadow();
  EXPECT_FALSE(IsOpen("confirm_dialog"));  // it has none
  SLGUnitData city;
  city.city = MakeRef(SLGCity{.shadowPoint = TilePoint{12, 34}});
  // The own city is found through selfUnitId in the cache, so both have to be set before the
  // second call.
  gSLGData.mapId = 3;
  gSLGData.selfUnitId = 1;
  gSLGData.unitMapCache[1] = MakeRef<SLGUnitData>(city);
  SLGReturnShadow();
  EXPECT_EQ(LabelOf(Window("confirm_dialog"), "replace_label"), "to 12,34?");
  // Leaving the dialog must not move the city, so no request has gone out.
  Window("confirm_dialog")->GoBack();
  EXPECT_EQ(server.CountSent(SLGMoveCityRequest::kMessage), 0);

  const double diamonds = GetPlayerResource(RESOURCE_CODE::DIAMOND);
  server.Reply<SLGMoveCityRequest>({.position = TilePoint{12, 34}});
  SLGReturnShadow();
  Tap("confirm");
  Settle();
  // Only the wish to return is sent and no tile; the new position comes back in the answer.
  EXPECT_EQ(MessageCodec::Dump(server.Sent<SLGMoveCityRequest>().at(0)), "{mapId: 3, returnShadow: true}");
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_slg_move_camera_to_tile), 1);
  EXPECT_EQ(gSLGData.jumpTileParam->tileY, 34);
  EXPECT_EQ(gSLGData.jumpTileParam->scale, 1.5);
  // The balance is the same as before the move, so the return costs no diamonds.
  EXPECT_EQ(GetPlayerResource(RESOURCE_CODE::DIAMOND), diamonds);
}
