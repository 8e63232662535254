/*
 * Builds a duel card from layers: the frame's back, the picture, the frame's front and the four
 * numbers on top. `setPlayer` swaps the two frame pictures in place when the card changes its
 * owner, so the layers keep their order.
 */
#include "screens/minigames/DuelCardView.h"

#include "engine/Text.h"
#include "model/Game.h"
#include "services/Localization.h"
#include "ui/CardModel.h"

namespace ravel {
namespace {

constexpr float PICTURE = 0.86F;
/// Where the numbers stand: left, top, right and bottom, the order of `DuelValues`.
constexpr std::array<Vec2, 4> EDGES{{{-34, 0}, {0, -49}, {34, 0}, {0, 49}}};

const Picture& frameOf(Game& game, const char* name, DuelSide side) {
    // The opponent's pictures have a B at the end, as in CardBackB.
    const std::string end = side == DuelSide::Opponent ? "B" : "";
    return game.pictures.get("mapMenu/cardGame/" + (name + end));
}

}  // namespace

DuelCardView::DuelCardView(Game& game, const Card& card, const DuelValues& values, DuelSide side)
    : game_(game), side_(side) {
    name = card.name;
    back_ = add<Image>(frameOf(game, "CardBack", side));
    add<CardModel>(game, card, CardSide::Small)->setScale(PICTURE);
    front_ = add<Image>(frameOf(game, "CardFront", side));
    for (std::size_t edge = 0; edge < EDGES.size(); ++edge) {
        addAt<Text>(EDGES[edge], std::to_string(values[edge]),
                    game.texts.light(19, Face::Counter).fitted(22));
    }
}

void DuelCardView::setPlayer(DuelSide side) {
    side_ = side;
    back_->setPicture(frameOf(game_, "CardBack", side));
    front_->setPicture(frameOf(game_, "CardFront", side));
}

}  // namespace ravel
