/*
 * Sets up a random battle and plays it with random touches and orders. randomSetup() starts from a
 * level that has a field, then replaces the seed, cards, heroes and waves. play() runs once per
 * frame and draws for each kind of action whether it happens, so several may fall into one frame.
 * Touches go through the stage, while the other actions call the battle directly. The random
 * numbers come from one generator, so a draw that is added, dropped or moved changes what follows
 * it.
 */
#include "endurance/RandomPlayer.h"

#include "battle/Waves.h"
#include "battle/ai/UnitOrders.h"
#include "battle/hud/MagicManager.h"
#include "battle/towers/Tower.h"
#include "battle/towers/TowerRally.h"
#include "battle/units/GameUnit.h"
#include "model/heroes/HeroDefinitions.h"
#include "model/levels/BattleSetup.h"
#include "model/levels/LevelDefinitions.h"
#include "model/levels/Loadout.h"
#include "services/constants/BattleRules.h"

namespace ravel {
namespace {

std::string randomLevel(const Game& game, Random& random) {
    std::vector<std::string> names;
    for (const auto& [name, level] : game.levelDefinitions.all()) {
        if (!level.field.empty()) names.push_back(name);
    }
    return random.pick(names);
}

WaveTable randomWaves(const Game& game, Random& random, std::size_t roads) {
    // Type 0 is in the list without a look at the roster, so there is something to pick even if no
    // unit has a MoveLineState.
    std::vector<int> types{0};
    for (const auto& [type, unit] : game.roster.all()) {
        if (std::ranges::count(unit.statesArray, "MoveLineState") > 0) types.push_back(type);
    }
    WaveTable waves(random.integer(1, 3), Wave(roads));
    for (Wave& wave : waves) {
        for (int groups = random.integer(1, 4); groups > 0; --groups)
            random.pick(wave).push_back({random.pick(types), random.integer(1, 3)});
    }
    return waves;
}

std::vector<Card> randomCards(const Game& game, Random& random, CardKind kind, int count) {
    std::vector<Card> cards;
    for (const auto& [name, card] : game.cardDefinitions.all()) {
        if (card->cardType == kind)
            cards.push_back({name, kind, random.integer(1, card->maxLevel)});
    }
    random.shuffle(cards);
    // resize() would fill up with default cards if count were larger than the number of cards of
    // this kind, so the definitions must have enough of them.
    cards.resize(count);
    return cards;
}

}  // namespace

BattleSetup randomSetup(Game& game, Random& random) {
    BattleSetup setup = setupFor(game, game.levelDefinitions.planOf(randomLevel(game, random)));
    setup.seed = random.next();
    // At least one tower card is needed, since useTower() picks from them for a tower that has
    // none.
    setup.towerCards = randomCards(game, random, CardKind::Defender, random.integer(1, 4));
    setup.magicCards = randomCards(game, random, CardKind::Magic, random.integer(0, 3));
    setup.selectedHeros = game.heroDefinitions.HERO_NAMES;
    random.shuffle(setup.selectedHeros);
    setup.selectedHeros.resize(random.integer(0, 2));
    setup.rules.generateTime = random.integer(5, 40);
    setup.balance = {.startMoney = random.integer(0, 8000),
                     .monstersTotal = random.integer(1, 20),
                     .enemys = randomWaves(game, random, setup.field.roads.size())};
    if (random.chance(0.2)) setup.startGoldBonus = 0.25;
    return setup;
}

void RandomPlayer::play(GameEngine& battle) {
    // Touches go on while the battle is paused or over, since it has to cope with them.
    if (random_.chance(0.25)) moveFinger(battle);
    // The pause ends when its token is dropped. This must come before the return below, or a
    // paused battle would not go on.
    if (random_.chance(0.1)) pause_ = {};
    if (battle.isPause() || battle.result()) return;

    const auto& towers = battle.towerArray();
    if (!towers.empty() && random_.chance(0.06)) useTower(battle, *random_.pick(towers));
    if (random_.chance(0.02)) moveRandomUnit(battle);
    if (random_.chance(0.01)) castMagic(battle);
    if (random_.chance(0.02)) battle.waves().startNextWave();
    if (random_.chance(0.01)) battle.setSpeed(random_.chance(0.7) ? Speed::Double : Speed::Normal);
    if (random_.chance(0.001)) battle.setSpeed(Speed::Slow);
    if (random_.chance(0.004)) battle.showPauseMenu();
}

void RandomPlayer::letGo(GameEngine& battle) {
    battle.game.stage.cancelTouches();
    // Once forgotten, a finger starts with Began again instead of going on with a touch that the
    // stage has cancelled.
    fingers_ = {};
    pause_ = {};
}

void RandomPlayer::useTower(GameEngine& battle, Tower& tower) {
    // 0 to 3 grade the tower, 4 and 5 move its rally, 6 and 7 raise the fallen, 8 sends its units
    // and 9 sells it. A start tower gets 0, so it is graded but not sold.
    const int choice = tower.isStartTower() ? 0 : random_.integer(0, 9);
    if (choice < 4) {
        // The argument of value_or() is worked out even if the tower has a card, so a random
        // number is drawn in both cases.
        const TowerCard card = tower.card().value_or(
            TowerCard(battle.game.cardDefinitions, random_.pick(battle.setup.towerCards)));
        if (const std::optional<int> maxLevel = tower.getMaxLevel(card))
            tower.grade(card, random_.integer(card.currentLevel, *maxLevel));
    } else if (choice < 6) {
        tower.rallyAt(tower.spot + Vec2{random_.offset(-100, 100), random_.offset(-80, 80)});
    } else if (choice < 8) {
        if (tower.hasFallen()) tower.riseAll();
    } else if (choice < 9) {
        tower.rally().setUnitsToMove();
    } else {
        tower.sellTower();
    }
}

void RandomPlayer::castMagic(GameEngine& battle) {
    const auto& icons = battle.magic().icons();
    if (icons.empty()) return;
    if (const std::optional<Vec2> place = battle.pathFinder.getEmptyPoint(randomPlace()))
        random_.pick(icons)->cast(*place);
}

void RandomPlayer::moveRandomUnit(GameEngine& battle) {
    if (battle.manArray().empty()) return;
    GameUnit& man = *random_.pick(battle.manArray());
    // The unit was picked from both teams, so the order is dropped if it is not the player's or
    // belongs to a tower.
    if (man.team != TEAM_PLAYER || man.parentTower) return;
    if (const std::optional<Vec2> place = battle.pathFinder.getEmptyPoint(randomPlace()))
        moveCommand(man, *place, {.isStayPoint = true});
}

void RandomPlayer::moveFinger(GameEngine& battle) {
    using enum Touch::Phase;
    Stage& stage = battle.game.stage;
    // The second finger seldom comes down, but then gets half of the turns, so that it is soon
    // moved or lifted again.
    const int id = random_.chance(fingers_[1] ? 0.5 : 0.05) ? 1 : 0;
    std::optional<Vec2>& finger = fingers_[id];
    if (!finger) {
        finger = likelyTarget(battle);
        stage.touch(Began, id, *finger);
    } else if (random_.chance(0.3)) {
        finger = likelyTarget(battle);
        stage.touch(Moved, id, *finger);
    } else {
        stage.touch(random_.chance(0.05) ? Cancelled : Ended, id, *finger);
        finger.reset();
    }
}

Vec2 RandomPlayer::randomPlace() {
    return {random_.offset(-50, static_cast<int>(GW) + 50),
            random_.offset(0, static_cast<int>(GH))};
}

// Random points would hardly ever hit a button, so most touches aim at a display object.
Vec2 RandomPlayer::likelyTarget(GameEngine& battle) {
    const std::array layers{battle.mcUnitsContainer, battle.mcEffectsContainer,
                            battle.mcTowersContainer, battle.mcMenuContainer,
                            battle.mcTopMenuLevel};
    const Node* node = random_.pick(layers).get();
    while (const auto* group = dynamic_cast<const Group*>(node)) {
        if (group->children().empty()) break;
        node = random_.pick(group->children()).get();
    }
    const Vec2 point = node->localToContent({});
    // An origin at exactly (0, 0) is not used as a target. A random place replaces it, as it does
    // for 15 in 100 of the others.
    return point == Vec2{} || random_.chance(0.15) ? randomPlace() : point;
}

}  // namespace ravel
