// Queen Vesper's ceremony beside the road, in which one villager after another is killed. It
// affects the battle in two ways: heads that roll onto the road make soldiers sick; and if the last
// wave is still coming onto the field after a killing, the queen's sword breaks and the battle is
// won.
#include <deque>

#include "battle/Waves.h"
#include "battle/commands/AddBlood.h"
#include "battle/commands/Flights.h"
#include "battle/commands/Impacts.h"
#include "battle/commands/UnitQueries.h"
#include "battle/units/GameUnit.h"
#include "levels/darkislands/DarkIslands.h"
#include "model/heroes/ItemsManager.h"
#include "services/constants/Clips.h"
#include "services/constants/UnitType.h"
#include "services/sound/SoundManager.h"

namespace ravel::levels {
namespace {

constexpr Vec2 ENTRANCE{216, 0};
constexpr Vec2 QUEEN{670, 254};
constexpr Vec2 POST{316, 261};  // where the brute stands
constexpr Vec2 ALTAR{454, 304};
constexpr Vec2 KNIGHT{388, 307};
constexpr Vec2 SWORD{529, 165};
constexpr Vec2 BALL{853, 165};
constexpr int HOVER = 50;
constexpr float OUT_OF_VIEW = -100;
constexpr const char* GLOW = "eff/16RedC";

constexpr Vec2 QUEUE{316, 220};
constexpr Vec2 STEP_BACK{18, 20};   // distance between two villagers in the queue
constexpr Vec2 QUEUE_END{169, 45};  // where new villagers join the queue

class Ritual {
public:
    explicit Ritual(GameEngine& battle);

    Task play();

private:
    Task enter();
    bool isLastWaveComing() const;
    Task bringNext();
    void moveQueue(int time);
    Task decideFate(Ref<BoneSprite> victim);

    Task behead(Ref<BoneSprite> victim);
    Task smash(Ref<BoneSprite> victim);
    Task knockOut();
    Task goToToilet();
    Task breakSword();
    void freeSouls();
    Task freeVillage();

    Ref<BoneSprite> addFigure(std::string_view skin, Vec2 place, std::string_view clip);
    Ref<BoneSprite> addVictim(Vec2 place, std::string_view clip);
    Handle giveOrder(const char* words);
    Task showDream(Ref<Node> dreamer, const char* picture);
    Task hitWithClub();
    void releaseSoul(Vec2 from);
    Ref<Sprite> showAtSword(std::string_view effect, float scale, Vec2 facing = {1, 1});

    GameEngine& battle_;
    const AddBlood blood_;
    const Ref<BoneSprite> queen_, brute_, knight_, ball_;
    const Ref<Group> sword_;
    Ref<Node> glow_;
    std::deque<Ref<BoneSprite>> victims_;
    int kills_ = 0;
};

// ---- figures that walk, hover and fly

void playFromRandomFrame(BoneSprite& figure, std::string_view clip, Random& random) {
    figure.setSequence(clip);
    figure.setFrame(random.integer(1, figure.numFrames()));
}

Task walk(GameEngine& battle, Ref<BoneSprite> figure, Vec2 place, int time) {
    if (figure->animation() != ANIM_RUN)
        playFromRandomFrame(*figure, ANIM_RUN, battle.visualRandom);
    co_await battle.scope.tween(figure, ticks(time), {.x = place.x, .y = place.y});
    playFromRandomFrame(*figure, ANIM_STAY, battle.visualRandom);
}

Task hover(GameEngine& battle, Ref<Node> thing) {
    constexpr int TIME = 150;
    co_await ticks(2 * TIME);
    co_await battle.scope.tween(thing, ticks(TIME), {.y = SWORD.y}, {.ease = Ease::inOutBack});
    battle.scope.tween(thing, ticks(TIME), {.y = SWORD.y - HOVER},
                       {.ease = Ease::inOutBack, .runs = Motion::FOR_EVER, .isPingPong = true});
}

/// A whole village is caught in the glass ball, which shakes now and then.
Task shakeGlassBall(GameEngine& battle, Ref<BoneSprite> ball) {
    while (!ball->isRemoved()) {
        ball->playOnce(ANIM_WAIT);
        co_await clipEnd(ball);
        co_await ticks(battle.visualRandom.integer(150, 300));
    }
}

/// Up to two soldiers near a head that has landed are soon sick for a second.
void makeSick(GameEngine& battle, Vec2 place) {
    const UnitQuery near{.centre = place, .radius = 60, .isFriend = true, .count = 2};
    for (GameUnit* man : findUnits(battle, near)) {
        if (man->isFlying) continue;
        battle.scope.after(ticks(10 + battle.random.integer(1, 30)),
                           [man] { man->addCast("Vomiting", {.time = 30}); });
    }
}

Task dieAndVanish(Ref<BoneSprite> victim) {
    victim->setSequence(ANIM_DEATH);
    co_await clipEnd(victim);
    victim->removeSelf();
}

/// The head flies down to the soldiers, rolls on, and disappears after a while.
Task throwHead(GameEngine& battle, Ref<Sprite> head, Vec2 feet, AddBlood blood) {
    constexpr int FLIGHT = 45;
    SoundManager& sounds = battle.game.sounds;
    const Vec2 neck = head->position();
    const Vec2 landing{512 + battle.random.offset(-200, 200),
                       612 + battle.random.offset(-100, 100)};
    const float direction = landing.x < neck.x ? -1 : 1;
    sounds.playOneOf("pudge_hit");
    battle.scope.tweenBy(head, ticks(FLIGHT - 1),
                         {.rotation = direction * (360 + battle.visualRandom.offset(1, 360))});
    flyingShadow(battle.scope, *battle.mcBackContainer, feet, landing, FLIGHT - 3, 8);
    co_await upDownMoveNew(battle.scope, head, landing, FLIGHT,
                           {.maxScale = 2 * head->yScale, .height = 0.75F});

    battle.mcUnitsContainer->insert(head);
    blood.newTop(landing, {.scale = 0.5F, .withStain = true});
    sounds.playSound("sndBrutalDeath");
    makeSick(battle, landing);
    const Vec2 rest = neck + (landing - neck) * 1.1F;
    battle.scope.tweenBy(head, ticks(FLIGHT), {.rotation = direction * 1080});
    const Handle roll = battle.scope.tween(head, ticks(FLIGHT), {.x = rest.x, .y = rest.y});
    while (roll.isActive()) {
        co_await ticks(0);
        const Vec2 aside = battle.visualRandom.scatter(5);
        if (battle.visualRandom.chance(0.3)) blood.newBot(head->position() + aside, 0.5F);
    }
    co_await battle.scope.tween(head, ticks(30), {.alpha = 0.1F}, {.delay = 900});
    head->removeSelf();
}

// ----

Ritual::Ritual(GameEngine& battle)
    : battle_(battle),
      blood_(battle, UnitType::WARRIOR),
      queen_(addQueen(battle, QUEEN)),
      brute_(addFigure("Dl_ambal", ENTRANCE, ANIM_RUN)),
      knight_(addFigure("Dl_knight", KNIGHT, ANIM_WAIT)),
      ball_(battle.scope.own(battle.effects.createAnim(*battle.mcFireBallsLevel, "Dl_quin_ball",
                                                       {BALL.x, OUT_OF_VIEW}))),
      sword_(battle.scope.own(battle.mcFireBallsLevel->addAt<Group>(Vec2{SWORD.x, OUT_OF_VIEW}))),
      glow_(battle.effects.createAnimation(*sword_, GLOW, {}, {.scale = 2})) {
    const WornPicture& blade = battle.game.itemParts.getItemParts("SwordSoul").front();
    const auto picture = sword_->add<Sprite>(battle.game.pictures.sequence("items", blade.picture));
    picture->setScale(1.25F);
    picture->rotation = 90;
    constexpr int VILLAGERS = 7;
    for (int i = 0; i < VILLAGERS; ++i) {
        const Vec2 place = ENTRANCE - STEP_BACK * static_cast<float>(i);
        victims_.push_back(addVictim(place, ANIM_RUN));
    }
}

Task Ritual::play() {
    battle_.scope.start(hover(battle_, sword_));
    battle_.scope.start(hover(battle_, ball_));
    battle_.scope.start(shakeGlassBall(battle_, ball_));
    co_await enter();
    while (!isLastWaveComing()) co_await bringNext();
    const Token breaking = battle_.waves().awaitBoss();
    co_await breakSword();
    freeSouls();
    co_await freeVillage();
    if (!battle_.isGameOwer()) battle_.decide(true);
}

Task Ritual::enter() {
    co_await ticks(360);
    moveQueue(360);
    co_await walk(battle_, brute_, POST, 240);
    co_await ticks(120);
}

/// True while the last wave is coming onto the field. The ritual checks this only between two
/// victims, so it can miss a short last wave. The player then has to win without this help.
bool Ritual::isLastWaveComing() const {
    const Waves& waves = battle_.waves();
    return waves.isWaveGoTime() && waves.currentWave() == waves.waveCount();
}

/// The brute lifts the first villager of the queue onto the altar, and another one joins the
/// queue's end.
Task Ritual::bringNext() {
    const Ref<BoneSprite> victim = victims_.front();
    victims_.pop_front();
    Scope& scope = battle_.scope;
    const Vec2 lifted = POST + Vec2{30, -40}, carried = POST + Vec2{65, -40};
    brute_->playOnce("take");
    co_await ticks(14);
    victim->setSequence("fly");
    co_await scope.tween(victim, ticks(7), {.x = lifted.x, .y = lifted.y});
    co_await scope.tween(victim, ticks(7), {.x = carried.x, .y = carried.y});
    brute_->pause();
    co_await ticks(60);
    brute_->play();
    co_await scope.tween(victim, ticks(15), {.x = ALTAR.x, .y = ALTAR.y});
    victim->playOnce("getUp", "cry");
    co_await clipEnd(victim);
    moveQueue(60);
    victims_.push_back(addVictim(QUEUE_END, ANIM_STAY));
    co_await ticks(120);
    ++kills_;
    co_await decideFate(victim);
}

void Ritual::moveQueue(int time) {
    Vec2 place = QUEUE;
    for (const Ref<BoneSprite>& victim : victims_) {
        battle_.scope.start(walk(battle_, victim, place, time));
        place = place - STEP_BACK;
    }
}

Task Ritual::decideFate(Ref<BoneSprite> victim) {
    constexpr int KNOCK_OUT_AT = 20, BREAK_AT = 30;
    if (kills_ == KNOCK_OUT_AT) {
        co_await knockOut();
    } else if (kills_ == BREAK_AT) {
        co_await goToToilet();
    } else {
        co_await giveOrder("!!!");
    }
    co_await (kills_ < KNOCK_OUT_AT ? behead(victim) : smash(victim));
}

// ---- how villagers, knight and brute end

/// The knight cuts off the villager's head, which rolls away.
Task Ritual::behead(Ref<BoneSprite> victim) {
    knight_->playOnce("cut", ANIM_WAIT);
    co_await ticks(26);
    const Affine neck = victim->transform() * victim->getPart("HeadCry").value_or(Affine{});
    // `changePart` returns the old pictures, so the head can be read by replacing it for a moment.
    const Sequence face = victim->changePart("HeadD", {});
    victim->changePart("HeadD", face);
    const auto head =
        battle_.scope.own(battle_.mcFireBallsLevel->addAt<Sprite>({neck.tx, neck.ty}, face));
    battle_.scope.start(dieAndVanish(victim));
    victim->setPartVisible("HeadD", false);
    battle_.scope.start(throwHead(battle_, head, victim->position(), blood_));
    releaseSoul(victim->position());
}

Task Ritual::hitWithClub() {
    brute_->playOnce(ANIM_CAST);
    co_await ticks(17);
    battle_.playSound("minotaur_hit");
}

Task Ritual::smash(Ref<BoneSprite> victim) {
    co_await walk(battle_, brute_, ALTAR - Vec2{50, 0}, 120);
    co_await hitWithClub();
    blood_.squash(ALTAR);
    releaseSoul(ALTAR);
    victim->removeSelf();
    co_await clipEnd(brute_);
    brute_->xScale *= -1;
    co_await walk(battle_, brute_, POST, 120);
    brute_->xScale *= -1;
}

/// The brute knocks the knight out and takes over his work.
Task Ritual::knockOut() {
    co_await giveOrder("!!!");
    co_await showDream(knight_, "images/small/DreamHand.png");
    co_await giveOrder(
        // Two literals, because the compiler warns about "??!", which was once a trigraph.
        "???"
        "!!!");
    co_await walk(battle_, brute_, KNIGHT - Vec2{50, 0}, 120);
    co_await hitWithClub();
    blood_.squash(KNIGHT);
    battle_.scope
        .tween(knight_, ticks(20), {.x = KNIGHT.x + 200, .y = OUT_OF_VIEW, .rotation = 540})
        .then([knight = knight_] { knight->removeSelf(); });
    co_await clipEnd(brute_);
}

/// The brute has to go to the toilet, so the ceremony must wait for him.
Task Ritual::goToToilet() {
    constexpr Vec2 TOILET{POST.x + 200, OUT_OF_VIEW};
    SoundManager& sounds = battle_.game.sounds;
    co_await showDream(brute_, "images/small/DreamPee.png");
    co_await giveOrder("...");
    co_await walk(battle_, brute_, TOILET, 300);
    brute_->xScale *= -1;
    co_await ticks(300);
    sounds.playLoopSound("toilet");
    co_await ticks(150);
    sounds.stopLoopSound("toilet");
    co_await walk(battle_, brute_, POST, 300);
    brute_->xScale *= -1;
    co_await giveOrder("!!!");
}

// ---- the sword breaks

Task Ritual::breakSword() {
    constexpr Color PINK{1, 0.7F, 0.7F};
    const Ref<Node> glow = glow_;
    float strength = 0.3F;
    for (const int calm : {50, 40, 30, 20, 10}) {
        co_await battle_.scope.tween(glow, ticks(calm), {.scale = 0.5F}, {.ease = Ease::inOutBack});
        showAtSword("eff/15YStarBang", strength + 0.2F)->rotation =
            battle_.visualRandom.offset(1, 360);
        flashScreen(battle_, {.alpha = strength, .hold = 200, .fadeOut = 300, .color = PINK});
        strength += 0.1F;
        co_await battle_.scope.tween(glow, ticks(10), {.scale = 1.5F}, {.ease = Ease::inOutBack});
    }
    co_await battle_.scope.tween(glow, ticks(5), {.scale = 0.2F}, {.ease = Ease::inBack});
    glow->removeSelf();
    for (const Vec2 facing : {Vec2{1, 1}, {-1, 1}, {1, -1}, {-1, -1}})
        showAtSword("eff/19YFireB", 1.5F, facing);
    showAtSword("eff/15YStarBang", 2);
    flashScreen(battle_, {.fadeIn = 200, .hold = 300, .fadeOut = 600, .color = PINK});
    sword_->stopTweens();
    co_await battle_.scope.tween(sword_, ticks(10), {.y = KNIGHT.y});
}

void Ritual::freeSouls() {
    const Vec2 place = sword_->position();
    Group& layer = *battle_.mcFireBallsLevel;
    const auto beam = battle_.effects.createEffect(layer, "eff/21YLuch", place + Vec2{0, 20});
    beam->yScale *= 2;
    battle_.effects.createEffect(layer, "effGLightUp", place + Vec2{0, 20}, {.scale = 2});
    for (int i = 0; i < 20; ++i) {
        battle_.scope.after(ticks(battle_.visualRandom.integer(11, 40)), [this, place] {
            const auto soul = battle_.scope.own(
                battle_.effects.createAnim(*battle_.mcFireBallsLevel, "Dl_v_soul", place));
            soul->setScale(0.125F);
            const Props away{.x = place.x + battle_.visualRandom.offset(-50, 50),
                             .y = OUT_OF_VIEW,
                             .scale = 1,
                             .alpha = 0.1F};
            battle_.scope.tween(soul, ticks(60), away).then([soul] { soul->removeSelf(); });
        });
    }
    createFallObject(battle_, sword_, {.addDist = 50, .isRemove = false});
    sword_->saturation = 0;
    battle_.scope.start(walk(battle_, brute_, {brute_->x + 200, OUT_OF_VIEW}, 120));
}

/// The glass ball with the village in it moves to the middle of the screen, and then flies away.
Task Ritual::freeVillage() {
    Scope& scope = battle_.scope;
    co_await ticks(90);
    ball_->stopTweens();
    ball_->setPartVisible(GLOW, false);
    scope.tween(ball_, ticks(210), {.x = SCREEN_CENTRE.x}, {.ease = Ease::outElastic});
    co_await scope.tween(ball_, ticks(120), {.y = SCREEN_CENTRE.y}, {.ease = Ease::outBack});
    co_await scope.tween(ball_, ticks(120), {.y = OUT_OF_VIEW, .alpha = 0.1F},
                         {.ease = Ease::inBack});
}

// ---- helpers

Ref<BoneSprite> Ritual::addFigure(std::string_view skin, Vec2 place, std::string_view clip) {
    return battle_.scope.own(
        battle_.effects.createAnim(*battle_.mcUnitsContainer, skin, place, clip));
}

Ref<BoneSprite> Ritual::addVictim(Vec2 place, std::string_view clip) {
    const auto victim = addFigure("Dl_victim", place, clip);
    playFromRandomFrame(*victim, clip, battle_.visualRandom);
    return victim;
}

Handle Ritual::giveOrder(const char* words) {
    return sayText(battle_, Speaker(queen_, {0, -90}), words);
}

Task Ritual::showDream(Ref<Node> dreamer, const char* picture) {
    constexpr int GROW = 20, STAY = 150;
    const auto bubble = battle_.scope.own(battle_.mcFireBallsLevel->addAt<Image>(
        dreamer->position() - Vec2{0, 60}, battle_.game.pictures.get(picture)));
    bubble->name = "dream";
    const Vec2 size = bubble->bounds().size();
    const Vec2 full = bubble->position() + Vec2{size.x, -size.y} / 2;
    const Props folded{
        .x = bubble->x, .y = bubble->y, .scale = 0.2F * bubble->yScale, .alpha = 0.1F};
    bubble->setPosition(full);
    co_await battle_.scope.tweenFrom(bubble, ticks(GROW), folded);
    co_await ticks(STAY);
    co_await battle_.scope.tween(bubble, ticks(GROW), folded);
    bubble->removeSelf();
}

void Ritual::releaseSoul(Vec2 from) {
    const auto soul = battle_.scope.own(
        battle_.effects.createAnim(*battle_.mcFireBallsLevel, "Dl_v_soul", from - Vec2{0, 20}));
    soul->setScale(0.075F);
    battle_.scope.tween(soul, ticks(120), {.x = SWORD.x, .y = SWORD.y, .scale = 1})
        .then([this, soul] {
            soul->removeSelf();
            showAtSword("effEllBang", 1.5F);
            showAtSword("effBluyFlame", 1);
            showAtSword("effBluyFlame", 1, {-1, 1});
            battle_.playSound("healer_bless");
        });
}

Ref<Sprite> Ritual::showAtSword(std::string_view effect, float scale, Vec2 facing) {
    Ref<Sprite> shown =
        battle_.effects.createEffect(*battle_.mcFireBallsLevel, effect, sword_->position());
    shown->xScale = scale * facing.x;
    shown->yScale = scale * facing.y;
    return shown;
}

}  // namespace

void queensRitual(GameEngine& battle, Scope& scope) {
    const auto ritual = std::make_shared<Ritual>(battle);
    scope.keep(ritual);
    scope.start(ritual->play());
}

}  // namespace ravel::levels
