// Turns tables into text and back. It writes plain JSON, and reads plain JSON, encrypted JSON, and
// JSON that was packed and then encrypted. Text that is too large or too deeply nested to be
// handled safely counts as unreadable.
#pragma once

#include <nlohmann/json_fwd.hpp>
#include <optional>
#include <string>
#include <string_view>

namespace ravel {

class Saver {
public:
    explicit Saver(std::string passPhrase) : passPhrase_(std::move(passPhrase)) {}

    /// Returns the list or object that the text contains, in any of the three forms.
    std::optional<nlohmann::json> getData(std::string_view text) const;
    std::optional<nlohmann::json> loadTable(const std::string& path) const;

    static std::string getString(const nlohmann::json& table);

private:
    std::string passPhrase_;
};

}  // namespace ravel
