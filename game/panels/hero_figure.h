// A hero at full height: his moving figure, or his portrait without one, before the colours of his nation.
#pragma once

#include "host/ref.h"

class ConfigRow;
class Node;
class WindowBase;

void ShowHeroBackground(const Ref<Node>& bg, const ConfigRow& hero);
// In the place of "commander_role" below the parent. A figure may be hidden; a portrait always shows.
void ShowHeroFigure(WindowBase& window, const Ref<Node>& parent, const ConfigRow& hero, bool isFigureShown = true);
