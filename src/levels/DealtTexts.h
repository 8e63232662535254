// A list of texts that is dealt out like cards: each comes once before any comes again.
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
    /// Empty if there are none at all.
    std::string next();

private:
    GameEngine& battle_;
    std::vector<std::string> texts_;
    bool isInOrder_;
    std::size_t dealtCount_ = 0;
};

/// "bite_1", "bite_2" ... up to that number.
std::vector<std::string> numbered(const std::string& stem, int count);

}  // namespace ravel::levels
