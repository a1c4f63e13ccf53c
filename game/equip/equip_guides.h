// The tutorials of hero equipment: the adviser says a few words, and the guide's ring shows what to tap next.
//
// Each guide is shown once; the server keeps that. Its first step starts it; the windows along the way call the later
// ones, for as long as the guide is running.
#pragma once

void ShowBuildEquipBuildingGuide();  // Hero_Equip_Unlock: build the equipment building

// First_Open_Hero_Equip_Make: the three tabs of the workshop.
void ShowHeroEquipMakeGuide();
void ShowHeroEquipRemakeGuide();
void ShowHeroEquipDecomposeGuide();

// First_Make_Hero_Equip: from the first piece made, through the city, to the queue in which it grows.
void ShowHeroEquipUpgradeGuide1();
void ShowHeroEquipUpgradeGuide2();
void ShowHeroEquipUpgradeGuide3();
void ShowHeroEquipUpgradeGuide4(int queueIdx = 1);
void ShowHeroEquipUpgradeGuide5();

void ShowHeroEquipForgeGuide();  // First_Open_Hero_Equip_Forge
