#include "screens/minigames/XCounter.h"

#include "engine/Image.h"
#include "engine/Shape.h"
#include "engine/Text.h"
#include "model/Game.h"
#include "services/Localization.h"
#include "services/sound/SoundManager.h"

namespace ravel {
namespace {

constexpr Vec2 PLATE{130, 80};

}  // namespace

XCounter::XCounter(Game& game, std::vector<int> values, OnChange onChange, int position)
    : game_(game), values_(std::move(values)), onChange_(std::move(onChange)), position_(position) {
    for (int place = 1; place <= std::ssize(values_); ++place) {
        const auto item = addAt<Group>({0, STEP * static_cast<float>(place - 1)});
        item->name = "x" + std::to_string(values_[place - 1]);
        items_.push_back(item);
        show(place, place == position_);
        item->onTap([this, place] {
            if (isDisabled_ || place == position_) return;
            game_.sounds.playSound("ui_button");
            show(std::exchange(position_, place), false);
            show(place, true);
            onChange_(value());
        });
    }
}

void XCounter::show(int position, bool isChosen) {
    Group& item = *items_[position - 1];
    item.removeChildren();
    item.add<Panel>(game_.pictures.get(isChosen ? "note-done" : "note"), PLATE);
    item.add<Text>("X " + std::to_string(values_[position - 1]),
                   game_.texts.brown(28, Face::Counter).fitted(PLATE.x - 30));
}

void XCounter::lock(bool isLocked) {
    saturation = isLocked ? 0 : 1;
    disable(isLocked);
}

NumCounter::NumCounter(Game& game, std::vector<int> values, XCounter::OnChange onChange,
                       int position)
    : values_(std::move(values)), onChange_(std::move(onChange)), position_(position) {
    add<Shape>(Vec2{50, 30}, Color::grey(0.35F), 6.F);
    addAt<Text>({-42, 0}, "X", game.texts.light(22, Face::Counter));
    number_ = add<Text>(std::to_string(value()), game.texts.light(20, Face::Counter));
    onTap([this] {
        if (!isDisabled_) goOn();
    });
}

void NumCounter::goOn() {
    position_ = position_ % static_cast<int>(values_.size()) + 1;
    number_->setText(std::to_string(value()));
    onChange_(value());
}

void NumCounter::lock(bool isLocked) {
    saturation = isLocked ? 0 : 1;
    disable(isLocked);
}

}  // namespace ravel
