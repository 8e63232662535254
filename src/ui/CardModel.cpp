/*
 * Draws a card by laying pictures over each other in a model at half scale. The constructors
 * choose between an ordinary card, a thing with a count and a secret card that reveals only its
 * rarity. The order of the addPicture calls matters, since later pictures cover earlier ones.
 */
#include "ui/CardModel.h"

#include "engine/Image.h"
#include "engine/Text.h"
#include "model/Game.h"
#include "model/cards/CardDefinitions.h"
#include "model/cards/CardTypes.h"
#include "services/Localization.h"
#include "services/constants/UnitType.h"

namespace ravel {
namespace {

/// Cards are drawn at twice this size, because windows show them larger.
constexpr float IN_THE_HAND = 0.5F;
// Badge places are in the model's own units, before it is scaled: {-60, 90} ends up at {-30, 45}
// on the card.
constexpr Vec2 UNIT_BADGE{-60, 90};
constexpr Vec2 LEVEL_BADGE{60, 90};
constexpr Vec2 COUNT_BADGE{0, 94};
/// Font sizes of the digits: as large as possible, because cards are also shown small.
constexpr float LEVEL_SIZE = 44;
constexpr float COUNT_SIZE = 40;
/// Cards of this rarity have only one level.
constexpr std::string_view UNIQUE = "UNIQUE";

}  // namespace

CardModel::CardModel(Game& game, const CardRecord& record, CardSide side)
    : game_(game), model_(add<Group>()) {
    model_->setScale(IN_THE_HAND);
    // With Back and Secret the record isn't stored, so the model doesn't give away which card it
    // stands for.
    if (side == CardSide::Face || side == CardSide::Small) card_ = record;
    if (const auto* card = std::get_if<Card>(&record)) {
        showCard(*card, side);
    } else {
        showThing(std::get<ThingCard>(record), side);
    }
}

CardModel::CardModel(Game& game, int rarity) : game_(game), model_(add<Group>()) {
    model_->setScale(IN_THE_HAND);
    showSecret(game.cardTypes.rarityName(rarity));
}

void CardModel::showCard(const Card& card, CardSide side) {
    const CardDefinition& definition = game_.cardDefinitions.getCardData(card);
    const std::string& rarity = game_.cardTypes.rarityName(definition.rarity);
    // Both hidden sides return before `name` is set, so the name doesn't reveal the card either.
    if (side == CardSide::Secret) return showSecret(rarity);
    if (side == CardSide::Back) return addPicture("cards/back/back" + rarity);

    name = card.name;
    const std::string front = "cards/" + std::string(nameOf(card.type)) + "/" + card.name;
    // A card without a picture of its own gets that of KillAll.
    addPicture(game_.pictures.has(front) ? front : "cards/magic/KillAll");
    addPicture("cards/back/" + rarity);
    if (definition.unitType != UnitType::NONE)
        addPicture("cards/counter/" + std::string(nameOf(definition.unitType)), UNIT_BADGE);
    // Unique cards have no level to show, and the small side leaves it out for every rarity.
    if (rarity == UNIQUE || side == CardSide::Small) return;
    addPicture("cards/counter/" + rarity, LEVEL_BADGE);
    addNumber(LEVEL_BADGE, card.level, LEVEL_SIZE);
}

void CardModel::showThing(ThingCard thing, CardSide side) {
    name = nameOf(thing.name);
    addPicture("cards/thing/" + name);
    addPicture("cards/back/thing");
    // For things, Back and Secret hide only the count; the picture is still shown.
    if (side == CardSide::Back || side == CardSide::Secret) return;
    addPicture("cards/counter/thing", COUNT_BADGE);
    addNumber(COUNT_BADGE, thing.count, COUNT_SIZE);
}

void CardModel::showSecret(const std::string& rarity) {
    addPicture("cards/AskBack");
    addPicture("cards/back/" + rarity);
}

void CardModel::addPicture(std::string_view picture, Vec2 place) {
    model_->addAt<Image>(place, game_.pictures.get(picture));
}

void CardModel::addNumber(Vec2 place, int number, float size) {
    model_->addAt<Text>(place, std::to_string(number),
                        game_.texts.light(size, Face::Counter).fitted(84));
}

void CardModel::select(bool isSelected) {
    // Selecting twice would add a second glow and lose the pointer to the first, which could then
    // not be removed. Deselecting twice would use a null pointer.
    if (isSelected == this->isSelected()) return;
    if (isSelected) {
        glow_ = model_->add<Image>(game_.pictures.get("cards/GlowSmall"));
        // A new picture is added in front, but the glow must lie behind the card.
        glow_->toBack();
    } else {
        glow_->removeSelf();
        glow_ = nullptr;
    }
}

// Only remembers the flag and greys the card, together with its glow; touches aren't changed here.
void CardModel::lock(bool isLocked) {
    isLocked_ = isLocked;
    saturation = isLocked ? 0 : 1;
}

}  // namespace ravel
