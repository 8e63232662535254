// The last battle of the spider woods: when Granny Gulp comes, the dialogue around her, and how she
// ends.
#include "battle/Waves.h"
#include "battle/ai/States.h"
#include "battle/ai/UnitOrders.h"
#include "battle/commands/Impacts.h"
#include "battle/commands/UnitQueries.h"
#include "battle/hud/CutScene.h"
#include "battle/units/GameUnit.h"
#include "levels/Actor.h"
#include "levels/UnitTypes.h"
#include "levels/spiderwoods/Granny.h"
#include "levels/spiderwoods/SpiderWoods.h"
#include "services/events/BattleEvents.h"
#include "services/sound/SoundManager.h"

namespace ravel::levels {
namespace {

constexpr int SHEEP_PERIOD = 900;

struct Bang {
    int tick;
    std::string_view sound;
    float shake = 0;
};
/// Sounds and shakes of the screen while Granny's pieces fall to the ground, after she has burst.
constexpr std::array LANDINGS{
    Bang{57, "bang"},
    Bang{87, "minotaur_land", 3},
    Bang{87, "sndBrutalDeath"},
    Bang{93, "minotaur_land", 3},
    Bang{104, "minotaur_land", 3},
    Bang{104, "sndBrutalDeath"},
    Bang{108, "sndBrutalDeath"},
    Bang{122, "sndBrutalDeath"},
    Bang{126, "minotaur_land", 3},
    Bang{126, "sndBrutalDeath"},
    Bang{142, "minotaur_land", 3},
    Bang{142, "sndBrutalDeath"},
};

// ---- Lady Lace warns the player, once per save

/// The heroes walk in from the left, in a slanting row. A hero's place in it is his place in the
/// list of all units.
void letHeroesWalkIn(GameEngine& battle) {
    constexpr float GOAL = 392;  // x position, between the messenger and Lady Lace
    const float outside = -battle.game.screen.INDENT - 30;
    float step = 0;
    for (GameUnit* man : std::vector(battle.manArray())) {
        step += 30;
        if (!man->isHero) continue;
        man->setPosition({outside + step, GH / 2 - step});
        man->addUrgentState(MoveState(*man, {GOAL - step, GH / 2 + step}, {.isStayPoint = true}));
    }
}

Task playWarning(GameEngine& battle, std::shared_ptr<Granny> granny) {
    CutScene& bars = battle.cutScene();
    const float aside = battle.game.screen.INDENT + 30;
    const Actor lace(battle, LADY, SCREEN_CENTRE);
    lace.figure->xScale *= 1.4F;
    lace.figure->yScale *= 1.4F;
    const std::array guests{Actor(battle, TRAVELLER, {682, 484}),
                            Actor(battle, TRAVELLER, {712, 284}), Actor(battle, LADY, {592, 459}),
                            Actor(battle, LADY, {612, 334})};
    const Actor messenger(battle, LADY, {-aside, GH / 2});
    letHeroesWalkIn(battle);
    bars.addRect();
    co_await messenger.runTo({262, GH / 2}, 240);
    bars.hideRect();
    co_await tell(battle, {left("HelpHero", "spiders_boss_pre_1"),
                           right("SpiderBigWhite", "spiders_boss_pre_2"),
                           left("HelpPrincesHappy", "spiders_boss_pre_3"),
                           right("SpiderBigWhite", "spiders_boss_pre_4")});

    bars.addRect();
    co_await ticks(30);
    battle.scope.after(ticks(31), [lace] { lace.figure->removeSelf(); });
    co_await granny->arrive(Granny::EATING);
    granny->letUnitsReact();
    co_await granny->playAnimation("boo");
    for (const Actor& guest : guests) guest.leave({GW + aside, guest.position().y}, 180);
    messenger.leave({-aside, GH / 2}, 180);
    co_await granny->sayText("spiders_boss_pre_spider_1");
    bars.hideRect();
    co_await tell(
        battle,
        {right("HelpHeroCool", "spiders_boss_pre_5"), left("HelpPrinces", "spiders_boss_pre_6"),
         right("HelpHero", "spiders_boss_pre_7"), left("HelpPrincesHappy", "spiders_boss_pre_8")});
    bars.addRect();
    co_await granny->sayText("spiders_boss_pre_spider_2");
    bars.hideRect();
    co_await granny->leave();
    finishStory(battle);
}

// ---- the last wave

Task sendSheep(GameEngine& battle) {
    while (true) {
        GameUnit& sheep = *battle.createMan(
            {.type = Granny::FIZZY_SHEEP, .team = TEAM_PLAYER, .position = {GW / 2, GH + 50}});
        moveCommand(sheep, {GW / 2, GH - 100}, {.isStayPoint = true});
        co_await ticks(SHEEP_PERIOD);
    }
}

/// Called when the last wave starts, or earlier if the player wins earlier. From now on Granny
/// stays until she has eaten one of the sheep; that wins the battle, see `playDinner`.
void startLastCourse(GameEngine& battle, Granny& granny) {
    granny.stayForGood();
    battle.scope.start(sendSheep(battle));
}

/// A win isn't final until Granny has eaten a sheep. Meanwhile the player can still lose, and then
/// the battle ends at once.
Task holdWinUntilEaten(GameEngine& battle, std::shared_ptr<Granny> granny, Handle dinner) {
    co_await nearlyWon(battle);
    const Token held = battle.holdOutcome();
    if (!granny->isStaying()) startLastCourse(battle, *granny);
    const auto isLost = [&battle] { return battle.lives() == 0; };
    co_await firstOf(dinner, until(isLost));
}

// ---- the end

Task rumble(GameEngine& battle) {
    static constexpr std::array POPS{
        "puff",          "magic_rabbit_exp1", "magic_rabbit_exp2", "magic_rabbit_exp3",
        "sndBarrelBoom", "sndBarrelExplosion"};
    SoundManager& sounds = battle.game.sounds;
    for (int pop = 0; pop < 20; ++pop) {
        const std::string sound = battle.visualRandom.pick(POPS);
        sounds.tPlaySound(battle.scope, sound, battle.visualRandom.integer(10, 60));
    }
    int lastTick = 0;
    for (const Bang& bang : LANDINGS) {
        if (bang.tick > lastTick) co_await ticks(bang.tick - lastTick - 1);
        lastTick = bang.tick;
        sounds.playSound(bang.sound);
        if (bang.shake > 0) shaker(battle, {.dy = bang.shake});
    }
}

Task burstWithFizz(GameEngine& battle, Ref<BoneSprite> granny) {
    battle.playSound("boss_spider_death");
    granny->setSequence("death");
    granny->isLooping = false;
    battle.scope.start(rumble(battle));
    co_await ticks(55);
    createFlash(battle, granny->position(), {.scale = 5});
    shaker(battle, {.dy = 30});
    flashScreen(battle, {.fadeIn = 200, .hold = 300, .fadeOut = 600});
    co_await ticks(20);
    // Without this her pieces might fall outside the screen.
    granny->setPosition(SCREEN_CENTRE);
}

Task tellEnding(GameEngine& battle) {
    const Token held = battle.holdEnd();
    co_await tell(battle, {left("HelpHeroCool", "spiders_boss_last_3")});
}

Task playDinner(GameEngine& battle, std::shared_ptr<Granny> granny) {
    if (isStoryDue(battle)) co_await playWarning(battle, granny);
    co_await granny->visitUntilFizzing();
    co_await burstWithFizz(battle, granny->figure());
    if (battle.lives() == 0) co_return;
    battle.decide(true);
    bigBumCommand(battle, {}, [](GameUnit& man) { man.deleteIt(); });
    battle.scope.start(tellEnding(battle));
}

}  // namespace

void grannysDinner(GameEngine& battle, Scope& scope) {
    const auto granny = std::make_shared<Granny>(battle);
    const Handle dinner = scope.start(playDinner(battle, granny));
    scope.start(holdWinUntilEaten(battle, granny, dinner));
    const int last = battle.waves().waveCount();
    scope.start(tellAtWave(
        battle, last,
        {right("HelpPrinces", "spiders_boss_last_1"), left("HelpHero", "spiders_boss_last_2")}));
    const auto inviteGranny = [&battle, granny](const WaveStart& start) {
        if (start.wave == 1 || start.wave == 5) granny->invite(5, Granny::Mood::Hunt);
        if (start.wave == 3) granny->invite(10, Granny::Mood::Stamp);
        if (start.wave == start.waveCount) startLastCourse(battle, *granny);
    };
    battle.game.observer.addEventListener(scope, START_WAVE, inviteGranny);
}

}  // namespace ravel::levels
