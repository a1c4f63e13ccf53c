// Players who put rich-text tags into everything they can write: names, notices, messages. Where a tag takes effect, a
// player's text was treated as the game's own.
#pragma once

#include <string>
#include <vector>

void LetPlayersWriteTags();  // from the next answer, push and login on

// Labels and messages that obey such a tag, and requests that send a text back differently from how it was written.
std::vector<std::string> FindTagsAtWork();
