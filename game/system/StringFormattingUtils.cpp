/*
 * Changes the case and spacing of texts, derives short repeatable ids from them and strips
 * characters from file names. Case changes work on whole UTF-8 letters, which LengthOfFirst
 * measures, and leave the conversion itself to the engine's ToUpper, ToLower and ToTitle. An id
 * passes through a chain: Digest pads the text and runs Mix over its blocks, ToBase64 makes the
 * bytes printable, and Without drops unwanted characters. Nothing is kept between calls.
 */
#include "game/system/StringFormattingUtils.h"

#include <unicode/utf8.h>

#include <array>
#include <bit>
#include <cstdint>

#include "engine/base/Format.h"

namespace game {
using namespace engine;

static bool IsLower(char letter) { return letter >= 'a' && letter <= 'z'; }
static bool IsUpper(char letter) { return letter >= 'A' && letter <= 'Z'; }
static bool IsBlank(char letter) { return letter == ' ' || (letter >= '\t' && letter <= '\r'); }
static size_t LengthOfFirst(std::string_view text) {  // a letter may take several bytes
  // Counts at least one byte of a text that isn't empty, even a stray trailing one, so a loop that
  // removes this length is bound to end.
  size_t length = text.empty() ? 0 : 1;
  while (length < text.size() && U8_IS_TRAIL(text[length])) ++length;
  return length;
}

std::string StringFormattingUtils::SplitWords(std::string_view text, CapitalStyle capitalStyle) {
  std::string words;
  for (size_t i = 0; i < text.size(); ++i) {
    // A blank goes only between a small and a capital ASCII letter: "myHTTPServer" becomes "my
    // HTTPServer", as capitals in a row stay together.
    if (i && IsLower(text[i - 1]) && IsUpper(text[i])) words += ' ';
    words += text[i];
  }
  return Capitalize(words, capitalStyle);
}

// Expects text already in lower case, since it only ever raises letters.
static std::string AsSentences(std::string_view lower) {
  std::string text;
  bool isBeginning = true, hasEnded = false;
  while (!lower.empty()) {
    const std::string_view letter = lower.substr(0, LengthOfFirst(lower));
    lower.remove_prefix(letter.size());
    const bool isBlank = IsBlank(letter[0]);
    text += isBeginning && !isBlank ? ToUpper(letter) : std::string(letter);
    // A sentence begins only after an end mark and a blank, so "v1.a" keeps its small letter. In
    // "hi. you" the point sets hasEnded, the blank sets isBeginning, and the y is raised.
    isBeginning = hasEnded && isBlank;
    // Further blanks keep hasEnded set, so two spaces after a point work like one. This line must
    // follow the one above, which needs the value from before this letter.
    hasEnded = letter == "." || letter == "!" || letter == "?" || (hasEnded && isBlank);
  }
  return text;
}

std::string StringFormattingUtils::Capitalize(std::string_view text, CapitalStyle capitalStyle) {
  switch (capitalStyle) {
    case CapitalStyle::LowerCase:
      return ToLower(text);
    case CapitalStyle::UpperCase:
      return ToUpper(text);
    case CapitalStyle::TitleCase:
      return ToTitle(text);
    case CapitalStyle::SentenceCase:
      return AsSentences(ToLower(text));
    case CapitalStyle::Default:
      break;
  }
  return std::string(text);
}

// Only the first letter changes: "playerView" gives "PlayerView". Empty text stays empty, because
// both parts are then empty.
std::string StringFormattingUtils::FirstLetterToUpper(std::string_view text) {
  const size_t first = LengthOfFirst(text);
  return ToUpper(text.substr(0, first)).append(text.substr(first));
}

std::string StringFormattingUtils::FirstLetterToLower(std::string_view text) {
  const size_t first = LengthOfFirst(text);
  return ToLower(text.substr(0, first)).append(text.substr(first));
}

// ---- SHA-256: no other place of the game needs a digest, so no library comes for it

static constexpr std::array<uint32_t, 64> RoundKeys = {
    0x428a2f98, 0x71374491, 0xb5c0fbcf, 0xe9b5dba5, 0x3956c25b, 0x59f111f1, 0x923f82a4, 0xab1c5ed5, 0xd807aa98, 0x12835b01, 0x243185be,
    0x550c7dc3, 0x72be5d74, 0x80deb1fe, 0x9bdc06a7, 0xc19bf174, 0xe49b69c1, 0xefbe4786, 0x0fc19dc6, 0x240ca1cc, 0x2de92c6f, 0x4a7484aa,
    0x5cb0a9dc, 0x76f988da, 0x983e5152, 0xa831c66d, 0xb00327c8, 0xbf597fc7, 0xc6e00bf3, 0xd5a79147, 0x06ca6351, 0x14292967, 0x27b70a85,
    0x2e1b2138, 0x4d2c6dfc, 0x53380d13, 0x650a7354, 0x766a0abb, 0x81c2c92e, 0x92722c85, 0xa2bfe8a1, 0xa81a664b, 0xc24b8b70, 0xc76c51a3,
    0xd192e819, 0xd6990624, 0xf40e3585, 0x106aa070, 0x19a4c116, 0x1e376c08, 0x2748774c, 0x34b0bcb5, 0x391c0cb3, 0x4ed8aa4a, 0x5b9cca4f,
    0x682e6ff3, 0x748f82ee, 0x78a5636f, 0x84c87814, 0x8cc70208, 0x90befffa, 0xa4506ceb, 0xbef9a3f7, 0xc67178f2};

// Works one block of 64 bytes into the state. The first 16 words are read with the highest byte
// first, whatever the machine's own byte order, and the other 48 are computed from them.
static void Mix(std::array<uint32_t, 8>& state, const uint8_t* block) {
  std::array<uint32_t, 64> w;
  for (int i = 0; i < 16; ++i)
    w[i] = uint32_t(block[i * 4]) << 24 | uint32_t(block[i * 4 + 1]) << 16 | uint32_t(block[i * 4 + 2]) << 8 | block[i * 4 + 3];
  for (int i = 16; i < 64; ++i)
    w[i] = w[i - 16] + w[i - 7] + (std::rotr(w[i - 15], 7) ^ std::rotr(w[i - 15], 18) ^ w[i - 15] >> 3) +
           (std::rotr(w[i - 2], 17) ^ std::rotr(w[i - 2], 19) ^ w[i - 2] >> 10);
  // These are copies: the state must keep its old values, which are added to the mixed ones at the
  // end.
  auto [a, b, c, d, e, f, g, h] = state;
  for (int i = 0; i < 64; ++i) {
    const uint32_t first = h + (std::rotr(e, 6) ^ std::rotr(e, 11) ^ std::rotr(e, 25)) + ((e & f) ^ (~e & g)) + RoundKeys[i] + w[i];
    const uint32_t second = (std::rotr(a, 2) ^ std::rotr(a, 13) ^ std::rotr(a, 22)) + ((a & b) ^ (a & c) ^ (b & c));
    // The order counts: each variable takes its neighbour's value before that neighbour is
    // overwritten, and a comes last.
    h = g, g = f, f = e, e = d + first, d = c, c = b, b = a, a = first + second;
  }
  const std::array<uint32_t, 8> mixed = {a, b, c, d, e, f, g, h};
  for (int i = 0; i < 8; ++i) state[i] += mixed[i];
}

static std::string Digest(std::string text) {
  // Taken before the padding, because the length at the end must be that of the text alone. "abc"
  // has 24 bits: one marker byte and 52 zeros bring it to 56 bytes, and the 8 length bytes fill
  // one block. A text of 56 bytes needs two blocks.
  const uint64_t bits = text.size() * 8;
  text += char(0x80);
  while (text.size() % 64 != 56) text += '\0';
  for (int shift = 56; shift >= 0; shift -= 8) text += char(bits >> shift);
  std::array<uint32_t, 8> state = {0x6a09e667, 0xbb67ae85, 0x3c6ef372, 0xa54ff53a, 0x510e527f, 0x9b05688c, 0x1f83d9ab, 0x5be0cd19};
  for (size_t i = 0; i < text.size(); i += 64) Mix(state, reinterpret_cast<const uint8_t*>(text.data() + i));
  std::string digest;
  for (const uint32_t word : state)
    for (int shift = 24; shift >= 0; shift -= 8) digest += char(word >> shift);
  // 32 raw bytes, not text: zeros may be among them.
  return digest;
}

static std::string ToBase64(std::string_view bytes) {
  static constexpr char Letters[] = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
  std::string text;
  for (size_t i = 0; i < bytes.size(); i += 3) {
    uint32_t three = 0;
    // The cast to uint8_t keeps a byte above 127 from spreading its sign over the other two.
    // Missing bytes at the end count as zero.
    for (size_t k = 0; k < 3; ++k) three = three << 8 | (i + k < bytes.size() ? uint8_t(bytes[i + k]) : 0);
    // One byte left over gives two letters and "==", two give three letters and "=". A digest of
    // 32 bytes thus becomes 44 characters, the last of them "=".
    for (size_t k = 0; k < 4; ++k) text += i + k <= bytes.size() ? Letters[three >> (18 - 6 * k) & 63] : '=';
  }
  return text;
}

static std::string Without(std::string_view text, std::string_view unwanted) {
  std::string rest;
  for (const char letter : text)
    if (unwanted.find(letter) == std::string_view::npos) rest += letter;
  return rest;
}

std::string StringFormattingUtils::GenerateShortGuid(std::string_view baseString, int length, bool removeSpecialCharacters) {
  std::string id = ToBase64(Digest(std::string(baseString)));
  // Removing comes before cutting, so that removed characters don't shorten the requested length.
  // An id can still be shorter than asked for, as at most 44 characters exist.
  if (removeSpecialCharacters) id = Without(id, "+-/=\\");
  return length > 0 ? id.substr(0, size_t(length)) : id;
}

// The length of 2 is given explicitly because a plain literal would end at its zero byte, and only
// the slash would be removed.
std::string StringFormattingUtils::CleanFileName(std::string_view fileName) { return Without(fileName, std::string_view("/\0", 2)); }

}  // namespace game
