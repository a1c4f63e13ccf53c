// The messages between game and server, by the records that travel in them.
#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace host {

std::map<std::string, std::string> GetRequestMessages();  // by the name of the record, such as "ShopBuyRequest"
// That record; the message itself when none is known for it.
std::string GetRequestName(std::string_view message);
std::vector<std::string> GetUnansweredRequests();  // the records that the server has no handler for

class RecordTable;
std::vector<const RecordTable*> GetTables();  // of all described records, by their names

}  // namespace host
