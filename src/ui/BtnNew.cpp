#include "ui/BtnNew.h"

#include "model/Game.h"
#include "services/Localization.h"
#include "services/sound/SoundManager.h"

namespace ravel {
namespace {

constexpr float PRESSED_SCALE = 0.95F;

// Layout of a long button.
constexpr float LETTERS = 28;
constexpr float ICON_SCALE = 0.58F;
/// Distance from the centre of the icon to the text, and the width that the text loses if there is
/// an icon.
constexpr float BESIDE_ICON = 25;
constexpr float ICON_ROOM = 40;
constexpr float MARGIN = 16;

}  // namespace

BtnNew::BtnNew(Game& game, Callback onRelease)
    : returnFunction(std::move(onRelease)),
      game_(game),
      model_(add<Group>()),
      pressed_(game.scope) {
    isControl = true;
    slip = SLIP;
    disable(false);
}

BtnNew::BtnNew(Game& game, const std::string& picture, Callback onRelease)
    : BtnNew(game, std::move(onRelease)) {
    name = picture;
    showPictures(model_->add<Image>(game.pictures.get(picture)), picture);
}

BtnNew::BtnNew(Game& game, const Caption& caption, Callback onRelease)
    : BtnNew(game, std::move(onRelease)) {
    showPictures(model_->add<Panel>(game.pictures.get(caption.back), Vec2{caption.width, 0}),
                 caption.back);
    const float iconRoom = caption.icon.empty() ? 0 : ICON_ROOM;
    words_ =
        model_->addAt<Text>({iconRoom / 2, -2}, "",
                            game.texts.light(LETTERS, caption.isPrice ? Face::Body : Face::Title)
                                .fitted(caption.width - 2 * MARGIN - iconRoom));
    if (!caption.icon.empty())
        icon_ = model_->addAt<Image>({0, -2}, game.pictures.get(caption.icon), ICON_SCALE);
    setText(caption.text);
    if (caption.isPrice) setTapGuard(TapGuard::HastyPayment);
}

void BtnNew::setText(std::string text) {
    if (!words_) return;
    if (tapGuard() == TapGuard::HastyPayment && text != words_->text())
        setTapGuard(TapGuard::HastyPayment);
    words_->setText(std::move(text));
    if (icon_) icon_->x = words_->text().empty() ? 0 : words_->bounds().left - BESIDE_ICON;
}

void BtnNew::addCost(std::string_view icon, int cost) {
    setTapGuard(TapGuard::HastyPayment);
    constexpr float AFTER_WORDS = BESIDE_ICON + 3;
    constexpr float AFTER_ICON = 20;
    constexpr float AIR = 10;  // distance from the button's edge if the text fills the button
    const auto number = model_->addAt<Text>({0, -2}, std::to_string(cost),
                                            game_.texts.light(LETTERS).aligned(Align::Left));
    const float room = AFTER_WORDS + AFTER_ICON + number->bounds().width();
    words_->x -= room / 2;
    words_->setStyle(words_->style().fitted(words_->style().room.x - room - AIR));
    setText(words_->text());
    const float x = words_->bounds().right + AFTER_WORDS;
    model_->addAt<Image>({x, -2}, game_.pictures.get(icon), ICON_SCALE);
    number->x = x + AFTER_ICON;
}

Ref<Text> BtnNew::addText(Vec2 place, std::string text, const TextStyle& style, Color pressed) {
    labels_.push_back({model_->addAt<Text>(place, std::move(text), style), style.color, pressed});
    return labels_.back().text;
}

void BtnNew::showPictures(Ref<Image> back, const std::string& picture) {
    back_ = std::move(back);
    up_ = &back_->picture();
    down_ = game_.pictures.has(picture + "-down") ? &game_.pictures.get(picture + "-down") : up_;
}

void BtnNew::disable(bool isDisabled) {
    if (isDisabled == this->isDisabled()) return;  // otherwise a current press would be interrupted
    listener_.cancel();
    press(std::nullopt);
    if (!isDisabled) listener_ = onTouch([this](const Touch& touch) { return eventTouch(touch); });
}

void BtnNew::lock(bool isLocked) {
    saturation = isLocked ? 0 : 1;
    disable(isLocked);
}

void BtnNew::press(std::optional<int> finger) {
    finger_ = finger;
    pressed_.clear();
    model_->setScale(finger ? PRESSED_SCALE : 1);
    if (back_) back_->setPicture(finger ? *down_ : *up_);
    for (const auto& [text, up, down] : labels_)
        text->setStyle(text->style().colored(finger ? down : up));
    if (!finger) return;
    // The button isn't told if the finger slides off or a scroller takes it over, so it watches all
    // touches.
    game_.stage.touched.connect(pressed_, [this](const Touch& touch) {
        const bool isFar = dist2(touch.point, touch.start) >= slip * slip;
        if (touch.id == finger_ && (isFar || touch.isOver())) press(std::nullopt);
    });
}

bool BtnNew::eventTouch(const Touch& touch) {
    if (touch.isBegan() && !finger_) press(touch.id);
    // `isTrue` decides whether objects below the button also get touches that don't click it.
    if (touch.id != finger_ || !isPress(touch)) return isTrue;
    press(std::nullopt);
    if (returnFunction) Callback{returnFunction}();  // a copy, since the callback may replace it
    // The click is played after the callback. If the button switches the sound on, the click is
    // heard; if the button switches the sound off, it isn't.
    if (!sound.empty()) game_.sounds.playSound(sound);
    return true;
}

}  // namespace ravel
