// Checks of translations and animation files, for the developers' menu.
#pragma once

#include "host/ref.h"

class Node;

// Runs the description of every skill in the current language. A warning names the first one that gives no text.
void TestHeroSkillDesc();
void TestEliteArmySkillDesc();

// Fills a node with every building and army of every nation. Warnings name the missing files.
void BuildingAnimTest(const Ref<Node>& parent);
