// The air command as the player sees it. Parts cost an item (501) in chapters to be repaired, and fuel in others.
#include "game/air_command/air_command_messages.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/items/award.h"
#include "game/items/items.h"
#include "host/data/player.h"
#include "host/data/world_map.h"
#include "tests/fixture.h"

namespace {

// Sets up five chapters of five parts and a server that answers repairs, claims and requests for
// the current chapter. A part's state is 0 while it waits for repair, 1 when its reward can be
// claimed and 2 once that is claimed. The tests put a record into gAirCommandData, open the window
// and tap, then check items, windows and events.
struct AirCommandWindowTest : GameTest {
  AirCommandWindowTest() {
    Config("ct_item", "ID,item_quality\n501,1\n502,1\n" + std::to_string(Air_Command_Oil_ItemId) + ",1");
    // Chapter 2 refuels; chapters 4 and 5 end with a weapon.
    std::string chapters = "id,stage_id,item_cost,reward_type,reward,icon,aircraft_shape,fly_anim";
    // A part costs 5 of its item and gives 3 of item 502. Only the fifth part of chapters 4 and 5
    // gives a weapon instead, 704 or 705.
    for (int chapter = 1; chapter <= 5; ++chapter) {
      const std::string item = chapter == 2 ? std::to_string(Air_Command_Oil_ItemId) : "501";
      for (int part = 1; part <= 5; ++part) {
        const bool isWeapon = chapter >= 4 && part == 5;
        chapters += "\n" + std::to_string(chapter) + "," + std::to_string(part) + ",\"" + item + ",5\"," +
                    (isWeapon ? "1,\"70" + std::to_string(chapter) + ",1\"" : "2,\"502,3\"") + ",part.png,plane,fly";
      }
    }
    Config("ct_air_command", chapters);
    // A weapon is looked up in two steps: 704 leads through usa_data_id to 70401, whose row has
    // the name and icons. The nation type set below has to fit this column.
    Config("ct_country_model", "id,type,usa_data_id\n704,3,70401\n705,3,70501");
    Config("ct_new_weapon", "id,model_icon,icon,namekey,note\n70401,m4,i4,name4,note4\n70501,m5,i5,name5,note5");
    Text("loc_air_command_weapon_unlock", "{0} to {1}");
    EnterScene();
    DataPlayer.SetNationType(1);
    // Builds whatever is asked for: the same task comes back in state 1. One test replaces this
    // answer for a while.
    server.On<AirPartBuildRequest>([](const AirPartBuildRequest& request) {
      return AirPartBuildReply{AirCommandTask{request.taskId, 1}};
    });
    server.On<AirPartRewardRequest>([](const auto&) {
      return AirPartRewardReply{MakeRef(Award{.items = {{.itemId = 502, .count = 3}}})};
    });
    // next_ is read when the request arrives, not here, so a test has to set it before the tap
    // that leads to the request.
    server.On<AirCommandInfoRequest>([this](const auto&) { return AirCommandReply{.airCmd = next_}; });
  }

  static AirCommandRecord At(int chapter, const std::vector<int>& states, bool isPass = false) {
    AirCommandRecord record{.chapterId = chapter, .isPass = isPass};
    // The task id is worked out from the number of tasks already added, so part 2 of chapter 3
    // becomes 32.
    for (const int state : states) record.tasks.push_back({chapter * 10 + std::ssize(record.tasks) + 1, state});
    return record;
  }
  // Sets the held count instead of adding to it; the entrance test relies on this when it goes
  // from 5 down to 0.
  static void Hold(std::int64_t count, std::int64_t item = 501) {
    UpdatePlayerItems({MakeRef(ItemRecord{item, count})});
  }
  Ref<WindowBase> OpenAt(int chapter, const std::vector<int>& states) {
    // The record has to be in place before the window opens, as that is what it shows.
    gAirCommandData = At(chapter, states);
    return Open("air_command");
  }
  Ref<Node> Right(const std::string& path) const { return Window("air_command")->root->At("right_anim/" + path); }

  AirCommandRecord next_;  // what the server tells after a claim
};

TEST_F(AirCommandWindowTest, TheNextWeaponIsAnnounced) {
  // The number counts the unrepaired parts up to the next weapon chapter: 15 for chapters 1 to 3
  // untouched, and 3 when two parts of chapter 3 are repaired. A part whose reward still waits
  // counts as repaired.
  const struct {
    int chapter;
    std::vector<int> states;
    const char* text;  // null: hidden
  } cases[] = {
      {1, {0, 0, 0, 0, 0}, "15 to loc_air_command_plane_704"},
      {3, {2, 1, 0, 0, 0}, "3 to loc_air_command_plane_704"},
      {3, {2, 1, 1, 1, 1}, nullptr},  // it is at hand
      {4, {0, 0, 0, 0, 0}, nullptr},  // this chapter brings it
      {6, {}, nullptr},               // there is none
  };
  for (const auto& [chapter, states, text] : cases) {
    SCOPED_TRACE(chapter);
    const auto unlock = OpenAt(chapter, states)->root->At("unlock");
    EXPECT_EQ(unlock->isVisible(), text != nullptr);
    if (text) EXPECT_EQ(unlock->At("desc_label")->getString(), text);
  }
}

TEST_F(AirCommandWindowTest, PartsAreRepairedOneAfterTheOther) {
  Hold(8);
  const auto window = OpenAt(1, {2, 0, 0, 0, 0});
  // Part 1 is finished and part 3 has to wait, so neither offers its button; part 2 is next.
  EXPECT_FALSE(Right("use_anim1")->isVisible());
  EXPECT_FALSE(Right("use_anim3")->isVisible());
  EXPECT_FALSE(Window("air_command")->root->At("onekey_anim")->isVisible());
  EXPECT_EQ(Right("part_anim2/number_label")->getString(), "8/5");
  // The number is green while the held count covers the cost, as with 8 of 5, and white when it
  // doesn't, as with 3 of 5 below.
  EXPECT_EQ(Right("part_anim2/number_label")->getTextColor(), 0x62ff24ffu);
  // The level of the animation follows the number of repaired parts: one now, two after the repair
  // below.
  EXPECT_EQ(window->root->At("airplane")->getCurrentAnimation(), "lv1");

  // The answer carries no built task. The item must stay and no success may be announced, because
  // the cost is only taken once the server confirms the repair.
  server.Reply<AirPartBuildRequest>({});  // the server hasn't built it
  Tap("shiyong", "2");
  Settle();
  EXPECT_EQ(GetItemNum(501), 8);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_trigger_event_air_command_fix_success), 0);

  server.On<AirPartBuildRequest>([](const AirPartBuildRequest& request) {
    return AirPartBuildReply{AirCommandTask{request.taskId, 1}};
  });
  Tap("shiyong", "2");
  Settle();
  EXPECT_EQ(GetItemNum(501), 3);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_trigger_event_air_command_fix_success), 1);
  EXPECT_EQ(window->root->At("airplane")->getCurrentAnimation(), "lv2");
  EXPECT_EQ(Right("part_anim3/number_label")->getTextColor(), 0xffffffffu);
  // 3 items don't cover the 5 needed, so the window only shows a message. The two requests counted
  // below are those of the earlier taps.
  Tap("shiyong", "3");
  EXPECT_EQ(Messages(), (std::vector<std::string>{"loc_hero_reborn_item_not_enough"}));
  EXPECT_EQ(server.CountSent<AirPartBuildRequest>(), 2);
}

TEST_F(AirCommandWindowTest, AWholeAircraftIsRefuelled) {
  Hold(5, Air_Command_Oil_ItemId);
  const auto window = OpenAt(2, {0, 0, 0, 0, 0});
  // In the fuel chapter the aircraft is shown whole from the start, although none of its parts is
  // done.
  EXPECT_EQ(window->root->At("airplane")->getCurrentAnimation(), "lv5");
  EXPECT_EQ(Window("air_command")->root->At("onekey_anim")->getSkin(), "cruise1");
  // The answer is held back and released after the tap, so the takeoff follows from the reply and
  // not from the tap itself.
  server.Hold<AirPartBuildRequest>();
  Tap("shiyong", "1");
  server.Release<AirPartBuildRequest>();
  Settle();
  EXPECT_EQ(window->root->getCurrentAnimation(), "takeoff");
  EXPECT_EQ(Window("air_command")->root->At("onekey_anim")->getSkin(), "cruise2");
  // The part used up all 5 units. The button now has its other skin, and tapping it must not send
  // a request.
  EXPECT_EQ(GetItemNum(Air_Command_Oil_ItemId), 0);
  Tap("yijian");
  EXPECT_EQ(server.CountSent<AirQuickRewardRequest>(), 0);
}

TEST_F(AirCommandWindowTest, ARewardLeadsOn) {
  DataPlayer.SetDelayMapResTime(9);
  // Claiming the last part makes the window ask for the current chapter, so the answer has to be
  // ready before the tap.
  next_ = At(2, {0, 0, 0, 0, 0});
  OpenAt(1, {2, 2, 2, 2, 1});
  Tap("daoju", "5");
  Settle();
  EXPECT_EQ(GetItemNum(502), 3);
  EXPECT_TRUE(IsOpen("custom_reward"));
  // The claim also ends the delay that was set above.
  EXPECT_EQ(DataPlayer.delayMapResTime, 0);
  EXPECT_EQ(Window("air_command")->root->At("desc_label")->getString(), "loc_air_command_oil_titleloc_air_commander_2");
  Close("custom_reward");

  next_ = At(5, {0, 0, 0, 0, 0});
  OpenAt(4, {2, 2, 2, 2, 1});
  Tap("daoju", "5");
  Settle();
  // A weapon is shown in a window of its own instead of the usual reward window. Its name comes
  // from row 70401, reached through 704.
  EXPECT_FALSE(IsOpen("custom_reward"));
  EXPECT_EQ(LabelOf(Window("support_weapon_unlock"), "desc_label"), "name4");
  TapOutside();
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_trigger_event_support_weapon_unlock_close), 1);

  // isPass marks the end of all chapters: the window closes and the final one takes its place.
  next_ = At(5, {2, 2, 2, 2, 2}, true);
  OpenAt(5, {2, 2, 2, 2, 1});
  Tap("daoju", "5");
  Settle();
  EXPECT_FALSE(IsOpen("air_command"));
  EXPECT_TRUE(IsOpen("air_command_max"));

  // If that answer had been lost, the next opening would send the request again.
  Close("air_command_max");
  // All rewards are claimed but the record isn't marked as passed. Opening the window therefore
  // asks the server again, and next_ still holds the passed record.
  OpenAt(5, {2, 2, 2, 2, 2});
  Settle();
  EXPECT_FALSE(IsOpen("air_command"));
  EXPECT_TRUE(IsOpen("air_command_max"));
}

TEST_F(AirCommandWindowTest, AQuickRewardEndsTheLastChapter) {
  Hold(25);
  // Five parts at 5 each cost 25 items and bring 15 of item 502. The passed record sends the
  // player straight on to the final window, with the reward window open as well.
  server.Reply<AirQuickRewardRequest>(
      {.airCmd = At(3, {2, 2, 2, 2, 2}, true),
       .award = MakeRef(Award{.items = {{.itemId = 502, .count = 15}}}),
       .costItems = {{501, 25}}});
  OpenAt(3, {0, 0, 0, 0, 0});
  Tap("yijian");
  Settle();
  EXPECT_FALSE(IsOpen("air_command"));
  EXPECT_TRUE(IsOpen("air_command_max"));
  EXPECT_TRUE(IsOpen("custom_reward"));
  EXPECT_EQ(GetItemNum(501), 0);
  OpenAt(4, {2, 2, 2, 2, 0});  // a weapon is no quick reward
  EXPECT_EQ(Window("air_command")->root->At("onekey_anim")->getSkin(), "repair2");
}

TEST_F(AirCommandWindowTest, TheEntranceShowsWhatComesNext) {
  DataWorldMap.airCommandPointIsUnlock = true;
  // The held count is compared with the cost of 5: 4 shows no red point, 5 does. A waiting reward
  // shows one without any items. In "the next chapter" all parts are repaired, so the text already
  // announces the fuel of chapter 2. Once all is done, even 9 items show nothing.
  const struct {
    const char* name;
    AirCommandRecord record;
    std::int64_t held;
    const char *skin, *text, *weapon;
    bool isRed;
  } cases[] = {
      {"too few parts", At(1, {2, 2, 0, 0, 0}), 4, "ordinary", "loc_air_command_fix_preview", "", false},
      {"enough", At(1, {2, 2, 0, 0, 0}), 5, "ordinary", "loc_air_command_fix_preview", "", true},
      {"a reward waits", At(1, {2, 1, 0, 0, 0}), 0, "ordinary", "loc_air_command_fix_preview", "", true},
      {"the next chapter", At(1, {2, 1, 2, 2, 2}), 0, "ordinary", "loc_air_command_oil_preview", "", true},
      {"a weapon", At(4, {2, 2, 2, 2, 0}), 0, "ordinary", "loc_air_command_fix_preview", "m4.png", false},
      {"all is done", At(5, {2, 2, 2, 2, 2}, true), 9, "max", "loc_unavailable", "", false},
  };
  const auto window = Open("air_command_entrance");
  const auto airport = window->root->At("airport");
  for (const auto& [name, record, held, skin, text, weapon, isRed] : cases) {
    SCOPED_TRACE(name);
    gAirCommandData = record;
    Hold(held);
    // The record was assigned directly, which the open window can't notice; the event makes it
    // draw anew.
    PostEvent(EVENT_TYPE::e_event_type_air_command_update);
    EXPECT_EQ(airport->getSkin(), skin);
    EXPECT_EQ(airport->At("desc_label")->getString(), text);
    EXPECT_EQ(airport->At("reddot")->isVisible(), isRed);
    // Only the case whose next part is a weapon names a texture; for the others the icon isn't
    // compared.
    if (*weapon) EXPECT_EQ(airport->At("prop_anim/weapon_icon")->getTextureName(), weapon);
  }
  // The last case left a passed record, so the button leads to the final window instead of the
  // chapter.
  Tap("queren");
  EXPECT_TRUE(IsOpen("air_command_max"));
  // While the point on the map is locked, the entrance can still be opened but its root stays
  // hidden.
  DataWorldMap.airCommandPointIsUnlock = false;
  window->GoBack();
  EXPECT_FALSE(Open("air_command_entrance")->root->isVisible());
}

}  // namespace
