// How the legion war's windows show its points and its two sides.
#pragma once

#include <string>

#include "game/corps_battle/data_corps_battle.h"

class Node;

std::string GetWarPointName(int pointId);
std::string GetWarPlaceName(int pointId);      // each side's headquarters has one name on both ends of the map
std::string GetWarPlacePosition(int pointId);  // its coordinates in words
// Green where the player is garrisoned, blue for other points of his side, red for the enemy's, yellow for free ones.
std::string GetWarPointColor(int pointId);

// The score that the side has now: it grows between the server's updates, up to that of a full bar.
double GetWarScore(const CorpsBattleSideRecord& side);
double GetWarScoreShare(double score);  // of a full bar
// The enemy is only named by the number of his server.
void ShowWarSide(const Ref<Node>& badge, const Ref<Node>& name, const CorpsBattleSideRecord& side, bool isOwn);
