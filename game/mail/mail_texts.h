// What a mail says. Its row of ct_mail has the texts; what fills their placeholders depends on the template.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

struct MailRecord;

// The column `type` of ct_mail: what a mail shows besides its text. Others show nothing.
namespace MailKind {
inline constexpr int text = 1;
inline constexpr int reward = 2;
inline constexpr int player = 3;  // his card
inline constexpr int tech = 4;    // one of the alliance's
inline constexpr int recommendation = 5;
inline constexpr int rewardWithLink = 6;
inline constexpr int webGoods = 7;  // bought in the web shop
}  // namespace MailKind
int GetMailKind(const MailRecord& mail);

bool IsPlayerLetter(const MailRecord& mail);  // such texts can be translated

// The same texts, with translation keys replaced by their translations.
std::vector<std::string> RefactorMailParam(const std::vector<std::string>& list);

std::string GetMailListTitle(const MailRecord& mail);  // as the list names it
std::string GetMailTitle(const MailRecord& mail);      // above its text
std::string GetMailSender(const MailRecord& mail);
std::string GetMailContent(const MailRecord& mail);  // rich text

// For a mail about one of the alliance's techs.
std::int64_t GetMailTechId(const MailRecord& mail);  // row of ct_corps_tech
std::string GetMailTechText(const MailRecord& mail);
