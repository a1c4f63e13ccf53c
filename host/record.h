// Describes records to the codec. For .cpp files only: it is heavy, and headers stay light.
//
//   DESCRIBE_RECORD(OptMailRequest, (), (mailType, optType, mailId))
//
// at global scope, behind the record's definition; the brackets hold its bases and its own members. A member that
// would be a keyword of C++ carries a trailing underscore, which the wire name drops. Members that can't travel
// (functions, nodes) are left out of the list.
#pragma once

#include <boost/describe.hpp>

#include "host/codec.h"

// TO BE BUILT: MakeRecordTable and DESCRIBE_RECORD.
