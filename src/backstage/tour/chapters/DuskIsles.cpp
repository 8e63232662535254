// Scenes in the battles of the dusk isles: rain, a quarrel, a sword that swallows people, a
// ceremony, and the end of the story.
#include "backstage/tour/Extras.h"
#include "backstage/tour/StoryShows.h"
#include "battle/Waves.h"

namespace ravel::chapters {
namespace {

// Plays one battle per show and films the field or reads the story at chosen moments. The shows
// don't wait for a battle to run its full course: they announce a wave by number, kill the enemies
// or decide the result, and then film what follows. The small helpers act on the current battle,
// so a show has to open its battle before it calls them. The constants at the end tie each show to
// the name of its level.
void putKnights(GameEngine& battle) {
    for (int i = 0; i < 12; ++i) {
        // Makes two rows of six. The whole-number division must come before the cast, or the rows
        // would slant: i = 7 gives column 1 and row 1, so an offset of (-120, 100).
        const Vec2 aside{static_cast<float>(i % 6) * 80 - 200, static_cast<float>(i / 6) * 100};
        putKnight(battle, SCREEN_CENTRE + Vec2{0, 180} + aside);
    }
}

void killEnemies(GameEngine& battle) {
    // Walks a copy of the list, so the loop stays valid even if a death changes the battle's own
    // list.
    for (GameUnit* man : std::vector(battle.manArray())) {
        if (man->team == TEAM_ENEMY && !man->isDead) man->death();
    }
}

// Decides the battle as won at once, for the scenes that follow a victory.
void win(Tour& tour) { tour.battle().decide(true); }

void grief(Tour& tour) {
    openScene(tour, "darkElf1");
    filmField(tour, "grief", ms(32'000));
    tour.picture("rain", ms(2500));
    putKnights(tour.battle());
    for (int i = 0; i < 8; ++i)
        tour.battle().createMan(
            {.type = SMALL_ORC, .position = {200 + 50 * static_cast<float>(i), 500}});
    // Waves are announced by number, so the wave count stands for the last one.
    announceWave(tour.battle(), tour.battle().waves().waveCount());
    tour.wait(ms(13'500));
    filmPlace(tour, "hers", {880, 250}, ms(3000));
}

void quarrel(Tour& tour) {
    openBattle(tour, "darkElf2");
    readStory(tour, "quarrel");
    announceWave(tour.battle(), 3);
    readStory(tour, "invited");
    win(tour);
    readStory(tour, "nim");
}

void takenBack(Tour& tour) {
    openBattle(tour, "darkElf4");
    readStory(tour, "souvenir");
    filmPlace(tour, "souvenir-hovers", {570, 350}, ms(10'000));
    win(tour);
    filmPlace(tour, "souvenir-taken", {620, 330}, ms(8000));
    readStory(tour, "chairs");
}

void ceremony(Tour& tour) {
    openBattle(tour, "darkElf6");
    putKnights(tour.battle());
    filmField(tour, "ritual-entrance", ms(24'000));
    filmPlace(tour, "ritual-behead", {440, 200}, ms(16'000));
    filmField(tour, "ritual-head", ms(6000));
    tour.waitFor("dream", ms(300'000));
    filmPlace(tour, "ritual-knight-has-enough", {440, 200}, ms(48'000));
    tour.waitFor("dream", ms(200'000));
    filmPlace(tour, "ritual-break", {440, 200}, ms(60'000));
    GameEngine& battle = tour.battle();
    // Being on the last wave isn't enough: isWaveGoTime() must hold as well, so the loop below may
    // go on for some rounds after the number is reached.
    const auto isLastWave = [&battle] {
        return battle.waves().isWaveGoTime() &&
               battle.waves().currentWave() == battle.waves().waveCount();
    };
    while (!isLastWave()) {
        killEnemies(battle);
        battle.waves().startNextWave();
        tour.wait(ms(1000));
    }
    filmPlace(tour, "ritual-sword", {550, 200}, ms(24'000));
    tour.waitFor("the battle ends", [&battle] { return battle.result().has_value(); }, ms(60'000));
}

void finale(Tour& tour) {
    openBattle(tour, "darkElf7");
    readStory(tour, "sorry");
    putKnights(tour.battle());
    announceWave(tour.battle(), 1);
    tour.wait(ms(9500));
    filmField(tour, "witches", ms(8000));
    announceWave(tour.battle(), 9);
    filmField(tour, "brother", ms(24'000));
    GameEngine& battle = tour.battle();
    for (GameUnit* man : std::vector(battle.manArray())) {
        // Strikes with damage of a million instead of calling death() as killEnemies does, so the
        // enemies fall through the handling of damage.
        if (man->team == TEAM_ENEMY) man->haveDemage({.damage = 1e6});
    }
    filmField(tour, "brother-falls", ms(6000));
    tour.waitFor("the battle ends", [&battle] { return battle.result().has_value(); });
}

const StoryShow GRIEF{"darkElf1", grief};
const StoryShow QUARREL{"darkElf2", quarrel};
const StoryShow SOUVENIR{"darkElf4", takenBack};
const StoryShow CEREMONY{"darkElf6", ceremony, true};
const StoryShow FINALE{"darkElf7", finale, true};

}  // namespace
}  // namespace ravel::chapters
