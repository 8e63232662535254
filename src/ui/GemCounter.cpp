/*
 * Shows the gem total, reading it afresh on each ADD_GEM event instead of adding the amount.
 * Whether `openShop` is set decides on the extra width, the plus sign and the tap handler.
 */
#include "ui/GemCounter.h"

#include "engine/Image.h"
#include "services/events/CardEvents.h"
#include "services/state/GameData.h"

namespace ravel {

GemCounter::GemCounter(Game& game, Callback openShop)
    : Scoped(game.scope, game, "gem", SIZE.x, openShop ? 14.F : 0.F) {
    name = "gem";
    const auto show = [this, &game] { setText(std::to_string(game.data.gems())); };
    show();
    game.observer.addEventListener(scope, ADD_GEM, [show](int) { show(); });
    if (!openShop) return;
    addAt<Image>({SIZE.x / 2 - 13, 0}, game.pictures.get("plus"), 0.36F);
    onTap(std::move(openShop));
}

// Each call adds another listener, so a second call would double the effect.
void GemCounter::flashOnGain(Game& game) {
    game.observer.addEventListener(scope, ADD_GEM, [this, &game](int amount) {
        if (amount <= 0) return;
        game.effects.createEffect(*this, "towers/TowerCreateEffect", text().position(),
                                  {.scale = 0.7F});
    });
}

}  // namespace ravel
