/*
 * Plays the recruit window and the results window by taps and passing time, against a server that
 * answers each draw from the fixture's fields. A tap is first checked for room, tickets and the
 * daily cap, then the book opens, the request goes out, and the answer is booked and shown in the
 * results. Event pools use a page of their own and show a plain reward window instead. Tests
 * prepare items and pool state before opening a pool, as the window takes its buttons and tabs
 * from them.
 */
#include "game/activity/activity_requests.h"
#include "game/activity/data_activity.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/server_timing.h"
#include "game/guide/focus.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/recruit.h"
#include "game/heroes/windows/roster/window_402_heroes_recruit.h"
#include "game/heroes/windows/roster/window_404_heroes_reward.h"
#include "game/items/award.h"
#include "game/player/data_player.h"
#include "game/shop/data_shop.h"
#include "game/shop/shop_messages.h"
#include "tests/fixture.h"

using namespace EVENT_TYPE;

namespace {

// Tickets of pool 1 and of pools 2, 3 and 6, and the card item that a draw gives when a test names
// no award.
constexpr std::int64_t kCommon = 150130001, kRare = 150240001, kCard = 500;

struct RecruitWindowsTest : GameTest {
  RecruitWindowsTest() {
    Config("ct_hero_recruit",
           "id,start_date,over_date,required_item,single_cost,multi_cost,multi_times,free_time,common_reward\n"
           "1,0,,150130001,1,10,10,1,\"9,1\"\n"
           "2,0,,150240001,1,10,10,1,\"9,1\"\n"
           "3,2026-01-01 00:00:00,2026-01-01 00:01:00,150240001,1,10,10,-1,\"9,1\"\n"
           "6,0,,150240001,1,10,10,-1,\"9,1\"");
    Config("ct_hero", "id,hero_id,quality,hp\n7,7,4,1\n8,8,5,1");
    Config("ct_item",
           "ID,item_quality,item_effect,item_para1,access\n150130001,2,0,0,-1\n150240001,3,0,0,-1\n500,4,19,7,-1");
    // A table with columns and no rows: bag 9 exists in the pools but drops nothing until a test
    // fills it.
    Config("ct_dropbag", "id,drop_bag_id,drop_type,drop_prop_id,num_min,star,drop_weight");
    Text("loc_commander_recruit_times", "x{0}");
    Text("loc_activity_broadcast", "{0} has {1}");
    Text("loc_adv_button_10001", "{0} of {1}");
    Text("loc_commander_recruit_freetime_count", "{0}");
    Text("loc_commander_recruit_show_title", "rank {0}");
    gHeroData.capacity = 100;
    // The next free draw is an hour away, so a draw costs a ticket unless a test changes the pool.
    SetPool({.id = 1, .refreshTime = ServerMilliseconds() + kHour * kMs});
    // This second call also leaves the field after at pool 2. A test that doesn't set it gets pool
    // 2 back from a draw in pool 1, whose own record then stays as it was.
    SetPool({.id = 2, .refreshTime = ServerMilliseconds() + kHour * kMs});
    // Type 1 is the draw of ten; types 0 and 2, by ticket or free and by advert, give one result.
    // A prepared award is handed out once, then the cards come again.
    server.On<RecruitRequest>([this](const RecruitRequest& request) {
      const int count = request.recruitType == 1 ? 10 : 1;
      if (!award) {
        award = MakeRef<Award>();
        for (int i = 0; i < count; ++i) award->items.push_back({.itemId = kCard, .count = 3});
      }
      return RecruitReply{std::exchange(award, nullptr), MakeRef<RecruitPoolRecord>(after), {.score = 5}};
    });
    EnterScene();
    // Drops what entering the scene has sent and posted, so that counts start with the test's own
    // actions.
    Forget();
  }

  // Sets the pool the player has and the pool the next answer brings to the same values. A test
  // that wants the draw to change the pool assigns after separately, later than this call.
  void SetPool(const RecruitPoolRecord& pool) {
    UpdateRecruitInfo(MakeRef<RecruitPoolRecord>(pool));
    after = pool;
  }
  static void Own(std::int64_t item, std::int64_t count) {
    if (const std::int64_t diff = count - GetItemNum(item); diff != 0) ModifyItemNum(item, diff);
  }
  // Empty records are enough here, since the check for room looks at how many heroes there are.
  static void OwnHeroes(int count) {
    gHeroData.heroes.clear();
    for (int i = 0; i < count; ++i) gHeroData.heroes.push_back(MakeRef<HeroRecord>());
  }
  // Opens the window anew, because its page is to be built from the data set just before. The
  // calls recorded until then are forgotten, so Drawn() and Messages() start empty.
  Ref<WindowBase> OpenPool(int pool) {
    Close("heroes_recruit");
    Open(HeroesRecruitParam{pool});
    Run(0.1);
    Forget();
    return Window("heroes_recruit");
  }
  std::string Button(const std::string& type) const {
    return Label("main_anim/btn_anim/" + type + "_button/btn_label");
  }
  std::string Label(const std::string& path) const { return LabelOf(Window("heroes_recruit"), path); }
  std::string Animation() const { return Window("heroes_recruit")->root->getCurrentAnimation(); }
  // The types of the draws sent since the last Forget(), in order: 0 for one, 1 for ten, 2 for one
  // paid by an advert.
  std::vector<int> Drawn() const {
    std::vector<int> types;
    for (const auto& request : server.Sent<RecruitRequest>()) types.push_back(request.recruitType);
    return types;
  }

  Ref<Award> award;         // of the next draw; absent: cards
  RecruitPoolRecord after;  // the pool after it
};

TEST_F(RecruitWindowsTest, AFreeDrawComesAgainWhenItsTimeIsOver) {
  Own(kCommon, 1);
  SetPool({.id = 1, .freeTimes = 1});
  OpenPool(1);
  EXPECT_EQ(Button("yici"), "loc_commander_recruit_free");
  // What the answer will bring: no free draw left and the next one due in 20 seconds.
  after = {.id = 1, .refreshTime = ServerMilliseconds() + 20'000};
  Tap("yici");
  Run(0.2);
  EXPECT_EQ(Animation(), "book_anim");
  EXPECT_TRUE(Drawn().empty());  // the book opens first
  Run(2);
  Settle();
  EXPECT_EQ(Drawn(), std::vector{0});
  // The draw was free, so the one ticket is still there.
  EXPECT_EQ(GetItemNum(kCommon), 1);
  EXPECT_EQ(GetItemNum(kCard), 3);
  EXPECT_EQ(gPlayerData.scoreInfo.score, 5);
  ASSERT_TRUE(IsOpen("heroes_reward"));
  Tap("queren");
  EXPECT_EQ(Animation(), "idle");
  EXPECT_EQ(CountPosted(e_event_trigger_event_hero_recruit_reward_return), 1);

  // White is a price the player can pay, red one he can't: he holds one ticket, enough for one
  // draw and not for ten.
  EXPECT_EQ(Button("yici"), "{T=rich/btn_consume_11_recruit_low.png}{C=#FFFFFF} X1");
  EXPECT_EQ(Button("duoci"), "{T=rich/btn_consume_11_recruit_low.png}{C=#ef201a} X10");
  // Of the 20 seconds a little more than 2 went by with the book, so between 10 and 19 are left.
  EXPECT_EQ(Label("main_anim/time_label").substr(0, 7), "00:00:1");
  // The button turns free by the clock alone; no message from the server tells it to.
  Run(20);
  EXPECT_EQ(Button("yici"), "loc_commander_recruit_free");
  EXPECT_FALSE(Window("heroes_recruit")->root->At("main_anim/time_label")->isVisible());
}

TEST_F(RecruitWindowsTest, WhatForbidsADrawIsTold) {
  // The daily cap by pool: 50 for pool 1 and 5 for pool 2, with none given for pool 3.
  Config("ct_battle_config", "id,value\n233,\"1,50|2,5\"");
  // Room is counted for the whole draw: 90 + 10 fits a capacity of 100, 91 + 10 doesn't. The cap
  // works alike, as 49 + 1 reaches 50 and 41 + 10 passes it. The last case has neither tickets nor
  // a cap and tells of the tickets, so these are checked before the cap.
  const struct {
    int pool, heroes, today;
    std::int64_t tickets;
    bool isTen;
    const char* told;  // "": it goes out
  } cases[] = {
      {1, 90, 0, 10, true, ""},
      {1, 91, 0, 10, true, "loc_shard_compose_space_not_enough"},
      {1, 99, 0, 10, false, ""},
      {1, 100, 0, 10, false, "loc_shard_compose_space_not_enough"},
      {1, 0, 41, 10, true, "loc_server_recruit_times_limit"},
      {1, 0, 49, 10, false, ""},
      {3, 0, 0, 10, false, "loc_server_recruit_times_limit"},  // a cap that isn't configured is 0
      {1, 0, 0, 9, true, "loc_hero_reborn_item_not_enough"},
      {3, 0, 0, 0, false, "loc_commander_item_not_enough"},
  };
  for (const auto& [pool, heroes, today, tickets, isTen, told] : cases) {
    SetPool({.id = pool,
             .refreshTime = ServerMilliseconds() + kHour * kMs,
             .todayRecruitTimes = today,
             .limitTimes = true});
    for (const auto item : {kCommon, kRare}) Own(item, tickets);
    OwnHeroes(heroes);
    OpenPool(pool);
    Tap(isTen ? "duoci" : "yici");
    Run(2);
    Settle();
    EXPECT_EQ(Drawn().size(), *told == 0 ? 1u : 0u) << told;
    EXPECT_EQ(Messages(), *told == 0 ? std::vector<std::string>() : std::vector<std::string>{told});
    // A forbidden draw must not leave the book open.
    if (*told != 0) EXPECT_EQ(Animation(), "idle");
    // Results left open would take the taps of the next case.
    Close("heroes_reward");
  }
  // Without a ticket for pool 2 no message comes; a shop window opens instead.
  Own(kRare, 0);
  OpenPool(2);
  Tap("yici");
  EXPECT_TRUE(IsOpen("heroes_recruit_diamond"));  // sells them
}

// The shop's price shows beside the pool, which counts the orders anew afterwards.
TEST_F(RecruitWindowsTest, RareOrdersAreSoldForDiamonds) {
  // Two places of the shop's row are filled, though there are four goods: goods 2 differs in its
  // cost and goods 4 sells the common ticket.
  Config("ct_shop_goods",
         "id,shop_id,goods,cost,cost_type,sell_price,origin_price,limit\n"
         "1,1,\"150240001,1\",11,1,0,0,1\n2,1,\"150240001,1\",1,1,9,9,1\n3,5,\"150240001,10\",11,1,99,99,-1\n"
         "4,5,\"150130001,1\",11,1,5,5,1");
  server.On<ShopBuyRequest>([](const auto&) {
    return ShopAwardReply{MakeRef(Award{.items = {{.itemId = kRare, .count = 1}}})};
  });
  OpenPool(2);
  // Red, as no rare ticket is held yet.
  EXPECT_EQ(Button("yici"), "{T=rich/btn_consume_11_recruit_high.png}{C=#ef201a} X1");
  Tap("yici");
  Settle();
  ASSERT_TRUE(IsOpen("heroes_recruit_diamond"));
  const auto row = ListIn(Window("heroes_recruit_diamond")->root->At("slider"))->ShowRow(0);
  EXPECT_TRUE(row->At("goods_anim2")->isVisible());
  EXPECT_FALSE(row->At("goods_anim3")->isVisible());
  Tap(row->At("goods_anim1/buy_anim/buy_btn"));
  Settle();
  EXPECT_EQ(GetItemNum(kRare), 1);
  Close("custom_reward");
  Tap("guanbi");
  // The page behind the shop must show the new count without being opened again.
  EXPECT_EQ(Button("yici"), "{T=rich/btn_consume_11_recruit_high.png}{C=#FFFFFF} X1");
}

TEST_F(RecruitWindowsTest, AnAdvertPaysADraw) {
  Config("ct_advertisment_config", "id,unlock,daily_limited\n10001,0,5");
  // Tickets are at hand in all cases, so a case without a draw isn't caused by their lack.
  Own(kCommon, 10);
  // More watched than claimed means a draw is waiting. Without adFree it turns the button for one
  // free; with adFree the advert button stays and pays it. The button tells what is left of the
  // day by the watched count: 5 - 3 = 2, whether 3 or 2 are claimed. At 5 of 5 a ticket pays.
  const struct {
    bool adFree;
    int watched, claimed;
    const char *one, *ad;    // the buttons; "": no advert is offered
    std::vector<int> drawn;  // by the advert, or by the button for one
  } cases[] = {
      {false, 2, 1, "loc_commander_recruit_free", "", {2}},
      {false, 1, 1, "", "4 of 5", {}},  // a video first
      {false, 5, 5, "", "", {0}},
      {true, 3, 3, "", "2 of 5", {2}},
      {true, 3, 2, "", "2 of 5", {2}},
      {true, 5, 5, "", "", {0}},
  };
  int watches = 0;
  // Counts how often the window reports a watched advert.
  server.On<AdvertWatchedRequest>([&](const auto&) {
    ++watches;
    return AdvertInfoReply{};
  });
  for (const auto& [adFree, watched, claimed, one, ad, drawn] : cases) {
    watches = 0;
    gShopData.adFree = adFree;
    gShopData.funcAdvertismentInfo[10001] = {watched, claimed};
    SetPool({.id = 1, .refreshTime = ServerMilliseconds() + kHour * kMs});
    const auto window = OpenPool(1);
    const bool hasAdvert = window->root->At("main_anim/btn_anim/ad_button")->isVisible();
    EXPECT_EQ(hasAdvert, *ad != 0);
    if (*one != 0) EXPECT_EQ(Button("yici"), one);
    if (hasAdvert) EXPECT_EQ(Button("ad"), ad);
    Tap(hasAdvert ? "ad" : "yici");
    Settle();
    Run(2);
    Settle();
    EXPECT_EQ(Drawn(), drawn) << watched << " " << claimed;
    // With adFree the window reports an advert as watched by itself, but just when no watched one
    // is waiting: at 3 and 3 it does, at 3 and 2 it draws at once.
    EXPECT_EQ(watches, adFree && watched == claimed && hasAdvert ? 1 : 0);
    // The video's window opens in the one case that must watch first, and there nothing is drawn.
    EXPECT_EQ(IsOpen("advertisment"), drawn.empty());
    Close("advertisment");
    Close("heroes_reward");
  }

  gShopData.funcAdvertismentInfo[10001] = {1, 1};
  // A layout with the buttons one node deeper. The colours must go to the nodes around them, which
  // are found through the buttons and not by fixed paths.
  Layout(R"({"ui_commander_recruit.ani": {"nodes": {
      "draws/one/b": {"button": "yici"}, "draws/ten/b": {"button": "duoci"}, "draws/film/b": {"button": "ad"}}}})");
  const Ref<Node> draws = OpenPool(1)->root->At("draws");
  EXPECT_EQ(draws->getSkin(), "skin2");
  EXPECT_EQ(draws->At("one")->getSkin(), "yellow_xc1");
  EXPECT_EQ(draws->At("film")->getSkin(), "green_xc1");
}

// The results offer one draw for a ticket: the waiting advert is kept for later.
TEST_F(RecruitWindowsTest, ADrawFromTheResultsIsPaidAsTheyTell) {
  Config("ct_advertisment_config", "id,unlock,daily_limited\n10001,0,5");
  // Two adverts are watched and none claimed, so after the first draw one is still waiting.
  gShopData.funcAdvertismentInfo[10001] = {2, 0};
  Own(kCommon, 3);
  OpenPool(1);
  // With the book skipped a draw goes out at once, and Settle() is enough without running the
  // time.
  Tap("skip");
  Tap("yici");
  Settle();
  ASSERT_TRUE(IsOpen("heroes_reward"));
  // The first draw was paid by an advert and left the three tickets alone.
  EXPECT_EQ(GetItemNum(kCommon), 3);
  Tap("yici");
  Settle();
  // The second tap, in the results, sends type 0 and takes a ticket, although an advert could have
  // paid.
  EXPECT_EQ(Drawn(), (std::vector{2, 0}));
  EXPECT_EQ(GetItemNum(kCommon), 2);
  Tap("duoci");  // ten are too many
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_commander_item_not_enough"});
  // The results stay open after a draw that can't be paid, so the player can still choose one draw
  // or leave.
  EXPECT_TRUE(IsOpen("heroes_reward"));
}

TEST_F(RecruitWindowsTest, AFailedDrawCostsNothingAndCanBeRepeated) {
  Own(kRare, 2);
  OpenPool(2);
  Tap("skip");
  // A refusal and, below, an answer that can't be read must end alike: the page goes back to idle,
  // where the next tap works again, and the tickets stay.
  server.Refuse<RecruitRequest>();
  Tap("yici");
  Settle();
  EXPECT_EQ(Animation(), "idle");
  server.Garble<RecruitRequest>();
  Tap("yici");
  Settle();
  EXPECT_EQ(Animation(), "idle");
  EXPECT_EQ(GetItemNum(kRare), 2);
  EXPECT_FALSE(IsOpen("heroes_reward"));

  // A late answer is booked, whatever window is open by then.
  server.Reply<RecruitRequest>({MakeRef(Award{.items = {{.itemId = kCard, .count = 1}}}), {}, {}});
  // Keeps the answer back, so that the window is closed before it arrives.
  server.Hold<RecruitRequest>();
  Tap("yici");
  Close("heroes_recruit");
  server.Release<RecruitRequest>();
  Settle();
  // One of the two tickets is taken now, as this is the first draw that succeeded.
  EXPECT_EQ(GetItemNum(kRare), 1);
  EXPECT_EQ(GetItemNum(kCard), 1);
  EXPECT_TRUE(IsOpen("heroes_reward"));
  Tap("queren");

  // It is booked in another scene, too, where nothing shows it.
  OpenPool(2);
  Tap("skip");
  // Again the answer is kept back, this time until the scene has changed.
  server.Hold<RecruitRequest>();
  Tap("yici");
  EnterScene(SCENE_TYPE::SCENE_WORLD_MAP);
  server.Release<RecruitRequest>();
  Settle();
  EXPECT_EQ(GetItemNum(kRare), 0);
  EXPECT_EQ(GetItemNum(kCard), 2);
  EXPECT_FALSE(IsOpen("heroes_reward"));
}

TEST_F(RecruitWindowsTest, AnotherPoolStopsTheBook) {
  // Midnight UTC at the start of 2026, in seconds, which is the start_date of pool 3.
  const double begin = 1'767'225'600;  // of 2026
  host::clocks.deviceTime = begin;
  Own(kCommon, 5);
  OpenPool(1);
  const auto tabs = ListIn(Window("heroes_recruit")->root->At("slider"));
  // Four pools are configured and three have tabs: pool 6 gets none.
  ASSERT_EQ(tabs->GetRowCount(), 3);
  Tap("yici");
  Run(0.2);
  // The tap comes while the book is still opening. The draw it would have started must be dropped,
  // or a ticket would be spent behind another pool's page.
  Tap(tabs->ShowRow(2)->At("tag_btn"));
  // Longer than the book needs, so a draw that was merely delayed would show up.
  Run(3);
  EXPECT_TRUE(Drawn().empty());
  EXPECT_EQ(tabs->ShowRow(2)->getCurrentAnimation(), "Push");
  host::clocks.deviceTime = begin + 60;  // the last second of the third pool
  OpenPool(1);
  EXPECT_EQ(ListIn(Window("heroes_recruit")->root->At("slider"))->GetRowCount(), 3);
  // The over_date itself still belongs to the pool: at 60 seconds the tab is there, at 61 it is
  // gone.
  host::clocks.deviceTime = begin + 61;
  OpenPool(1);
  EXPECT_EQ(ListIn(Window("heroes_recruit")->root->At("slider"))->GetRowCount(), 2);
}

TEST_F(RecruitWindowsTest, AClaimedRewardLeavesItsTabToo) {
  Config("ct_function_unlock", "ID,open,unlock,unlock_para\n13,1,1,1");
  Config("ct_hero_recruit", "id,required_item\n4,150350001");
  Config("ct_hero_recruit_sp_progress", "id,recruit_type,round,times,reward\n41,4,\"1,9\",10,\"500,1\"");
  // Ten draws are just what reward 41 asks for, so it can be claimed from the start.
  UpdateSRecruitInfo({MakeRef(SRecruitRecord{.id = 4, .round = 1, .progress = 10})});
  // The answer carries the event's record with the reward marked as claimed, and an empty award,
  // as the items don't matter here.
  server.On<SRecruitRewardRequest>([](const auto& request) {
    const SRecruitRecord claimed{.id = 4, .round = 1, .progress = 10, .claimed = {request.id}};
    return SRecruitRewardReply{MakeRef<Award>(), MakeRef<SRecruitRecord>(claimed)};
  });
  const auto window = OpenPool(4);
  EXPECT_FALSE(window->root->At("main_anim/special_label")->isVisible());  // it tells of the senior pool
  const auto tabs = ListIn(window->root->At("slider"));
  // The event's tab is the last one in the list.
  const int tab = tabs->GetRowCount() - 1;
  EXPECT_TRUE(tabs->GetItem(tab)->At("reddot")->isVisible());
  Tap(ListIn(window->root->At("ss_anim/slider_reward"))->ShowRow(0)->At("claim_btn"));
  Settle();
  // The red dot goes out while the window stays open, so the claim must refresh the tabs as well
  // as the page.
  EXPECT_FALSE(tabs->GetItem(tab)->At("reddot")->isVisible());
}

TEST_F(RecruitWindowsTest, AnEventsDrawsCountTowardsItsRewards) {
  constexpr std::int64_t kTicket = 150350001;
  Config("ct_function_unlock", "ID,open,unlock,unlock_para\n13,1,1,1");
  Config("ct_hero_recruit", "id,required_item,single_cost,multi_cost\n4,150350001,1,10");
  Config("ct_hero_recruit_sp_progress", "id,recruit_type,round,times,reward\n41,4,1,10,\"500,1\"");
  Config("ct_hero_recruit_sp_unlock", "id,recruit_type,order,hero_id\n1,4,1,7\n2,4,2,8");
  UpdateRecruitInfo(MakeRef(RecruitPoolRecord{.id = 4}));
  after = {.id = 4};
  SRecruitRecord event{.id = 4, .round = 1};
  UpdateSRecruitInfo({MakeRef<SRecruitRecord>(event)});
  // The event's progress comes with the state and not with the draw's answer, so the window has to
  // ask for it after a draw. Ten draws are counted for each request sent: 0 on opening, 10 after
  // the first.
  server.On<RecruitStateRequest>([&](const auto&) {
    event.progress = 10 * std::ssize(server.Sent<RecruitRequest>());
    return RecruitStateReply{
        .recruitInfo = {MakeRef<RecruitPoolRecord>(after)}, .sRecruitInfo = {MakeRef<SRecruitRecord>(event)}};
  });
  Own(kTicket, 12);
  const Ref<Node> page = OpenPool(4)->root->At("ss_anim");
  EXPECT_FALSE(ListIn(page->At("slider_reward"))->ShowRow(0)->At("claim_btn")->isVisible());
  // The event's page has its own buttons, one and ten, instead of yici and duoci.
  Tap("ten");
  Run(1);
  Settle();
  EXPECT_EQ(Drawn(), std::vector{1});
  EXPECT_EQ(GetItemNum(kTicket), 2);
  // Ten results of three cards each.
  EXPECT_EQ(GetItemNum(kCard), 30);
  EXPECT_TRUE(IsOpen("custom_reward"));
  // The progress of 10 has reached the page, and the reward can be claimed without opening the
  // window again.
  EXPECT_TRUE(ListIn(page->At("slider_reward"))->ShowRow(0)->At("claim_btn")->isVisible());
  Close("custom_reward");
  // Two tickets can't pay for ten, so no second request may follow.
  Tap("ten");  // two tickets are left
  EXPECT_EQ(Drawn(), std::vector{1});

  // Row 1 is hero 8, as the heroes are listed by their order column.
  Tap(ListIn(page->At("slider_hero"))->ShowRow(1)->At("choose_btn"));
  Settle();
  EXPECT_EQ(server.Sent<SRecruitHeroRequest>().at(0).heroModelId, 8);
  EXPECT_EQ(ListIn(page->At("slider_hero"))->ShowRow(1)->At("choose_btn")->getSkin(), "select");
}

TEST_F(RecruitWindowsTest, AFreeEventDrawIsFreeOnce) {
  constexpr std::int64_t kTicket = 150350001;
  Config("ct_function_unlock", "ID,open,unlock,unlock_para\n13,1,1,1");
  Config("ct_hero_recruit", "id,required_item,single_cost,multi_cost\n4,150350001,1,10");
  UpdateSRecruitInfo({MakeRef(SRecruitRecord{.id = 4, .round = 1, .isFree = true})});
  after = {.id = 4};
  // With the state refused, no answer can tell that the free draw is used up. The client has to
  // note it by itself.
  server.Refuse<RecruitStateRequest>();  // only the draws are answered
  // Ten go for the first draw, which leaves 3: the free draw keeps them at 3 and the one after it
  // makes them 2.
  Own(kTicket, 13);
  const Ref<Node> button = OpenPool(4)->root->At("ss_anim/one_btn/btn_label");
  Tap("ten");
  Run(1);
  Settle();
  Close("custom_reward");
  // A draw of ten doesn't use up the free one.
  EXPECT_EQ(button->getString(), "loc_commander_recruit_free");
  for (const int tickets : {3, 2}) {
    Tap("one");
    Run(1);
    Settle();
    EXPECT_EQ(GetItemNum(kTicket), tickets);
    // The label ends with the price after its markup, so it no longer says that the draw is free.
    EXPECT_TRUE(button->getString().ends_with("}1")) << button->getString();
    Close("custom_reward");
  }
}

TEST_F(RecruitWindowsTest, ThePreviewTellsTheChances) {
  // The weights add up to 3 + 7 * 1 = 10, so the hero has a chance of 30.00% and each card one of
  // 10.00%.
  std::string drops = "id,drop_bag_id,drop_type,drop_prop_id,num_min,star,drop_weight\n20,9,4,8,1,2,3";
  for (int i = 1; i <= 7; ++i) drops += "\n" + std::to_string(i) + ",9,1,500,3,0,1";
  Config("ct_dropbag", drops);
  OpenPool(1);
  Tap("reward");
  const auto list = ListIn(Window("heroes_recruit")->root->At("reward_anim/slider"));
  // A title and a row for the hero, a title for the cards, and two rows for the seven of them,
  // since a row holds six.
  ASSERT_EQ(list->GetRowCount(), 5);
  EXPECT_EQ(list->ShowRow(0)->At("name_label")->getString(), "rank SS");
  EXPECT_EQ(list->ShowRow(1)->At("item1/name_label")->getString(), "30.00%");
  EXPECT_EQ(list->ShowRow(2)->getSkin(), "orange");
  EXPECT_TRUE(list->ShowRow(3)->At("item6")->isVisible());
  EXPECT_EQ(list->ShowRow(4)->At("item1/name_label")->getString(), "10.00%");
  EXPECT_FALSE(list->ShowRow(4)->At("item2")->isVisible());
  Tap(list->ShowRow(4)->At("item1"));
  EXPECT_TRUE(IsOpen("floating_window"));
  Close("floating_window");
  // Leads from the preview back to the pool's page; the window stays open.
  Tap("fanhui");
  EXPECT_TRUE(Window("heroes_recruit")->root->At("main_anim")->isVisible());
}

TEST_F(RecruitWindowsTest, OthersHaveDrawnToo) {
  // The first name contains colour markup, and the second entry has a count.
  SetPool({.id = 1, .logs = {{.id = 7, .playerName = "A{C=#ff0000}"}, {.id = kRare, .num = 3, .playerName = "B"}}});
  OpenPool(1);
  const auto list = ListIn(Window("heroes_recruit")->root->At("broadcast_anim/slider"));
  ASSERT_EQ(list->GetRowCount(), 2);
  const std::string hero = list->ShowRow(0)->At("desc_label")->getString();
  // The markup must not get from a player's name into the label, where it would colour the rest of
  // the line.
  EXPECT_EQ(hero.find("{C=#ff0000}"), hero.npos);
  // The entry of a hero has no count, and its text ends with the space that would come before one.
  EXPECT_TRUE(hero.ends_with("loc_hero_name_7 ")) << hero;
  EXPECT_TRUE(list->ShowRow(1)->At("desc_label")->getString().ends_with(" X3"));
}

TEST_F(RecruitWindowsTest, TheGuideLetsOneButtonAnswer) {
  Own(kCommon, 5);
  OpenPool(1);
  // From here on the window answers to the button for one draw alone, so the next three taps must
  // do nothing.
  PostEvent(e_event_trigger_action_focus_recruit_one_button);
  Tap("duoci");
  Tap(ListIn(Window("heroes_recruit")->root->At("slider"))->ShowRow(1)->At("tag_btn"));
  Tap("back");
  EXPECT_TRUE(IsOpen("heroes_recruit"));
  Tap("yici");
  Run(2);
  Settle();
  // A single draw of one: the tap on ten was ignored and not put off.
  EXPECT_EQ(Drawn(), std::vector{0});
  // The same for the results: another draw and a tap beside the window are ignored until the
  // confirm button is used.
  PostEvent(e_event_trigger_action_focus_recruit_result_sure_button);
  Tap("yici");
  TapOutside();
  EXPECT_TRUE(IsOpen("heroes_reward"));
  Tap("queren");
  EXPECT_FALSE(IsOpen("heroes_reward"));
  PostEvent(e_event_trigger_action_focus_recruit_one_button);
  // Focusing a node outside the window ends its lock, and the back button works again.
  FocusOneButton2(Node::create());  // it goes on elsewhere
  Tap("back");
  EXPECT_FALSE(IsOpen("heroes_recruit"));
  // One closing in total, which also shows that the earlier tap on back had no effect.
  EXPECT_EQ(CountPosted(e_event_trigger_event_hero_recruit_close), 1);
}

// The end of the activity that rewards draws is told once, and the free draw's time runs on.
TEST_F(RecruitWindowsTest, AnActivityEndsWhileThePlayerDraws) {
  Config("ct_activity", "activity_id,module_id\n36,36");
  const auto activity = MakeRef<ActivityRecord>();
  activity->activityId = 36;
  // The start is in milliseconds, the end in seconds, and the duration of 30 matches that end.
  activity->startAt = ServerMilliseconds();
  activity->duration = 30;
  activity->endTime = ExactServerSeconds() + 30;
  gActivityData.activities[36] = activity;
  Own(kCommon, 5);
  OpenPool(1);
  Tap("skip");
  Tap("yici");
  Settle();
  Tap("queren");
  Settle();
  // Runs past the end of the activity, so a timer that isn't stopped would have several seconds to
  // report it again.
  Run(35);
  EXPECT_EQ(server.Sent<ActivityOverRequest>().size(), 1u);
  const std::string rest = Label("main_anim/time_label");
  Run(5);
  // The two timers must be independent: stopping the activity's one must leave the countdown of
  // the free draw running.
  EXPECT_NE(Label("main_anim/time_label"), rest);
}

// ---- The results ----

TEST_F(RecruitWindowsTest, EachHeroIntroducesHimself) {
  // Seven items and three heroes fill the ten places. One item has ten cards, the others nine,
  // which puts them on both sides of the number that makes a place glow.
  award = MakeRef<Award>();
  for (int i = 0; i < 7; ++i) award->items.push_back({.itemId = kCard, .count = i == 0 ? 10 : 9});
  for (const int id : {71, 72, 81}) {
    // Dividing the id by 10 gives the model: 71 and 72 are both model 7, and 81 is model 8.
    award->heroes.push_back(MakeRef(HeroRecord{.heroId = id, .modelId = id / 10, .star = 2}));
  }
  Open(HeroesRewardParam{1, award});
  // The award is booked by opening the results, without a draw before it.
  EXPECT_EQ(gHeroData.heroes.size(), 3u);
  const auto root = Window("heroes_reward")->root;
  std::string names;
  int glows = 0;
  for (int slot = 1; slot <= 10; ++slot) {
    const auto node = root->At("prop_icon/reward" + std::to_string(slot));
    // The kinds are counted and not compared place by place, so the test doesn't depend on the
    // order in which results are laid out.
    names += node->At("name_label")->getString().find("hero_name") != std::string::npos ? "h" : "i";
    glows += node->At("glow_anim")->isVisible();
  }
  EXPECT_EQ(std::ranges::count(names, 'h'), 3) << names;
  EXPECT_EQ(glows, 1);  // ten cards of a hero whom the player has

  int shown = 0;
  for (int i = 0; i < 100; ++i) {
    Run(0.1);
    // The results bring up the heroes one after another and wait at each until its window is
    // closed and the event below is posted.
    if (!IsOpen("heroes_show")) continue;
    ++shown;
    Run(5);
    TapOutside();  // nothing is closed yet
    Close("heroes_show");
    PostEvent(e_event_type_commander_recruit_shown);
  }
  EXPECT_EQ(shown, 3);
  ASSERT_TRUE(IsOpen("heroes_reward"));
  // Looks at two distant places, as either kind of result must open its description.
  for (const char* slot : {"3", "10"}) {
    Tap(root->At("prop_icon/reward" + std::string(slot) + "/item_button"));
    EXPECT_TRUE(IsOpen("floating_window")) << slot;
    Close("floating_window");
  }
  // After the last hero a tap beside the window closes it, which it didn't do before.
  TapOutside();
  EXPECT_FALSE(IsOpen("heroes_reward"));
}

TEST_F(RecruitWindowsTest, ThePageMayHaveChangedBehindTheResults) {
  // Pool 4 now stands in the ordinary table and is shown as an event page.
  Config("ct_hero_recruit", "id,required_item,single_cost,multi_cost,multi_times,free_time\n4,150240001,1,10,10,-1");
  // Enough for ten draws in pool 1, so missing tickets can't be what stops the tap below.
  Own(kCommon, 10);
  OpenPool(1);
  Open(HeroesRewardParam{1, MakeRef(Award{.items = {{.itemId = kCard, .count = 1}}})});
  // Switches the page behind to pool 4, after which results open again over it.
  Open(HeroesRecruitParam{4});
  Open(HeroesRewardParam{1, MakeRef(Award{.items = {{.itemId = kCard, .count = 1}}})});
  Tap("duoci");
  Run(2);
  // The results must not start a draw on a page that shows another pool by now, so nothing is sent
  // and the event's page stays as it is.
  EXPECT_TRUE(Drawn().empty());
  EXPECT_EQ(Animation(), "ss");
}

TEST_F(RecruitWindowsTest, OddResultsAreBookedAll) {
  // Two results are neither a single draw nor ten, the sizes the draws above produce.
  Open(HeroesRewardParam{1, MakeRef(Award{.items = {{.itemId = kCard, .count = 1}, {.itemId = kRare, .count = 1}}})});
  EXPECT_EQ(GetItemNum(kCard) + GetItemNum(kRare), 2);
  Run(3);
  // Even after 3 seconds a tap beside the window doesn't close these results; the confirm button
  // does.
  TapOutside();
  EXPECT_TRUE(IsOpen("heroes_reward"));
  Tap("queren");
  EXPECT_FALSE(IsOpen("heroes_reward"));
}

}  // namespace
