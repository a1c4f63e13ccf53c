// Which contents of boxes and which goods are offered at present.
#pragma once

#include <string>

#include "host/ref.h"

class ConfigRow;

// Whether a row is offered now, by its columns open_condition, open_param, disappear_condition and disappear_param.
// For the contents of boxes and the goods of shops.
bool FilterRewardBox(const Ref<ConfigRow>& row);
bool FilterRewardBox2(int openCondition, const std::string& openParam);  // the condition to open alone
