// Opening, closing and looking at windows.
#include <algorithm>
#include <map>

#include "app/command.h"
#include "app/copy.h"
#include "app/find_button.h"
#include "app/screen.h"
#include "app/world.h"
#include "game/common/register_window.h"
#include "game/startup/window_factory.h"
#include "host/handles.h"
#include "host/scene.h"
#include "host/ui/layout.h"
#include "host/ui/scroll_slider.h"
#include "host/ui/widgets.h"

namespace {

// Case counts, and an empty word fits every title.
bool Fits(int id, const std::string& word) { return GetWindowTitle(id).find(word) != std::string::npos; }

// A window by its ID, its name, or a part of its name that no other window has.
int FindWindow(const std::string& word) {
  // A number is taken as an ID without looking whether such a window exists; the callers find that
  // out when they open it or look for it.
  if (const auto id = ReadWhole(word)) return *id;
  // An ID of 0 stands for no such name, and the search goes on with parts of names.
  if (const int id = FindWindowId(word)) return id;
  std::vector<int> fitting;
  for (const int id : GetWindowIds()) {
    if (Fits(id, word)) fitting.push_back(id);
  }
  if (fitting.size() == 1) return fitting[0];
  if (fitting.empty()) throw Refusal("no window is called \"" + word + "\"; see: windows");
  std::string text = "\"" + word + "\" may be ";
  // Every fitting window is named, so that the player can choose a longer word or an ID.
  for (const int id : fitting) text += (id == fitting[0] ? "" : ", ") + GetWindowTitle(id);
  throw Refusal(text);
}

// Tries the open windows first, then the list of all windows. A word that fits neither, or fits
// several listed windows, is refused by FindWindow.
Ref<WindowBase> FindOpenWindow(const std::string& word) {
  const auto& windows = WindowManager.GetCurrentWindowManager();
  for (const auto& window : windows.InOpeningOrder()) {  // also the host's own, which aren't in the list of windows
    // The blank makes the word match whole words at the end of a title: "Map" fits "12 Map", but
    // not "12 BigMap". If several fit, the one opened first is taken.
    if (GetWindowTitle(window->GetWindowId()).ends_with(" " + word)) return window;
  }
  const int id = FindWindow(word);
  const auto window = windows.GetWindowByID(id);
  if (!window) throw Refusal("window " + GetWindowTitle(id) + " isn't open; see: show");
  return window;
}

std::map<int, std::vector<std::string>> fieldsOf;  // the parameters that windows take, as far as they have been tried
const SampleWorldPart kNoneTried([] { fieldsOf.clear(); });

std::string Open(const CommandLine& line) {
  const int id = FindWindow(line.Word(1, "what? Give a window's ID or name"));
  if (!SceneManager.GetCurScene()) throw Refusal("the game is still loading");
  std::vector<NamedValue> values;
  for (const auto& [name, value] : line.Values(2)) values.push_back({name, value});
  auto& windows = WindowManager.GetCurrentWindowManager();
  const bool withValues = !values.empty();
  // The filling is shared by all openings, so it is emptied first; otherwise the fields and the
  // problem of an earlier window could be taken for this one's.
  host::lastFilling = {};
  const auto window = withValues ? windows.OpenWindow(id, WindowParam(std::move(values))) : windows.OpenWindow(id);
  if (!window) throw Refusal("there is no window " + GetWindowTitle(id));
  // Kept even if the values didn't fit: a failed try still teaches OpenAnything the right names.
  if (withValues) fieldsOf[id] = host::lastFilling.fields;
  if (withValues && !host::lastFilling.problem.empty()) {
    // A window whose values didn't fit isn't left open. It is closed before the game answers, and
    // the refusal comes last.
    windows.CloseWindow(id);
    const std::string problem = host::lastFilling.problem;
    LetGameAnswer();  // the window may have sent a request
    throw Refusal(problem);
  }
  LetGameAnswer();
  return withValues && host::lastFilling.fields.empty() ? "(the window takes no parameter)\n" : "";
}

std::string OpenAnything(Dice& dice) {
  std::vector<int> ids = GetWindowIds();
  // Four times in five only windows that the factory has are drawn; otherwise any from the list.
  if (!dice.OneIn(5)) std::erase_if(ids, [](int id) { return !window_factory::Has(id); });
  const int id = dice.Pick(ids);
  std::string line = "open " + std::to_string(id);
  if (dice.OneIn(2)) return line;
  const auto fields = fieldsOf.find(id);
  // The made-up parameter is there to learn the real ones: Open then stores the window's fields,
  // and later lines for this window use them.
  if (fields == fieldsOf.end()) return line + " anything=1";
  for (const std::string& field : fields->second) {
    // Each field is left out half the time. With fields "a" and "b", window 99 may give "open 99
    // b=-1", or just "open 99".
    if (dice.OneIn(2)) continue;
    line += " " + field + "=" +
            dice.Pick({"", "0", "1", "2", "3", "5", "-1", "1.5", "9", "511", "1001", "3006", "4007", "110120001",
                       "2301", "a,b", "1,2|3,4", "true"});
  }
  return line;
}

std::string Close(const CommandLine& line) {
  const auto window = FindOpenWindow(line.Word(1, "what? Give a window's ID or name"));
  WindowManager.GetCurrentWindowManager().CloseWindow(window->GetWindowId());
  LetGameAnswer();
  return {};
}

// Which parameters a window takes only shows when it opens; that is tried in a copy of the game.
std::string DescribeParameter(int id) {
  const CopyReport report = TryInCopy(
      [id](const auto& say) {
        host::lastFilling = {};
        // One nameless, empty value is enough to make the window go through its parameters. The
        // names have to be sent by say, since changes to memory in the copy don't reach this
        // process.
        OpenWindow(id, WindowParam(std::vector<NamedValue>{{"", ""}}));
        for (const std::string& field : host::lastFilling.fields) say(" " + field);
      },
      10);
  // A copy that was stopped for computing too long isn't whole either, so it also counts as
  // crashed.
  return !report.whole ? " (crashes when opened)" : report.said.empty() ? "" : ", takes" + report.said;
}

std::string List(const CommandLine& line) {
  const std::string name = line.Phrase();
  std::string built, empty;
  int count = 0;
  for (const int id : GetWindowIds()) {
    if (!name.empty() && !Fits(id, name)) continue;
    const bool isBuilt = window_factory::Has(id);
    (isBuilt ? built : empty) += "  " + GetWindowTitle(id);
    // Only with a word, because each window tried costs a copy of the process and up to about 10
    // seconds of computing.
    if (isBuilt && !name.empty()) built += DescribeParameter(id);
    (isBuilt ? built : empty) += "\n";
    ++count;
  }
  if (count == 0) throw Refusal("no window is called \"" + name + "\"; see: windows");
  return built + (empty.empty() ? "" : "without content:\n" + empty);
}

std::string Show(const CommandLine& line) {
  const Picture picture = TakePicture();
  if (line.words.size() < 2) return Print(picture);
  // A part of the picture with exactly this title goes before the open windows, and is printed
  // without rows.
  const auto buildings = std::ranges::find(picture.windows, line.words[1], &WindowPicture::title);
  if (buildings != picture.windows.end()) return Print({&*buildings});
  const auto window = FindOpenWindow(line.words[1]);
  if (line.words.size() < 3) return PrintWindow(window);
  const std::string& rows = line.words[2];
  const std::size_t dash = rows.find('-');
  // In "@101-200" the dash is at 4, so the 3 characters after the mark give 101 and the rest gives
  // 200. In "@7" there is no dash: all after the mark is read, and both ends are 7. The minimum
  // keeps substr from throwing on an empty word.
  const auto from = ReadWhole(rows.substr(std::min<std::size_t>(1, rows.size()), dash - 1));
  const auto to = dash == rows.npos ? from : ReadWhole(rows.substr(dash + 1));
  // Rows count from 1 and may not run backwards, so "@0" and "@200-101" are refused. Both numbers
  // are checked before they are dereferenced.
  if (!rows.starts_with('@') || !from || !to || *from < 1 || *to < *from) {
    throw Refusal("\"" + rows + "\" doesn't name any rows: write @FROM-TO, such as @101-200");
  }
  return PrintWindow(window, {*from, *to});
}

// ---- The tree of nodes ----

std::string Describe(const Node& node) {
  std::string text;
  const auto add = [&text](const std::string& what) { text += "  " + what; };
  if (node.IsButton()) add("[" + GetButtonName(node) + "]");
  if (!node.getString().empty()) add("\"" + node.getString() + "\"");
  if (!node.getSkin().empty()) add("skin " + node.getSkin());
  if (!node.getTextureName().empty()) add("picture " + node.getTextureName());
  if (!node.getCurrentAnimation().empty()) {
    const std::optional<int> frame = node.getStillFrame();
    // Without a still frame nothing is added; frame 0 is called the start, and any other the end.
    add("animation " + node.getCurrentAnimation() + (!frame ? "" : *frame == 0 ? " (its start)" : " (its end)"));
  }
  if (node.getTag() != Node::kNoTag) add("tag " + std::to_string(node.getTag()));
  if (!node.isEnabled()) add("(off)");
  if (!node.isVisible()) add("(hidden)");
  return text;
}

// Paths start over below each layout file and each nameless node; At finds them from there. What the layout lacks is
// marked.
void PrintTree(const Ref<Node>& node, const std::string& layout, const std::string& path, int depth,
               std::string& text) {
  const std::string& file = node->getFile();
  std::string name = path;
  if (!file.empty()) {
    name += (name.empty() ? "" : ": ") + file + (host::FindLayout(file) ? "" : "  (not in the layouts)");
  } else if (name.empty()) {
    name = RefCast<GUIScrollSlider>(node) ? "(a list)" : RefCast<EditBox>(node) ? "(an edit box)" : "(a node)";
  }
  // Asks the parent only for nodes with a path. A node with a layout file of its own is judged by
  // that file above.
  const bool isUnknown = !path.empty() && file.empty() && !node->getParent()->Find(node->getName());
  if (isUnknown) name += "  (not in " + layout + ")";
  text += std::string(2 * depth, ' ') + name + Describe(*node) + "\n";
  const bool begins = !file.empty() || path.empty();
  for (const auto& child : node->getChildren()) {
    const std::string& own = child->getName();
    // Below a file, child "a" is printed one level deeper, and its child "b" as "a/b" at the same
    // level, since the path already shows the nesting. A nameless child passes on an empty path,
    // so it is indented and paths start over below it.
    PrintTree(child, file.empty() ? layout : file, own.empty() || begins ? own : path + "/" + own,
              depth + (begins || own.empty()), text);
  }
}

const RegisterCommand kOpen({
    .usage = "open WINDOW [NAME=VALUE ...]",
    .purpose = "open a window by its ID or name, with a parameter; \"NAME=some text\" holds blanks;\n"
               "99 is the developers' menu",
    .run = Open,
    .any = OpenAnything,
    .often = 8,
    .isTool = true,
});
const RegisterCommand kClose({
    .usage = "close WINDOW",
    .purpose = "close a window",
    .run = Close,
    .any =
        [](Dice& dice) {
          // Draws among the windows open now; with none, the line is empty.
          const auto windows = WindowManager.GetCurrentWindowManager().InOpeningOrder();
          return windows.empty() ? "" : "close " + std::to_string(dice.Pick(windows)->GetWindowId());
        },
    .isTool = true,
});
const RegisterCommand kWindows({
    .usage = "windows [WORD]",
    .purpose = "the game's windows; with a word, those that have it in their names, and what they take",
    .run = List,
    .isTool = true,
});
const RegisterCommand kShow({
    .usage = "show [WINDOW [@FROM-TO]]",
    .purpose = "all that is open, or one window, or some rows of its lists",
    .run = Show,
});
const RegisterCommand kTree({
    .usage = "tree WINDOW",
    .purpose = "the nodes of a window: paths, texts, looks, and which of them its layout doesn't know",
    .run =
        [](const CommandLine& line) {
          const auto window = FindOpenWindow(line.Word(1, "of what? Give a window's ID or name"));
          std::string text;
          // Starts with the window's children, each with an empty path, so the window itself isn't
          // printed.
          for (const auto& child : window->getChildren()) PrintTree(child, "", "", 0, text);
          return text;
        },
    .isTool = true,
});

}  // namespace
