// The sample world's chat, in which everybody answers the player.
#include "app/world/chat.h"

#include <algorithm>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "app/world.h"
#include "app/world/battles.h"
#include "app/world/corps.h"
#include "app/world/equipment.h"
#include "app/world/mail.h"
#include "app/world/maps.h"
#include "app/world/people.h"
#include "game/battle/battle_messages.h"
#include "game/chat/chat_messages.h"
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/server_timing.h"
#include "game/equip/equip_messages.h"
#include "game/mail/data_mail.h"
#include "game/mail/mail_texts.h"

namespace {

// Keeps the sample world's conversations in one Talk object and serves the client's chat requests
// from it. A message starts in Begin, gets its content from the caller and goes to Keep, which
// stores it in silence, or to Say, which also respects the player's blocks and pushes the message.
// Conversations are keyed by channel and target, and the handlers that the Serve functions
// register find them again through Read. kChat must replace the shared talk before
// RememberYesterday fills it, so that a world that begins anew doesn't inherit messages, blocks or
// IDs.
constexpr std::int64_t kFriend = 2001, kStranger = 2002, kMember = 50'102;

// Nothing is translated: the text comes back unchanged behind a prefix, which is enough to show
// that a translation has arrived.
TranslatedText InOwnLanguage(const std::string& text) { return {"In your language: " + text}; }

class Talk {
 public:
  // A message without its content.
  Ref<ChatMessageRecord> Begin(std::int64_t senderId, std::int64_t sendTime = ServerMilliseconds()) {
    // The sender is looked up when the message is made, not when it is read, so a history shows
    // the level and name of that moment.
    const PlayerSimpleRecord sender = DescribeSamplePerson(senderId);
    const auto message = MakeRef<ChatMessageRecord>();
    message->baseChat = {
        .id = ++lastId_,
        .senderId = senderId,
        .senderName = sender.name,
        .senderLv = sender.level,
        .senderNation = sender.nation,
        .sendTime = sendTime,
        .headIcon = sender.headIcon,
        .headFrame = sender.headFrame};
    return message;
  }
  Ref<ChatMessageRecord> Write(std::int64_t senderId, const std::string& text,
                               std::int64_t sendTime = ServerMilliseconds()) {
    const auto message = Begin(senderId, sendTime);
    message->content = "text";
    message->text = ChatTextRecord{.content = text};
    return message;
  }

  // Appends without a push and without asking blocked_, which suits messages from before the
  // player's login. The conversation comes into being with its first message.
  void Keep(ChatType channel, std::int64_t target, const Ref<ChatMessageRecord>& message) {
    messages_[Find(channel, target)].push_back(message);
  }
  void Say(ChatType channel, std::int64_t target, const Ref<ChatMessageRecord>& message, bool isNews = true) {
    // Stands before Keep, so what a blocked player says isn't stored either, and lifting the block
    // later doesn't bring it back.
    if (blocked_.contains(message->baseChat.senderId)) return;
    Keep(channel, target, message);
    // The client gets the target as the caller gave it: for the player's own alliance that may be
    // 0, although the message is stored under the alliance's ID.
    if (isNews) server.Push(ChatPush{channel, message, target});
  }
  // A member's call gives way to the next one.
  void ForgetCalls() {
    // Target 0 leads to the alliance that the player is in now; calls in other alliances'
    // conversations stay. So do the player's own invitations.
    std::erase_if(messages_[Find(ChatType::alliance, 0)], [&](const auto& message) {
      return message->rally && message->baseChat.senderId != server.player.id;
    });
  }
  // The reply goes through Say, so somebody whom the player has blocked stays silent. In a private
  // conversation the target is the partner, and therefore also the one who answers.
  void Answer(ChatType channel, std::int64_t target) {
    const std::string& name = server.player.name.value_or("");
    switch (channel) {
      case ChatType::world: return Say(channel, target, Write(kStranger, "Hello " + name + ", how is your city?"));
      case ChatType::alliance:
        if (sampleCorps.own != kIronWolves) return;  // nobody else is there
        return Say(channel, target, Write(kMember, "Understood, " + name + "."));
      case ChatType::private_: return Say(channel, target, Write(target, "Good to hear from you, " + name + "!"));
      default: return;
    }
  }

  // An unknown conversation is created empty, so there is something to refer to. The reference
  // survives new conversations, since a map doesn't move its entries, but Close ends it, and a
  // loop over it must not Keep messages in the same conversation.
  const std::vector<Ref<ChatMessageRecord>>& Read(ChatType channel, std::int64_t target) {
    return messages_[Find(channel, target)];
  }
  std::vector<TranslatedText> Translate(const TranslateChat& chat) {
    std::vector<TranslatedText> texts;
    // The texts come in the order of the conversation, not in that of the requested IDs. Messages
    // without text, such as shared equipment or rallies, are passed over, so there may be fewer
    // texts than IDs.
    for (const auto& message : Read(chat.type, chat.targetId)) {
      if (message->text && Holds(chat.msgId, message->baseChat.id)) {
        texts.push_back(InOwnLanguage(message->text->content));
      }
    }
    return texts;
  }

  std::vector<Ref<PrivateChatRecord>> ListConversations() {
    std::vector<Ref<PrivateChatRecord>> list;
    // What is listed depends on unread_, not on messages_: a partner appears once Open has been
    // called for him, even before a word is written. Read may add an empty conversation during
    // this loop; that is another map, so the loop isn't disturbed.
    for (const auto& [partner, unread] : unread_) {
      const auto& messages = Read(ChatType::private_, partner);
      list.push_back(MakeRef(PrivateChatRecord{
          .type = "CHAT_FRIEND",
          .targetId = partner,
          .unread = unread,
          .online = IsSamplePersonOnline(partner),
          .lastMsg = messages.empty() ? Ref<ChatMessageRecord>() : messages.back(),
          .player = MakeRef<PlayerCardRecord>(DescribeSampleCard(partner))}));
    }
    return list;
  }
  // emplace leaves an existing entry alone, so opening a conversation again doesn't lose its count
  // of unread messages.
  void Open(std::int64_t partner, int unread = 0) { unread_.emplace(partner, unread); }
  void MarkRead(std::int64_t partner) {
    // Without the check, the assignment would add a partner whose conversation isn't open, and he
    // would appear in the list.
    if (unread_.contains(partner)) unread_[partner] = 0;
  }
  void Close(std::int64_t partner) {
    unread_.erase(partner);
    // The messages go too: a conversation that is opened again starts empty.
    messages_.erase({ChatType::private_, partner});
  }

  void Block(std::int64_t player, bool ban) {
    // Both directions begin here: lifting a block ends with this line, while blocking somebody
    // again gives him a new time.
    blocked_.erase(player);
    if (ban) blocked_[player] = ServerMilliseconds();
  }
  ShieldListReply ListBlocked(bool detail) const {
    ShieldListReply reply{.banAt = blocked_};
    for (const auto& [player, time] : blocked_) {
      // The times are in the reply in either case; the cards are made just for a client that wants
      // details.
      if (detail) reply.players[player] = MakeRef<PlayerCardRecord>(DescribeSampleCard(player));
    }
    return reply;
  }

 private:
  // Each alliance has its own conversation, although its members' messages don't name it.
  static std::pair<ChatType, std::int64_t> Find(ChatType channel, std::int64_t target) {
    // Target 0 in the alliance channel becomes the ID of the player's current alliance. For a
    // member of kIronWolves, 0 and kIronWolves thus lead to the same messages; after a change of
    // alliance, 0 leads elsewhere. Other channels keep their target.
    return {channel, channel == ChatType::alliance && target == 0 ? sampleCorps.own : target};
  }

  // In the order in which Keep was called; nothing sorts them by sendTime. ListConversations
  // relies on that when it takes the last one as the latest.
  std::map<std::pair<ChatType, std::int64_t>, std::vector<Ref<ChatMessageRecord>>> messages_;
  std::map<std::int64_t, int> unread_;  // by the partner of a private conversation
  // By player: when he was blocked, in milliseconds of the server's time.
  std::map<std::int64_t, std::int64_t> blocked_;
  std::int64_t lastId_ = 0;
};
Talk talk;

// Within a conversation the older message has to be kept first, as here with 95, 93 and 12 minutes
// ago, because Keep just appends.
void RememberYesterday() {
  const std::int64_t now = ServerMilliseconds();
  talk.Keep(ChatType::world, 0, talk.Write(kFriend, "Who wants to trade oil for steel?", now - 95 * kMinute * kMs));
  talk.Keep(ChatType::world, 0, talk.Write(kStranger, "Not me, my pumps stand still.", now - 93 * kMinute * kMs));
  talk.Keep(ChatType::world, 0, talk.Write(2003, "Beware of the rebels in the north!", now - 12 * kMinute * kMs));

  const auto joined = talk.Begin(50'103, now - 300 * kMinute * kMs);
  joined->content = "cfg";
  // Carries a localization key and its argument instead of a text, so Talk::Translate skips it.
  joined->cfg = ChatCfgRecord{"loc_chat_corps_notice_1", {NameSamplePlayer(50'103)}};
  // Names the alliance rather than 0, so that the message lands there even if the player is in
  // another alliance or in none.
  talk.Keep(ChatType::alliance, kIronWolves, joined);
  talk.Keep(ChatType::alliance, kIronWolves,
            talk.Write(kMember, "Welcome! Please donate every day.", now - 290 * kMinute * kMs));
  const auto challenge = talk.Begin(kMember, now - 20 * kMinute * kMs);
  challenge->content = "friendWar";
  // An empty record marks an open challenge. ServeChallenges looks for a message that has one and
  // replaces it with the result.
  challenge->friendWar = ChatFriendWarRecord{};
  talk.Keep(ChatType::alliance, kIronWolves, challenge);

  talk.Keep(ChatType::private_, kFriend, talk.Write(kFriend, "Do you still need steel?", now - 60 * kMinute * kMs));
  // Puts the conversation on the list, with one unread message to match the one kept above.
  talk.Open(kFriend, 1);
}

// Everything but the messages of the chat.
TranslateReply Translate(const TranslateParam& request) {
  // The parts of the request are tried in turn and the first one present decides; the others are
  // then ignored. Something that can't be found gives an empty reply instead of an error.
  if (request.mail) {
    const auto mail = FindSampleMail(request.mail->type, request.mail->mailId);
    if (!mail) return {};
    return {.mail = InOwnLanguage(GetMailContent(*mail)), .mailTitle = InOwnLanguage(GetMailTitle(*mail))};
  }
  if (const auto& report = request.reportMsg) {
    // The type decides where the ID is looked up: Arena leads to the arena's comments, and
    // whatever else to those of the season.
    const bool isArena = report->pvpType == BattlePvpType::Arena;
    return {.reportMsg = InOwnLanguage(
                isArena ? FindSampleArenaComment(report->reportId) : FindSampleSeasonComment(report->reportId))};
  }
  if (const auto& announced = request.alliAnnounce) {
    const auto notice = std::ranges::find(sampleCorps.notices, announced->id, &AllianceNoticeRecord::id);
    return notice == sampleCorps.notices.end()
               ? TranslateReply()
               : TranslateReply{.alliAnnounce = InOwnLanguage((*notice)->content)};
  }
  if (const auto& mark = request.slgMarkMsg) {
    // A mark that no longer exists is treated like one without a name and gets the text of the
    // rally point.
    const Ref<SLGFlag> held = FindRecord(GetSampleMarks(GetSampleCityPoint()), mark->objId);
    const bool isNamed = held && !held->msg.empty();  // the rally point isn't
    return {.slgMarkMsg = InOwnLanguage(isNamed ? std::string(held->msg) : tr("loc_corps_rally_point"))};
  }
  // What remains is the notice of an alliance. A request without one searches for ID 0.
  const SampleAlliance* alliance = FindSampleAlliance(request.alliNotice ? request.alliNotice->alliId : 0);
  return alliance ? TranslateReply{.alliNotice = InOwnLanguage(alliance->record->notice)} : TranslateReply();
}

void ServeMessages() {
  server.On<ChatHistoryRequest>([](const ChatHistoryRequest& request) {
    return ChatHistoryReply{talk.Read(request.channel, request.targetId)};
  });
  server.On<ChatSendRequest>([](const ChatSendRequest& request) {
    // An order from the developers' menu, which this server doesn't know.
    if (request.channel == ChatType::world && request.content.starts_with("gm ")) throw LocalServer::Refused();
    // The player's words are stored and pushed before the answer is made, so that it follows them
    // both in the history and on the screen.
    talk.Say(request.channel, request.targetId, talk.Write(server.player.id.value_or(0), request.content));
    talk.Answer(request.channel, request.targetId);
  });
  server.On<ChatReadRequest>([](const ChatReadRequest& request) {
    // Other channels have no count of unread messages.
    if (request.channel == ChatType::private_) talk.MarkRead(request.targetId);
  });
  server.On<TranslateParam>([](const TranslateParam& request) {
    return request.chat ? TranslateReply{.chat = talk.Translate(*request.chat)} : Translate(request);
  });
}

void ServePlayers() {
  server.On<PrivateChatListRequest>([](const PrivateChatListRequest&) {
    return PrivateChatListReply{talk.ListConversations()};
  });
  server.On<PrivateChatOpenRequest>([](const PrivateChatOpenRequest& request) {
    if (request.close) {
      talk.Close(request.targetPid);
    } else {
      talk.Open(request.targetPid);
    }
    return PrivateChatOpenReply{IsSamplePersonOnline(request.targetPid)};
  });
  server.On<ShieldPlayerRequest>([](const ShieldPlayerRequest& request) {
    talk.Block(request.targetPid, request.ban);
  });
  server.On<ShieldListRequest>([](const ShieldListRequest& request) { return talk.ListBlocked(request.detail); });
}

void ServeShares() {
  server.On<ChatJumpRequest>([](const ChatJumpRequest& request) {
    for (const auto& message : talk.Read(request.type, request.targetId)) {
      if (message->baseChat.id != request.msgId || !message->mapUnit || !message->mapUnit->unit) continue;
      // The message supplies just the unit's ID. The place comes from the map as it is now, so the
      // jump follows a unit that has moved since, and one that is gone gives the default reply.
      const auto unit = GetSampleMap().FindUnit(message->mapUnit->unit->id);
      if (unit) return ChatJumpReply{true, unit->point};
    }
    return ChatJumpReply{};
  });
  server.On<EquipShareRequest>([](const EquipShareRequest& request) {
    const auto equips = ListSampleEquips();
    const auto equip = std::ranges::find_if(equips, [&](const auto& held) { return held->id == request.equipId; });
    // Equipment that the player doesn't hold is not announced; the request ends without a message.
    if (equip == equips.end()) return;
    const auto message = talk.Begin(server.player.id.value_or(0));
    message->content = "equip";
    message->equip = *equip;
    // Target 0 is enough here: in the alliance channel Find turns it into the player's alliance.
    talk.Say(static_cast<ChatType>(request.type), 0, message);
  });
  server.On<ShareSLGPointRequest>([](const ShareSLGPointRequest& request) {
    const auto message = talk.Begin(server.player.id.value_or(0));
    if (request.type == ShareSLGType::friendWar) {
      message->content = "friendWar";
      message->friendWar = ChatFriendWarRecord{
          .attacker = MakeRef<PlayerSimpleRecord>(DescribeSamplePerson(message->baseChat.senderId))};
    } else {
      const auto unit = GetSampleMap().FindUnit(request.unitId);
      message->content = "mapUnit";
      message->mapUnit = ChatMapUnitRecord{.valid = static_cast<bool>(unit)};
      // A copy, so the message goes on showing the unit as it was when shared. When the unit
      // wasn't found, the message is still sent, marked as not valid.
      if (unit) message->mapUnit->unit = MakeRef<SLGUnitData>(*unit);
    }
    talk.Say(request.channel, request.targetId, message);
  });
}

// The request that ends a battle is matched with the challenge remembered here, so the start must
// come first. There is room for one: another start replaces it.
FriendBattleParam acceptedChallenge;

// Friendly battles against members who have written a challenge. Afterwards the message tells who has won.
void ServeChallenges() {
  server.On<FriendBattleRequest>([](const FriendBattleRequest& request) {
    acceptedChallenge = request;
    return MakeSampleBattle();
  });
  server.On<FriendFinishRequest>([](const FriendFinishRequest& request) {
    for (const auto& message : talk.Read(ChatType::alliance, acceptedChallenge.targetId)) {
      if (message->baseChat.id != acceptedChallenge.msgId || !message->friendWar) continue;
      // Changes the message that the history holds, so the result is also there when the
      // conversation is read again. One star or more is a victory, 0 a defeat.
      message->friendWar = ChatFriendWarRecord{
          .state = request.battleStar > 0 ? ChatFriendWarRecord::kWon : ChatFriendWarRecord::kLost,
          .attacker = MakeRef<PlayerSimpleRecord>(DescribeSamplePlayer()),
          .replayId = sampleBattle};
      // Pushed directly, because Say would store the same message a second time.
      server.Push(ChatPush{ChatType::alliance, message, acceptedChallenge.targetId});
    }
    return FriendFinishReply{request.battleStar};
  });
}

const SampleWorldPart kChat([] {
  talk = {};
  acceptedChallenge = {};
  RememberYesterday();
  ServeMessages();
  ServePlayers();
  ServeShares();
  ServeChallenges();
});

}  // namespace

void InviteInSampleChat(std::int64_t memberId, std::int64_t rallyId, const std::string& text, bool isNews) {
  // Has to happen before Say, or the new call would be removed with the old ones. An invitation by
  // the player himself leaves the members' calls in place.
  if (memberId != server.player.id) talk.ForgetCalls();
  const auto message = talk.Begin(memberId);
  message->content = "rally";
  message->rally = ChatRallyRecord{rallyId, text};
  talk.Say(ChatType::alliance, 0, message, isNews);
}
