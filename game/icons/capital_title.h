// The capital's titles as windows show them: a slot with the title's flag and name, and who holds it.
#pragma once

#include <string>

#include "host/ref.h"

class Node;
struct TitleHolderRecord;

std::string GetCapitalTitleName(int jobIndex);

// An empty holder stands for a vacant title. The look, 1 to 3, decides how large the slot is.
void UpdateCapitalJobVIew(const Ref<Node>& ani, int jobIndex, const Ref<TitleHolderRecord>& jobData, int skinNum);
