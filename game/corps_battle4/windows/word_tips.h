// Short texts beside a part of the scrum war's windows.
#pragma once

#include <string>

#include "host/ref.h"
#include "host/ui/geometry.h"

class Node;

struct WordTipParam {
  Ref<Node> parent;  // without it nothing opens
  std::string str;
  Point offsetPos;  // in the parent
};

void ShowWordTips(const WordTipParam& param);   // on a board that is as high as the text
void ShowBuildTips(const WordTipParam& param);  // in the layout of the buildings' tips
