/*
 * Ciphers text to base64 and turns it back. Encoding runs after ciphering and decoding before
 * deciphering, and both directions share one cipher routine, so key, initial vector and padding
 * match. Failures inside travel as an empty optional.
 */
#include "services/saves/Crypto.h"

#include <openssl/evp.h>

#include <array>
#include <memory>

namespace ravel::crypto {
namespace {

const unsigned char* bytesOf(std::string_view text) {
    return reinterpret_cast<const unsigned char*>(text.data());
}
unsigned char* writableBytesOf(std::string& text) {
    return reinterpret_cast<unsigned char*>(text.data());
}
int sizeOf(std::string_view text) { return static_cast<int>(text.size()); }

enum class Way { Decipher, Cipher };

// Key and initial vector both come from the pass phrase alone, so equal input gives equal output.
// Changing the digest, the count of 1 or the missing salt would make existing saves unreadable.
std::optional<std::string> runCipher(Way way, std::string_view input, std::string_view passPhrase) {
    const EVP_CIPHER* aes = EVP_aes_256_cbc();
    const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(
        EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    std::array<unsigned char, EVP_MAX_KEY_LENGTH> key{};
    std::array<unsigned char, EVP_MAX_IV_LENGTH> initialVector{};
    // Padding adds 1 to 16 bytes when ciphering: 5 bytes become 16, and 16 become 32.
    std::string output(input.size() + EVP_MAX_BLOCK_LENGTH, '\0');
    int bodySize = 0;
    int tailSize = 0;
    // Stops at the first step that fails. When deciphering, the last step fails if the length or
    // the padding is wrong, which is how most wrong pass phrases show.
    const bool isDone =
        context &&
        EVP_BytesToKey(aes, EVP_sha256(), nullptr, bytesOf(passPhrase), sizeOf(passPhrase), 1,
                       key.data(), initialVector.data()) &&
        EVP_CipherInit_ex(context.get(), aes, nullptr, key.data(), initialVector.data(),
                          way == Way::Cipher) &&
        EVP_CipherUpdate(context.get(), writableBytesOf(output), &bodySize, bytesOf(input),
                         sizeOf(input)) &&
        EVP_CipherFinal_ex(context.get(), writableBytesOf(output) + bodySize, &tailSize);
    if (!isDone) return std::nullopt;
    output.resize(bodySize + tailSize);
    return output;
}

std::optional<std::string> fromBase64(std::string_view text) {
    const std::unique_ptr<EVP_ENCODE_CTX, decltype(&EVP_ENCODE_CTX_free)> context(
        EVP_ENCODE_CTX_new(), EVP_ENCODE_CTX_free);
    if (!context) return std::nullopt;
    EVP_DecodeInit(context.get());
    std::string bytes(text.size(), '\0');
    int bodySize = 0;
    int tailSize = 0;
    // Only a negative result is an error: 0 means that the end of the base64 data was reached.
    if (EVP_DecodeUpdate(context.get(), writableBytesOf(bytes), &bodySize, bytesOf(text),
                         sizeOf(text)) < 0 ||
        EVP_DecodeFinal(context.get(), writableBytesOf(bytes) + bodySize, &tailSize) < 0) {
        return std::nullopt;
    }
    bytes.resize(bodySize + tailSize);
    return bytes;
}

}  // namespace

std::string crypt(std::string_view text, std::string_view passPhrase) {
    const std::string bytes = runCipher(Way::Cipher, text, passPhrase).value();
    // Base64 needs 4 characters for 3 bytes, and the encoder adds a zero byte: 16 bytes give 24
    // characters, and 25 of the 32 places are used.
    std::string base64(2 * bytes.size(), '\0');
    base64.resize(EVP_EncodeBlock(writableBytesOf(base64), bytesOf(bytes), sizeOf(bytes)));
    return base64;
}

std::optional<std::string> decrypt(std::string_view text, std::string_view passPhrase) {
    const std::optional<std::string> bytes = fromBase64(text);
    return bytes ? runCipher(Way::Decipher, *bytes, passPhrase) : std::nullopt;
}

}  // namespace ravel::crypto
