/*
 * Builds the texts of a mail from its row in ct_mail and the arguments that its parameters supply.
 * A getter picks the column, GetTitleArgs or GetContentArgs picks the arguments by the mail's kind
 * and template, and GetTemplateText puts them together. Parameters are counted from 1; a missing
 * one reads as empty or 0, or is left out of a range. A translation, where it applies, replaces
 * the template's text altogether. Nothing is cached, so a change of the mail shows on the next
 * call.
 */
#include "game/mail/mail_texts.h"

#include "game/activity/config/config_activity_model.h"
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/common/rounding.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/corps/alliance_records.h"
#include "game/mail/data_mail.h"
#include "game/player/func_unlock.h"
#include "host/config_table.h"

namespace {

using Args = std::vector<TextArg>;

std::string GetText(const Ref<ConfigRow>& row, const char* column, const Args& args = {}) {
  return row ? tr(row->strValue(column), args) : "";
}

std::string GetTemplateText(const MailRecord& mail, const char* column, const Args& args = {}) {
  return GetText(TD.getTable("ct_mail").row(mail.templateId), column, args);
}

// Whether players wrote its texts (names, or a whole letter), so that tags in them have to be disarmed.
bool HoldsPlayerText(const MailRecord& mail) {
  // A letter counts by its template even when its row has another kind.
  const int kind = GetMailKind(mail);
  return IsPlayerLetter(mail) || kind == MailKind::player || kind == MailKind::recommendation;
}

// A parameter as text and as the ID of a row, from 1; empty and 0 when the mail has fewer.
std::string GetParam(const MailRecord& mail, std::size_t number) {
  return number <= mail.param.size() ? mail.param[number - 1] : "";
}
std::int64_t GetIdParam(const MailRecord& mail, std::size_t number) {
  // A parameter that isn't a whole number gives 0 as well.
  return ToWholeNumber(GetParam(mail, number)).value_or(0);
}

// A range of the mail's own texts, as far as it has them.
Args GetTexts(const MailRecord& mail, const std::vector<std::string>& list, std::size_t first, std::size_t last) {
  Args args;
  const bool isPlayerText = HoldsPlayerText(mail);
  const std::vector<std::string> texts = RefactorMailParam(list);
  // The upper bound may lie beyond the list: 2 to 3 with two texts gives just the second. With an
  // empty list nothing is added.
  for (std::size_t i = first; i <= last && i <= texts.size(); ++i) {
    args.emplace_back(isPlayerText ? PlayerText(texts[i - 1]) : texts[i - 1]);
  }
  return args;
}
Args GetParams(const MailRecord& mail, std::size_t first, std::size_t last) {
  return GetTexts(mail, mail.param, first, last);
}

// ---- Names that a template takes from other tables ----

std::string GetActivityName(const MailRecord& mail) {
  return GetText(GetActivityCfgById(GetIdParam(mail, 1)), "name_mail");
}

std::string GetFunctionName(const MailRecord& mail) {
  return GetText(GetFuncUnlockCfg(GetIdParam(mail, 1)), "func_name_mail");
}

// The activity of a month card that the mail is about; empty for all others.
Ref<ConfigRow> FindMonthCard(const MailRecord& mail) {
  // The first parameter has to be exactly "0"; a missing one is empty and so doesn't pass.
  if (GetParam(mail, 1) != "0") return {};
  const Ref<ConfigRow> activity = GetActivityCfgById(GetIdParam(mail, 2));
  return activity && activity->intValue("module_id") == ActivityType::monthCard ? activity : Ref<ConfigRow>();
}

Ref<ConfigRow> FindCard(const MailRecord& mail) { return TD.getTable("ct_recharge_card").row(GetIdParam(mail, 3)); }

std::int64_t GetCardDays(const MailRecord& mail) {
  const Ref<ConfigRow> card = FindCard(mail);
  // Whole days: a duration of two and a half times kDay gives 2.
  return card ? card->intValue("duration_time") / kDay : 0;
}

// Adds an alliance's headquarters to the other arguments. Without its row, the text gets no arguments at all.
Args AddHeadquarters(Args args, std::int64_t id) {
  const Ref<ConfigRow> row = TD.getTable("ct_corps_h3o").row(id);
  if (!row) return {};
  args.emplace_back(tr("loc_level_num", {row->intValue("h3o_level")}) + tr("loc_war_factory_1"));
  return args;
}

Args GetFreeGoods(const MailRecord& mail) {
  const Ref<ConfigRow> row = TD.getTable("ct_activity_zero").row(GetIdParam(mail, 2));
  const std::string name =
      row ? tr(row->strValue("tab_name"), {Local::GetCommanderName(row->intValue("hero_bg"))}) : "";
  return {name, GetParam(mail, 3)};
}

Args GetContentArgs(const MailRecord& mail) {
  // The kind goes before the template ID, so a mail of these two kinds never reaches the cases
  // below.
  switch (GetMailKind(mail)) {
    case MailKind::player: return GetParams(mail, 2, 3);
    case MailKind::tech: return {GetMailTechText(mail)};
    default: break;
  }
  switch (mail.templateId) {
    case 5:
    case 9:
    case 11: return AddHeadquarters({}, GetIdParam(mail, 1));
    case 6:
    case 10:
    // The first parameter fills the first place, and the headquarters found by the second fills
    // the next.
    case 12: return AddHeadquarters(GetParams(mail, 1, 1), GetIdParam(mail, 2));
    case 18: return {Local::GetRankName(GetIdParam(mail, 1))};
    case 19: return {GetActivityName(mail)};
    case 33:
    case 34: return {GetActivityName(mail), GetParam(mail, 2)};
    case 41: {
      const Ref<ConfigRow> monthCard = FindMonthCard(mail);
      return monthCard ? Args{GetText(monthCard, "name_mail")} : Args();
    }
    case 43: return GetFreeGoods(mail);
    case 46: return {GetFunctionName(mail)};
    case 86:
    case 94:
    case 95:
    case 96:
    case 97:
    // These take every parameter; the default passes just the first.
    case 98: return GetParams(mail, 1, mail.param.size());
    default: return GetParams(mail, 1, 1);
  }
}

// What both titles have in common.
Args GetTitleArgs(const MailRecord& mail) {
  // Texts sent with the mail go before the names looked up below.
  if (!mail.title.empty()) return GetTexts(mail, mail.title, 1, mail.title.size());
  switch (mail.templateId) {
    case 19:
    case 33:
    case 34: return {GetActivityName(mail)};
    case 46: return {GetFunctionName(mail)};
    case 77: return {mail.alliRecommend ? mail.alliRecommend->name : ""};
    default: return {};
  }
}

bool HasTranslatedTitle(const MailRecord& mail) { return mail.isTranslate && !mail.translateTitle.empty(); }

}  // namespace

int GetMailKind(const MailRecord& mail) {
  const Ref<ConfigRow> row = TD.getTable("ct_mail").row(mail.templateId);
  // Falls back to the text kind when the template is not in the table.
  return row ? row->int32Value("type") : MailKind::text;
}

bool IsPlayerLetter(const MailRecord& mail) { return mail.templateId == 20 || mail.templateId == 21; }

std::vector<std::string> RefactorMailParam(const std::vector<std::string>& list) {
  std::vector<std::string> texts;
  texts.reserve(list.size());
  // Only texts that begin with loc_ are keys; others are kept as they stand, and the positions
  // don't shift.
  for (const std::string& text : list) texts.push_back(text.starts_with("loc_") ? tr(text) : text);
  return texts;
}

std::string GetMailListTitle(const MailRecord& mail) {
  // The list shows a translated title for any mail, while GetMailTitle does so just for player
  // letters.
  if (HasTranslatedTitle(mail)) return mail.translateTitle;
  if (mail.templateId == 41 && mail.title.empty()) {
    const Ref<ConfigRow> monthCard = FindMonthCard(mail);
    // Here the activity's name takes the days; GetMailTitle puts the card's own name in instead.
    if (monthCard) return GetTemplateText(mail, "title", {GetText(monthCard, "name_mail", {GetCardDays(mail)})});
  }
  return GetTemplateText(mail, "title", GetTitleArgs(mail));
}

std::string GetMailTitle(const MailRecord& mail) {
  if (IsPlayerLetter(mail) && HasTranslatedTitle(mail)) return mail.translateTitle;
  if (mail.title.empty()) {
    // The function's name is the whole title here, without the template around it.
    if (mail.templateId == 46) return GetFunctionName(mail);
    if (mail.templateId == 41 && FindMonthCard(mail)) {
      return GetTemplateText(mail, "title", {GetText(FindCard(mail), "name", {GetCardDays(mail)})});
    }
  }
  return GetTemplateText(mail, "title", GetTitleArgs(mail));
}

std::string GetMailSender(const MailRecord& mail) { return GetTemplateText(mail, "sender"); }

std::string GetMailContent(const MailRecord& mail) {
  // isTranslate alone decides here; the titles also ask for a text that isn't empty.
  if (mail.isTranslate) return mail.translateInfo;
  return GetTemplateText(mail, "content", GetContentArgs(mail));
}

std::int64_t GetMailTechId(const MailRecord& mail) {
  // The two parameters add up to the row's ID: 1200 and 3 give 1203. GetMailTechText shows the
  // second one as the level.
  return ToCount(static_cast<double>(GetIdParam(mail, 1)) + static_cast<double>(GetIdParam(mail, 2)));
}

std::string GetMailTechText(const MailRecord& mail) {
  // If the row is missing, the level is still shown, without a name.
  return GetText(TD.getTable("ct_corps_tech").row(GetMailTechId(mail)), "name") +
         tr("loc_hero_level", {GetIdParam(mail, 2)});
}
