/*
 * Checks for which states of a mail CheckMailIconShow asks for the icon, and that an empty cache
 * asks for none.
 */
#include "game/mail/data_mail.h"
#include "tests/fixture.h"

namespace {

TEST_F(GameTest, TheMailIconShowsWhileAMailIsUnreadOrHoldsAReward) {
  const struct {
    int status, awardStatus;
    bool shown;
  } cases[] = {
      {MailStatus::unread, MailAwardStatus::none, true},   {MailStatus::read, MailAwardStatus::waiting, true},
      {MailStatus::read, MailAwardStatus::claimed, false}, {MailStatus::accepted, MailAwardStatus::none, false},
      {MailStatus::refused, MailAwardStatus::none, false},
  };
  for (const auto& [status, awardStatus, shown] : cases) {
    // The empty type 1 precedes the mail, so the check must not stop at the first type.
    gMailData.mailDataCache = {{1, {}}, {2, {MakeRef(MailRecord{.status = status, .awardStatus = awardStatus})}}};
    EXPECT_EQ(CheckMailIconShow(), shown) << status << " " << awardStatus;
  }
  ClearMailData();
  EXPECT_FALSE(CheckMailIconShow());
}

}  // namespace
