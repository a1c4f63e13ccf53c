// The sample player's mail.
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "host/ref.h"

class ConfigRow;
struct MailRecord;

Ref<MailRecord> FindSampleMail(int mailType, std::int64_t mailId);  // empty when there is none
// Delivers a mail of a type. It gets its ID and its time here.
void SendSampleMail(int mailType, MailRecord mail);

// Tells how a war, an activity or a troop has fared: the template in ct_mail, the words to fill in, as they are or by
// key, and a reward as config lists it.
void MailSampleNews(int templateId, std::vector<std::string> param = {}, const std::string& reward = "");
inline constexpr int kRankMail = 33, kAllianceRankMail = 34;  // their words: the activity's ID, and the rank

// What the player has earned in an event or a war, and not claimed when it ends: whatever these claims bring.
void MailSampleLeftovers(int templateId, std::int64_t of, const std::function<void()>& claim);
inline constexpr int kEventOver = 19, kFunctionOver = 46;  // `of` an activity, or a function

// The reward for a place in a ranking that has ended, if these rows of config have one for it. Both names are keys of
// texts.
void MailSamplePlace(const std::string& mode, const std::string& ranking, std::int64_t place,
                     const std::vector<Ref<ConfigRow>>& rewards);
