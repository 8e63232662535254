/*
 * Draws a progress bar for the wins in a row and sets a chest above it at the number of wins that
 * earns it. The constructor fills the bar first, because the text and the chests take their places
 * from its bounds.
 */
#include "screens/sidebattles/WinCounter.h"

#include "screens/cards/ChestInfoMenu.h"
#include "services/Localization.h"

namespace ravel {
namespace {

constexpr float BAR_SCALE = 1.1F;
constexpr float CHEST_Y = -48, LAST_CHEST_Y = -6;
constexpr float BIG = 0.56F;
constexpr float SMALL = 0.44F;
/// Low enough not to reach the text above the bar.
constexpr Vec2 BIG_GLOW{120, 130}, SMALL_GLOW{108, 98};

}  // namespace

WinCounter::WinCounter(Game& game, int count, int maxCount, const Combo& combo)
    : game_(game), count_(count), maxCount_(std::max(1, maxCount)) {
    line_ = game.effects.createSprite(*this, "newMenu/progress50", {-14, 0}, {.scale = BAR_SCALE});
    // `maxCount_` is at least 1, so an empty streak doesn't divide by zero. More wins than the
    // maximum just fill the bar.
    line_->setProgress(std::min(1.F, static_cast<float>(count) / static_cast<float>(maxCount_)));
    const std::string words = game.texts.getText("win_streak", {count, maxCount});
    // The text ends before the light behind the last chest.
    const Rect bar = line_->bounds();
    const float room = bar.width() - BIG_GLOW.x / 2;
    addAt<Text>({bar.left + room / 2, 27}, words, game.texts.brown(20).fitted(room));
    for (const auto& [wins, chest] : combo) addMark(wins, chest);
}

void WinCounter::addMark(int wins, const PrizeChest& chest) {
    const Rect bar = line_->bounds();
    const bool isLast = wins == maxCount_;
    // A chest for 3 wins of 5 stands at 60% of the bar's width. The one for the maximum sits at
    // the bar's right end, larger and lower, and needs no pointer.
    const float share = static_cast<float>(wins) / static_cast<float>(maxCount_);
    const Vec2 place{bar.left + bar.width() * share, isLast ? LAST_CHEST_Y : CHEST_Y};
    if (!isLast) addAt<Image>({place.x, -20}, game_.pictures.get("pointer"), 0.4F);
    addAt<Image>(place, game_.pictures.get("cards/GlowBig"))
        ->setSize(isLast ? BIG_GLOW : SMALL_GLOW);
    const auto icon = addAt<Image>(place, game_.pictures.get(chest.image), isLast ? BIG : SMALL);
    icon->name = "chest " + std::to_string(wins);
    if (wins <= count_) {
        addAt<Image>(place + Vec2{20, -16}, game_.pictures.get("check"), 0.6F);
    } else {
        // The chest is copied, so the tap doesn't depend on the `combo` that was passed in.
        icon->onTap([&game = game_, chest] { game.stage.add<ChestInfoMenu>(game, chest); });
    }
}

}  // namespace ravel
