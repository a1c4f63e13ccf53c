// What the host's tutorial asks of the HUD and the task screen.
#pragma once

#include <string_view>

bool HasChosenNation();  // as every player who isn't new
void PointAtTaskButton();
void PointAtTaskRow(int row);                    // of the chapter, from 1
void PointAtHudButton(std::string_view button);  // "build", "map" or "recruit": no other button answers until the end
void ShowHudPart(int part, bool isShown);
void AnnounceFunction(int funcId);  // that has opened: its button in the HUD lights up
void EndTutorial();
