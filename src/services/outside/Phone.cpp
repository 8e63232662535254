#include "services/outside/Phone.h"

namespace ravel {
namespace {

/// Replaces every byte by %XX, except for letters, digits, "-._~" and the characters in `kept`.
std::string escaped(std::string_view text, std::string_view kept = {}) {
    constexpr std::string_view DIGITS = "0123456789ABCDEF";
    std::string result;
    for (const char letter : text) {
        const auto byte = static_cast<unsigned char>(letter);
        const bool isPlain = (byte < 128 && std::isalnum(byte)) ||
                             std::string_view("-._~").find(letter) != std::string_view::npos ||
                             kept.find(letter) != std::string_view::npos;
        result +=
            isPlain ? std::string{letter} : std::string{'%', DIGITS[byte / 16], DIGITS[byte % 16]};
    }
    return result;
}

}  // namespace

// Opens nothing but web pages: some addresses come from a server, and the system would also open a
// file or start a program.
bool Phone::openURL(std::string_view url) {
    if (!url.starts_with("https://") && !url.starts_with("http://")) return false;
    return openPage(escaped(url, ":/?#[]@!&()*+,;=%"));
}

std::string mailtoOf(const Mail& mail) {
    std::string bodyWithCrLf;
    for (const char letter : mail.body) {
        if (letter == '\r') continue;
        if (letter == '\n') bodyWithCrLf += '\r';
        bodyWithCrLf += letter;
    }
    return "mailto:" + escaped(mail.to, "@+") + "?subject=" + escaped(mail.subject) +
           "&body=" + escaped(bodyWithCrLf);
}

}  // namespace ravel
