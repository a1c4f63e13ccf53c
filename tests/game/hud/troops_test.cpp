/*
 * Checks the troop panel on the HUD against marches put straight into gSLGData. A test stores a
 * troop and its march, then shows the scene or posts an event, and the panel fills its slots from
 * both. Slots are filled in order, so a slot number is not a troop id: troops 1 and 3 stand in
 * slots 1 and 2. The month cards in gActivityData decide whether a free slot is offered, and taps
 * are followed to the window, event or request they cause.
 */
#include "game/activity/data_activity.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/slg/data_slg.h"
#include "game/slg/slg_requests.h"
#include "game/slg/windows/window_630_slg_march_retreat.h"
#include "tests/game/hud/hud_fixture.h"

using namespace EVENT_TYPE;

namespace {

class TroopsTest : public HudTest {
 protected:
  // Activity 9 must belong to the month card module here, as BuyCards stores its record under the
  // same id.
  TroopsTest() { Config("ct_activity", "activity_id,module_id\n9," + std::to_string(ActivityType::monthCard)); }

  // Stores a march and the troop that points at it through marchId, so troop 2 gets march 102. A
  // second call for a troop replaces both. The returned march is the stored one, which lets a test
  // add timings after the call.
  Ref<SLGMarchData> Send(int troopId, std::string_view state, std::string_view action = "attack",
                         const std::string& target = "city") {
    const auto march = MakeRef<SLGMarchData>();
    march->id = 100 + troopId;
    march->action = action;
    march->target = target;
    march->line = {{1, 2}, {30, 40}};
    gSLGData.march[march->id] = march;
    gSLGData.troop[troopId] =
        MakeRef(SLGTroopData{.troopId = troopId, .marchId = march->id, .state = std::string(state)});
    return march;
  }
  Ref<Node> Slot(int slot) const { return Part("slg_team_anim")->At("team_anim" + std::to_string(slot)); }
  std::string Name(int slot) const { return Slot(slot)->At("name_label")->getString(); }
  // Replaces the whole activity, so a second purchase has to name the earlier cards too, as {2, 5}
  // does after {2}.
  void BuyCards(std::vector<int> cards) {
    const auto month = MakeRef<MonthCardRecord>();
    for (const int card : cards) {
      month->detail.push_back({.cardId = card, .isShow = true, .expireTime = host::clocks.serverTime + 100'000});
    }
    const auto activity = MakeRef(ActivityRecord{.activityId = 9, .duration = -1, .endTime = -1});
    activity->monthCard = month;
    gActivityData.activities[9] = activity;
  }
};

TEST_F(TroopsTest, EachTroopTellsWhatItDoes) {
  Show(SCENE_TYPE::SCENE_SLG_UNION);
  EXPECT_FALSE(Part("slg_team_anim")->isVisible());
  const struct {
    const char *state, *action, *target, *skin, *icon, *card, *name;
    // The state alone doesn't settle these two: a garrison that gathers is timed while one that
    // reinforces is not, and a march that joins has no button.
    bool isTimed, hasButton;
  } cases[] = {
      {"marching", "attack", "city", "skin1", "move", "card_state", "X:30 Y:40", true, true},
      {"marching", "join", "city", "skin1", "move", "card_state", "X:30 Y:40", true, false},
      {"garrisoning", "gather", "resource", "skin2", "collect", "card", "loc_kvk2_queue_gaher_tips", true, true},
      {"garrisoning", "reinforce", "city", "skin3", "defend", "card", "loc_activity_slg_reinforcement", false, true},
      {"garrisoning", "reinforce", "kvkDoor", "skin3", "defend", "card_state", "loc_corps_war_point_button_2", false,
       true},
      {"backing", "attack", "city", "skin1", "move", "card_state", "loc_kvk_2_queue_return", true, true},
      {"battling", "attack", "city", "skin4", "attack", "card_state", "loc_kvk_2_queue_battle", false, true},
      {"assembling", "rally", "city", "skin5", "attack", "card", "loc_kvk_2_queue_assemble", true, true},
      {"treating", "attack", "city", "skin4", "hurt", "card_unlocked", "loc_kvk2_queue_treatment", false, true},
      {"idling", "attack", "city", "skin4", "hurt", "card", "loc_gve_idel", false, true},
  };
  for (const auto& [state, action, target, skin, icon, card, name, isTimed, hasButton] : cases) {
    PassSeconds(100);  // the last one's time is over
    Slot(1)->At("time_label")->setString("");
    const auto march = Send(2, state, action, target);
    const ServerTiming timing{host::clocks.serverTime, 20};
    // Each case gets the same 20 seconds in all three places, so an untimed row proves that the
    // panel ignores a timing that is there.
    march->walking = SLGWalking{.timing = timing};
    march->garrisoning = march->assembling = SLGStay{.timing = timing};
    PostEvent(e_event_type_slg_update_hud_team_state);
    EXPECT_EQ(Slot(1)->getSkin(), skin) << name;
    EXPECT_EQ(Slot(1)->At("state_anim")->getSkin(), icon) << name;
    EXPECT_EQ(Slot(1)->At("card_anim")->getSkin(), card) << name;
    EXPECT_EQ(Name(1), name);
    PassFrame();
    EXPECT_EQ(Slot(1)->At("time_label")->getString(), isTimed ? "00:00:20" : "") << name;
    EXPECT_EQ(Slot(1)->At("btn_button")->isVisible(), hasButton) << name;
  }
  const std::int64_t now = host::clocks.serverTime;
  Send(2, "marching")->walking = SLGWalking{.timing = {now, 20}};
  PostEvent(e_event_type_slg_update_hud_team_state);
  const struct {
    std::int64_t passed;  // seconds
    const char* left;
    // The bar is 80 wide when full: 5 of 20 seconds give 80 * 5 / 20 = 20. At 21 seconds the text
    // and the bar stay at their end values.
    double width;
  } moments[] = {{5, "00:00:15", 20}, {20, "00:00:00", 80}, {21, "00:00:00", 80}};
  for (const auto& [passed, left, width] : moments) {
    host::clocks.serverTime = now + passed * 1000;
    PassFrame();
    EXPECT_EQ(Slot(1)->At("time_label")->getString(), left);
    EXPECT_EQ(Slot(1)->At("progress_bar")->getContentSize().width, width);
  }
}

TEST_F(TroopsTest, ThereIsRoomForAnotherTroopUntilAllCardsAreBought) {
  // With card 2 alone, two troops leave a third slot that invites a new team. Adding card 5 takes
  // that offer away.
  BuyCards({2});
  Send(1, "marching");
  Send(3, "garrisoning", "gather");
  Show(SCENE_TYPE::SCENE_SLG_UNION);
  EXPECT_EQ(Part("slg_team_anim")->getSkin(), "skin3");
  EXPECT_EQ(Slot(2)->At("number_label")->getString(), "3");
  EXPECT_EQ(Name(3), "loc_kvk2_queue_new_team");
  BuyCards({2, 5});
  PostEvent(e_event_type_activity_red_point_update);
  EXPECT_EQ(Part("slg_team_anim")->getSkin(), "skin2");
  EXPECT_FALSE(Slot(3)->isVisible());
  // The marches stay in their map, yet without troops the panel goes.
  gSLGData.troop.clear();
  PostEvent(e_event_type_slg_update_hud_team_state);
  EXPECT_FALSE(Part("slg_team_anim")->isVisible());
}

TEST_F(TroopsTest, TroopsAreFoundHurriedAndCalledBack) {
  Send(1, "marching");
  Send(3, "garrisoning", "gather");
  Show(SCENE_TYPE::SCENE_SLG_UNION);
  std::optional<int> jump;
  // The troop id is read while the event is handled, so it has to be set before the event is
  // posted.
  EventManager.Listen(e_event_type_slg_move_camera_to_troop, [&](const Event&) { jump = gSLGData.jumpTroopId; });
  Tap(Slot(2)->At("card_button"));
  EXPECT_EQ(jump, 3);
  Tap(Slot(1)->At("btn_button"));
  EXPECT_TRUE(IsOpen("slg_march_speed"));
  Close("slg_march_speed");
  Forget();
  // Calling back a gathering troop asks first: the request count stays 0 until the dialog is
  // confirmed.
  Tap(Slot(2)->At("btn_button"));
  EXPECT_TRUE(IsOpen("confirm_dialog"));
  EXPECT_EQ(server.CountSent<SLGRetreatRequest>(), 0);
  Tap("confirm");
  Settle();
  EXPECT_EQ(server.CountSent<SLGRetreatRequest>(), 1);
}

}  // namespace
