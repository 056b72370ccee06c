#pragma once
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// Bytes as text: the standard alphabet, padded, without line breaks.
namespace Base64 {

std::string Encode(std::span<const uint8_t> bytes);
std::vector<uint8_t> Decode(std::string_view text); // raises an error when the text is not valid Base64

}
