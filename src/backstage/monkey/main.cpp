// monkey [RUNS [FIRST]]: two restless thumbs play the real program at random. The window's size and
// the clock change, and the program is killed now and then.
// Run N starts from a save that depends on N; `monkey 1 N` repeats it. The monkey stops if the log
// has an error, gems fall below 0, the cards lose value, or no way leads back to the map. It finds
// most in a build with sanitizers.
#include <iostream>

#include "app/Play.h"
#include "backstage/SaveFolder.h"
#include "backstage/journey/Player.h"
#include "backstage/monkey/Thumbs.h"
#include "engine/Device.h"
#include "model/cards/CardManager.h"
#include "model/map/LevelBattle.h"
#include "model/map/LevelsManager.h"
#include "model/map/MapDefinitions.h"
#include "screens/map/MapMenu.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"
#include "ui/Window.h"

namespace ravel {
namespace {

/// in frames
constexpr int LONGEST_RUN = 12'000;

class Monkey {
public:
    Monkey(const std::string& save, int number)
        : dice_(number), session_(platformOf(save, number)) {
        startProgram();
        const LevelsManager& levels = session_.game().levels;
        session_.expect(levels.isDone(save), "a save that has won " + save);
    }

    void play() {
        for (int frame = dice_.integer(0, LONGEST_RUN); frame > 0; --frame) {
            if (dice_.chance(0.002)) session_.wait(frames(dice_.integer(1, 200)));
            if (dice_.chance(0.001)) changeShape();
            if (dice_.chance(0.0005)) changeClock();
            startSomeBattle();
            const bool isKilled = dice_.chance(0.0003) || session_.game().device.isQuitting();
            const long touchesBefore = touches();
            if (isKilled) {
                startProgram();
            } else {
                thumbs_.play(session_.game());
            }
            if (session_.app().battle()) touchesInBattles_ += touches() - touchesBefore;
            session_.wait(frames(1));
            check();
        }
        session_.game().stage.cancelTouches();
        goToMap(session_);
        check();
    }

    long touches() const { return thumbs_.touches(); }
    long inBattles() const { return touchesInBattles_; }

private:
    Platform platformOf(const std::string& save, int number) const {
        folder_.copySave(save);
        return folder_.platform(number);
    }

    void startProgram() {
        session_.restart();
        thumbs_.forget();
        session_.waitFor("the save is loaded", [this] { return session_.game().saves.isLoaded(); });
        check();
    }

    void changeShape() {
        const std::array shapes{Vec2{1366, 768}, Vec2{1024, 768}, Vec2{1600, 720}, Vec2{700, 900}};
        const Vec2 size = dice_.pick(shapes);
        session_.game().resize(
            ScreenGeometry::of(static_cast<int>(size.x), static_cast<int>(size.y)));
    }

    void changeClock() {
        const std::array jumps{MINUTE, HOUR, DAY, 40 * DAY, -HOUR, -3 * DAY};
        session_.game().calendar.advance(dice_.pick(jumps));
    }

    /// Starts a random battle once the player is tired of the map, since random taps rarely lead
    /// there. Waits until no window is open directly on the stage: it would stay open over the
    /// battle.
    void startSomeBattle() {
        const MenuManager& menus = session_.app().menus;
        if (menus.isSwitching() || !dynamic_cast<MapMenu*>(menus.screen())) return;
        isTiredOfMap_ = isTiredOfMap_ || dice_.chance(0.002);
        if (!isTiredOfMap_) return;
        Game& game = session_.game();
        const bool hasWindow =
            std::ranges::any_of(game.stage.children(), [](const Ref<Node>& node) {
                return std::dynamic_pointer_cast<Window>(node) != nullptr;
            });
        if (hasWindow) return;
        const auto places = game.levels.getLevelsByLevelType(NodeKind::level);
        const std::string& place = dice_.pick(places)->name;
        if (place == game.levels.definitions.world().lastLevel) return;
        isTiredOfMap_ = false;
        startBattle(game, place);
    }

    /// Cards may be exchanged or merged, but their total worth must never fall.
    void check() {
        const Game& game = session_.game();
        session_.expect(game.data.gems() >= 0, "gems are never below 0");
        const int worth = game.cards.getCardProgress();
        session_.expect(worth >= cardWorth_, "no card is lost");
        cardWorth_ = worth;
    }

    Random dice_;
    SaveFolder folder_;
    Session session_;
    Thumbs thumbs_{dice_};
    bool isTiredOfMap_ = false;
    int cardWorth_ = 0;
    long touchesInBattles_ = 0;
};

int run(int runs, int first) {
    long touches = 0, inBattles = 0;
    for (int number = first; number < first + runs; ++number) {
        const std::string& save =
            SaveFolder::namesOfAll()[number % SaveFolder::namesOfAll().size()];
        // Printed before the run, since a sanitizer's error ends the program at once.
        std::cout << "run " << number << " after " << save << std::endl;
        Monkey monkey(save, number);
        monkey.play();
        touches += monkey.touches();
        inBattles += monkey.inBattles();
    }
    std::cout << touches << " touches, " << inBattles << " of them in battles\n";
    return EXIT_SUCCESS;
}

}  // namespace
}  // namespace ravel

int main(int count, char** words) {
    const auto work = [](std::span<char* const> numbers) {
        const int runs = numbers.empty() ? 1000 : std::atoi(numbers[0]);
        const int first = numbers.size() > 1 ? std::atoi(numbers[1]) : 1;
        if (runs <= 0 || first < 0) throw std::invalid_argument("RUNS and FIRST are numbers");
        return ravel::run(runs, first);
    };
    return ravel::runProgram({words, words + count}, "usage: monkey [RUNS [FIRST]]\n", work);
}
