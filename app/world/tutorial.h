// What the host's tutorial asks of the HUD and the task screen.
#pragma once

void PointAtTaskButton();
void PointAtTaskRow(int row);  // of the chapter, from 1
void ShowHudPart(int part, bool isShown);
void EndTutorial();
