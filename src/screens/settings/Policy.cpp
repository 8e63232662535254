/*
 * Builds the window that asks for consent, with two texts, a link to the privacy page between them
 * and a button to accept. It adds no close button and no closing by a touch beside it, so
 * accepting is the way out.
 */
#include "screens/settings/Policy.h"

#include "engine/Shape.h"
#include "services/Localization.h"
#include "services/analytics/DataSender.h"
#include "services/outside/Phone.h"

namespace ravel {
namespace {

constexpr float TEXT_WIDTH = 680;
constexpr Color LINK_COLOR = Color::hex(0x2a63b8);

}  // namespace

Policy::Policy(Game& game, Callback onAccept)
    : Window(game, {820, 520}, game.texts.getText("ageConfirmation_tt"),
             {.body = 1000, .sounds = SILENT}) {
    const TextStyle style =
        game.texts.brown(26).wrapped(TEXT_WIDTH).evened().fitted(TEXT_WIDTH, 110);
    body->addAt<Text>({0, -136}, game.texts.getText("ageConfirmation_1"), style);
    addLink(-40);
    body->addAt<Text>({0, 56}, game.texts.getText("ageConfirmation_2"), style);

    const Caption caption{
        .icon = "check", .text = game.texts.getText("ageConfirmation_ACCEPT"), .width = 300};
    const auto accept = body->addAt<BtnNew>({0, 170}, game, caption, Callback{});
    accept->name = "accept";
    accept->setTapGuard(TapGuard::Unseen);  // a tap on the logo must not count as consent
    // The callback is tied to `whileOpen`, so a second tap during the closing doesn't call
    // `onAccept` again.
    accept->returnFunction = whileOpen.whileActive([this, onAccept = std::move(onAccept)] {
        onAccept();
        close();
        // The lambda doesn't capture the parameter `game`, which hides the member of the same
        // name, hence `this->`.
        this->game.analytics.send(DataSender::POLICY_OK);
    });
    game.analytics.send(DataSender::POLICY_SHOW);
}

void Policy::addLink(float y) {
    const auto link = body->addAt<Group>({0, y});
    link->name = "privacy";
    const Rect words = link->add<Text>(game.texts.getText("ageConfirmation_pp"),
                                       game.texts.brown(26).colored(LINK_COLOR).fitted(TEXT_WIDTH))
                           ->bounds();
    // The underline is drawn from the measured bounds, so it fits the words in any language.
    link->addAt<Shape>({0, words.bottom}, Vec2{words.width(), 2}, LINK_COLOR);
    link->onTap([this] { game.phone.openURL(game.settings.privacyPage); });
}

}  // namespace ravel
