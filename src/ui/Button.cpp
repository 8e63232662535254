#include "ui/Button.h"

#include "model/Game.h"
#include "services/Localization.h"

namespace ravel {
namespace {

Ref<Group> addFace(Game& game, Group& parent, const Button::Look& look, std::string_view back,
                   const TextStyle& style) {
    const auto face = parent.add<Group>();
    face->add<Panel>(game.pictures.get(back), Vec2{look.width, 0});
    const float iconRoom = look.icon.empty() ? 0 : 44;
    const auto words =
        face->addAt<Text>({iconRoom / 2, 4}, look.text, style.fitted(look.width - 36 - iconRoom));
    if (look.icon.empty()) return face;
    const float x = look.text.empty() ? 0 : words->bounds().left - 25;
    face->addAt<Image>({x, 4}, game.pictures.get(look.icon), 0.6F);
    return face;
}

}  // namespace

Button::Button(Game& game, const Look& look, Callback onClick)
    : button_(add<BtnNew>(game, std::move(onClick))) {
    resting_ = addFace(game, button_->getModel(), look, "tab", game.texts.light(22, Face::Title));
    chosen_ = addFace(game, button_->getModel(), look, "tab-on", game.texts.brown(22, Face::Title));
    setActiv(false);
}

void Button::setActiv(bool isActiv) {
    chosen_->isVisible = isActiv;
    resting_->isVisible = !isActiv;
}

void Button::disable(bool isDisabled) {
    isDisabled_ = isDisabled;
    showState();
}

void Button::lock(bool isLocked) {
    isLocked_ = isLocked;
    showState();
}

void Button::showState() {
    button_->disable(isLocked_ || isDisabled_);
    button_->saturation = isLocked_ ? 0 : 1;
    button_->tint = Color::grey(isDisabled_ && !isLocked_ ? 0.7F : 1);
}

}  // namespace ravel
