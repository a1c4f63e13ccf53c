/*
 * Checks the windows that show a player's rank, the rewards tied to the ranks, a change of rank
 * and the start of a new season. The fixture fills small config tables and enters the scene; a
 * test then opens a window, or pushes a server message that leads to one, and reads texts,
 * animations and skins from its nodes. State is shared through globals such as DataPlayer,
 * gBattleData and the host's clock, so a test has to set them before it opens the window that
 * reads them.
 */
#include "game/battle/data_battle.h"
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/season/season_messages.h"
#include "host/data/player.h"
#include "tests/fixture.h"

namespace {

class MilitaryRankTest : public GameTest {
 protected:
  MilitaryRankTest() {
    Config("ct_function_unlock", "ID,open,unlock\n28,1,1");
    Config("ct_item", "id,item_quality,access\n47,1,-1\n50,4,-1\n150130001,1,-1\n150240001,1,-1");
    Config("ct_hero", "id,hero_id,nation,quality,portrait,type,init_star\n4007,4007,6,5,p.png,2,7");
    Config("ct_seasons_config", "id,hero,balance_start\n1,4007,2026-1-1 1:00:00");
    Text("loc_seasons_countdown_no_para", "ends ");
    // Tier n starts at (n - 1) * 100 badges: tier 5 at 400 and tier 26, the top one here, at 2500.
    // The icons, names and thresholds expected below follow from this.
    std::string ranks = "id,badge,icon_name,protect_get\n";
    for (int tier = 1; tier <= 26; ++tier) {
      ranks += ToText(tier) + "," + ToText((tier - 1) * 100) + ",rank_" + ToText(tier) + ".png,8\n";
      Text("loc_military_rank_" + ToText(tier), "rank " + ToText(tier));
    }
    Config("ct_new_rank", ranks);
    // The badge column holds a tier, not an amount: 26 is shown as 2,500, its threshold in
    // ct_new_rank. A rank of -1 is shown without a band of places. The last row belongs to season
    // 2 and must stay out of the list.
    Config("ct_seasons_rank_reward",
           "id,season_id,badge,rank,item_reward,res_reward\n"
           "1,1,2,-1,\"50,1\",\"11,20\"\n2,1,5,-1,\"50,2|49,1|48,1|47,1\",\"11,50\"\n3,1,26,\"11,100\",\"50,3\",\n"
           "4,1,26,\"2,10\",\"50,4\",\"11,9\"\n5,1,26,\"1,1\",\"50,5\",\"11,9\"\n6,2,2,-1,\"50,9\",\"11,9\"");
    Text("loc_rank_hero_ce_ranking", "#");
    EnterScene();
    host::clocks.serverTime = 1'767'225'600'000;  // an hour before the fight ends
  }
  // Sums up a reward group as its animation and the amounts in its visible slots, such as "2: 9
  // 5". It reads four slots, so a fifth would not show in the text. The colour tag is cut off by
  // its length, and substr throws if an amount is shorter than the tag.
  static std::string Rewards(const Ref<Node>& group) {
    std::string text = group->getCurrentAnimation() + ":";
    for (int i = 1; i <= 4; ++i) {
      const auto slot = group->At("prop_anim" + ToText(i));
      if (slot->isVisible()) text += " " + slot->At("amount")->getString().substr(std::string("{C=#ffffff}").size());
    }
    return text;
  }
};

TEST_F(MilitaryRankTest, EachRankAndItsBestPlacesAreRewarded) {
  const auto list = ListIn(Open("pvp_rank_reward")->root->At("slider"));
  // The order is the highest tier first and, within it, the best places first, which reverses the
  // table. The resource stands before the items, and the band "11,100" is shown as open at its
  // end.
  const struct {
    const char *band, *badge, *rewards;
  } rows[] = {{"（#1）", "2,500", "2: 9 5"},
              {"（#2-10）", "2,500", "2: 9 4"},
              {"（#11+）", "2,500", "2: 3"},  // without a resource
              {"", "400", "5: 50 1 1 1"},
              {"", "100", "2: 20 1"}};
  ASSERT_EQ(list->GetRowCount(), 5);
  for (int i = 0; i < 5; ++i) {
    const auto row = list->ShowRow(i);
    EXPECT_EQ(row->At("range_label")->getString(), rows[i].band);
    EXPECT_EQ(row->At("badge_label")->getString(), rows[i].badge);
    EXPECT_EQ(Rewards(row->At("reward_group")), rows[i].rewards);
  }
  Tap(list->ShowRow(0)->At("reward_group/prop_anim1/daoju_button"));
  EXPECT_TRUE(IsOpen("floating_window"));

  Close("pvp_rank_reward");
  // Here the icons sit in "gifts" and the buttons stand beside them, tied to an icon by "face".
  // Row 0 has two rewards, so icon3 stays empty and b3 has to vanish with it.
  Layout(R"({"rank_rewards_competition_season_res_btn.ani": {"nodes": {
      "gifts/icon1": {}, "gifts/icon3": {}, "b1": {"button": "daoju", "id": "1", "face": "gifts/icon1"},
      "b3": {"button": "daoju", "id": "3", "face": "gifts/icon3"}}}})");
  const auto row = ListIn(Open("pvp_rank_reward")->root->At("slider"))->ShowRow(0);
  EXPECT_EQ(row->At("gifts")->getCurrentAnimation(), "2");
  EXPECT_TRUE(row->At("gifts/icon1")->isVisible());
  EXPECT_TRUE(row->At("b1")->isVisible());
  EXPECT_FALSE(row->At("gifts/icon3")->isVisible());
  EXPECT_FALSE(row->At("b3")->isVisible());
}

TEST_F(MilitaryRankTest, TheLadderShowsWhereThePlayerStands) {
  const struct {
    double badge;
    // The first visible step lies three below the player's own, as far as the ends allow. Tier 5
    // has index 4, so the ladder starts at 1; tier 2 would give -2 and starts at 0; tier 26 would
    // give 22 but starts at 20.
    int tier, first;  // the first step that shows, from 0
    const char* rewards;
  } cases[] = {{99, 1, 0, "military0:"},
               {100, 2, 0, "military2: 20 1"},
               {450, 5, 1, "military5: 50 1 1 1"},
               {9999, 26, 20, "military2: 3"}};
  for (const auto& [badge, tier, first, rewards] : cases) {
    DataPlayer.badge = badge;
    const auto root = Open("pvp_military_ranking")->root;
    EXPECT_EQ(root->At("own_anim/icon")->getTextureName(), "rank_" + ToText(tier) + ".png");
    EXPECT_EQ(Rewards(root->At("reward_group")), rewards);
    const auto ladder = ListIn(root->At("slider"));
    EXPECT_TRUE(ladder->GetItem(first)) << tier;
    EXPECT_FALSE(ladder->GetItem(first - 1)) << tier;
    EXPECT_EQ(ladder->GetItem(tier - 1)->getCurrentAnimation(), "yellow");
    EXPECT_LT(ladder->GetItem(first)->At("icon")->getPosition().y,
              ladder->GetItem(first + 3)->At("icon")->getPosition().y);
  }
  const auto countdown = [&] { return LabelOf(Window("pvp_military_ranking"), "time_label"); };
  EXPECT_EQ(countdown(), "ends 01:00:00");
  Run(2);
  EXPECT_EQ(countdown(), "ends 00:59:58");
  // The clock jumps past the start of the settlement. The label then keeps its last text instead
  // of turning negative.
  host::clocks.serverTime += 3'600'000;
  Run(1);
  EXPECT_EQ(countdown(), "ends 00:59:58");  // it never falls below 0
  // The loop opened the window four times without closing it, which counts as one entry.
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_trigger_event_enter_pvp_rank_ui), 1);
  Tap("tanchuang");
  EXPECT_TRUE(IsOpen("pvp_rank_reward"));
  Close("pvp_rank_reward");
  Tap("guanbi");
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_trigger_event_close_pvp_rank_ui), 1);
}

TEST_F(MilitaryRankTest, APromotionIsCelebratedAndADemotionNoted) {
  const struct {
    // Without a former tier the animation is "rankup1" and the former icon is that of the new
    // tier. An unchanged tier is treated as a promotion. The titles are bare keys because no text
    // is set for them.
    std::optional<int> from;
    int to;
    const char *animation, *title, *former;
    int sound;
  } cases[] = {{12, 11, "rankdown", "loc_military_rank_demote_desc", "rank_12.png", ENUM_SOUND_INDEX::MUSIC_RANK_DOWN},
               {11, 12, "rankup", "loc_military_rank_promote_desc", "rank_11.png", ENUM_SOUND_INDEX::MUSIC_RANK_UP},
               {12, 12, "rankup", "loc_military_rank_promote_desc", "rank_12.png", ENUM_SOUND_INDEX::MUSIC_RANK_UP},
               {{}, 2, "rankup1", "loc_military_rank_promote_desc", "rank_2.png", ENUM_SOUND_INDEX::MUSIC_RANK_UP}};
  for (const auto& [from, to, animation, title, former, sound] : cases) {
    gBattleData.pvpFromTier = from;
    gBattleData.pvpToTier = to;
    const auto root = Open("pvp_tier_change")->root;
    EXPECT_EQ(root->getCurrentAnimation(), animation);
    EXPECT_EQ(root->At("title_label")->getString(), title);
    EXPECT_EQ(root->At("former_icon")->getTextureName(), former);
    EXPECT_EQ(root->At("name_label")->getString(), "rank " + ToText(to));
    EXPECT_EQ(SoundManager.played.back(), sound);
    host::TouchPoint(Window("pvp_tier_change")->GetScreenCenter());
    EXPECT_FALSE(IsOpen("pvp_tier_change"));
  }
}

TEST_F(MilitaryRankTest, ANewSeasonBeginsWithItsPrize) {
  // The push and the reply must be in place before OpenPvpUI, which leads to the result window
  // and, after a tap outside it, to the season's hero.
  server.Push(PvpTierPush{.fromSeasonId = 3, .toSeasonId = 1, .fromTier = 7, .toTier = 5});
  server.Reply<PvpSeasonRequest>({MakeRef<PvpSeasonRecord>()});
  Settle();
  OpenPvpUI();
  Settle();
  EXPECT_EQ(LabelOf(Window("pvp_season_result"), "former_desc_label"), "rank 7赛季段位继承");
  EXPECT_EQ(LabelOf(Window("pvp_season_result"), "new_label"), "rank 5");
  TapOutside();
  const auto hero = Window("pvp_new_reward")->root->At("hero_anim");
  EXPECT_EQ(hero->At("star_group")->getCurrentAnimation(), "star2");
  EXPECT_EQ(hero->At("type_anim")->getSkin(), "label2");
  Tap(Window("pvp_new_reward")->root->At("btn"));
  EXPECT_TRUE(IsOpen("pvp_new_reward"));  // it is still coming
  Run(2);
  Tap(Window("pvp_new_reward")->root->At("btn"));
  EXPECT_FALSE(IsOpen("pvp_new_reward"));
}

}  // namespace
