// Where the DataSender's reports end. This class itself keeps the last of them in memory and sends
// nothing anywhere; a provider of the Platform may take its place.
#pragma once

#include <deque>
#include <optional>
#include <string>
#include <vector>

namespace ravel {

class Analytics {
public:
    static constexpr std::size_t KEPT = 256;

    struct Setup {
        int build;
        std::vector<std::string_view> currencies;
        std::vector<std::string_view> itemTypes;
        std::vector<std::string_view> segments;  ///< what the first dimension may be
    };

    struct Report {
        enum class Kind { Design, Progression, Resource, Error, Dimension };

        Kind kind;
        /// Words joined by colons: "Start:level1", "Sink:gems:type_hero:level_up"; the severity of
        /// an error; the number of a dimension.
        std::string id;
        std::optional<double> value{};
        std::string text{};  ///< the message of an error, the value of a dimension

        bool operator==(const Report&) const = default;
    };

    virtual ~Analytics() = default;

    /// Whether `configure` has to wait for the internet. Reports come in before that, too.
    virtual bool needsNetwork() const { return false; }
    virtual void configure(const Setup&) {}
    virtual void take(Report report) {
        if (recent_.size() == KEPT) recent_.pop_front();
        recent_.push_back(std::move(report));
    }

    /// Oldest first.
    const std::deque<Report>& recent() const { return recent_; }

private:
    std::deque<Report> recent_;
};

}  // namespace ravel
