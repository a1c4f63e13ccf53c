// The sample player's mail.
#pragma once

#include <cstdint>
#include <string>

struct MailRecord;

// Delivers a mail of a type. It gets its ID and its time here.
void SendSampleMail(int mailType, MailRecord mail);
// The reward for a place in a ranking that has ended, as config lists it. Both names are keys of texts.
void MailSamplePlace(const std::string& mode, const std::string& ranking, std::int64_t place,
                     const std::string& itemReward, const std::string& resReward);
