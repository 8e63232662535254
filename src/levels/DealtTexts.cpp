/*
 * Moves a counter through the list and reshuffles the texts for each round, unless they are in
 * order.
 */
#include "levels/DealtTexts.h"

#include "battle/GameEngine.h"

namespace ravel::levels {

std::string DealtTexts::next() {
    if (texts_.empty()) return {};
    if (isAllHeard()) dealtCount_ = 0;
    // A count of 0 means a new round, the first one included.
    if (dealtCount_ == 0 && !isInOrder_) battle_.visualRandom.shuffle(texts_);
    return texts_[dealtCount_++];
}

std::vector<std::string> numbered(const std::string& stem, int count) {
    std::vector<std::string> keys;
    for (int i = 1; i <= count; ++i) keys.push_back(stem + std::to_string(i));
    return keys;
}

}  // namespace ravel::levels
