// The sample player's mail.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "host/ref.h"

class ConfigRow;
struct MailRecord;

Ref<MailRecord> FindSampleMail(int mailType, std::int64_t mailId);  // empty when there is none
// Delivers a mail of a type. It gets its ID and its time here.
void SendSampleMail(int mailType, MailRecord mail);
// The reward for a place in a ranking that has ended, if these rows of config have one for it. Both names are keys of
// texts.
void MailSamplePlace(const std::string& mode, const std::string& ranking, std::int64_t place,
                     const std::vector<Ref<ConfigRow>>& rewards);
