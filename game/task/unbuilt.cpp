/*
 * Weak definitions of three task functions, which report their call through NotBuilt; the linker
 * prefers a strong definition.
 */
#include "game/common/unbuilt.h"

#include "game/task/data_task.h"

[[gnu::weak]] void TaskPushHandler(int, int, std::string_view) { NotBuilt("TaskPushHandler"); }
[[gnu::weak]] void requestTaskData(std::function<void()> callback) { NotBuilt("requestTaskData", callback); }
[[gnu::weak]] void TaskGoToSpecial(const TaskJumpRecord&) { NotBuilt("TaskGoToSpecial"); }
