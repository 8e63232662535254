#include "levels/Stories.h"

#include "battle/units/GameUnit.h"
#include "engine/Record.h"
#include "services/events/BattleEvents.h"
#include "ui/StoryShower.h"

namespace ravel::levels {
namespace {

struct LevelTalk {
    Story start, win;
    std::vector<std::pair<int, Story>> waves{};
    std::optional<Barks> barks{};
};

Barks readBarks(const Record& record) {
    Barks barks{.texts = record.get<std::vector<std::string>>("texts")};
    if (barks.texts.empty()) record.fail("it needs a text");
    barks.type = record.get("type", barks.type);
    barks.delay = record.get("delay", barks.delay);
    barks.rest = record.get("rest", barks.rest);
    barks.isOnce = record.get("isOnce", barks.isOnce);
    record.done();
    return barks;
}

LevelTalk readTalk(const Record& record) {
    LevelTalk talk{.start = readStory(record, "start"), .win = readStory(record, "win")};
    const Record waves = record.get("waves", Record());
    for (const auto& [wave, story] : waves.members())
        talk.waves.emplace_back(std::stoi(wave), readStory(waves, wave));
    if (const auto barks = record.find("barks")) talk.barks = readBarks(*barks);
    record.done();
    return talk;
}

void start(GameEngine& battle, Scope& scope, const LevelTalk& talk) {
    if (!talk.start.empty()) scope.start(tellAtStart(battle, talk.start));
    for (const auto& [wave, story] : talk.waves) scope.start(tellAtWave(battle, wave, story));
    if (!talk.win.empty()) scope.start(tellAfterWin(battle, talk.win));
    if (talk.barks) scope.start(bark(battle, *talk.barks));
}

}  // namespace

Task tellAtStart(GameEngine& battle, Story story) {
    co_await ticks(30);
    co_await showStory(battle.game, battle.mcMenuContainer, std::move(story));
}

Task tellAtWave(GameEngine& battle, int wave, Story story) {
    co_await battle.game.observer.heard(
        START_WAVE, [wave](const WaveStart& started) { return started.wave == wave; });
    const Token pause = battle.pauseGame();
    co_await showStory(battle.game, battle.mcMenuContainer, std::move(story));
}

Task tellAfterWin(GameEngine& battle, Story story) {
    co_await battle.game.observer.heard(GAME_ENDED,
                                        [](const GameEnd& end) { return end.isGoodEnd; });
    const Token held = battle.holdEnd();
    co_await showStory(battle.game, battle.mcMenuContainer, std::move(story));
}

Task bark(GameEngine& battle, Barks barks) {
    std::vector<std::string> left;
    GameUnit* caller = nullptr;
    while (true) {
        if (left.empty()) left = barks.texts;
        co_await battle.game.observer.heard(ENEMY_CREATED, [&](GameUnit& man) {
            caller = &man;
            return barks.type == 0 || man.data.type == barks.type;
        });
        battle.looks.shuffle(left);
        battle.scope.after(ticks(barks.delay), [caller, text = left.back()] { say(caller, text); });
        left.pop_back();
        if (left.empty() && barks.isOnce) co_return;
        co_await ticks(barks.rest);
    }
}

void addStories(Game& game) {
    const Record file = Record::load(game.folders.data + "/stories.json");
    for (const auto& [name, record] : file.members()) {
        game.shared<BattleKinds>().elements.add(
            name, [talk = readTalk(record)](GameEngine& battle, Scope& scope) {
                start(battle, scope, talk);
            });
    }
}

}  // namespace ravel::levels
