// The descriptions of this feature's records for the codec: a new field or record has its name here.
#include "game/mail/data_mail.h"
#include "game/player/award.h"
#include "host/record.h"

DESCRIBE_RECORD(MailRecord, (),
                (mailId, templateId, status, awardStatus, award, param, title, createTime, linkUrl, linkUrlClicked))
