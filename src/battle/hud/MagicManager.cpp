/*
 * Creates a card for each entry of the battle's setup and links them through events, so that
 * touching one ends the drags of the others and a starting wave turns them face up.
 */
#include "battle/hud/MagicManager.h"

#include "battle/GameEngine.h"
#include "model/levels/BattleSetup.h"
#include "services/events/BattleEvents.h"

namespace ravel {

MagicManager::MagicManager(GameEngine& battle) : battle_(battle) {
    for (const Card& card : battle.setup.magicCards) addIcon(card);
    Observer& observer = battle.game.observer;
    observer.addEventListener(battle.scope, MAGIC_ICON_CLICK, [this](const MagicIcon& clicked) {
        for (const auto& icon : icons_) {
            if (icon.get() != &clicked) icon->unselectIt();
        }
    });
    const bool areCardsDisabled = battle.setup.rules.notUseMagics;
    if (areCardsDisabled) return;
    // The cards lie face down until the first wave starts.
    for (const auto& icon : icons_) icon->lock();
    // Later waves send this event too, but `show` ignores cards that are already face up.
    observer.addEventListener(battle.scope, START_WAVE, [this](const WaveStart&) {
        for (const auto& icon : icons_) icon->show();
    });
}

MagicIcon& MagicManager::addIcon(const Card& card) {
    const int num = static_cast<int>(icons_.size()) + 1;
    // Each icon has its own allocation because its callbacks keep its address, which must not
    // change when the vector grows.
    MagicIcon& icon = *icons_.emplace_back(std::make_unique<MagicIcon>(battle_, card, num));
    if (battle_.setup.rules.notUseMagics) icon.enable(false);
    return icon;
}

}  // namespace ravel
