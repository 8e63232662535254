/*
 * Keeps a list of values and the position of the chosen one, and reports each change. In both
 * controls a tap goes through `Multiplier::choose`, which moves the position, lets the control
 * redraw itself with `show` and then calls `onChange_`.
 */
#include "screens/minigames/XCounter.h"

#include "engine/Image.h"
#include "engine/Shape.h"
#include "engine/Text.h"
#include "model/Game.h"
#include "services/Localization.h"

namespace ravel {
namespace {

constexpr Vec2 PLATE{130, 80};

}  // namespace

// `values` must not be empty and `position` must lie between 1 and its size, since `value()`
// doesn't check. `show` is still purely virtual here, so each derived constructor calls it after
// creating its nodes.
Multiplier::Multiplier(Game& game, std::vector<int> values, OnChange onChange, int position)
    : game_(game),
      values_(std::move(values)),
      onChange_(std::move(onChange)),
      position_(position) {}

void Multiplier::lock(bool isLocked) {
    saturation = isLocked ? 0 : 1;
    disable(isLocked);
}

void Multiplier::choose(int position) {
    // A tap on the value already chosen causes no redraw and no call of `onChange_`.
    if (isDisabled_ || position == position_) return;
    position_ = position;
    show();
    onChange_(value());
}

XCounter::XCounter(Game& game, std::vector<int> values, OnChange onChange, int position)
    : Multiplier(game, std::move(values), std::move(onChange), position) {
    for (int place = 1; place <= std::ssize(values_); ++place) {
        const auto item = addAt<Group>({0, STEP * static_cast<float>(place - 1)});
        item->name = "x" + std::to_string(values_[place - 1]);
        items_.push_back(item);
        item->onTap([this, place] { choose(place); });
    }
    show();
}

// Replaces only the contents of the items. The groups themselves stay, and with them their tap
// handlers.
void XCounter::show() {
    for (int place = 1; place <= std::ssize(items_); ++place) {
        Group& item = *items_[place - 1];
        item.removeChildren();
        const char* back = place == position() ? "note-done" : "note";
        item.add<Panel>(game_.pictures.get(back), PLATE);
        item.add<Text>("X " + std::to_string(values_[place - 1]),
                       game_.texts.brown(28, Face::Counter).fitted(PLATE.x - 30));
    }
}

NumCounter::NumCounter(Game& game, std::vector<int> values, OnChange onChange, int position)
    : Multiplier(game, std::move(values), std::move(onChange), position) {
    add<Shape>(Vec2{50, 30}, Color::grey(0.35F), 6.F);
    addAt<Text>({-42, 0}, "X", game.texts.light(22, Face::Counter));
    number_ = add<Text>("", game.texts.light(20, Face::Counter));
    show();
    // Goes round in a circle: with three values, 1 leads to 2, and 3 leads to 3 % 3 + 1 = 1. The
    // plain name `position` would mean the constructor's parameter.
    onTap([this] { choose(this->position() % static_cast<int>(values_.size()) + 1); });
}

void NumCounter::show() { number_->setText(std::to_string(value())); }

}  // namespace ravel
