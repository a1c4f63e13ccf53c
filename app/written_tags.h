// Players who write tags of rich text into all that they may write: names, notices, messages. Where a tag acts, a text
// of theirs was taken for one of the game's own.
#pragma once

#include <string>
#include <vector>

void LetPlayersWriteTags();  // from the next answer, push and login on

// Labels and messages that obey such a tag, and requests that bring a text back otherwise than it was written.
std::vector<std::string> FindTagsAtWork();
