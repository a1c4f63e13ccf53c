// Checksums, packing and Base64 for files and messages.
#pragma once

#include <cstddef>
#include <stdexcept>
#include <string>
#include <string_view>

namespace host {

// Data from outside are damaged, or aren't what they should be. That is no fault of the program.
struct UnreadableError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

std::string Md5(std::string_view bytes);  // 32 hexadecimal digits in lower case

std::string EncodeBase64(std::string_view bytes);
std::string DecodeBase64(std::string_view text);  // throws when it isn't Base64; line breaks are skipped

std::string Deflate(std::string_view bytes);
// Unpacks what Deflate or gzip has packed. Throws when it is damaged, or larger than the limit: packed bytes from
// outside can grow a thousandfold.
std::string Inflate(std::string_view bytes, std::size_t limit = std::size_t{64} << 20);

}  // namespace host
