/*
 * Checks how texts are measured and cut by display cells, with and without rich-text tags, and how
 * config strings are split. The last two cases cover texts written by players: in the form that is
 * shown their tags must have no effect, the width must stay that of the typed text, and ToWire
 * must give back exactly what was typed.
 */
#include "game/common/stringutils.h"

#include "game/common/player_text.h"
#include "host/ui/text.h"
#include "tests/fixture.h"

TEST(StringUtilsTest, EastAsianLettersTakeTwoCells) {
  const struct {
    const char* text;
    // The width is that of the whole text, the prefix the part that reaches the limit. For "a中b"
    // and 2, the first letter makes 1 and the wide one 3, so the cut comes after it. "abc" never
    // reaches 4, and its prefix stays empty.
    int width, limit;
    const char* prefix;
  } cases[] = {
      {"abc", 3, 2, "ab"},       {"abc", 3, 3, "abc"},
      {"abc", 3, 4, ""},         {"a中b", 4, 2, "a中"},  // a wide letter may cross the limit
      {"ひカ가é", 6, 3, "ひカ"}, {"", 0, 1, ""},
  };
  for (const auto& [text, width, limit, prefix] : cases) {
    const TextWidth result = GetStringCharCount(text, limit);
    EXPECT_EQ(result.width, width) << text;
    EXPECT_EQ(result.prefix, prefix) << text;
  }
}

TEST(StringUtilsTest, TagsTakeNoWidthAndStayInTheCutText) {
  const TextWidth result = GetRichStringCharCount("{C=#ff201a}ab{N}cd", 3);
  EXPECT_EQ(result.width, 4);
  EXPECT_EQ(result.prefix, "{C=#ff201a}ab{N}c");
  EXPECT_EQ(GetRichStringCharCount("a{b", 1).width, 3);  // opens no tag
  // Tags of what was cut off stand at the end, in their order and whole.
  EXPECT_EQ(GetRichStringCharCount("ab{C=#ff201a}cd{C=#ffffff}ef", 1).prefix, "a{C=#ff201a}{C=#ffffff}");
  // With no limit given no letter is kept, but the tags are.
  EXPECT_EQ(GetRichStringCharCount("ab{C=#ff201a}cd{C=#ffffff}ef").prefix, "{C=#ff201a}{C=#ffffff}");
}

TEST(StringUtilsTest, ConfigTextsComeApart) {
  using Fields = std::vector<std::string>;
  // An empty text gives one empty field, not an empty list.
  EXPECT_EQ(split("", ","), Fields{""});
  EXPECT_EQ(split(",a,", ","), (Fields{"", "a", ""}));
  // At most two parts: the last takes the rest unsplit.
  EXPECT_EQ(split("a,b,c", ",", 2), (Fields{"a", "b,c"}));
  // Without the final true the separator is literal; as a pattern, "." would match each letter.
  EXPECT_EQ(split("a.b", "."), (Fields{"a", "b"}));
  EXPECT_EQ(split("a1b22c", "[0-9]+", 0, true), (Fields{"a", "b", "c"}));
  // Zero, negative, empty and unreadable entries are dropped, so four of eight remain; a sign and
  // hexadecimal digits are read.
  EXPECT_EQ(SplitNumberArray("3,0,-1,x,,2.5,+5,0x10"), (std::vector<double>{3, 2.5, 5, 16}));

  const auto rewards = SplitItemRewards("101,5|102|x,7|9007199254740993,1");
  ASSERT_EQ(rewards.size(), 4u);
  EXPECT_EQ(rewards[0].count, 5);
  EXPECT_FALSE(rewards[1].count);
  EXPECT_FALSE(rewards[2].id);
  EXPECT_EQ(rewards[2].count, 7);
  // This is 2^53 + 1, which a double cannot hold, so the id must be read as an integer.
  EXPECT_EQ(rewards[3].id, 9'007'199'254'740'993);
}

TEST(PlayerTextTest, NoTagOfAPlayerActs) {
  const PlayerText safe = "{C=#ff0000}{T=../../secret.png}{N}";
  for (const host::TextSpan& span : host::ParseRichText(safe)) {
    EXPECT_EQ(span.picture, "");
    EXPECT_FALSE(span.colored);
    EXPECT_EQ(span.text.find('\n'), std::string::npos);
  }
}

TEST(PlayerTextTest, ANameShowsAsItWasWrittenAndGoesBackSo) {
  const std::string written = "{C=#ff0000}Ben {x";
  PlayerText name = written;
  EXPECT_NE(host::PlainText(name).find("C=#ff0000"), std::string::npos) << "the tag is read, not obeyed";
  EXPECT_EQ(name.ToWire(), written);
  // Converting the shown form once more must not change it a second time.
  name = std::string(name);  // through a plain text and back
  EXPECT_EQ(name.ToWire(), written);
  EXPECT_EQ(name, written);
  EXPECT_EQ(GetStringCharCount(name).width, GetStringCharCount(written).width);
  EXPECT_EQ(GetRichStringCharCount(name + "{N}").width, GetStringCharCount(written).width);
}
