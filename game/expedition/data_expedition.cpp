#include "game/expedition/data_expedition.h"

ExpeditionData gExpeditionData;

void ClearExpeditionData() { gExpeditionData = ExpeditionData(); }
