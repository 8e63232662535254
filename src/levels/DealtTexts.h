// Deals out texts like a shuffled deck of cards: none is repeated before all have been used.
#pragma once

#include <string>
#include <vector>

namespace ravel {
class GameEngine;
}

namespace ravel::levels {

class DealtTexts {
public:
    DealtTexts(GameEngine& battle, std::vector<std::string> texts, bool isInOrder = false)
        : battle_(battle), texts_(std::move(texts)), isInOrder_(isInOrder) {}

    bool isAllHeard() const { return dealtCount_ > 0 && dealtCount_ == texts_.size(); }
    /// Returns the next text, or an empty one if the list is empty.
    std::string next();

private:
    GameEngine& battle_;
    std::vector<std::string> texts_;
    bool isInOrder_;
    std::size_t dealtCount_ = 0;
};

/// Returns the keys from `stem` + "1" to `stem` + `count`, such as "bite_1", "bite_2".
std::vector<std::string> numbered(const std::string& stem, int count);

}  // namespace ravel::levels
