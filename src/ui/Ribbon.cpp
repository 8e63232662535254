/*
 * Fits a panel to its title whenever the text is set.
 */
#include "ui/Ribbon.h"

#include "model/Game.h"
#include "services/Localization.h"

namespace ravel {

Ribbon::Ribbon(Game& game, const std::string& title, float room, float shortest)
    : shortest_(shortest),
      back_(add<Panel>(game.pictures.get("ribbon"), Vec2{})),
      words_(addAt<Text>({0, -5}, "", game.texts.light(34, Face::Title).fitted(room))) {
    setText(title);
}

void Ribbon::setText(const std::string& title) {
    constexpr float ENDS = 170;
    isVisible = !title.empty();
    words_->setText(title);
    // The text's width is rounded to an even number: 301 becomes 302, so the ribbon is 472 long
    // unless `shortest_` is greater.
    back_->size.x = std::max(shortest_, std::round(words_->bounds().width() / 2) * 2 + ENDS);
}

}  // namespace ravel
