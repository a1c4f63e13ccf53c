#include "app/changes.h"

#include <algorithm>
#include <string_view>
#include <vector>

namespace {

using Lines = std::vector<std::string>;

// Whether a text has the given form, in which "0" stands for any digit.
bool IsLike(std::string_view text, std::string_view form) {
  return std::ranges::equal(text, form, [](char c, char f) { return f == '0' ? c >= '0' && c <= '9' : c == f; });
}

// "1.  2.  (select)  3. ": which page of a banner shows.
bool IsRowOfDots(std::string_view line) {
  constexpr std::string_view kChosen = "(select)";
  const std::size_t chosen = line.find(kChosen);
  constexpr const char* kOfDots = "0123456789. ";
  return chosen != line.npos && line.substr(0, chosen).find_first_not_of(kOfDots) == line.npos &&
         line.find_first_not_of(kOfDots, chosen + kChosen.size()) == line.npos;
}

// Clocks run and banners turn, which isn't news: "3d 04:15:01" becomes "..:..:..".
std::string StopClocks(std::string_view line) {
  if (IsRowOfDots(line)) return {};
  constexpr std::string_view kTime = "00:00:00", kDays = "0d ";
  std::string stopped;
  std::size_t done = 0;
  for (std::size_t i = 0; i < line.size();) {
    if (!IsLike(line.substr(i, kTime.size()), kTime)) {
      ++i;
      continue;
    }
    std::size_t start = i;
    if (i >= done + kDays.size() && IsLike(line.substr(i - kDays.size(), kDays.size()), kDays)) {
      for (start -= kDays.size(); start > done && IsLike(line.substr(start - 1, 1), "0");) --start;
    }
    stopped.append(line, done, start - done) += "..:..:..";
    done = i += kTime.size();
  }
  return stopped.append(line, done);
}

Lines StopClocks(Lines lines) {
  for (std::string& line : lines) line = StopClocks(line);
  return lines;
}

// The lines that weren't there before, in order.
Lines FindNew(const Lines& linesBefore, const Lines& linesNow) {
  if (linesNow == linesBefore) return {};
  const Lines before = StopClocks(linesBefore), now = StopClocks(linesNow);
  // The longest common sequence is what stayed; everything else is new.
  std::vector<std::vector<int>> common(before.size() + 1, std::vector<int>(now.size() + 1));
  for (std::size_t i = before.size(); i-- > 0;) {
    for (std::size_t j = now.size(); j-- > 0;) {
      common[i][j] = before[i] == now[j] ? common[i + 1][j + 1] + 1 : std::max(common[i + 1][j], common[i][j + 1]);
    }
  }
  Lines found;
  for (std::size_t i = 0, j = 0; j < now.size();) {
    if (i < before.size() && before[i] == now[j]) {
      ++i, ++j;
    } else if (i < before.size() && common[i + 1][j] >= common[i][j + 1]) {
      ++i;
    } else {
      found.push_back(linesNow[j++]);
    }
  }
  // When much is new, what has stayed belongs to it, such as a name that stands elsewhere now.
  constexpr std::size_t kMuch = 20;
  return found.size() > kMuch ? linesNow : found;
}

const WindowPicture* Find(const Picture& picture, int id) {
  const auto found = std::ranges::find(picture.windows, id, &WindowPicture::id);
  return found == picture.windows.end() ? nullptr : &*found;
}

// Whether a picture of the window has that line.
bool Shows(const Picture& picture, int id, const std::string& line) {
  const std::string wanted = StopClocks(Lines{line}).front();
  return std::ranges::any_of(picture.windows, [&](const WindowPicture& window) {
    return window.id == id && std::ranges::count(StopClocks(window.lines), wanted) > 0;
  });
}

// Whether the window was opened once more, or was closed and another one of its kind stands there.
bool HasOpenedAnew(const WindowPicture& before, const WindowPicture& now) {
  const bool isAnother = before.window.owner_before(now.window) || now.window.owner_before(before.window);
  return isAnother || now.openings > before.openings;
}

}  // namespace

std::string PrintChanges(const Picture& before, const Picture& now, const Picture& lastHere) {
  std::string text;
  if (now.place != before.place) text += "=== " + now.place + " ===\n";
  std::string closed, asBefore;
  for (const WindowPicture& window : before.windows) {
    if (!Find(now, window.id)) closed += (closed.empty() ? "closed: " : ", ") + window.title;
  }
  if (!closed.empty()) text += closed + "\n";
  const bool isHere = now.place == before.place;  // elsewhere, some windows open again with what they showed
  std::vector<const WindowPicture*> opened;
  for (const WindowPicture& window : now.windows) {
    const WindowPicture* const remembered = window.belongsToPlace ? Find(lastHere, window.id) : nullptr;
    const WindowPicture* const old = remembered ? remembered : Find(before, window.id);
    if (!old || (isHere && !window.belongsToPlace && HasOpenedAnew(*old, window))) {
      opened.push_back(&window);
      continue;
    }
    bool isSame = old->lines == window.lines || StopClocks(old->lines) == StopClocks(window.lines);
    Lines fresh;
    if (!isSame) {
      fresh = FindNew(old->lines, window.lines);
      if (remembered) std::erase_if(fresh, [&](const std::string& line) { return Shows(lastHere, window.id, line); });
      isSame = remembered && fresh.empty();
    }
    if (!isSame) {
      text += "changed: " + window.title + (fresh.empty() ? " shows less\n" : "\n");
      for (const std::string& line : fresh) text += "  " + line + "\n";
    } else if (!Find(before, window.id)) {
      asBefore += (asBefore.empty() ? "open as before: " : ", ") + window.title;
    }
  }
  if (!asBefore.empty()) text += asBefore + "\n";
  return text + Print(opened);
}
