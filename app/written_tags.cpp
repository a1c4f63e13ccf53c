/*
 * Puts a colour tag in front of texts that players can write, and later looks for places where it
 * turns up. LetPlayersWriteTags hooks WriteTag into the bytes on their way and tags the player's
 * own name on the local server. Once the game has shown something, FindTagsAtWork goes through the
 * open windows, the messages and the recorded requests, and returns a line for each find, or
 * nothing.
 */
#include "app/written_tags.h"

#include <set>
#include <string_view>

#include "app/screen.h"
#include "game/common/player_text.h"
#include "host/net/codec.h"
#include "host/net/local_server.h"
#include "host/net/messages.h"
#include "host/platform.h"
#include "host/ui/widgets.h"
#include "host/ui/window.h"

namespace {

constexpr std::string_view kTag = "{C=#fe00fe}";  // a colour that the game never uses

std::set<std::uint32_t> GetFields(std::initializer_list<const char*> names) {
  std::set<std::uint32_t> fields;
  for (const char* name : names) fields.insert(host::FieldNumber("", name));
  return fields;
}

std::string WriteTag(std::uint32_t field, std::string_view text) {
  // ChangeTexts hands over field numbers rather than names, so the names are turned into numbers,
  // once, at the first call.
  static const auto kWritten =
      GetFields({"name", "ownerName", "leaderName", "memberName", "senderName", "providerName", "playerName",
                 "operatorName", "helperName", "notice", "msg", "word", "translated"});
  // These fields may also hold keys, numbers and names of fields; those have no blanks.
  static const auto kMixed = GetFields({"content", "logArgs", "params"});
  // In a mixed field the blank decides: "see you there" gets the tag, while "12" passes unchanged.
  const bool isWritten = kWritten.contains(field) || (kMixed.contains(field) && text.find(' ') != text.npos);
  // An empty text stays empty, and one that already begins with the tag gets no second.
  const bool isTagged = text.empty() || text.starts_with(kTag);
  return isWritten && !isTagged ? std::string(kTag).append(text) : std::string(text);
}

void FindIn(const Ref<Node>& node, const std::string& window, std::vector<std::string>& found) {
  // An edit box itself is passed over, but its children are still searched.
  if (!RefCast<EditBox>(node) && node->getString().find(kTag) != std::string::npos) {
    found.push_back("obeys a player's tag: " + window + ", " + node->getName() + ", \"" + node->getString() + "\"");
  }
  for (const auto& child : node->getChildren()) FindIn(child, window, found);
}

}  // namespace

void LetPlayersWriteTags() {
  host::changeOnTheWay = [](const std::string& bytes) { return host::ChangeTexts(bytes, WriteTag); };
  server.player.name = std::string(kTag) + server.player.name.value_or("");
}

std::vector<std::string> FindTagsAtWork() {
  std::vector<std::string> found;
  for (const auto& window : WindowManager.GetCurrentWindowManager().FromTop()) {
    FindIn(window, GetWindowTitle(window->GetWindowId()), found);
  }
  for (const auto& message : GlobleFunc.messages) {
    if (message.text.find(kTag) != std::string::npos) found.push_back("obeys a player's tag: \"" + message.text + "\"");
  }
  for (const ServerRequest& request : server.requests) {
    // The raw bytes are searched, so the joiner is found in whichever field it stands.
    if (request.bytes.find(PlayerText::kJoiner) != std::string::npos) {
      found.push_back("sends back a text that nobody wrote: " + host::GetRequestName(request.message));
    }
  }
  return found;
}
