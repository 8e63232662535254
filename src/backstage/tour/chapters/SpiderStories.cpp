// Scenes in the battles of the spider woods: Sir Dunstan's way, his diary, and the boss, Granny
// Gulp.
#include "backstage/tour/Extras.h"
#include "backstage/tour/StoryShows.h"
#include "battle/Waves.h"
#include "levels/StoryManager.h"
#include "services/saves/LoadSave.h"

namespace ravel::chapters {
namespace {

// Stages scenes inside real battles and takes pictures of them at set moments. A scene opens its
// level, reads stories and films places, and where the plot needs a victory it forces one and then
// waits for the result. Granny's scene works differently: it looks for her figure among the
// battle's effects, waits for one animation after another, and lets the battle reach its own end.
// The constants at the bottom bind each scene to the name of its level.
void win(Tour& tour, const std::string& picture) {
    tour.battle().decide(true);
    readStory(tour, picture);
}

// The result is an optional that stays empty until the battle sets it, so the wait ends on any
// outcome, a defeat included.
void waitForResult(Tour& tour) {
    tour.waitFor("the result", [&tour] { return tour.battle().result().has_value(); }, ms(40'000));
}

void woolTrail(Tour& tour) {
    openBattle(tour, "spider1");
    announceWave(tour.battle(), 1);
    readStory(tour, "spider-on-a-hat");
    announceWave(tour.battle(), 3);
    readStory(tour, "diary-found");
    tour.picture("diary-note", ms(2500));
    tour.tap("timeContriller/Note");
    tour.picture("diary-page");
    // The note is already open and its first page pictured when pages 2 to 7 are added. The next
    // loop then taps once for each of these six pages, so both loops must keep the same bounds.
    for (int page = 2; page <= 7; ++page)
        tour.game().shared<StoryManager>().newStory("spiders", page);
    for (int page = 2; page <= 7; ++page) {
        tour.tap(SCREEN_CENTRE);
        tour.picture("diary-page");
    }
    tour.expect(tour.battle().isPause(), "the battle is paused while the player reads");
    tour.tap("buttons/close");
    // The check for the end of the pause comes 900 ms after the tap on the close button, which
    // leaves the window time to go.
    tour.wait(ms(900));
    tour.expect(!tour.battle().isPause(), "the battle goes on");
    tour.battle().decide(true);
    readStory(tour, "wool-trail-end");
    filmField(tour, "sheep-run", ms(6000));
    waitForResult(tour);
}

void widows(Tour& tour) {
    openScene(tour, "spider2");
    readStory(tour, "widows-before");
    filmPlace(tour, "widows", {850, 290}, ms(33'000));
    win(tour, "widows-sock");
    filmPlace(tour, "dunstan-follows", {1000, 500}, ms(20'000));
    waitForResult(tour);
}

// This scene neither decides the battle nor waits for a result, so it ends while the battle is
// still open.
void fullArmour(Tour& tour) {
    openScene(tour, "spider3");
    readStory(tour, "armour-before");
    // The film's size is a share of the visible screen, so the frame keeps the screen's
    // proportions: on 1024 by 768 it is about 410 by 307.
    const Vec2 stage = tour.game().screen.visible().size();
    tour.film("armour-comes", {.centre = [] { return Vec2{820, 384}; },
                               .size = stage * 0.4F,
                               .shots = 24,
                               .framesApart = 20});
    readStory(tour, "armour-after");
}

void critics(Tour& tour) {
    openBattle(tour, "spider4");
    readStory(tour, "critics");
    filmPlace(tour, "critics-leave", {200, 290}, ms(12'000));
    win(tour, "critics-end");
    waitForResult(tour);
}

void darkPath(Tour& tour) {
    openBattle(tour, "spider5");
    readStory(tour, "dark-path");
    filmField(tour, "dark-path-fears", ms(34'000));
}

void teaTime(Tour& tour) {
    openBattle(tour, "spider6");
    readStory(tour, "tea-time");
    win(tour, "tea-time-end");
    waitForResult(tour);
}

void talkingSheep(Tour& tour) {
    openBattle(tour, "Wood3");
    tour.wait(ms(29'000));
    filmPlace(tour, "talking-sheep", {740, 400}, ms(14'000));
}

void crystal(Tour& tour) {
    openBattle(tour, "survivalLevel1");
    // The wave is started from code. The battle then runs for 20 seconds before the crystal is
    // pictured and tapped, so it must be ready by then.
    tour.battle().waves().startNextWave();
    tour.wait(ms(20'000));
    tour.picture("crystal-ready");
    tour.tap("crystal");
    filmPlace(tour, "crystal", {552, 300}, ms(6000));
}

// Looks only at direct children of the container and returns the first bone figure with the boss's
// skin, or null while she isn't there. Nodes of other kinds fail the cast and are passed over.
Ref<BoneSprite> findGranny(const GameEngine& battle) {
    for (const Ref<Node>& node : battle.mcEffectsContainer->children()) {
        const auto figure = std::dynamic_pointer_cast<BoneSprite>(node);
        if (figure && figure->definition().skin == "BossSpider") return figure;
    }
    return nullptr;
}

/// Waits until Granny begins the animation `clip`, and films it.
void filmMove(Tour& tour, const std::string& clip, int framesApart = 3) {
    // The figure is looked up anew at each check, because she may not have arrived when the wait
    // begins. No figure counts as not playing the clip.
    const auto isPlayingClip = [&tour, &clip] {
        const Ref<BoneSprite> figure = findGranny(tour.battle());
        return figure && figure->animation() == clip;
    };
    tour.waitFor(clip, isPlayingClip, ms(180'000));
    const Ref<BoneSprite> granny = findGranny(tour.battle());
    // The lambda keeps its own reference to the figure, so her position can still be asked for if
    // she leaves the container during the film. It is a function and not a point so that the
    // picture can follow her.
    const auto follow = [granny] { return granny->localToContent({}) + Vec2{0, 60}; };
    tour.film("granny-" + clip,
              {.centre = follow, .size = {560, 460}, .shots = 24, .framesApart = framesApart});
}

void granny(Tour& tour) {
    openScene(tour, "spiderBoss");
    filmField(tour, "lace-warns", ms(9000));
    readStory(tour, "lace-story");
    filmField(tour, "granny-comes", ms(9000));
    readStory(tour, "granny-seen");
    filmField(tour, "granny-leaves", ms(6000));
    tour.game().saves.save();

    // The clips are awaited one by one in this order. A clip that plays while an earlier one is
    // still awaited is missed, and must come round again before its own wait of 180 seconds runs
    // out.
    const std::map<int, std::vector<std::string>> moves{
        {1, {"boo", "hi_hi_hi", "right", "jump_eat", "belchs"}},
        {3, {"hit", "jump_hit", "jump_eat"}}};
    for (const auto& [wave, clips] : moves) {
        openBattle(tour, "spiderBoss");
        // The reference is taken after openBattle(), since each pass opens a battle of its own.
        GameEngine& battle = tour.battle();
        for (const Vec2 place : {Vec2{269, 550}, {479, 550}, {579, 620}, {659, 530}, {829, 450}})
            putKnight(battle, place);
        if (wave == 3) putKnight(battle, {552, 383});  // under her foot
        announceWave(battle, wave);
        for (const std::string& clip : clips) filmMove(tour, clip);
    }

    openBattle(tour, "spiderBoss");
    announceWave(tour.battle(), tour.battle().waves().waveCount());
    readStory(tour, "granny-last-wave");
    // The loop runs over a copy of the list, because deleting a unit may change the battle's own
    // list during the iteration.
    for (GameUnit* man : std::vector(tour.battle().manArray())) {
        if (man->isHero) man->deleteIt();
    }
    // With 4 frames between shots, the 24 shots span 23 * 4 = 92 frames, against 69 at the default
    // of 3.
    filmMove(tour, "death", 4);
    readStory(tour, "granny-gone");
    // No victory is forced here, unlike in the scenes that call win(): the result must come from
    // the battle itself after her death.
    waitForResult(tour);
}

const StoryShow SPIDER1{"spider1", woolTrail};
const StoryShow SPIDER2{"spider2", widows};
const StoryShow SPIDER3{"spider3", fullArmour};
const StoryShow SPIDER4{"spider4", critics};
const StoryShow SPIDER5{"spider5", darkPath};
const StoryShow SPIDER6{"spider6", teaTime};
const StoryShow SHEEP{"Wood3", talkingSheep};
const StoryShow CRYSTAL{"survivalLevel1", crystal};
const StoryShow GRANNY{"spiderBoss", granny, true};

}  // namespace
}  // namespace ravel::chapters
