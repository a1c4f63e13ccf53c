/*
 * Checks how owned cosmetics are stored, fetched, worn, bought and drawn, and which banners are
 * listed on a given day. Each test fills the config tables it needs, scripts the server's replies
 * where a request is involved, calls the player functions and then reads gPlayerData, the drawn
 * nodes or the count of posted events. Requests complete only in Settle(), so their results are
 * checked after it. Time comes from host::clocks.serverTime in milliseconds, while expiry times
 * are in seconds.
 */
#include "game/player/cosmetics.h"

#include "game/common/enums.h"
#include "game/common/server_timing.h"
#include "game/items/items.h"
#include "game/player/banners.h"
#include "game/player/data_player.h"
#include "game/player/player_icons.h"
#include "host/data/player.h"
#include "tests/fixture.h"

namespace {

// Copies each record into a Ref of its own, because the update functions take lists of Refs while
// the tests are easier to read with plain values.
std::vector<Ref<CosmeticRecord>> Owned(std::initializer_list<CosmeticRecord> records) {
  std::vector<Ref<CosmeticRecord>> list;
  for (const auto& record : records) list.push_back(MakeRef<CosmeticRecord>(record));
  return list;
}

// An expireAt of 0 means no end, and a frame is gone from the very second it names. Of the three
// held frames 10001 gives 3 stars and 10002, with one second left, gives 5, while 10003 ends
// exactly now and its 7 are lost, so the sum is 8.
TEST_F(GameTest, AnExpiredFrameCountsNoMore) {
  Config("ct_player_frame", "id,star\n10000,0\n10001,3\n10002,5\n10003,7");
  Config("ct_skin_castle", "id,star\n20001,2");
  const std::int64_t now = ServerSeconds();
  UpdatePlayerFrames(Owned({{10001, 0}, {10002, now + 1}, {10003, now}}));
  UpdatePlayerCastleSkins(Owned({{20001, 0}}));
  UpdatePlayerHeads(Owned({{101, now - 5}}));

  EXPECT_EQ(GetHeadFrameTotalStar(), 8);
  // The skin total includes the frames: 8 from them and 2 from castle skin 20001.
  EXPECT_EQ(GetSkinTotalStar(), 10);
  EXPECT_FALSE(GetPlayerFrameData(10003));
  EXPECT_TRUE(GetPlayerHeadData(101));  // heads don't expire

  // 1000 ms is the one second that frame 10002 had left, so its 5 stars go and 3 remain. Nothing
  // is updated in between, so the expiry must be judged at the time of the call.
  host::clocks.serverTime += 1000;
  EXPECT_EQ(GetHeadFrameTotalStar(), 3);
}

// The held list has id 10001 twice, at positions 0 and 2. The update must put the new record in
// both places and in the lookup by id without growing the list; otherwise the list and the index
// would give different expiry times for one frame.
TEST_F(GameTest, OneNewFrameReplacesTheHeldOneInListAndIndex) {
  UpdatePlayerFrames(Owned({{10001, 5}, {10002, 0}, {10001, 6}}));
  const auto renewed = MakeRef(CosmeticRecord{10001, 0});
  UpdatePlayerFrameData(renewed);
  EXPECT_EQ(gPlayerData.frames.size(), 3u);
  EXPECT_EQ(gPlayerData.frames[0], renewed);
  EXPECT_EQ(gPlayerData.frames[2], renewed);
  EXPECT_EQ(GetPlayerFrameData(10001), renewed);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_player_frame_update), 1);

  // With no head held yet, the same kind of update adds the record instead of replacing one.
  UpdatePlayerHeadData(renewed);
  EXPECT_EQ(gPlayerData.heads.size(), 1u);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_player_head_update), 1);
}

TEST_F(GameTest, AFetchLeavesWhatTheServerDoesNotTell) {
  UpdatePlayerFrames(Owned({{10001, 0}}));
  // The reply names heads and march skins but no frames. A list that is left out must keep what is
  // held, so frame 10001 is still there afterwards.
  server.Reply<CosmeticListRequest>({.headIcons = Owned({{102, 0}}), .marchSkin = Owned({{40001, 0}})});
  int called = 0;
  RequestHeadAndFrameList([&] { ++called; });
  Settle();
  EXPECT_EQ(called, 1);
  EXPECT_TRUE(GetPlayerFrameData(10001));
  EXPECT_TRUE(GetPlayerHeadData(102));
  EXPECT_TRUE(GetPlayerMarchSkinData(40001));
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_player_frame_update), 1);
}

// The worn skin may change only after an agreeing reply: the refusal leaves 20000 in place. On
// success only cfgId is replaced and expireAt stays 99, and the one event in total shows that the
// refusal announced nothing.
TEST_F(GameTest, ACosmeticIsWornOnceTheServerAgrees) {
  gPlayerData.useCastleSkin = {20000, 99};
  server.Reply<UseIconRequest>({.ok = false});
  RequestUseIcon(2, 20001);
  Settle();
  EXPECT_EQ(gPlayerData.useCastleSkin.cfgId, 20000);
  server.Reply<UseIconRequest>({.ok = true});
  RequestUseIcon(2, 20001);
  Settle();
  EXPECT_EQ(gPlayerData.useCastleSkin.cfgId, 20001);
  EXPECT_EQ(gPlayerData.useCastleSkin.expireAt, 99);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_player_castle_skin_update), 1);
}

TEST_F(GameTest, ASkinIsPaidWithItemsAndShowsAtOnce) {
  Config("ct_item", "id,item_para4\n1001,0");
  // The param column holds the price as item id and count, here three of item 1001, which takes
  // the stock from 10 to 7.
  Config("ct_skin", "id,param\n5,\"1001,3\"");
  ModifyItemNum(1001, 10);
  server.Reply<CosmeticListRequest>({.castleSkin = Owned({{20001, 0}})});
  bool isOwned = false;
  // Ownership is looked up inside the callback, so the test passes only if the fetched list is
  // already stored when the callback runs.
  RequestExchangeSkin(5, [&] { isOwned = static_cast<bool>(GetPlayerCastleSkinData(20001)); });
  Settle();
  EXPECT_TRUE(isOwned);
  EXPECT_EQ(GetItemNum(1001), 7);
}

// Only skin 20001 has is_new set, so the mark shows on tab 3 alone. Tabs 0 and 6 have nothing to
// mark and must give false as well.
TEST_F(GameTest, ANewCosmeticIsMarkedUntilThisPlayerHasSeenIt) {
  Config("ct_skin_castle", "id,is_new\n20001,1\n20002,0");
  DataPlayer.id = 77;
  EXPECT_TRUE(IsShowSkinRedPoint());
  EXPECT_TRUE(IsShowSkinPointByTab(3));
  EXPECT_FALSE(IsShowSkinPointByTab(2));
  EXPECT_FALSE(IsShowSkinPointByTab(0));
  EXPECT_FALSE(IsShowSkinPointByTab(6));

  // The key is put together from tab 3, skin 20001 and player 77. Because the player id is part of
  // it, player 78 on the same device still gets the mark.
  PreferencesStore.setBoolForKey("Skin_Page_32000177", true);
  EXPECT_FALSE(IsShowSkinRedPoint());
  DataPlayer.id = 78;
  EXPECT_TRUE(IsShowSkinRedPoint());
}

// Head 101 is replaced by a commander's picture when the nation has one, as 6 and 7 do, while head
// 102 keeps its own picture even with nation 7. Unknown ids fall back to the empty head and to
// frame 10000. Head 0 also turns the requested skin into "empty", which the unknown head 999 does
// not.
TEST_F(GameTest, HeadsCommandersAndFramesAreDrawn) {
  Config("ct_player_head", "id,icon\n101,head_101.png\n102,head_102.png");
  Config("ct_player_frame", "id,icon,hanging\n10001,low.png,high.png");
  const std::string noFrame = "player_head_frame/frame_10000.png";
  const struct {
    std::int64_t head, frame;
    std::string skin;
    int nation;
    std::string expectedSkin, expectedHead, expectedFrame;
  } cases[] = {
      {102, 10001, "", 0, "ordinary", "head_102.png", "low.png"},
      {102, 0, "world_chat", 7, "world_chat", "head_102.png", noFrame},
      {101, 0, "", 0, "ordinary", "head_101.png", noFrame},
      {101, 0, "", 7, "ordinary", "player_head_icons/head_chiefcommander_arab.png", noFrame},
      {101, 0, "", 6, "ordinary", "player_head_icons/head_chiefcommander_usa.png", noFrame},
      {0, 0, "corps_chat", 1, "empty", "player_head_icons/head_empty.png", noFrame},
      {999, 999, "", 0, "ordinary", "player_head_icons/head_empty.png", noFrame},
  };
  for (const auto& test : cases) {
    const auto head = Node::create();
    UpdatePlayerHeadAndFrame(head, test.head, test.frame, test.skin, test.nation);
    EXPECT_EQ(head->getSkin(), test.expectedSkin) << test.head;
    EXPECT_EQ(head->At("player_head")->getTextureName(), test.expectedHead) << test.head;
    EXPECT_EQ(head->At("frame_below")->getTextureName(), test.expectedFrame) << test.head;
  }
  // A null node must be tolerated; the call passes by returning at all.
  UpdatePlayerHeadAndFrame({}, 101);
}

// The font size follows the length of the name: 11 for the short one and 9 for the long one. With
// the last argument true the size is left alone, which is why 20 is set beforehand and expected
// afterwards.
TEST_F(GameTest, AnAllianceNameIsMadeToFit) {
  Config("ct_corps", "id,SWF\n1,emblem/back.png\n2,emblem/front.png");
  const auto emblem = Node::create(), label = Node::create();
  AllianceEmblem alliance;
  alliance.name = "Wolves";
  alliance.flagBack = 1;
  alliance.flagFront = 2;
  UpdateAllianceIconAndName(emblem, label, alliance);
  EXPECT_EQ(emblem->At("emblem_mid")->getTextureName(), "emblem/back.png");
  EXPECT_EQ(emblem->At("emblem_front")->getTextureName(), "emblem/front.png");
  EXPECT_EQ(label->getFontSize(), 11);

  alliance.name = "The Honourable Company of Grey Wolves";
  UpdateAllianceIconAndName(emblem, label, alliance);
  EXPECT_EQ(label->getFontSize(), 9);
  label->setFontSize(20);
  UpdateAllianceIconAndName(emblem, label, alliance, true);
  EXPECT_EQ(label->getFontSize(), 20);

  // An alliance without a name or flags hides the front emblem and puts the text for having no
  // guild on the label.
  UpdateAllianceIconAndName(emblem, label, {});
  EXPECT_FALSE(emblem->At("emblem_front")->isVisible());
  EXPECT_EQ(label->getString(), "loc_guild_none");
}

TEST_F(GameTest, BannersOfFunctionsShowOnTheirWeekdays) {
  Config("ct_function_unlock", "ID,open,unlock,unlock_para\n30,1,1,1");
  // show_days is a first and a last weekday, Monday being 1 and Sunday 7: banner 5 with "1,7" also
  // shows on a Friday. Banner 3 is switched off by is_show, and the results come in rising order,
  // so 5 with order 0 stands first.
  Config("ct_remind_banner",
         "id,is_show,type,target_id,show_days,order\n"
         "1,1,2,30,\"1,5\",2\n2,1,2,30,\"6,7\",1\n3,0,2,30,\"1,7\",3\n4,1,1,999,,4\n5,1,2,30,\"1,7\",0");
  const auto shown = [] {
    std::vector<std::int64_t> ids;
    for (const auto& banner : GetBannerData()) ids.push_back(banner.bannerCfg->intValue("id"));
    return ids;
  };
  using Ids = std::vector<std::int64_t>;
  host::clocks.serverTime = (4 * kDay + 20 * kHour) * kMs;  // Monday, 5 January 1970
  EXPECT_EQ(shown(), (Ids{5, 1}));
  host::clocks.serverTime += 4 * kDay * kMs;  // Friday evening, and already Saturday in the east
  EXPECT_EQ(shown(), (Ids{5, 1}));
  // In POSIX notation EAST-8 lies eight hours ahead of UTC, so Friday 20:00 becomes Saturday
  // 04:00. The weekday is taken from local time, and banner 2 replaces banner 1.
  host::SetTimeZone("EAST-8");
  EXPECT_EQ(shown(), (Ids{5, 2}));
  host::clocks.serverTime += kDay * kMs;  // Sunday there
  EXPECT_EQ(shown(), (Ids{5, 2}));
}

}  // namespace
