// The encryption of old saves: AES-256-CBC as base64, the same as
//   openssl enc -aes-256-cbc -md sha256 -nosalt -a -k PASS_PHRASE
// It only stops casual readers: don't use it for secrets.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace ravel::crypto {

/// Only tests use this, since the game itself writes no encrypted saves.
std::string crypt(std::string_view text, std::string_view passPhrase);
/// Returns nothing if the text isn't base64 or can't be decrypted. A wrong pass phrase may also
/// give meaningless text.
std::optional<std::string> decrypt(std::string_view text, std::string_view passPhrase);

}  // namespace ravel::crypto
