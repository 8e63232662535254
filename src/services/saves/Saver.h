// Tables as stored text. We write plain JSON; we read that, ciphered JSON, and JSON that was packed
// and then ciphered. The text may come from anybody: what is too large or too deep to be handled
// safely counts as unreadable.
#pragma once

#include <nlohmann/json_fwd.hpp>
#include <optional>
#include <string>
#include <string_view>

namespace ravel {

class Saver {
public:
    explicit Saver(std::string passPhrase) : passPhrase_(std::move(passPhrase)) {}

    /// A list or an object, whichever form the text has.
    std::optional<nlohmann::json> getData(std::string_view text) const;
    std::optional<nlohmann::json> loadTable(const std::string& path) const;

    static std::string getString(const nlohmann::json& table);

private:
    std::string passPhrase_;
};

}  // namespace ravel
