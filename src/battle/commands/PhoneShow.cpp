/*
 * Stages three scenes as tasks and tweens that run beside the battle. For two of them a `Phone`
 * moves the battle's layers into a group that can be shrunk, moved and turned, while the battle
 * inside goes on. Its destructor returns them, so its lifetime inside the coroutine is the length
 * of the scene. `pushUnitsDown` needs no phone: it leaves the layers in place and ties its pits
 * and falling copies to the token that it returns. Falling units are always copies, because the
 * real units are deleted at once.
 */
#include "battle/commands/PhoneShow.h"

#include "battle/FieldTouches.h"
#include "battle/commands/AddBlood.h"
#include "battle/commands/CreateManCopy.h"
#include "battle/commands/Flights.h"
#include "battle/commands/UnitQueries.h"
#include "battle/units/GameUnit.h"
#include "engine/Shape.h"
#include "services/sound/SoundManager.h"

namespace ravel {
namespace {

constexpr float HELD_SCALE = 0.62F;
constexpr int PITS = 16;
constexpr float PIT_SCALE = 0.5F;
constexpr float RIM = 80;

/// Adds a row of pits below the bottom edge of the screen.
std::vector<Ref<Image>> addPits(const Game& game, Group& layer) {
    std::vector<Ref<Image>> pits;
    // With a screen 1600 wide, each pit gets 100, so the centres run from left + 50 to left +
    // 1550.
    const float pitWidth = game.screen.GWS / PITS;
    for (int i = 0; i < PITS; ++i) {
        const float x = game.screen.left() + (static_cast<float>(i) + 0.5F) * pitWidth;
        pits.push_back(layer.addAt<Image>({x, GH + 50}, game.pictures.get("Pit"), PIT_SCALE));
    }
    return pits;
}

// The tweens all start together and nobody waits for them, so the caller goes on while the pits
// move for half a second.
void movePits(Scope& scope, const std::vector<Ref<Image>>& pits, float y) {
    for (const Ref<Image>& pit : pits) scope.tween(pit, ms(500), {.y = y});
}

void spinPits(Scope& scope, const std::vector<Ref<Image>>& pits) {
    // 15 degrees every 50 ms make a full turn in 1.2 seconds. The callback holds its own copy of
    // the handles, because it runs long after this function has returned.
    scope.every(ms(50), [pits] {
        for (const Ref<Image>& pit : pits) pit->rotation += 15;
    });
}

/// Puts the battle's layers into the picture of a phone. The destructor puts them back.
class Phone {
public:
    // The initializers run in the order of the fields: `table` must exist before `touchBlocker_`,
    // which is added to the table's parent.
    explicit Phone(GameEngine& battle)
        : table(battle.subBackModel->parent()->add<Group>()),
          battle_(battle),
          heldEnd_(battle.holdEnd()),
          touchBlocker_(table->parent()->add<TouchArea>()) {
        const ScreenGeometry& screen = battle.game.screen;
        // Must happen before the layers move into `glass`. Afterwards this layer would lie inside
        // the table itself.
        table->putBehind(*battle.subBackModel);
        backdrop = table->addAt<Image>(SCREEN_CENTRE, battle.game.pictures.file(PHONE_BACKDROP));
        backdrop->setSize({screen.GWS, GH});
        // The negative scale flips the picture vertically. Code that resizes it later must
        // multiply the scale, not set it, to keep the flip.
        backdrop->yScale = -backdrop->yScale;
        backdrop->alpha = 0.3F;
        body = table->addAt<Group>(SCREEN_CENTRE);
        // With the pivot and the position both in the middle, the contents keep their screen
        // coordinates at scale 1, and the phone shrinks and turns around its centre. At 0.62, a
        // point 100 right of the centre appears 62 right of it.
        body->pivot = SCREEN_CENTRE;
        // Cuts off the field at the phone's edges, because the field is wider than a narrow screen.
        glass = body->add<Container>(Vec2{});
        glass->window = screen.visible();
        for (const Ref<Group>& layer : layers()) glass->insert(layer);
        // Lies beside `glass`, not in it, so the window doesn't cut off what falls out of the
        // phone.
        top = body->add<Group>();
        addRim({screen.GWS, GH});
        // The pits belong to the table and not to `body`, so they neither shrink nor shake with
        // the phone.
        pits = addPits(battle.game, *table);
        // Blocks touches on the battle, but not on a pause window that opens above it.
        touchBlocker_->swallowTouches();
        battle.touches().clearField();
    }
    // A copy would put the layers back and remove the nodes a second time.
    Phone(const Phone&) = delete;
    Phone& operator=(const Phone&) = delete;
    ~Phone() {
        // The layers must leave before the table is removed, or they would go with it. A layer
        // that has itself been removed already is left alone.
        for (const Ref<Group>& layer : layers()) {
            if (!layer->isRemoved()) layer->putBehind(*table);
        }
        table->removeSelf();
        touchBlocker_->removeSelf();
    }

    Ref<Group> table;  ///< contains everything that this scene shows
    Ref<Group> body;
    Ref<Container> glass;
    Ref<Group> top;  ///< the phone's frame, and units that fall in front of it
    Ref<Image> backdrop;
    std::vector<Ref<Image>> pits;

private:
    void addRim(Vec2 glass) {
        // The outline lies 40 outside the glass on each side, which is half the stroke's width. A
        // stroke centred on it therefore starts at the edge of the glass and covers nothing of the
        // field.
        const Vec2 size = glass + Vec2{RIM, RIM};
        const auto rim = top->addAt<Shape>(SCREEN_CENTRE, size, CLEAR, RIM);
        rim->stroke = Color::hex(0x23262e);
        rim->strokeWidth = RIM;
        const auto edge =
            top->addAt<Shape>(SCREEN_CENTRE, size + Vec2{RIM, RIM}, CLEAR, RIM * 1.5F);
        edge->stroke = Color::hex(0x9aa3b2);
        edge->strokeWidth = 8;
        const auto button = top->addAt<Shape>(SCREEN_CENTRE + Vec2{size.x / 2, 0}, RIM * 0.3F,
                                              Color::hex(0x3a3f4a));
        button->stroke = edge->stroke;
        button->strokeWidth = 4;
        top->addAt<Shape>(SCREEN_CENTRE - Vec2{size.x / 2, 0}, Vec2{10, 90}, Color::hex(0x555c6a),
                          5);
    }
    // The constructor and the destructor both use this list, so each layer that is taken is also
    // returned.
    std::array<Ref<Group>, 3> layers() const {
        return {battle_.subBackModel, battle_.mcMenuContainer, battle_.mcTopMenuLevel};
    }

    GameEngine& battle_;
    // Keeps the battle from ending. As a field it is released after the destructor's body, when
    // the layers are back in place.
    Token heldEnd_;
    Ref<Node> touchBlocker_;
};

// Takes the handle and the blood by value, because the unit that they came from is deleted while
// the task still runs.
Task fallAndBurst(GameEngine& battle, Ref<BoneSprite> copy, AddBlood blood) {
    Random& random = battle.visualRandom;
    const float floor = GH + 260;
    // One millisecond per unit of length, so all copies fall equally fast: from 600 above the
    // floor, it takes 600 ms. The minimum of 1 covers a copy that is already below the floor.
    const auto time = static_cast<int>(std::max(1.F, floor - copy->y));
    battle.scope.tween(copy, ms(time), {.rotation = 360 + random.offset(1, 360)});
    co_await battle.scope.tween(copy, ms(time), {.y = floor});
    // The code below needs the copy's parent, so a copy that was removed during its fall ends the
    // task here.
    if (copy->isRemoved()) co_return;

    Group& layer = *copy->parent();
    const Vec2 landing = copy->position();
    blood.newTop(landing, {.parent = &layer});
    for (int i = 0; i < 3; ++i) {
        const Vec2 aside = random.scatter(10);
        const int side = random.sign();
        blood.newR(landing + aside, side, -90 + random.offset(-45, 45), {.parent = &layer});
    }
    for (const Ref<Image>& part : getParts(*copy, layer)) {
        const Vec2 aside{random.offset(-50, 50), random.offset(1, 100)};
        upDownMove(battle.scope, part, landing + aside, 30).then([part] { part->removeSelf(); });
    }
}

void dropUnits(GameEngine& battle, Group& top, int count) {
    for (GameUnit* man : findUnits(battle, {.order = UnitOrder::Danger, .count = count})) {
        // Bosses and heroes are skipped after the search, so they use up places in `count`: with 5
        // found and one boss among them, 4 fall.
        const bool holdsOn = man->isHero || battle.game.roster.isBoss(man->data.type);
        if (holdsOn) continue;
        // The copy must be made while the unit still exists, and the money paid before it is
        // deleted.
        const Ref<BoneSprite> copy = createManCopy(*man, *battle.mcUnitsContainer);
        copy->moveTo(top);
        man->giveMoney();
        man->deleteIt();
        battle.scope.start(fallAndBurst(battle, copy, AddBlood(*man)));
    }
}

/// The battle shrinks into a phone, and somebody shakes the phone twice. Each time, half of the
/// units fall out of it, past spinning pits at the bottom of the screen.
Task shakeUnitsOutOfPhone(GameEngine& battle, int count) {
    const Phone phone(battle);
    // Declared after `phone` and therefore destroyed before it, so the scene's tweens end before
    // the layers go back.
    Scope scene(battle.scope);
    const Ref<Group>& body = phone.body;
    // Changes only the height and the vertical scale. The horizontal scale has tweens of its own,
    // which run at the same time.
    const auto moveBody = [&](int time, float yFromMiddle, float height, Ease ease) {
        const Props end{.y = GH / 2 + yFromMiddle, .yScale = height};
        return scene.tween(body, ms(time), end, {.ease = ease});
    };
    // Squashes the phone to 0.62 * 0.9 = 0.558 of its height while it drops to 20 below the
    // middle.
    const auto jerkDown = [&] { return moveBody(150, 20, HELD_SCALE * 0.9F, Ease::inBack); };
    // Rounds down, and the second shake takes the rest: 7 units fall as 3 and 4, a single one
    // falls at the second shake.
    const int firstHalf = count / 2;

    battle.playSound("magic_dev_intrusion");
    const Ref<Image>& back = phone.backdrop;
    // Not awaited. The awaited steps below add up to 3950 ms, so the backdrop still grows when the
    // scene ends.
    scene.tween(back, ms(5000), {.xScale = back->xScale * 1.3F, .yScale = back->yScale * 1.3F});
    scene.tween(body, ms(500), {.xScale = HELD_SCALE}, {.ease = Ease::inOutBack});
    co_await moveBody(500, -60, HELD_SCALE, Ease::inOutBack);
    movePits(scene, phone.pits, GH);
    spinPits(scene, phone.pits);
    co_await jerkDown();
    dropUnits(battle, *phone.top, firstHalf);
    co_await moveBody(300, -80, HELD_SCALE, Ease::outBack);
    co_await ms(50);
    co_await jerkDown();
    dropUnits(battle, *phone.top, count - firstHalf);
    co_await moveBody(300, -60, HELD_SCALE, Ease::outBack);
    // Leaves the second half time to fall while the pits are still up.
    co_await ms(1500);
    movePits(scene, phone.pits, GH + 50);
    scene.tween(body, ms(1000), {.xScale = 1}, {.ease = Ease::inOutBack});
    // Ends exactly at the position and scale that the phone started with, so the field doesn't
    // jump when the destructor returns the layers.
    co_await moveBody(1000, 0, 1, Ease::inOutBack);
}

// ---- tennis

constexpr Vec2 FIRST_BALL = SCREEN_CENTRE + Vec2{250, -150};

// The playing field with its paddles and ball. All shapes are in one group, so the destructor
// removes them together.
struct Court {
    explicit Court(Group& layer)
        : field(layer.add<Group>()),
          left(field->addAt<Shape>({100, GH / 2}, PADDLE, WHITE)),
          right(field->addAt<Shape>({GW - 100, GH / 2}, PADDLE, WHITE)),
          ball(field->addAt<Shape>(FIRST_BALL, Vec2{20, 20}, WHITE)) {
        // Dashes of 24 at every 48 form the net, with gaps as long as the dashes.
        for (float y = 0; y < GH; y += 48) field->addAt<Shape>({GW / 2, y}, Vec2{6, 24}, WHITE);
    }
    Court(const Court&) = delete;
    Court& operator=(const Court&) = delete;
    ~Court() { field->removeSelf(); }

    static constexpr Vec2 PADDLE{20, 130};

    Ref<Group> field;
    Ref<Shape> left, right, ball;
};

// The references must stay valid until the rally is over; `turnOffAndOn` awaits it while it holds
// the court.
Task playRally(Scope& scene, SoundManager& sounds, const Court& court) {
    // The ball turns at x = 120, where it touches the left paddle: 100, plus 10 for half the
    // paddle and 10 for half the ball. In the last stroke the ball passes at y = 480, but the
    // right paddle stops at 320 and reaches only down to 385.
    const struct {
        Vec2 ballEnd;
        int time;
        const Ref<Shape>& player;
        float missesBy;
        const char* sound;
    } strokes[]{{{120, 520}, 2000, court.left, 0, "8bitBeep"},
                {{GW - 120, 300}, 1000, court.right, 0, "8bitBeep"},
                {{120, 180}, 2000, court.left, 0, "8bitBeep"},
                {{GW + 20, 480}, 700, court.right, -160, "8bitLose"}};
    for (const auto& [ballEnd, time, player, missesBy, sound] : strokes) {
        // Not awaited: the paddle moves for the same time as the ball, so both arrive together.
        scene.tween(player, ms(time), {.y = ballEnd.y + missesBy}, {.ease = Ease::inOutQuad});
        co_await scene.tween(court.ball, ms(time), {.x = ballEnd.x, .y = ballEnd.y});
        sounds.playSound(sound);
    }
}

Task turnOffAndOn(GameEngine& battle, Callback done) {
    {
        const Phone phone(battle);
        Scope scene(battle.scope);
        // The phone turns in this scene. Its edges can't cut off the field then, so the whole field
        // is shown.
        phone.glass->window = phone.glass->window.grown(2 * GW);
        // The opaque black backdrop becomes the background of the tennis court.
        phone.backdrop->tint = BLACK;
        phone.backdrop->alpha = 1;
        const Props away{.x = FIRST_BALL.x, .y = FIRST_BALL.y, .scale = 0.004F, .rotation = 720};
        co_await scene.tween(phone.body, ms(2000), away, {.ease = Ease::inOutExpo});
        // Even at scale 0.004 the phone would remain as a dot, so it is hidden before the court
        // appears.
        phone.body->alpha = 0;
        battle.playSound("ui_set_buy_card");

        const Court court(*phone.table);
        co_await scene.start(playRally(scene, battle.game.sounds, court));
        // Width plus height is more than the screen's diagonal, which leaves room for the ball's
        // place beyond the right edge.
        const float coversScreen = battle.game.screen.GWS + GH;
        // White and black discs take turns, each growing over the one before. The sixth is black,
        // so the phone fades in on a black screen.
        for (int disc = 0; disc < 6; ++disc) {
            const auto shade = court.field->addAt<Shape>(court.ball->position(), coversScreen,
                                                         disc % 2 ? BLACK : WHITE);
            co_await scene.tweenFrom(shade, ms(250), {.scale = 0.01F});
        }
        // Undoes the flight while the phone is still invisible, and lifts it above the court. At
        // scale 1 it already matches the normal view of the battle.
        phone.body->setPosition(SCREEN_CENTRE);
        phone.body->setScale(1);
        phone.body->rotation = 0;
        phone.body->toFront();
        co_await scene.tween(phone.body, ms(500), {.alpha = 1});
    }
    // Runs after the block has destroyed the phone, so the callback finds the battle's layers back
    // in place.
    if (done) done();
}

}  // namespace

void playTennis(GameEngine& battle, Callback done) {
    battle.scope.start(turnOffAndOn(battle, std::move(done)));
}

Token pushUnitsDown(GameEngine& battle, Group& layer, int team, bool isFriend) {
    // Owns the pits, their spinning and the copies. It is returned as the token, so deleting the
    // token ends them all.
    const auto shown = std::make_shared<Scope>(battle.scope);
    const std::vector<Ref<Image>> pits = addPits(battle.game, *battle.mcMenuContainer);
    for (const Ref<Image>& pit : pits) shown->own(pit);
    movePits(*shown, pits, GH);
    spinPits(*shown, pits);
    const UnitQuery falling{.team = team, .isFriend = isFriend};
    // Unlike `dropUnits`, this makes no exception for bosses or heroes and pays no money. The
    // copies aren't removed when they land, but wait below the screen until the scope ends.
    bigBumCommand(battle, falling, [&](GameUnit& man) {
        constexpr float FLOOR = GH + 400;
        const auto copy = shown->own(createManCopy(man, layer));
        const int time = static_cast<int>(std::max(1.F, FLOOR - copy->y));
        shown->tween(copy, ms(time),
                     {.y = FLOOR, .rotation = 360 + battle.visualRandom.offset(1, 360)});
        man.deleteIt();
    });
    return shown;
}

void shakeThemOut(GameEngine& battle, int count) {
    battle.scope.start(shakeUnitsOutOfPhone(battle, count));
}

}  // namespace ravel
