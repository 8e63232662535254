/*
 * Lays out a text and an optional picture around the group's origin. The constructor and
 * `lineCount` share one style, so both wrap at the same width: 480, or 360 beside a picture.
 * `lineCount` measures before any shrinking to a height.
 */
#include "ui/Message.h"

#include "engine/Image.h"
#include "model/Game.h"

namespace ravel {
namespace {

constexpr float PICTURE = 96;
constexpr float PICTURE_ROOM = PICTURE + 24;

float roomBeside(const std::string& picture) {
    return Message::WIDTH - (picture.empty() ? 0 : PICTURE_ROOM);
}

TextStyle styleBeside(Game& game, const std::string& picture, Face face) {
    return game.texts.brown(face == Face::Title ? 30 : 28, face)
        .wrapped(roomBeside(picture))
        .evened();
}

}  // namespace

Message::Message(Game& game, const std::string& text, const std::string& picture, float height,
                 Face face) {
    const auto words =
        add<Text>(text, styleBeside(game, picture, face).fitted(roomBeside(picture), height));
    if (picture.empty()) return;
    const auto view = add<Image>(game.pictures.get(picture));
    view->setScale(PICTURE / view->localBounds().height());
    // Centres picture and text together.
    view->x = -(words->bounds().width() + PICTURE_ROOM - PICTURE) / 2;
    // With a text 200 wide and a square picture, the picture spans -160 to -64 and the text -40 to
    // 160.
    words->x = PICTURE_ROOM / 2;
}

int Message::lineCount(Game& game, const std::string& text, const std::string& picture, Face face) {
    return Text(text, styleBeside(game, picture, face)).lineCount();
}

}  // namespace ravel
