// What the server tells about the player's alliance.
#include "game/building/data_building.h"
#include "game/chat/data_chat.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/common/push_rows.h"
#include "game/corps/corps_messages.h"
#include "game/corps/corps_services.h"
#include "game/corps/data_corps.h"
#include "game/corps/enums.h"
#include "game/guide/scenes.h"
#include "game/player/config_models.h"
#include "host/config_table.h"
#include "host/data/building.h"
#include "host/data/center.h"
#include "host/data/player.h"
#include "host/event.h"
#include "host/platform.h"

namespace {

void Note(const std::string& text) { GlobleFunc.ShowNormalMessageOnMessageLayer(text); }

// Some effects of a push only happen where its note can be seen.
bool AreNotesAllowed() { return Utils::GetCurSceneIsCanShowTips(); }

// Both the player part and the alliance id in it are optional. If either is absent, the id held so
// far stays as it is.
void Take(const CorpsLoginPush& push) {
  if (push.playerInfo && push.playerInfo->allianceId) SetCorpsId(*push.playerInfo->allianceId, true);
}

// Acts even if the push can't be read: it must not keep the player in an alliance that he has lost.
template <class Push> void OnOutside(const char* text, std::string_view data) {
  // The decoded push serves only for the operator's name. If decoding fails, the rest still runs
  // and the note is shown with an empty name.
  const auto push = MessageCodec::Decode<Push>(data);
  ClearCorpsInfo();
  CloseCorpsWindows();
  if (AreNotesAllowed()) Note(tr(text, {push ? push->operatorName : ""}));
}

// This and OnKicked take the raw bytes, unlike the Take overloads, so that OnOutside still runs
// when the push can't be decoded.
void OnDissolved(std::string_view data) { OnOutside<CorpsDissolvedPush>("loc_guild_tips_dimiss", data); }
void OnKicked(std::string_view data) { OnOutside<CorpsKickedPush>("loc_guild_tips_kick", data); }

// Tells of an upgrade that has started or finished; any other type shows nothing. It stores no
// tech data, so it can stop at once where notes aren't allowed.
void Take(const CorpsTechPush& push) {
  constexpr int kStarted = 0, kFinished = 1;
  if (!push.tech || !AreNotesAllowed()) return;
  std::int64_t level = 0;  // the row of a level comes so many rows after the tech's own
  // `level` becomes a row id here: tech 2000 at level 3 gives row 2003. Both numbers come from the
  // server, so a sum that doesn't fit into 64 bits drops the push instead of wrapping round to
  // some other row.
  if (__builtin_add_overflow(push.tech->techId, push.tech->level, &level)) return;
  const Ref<ConfigRow> row = TD.getTable("ct_corps_tech").row(level);
  if (!row) return;
  const std::string name = tr(row->strValue("name"));
  if (push.type == kStarted) {
    Note(tr("loc_guild_tech_update_tips", {push.operatorName, name}));
    PostEvent(EVENT_TYPE::e_event_type_corps_tech_upgrade_start);
  } else if (push.type == kFinished) {
    Note(tr("loc_guild_tech_update_finished_tips", {name}));
  }
}

// The push counts only if it names both the new and the old leader. The stored data is updated
// wherever the player is, while the red points, the note and the event depend on AreNotesAllowed.
void Take(const CorpsLeaderPush& push) {
  if (!push.newOwner || !push.oldOwner) return;
  UpdateCorpsMember({push.newOwner, push.oldOwner});
  SetCorpsOwner(*push.newOwner);  // even if the member list is missing or too old to name him
  if (!AreNotesAllowed()) return;
  // Who may see the applications has changed for these two.
  const auto own = DataPlayer.GetPlayerID();
  // The other members see the note and get the event, but for them the red points don't have to be
  // fetched again.
  if (push.newOwner->memberId == own || push.oldOwner->memberId == own) RequestCorpsRedPointInfo();
  Note(tr("loc_guild_manage_new_leader_massage", {push.newOwner->memberName}));
  PostEvent(EVENT_TYPE::e_event_type_corps_replace_leader_success);
}

// The new totals are stored first, so that the red point and whoever listens to the event work
// with them.
void Take(const CorpsDonatePush& push) {
  SetCorpsAllianceDonateInfo(push.allianceDonate);
  CalculateCorpsDonateRedPoint();
  PostEvent(EVENT_TYPE::e_event_type_corps_receive_donate_push);
}

// The answer to the player's application. Even a refusal must carry the alliance, because the note
// names it.
void Take(const CorpsVerdictPush& push) {
  if (!push.alliance) return;
  // Only an acceptance changes data. The alliance is stored before the requests and the event go
  // out, so that listeners already find it. None of this depends on whether the note can be shown.
  if (push.result) {
    SetCorpsInfo(push.alliance);
    RequestCorpsRedPointInfo();
    RequestCorpsOtherInfo();
    PostEvent(EVENT_TYPE::e_event_type_is_has_corps_change);
  }
  if (AreNotesAllowed()) {
    Note(tr(push.result ? "loc_guild_join_successful" : "loc_guild_tips_refuse", {push.alliance->name}));
  }
}

// ---- Help received ----

std::string DescribeHelp(const AllianceHelpRecord& help, const std::string& helperName) {
  // A building with a target level of 1 or less is being built, so its text leaves the level out.
  // At target level 5 the upgrade text is used, with the 5 in it. Any help type other than
  // building and technology gives an empty string, which tells the caller to show no note.
  const std::string target = GetHelpTargetName(help);
  if (help.helpType == kHelpBuilding) {
    return help.tgtLvl <= 1 ? tr("loc_guild_tips_build", {helperName, target})
                            : tr("loc_guild_tips_update", {helperName, help.tgtLvl, target});
  }
  return help.helpType == kHelpTechnology ? tr("loc_guild_tips_study", {helperName, help.tgtLvl, target}) : "";
}

// The help record, the building and the tech are independent, and each is applied if it is
// present. The building and the tech are applied even where notes aren't allowed.
void Take(const CorpsHelpedPush& push) {
  if (push.help) UpdateOneHelp(push.help);
  if (push.building) {
    UpdateBuilding(*push.building);
    DataBuilding.updateBuildingProgressPipe();
    EventManager.PushEvent(EVENT_TYPE::e_event_gm_auto_build_success);
    PostEvent(EVENT_TYPE::e_event_gm_level_up_success);
    PostEvent(EVENT_TYPE::e_event_update_buildOrUpgrade_state);
  }
  if (push.tech) {
    // UpdateTechnology takes the record in its encoded form, so the part that was decoded with the
    // push is encoded again.
    GameScriptDataCenter.UpdateTechnology(MessageCodec::Encode(*push.tech));
    DataBuilding.updateBuildingProgressPipe();
    PostEvent(EVENT_TYPE::e_event_resource_diamond_reduce);
    PostEvent(EVENT_TYPE::e_event_gm_upgrate_success);
  }
  if (!push.help || !AreNotesAllowed()) return;
  const std::string note = DescribeHelp(*push.help, push.helperName);
  if (!note.empty()) Note(note);
  // This is posted even if the help type has no text. An open help window redraws its list on it.
  PostEvent(EVENT_TYPE::e_event_type_corps_receive_help_push);
}

// ---- The rest ----

void Take(const CorpsTitlePush& push) {
  if (!push.member) return;
  // This is the title after the change, and a smaller number is higher. So a rise from 3 to 2 or a
  // fall from 2 to 3 fetches the red points again below, while a rise from 4 to 3 doesn't.
  const int title = push.member->title;
  ChangeMemberTitle(push.member->memberId, title);
  if (!AreNotesAllowed()) return;
  const std::string name = GetCorpsJobName(title);
  Note(tr(push.up ? "loc_guild_tips_level_up" : "loc_guild_tips_level_down", {push.operatorName, name}));
  // The right to see the applications begins with the assistants.
  if (title == (push.up ? CORPS_JOB_TYPE::assistant : CORPS_JOB_TYPE::elite)) RequestCorpsRedPointInfo();
  PostEvent(push.up ? EVENT_TYPE::e_event_type_corps_title_up_push : EVENT_TYPE::e_event_type_corps_title_down_push);
}

// The push is constant, so the record is copied before its count is changed. For help,
// GetCorpsCanHelpNum works out the count from the requests sent along; the other types keep the
// server's count.
void Take(const CorpsOneRedPointPush& push) {
  if (!push.redPoint) return;
  AllianceRedPointRecord redPoint = *push.redPoint;
  if (redPoint.type == CORPS_RED_POINT_TYPE::help) redPoint.count = GetCorpsCanHelpNum(push.help);
  UpdateCorpsOneRedPoint(redPoint);
}

void Take(const CorpsGiftPush& push) {
  if (!push.gifts) return;
  AddNewCorpsGiftData(push.gifts);
  PostEvent(EVENT_TYPE::e_event_type_corps_gift_send);
}

// One push can delete a notice and bring a new one, and the deletion is handled first. An id of 0
// or less means that there is nothing to delete.
void Take(const CorpsNoticePush& push) {
  if (push.delete_ > 0) {
    DeleteOneCorpsNotice(push.delete_);
    PostEvent(EVENT_TYPE::e_event_type_delete_corps_notice);
  }
  if (!push.announce) return;
  AddOneNewCorpsNotice(push.announce);
  // The notice also gets a line in the alliance chat. It holds only the sender's name and the
  // notice's id, not the text.
  const auto line = MakeRef<ChatMessageRecord>();
  line->baseChat.senderName = push.announce->sender.name;
  line->baseChat.id = push.announce->id;
  AddOneChatMsg(ChatType::allianceNotice, line, true, 0, false, CHAT_TYPE::previewAlliance);
  PostEvent(EVENT_TYPE::e_event_type_add_corps_notice);
}

}  // namespace

// Take is overloaded, so the record type given to On selects the handler. A new push needs an
// entry here besides its handler and its description for the codec. The second number isn't used.
void CorpsPushHandler(int type, int, std::string_view data) {
  ReadPush(
      type, data,
      {
          On<CorpsLoginPush>(Take),
          On<CorpsDissolvedPush>(OnDissolved),
          On<CorpsTechPush>(Take),
          On<CorpsLeaderPush>(Take),
          On<CorpsDonatePush>(Take),
          On<CorpsKickedPush>(OnKicked),
          On<CorpsVerdictPush>(Take),
          On<CorpsHelpedPush>(Take),
          On<CorpsTitlePush>(Take),
          On<CorpsOneRedPointPush>(Take),
          On<CorpsGiftPush>(Take),
          On<CorpsNoticePush>(Take),
      });
}
