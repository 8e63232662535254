/*
 * Shows the credits on a sheet over the title scene: a heading, six heroes with their names,
 * thanks and the fonts. The button in the corner and the event `CLOSE_APP_TOUCH` both call
 * `onBack`, so leaving is up to the caller.
 */
#include "screens/start/CreditsMenu.h"

#include "services/Localization.h"
#include "ui/BtnNew.h"
#include "ui/Edges.h"
#include "ui/WideScene.h"

namespace ravel {

CreditsMenu::CreditsMenu(Game& game, Group& parent, const Callback& onBack) : Screen(game, parent) {
    constexpr float TEXT_WIDTH = 780;
    Localization& texts = game.texts;
    addWideScene(game, *view, SCREEN_CENTRE, TITLE_SCENE);

    const auto sheet = view->addAt<Group>({GW / 2, 534});
    sheet->add<Panel>(game.pictures.get("window"), Vec2{980, 440});
    sheet->addAt<Text>({0, -140}, texts.getText("credits_cast"),
                       texts.brown(34, Face::Title).fitted(TEXT_WIDTH));
    addCast(*sheet);
    sheet->addAt<Text>({0, 102}, texts.getText("credits_thanks"),
                       texts.brown(26).fitted(TEXT_WIDTH));
    sheet->addAt<Text>({0, 144}, texts.getText("credits_fonts", {"Vollkorn, Andika, Noto CJK"}),
                       texts.brown(19).fitted(TEXT_WIDTH));

    // Starts from the visible left edge plus the safe margin, so that the button stays clear of a
    // notch.
    const Vec2 corner{game.screen.left() + game.screen.SAFE_X + 50, game.screen.SAFE_Y + 50};
    const auto back = view->addAt<BtnNew>(corner, game, "buttons/left", onBack);
    back->sound = "sndButtonClick";
    keepAtEdge(game, *back, Edge::Left);
    game.observer.addEventListener(scope, CLOSE_APP_TOUCH, onBack);
}

void CreditsMenu::addCast(Group& sheet) {
    constexpr float NAME_WIDTH = 184;
    const TextStyle style =
        game.texts.brown(20).aligned(Align::Left).wrapped(NAME_WIDTH).fitted(NAME_WIDTH, 60);
    int number = 0;
    for (const float y : {-66.F, 24.F}) {
        for (const float x : {-356.F, -60.F, 236.F}) {
            // Counts row by row: Hero1 to Hero3 at y = -66, Hero4 to Hero6 at y = 24. The same key
            // names the picture and the text. Columns are 296 apart; a name starts 48 right of its
            // portrait's middle and may be 184 wide, so it ends 64 before the next middle.
            ++number;
            const std::string hero = "Hero" + std::to_string(number);
            sheet.addAt<Image>({x, y}, game.pictures.get("heroIcons/" + hero), 1.1F);
            sheet.addAt<Text>({x + 48, y}, game.texts.getText(hero), style);
        }
    }
}

}  // namespace ravel
