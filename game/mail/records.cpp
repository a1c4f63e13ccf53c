// The descriptions of this feature's records for the codec: a new field or record has its name here.
#include "game/items/award.h"
#include "game/mail/data_mail.h"
#include "host/net/record.h"

DESCRIBE_RECORD(MailRecord, (),
                (mailId, templateId, status, awardStatus, award, param, title, createTime, linkUrl, linkUrlClicked))
