// The service that receives the DataSender's reports. This base class only keeps the last ones in
// memory; the Platform may provide a class that sends them.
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
        std::vector<std::string_view> segments;  ///< the possible values of dimension 1
    };

    struct Report {
        enum class Kind { Design, Progression, Resource, Error, Dimension };

        Kind kind;
        /// Words joined by colons, such as "Start:level1" or "Sink:gems:type_hero:level_up". For an
        /// error it is the severity, for a dimension its number.
        std::string id;
        std::optional<double> value{};
        std::string text{};  ///< an error's message, or a dimension's value

        bool operator==(const Report&) const = default;
    };

    virtual ~Analytics() = default;

    /// True if `configure` has to wait for the internet. Reports can arrive before `configure` is
    /// called.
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
