#include "app/screen.h"

#include <vector>

#include "game/common/localization.h"
#include "game/player/config_models.h"
#include "game/player/data_player.h"
#include "game/player/func_unlock.h"
#include "game/player/resources.h"
#include "game/startup/window_factory.h"
#include "host/config_table.h"
#include "host/data/building.h"
#include "host/data/player.h"
#include "host/net/network.h"
#include "host/platform.h"
#include "host/scene.h"
#include "host/ui/scroll_slider.h"
#include "host/ui/text.h"
#include "host/ui/widgets.h"

namespace {

constexpr int kMostRows = 100;

using Lines = std::vector<std::string>;

void Indent(Lines& lines, const Lines& inner, const std::string& first) {
  for (std::size_t i = 0; i < inner.size(); ++i) {
    lines.push_back((i == 0 ? first : std::string(first.size(), ' ')) + inner[i]);
  }
}

std::string Join(const Lines& parts, const std::string& between) {
  std::string text;
  for (const std::string& part : parts) text += (text.empty() ? "" : between) + part;
  return text;
}

void Print(const Ref<Node>& node, Lines& lines);

void PrintChildren(const Ref<Node>& node, Lines& lines) {
  const auto children = node->getChildren();
  for (const auto& child : children) Print(child, lines);
}

void PrintList(const Ref<GUIScrollSlider>& list, Lines& lines) {
  const int count = list->GetRowCount();
  if (count == 0) lines.push_back("(an empty list)");
  for (int row = 0; row < count && row < kMostRows; ++row) {
    Lines inner;
    if (const auto item = list->ShowRow(row)) Print(item, inner);
    Indent(lines, {Join(inner, "  ")}, std::to_string(row + 1) + ". ");
  }
  if (count > kMostRows) lines.push_back("... and " + std::to_string(count - kMostRows) + " more rows");
  if (count > 0) list->jumpToRow(0);
}

std::string ButtonName(const Node& button) {
  return button.buttonType() + (button.buttonID().empty() ? "" : " " + button.buttonID());
}

// What shows no text may tell by its look: a page that is a picture, a light, a tick.
void PrintLook(const Node& node, Lines& lines) {
  if (lines.empty() && node.hasSkin(node.getSkin())) lines.push_back("(" + node.getSkin() + ")");
}

void Print(const Ref<Node>& node, Lines& lines) {
  if (!node->isVisible()) return;
  if (const auto list = RefCast<GUIScrollSlider>(node)) return PrintList(list, lines);
  if (const auto box = RefCast<EditBox>(node)) {
    lines.push_back("<" + (box->getText().empty() ? box->getPlaceHolder() : box->getText()) + ">");
    return;
  }
  if (node->IsButton()) {
    Lines inner;
    if (!node->getString().empty()) inner.push_back(host::PlainText(node->getString()));
    PrintChildren(node, inner);
    PrintLook(*node, inner);
    lines.push_back("[" + ButtonName(*node) + "]" + (node->isEnabled() ? "" : " (off)") +
                    (inner.empty() ? "" : " " + Join(inner, " ")));
    return;
  }
  Lines inner;
  if (!node->getString().empty()) {
    const std::string text = host::PlainText(node->getString());
    for (std::size_t start = 0; start <= text.size();) {
      const std::size_t end = std::min(text.find('\n', start), text.size());
      inner.push_back(text.substr(start, end - start));
      start = end + 1;
    }
  }
  PrintChildren(node, inner);
  PrintLook(*node, inner);
  Indent(lines, inner, "");
}

}  // namespace

std::string PrintWindow(const Ref<WindowBase>& window) {
  const int id = window->GetWindowId();
  const char* name = GetWindowName(id);
  Lines lines{"--- " + std::to_string(id) + (name ? std::string(" ") + name : id == 2 ? " login" : "") + " ---"};
  Lines inner;
  PrintChildren(window, inner);
  Indent(lines, inner, "");
  return Join(lines, "\n") + "\n";
}

std::string PrintScreen() {
  std::string text;
  const auto scene = SceneManager.GetCurScene();
  text += scene ? "scene " + std::to_string(scene->GetSceneType()) : "login scene";
  if (!SceneManager.GetLoadingLabel().empty()) text += ", loading: " + SceneManager.GetLoadingLabel();
  if (host::IsBusy()) text += ", busy";
  text += "\n";
  const auto windows = WindowManager.GetCurrentWindowManager().FromTop();
  std::string unbuilt;
  for (auto window = windows.rbegin(); window != windows.rend(); ++window) {
    const Ref<WindowBase>& shown = *window;
    if (shown->root && shown->root->getFile() == "placeholder.ani") {
      unbuilt += (unbuilt.empty() ? "" : ", ") + shown->root->At("title")->getString();
    } else {
      text += PrintWindow(shown);
    }
  }
  return text + (unbuilt.empty() ? "" : "(windows without content: " + unbuilt + ")\n");
}

std::string PrintPlayer() {
  const PlayerInfoRecord& info = gPlayerData.playerInfo;
  std::string text = info.name + ", level " + ToText(DataPlayer.GetPlayerLevel()) + ", nation " +
                     GetNationName(DataPlayer.GetNationType()) + ", power " + ToText(gPlayerData.power.value_or(0)) +
                     ", headquarters level " + ToText(DataBuilding.GetPlayerHQLevel()) + "\n";
  for (const int code : {1, 2, 3, 4, 11}) {
    const int own = code == 11 ? 5 : code;  // diamonds among the player's own resources
    text += Local::GetResourceTypeName(code) + " " + GlobleFunc.FormatThousand(GetPlayerResource(own));
    if (code != 11) text += " of " + GlobleFunc.FormatThousand(GetPlayerMaxResource(own));
    text += code == 11 ? "\n" : ", ";
  }
  text += "Items:\n";
  for (const auto& item : gPlayerData.items) {
    text += "  " + ToText(item->itemId) + " " + Local::GetItemName(item->itemId) + " x" + ToText(item->count) + "\n";
  }
  std::string open, closed;
  for (const auto& row : TD.getTable("ct_function_unlock").m_rows) {
    const std::int64_t id = row->intValue("ID");
    std::string& list = IsFuncOpen(id) ? open : closed;
    list += (list.empty() ? "" : ", ") + tr(row->strValue("func_name"));
  }
  return text + "Open: " + open + "\nStill closed: " + closed + "\n";
}
