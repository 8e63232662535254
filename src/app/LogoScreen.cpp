/*
 * Builds the title scene with a support line and the version text over it, and dims the whole view
 * as soon as a curtain stage is reported.
 */
#include "app/LogoScreen.h"

#include "engine/Shape.h"
#include "screens/settings/Support.h"
#include "services/Localization.h"
#include "services/constants/Colors.h"
#include "ui/Edges.h"
#include "ui/WideScene.h"

namespace ravel {

LogoScreen::LogoScreen(Game& game, Group& parent) : Screen(game, parent) {
    addWideScene(game, *view, SCREEN_CENTRE, TITLE_SCENE);

    // Drawn without a picture, so that the first frame doesn't wait for one to load.
    const auto line = view->addAt<Group>({GW / 2, GH - 26});
    line->name = "support line";
    const auto plate = line->add<Shape>(Vec2{}, INK_COLOR.withAlpha(0.75F), 18);
    const auto words =
        line->add<Text>("Support : " + game.settings.supportAddress, game.texts.light(18));
    // The plate is created before the words but sized after them, since its width follows theirs,
    // with 60 to spare.
    plate->size = {words->bounds().width() + 60, 36};
    line->onTap([&game] { game.phone.composeMail(loadingErrorMail(game)); });

    const Vec2 corner{game.screen.right() - game.screen.SAFE_X - 20, GH - 24};
    const auto version =
        view->addAt<Text>(corner, versionText(), game.texts.light(20).aligned(Align::Right));
    keepAtEdge(game, *version, Edge::Right);
}

void LogoScreen::onCurtain(Curtain) {
    // Ends a fade that may still run, so that a repeated call doesn't leave two tweens working on
    // the same alpha.
    view->stopTweens();
    scope.tween(view, ms(500), {.alpha = 0.1F}, {.ease = Ease::inQuad});
}

}  // namespace ravel
