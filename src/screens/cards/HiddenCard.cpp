/*
 * Stacks a ready-made card model, a red strip and a short text, and gives the card's rarity text
 * to the help manager.
 */
#include "screens/cards/HiddenCard.h"

#include "engine/Image.h"
#include "engine/Text.h"
#include "model/Game.h"
#include "services/Localization.h"

namespace ravel {

HiddenCard::HiddenCard(Game& game, const Ref<CardModel>& card, const std::string& rarity,
                       const std::string& known, SmallHelpManager& helps) {
    constexpr Vec2 FOOT{0, 80};
    insert(card);
    helps.explain(*card, game.texts.getText(rarity));
    // Strip and text share FOOT, so the later child covers the earlier.
    addAt<Panel>(FOOT, game.pictures.get("strip-red"), Vec2{96, 0});
    addAt<Text>(FOOT, known, game.texts.light(24, Face::Counter).fitted(60));
}

}  // namespace ravel
