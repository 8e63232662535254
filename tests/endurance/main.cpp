// endurance [BATTLES [FIRST]]: lets a random player play short battles, numbered from FIRST. The
// program stops at an error in the log, a battle that can't end, or one that leaves timers or
// display objects behind. It finds most under the sanitizers; `endurance 1 N` repeats battle N.
#include <iostream>

#include "battle/Waves.h"
#include "battle/towers/Tower.h"
#include "battle/units/GameUnit.h"
#include "endurance/RandomPlayer.h"
#include "levels/Levels.h"
#include "model/levels/BattleSetup.h"
#include "services/events/CardEvents.h"
#include "services/state/GameData.h"
#include "skills/Skills.h"
#include "support/Folders.h"

namespace ravel {
namespace {

/// Even the slowest enemy needs only a fraction of this for the longest road.
constexpr int MAX_FRAMES_TO_END = 15'000;

struct Results {
    int won = 0, lost = 0, left = 0;
    long ticks = 0;
};

void collect(const Group& group, std::vector<std::weak_ptr<Node>>& nodes) {
    for (const Ref<Node>& child : group.children()) {
        nodes.push_back(child);
        if (const auto* inner = dynamic_cast<const Group*>(child.get())) collect(*inner, nodes);
    }
}

std::string describeUnits(const GameEngine& battle) {
    std::string text;
    for (const GameUnit* man : battle.manArray()) {
        text += "\n  Man" + std::to_string(man->data.type) + " in '" + man->currentAnim + "' at " +
                std::to_string(roundHalfUp(man->position().x)) + ", " +
                std::to_string(roundHalfUp(man->position().y));
    }
    return text;
}

/// A lesson may wait until the player does what its hand shows. So this drags from where the hand
/// was at the last call (`seen`) to where it is now.
void followLesson(Game& game, std::optional<Vec2>& seen) {
    const auto drag = [&game](Vec2 from, Vec2 to) {
        game.stage.touch(Touch::Phase::Began, 0, from);
        game.stage.touch(Touch::Phase::Moved, 0, to);
        game.stage.touch(Touch::Phase::Ended, 0, to);
    };
    if (game.stage.find("tap to go on")) drag(SCREEN_CENTRE, SCREEN_CENTRE);
    // Battles with giants wait for these buttons, too.
    for (const char* button : {"strike 1", "block 1"}) {
        const Ref<Node> blow = game.stage.find(button);
        if (blow && blow->isVisible) drag(blow->localToContent({}), blow->localToContent({}));
    }
    const Ref<Node> hand = game.stage.find("hand");
    const bool isShown = hand && hand->alpha > 0;
    const std::optional<Vec2> before = seen;
    seen.reset();
    if (isShown) seen = hand->localToContent({});
    if (before && seen) drag(*before, *seen);
}

void pressBack(Game& game) {
    for (const bool isDown : {true, false})
        game.stage.key({.name = Key::Name::Back, .isDown = isDown});
}

/// Kills bosses who wait to be attacked, since nobody may be left to attack them.
void beatWaitingBosses(GameEngine& battle) {
    for (GameUnit* man : std::vector(battle.manArray())) {
        if (battle.game.roster.isBoss(man->data.type) && !man->isBot && !man->isDead) man->death();
    }
}

/// Warriors who return again and again may hold up an enemy for ever, so the towers are sold after
/// a while.
void playToEnd(GameEngine& battle) {
    constexpr int FRAMES_WITH_TOWERS = 600;
    constexpr int FRAMES_WITH_BOSSES = 12'000;
    battle.setSpeed(Speed::Double);
    std::optional<Vec2> hand;
    for (int frame = 0; !battle.result(); ++frame, battle.game.frame()) {
        if (frame == MAX_FRAMES_TO_END)
            return battle.game.log.error(std::string("The battle cannot end") +
                                         (battle.isPause() ? ", for it is paused" : "") +
                                         describeUnits(battle));
        battle.waves().startNextWave();
        if (frame % 23 == 0) followLesson(battle.game, hand);
        // A window that sells something pauses the battle until the player closes it.
        if (frame % 60 == 0 && battle.isPause()) pressBack(battle.game);
        if (frame == FRAMES_WITH_BOSSES) beatWaitingBosses(battle);
        if (frame != FRAMES_WITH_TOWERS) continue;
        for (const auto& tower : battle.towerArray()) {
            if (!tower->isStartTower()) tower->sellTower();
        }
    }
}

/// Plays a battle, and returns all display objects that were on the stage when it ended.
std::vector<std::weak_ptr<Node>> play(Game& game, const BattleSetup& setup, Random& random,
                                      Results& results) {
    RandomPlayer player(random);
    GameEngine battle(game, game.stage, setup, player);
    const auto playFor = [&](int frames) {
        for (; frames > 0; --frames, game.frame()) player.play(battle);
    };
    playFor(random.integer(0, random.chance(0.2) ? 20 : 900));
    if (random.chance(0.5)) {
        player.letGo(battle);
        playToEnd(battle);
        playFor(random.integer(0, 30));
    }
    if (!battle.result()) {
        ++results.left;
    } else if (battle.result()->isWon) {
        ++results.won;
    } else {
        ++results.lost;
    }
    results.ticks += battle.tickCount();

    std::vector<std::weak_ptr<Node>> shown;
    collect(game.stage, shown);
    return shown;
}

void playAndCheck(Game& game, const BattleSetup& setup, Random& random, Results& results) {
    const std::size_t children = game.stage.children().size();
    const int timers = game.scope.clockOf(frames(1)).timerCount();
    const auto shown = play(game, setup, random, results);
    // A window that is closing stays on the stage until it has slid out.
    for (int frame = 0; frame <= FRAMES_PER_SECOND; ++frame) game.frame();
    if (game.stage.children().size() != children) game.log.error("Something is left on the stage");
    if (game.scope.clockOf(frames(1)).timerCount() > timers)
        game.log.error("A timer is left running");

    game.stage.cancelTouches();
    game.frame();  // the clock frees ended timers in its next step
    std::string kept;
    for (const std::weak_ptr<Node>& node : shown) {
        const Ref<Node> left = node.lock();
        if (!left) continue;
        const Node& object = *left;
        kept.append(" ").append(typeid(object).name()).append(" '" + object.name + "'");
    }
    if (!kept.empty()) game.log.error("Display objects were never freed:" + kept);
}

int run(int battles, int first) {
    Platform platform{shippedFolders()};
    platform.calendar = Calendar(0);
    platform.logSink = [](Log::Level level, const std::string& text) {
        if (level == Log::Level::Error) std::cerr << text << '\n';
    };
    Game game(std::move(platform));
    skills::registerAll(game);
    levels::registerAll(game);

    Results results;
    for (int number = first; number < first + battles; ++number) {
        Random random(number);
        const BattleSetup setup = randomSetup(game, random);
        if (random.chance(0.5)) game.data.HelpShowerArray.clear();
        // Fallen heroes can be revived for gems, so the gems must not depend on earlier battles.
        game.observer.dispatchEvent(ADD_GEM, random.integer(0, 6) - game.data.gems());
        // This is printed before the battle, since a sanitizer ends the program at once.
        std::cout << "battle " << number << " on " << setup.level << std::endl;
        do {
            playAndCheck(game, setup, random, results);
        } while (random.chance(0.2));  // the same battle is restarted
        if (game.log.errorCount() > 0) return EXIT_FAILURE;
    }
    std::cout << results.won << " won, " << results.lost << " lost, " << results.left
              << " left, in " << results.ticks << " ticks\n";
    return EXIT_SUCCESS;
}

}  // namespace
}  // namespace ravel

int main(int count, char** words) {
    const int battles = count > 1 ? std::atoi(words[1]) : 1000;
    const int first = count > 2 ? std::atoi(words[2]) : 1;
    if (battles > 0) return ravel::run(battles, first);
    const bool isAsked = std::string_view(words[1]) == "--help";
    (isAsked ? std::cout : std::cerr) << "usage: endurance [BATTLES [FIRST]]\n";
    return isAsked ? EXIT_SUCCESS : EXIT_FAILURE;
}
