// What windows 512, 521 and 522 share: one troop type with its attributes and the text of its skill.
#pragma once

#include <cstdint>
#include <initializer_list>
#include <string>

#include "host/ui/window.h"

class ArmySheetWindow : public WindowBase {
 protected:
  // "fanhui" goes back to the list; "guanbi" closes the list as well. Other buttons are for the window.
  void InitSheet(const std::string& file, std::initializer_list<int> lists);
  void ShowArmy(std::int64_t modelId, int level, const char* levelText);  // picture, level and headings
  static std::string GetNote(std::int64_t modelId);                       // the key of its skill's text
  virtual void OnButton(const std::string& /*type*/) {}
  static std::string GetEliteSkillText(std::int64_t eliteId, int level);
};
