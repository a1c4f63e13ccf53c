#include "game/corps_card/data_corps_card.h"

CorpsCardData gCorpsCard;

void ClearCorpsCardData() { gCorpsCard = CorpsCardData(); }
