/*
 * Tells the codec which members of the test records are fields, in order, with a record's bases in
 * the second argument; CodedAll names CodedBase there, so its own list leaves out id and unknown.
 */
#include "tests/host/net/coded_records.h"

#include "host/net/describe_record.h"

DESCRIBE_RECORD(CodedItem, (), (itemId, count))
DESCRIBE_RECORD(CodedBase, (), (id, unknown))
DESCRIBE_RECORD(CodedAll, (CodedBase),
                (flag, ratio, text, kind, maybe, maybeText, item, held, numbers, ratios, texts, items, heldItems,
                 maybeNumbers, byId, byName, default_))
DESCRIBE_RECORD(CodedPart, (), (id, ratio, unknown))
DESCRIBE_RECORD(CodedNarrow, (), (id, flag, text))
DESCRIBE_RECORD(CodedOther, (), (flag, maybe, id, kind, text, numbers, item))
DESCRIBE_RECORD(CodedChoice, (), (which, item, count, held, id))
DESCRIBE_RECORD(CodedPreset, (), (level, remain, held))
DESCRIBE_RECORD(CodedTree, (), (depth, inner))
DESCRIBE_RECORD(CodedGift, (), (to, count))
DESCRIBE_RECORD(CodedQuery, (), (about))
