// The cipher of old saves: AES-256-CBC as base64, the same as
//   openssl enc -aes-256-cbc -md sha256 -nosalt -a -k PASS_PHRASE
// It keeps a casual reader out and no more: don't use it for secrets.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace ravel::crypto {

/// The game writes no ciphered saves; tests make theirs with this.
std::string crypt(std::string_view text, std::string_view passPhrase);
/// Nothing if it is no base64 or doesn't decipher. A wrong pass phrase may also give nonsense.
std::optional<std::string> decrypt(std::string_view text, std::string_view passPhrase);

}  // namespace ravel::crypto
