// The numbers that a server's settings may change: only those that their owner has offered, and
// only within the range that it gave.
#pragma once

#include <functional>
#include <map>
#include <nlohmann/json_fwd.hpp>
#include <string>

namespace ravel {

class Log;

class Tunables {
public:
    explicit Tunables(Log& log) : log_(log) {}

    /// `path` names the owner and the way down from it: "Shop>prices>3". `number` must outlive
    /// this.
    template <class Number>
    void offer(std::string path, Number& number, Number least, Number most) {
        offered_[std::move(path)] = {static_cast<double>(least), static_cast<double>(most),
                                     std::is_integral_v<Number>,
                                     [&number](double to) { number = static_cast<Number>(to); }};
    }

    /// Takes over what it may of the settings for `path`, and logs what it does and what it leaves.
    void addIt(const nlohmann::json& settings, const std::string& path);

private:
    struct Tunable {
        double least = 0, most = 0;
        bool isWhole = false;
        std::function<void(double)> set;

        bool accepts(const nlohmann::json& value) const;
    };

    Log& log_;
    std::map<std::string, Tunable> offered_;
};

}  // namespace ravel
