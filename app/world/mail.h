// The sample player's mail.
#pragma once

struct MailRecord;

// Delivers a mail of a type. It gets its ID and its time here.
void SendSampleMail(int mailType, MailRecord mail);
