// The conditions under which config rows appear and disappear: contents of boxes, goods, heroes.
#pragma once

#include <optional>
#include <string>

#include "host/ref.h"

class ConfigRow;

// Whether a row is offered now, by its columns open_condition, open_param, disappear_condition and disappear_param.
// For the contents of boxes and the goods of shops.
bool FilterRewardBox(const Ref<ConfigRow>& row);
bool FilterRewardBox2(int openCondition, const std::string& openParam);  // the condition to open alone

// Whether the value watched by the condition in a column has reached its parameter; empty without a condition. The
// condition on the PvP tier is ignored: it only applies to boxes and goods, and only for opening.
std::optional<bool> IsConditionReached(const ConfigRow& row, const char* conditionColumn, const char* paramColumn);
