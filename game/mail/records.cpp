// The descriptions of this feature's records for the codec. A new field or record must be named here, too.
#include "game/corps/alliance_records.h"
#include "game/mail/data_mail.h"
#include "game/mail/mail_messages.h"
#include "game/mail/windows/window_210_mail.h"
#include "host/net/describe_record.h"

DESCRIBE_RECORD(MailInvasionRecord, (), (players, score))
DESCRIBE_RECORD(MailRecord, (),
                (mailId, templateId, status, awardStatus, award, param, title, createTime, linkUrl, linkUrlClicked,
                 alliRecommend, invasion))
DESCRIBE_RECORD(MailListRecord, (), (mailType, mails))

DESCRIBE_RECORD(MailLoadReply, (), (mailList))
DESCRIBE_RECORD(MailLoadRequest, (), (mailType))
DESCRIBE_RECORD(OptMailReply, (), (award))
DESCRIBE_RECORD(OptMailRequest, (), (mailType, optType, mailId, accepted))
DESCRIBE_RECORD(MailPush, (), (mailList))
DESCRIBE_RECORD(MailParam, (), (mailType, curSelectMailIndex))
