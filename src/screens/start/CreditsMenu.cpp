#include "screens/start/CreditsMenu.h"

#include "services/Localization.h"
#include "ui/BtnNew.h"
#include "ui/Edges.h"

namespace ravel {

CreditsMenu::CreditsMenu(Game& game, Group& parent, const Callback& onBack) : Screen(game, parent) {
    constexpr float TEXT_WIDTH = 780;
    Localization& texts = game.texts;
    keepFillingScreen(game,
                      *view->addAt<Image>(SCREEN_CENTRE, game.pictures.file("rooms/hall.jpg")));
    view->addAt<Image>({GW / 2, 130}, game.pictures.get("logo"), 0.85F);

    const auto sheet = view->addAt<Group>({GW / 2, 496});
    sheet->add<Panel>(game.pictures.get("window"), Vec2{960, 470});
    sheet->addAt<Text>({0, -152}, texts.getText("credits_cast"),
                       texts.brown(34, Face::Title).fitted(TEXT_WIDTH));
    addCast(*sheet);
    sheet->addAt<Text>({0, 112}, texts.getText("credits_thanks"),
                       texts.brown(26).fitted(TEXT_WIDTH));
    sheet->addAt<Text>({0, 158}, texts.getText("credits_fonts", {"Vollkorn, Andika, Noto CJK"}),
                       texts.brown(19).fitted(TEXT_WIDTH));

    const Vec2 corner{game.screen.left() + game.screen.SAFE_X + 50, game.screen.SAFE_Y + 50};
    const auto back = view->addAt<BtnNew>(corner, game, "buttons/left", onBack);
    back->sound = "sndButtonClick";
    keepAtEdge(game, *back, Edge::Left);
    game.observer.addEventListener(scope, CLOSE_APP_TOUCH, onBack);
}

void CreditsMenu::addCast(Group& sheet) {
    constexpr int HEROES = 6;
    constexpr float STEP = 138;
    for (int number = 1; number <= HEROES; ++number) {
        const std::string hero = "Hero" + std::to_string(number);
        const float x = (static_cast<float>(number) - (HEROES + 1) / 2.F) * STEP;
        sheet.addAt<Image>({x, -58}, game.pictures.get("heroIcons/" + hero), 1.5F);
        sheet.addAt<Text>({x, 34}, game.texts.getText(hero),
                          game.texts.brown(19).wrapped(STEP - 4).fitted(STEP - 4, 56));
    }
}

}  // namespace ravel
