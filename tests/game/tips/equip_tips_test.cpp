/*
 * Opens the tips of a single hero equipment piece, alone, compared with a worn one or as a share
 * menu, taps their buttons and checks the requests, messages and windows that follow. Param sets
 * the operatorType, which decides what the second button does: put on, take off, start growing or
 * stop it. Requests are recorded when a button is tapped, but their answers arrive with Settle, so
 * the order of Tap, Settle and the checks matters. The pieces and upgrade queues are shared state
 * that the tests change directly.
 */
#include "game/tips/equip_tips.h"

#include "game/common/enums.h"
#include "game/corps/data_corps.h"
#include "game/equip/equip_messages.h"
#include "game/guide/guide.h"
#include "game/heroes/data_hero.h"
#include "host/data/player.h"
#include "tests/fixture.h"

namespace {

class EquipTipsTest : public GameTest {
 protected:
  EquipTipsTest() {
    Config("ct_hero_equipment", "id,name,type,hp_init,atk_init,hp_raise,atk_raise\n1,Rifle,2,4,6,1,1");
    Config("ct_hero_equipment_gear_addition",
           "id,gear,quality,hp_init_addition:float,atk_init_addition:float\n1,1,1,0,0\n2,2,3,0.5,0.5");
    Config("ct_hero_equipment_addition", "id,name,level,desc,buff_para\n5,Five,1,{0},1\n6,Six,2,{0},2");
    Text("loc_hero_equipment_class", "Score ");
    Text("loc_commander_levelup_addition", "{0} more");
    EnterScene();
    anchor->setPosition(400, 350);
    anchor->setContentSize({0, 0});
    // The two pieces have opposite gears, so against the other each is better in one attribute and
    // worse in the other.
    UpdatePlayerEquips({MakeRef(HeroEquipRecord{.id = 1, .cfgId = 1, .hpGear = 1, .atkGear = 2}),
                        MakeRef(HeroEquipRecord{.id = 2, .cfgId = 1, .hpGear = 2, .atkGear = 1})});
    // Fetched back by id, so that a test changes the records the game itself looks up.
    equip = GetEquipDataById(1);
    other = GetEquipDataById(2);
    // Empties the recorded messages and requests, so that later counts start from zero.
    Forget();
  }

  Ref<Node> Tip() { return Window("floating_window")->root; }
  EquipTipParam Param(const std::string& operatorType) {
    return {.parent = anchor, .equipData = equip, .operatorType = operatorType, .heroId = 9, .slot = 3};
  }

  Ref<HeroEquipRecord> equip, other;
  Ref<Node> anchor = Node::create();
};

TEST_F(EquipTipsTest, ThePieceIsComparedWithTheWornOne) {
  equip->quality = 4;
  equip->score = 30;
  other->quality = 5;
  equip->lvl = 2;
  EquipTipParam param = Param("on");
  ShowEquipCompareTips(param);
  // Without a second piece there is nothing to compare, and no tip opens.
  EXPECT_FALSE(IsOpen("floating_window"));
  param.compareEquipData = other;
  ShowEquipCompareTips(param);
  const std::string up = "{T=rich/arrow_upper_green2_11.png}", down = "{T=rich/arrow_down_red2_11.png}";
  const Ref<Node> shown = Tip()->At("equip_anim1"), worn = Tip()->At("equip_anim2");
  EXPECT_EQ(shown->At("name_label")->getString(), "{C=#f88c2c}Rifle");
  EXPECT_EQ(shown->At("score_label")->getString(), "Score 30 {T=rich/level_label_hero_s_09.png}  " + down);
  // At level 2 hp is 4 + 1 = 5, as gear 1 adds nothing, and attack is 6 x 1.5 + 1 = 10 with gear
  // 2. The worn piece has 4 x 1.5 = 6 in both, which gives the arrow down here and the arrow up
  // for attack.
  EXPECT_EQ(shown->At("attribute_anim1/number_label")->getString(),
            "{C=#77da4b}+5.000%  {C=#ababab}(1.000 more)  {T=rich/level_label_hero_c_09.png}  " + down);
  EXPECT_EQ(shown->At("attribute_anim2/number_label")->getString(),
            "{C=#bc8aff}+10.000%  {C=#ababab}(1.000 more)  {T=rich/level_label_hero_a_09.png}  " + up);
  // The worn piece is the measure, so its text ends without an arrow, and it has neither buttons
  // nor a lock.
  EXPECT_TRUE(worn->At("score_label")->getString().ends_with("}  "));
  EXPECT_EQ(worn->getSkin(), "chat");
  EXPECT_TRUE(shown->At("lock_button")->isVisible());
  for (const char* part : {"btn_button1", "btn_button2", "lock_button"})
    EXPECT_FALSE(worn->At(part)->isVisible()) << part;

  Tap(shown->At("btn_button2"));
  EXPECT_FALSE(IsOpen("floating_window"));
  ASSERT_EQ(server.Sent<EquipWearRequest>().size(), 1u);
  const EquipWearRequest request = server.Sent<EquipWearRequest>()[0];
  EXPECT_EQ(request.heroId, 9);
  // The request is keyed by slot, and prevId names the piece that has to leave it, here the one
  // compared with.
  EXPECT_EQ(request.param.at(3).prevId, 2);
  EXPECT_EQ(request.param.at(3).equipId, 1);
}

// A newer server knows more pieces than the tables.
TEST_F(EquipTipsTest, APieceThatNoTableKnowsHasNoTip) {
  EquipTipParam param = Param("on");
  param.compareEquipData = other;
  // An unknown worn piece hides its own half of the tip; below, an unknown piece of one's own
  // keeps both kinds of tip from opening.
  other->cfgId = 99;
  ShowEquipCompareTips(param);
  EXPECT_TRUE(Tip()->At("equip_anim1")->isVisible());
  EXPECT_FALSE(Tip()->At("equip_anim2")->isVisible());
  // Must be closed first, or the check for no window below would find this one.
  Close("floating_window");
  equip->cfgId = 99;
  ShowEquipCompareTips(param);
  ShowEquipTips(Param("on"));
  EXPECT_FALSE(IsOpen("floating_window"));
}

TEST_F(EquipTipsTest, TheRowsOfAdditions) {
  const struct {
    std::vector<std::int64_t> additions;
    std::string rows;
  } cases[] = {
      {{}, "loc_guild_none"}, {{5, 6}, "Five Six"}, {{0, 6, 0}, "loc_guild_none Six"}, {{99}, "loc_guild_none"}};
  for (const auto& [additions, rows] : cases) {
    equip->addition = additions;
    ShowEquipTips(Param(""));
    std::string shown;
    for (const char* path : {"addition_anim1", "addition_anim2", "addition_anim3"}) {
      const Ref<Node> row = Tip()->At(path);
      if (!row->isVisible()) continue;
      if (!shown.empty()) shown += " ";
      shown += row->At(row->getSkin() == "empty" ? "empty_label" : "name_label")->getString();
    }
    EXPECT_EQ(shown, rows);
    Tap(Tip()->At("addition_anim1/add_button"));
    // The button explains an addition, so it opens a second tip just where the first row holds a
    // known one.
    EXPECT_EQ(IsOpen("second_floating_window"), rows.starts_with("Five"));
    for (const int id : {202, 206}) WindowManager.GetCurrentWindowManager().CloseWindow(id);
  }
}

TEST_F(EquipTipsTest, TheLockIsSwitchedThereAndBack) {
  // The server answers with a record that has the lock as asked for, so the skin can change once
  // the answer is in.
  server.On<EquipLockRequest>([](const EquipLockRequest& request) {
    return EquipReply{MakeRef(HeroEquipRecord{.id = request.equipId, .cfgId = 1, .lock = request.lock})};
  });
  ShowEquipTips(Param("off"));
  const Ref<Node> lock = Tip()->At("lock_button");
  EXPECT_EQ(lock->getSkin(), "open");
  for (const char* skin : {"lock", "open"}) {
    Tap("lock");
    Settle();
    EXPECT_EQ(lock->getSkin(), skin);
  }
  Tap("lock");
  // Two switches have left the piece unlocked, so this third one must lock it. The answer then
  // finds no tip, yet the stored piece still has to be updated.
  Tap("btn", "1");  // the tip closes before the answer
  Settle();
  EXPECT_TRUE(GetEquipDataById(1)->lock);
  EXPECT_TRUE(IsOpen("equip_develop"));
}

TEST_F(EquipTipsTest, APieceGrowsInTheFirstFreeQueue) {
  constexpr int kLocked = 3;
  // The cases below rely on queue 2 being open and queue 3 being locked, so this is made sure
  // first.
  ASSERT_TRUE(GetEquipUpgradeSlotIsUnlock(2).isUnlock);
  ASSERT_FALSE(GetEquipUpgradeSlotIsUnlock(kLocked).isUnlock);
  using Queues = std::map<int, std::int64_t>;
  const struct {
    Queues queues;
    std::vector<std::string> warnings;
    int queue;
  } cases[] = {{{{1, 1}, {2, 0}}, {"loc_hero_equipment_upgrading_tips"}, 0},
               {{{1, 2}, {2, 7}}, {"loc_hero_equipment_queue_full_tips"}, 0},
               {{{1, 2}, {kLocked, 1}}, {}, 2},
               {{}, {}, 1}};
  for (const auto& [queues, warnings, queue] : cases) {
    Forget();
    gEquipData.equipsUpgradeMap.clear();
    for (const auto& [slot, equipId] : queues) gEquipData.equipsUpgradeMap[slot] = {slot, equipId, {}};
    ShowEquipTips(Param("upgrade_on"));
    EXPECT_FALSE(Tip()->At("lock_button")->isVisible());
    Tap("btn", "2");
    EXPECT_FALSE(IsOpen("floating_window"));
    EXPECT_EQ(Messages(), warnings);
    const auto sent = server.Sent<EquipUpgradeRequest>();
    // A 0 stands for no request, as queues count from 1.
    EXPECT_EQ(sent.empty() ? 0 : sent.back().slot, queue);
    // Lets the answer come in before the next case sets up its own queues.
    Settle();
  }
}

TEST_F(EquipTipsTest, TheOtherActions) {
  ShowEquipTips(Param("on"));
  Tap("btn", "2");
  // With no compared piece the slot counts as empty, so prevId is 0. Taking off is the reverse:
  // prevId is the piece itself and equipId is 0.
  EXPECT_EQ(server.Sent<EquipWearRequest>().back().param.at(3).prevId, 0);
  Settle();
  ShowEquipTips(Param("off"));
  Tap("btn", "2");
  EXPECT_EQ(server.Sent<EquipWearRequest>().back().param.at(3).prevId, 1);
  EXPECT_EQ(server.Sent<EquipWearRequest>().back().param.at(3).equipId, 0);

  EquipTipParam param = Param("upgrade_off");
  param.upgradeSlotIdx = 2;
  param.skinName = "btn1";
  ShowEquipTips(param);
  EXPECT_FALSE(Tip()->At("btn1")->isVisible());
  Tap("btn", "2");
  EXPECT_EQ(server.CountSent<EquipStopRequest>(), 0);  // it has grown up meanwhile
  gEquipData.equipsUpgradeMap[2] = {2, 8, {}};
  ShowEquipTips(param);
  Tap("btn", "2");
  ASSERT_EQ(server.Sent<EquipStopRequest>().size(), 1u);
  // The id comes from the queue named by upgradeSlotIdx and not from the piece in the tip, which
  // is 1.
  EXPECT_EQ(server.Sent<EquipStopRequest>()[0].equipId, 8);
}

TEST_F(EquipTipsTest, WhereTheTipsStand) {
  EquipTipParam param = Param("on");
  // A given point takes the place of the anchor's own position.
  param.worldPos = Point{10, 20};
  ShowEquipTips(param);
  EXPECT_EQ(Tip()->getPosition(), (Point{10, 20}));
  param.compareEquipData = other;
  ShowEquipCompareTips(param);  // over the other
  const Ref<Node> tip = Window("second_floating_window")->root;
  const Size board = tip->At("node")->getContentSize();
  // The compare tip hangs left of and below its point. From (10, 20) it would leave the screen, so
  // it moves until its lower left corner is at the origin, which puts the point at the board's
  // width and height.
  EXPECT_EQ(tip->getPosition(), (Point{board.width, board.height}));
  // Without a piece or without a parent the call does nothing, so the first tip stays where it
  // was.
  ShowEquipTips({.parent = anchor});
  ShowEquipTips({.equipData = equip});
  EXPECT_EQ(Tip()->getPosition(), (Point{10, 20}));
}

TEST_F(EquipTipsTest, TheFirstPieceIsLedIntoItsQueue) {
  SetIsTriggerGuide(true);
  SetTriggerGuideId(TRIGGER_GUIDE::First_Make_Hero_Equip);
  ShowEquipTips(Param("upgrade_on"));
  ASSERT_TRUE(IsOpen("guide_arrow"));
  // While the arrow is up, a touch beside the button goes to a window other than the tip, which is
  // 202, and so doesn't close it.
  EXPECT_EQ(host::TouchPoint({1, 1}), 232);
  EXPECT_TRUE(IsOpen("floating_window"));
  const Rect box = Tip()->At("btn2")->GetWorldBoundingBox();
  // The middle of the button lets the touch through to the tip: the arrow goes and the upgrade is
  // sent. The dialog follows after the answer, hence the check on both sides of Settle.
  EXPECT_EQ(host::TouchPoint({box.x + box.width / 2, box.y + box.height / 2}), 202);
  EXPECT_FALSE(IsOpen("guide_arrow"));
  EXPECT_EQ(server.CountSent<EquipUpgradeRequest>(), 1);
  EXPECT_FALSE(IsOpen("guide_dialog"));
  Settle();
  ASSERT_TRUE(IsOpen("guide_dialog"));
}

// ---- Sharing ----

TEST_F(EquipTipsTest, APieceIsSharedWithThoseWhoListen) {
  // The first entry needs level 15 and the second an alliance: at level 14 the second still works,
  // and at 15 without an alliance it is refused. A refusal shows its message and sends nothing.
  const struct {
    int level;
    std::int64_t alliance;
    const char* entry;
    int channel;  // -1: none
    std::string message;
  } cases[] = {{14, 5, "1", -1, "loc_chat_level_limited_tips"},
               {15, 0, "1", 0, "loc_share_equipment_succ"},
               {15, 0, "2", -1, "loc_slg_unlock_union"},
               {14, 5, "2", 2, "loc_share_equipment_succ"}};
  for (const auto& [level, alliance, entry, channel, message] : cases) {
    Forget();
    DataPlayer.level = level;
    gCorpsData.corpsId = alliance;
    ShowEquipShareTips({.parent = anchor, .equipId = 2});
    Tap(Tip()->At(std::string("jump_button") + entry));
    EXPECT_FALSE(IsOpen("floating_window"));
    Settle();
    EXPECT_EQ(Messages(), std::vector<std::string>{message});
    const auto sent = server.Sent<EquipShareRequest>();
    ASSERT_EQ(sent.size(), channel < 0 ? 0u : 1u);
    if (channel >= 0) EXPECT_EQ(sent[0].type, channel);
  }
}

TEST_F(EquipTipsTest, TheShareMenuStaysLeftOfTheEdge) {
  const double width = host::screen.size.width;
  // Near the right edge the menu is held 120 from it; at the left edge x stays 2. The height isn't
  // changed in either case.
  for (const auto& [x, held] : {std::pair{width - 5, width - 120}, std::pair{2.0, 2.0}}) {
    anchor->setPosition(x, 200);
    ShowEquipShareTips({.parent = anchor, .equipId = 2});
    EXPECT_EQ(Tip()->getPosition(), (Point{held, 200}));
  }
}

}  // namespace
