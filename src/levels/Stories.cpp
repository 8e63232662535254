/*
 * Turns the talks in stories.json into battle scripts, and offers the same tasks to scripts
 * written in code. addStories() reads each talk once and registers it by name; when a battle
 * starts it, start() begins one task for each scene and each set of barks, and each task waits for
 * its own moment. Scenes end in tell(), while barks and chatter draw their lines from DealtTexts.
 * The tasks take stories and texts by value, because they go on after their caller has returned.
 */
#include "levels/Stories.h"

#include "battle/FieldTouches.h"
#include "battle/Waves.h"
#include "battle/commands/UnitQueries.h"
#include "battle/units/GameUnit.h"
#include "engine/NumberedKeys.h"
#include "levels/DealtTexts.h"
#include "model/levels/BattleSetup.h"
#include "services/constants/BattleRules.h"
#include "services/events/BattleEvents.h"
#include "services/state/GameData.h"
#include "ui/StoryShower.h"

namespace ravel::levels {
namespace {

struct LevelTalk {
    Story start, win;
    std::vector<std::pair<int, Story>> waves{};
    std::vector<Barks> barks{};
    bool isPausing = true;  ///< whether scenes at waves pause the battle
};

Barks readBarks(const Record& record) {
    Barks barks{.texts = record.get<std::vector<std::string>>("texts")};
    // Without a text, isAllHeard() would never be true, and barks with isOnce would go on without
    // end.
    if (barks.texts.empty()) record.fail("it needs a text");
    barks.answers = record.get("answers", barks.answers);
    barks.type = record.get("type", barks.type);
    barks.delay = record.get("delay", barks.delay);
    barks.rest = record.get("rest", barks.rest);
    barks.isOnce = record.get("isOnce", barks.isOnce);
    barks.isInOrder = record.get("isInOrder", barks.isInOrder);
    barks.isDying = record.get("isDying", barks.isDying);
    // Must stay after all the reads, because a key that hasn't been read by now is an error.
    record.expectNoMoreKeys();
    return barks;
}

LevelTalk readTalk(const Record& record) {
    LevelTalk talk{.start = readStory(record, "start"), .win = readStory(record, "win")};
    const Record waves = record.get("waves", Record());
    // readStory() takes the parent record and a key, so the number is turned back into text: wave
    // 3 is read from "3".
    for (const auto& [wave, story] : numberedMembers(waves))
        talk.waves.emplace_back(wave, readStory(waves, std::to_string(wave)));
    for (const Record& barks : record.get("barks", std::vector<Record>()))
        talk.barks.push_back(readBarks(barks));
    talk.isPausing = record.get("isPausing", talk.isPausing);
    record.expectNoMoreKeys();
    return talk;
}

void start(GameEngine& battle, Scope& scope, const LevelTalk& talk) {
    if (!talk.start.empty()) scope.start(tellAtStart(battle, talk.start));
    for (const auto& [wave, story] : talk.waves)
        scope.start(tellAtWave(battle, wave, story, talk.isPausing));
    if (!talk.win.empty()) scope.start(tellAfterWin(battle, talk.win));
    for (const Barks& barks : talk.barks) scope.start(bark(battle, barks));
}

struct Exchange {
    std::string call, answer;
};

/// The caller shouts, and then one of the player's units answers. Both lines are shown even if the
/// caller has died meanwhile.
void callAndAnswer(GameUnit& caller, const Exchange& exchange) {
    // This overload of say() doesn't ask whether the unit is dead, as the one for a pointer does.
    // A dying caller would be silent with that one.
    const Handle call = say(caller.battle, caller, exchange.call);
    if (exchange.answer.empty()) return;
    call.then([&battle = caller.battle, answer = exchange.answer] {
        // The listener is chosen when the call is over, not before, so it is a unit that is there
        // at that time. If none is found, the call stays unanswered.
        if (GameUnit* listener = findUnit(battle, {.isFriend = true, .count = 1}))
            say(listener, answer);
    });
}

}  // namespace

Task tell(GameEngine& battle, Story story) {
    // Holds back only the countdown to the next wave, until the story is over. Units go on
    // fighting, unless the caller has paused the battle as tellInPause() does.
    const Token held = battle.waves().holdCountdown();
    co_await showStory(battle.game, battle.mcMenuContainer, std::move(story));
}

Task tellInPause(GameEngine& battle, Story story) {
    const Token pause = battle.pauseGame();
    battle.touches().clearField();
    co_await tell(battle, std::move(story));
}

Task tellAtStart(GameEngine& battle, Story story) {
    co_await ticks(30);
    co_await tell(battle, std::move(story));
}

Task tellOnceAtStart(GameEngine& battle, Story story) {
    if (!isStoryDue(battle)) co_return;
    co_await tellAtStart(battle, std::move(story));
    // Saved only after the whole story. If the battle ends in the middle of it, the player gets it
    // again next time.
    finishStory(battle);
}

Task tellAtWave(GameEngine& battle, int wave, Story story, bool isPausing) {
    co_await waveStarts(battle, wave);
    co_await (isPausing ? tellInPause : tell)(battle, std::move(story));
}

Task tellAfterWin(GameEngine& battle, Story story) {
    co_await won(battle);
    // No wait may come between the win and this line, or the result could appear before the story.
    const Token held = battle.holdEnd();
    co_await tell(battle, std::move(story));
}

StoryLine left(std::string speaker, std::string text) {
    return {.text = std::move(text), .anim = std::move(speaker)};
}

StoryLine right(std::string speaker, std::string text) {
    return {.text = std::move(text), .anim = std::move(speaker), .isLeft = false};
}

bool isStoryDue(const GameEngine& battle) {
    // finishStory() must build the same key, or the story would be told in every battle of the
    // level.
    return !battle.game.data.hasSeen(battle.setup.level + "_STORY");
}

void finishStory(const GameEngine& battle) {
    battle.game.data.markSeen(battle.setup.level + "_STORY");
}

Task playOnce(GameEngine& battle, std::string name, Task (*scene)(GameEngine&)) {
    if (battle.game.data.hasSeen(name)) co_return;
    co_await scene(battle);
    battle.game.data.markSeen(name);
}

Task bark(GameEngine& battle, Barks barks) {
    // Calls and answers are dealt separately. In order, three calls and two answers give the pairs
    // 1-1, 2-2 and 3-1. When shuffled, any answer can follow any call, so each must fit them all.
    DealtTexts calls(battle, barks.texts, barks.isInOrder),
        answers(battle, barks.answers, barks.isInOrder);
    GameUnit* caller = nullptr;
    // Without isOnce this runs until the battle's scope ends.
    while (!calls.isAllHeard() || !barks.isOnce) {
        const auto& occasion = barks.isDying ? MONSTER_DIE : ENEMY_CREATED;
        co_await battle.game.observer.heard(occasion, [&](GameUnit& man) {
            // The filter also carries the unit out of the wait: it stores each unit before testing
            // it, and the one that passes is used below.
            caller = &man;
            const bool isRightType = barks.type == 0 || man.data.type == barks.type;
            return man.team == TEAM_ENEMY && isRightType;
        });
        const Exchange exchange{calls.next(), answers.next()};
        if (barks.isDying) {
            callAndAnswer(*caller, exchange);
        } else {
            // The unit and the lines are copied, because the loop may replace them before the
            // delay is over. `rest` runs from the arrival and not from the shout: with a delay of
            // 60 and a rest of 40, a second call can be on its way before the first is heard.
            battle.scope.after(ticks(barks.delay),
                               [caller, exchange] { callAndAnswer(*caller, exchange); });
        }
        // If `rest` is 0, this doesn't wait at all: even `ticks(0)` would wait for the next tick,
        // and miss a second unit that arrives in the current one.
        if (barks.rest > 0) co_await ticks(barks.rest);
    }
}

Task chatter(GameEngine& battle, std::vector<std::string> texts, Duration period,
             std::function<GameUnit*()> findSpeaker) {
    DealtTexts lines(battle, std::move(texts), false);
    while (true) {
        co_await period;
        // A text is dealt only if there is a speaker, so a period without one skips no line.
        if (GameUnit* speaker = findSpeaker()) say(speaker, lines.next());
    }
}

void addStories(Game& game) {
    const Record file = Record::load(game.folders.data + "/stories.json");
    for (const auto& [name, record] : file.members()) {
        // The talk is read here and kept in the function, so a mistake in the file shows up when
        // scripts are registered, not in the middle of a battle. Each battle gets its own copies
        // of the stories from it.
        game.shared<BattleKinds>().elements.add(
            name, [talk = readTalk(record)](GameEngine& battle, Scope& scope) {
                start(battle, scope, talk);
            });
    }
}

}  // namespace ravel::levels
