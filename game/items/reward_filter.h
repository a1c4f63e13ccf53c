// The conditions by which config rows come and go: contents of boxes, goods, heroes.
#pragma once

#include <optional>
#include <string>

#include "host/ref.h"

class ConfigRow;

// Whether a row is offered now, by its columns open_condition, open_param, disappear_condition and disappear_param.
// For the contents of boxes and the goods of shops.
bool FilterRewardBox(const Ref<ConfigRow>& row);
bool FilterRewardBox2(int openCondition, const std::string& openParam);  // the condition to open alone

// Whether what the condition in a column watches has reached its parameter; nothing without a condition. The one on the
// PvP tier counts as none: only boxes and goods know it, and only to open.
std::optional<bool> IsConditionReached(const ConfigRow& row, const char* conditionColumn, const char* paramColumn);
