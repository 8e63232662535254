/*
 * Builds the parts that windows for starting a battle have in common, and routes their payment. A
 * derived window calls the add methods to fill its body, then answers a tap on the start button
 * with one of the two start methods. The price drawn on the button and the one charged by
 * `startForEnergy` come from the same field of the costs, so they agree.
 */
#include "screens/map/StartBattleMenu.h"

#include "model/Costs.h"
#include "model/levels/LevelDefinitions.h"
#include "screens/results/BattleStart.h"
#include "services/Localization.h"
#include "ui/Btn.h"

namespace ravel {
namespace {

constexpr Vec2 PICTURE_SIZE{370, 236};

}  // namespace

StartBattleMenu::StartBattleMenu(Game& game, const NodeData& place, float closingBand)
    : Window(game, SIZE, game.texts.getName(place.name, "Levels"), FADING),
      levelData(place),
      choosing_(whileOpen) {
    addCloseButton()->sound.clear();
    closeOnTouchBeside(Beside::Tapped, closingBand);
}

void StartBattleMenu::addPicture(Group& parent, const std::string& battle) {
    const std::string& field = game.levelDefinitions.getLevelData(battle).field;
    const auto picture =
        parent.addAt<Image>(PICTURE_PLACE, game.pictures.file("fields/" + field + "-small.jpg"));
    picture->setSize(PICTURE_SIZE);
    // Added after the picture so that the frame lies in front of it. At 382 by 248 it sticks out 6
    // units on each side.
    parent.addAt<Panel>(PICTURE_PLACE, game.pictures.get("frame"), PICTURE_SIZE + Vec2{12, 12});
}

void StartBattleMenu::addDescription(float y, float height) {
    body->addAt<Text>({RIGHT_COLUMN, y}, game.texts.getDescription(levelData.name, "Levels"),
                      game.texts.brown(23).wrapped(370).evened().fitted(370, height));
}

Ref<BtnNew> StartBattleMenu::addStart(Group& parent, Vec2 position, Callback start) {
    const auto button = parent.addAt<Btn>(position, game, "startE", game.texts.getText("b_start"),
                                          std::move(start), 270);
    button->addCost("energy", game.costs.START_LEVEL_ENERGY);
    return button;
}

void StartBattleMenu::startFor(const Quote& quote, const Callback& prepare, ScreenId next) {
    payForBattle(game, choosing_, quote, next, prepare);
}

void StartBattleMenu::startForEnergy(const Callback& prepare, ScreenId next) {
    // Passes through `startFor`, so both ways to pay share the scope `choosing_`.
    startFor(Price{.energy = game.costs.START_LEVEL_ENERGY}, prepare, next);
}

}  // namespace ravel
