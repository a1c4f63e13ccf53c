// The messages between game and server, by the records that travel in them, and what may be done to them on their way.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <random>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace host {

std::map<std::string, std::string> GetRequestMessages();  // by the name of the record, such as "ShopBuyRequest"
// That record; the message itself when none is known for it.
std::string GetRequestName(std::string_view message);
std::vector<std::string> GetUnansweredRequests();  // the records that the server has no handler for

class RecordTable;
std::vector<const RecordTable*> GetTables();  // of all described records, by their names

// Every answer and push goes through this before the game gets it, for example to change names in them. Until the next
// Reset.
extern std::function<std::string(const std::string& bytes)> changeOnTheWay;
// The message, with each text replaced by the function's result. `field` is the FieldNumber of the field's name.
std::string ChangeTexts(const std::string& bytes,
                        const std::function<std::string(std::uint32_t field, std::string_view text)>& change);

// The same with each number. Whole numbers come and go as such, all others as doubles.
using WireNumber = std::variant<std::int64_t, double>;
std::string ChangeNumbers(const std::string& bytes,
                          const std::function<WireNumber(std::uint32_t field, WireNumber number)>& change);

// A message as a bad network or another version may send it: flipped bits, cut ends, repeated or lost pieces.
std::string Damage(std::string bytes, std::mt19937& random);
// A well-formed message with one number changed to a huge or negative one, or to 0.
std::string AlterNumbers(const std::string& bytes, std::mt19937& random);

// How many bits the numbers of each field may have: 64 or 32; 0 for IDs, choices and smaller types. When records hold
// fields of one name in different types, the smallest counts.
std::map<std::uint32_t, int> GetNumberWidths();
// Whether numbers that are 0 are written, too, so that ChangeNumbers reaches them.
void WriteZeros(bool isOn);

}  // namespace host
