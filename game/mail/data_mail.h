// The player's mail: what the system and the alliance sent. Reports of fights on the shared maps live in gSLGData and
// only share the window.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "game/items/award.h"
#include "host/ref.h"

class ConfigRow;
struct SLGReportEntry;

namespace MailStatus {
inline constexpr int unread = 0;
inline constexpr int read = 1;
inline constexpr int accepted = 2;  // a recommended alliance
inline constexpr int refused = 3;
}  // namespace MailStatus

namespace MailAwardStatus {
inline constexpr int none = 0;
inline constexpr int waiting = 1;
inline constexpr int claimed = 2;
}  // namespace MailAwardStatus

struct MailRecord {
  std::int64_t mailId = 0;      // unique within its type
  std::int64_t templateId = 0;  // row of ct_mail
  int status = MailStatus::unread;
  int awardStatus = MailAwardStatus::none;
  Award award;
  std::vector<std::string> param, title;  // fill the texts of the template
  std::int64_t createTime = 0;            // ms
  std::string linkUrl;
  bool linkUrlClicked = false;
};

struct MailData {
  std::map<int, std::vector<Ref<MailRecord>>> mailDataCache;  // by mail type: 1 system, 2 alliance
};
extern MailData gMailData;

void ClearMailData();
void MailPushHandler(int type, int msgId, std::string_view data);

// Loads the mails of a type; 0 for all types.
void RequestAllMailData(int type, std::function<void()> callback = {});

// The mails that are unread or hold a reward.
int GetMailRedDotNum(int mailType);
// Whether the main city shows its mail icon.
bool CheckMailIconShow();

// ---- Reports of fights on the shared maps ----

struct SLGMailNpcCfg {
  Ref<ConfigRow> cfg;  // empty when the report names no monster
  std::string mailBg;  // the picture behind the report
};
// The monster that a report is about.
SLGMailNpcCfg GetSLGMailNpcCfgById(const SLGReportEntry& entry);
