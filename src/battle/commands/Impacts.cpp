/*
 * Creates the short effects of blasts and landings. Nodes are added to one of the battle's layers,
 * and tweens or coroutines on its scope animate them after the call has returned; bombBlast and
 * popBlast combine the smaller effects. Overlapping calls are handled in two ways: each shake
 * remembers its own offset and takes back only that, while flashScreen looks in the layer for a
 * running flash of the same colour.
 */
#include "battle/commands/Impacts.h"

#include "battle/GameEngine.h"
#include "engine/Shape.h"

namespace ravel {
namespace {

/// Moves objects away from their positions. The destructor moves them back.
class Displacement {
public:
    Displacement(std::vector<Ref<Node>> nodes, bool isWholeField)
        : nodes_(std::move(nodes)), isWholeField_(isWholeField) {}
    // A copy would move the nodes back a second time in its destructor.
    Displacement(const Displacement&) = delete;
    Displacement& operator=(const Displacement&) = delete;
    // Also runs when a shake is cancelled, because the object lives in the coroutine's frame.
    ~Displacement() { moveTo({}); }

    /// If the whole field is moved, it also grows a little; otherwise its edge would become
    /// visible.
    void moveTo(Vec2 displacement) {
        const float distance = std::max(std::abs(displacement.x), std::abs(displacement.y));
        // An edge GH / 2 from the centre moves outwards by exactly `distance`, which covers the
        // shift. Scaling starts at the nodes' origin, so the centre's own movement is subtracted
        // below: for a centre at 400 and a growth of 0.01, that is 4.
        const float growth = isWholeField_ ? distance / (GH / 2) : 0;
        const Vec2 offset = displacement - SCREEN_CENTRE * growth;
        for (const Ref<Node>& node : nodes_) {
            // Replaces only this object's earlier share, so that movements made by other code
            // remain.
            node->setPosition(node->position() - offset_ + offset);
            node->xScale += growth - growth_;
            node->yScale += growth - growth_;
        }
        offset_ = offset;
        growth_ = growth;
    }

private:
    std::vector<Ref<Node>> nodes_;
    bool isWholeField_;
    Vec2 offset_;
    float growth_ = 0;
};

// Makes four movements of `time` steps each. With a reach of 2 and a time of 2, the displacement
// is 1, 2, 0, -2, -0.5, 1, 0.5, 0, so the last step ends at rest.
Task swingNodes(std::vector<Ref<Node>> nodes, bool isWholeField, Vec2 reach, int time) {
    static constexpr std::array SWINGS{0.F, 1.F, -1.F, 0.5F, 0.F};
    Displacement displacement(std::move(nodes), isWholeField);
    for (std::size_t swing = 1; swing < SWINGS.size(); ++swing) {
        for (int step = 1; step <= time; ++step) {
            co_await ticks(0);
            const float share = static_cast<float>(step) / static_cast<float>(time);
            displacement.moveTo(reach * std::lerp(SWINGS[swing - 1], SWINGS[swing], share));
        }
    }
}

/// The coloured area of a flash. It is wider than any screen, because the window may be resized
/// during the flash.
class Glare final : public Shape {
public:
    explicit Glare(const ScreenFlash& flash)
        : Shape(Vec2{8 * GW, GH}, flash.color), peak(flash.alpha) {
        name = "flash";
    }

    // The alpha changes during the flash, so strengths must be compared by this value.
    const float peak;
};

// Takes the flash by value, because the caller's object may be gone after the first wait.
Task showGlare(Scope& scope, Ref<Glare> light, ScreenFlash flash) {
    co_await scope.tween(light, ms(flash.fadeIn), {.alpha = flash.alpha});
    co_await ms(flash.hold);
    co_await scope.tween(light, ms(flash.fadeOut), {.alpha = 0});
    light->removeSelf();
}

// `time` includes the 15 ticks of growing: with 60, the roots stand still for 45 and then play on.
Task holdRoots(Ref<Sprite> roots, int time) {
    constexpr int GROWN = 15;
    co_await ticks(GROWN);
    roots->pause();
    co_await ticks(time - GROWN);
    roots->play();
}

}  // namespace

Ref<Shape> addShadow(GameEngine& battle, Vec2 place, float radius, Vec2 scale) {
    const auto shadow = battle.scope.own(
        battle.mcBackContainer->addAt<Shape>(place, radius, Color::grey(0.1F, 0.3F)));
    shadow->xScale = scale.x;
    shadow->yScale = scale.y;
    return shadow;
}

void createFlash(GameEngine& battle, Vec2 place, const Flash& flash) {
    Group& parent = flash.parent ? *flash.parent : *battle.mcBackContainer;
    const Ref<Image> light =
        parent.addAt<Image>(place, battle.game.pictures.get("images/Flash.png"));
    light->tint = flash.color;
    light->xScale = 0.8F * flash.scale;
    light->yScale = 0.5F * flash.scale;
    light->alpha = 0.7F;
    const Props faded{
        .xScale = light->xScale * 1.5F, .yScale = light->yScale * 1.5F, .alpha = 0.1F};
    battle.scope.tween(light, ticks(flash.time), faded).then([light] { light->removeSelf(); });
}

void flashScreen(GameEngine& battle, const ScreenFlash& flash) {
    Group& layer = flash.parent ? *flash.parent : *battle.mcMenuContainer;
    float startAlpha = 0;
    for (const Ref<Node>& node : layer.children()) {
        const auto* other = dynamic_cast<const Glare*>(node.get());
        const bool isSameColor = other && other->fill == flash.color;
        if (!isSameColor) continue;
        // While a flash with a peak of 0.8 runs, one of 0.8 or less is dropped. A stronger one
        // continues from the current alpha, so the brightness doesn't jump.
        if (other->peak >= flash.alpha) return;
        startAlpha = other->alpha;
        node->removeSelf();
        break;
    }
    const auto glare = battle.scope.own(layer.addAt<Glare>(SCREEN_CENTRE, flash));
    glare->alpha = startAlpha;
    // Goes behind the layer's other nodes, so that the buttons in the menu layer stay visible.
    glare->toBack();
    battle.scope.start(showGlare(battle.scope, glare, flash));
}

Handle shaker(GameEngine& battle, const Shake& shake) {
    const float dx =
        shake.dx ? *shake.dx : shake.dy / 2 * static_cast<float>(battle.visualRandom.sign());
    // Moves the layers instead of the whole field, because panning and zooming move the whole
    // field.
    std::vector<Ref<Node>> nodes =
        shake.parent ? std::vector{shake.parent} : battle.subBackModel->children();
    // With a time of 0, swingNodes would end without a single step.
    return battle.scope.start(
        swingNodes(std::move(nodes), !shake.parent, {dx, shake.dy}, std::max(1, shake.time)));
}

void createGroundDust(GameEngine& battle, Vec2 place, float scale) {
    constexpr int FADE = 10;
    const Ref<Sprite> clods =
        battle.effects.createEffect(*battle.mcBackContainer, "manEffects/hero4/GroundParticlesFast",
                                    place, {.scale = scale, .facing = battle.visualRandom.sign()});
    // For 40 frames the fade starts at 28 and ends at 38. An animation too short for this fades
    // from its beginning.
    const int fadeStart = std::max(0, clods->numFrames() - FADE - 2);
    battle.scope.tween(clods, ticks(FADE), {.alpha = 0.1F}, {.delay = fadeStart});
}

void bombBlast(GameEngine& battle, Vec2 place, std::string_view effect) {
    battle.createEffect(effect, place, {.facing = battle.visualRandom.sign()});
    createFlash(battle, place);
    shaker(battle);
    createGroundDust(battle, place);
    battle.playSound("sndBarrelExplosion");
}

std::string popSound(GameEngine& battle) {
    return "magic_rabbit_exp" + std::to_string(battle.visualRandom.integer(1, 3));
}

void showPop(GameEngine& battle, Vec2 place) {
    for (const char* effect : {"effFMDust", "effBangY", "effTrashDeath"}) {
        battle.createEffect(effect, place, {.facing = battle.visualRandom.sign()});
        ++place.y;
    }
}

void popBlast(GameEngine& battle, Vec2 place) {
    showPop(battle, place);
    battle.playSound(popSound(battle));
}

void growRoots(GameEngine& battle, Vec2 feet, int time) {
    Group& layer = *battle.mcUnitsContainer;
    battle.effects.createEffect(layer, "effStormBang", feet + Vec2{0, 2}, {.scale = 0.5F});
    const Ref<Sprite> roots = battle.effects.createEffect(layer, "effDlRoots", feet + Vec2{0, 1});
    battle.scope.start(holdRoots(roots, time));
}

void createFallObject(GameEngine& battle, const Ref<Node>& object, const Stuck& stuck) {
    Group& parent = stuck.parent ? *stuck.parent : *battle.mcUnitsContainer;
    // The container is placed where the object enters the ground, so that units in front of this
    // point cover the object.
    const Ref<Container> container = parent.addAt<Container>(object->position(), Vec2{});
    // The lower edge is the ground: with an addDist of 30, whatever lies more than 30 below the
    // object's position is cut off and looks buried.
    container->window = {
        .left = -100, .top = stuck.addDist - 200, .right = 100, .bottom = stuck.addDist};
    container->insert(object);
    // The container has taken over the position, so the object moves to its origin.
    object->setPosition({});
    if (stuck.isRemove) {
        constexpr int FADE_DELAY = 91;
        battle.scope.tween(container, ticks(30), {.alpha = 0.1F}, {.delay = FADE_DELAY})
            .then([container] { container->removeSelf(); });
    }
}

}  // namespace ravel
