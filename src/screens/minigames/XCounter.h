// Two ways to choose a multiplier: a column in which one is chosen, and a box that goes on to the
// next at every tap.
#pragma once

#include <functional>

#include "engine/Node.h"

namespace ravel {

class Game;

class XCounter final : public Group {
public:
    static constexpr float STEP = 90;
    using OnChange = std::function<void(int value)>;

    /// `position` counts from 1.
    XCounter(Game& game, std::vector<int> values, OnChange onChange, int position = 1);

    int position() const { return position_; }
    int value() const { return values_[position_ - 1]; }
    const Ref<Group>& getCurrentItem() const { return items_[position_ - 1]; }
    /// Taps are ignored.
    void disable(bool isDisabled = true) { isDisabled_ = isDisabled; }
    /// The same, and grey.
    void lock(bool isLocked = true);

private:
    void show(int position, bool isChosen);

    Game& game_;
    std::vector<int> values_;
    OnChange onChange_;
    int position_;
    bool isDisabled_ = false;
    std::vector<Ref<Group>> items_;
};

class NumCounter final : public Group {
public:
    NumCounter(Game& game, std::vector<int> values, XCounter::OnChange onChange, int position = 1);

    int position() const { return position_; }
    int value() const { return values_[position_ - 1]; }
    void disable(bool isDisabled = true) { isDisabled_ = isDisabled; }
    void lock(bool isLocked = true);

private:
    void goOn();

    std::vector<int> values_;
    XCounter::OnChange onChange_;
    int position_;
    bool isDisabled_ = false;
    Ref<class Text> number_;
};

}  // namespace ravel
