/*
 * Tests how texts are looked up per language, filled with values and mirrored for right-to-left
 * reading. The cases first plant texts or config tables through the fixture, then compare returned
 * strings, node properties or the shared state in Is_FlipX and host::textSettings. The language
 * case gets Is_FlipX through UpdateLanguageCode, while the mirroring cases set it by hand before
 * they adapt a node.
 */
#include "game/common/localization.h"

#include "game/common/flip_x.h"
#include "game/player/data_player.h"
#include "game/player/language.h"
#include "host/ui/text.h"
#include "tests/fixture.h"

namespace {

class LocalizationTest : public GameTest {
 protected:
  // The placeholder and the words around it differ per language, so a translated text shows which
  // table it came from.
  void Languages() {
    Config("ct_local_title", "id,type,is_word\n1,en,1\n2,ar,1\n3,zh,0");
    Config("ct_local_en", "key,value\nloc_hello,Hello {0}");
    Config("ct_local_ar", "key,value\nloc_hello,{0} ahlan");
    Config("ct_local_zh", "key,value\nloc_hello,你好{0}");
  }
};

TEST_F(LocalizationTest, ARestTimeShowsTwoNeighbouringUnits) {
  for (const char* unit : {"day", "hour", "minute", "second"}) {
    Text("loc_" + std::string(unit), std::string(1, unit[0]));
    // Long units carry a space on both sides, hence the trailing space in "2 minute 5 second ".
    Text("loc_" + std::string(unit) + "_long", " " + std::string(unit) + " ");
  }
  using namespace Local;
  // 90,061 is 1 day, 1 hour, 1 minute and 1 second; what follows the second unit is dropped.
  EXPECT_EQ(FormatRestTime(90'061), "1d1h");
  // One day and 59 seconds: the neighbouring hour is zero, so the day stands alone and the seconds
  // are not pulled up beside it.
  EXPECT_EQ(FormatRestTime(86'459), "1d");
  EXPECT_EQ(FormatRestTime(3659), "1h");
  EXPECT_EQ(FormatRestTime(125, SEC, LONG), "2 minute 5 second ");
  EXPECT_EQ(FormatRestTime(0), "0s");
  // The second argument is the smallest unit wanted. Thirty seconds hold no whole minute, and such
  // a zero is still written in seconds.
  EXPECT_EQ(FormatRestTime(30, MIN), "0s");
  EXPECT_EQ(FormatRestTime(90'000, DAY), "1d");
}

TEST_F(LocalizationTest, NumbersAreWrittenIntoTexts) {
  Text("loc_hello", "{1}, {0}");
  EXPECT_EQ(tr("loc_hello", {5, true}), "true, 5");
  // Large and tiny numbers must come out in plain digits, without an exponent.
  EXPECT_EQ(tr("loc_hello", {0.3, 2e15}), "2000000000000000, 0.3");
  EXPECT_EQ(tr("loc_hello", {0.00005, -0.0000125}), "-0.0000125, 0.00005");
  // The input counts hundredths of a percent: 1234 / 100 = 12.34.
  EXPECT_EQ(FormatProbability(1234), "12.34%");
  EXPECT_EQ(FormatProbability(5), "0.05%");
  // The empty middle parameter keeps its place, so {2} still gets 3.
  Config("ct_commander_skill", "id,skill_desc_params\n7,10||3");
  Text("loc_commander_skill_desc_7", "{0}/{1}/{2}");
  EXPECT_EQ(Local::GetCommanderSkillDesc(7), "10//3");
}

TEST_F(LocalizationTest, ALanguageIsSwitchedAndLasts) {
  Languages();
  ClientVersion.majorVersion = 2677;
  EXPECT_EQ(GetLanguageCode(), "en");
  // An empty code leaves the present language as it is.
  UpdateLanguageCode("");
  EXPECT_EQ(GetLanguageCode(), "en");

  UpdateLanguageCode("ar");
  EXPECT_EQ(tr("loc_hello", {"Sam"}), "Sam ahlan");
  EXPECT_TRUE(Is_FlipX);
  EXPECT_TRUE(host::textSettings.wrapAtSpaces);
  EXPECT_TRUE(host::textSettings.systemFont);
  EXPECT_TRUE(host::textSettings.mirroredLabels);
  ClearPlayerCache();
  EXPECT_EQ(GetLanguageCode(), "ar");

  ClientVersion.majorVersion = 2676;  // older hosts know no mirrored labels
  UpdateLanguageCode("zh");
  EXPECT_EQ(tr("loc_hello", {"Sam"}), "你好Sam");
  EXPECT_FALSE(Is_FlipX);
  EXPECT_FALSE(host::textSettings.wrapAtSpaces);
  EXPECT_FALSE(host::textSettings.systemFont);
  // Still true from the Arabic step: with version 2676 the switch leaves this setting alone, while
  // it resets the others.
  EXPECT_TRUE(host::textSettings.mirroredLabels);
}

TEST_F(LocalizationTest, NodesAreMirroredForThatLanguageAndBack) {
  const Ref<Node> label = Node::create();
  label->setString("text");
  label->setAnchorPoint({0, 0.5});
  label->setScaleX(0.8);
  const Ref<Node> button = Node::create();
  button->setControlParent(true);
  // The second pass starts from what the first one left, so a scale negated twice or a lost
  // alignment would show here.
  for (int i = 0; i < 2; ++i) {  // again and again, with the same outcome
    Is_FlipX = true;
    LabelFlipXAdaptation(label);
    ButtonFlipXAdaptation(button);
    EXPECT_EQ(label->getScaleX(), -0.8);
    EXPECT_EQ(label->getAnchorPoint().x, 1);
    EXPECT_EQ(label->getHAlignment(), 2);
    EXPECT_FALSE(button->isControlParent());

    // The explicit second argument outweighs Is_FlipX, which is still true.
    LabelFlipXAdaptation(label, true);  // this one stays as it is
    EXPECT_EQ(label->getScaleX(), 0.8);
    EXPECT_EQ(label->getAnchorPoint().x, 0);

    Is_FlipX = false;
    LabelFlipXAdaptation(label, false);
    ButtonFlipXAdaptation(button);
    EXPECT_EQ(label->getHAlignment(), 0);
    EXPECT_TRUE(button->isControlParent());
  }
  // An empty reference must be accepted without a crash.
  LabelFlipXAdaptation({});
}

TEST_F(LocalizationTest, AnAlignmentMayBeKept) {
  Is_FlipX = true;
  const struct {
    bool rich;
    const char* platform;
    int both, alignmentOnly;  // the code after each of the two adaptations
  } cases[] = {{true, "win", 0, 2}, {false, "win", 2, 2}, {false, "ios", 0, 0}, {true, "android", 0, 0}};
  // With true as the third argument, a plain label on "win" ends at 2 after both calls, a rich one
  // after the second alone; on the two phone platforms the alignment stays 0.
  for (const auto& [rich, platform, both, alignmentOnly] : cases) {
    PlatformHelper.platform = platform;
    // The init capture copies rich, because capturing a structured binding by its plain name is
    // not allowed before C++20.
    const auto make = [rich = rich] {
      const Ref<Node> label = Node::create();
      label->setString("text");
      label->SetRichLabel(rich);
      return label;
    };
    const Ref<Node> first = make(), second = make();
    LabelFlipXAdaptation(first, {}, true);
    LabelFliptHAlignmentAdaptation(second, {}, true);
    EXPECT_EQ(first->getHAlignment(), both) << platform;
    EXPECT_EQ(second->getHAlignment(), alignmentOnly) << platform;
    EXPECT_EQ(second->getScaleX(), 1);
  }
}

}  // namespace
