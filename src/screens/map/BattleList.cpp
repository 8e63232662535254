#include "screens/map/BattleList.h"

#include "model/map/LevelBattle.h"
#include "model/map/LevelsManager.h"
#include "model/map/MapDefinitions.h"
#include "services/Localization.h"
#include "services/SoundManager.h"
#include "ui/BtnNew.h"
#include "ui/Edges.h"

namespace ravel {

void startBattle(Game& game, const std::string& level) {
    const NodeData* node = game.levels.definitions.find(level);
    const bool isOnMap = node && node->type == NodeKind::level;
    BattleSetup setup = isOnMap ? startLevel(game, level) : playerSetup(game, level);
    game.nextBattle = std::make_shared<BattleSetup>(std::move(setup));
    game.observer.dispatchEvent(SHOW_MENU, MENU_GAME);
}

BattleList::BattleList(Game& game, Group& parent) : Screen(game, parent) {
    keepFillingScreen(game,
                      *view->addAt<Image>(SCREEN_CENTRE, game.pictures.file("scenes/start.jpg")));
    addRow("level1", 620);
    game.sounds.playMusic("map_theme_final.mp3");
}

void BattleList::addRow(const std::string& level, float y) {
    const auto row = view->addAt<Group>({GW / 2, y});
    row->add<Panel>(game.pictures.get("note"), Vec2{720, 100});
    row->addAt<Text>({-330, 0}, game.texts.getName(level, "Levels"),
                     game.texts.brown(30, Face::Title).aligned(Align::Left).fitted(260));
    for (int star = 1; star <= 3; ++star) {
        const bool isWon = star <= game.levels.getProgress(level);
        row->addAt<Image>({static_cast<float>(star) * 52 - 80, 0},
                          game.pictures.get(isWon ? "star" : "star-back"), 0.75F)
            ->name = isWon ? "star " + std::to_string(star) : "";
    }
    const Caption caption{.icon = "duel", .text = game.texts.getText("b_start"), .width = 200};
    row->addAt<BtnNew>({236, 0}, game, caption, [this, level] { startBattle(game, level); })->name =
        level;
}

}  // namespace ravel
