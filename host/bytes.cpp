/*
 * Turns byte strings into a digest, Base64 text or packed zlib data, and reads the last two back.
 * Each function works on its argument alone and returns a new string. Damaged input raises
 * UnreadableError, while a failure to pack, or to set up unpacking, raises a plain runtime_error.
 */
#include "host/bytes.h"

#include <fmt/format.h>
#include <zlib.h>

#include <array>
#include <boost/uuid/detail/md5.hpp>
#include <cstdint>
#include <stdexcept>

namespace host {

namespace {

constexpr std::string_view kBase64 = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

}  // namespace

std::string Md5(std::string_view bytes) {
  boost::uuids::detail::md5 md5;
  md5.process_bytes(bytes.data(), bytes.size());
  boost::uuids::detail::md5::digest_type digest;
  md5.get_digest(digest);
  std::string text;
  // Two digits per byte of a part, leading zeros included: a 4-byte word gives 8 digits, a single
  // byte 2, so the total is 32 either way.
  for (const auto part : digest) text += fmt::format("{:0{}x}", part, 2 * sizeof part);  // from Boost 1.86 on, bytes
  return text;
}

std::string EncodeBase64(std::string_view bytes) {
  std::string text;
  for (std::size_t i = 0; i < bytes.size(); i += 3) {
    const std::string_view three = bytes.substr(i, 3);
    std::uint32_t bits = 0;
    for (std::size_t k = 0; k < 3; ++k)
      bits = bits << 8 | (k < three.size() ? static_cast<unsigned char>(three[k]) : 0);
    // A group of n bytes gives n + 1 digits, and "=" fills the rest: "M" alone is 0x4D0000, so
    // digits 19 and 16, which makes "TQ==".
    for (std::size_t k = 0; k < 4; ++k) text += k <= three.size() ? kBase64[bits >> (18 - 6 * k) & 63] : '=';
  }
  return text;
}

std::string DecodeBase64(std::string_view text) {
  std::string bytes;
  std::uint32_t bits = 0;
  int held = 0;
  std::size_t digits = 0, padding = 0;
  for (const char c : text) {
    if (c == '\n' || c == '\r') continue;
    if (c == '=') {
      ++padding;
      continue;
    }
    const std::size_t value = kBase64.find(c);
    if (value == kBase64.npos || padding > 0) throw UnreadableError("this isn't Base64");
    // Bytes already written are shifted out at the top; at most 12 bits are still unread here.
    bits = bits << 6 | static_cast<std::uint32_t>(value);
    held += 6;
    ++digits;
    if (held >= 8) {
      held -= 8;
      bytes += static_cast<char>(bits >> held & 0xff);
    }
  }
  // A single digit left over has only 6 bits, too few for a byte. Padding may be missing: "TQ"
  // reads like "TQ==".
  if (digits % 4 == 1 || padding > 2) throw UnreadableError("this Base64 is cut short");
  return bytes;
}

std::string Deflate(std::string_view bytes) {
  uLongf size = compressBound(bytes.size());
  std::string packed(size, '\0');
  if (compress(reinterpret_cast<Bytef*>(packed.data()), &size, reinterpret_cast<const Bytef*>(bytes.data()),
               bytes.size()) != Z_OK) {
    throw std::runtime_error("can't pack the bytes");
  }
  packed.resize(size);
  return packed;
}

std::string Inflate(std::string_view bytes, std::size_t limit) {
  z_stream stream{};
  constexpr int kZlibOrGzip = 15 + 32;
  if (inflateInit2(&stream, kZlibOrGzip) != Z_OK) throw std::runtime_error("can't unpack anything");
  stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
  stream.avail_in = static_cast<uInt>(bytes.size());
  std::string text;
  std::array<char, 16'384> part;
  int state = Z_OK;
  // Input that ends early makes inflate report an error, which ends the loop too. Checking the
  // size each time keeps the excess within one part.
  while (state == Z_OK && text.size() <= limit) {
    stream.next_out = reinterpret_cast<Bytef*>(part.data());
    stream.avail_out = part.size();
    state = inflate(&stream, Z_NO_FLUSH);
    text.append(part.data(), part.size() - stream.avail_out);
  }
  inflateEnd(&stream);
  // Checked before the state, which is still Z_OK if the limit stopped the loop and would pass for
  // damage.
  if (text.size() > limit) throw UnreadableError("the packed bytes are too large");
  if (state != Z_STREAM_END) throw UnreadableError("the packed bytes are damaged");
  return text;
}

}  // namespace host
