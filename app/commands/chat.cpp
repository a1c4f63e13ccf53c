/*
 * Reads, writes and blocks chat from the command line. RunChat turns its first word into a Place,
 * which then steers everything: the requests, the list to print and the counter of new messages.
 * Private chats take extra steps, as their messages are asked for before printing and reported as
 * read afterwards. PrintMessages and Describe turn the stored rows into plain lines, and without
 * arguments PrintOverview counts what is new.
 */
#include <algorithm>

#include "app/command.h"
#include "app/world/people.h"
#include "game/chat/data_chat.h"
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/corps/data_corps.h"
#include "game/equip/data_equip.h"
#include "host/data/player.h"
#include "host/ui/text.h"

namespace {

std::string Describe(const ChatMessageRecord& message) {
  // Messages with a cfg are printed without a sender. The others show the first part that is
  // present, in the order text, equip, rally.
  if (message.cfg) return host::PlainText(GetChatCfgText(*message.cfg));
  const std::string& sender = message.baseChat.senderName;
  if (message.text) return sender + ": " + host::PlainText(GetChatText(message));
  if (message.equip) return sender + ": " + host::PlainText(GetChatEquipName(*message.equip));
  if (message.rally) return sender + ": " + message.rally->msg;
  constexpr std::pair<const char*, const char*> kShared[] = {
      {"mapUnit", "loc_chat_simple_share"},
      {"mapRally", "loc_chat_simple_rally"},
      {"friendWar", "loc_chat_simple_war"}};
  // What is left is told by its content: "mapRally" gives the text for loc_chat_simple_rally, and
  // an unknown "abc" is printed as "(abc)".
  const auto shared = std::ranges::find_if(kShared, [&](const auto& kind) { return message.content == kind.first; });
  return sender + " " + (shared == std::end(kShared) ? "(" + message.content + ")" : tr(shared->second));
}

std::string PrintMessages(int channelType, std::int64_t partner = 0) {
  std::string text;
  for (const ChatRow& row : GetChatMsgListByType(channelType, true, partner)) {
    // A time row is told by isTime, and its message isn't touched; the other rows must have one.
    text += (row.isTime ? "--- " + GetSendTimeStr(row.sendTime) + " ---" : Describe(*row.message)) + "\n";
  }
  return text.empty() ? "Nobody has written here.\n" : text;
}

std::string PrintOverview() {
  std::string text = "world: " + ToText(GetChatChannelRedPointNumType(CHAT_TYPE::world)) + " new\n";
  if (IsHasCorps()) text += "alliance: " + ToText(GetChatChannelRedPointNumType(CHAT_TYPE::alliance)) + " new\n";
  for (const auto& conversation : gChatData.privateChatList) {
    text += ToText(conversation->targetId) + " " + conversation->player->player->name +
            (conversation->online ? "" : " (away)") + ": " + ToText(conversation->unread) + " new\n";
  }
  for (const auto& [id, shield] : gChatData.shieldMap) text += ToText(id) + " is blocked\n";
  return text;
}

// Where a chat message goes.
struct Place {
  // The defaults describe the world channel, which is why FindPlace can return an empty Place for
  // it.
  ChatType channel = ChatType::world;
  // The same place in the other numbering, which the message lists and the counters use; the two
  // must agree.
  int list = CHAT_TYPE::world;
  // Nonzero only for a private chat, and RunChat tells one by that.
  std::int64_t partner = 0;
};

void RequirePerson(int id) {
  if (id == DataPlayer.GetPlayerID()) throw Refusal("that is you");
  if (!IsSamplePerson(id)) throw Refusal("there is no player " + ToText(id));
}

Place FindPlace(const std::string& name) {
  if (name == "world") return {};
  if (name == "alliance") {
    RequireAlliance();
    return {ChatType::alliance, CHAT_TYPE::alliance};
  }
  const std::optional<int> player = ReadWhole(name);
  if (!player) throw Refusal("world, alliance, or the number of a player?");
  RequirePerson(*player);
  return {ChatType::private_, CHAT_TYPE::private_, *player};
}

std::string RunChat(const CommandLine& line) {
  if (line.words.size() < 2) return PrintOverview();
  const std::string& where = line.words[1];
  // Handled before FindPlace, which would take these words for a wrong player number.
  if (where == "block" || where == "unblock") {
    const int player = line.Whole(2, "which player?");
    RequirePerson(player);
    RequestShieldPlayer(player, NameSamplePlayer(player), where == "block");
    LetGameAnswer();
    return "";
  }
  const Place place = FindPlace(where);
  const bool isWriting = line.words.size() > 2;
  // The level counts only for writing to the world; reading it, and writing elsewhere, is open to
  // lower levels.
  if (isWriting && place.channel == ChatType::world && DataPlayer.GetPlayerLevel() < kWorldChatLevel) {
    throw Refusal(tr("loc_chat_level_limited_tips"));
  }
  if (place.partner != 0) {
    if (isWriting) RequestOpenOrClosePrivateChat(place.partner, false);
    RequestChatData({.channel = place.channel, .targetId = place.partner, .lockAddMsgEvent = true});
  }
  if (isWriting) {
    // Cut from the raw line and not joined from words, so that the spacing inside the message
    // stays. If rest is "world Hi  you", find gives 0, and 0 + 5 + 1 skips the name and one space,
    // leaving "Hi  you".
    RequestSendChatMsg(place.channel, line.rest.substr(line.rest.find(where) + where.size() + 1), place.partner);
  }
  LetGameAnswer();
  // The messages are about to be printed, so they no longer count as new.
  ClearChatChannelRedPointNumType(place.list);
  if (place.partner != 0) {
    RequestChatRead(place.channel, 0, place.partner);
    LetGameAnswer();
  }
  return PrintMessages(place.list, place.partner);
}

const RegisterCommand kChat({
    .usage = "chat [world|alliance|PLAYER [TEXT]] or chat block|unblock PLAYER",
    .purpose = "read and write messages; in a channel, or to a player by number",
    .run = RunChat,
    .any = [](Dice& dice) -> std::string {
      const std::string player = ToText(2001 + dice.Roll(3));
      return dice.Pick({std::string("chat"), std::string("chat world"), "chat " + player + " {C=#fe00fe}Hello",
                        "chat " + player, "chat " + player + " Hello", "chat block " + player, "chat unblock " + player,
                        std::string(IsHasCorps() ? "chat alliance Hello" : "chat")});
    },
});

}  // namespace
