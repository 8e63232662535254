// Two controls for choosing a multiplier: a column that shows all values, and a box that switches
// to the next value at each tap.
#pragma once

#include <functional>

#include "engine/Node.h"

namespace ravel {

class Game;

/// The base class of both controls.
class Multiplier : public Group {
public:
    using OnChange = std::function<void(int value)>;

    /// The place of the chosen value, counted from 1.
    int position() const { return position_; }
    int value() const { return values_[position_ - 1]; }
    /// While disabled, the control ignores taps.
    void disable(bool isDisabled = true) { isDisabled_ = isDisabled; }
    /// Disables the control and also shows it in grey.
    void lock(bool isLocked = true);

protected:
    Multiplier(Game& game, std::vector<int> values, OnChange onChange, int position);
    virtual void show() = 0;
    /// Handles a tap on the value at this position.
    void choose(int position);

    Game& game_;
    const std::vector<int> values_;

private:
    OnChange onChange_;
    int position_;
    bool isDisabled_ = false;
};

class XCounter final : public Multiplier {
public:
    static constexpr float STEP = 90;

    XCounter(Game& game, std::vector<int> values, OnChange onChange, int position = 1);

    const Ref<Group>& getCurrentItem() const { return items_[position() - 1]; }

private:
    void show() override;

    std::vector<Ref<Group>> items_;
};

class NumCounter final : public Multiplier {
public:
    NumCounter(Game& game, std::vector<int> values, OnChange onChange, int position = 1);

private:
    void show() override;

    Ref<class Text> number_;
};

}  // namespace ravel
