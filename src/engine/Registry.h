// Factory functions by name. Lower folders use them to create objects that only upper folders
// define, and data files use them to refer to code. Upper folders register their functions in
// `registerAll`.
#pragma once

#include <functional>
#include <map>
#include <stdexcept>
#include <string>
#include <string_view>

namespace ravel {

template <class Signature>
class Registry {
public:
    using Maker = std::function<Signature>;

    void add(const std::string& name, Maker maker) {
        if (!makers_.emplace(name, std::move(maker)).second) {
            throw std::logic_error(name + " is registered twice");
        }
    }

    const Maker* find(std::string_view name) const {
        const auto found = makers_.find(name);
        return found == makers_.end() ? nullptr : &found->second;
    }

private:
    std::map<std::string, Maker, std::less<>> makers_;
};

}  // namespace ravel
