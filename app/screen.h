// The screen as a person reads it.
//
//   [confirm] Yes            a button by the name that "tap" takes, with what stands on it; "(off)": switched off
//   <Alex>                   an edit box
//   {btn_consume_11_gold}    a picture
//   500 (red)                a colour that means something, such as a price that the player can't pay
//   Daily (select)           how a thing looks: a chosen tab, a light, a tick
//   ####...... 40%           a bar
//   3. ...                   a row of a list
#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "host/ui/window.h"

struct WindowPicture {
  int id = 0;
  std::string title;  // "210 mail"
  bool isBuilt = true;
  bool belongsToPlace = false;  // the city's buildings, or a window that the scene opens by itself
  int openings = 0;             // grows when it is opened anew, such as for the next reward
  std::weak_ptr<Node> window;
  std::vector<std::string> lines;
};

struct Picture {
  std::string place;                   // the scene, and what keeps the player waiting
  std::vector<WindowPicture> windows;  // the visible ones, the topmost last; before them a city's buildings
};

Picture TakePicture();
std::string Print(const Picture& picture);
std::string Print(const std::vector<const WindowPicture*>& windows);

struct RowRange {
  int from = 1, to = 100;
};
std::string PrintWindow(const Ref<WindowBase>& window, const RowRange& rows = {});

std::string GetWindowTitle(int id);  // "210 mail"
// Items' and heroes' own names, as their files have numbers.
std::string GetPictureName(const std::string& path);
// What a button means that has a picture instead of words, in a building's menu or beside the city.
std::string GetMeaning(const Node& node);
std::vector<std::pair<int, std::string>> GetScenes();  // by type
