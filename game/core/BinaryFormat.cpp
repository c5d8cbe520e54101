/*
 * Turns one value into a byte stream and back. Writing joins a fixed beginning for the type, the
 * value's own bytes and an end byte. Reading builds or compares the same beginning byte for byte,
 * so it takes just the layout that ToBinary writes and refuses other streams, even valid ones of
 * the same format.
 */
#include "game/core/BinaryFormat.h"

#include <bit>
#include <cstring>

#include "engine/base/Object.h"

namespace game {

// Numbers are copied to and from the stream as they lie in memory, without swapping bytes.
static_assert(std::endian::native == std::endian::little);  // as the format is

using namespace std::string_view_literals;
// The sv suffix keeps the zero bytes inside the literal; as a plain C string it would end at the
// first one.
static constexpr auto Header = "\0\1\0\0\0\xff\xff\xff\xff\1\0\0\0\0\0\0\0"sv;  // the root is object 1; version 1.0
static constexpr auto TextRecord = "\6\1\0\0\0"sv;                              // object 1 is a text
static constexpr char End = 11;

// ---- A number is an object of its system class with one member

struct NumberClass {
  std::string_view name;
  char kind;
};
static constexpr NumberClass ClassOf(int32_t) { return {"System.Int32", 8}; }
static constexpr NumberClass ClassOf(bool) { return {"System.Boolean", 1}; }
static constexpr NumberClass ClassOf(float) { return {"System.Single", 11}; }
static constexpr NumberClass ClassOf(double) { return {"System.Double", 6}; }

template <class T> static std::string BeforeNumber() {  // all that stands before its bytes
  const NumberClass number = ClassOf(T());
  std::string bytes(Header);
  bytes += "\4\1\0\0\0"sv;
  // One byte is enough for the length, as the longest of these names has 14 characters.
  bytes += char(number.name.size());
  bytes += number.name;
  bytes += "\1\0\0\0\7m_value\0"sv;
  return bytes + number.kind;
}

template <class T> static bool TryReadNumber(std::string_view bytes, BinaryValue& value) {
  const std::string before = BeforeNumber<T>();
  if (!bytes.starts_with(before)) return false;
  bytes.remove_prefix(before.size());
  // The size must fit exactly: an int32_t leaves 4 bytes and the end byte, so 5. A shorter or
  // longer rest is refused before anything is copied.
  if (bytes.size() != sizeof(T) + 1 || bytes.back() != End) return false;
  // A bool is compared rather than copied, since a byte other than 0 or 1 is no valid bool in
  // memory.
  if constexpr (std::is_same_v<T, bool>) {
    value = bytes[0] != 0;
  } else {
    T number;
    std::memcpy(&number, bytes.data(), sizeof number);
    value = number;
  }
  return true;
}

template <class T> static std::string BytesOf(T number) {
  return BeforeNumber<T>().append(reinterpret_cast<const char*>(&number), sizeof number) + End;
}

// ---- A text begins with its length, seven bits a byte

static std::string LengthBytes(size_t length) {
  std::string bytes;
  // Lowest seven bits first, with 128 added while more follow. 300 gives 44 + 128 = 172, then 2; a
  // length of 0 gives a single zero byte.
  for (; length >= 128; length /= 128) bytes += char(length % 128 + 128);
  return bytes + char(length);
}

static bool TryReadText(std::string_view bytes, BinaryValue& value) {
  if (!bytes.starts_with(Header) || !bytes.substr(Header.size()).starts_with(TextRecord)) return false;
  bytes.remove_prefix(Header.size() + TextRecord.size());
  size_t length = 0;
  bool isLastDigit = false;
  // Undoes LengthBytes: 172 and 2 give 44 | 2 << 7 = 300. At most five bytes are taken, with
  // shifts 0 to 28; a sixth, or a missing one, refuses the text.
  for (int shift = 0; !isLastDigit; shift += 7) {
    if (bytes.empty() || shift > 28) return false;
    length |= size_t(bytes[0] & 127) << shift;
    isLastDigit = !(bytes[0] & 128);
    bytes.remove_prefix(1);
  }
  if (bytes.size() != length + 1 || bytes.back() != End) return false;
  value = std::string(bytes.substr(0, length));
  return true;
}

static std::string BytesOf(const std::string& text) {
  return std::string(Header).append(TextRecord) + LengthBytes(text.size()) + text + End;
}

// ----

std::string ToBinary(const BinaryValue& value) {
  // For a string the plain overload of BytesOf wins over the template, so only numbers reach the
  // latter.
  return std::visit([](const auto& held) { return BytesOf(held); }, value);
}

BinaryValue FromBinary(std::string_view bytes) {
  BinaryValue value;
  // Each attempt checks its own type's beginning and sets value only on success, so a failed one
  // leaves nothing behind for the next.
  if (TryReadNumber<int32_t>(bytes, value) || TryReadNumber<double>(bytes, value) || TryReadNumber<float>(bytes, value) ||
      TryReadNumber<bool>(bytes, value) || TryReadText(bytes, value))
    return value;
  throw engine::Error("it holds neither a number nor a text");
}

}  // namespace game
