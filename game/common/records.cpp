// The descriptions of this feature's records for the codec. A new field or record must be named here, too.
#include "game/common/log_entry.h"
#include "game/common/map_marks_description.h"
#include "game/common/server_timing.h"
#include "game/common/windows/window_201_confirm_dialog.h"
#include "game/common/windows/window_202_floating_window.h"
#include "game/common/windows/window_207_confirm_today_not_prompt.h"
#include "game/common/windows/window_208_custom_rule.h"
#include "game/common/windows/window_218_input_code.h"
#include "game/common/windows/window_222_custom_input.h"
#include "host/net/describe_record.h"
#include "host/ui/geometry.h"

// Lists for each record its type, its bases, of which these have none, and its fields by their
// names in the struct, so renaming a field means changing it here as well. MapMarkRecord differs:
// its fields are listed in map_marks_description.h, which other .cpp files include for records
// that inherit the mark, and here it needs just CODE_RECORD.
DESCRIBE_RECORD(Point, (), (x, y))
DESCRIBE_RECORD(ServerTiming, (), (startTime, duration))
DESCRIBE_RECORD(ConfirmDialogParam, (), (title, content, buttons, buttonSkins))
DESCRIBE_RECORD(FloatingWindowParam, (), (isTouchEndClose, tipType))
DESCRIBE_RECORD(DailyConfirmParam, (), (title, content, okStr))
DESCRIBE_RECORD(RuleTextParam, (), (title, content))
DESCRIBE_RECORD(CodeInputParam, (), (title, content, placeHolder, btnName))
DESCRIBE_RECORD(TextInputParam, (), (skin, title, maxLength, defaultText, confirmText, cancelText))
DESCRIBE_RECORD(LogEntryRecord, (), (time, logKey, logArgs))
CODE_RECORD(MapMarkRecord)
