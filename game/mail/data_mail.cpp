#include "game/mail/data_mail.h"

#include <algorithm>

#include "game/building/data_city_layout.h"
#include "game/slg/slg_report.h"
#include "host/config_table.h"

MailData gMailData;

void ClearMailData() { gMailData = {}; }

int GetMailRedDotNum(int mailType) {
  const auto found = gMailData.mailDataCache.find(mailType);
  if (found == gMailData.mailDataCache.end()) return 0;
  return static_cast<int>(std::ranges::count_if(found->second, [](const Ref<MailRecord>& mail) {
    return mail->status == MailStatus::unread || mail->awardStatus == MailAwardStatus::waiting;
  }));
}

bool CheckMailIconShow() {
  if (IsCityLayoutScene()) return false;
  return std::ranges::any_of(gMailData.mailDataCache,
                             [](const auto& mails) { return GetMailRedDotNum(mails.first) > 0; });
}

SLGMailNpcCfg GetSLGMailNpcCfgById(const SLGReportEntry& entry) {
  if (entry.pageType == "monster") return {TD.getTable("ct_slg_monster").row(entry.serverData->cfgId), ""};
  if (entry.pageType == "gve" || entry.pageType == "invade") {
    const Ref<ConfigRow> row = TD.getTable("ct_slg_monster_assemble").row(entry.serverData->cfgId);
    return {row, row ? row->strValue("mail_bg") : ""};
  }
  return {};
}
