// Texts in a battle, and the windows at its end.
#include "backstage/tour/WordedWindows.h"
#include "battle/hud/SayText.h"
#include "battle/towers/WarriorHelp.h"
#include "battle/units/HpOut.h"
#include "model/cards/CardTypes.h"
#include "screens/enemies/HelpShowIcon.h"
#include "screens/results/BattleMenus.h"
#include "ui/SmallHelpManager.h"

namespace ravel {
namespace {

using Cases = WordedWindow::Cases;

/// The names of all levels of all towers, such as "Knight 1" and "Knight 2".
Cases towerLevels(Game& game) {
    Cases levels;
    for (const auto& [name, card] : game.cardDefinitions.all()) {
        // Other kinds of card have no tower levels to describe. The text built below, name, blank
        // and number, is the form that towerLevel() takes apart again.
        if (card->cardType != CardKind::Defender) continue;
        const TowerCard tower(game.cardDefinitions, {name});
        for (int level = 1; level <= tower.levelCount(); ++level)
            levels.push_back(name + " " + std::to_string(level));
    }
    return levels;
}

// Shows a help bubble at the Knight's control in the tower ring. The ring is opened only if it
// isn't there yet, so a series of cases can share it. The bubble is found by its name after
// showHelp(), and the scope owns it, so it goes when the case ends.
template <class Content>
Ref<Node> bubbleOfRing(Showing& s, const Content& content) {
    if (!s.game.stage.find("Knight")) s.tour.openTowerMenu(1);
    const Ref<Node> control = s.game.stage.find("Knight");
    s.tour.battle().smallHelps().showHelp(*control, content, control->parent());
    return s.scope.own(s.game.stage.find("help"));
}

Ref<Node> towerLevel(Showing& s) {
    // For "Knight 2" the blank is at 6, so the name is "Knight" and the rest is " 2", which
    // std::stoi reads as 2 because it skips leading blanks. A card name must therefore contain no
    // blank itself.
    const std::size_t blank = s.caseName.find(' ');
    const TowerCard card(s.game.cardDefinitions, {s.caseName.substr(0, blank)});
    return bubbleOfRing(s, warriorHelp(s.game, card, std::stoi(s.caseName.substr(blank))));
}

Ref<Node> victory(Showing& s) {
    const Reward reward{s.game.cardTypes.getCards({"Knight", "G6"}),
                        {{s.game.heroes.getHeroData("Hero1"), 2}}};
    const auto window = s.add<WinMenu>(s.game, LevelWin{.stars = 2, .reward = reward});
    // The window is handed over only after 8 seconds, so its texts are checked in their later
    // state and not while it is opening.
    s.tour.wait(ms(8000));
    return window;
}

Ref<Node> defeat(Showing& s) {
    // The case name picks the cause of the defeat. "defeatLives" matches neither comparison, so it
    // leaves no coins and no escaped boss.
    const BattleState state{.wave = 9,
                            .waveCount = 12,
                            .coins = s.caseName == "defeatCoins" ? 645 : 0,
                            .hasBossPassed = s.caseName == "defeatBoss"};
    const auto window = s.add<LoseMenu>(s.game, state);
    s.tour.wait(ms(4000));
    return window;
}

Ref<Node> speech(Showing& s) {
    GameEngine& battle = s.tour.battle();
    const Handle line = sayText(battle, SCREEN_CENTRE, s.text(s.caseName));
    // The handle is copied into the lambda, because the lambda runs at the end of the case, when
    // this function has long returned.
    s.scope.onEnd([line] { line.cancel(); });
    return battle.mcEffectsContainer->find("help");
}

// Returns the whole screen and not one window, so that the battle's own texts are checked together
// with the rising coins.
Ref<Node> battle(Showing& s) {
    GameEngine& battle = s.tour.battle();
    battle.createHpOut(*battle.mcFireBallsLevel, SCREEN_CENTRE, RisingText::coins(25));
    return currentScreen(s);
}

// An entry holds a name, a function that opens the window and, where there are variants, a list of
// cases. The function learns from caseName which variant to show.
const WordedWindows BATTLE{
    WordedWindows::Over::Battle,
    {
        {"battle", battle},
        {"tower", towerLevel, towerLevels},
        {"ring", [](Showing& s) { return bubbleOfRing(s, s.text(s.caseName)); },
         eachKeyLike("smallHelp", "Tower")},
        {"speech", speech, eachKeyLike("level2")},
        {"pause", [](Showing& s) { return s.add<PauseMenu>(s.game, BattleState{}, nullptr); }},
        {"new-enemy",
         [](Showing& s) { return s.add<NewEnemyMenu>(s.game, std::stoi(s.caseName), true); },
         eachOf({"44", "73", "93", "505"})},
        {"victory", victory},
        {"defeat", defeat, eachOf({"defeatLives", "defeatCoins", "defeatBoss"})},
    }};

}  // namespace
}  // namespace ravel
