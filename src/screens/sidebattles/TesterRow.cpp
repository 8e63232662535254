/*
 * Lays out keys from left to right on a dark band that grows with them, and lets a tap on a key
 * change the player's record of the place. The `add...` methods all place their parts through
 * `append`, so the order of the calls is the order on the screen. After a change the row calls
 * `show`, which replaces it, and so a key's colour and text are never updated in place.
 */
#include "screens/sidebattles/TesterRow.h"

#include "engine/Shape.h"
#include "model/Game.h"
#include "model/map/SideBattles.h"
#include "services/Localization.h"
#include "services/constants/Colors.h"
#include "ui/BtnNew.h"

namespace ravel {
namespace {

constexpr float BENEATH_WINDOW = 359;
constexpr float KEY_SIZE = 46;
constexpr float GAP = 4;
constexpr Color CURRENT = Color::hex(0x3f8f3a);

}  // namespace

TesterRow::TesterRow(Game& game, const NodeData& place, Callback show)
    : game_(game),
      place_(place),
      show_(std::move(show)),
      band_(add<Shape>(Vec2{GAP, KEY_SIZE + GAP}, BLACK)) {
    y = BENEATH_WINDOW;
}

void TesterRow::addWords(const std::string& words) {
    const auto text = add<Text>(words, game_.texts.light(17));
    append(*text, text->bounds().width() + 12);
}

void TesterRow::addButton(const std::string& text, Change change) {
    addKey(text, FONT_COLOR2, std::move(change));
}

void TesterRow::addSteps(int NodeRecord::* field, int first, int last) {
    const auto addStep = [&](const std::string& text, int step) {
        addButton(text, [=](NodeRecord& record) {
            // With limits 0 and 4, "+++" leaves 4 as it is, and a value of 7 drops to 4 on either
            // key. `first` must not be greater than `last`, or `std::clamp` is undefined.
            record.*field = std::clamp(record.*field + step, first, last);
        });
    };
    addStep("---", -1);
    addStep("+++", 1);
}

void TesterRow::addNumbers(const std::string& title, int NodeRecord::* field, int first, int last,
                           const Change& also) {
    addWords(title);
    const int current = recordOf(game_, place_).*field;
    for (int number = first; number <= last; ++number) {
        const std::string text = std::to_string(number);
        // `[=]` copies `also` itself, although it is a reference, so the key may outlive the
        // argument. It runs after the number is set and can therefore correct it.
        const auto choose = [=](NodeRecord& record) {
            record.*field = number;
            if (also) also(record);
        };
        const Color color = number == current ? CURRENT : FONT_COLOR2;
        addKey(text, color, choose)->name = title + " " + text;
    }
}

Ref<Node> TesterRow::addKey(const std::string& text, Color color, Change change) {
    const auto key = add<BtnNew>(game_, [this, change = std::move(change)] {
        change(recordOf(game_, place_));
        const Callback show = show_;  // a copy, since the call removes this row
        show();
    });
    key->name = text;
    const auto words = key->getModel().add<Text>(text, game_.texts.light(20));
    const float width = std::max(KEY_SIZE, words->bounds().width() + 28);
    // The plate's width depends on the words, so it is made after them and then moved behind them.
    key->getModel().add<Shape>(Vec2{width, KEY_SIZE}, color, KEY_SIZE / 2)->toBack();
    append(*key, width);
    return key;
}

/// Adds the part at the right end, and keeps the row centred.
void TesterRow::append(Node& part, float width) {
    // The band starts 4 wide. A first key of 46 gets x = 27 and widens the band to 54, so the row
    // moves to x = -27; a second one gets x = 77, and the row moves to -52.
    part.x = band_->size.x + width / 2;
    band_->size.x += width + GAP;
    band_->x = band_->size.x / 2;
    x = -band_->x;
}

}  // namespace ravel
