#include "battle/hud/SayText.h"

#include "battle/FieldTouches.h"
#include "battle/LevelLoader.h"
#include "battle/units/GameUnit.h"
#include "services/Localization.h"
#include "ui/Counter.h"
#include "ui/Sizes.h"
#include "ui/SmallHelpManager.h"

namespace ravel {
namespace {

// In ticks: the time in which a bubble opens, and the time for reading a text.
constexpr int OPENING = 10;
constexpr int READ_AT_LEAST = 35;
constexpr float READ_PER_CHARACTER = 4;
constexpr float FASTEST_WALK = 5;  // per tick
constexpr Vec2 FACE{50, 50};

/// The speaker's face or body, if it has this size. `mouth` is the tip of his bubble.
Rect below(Vec2 mouth, Vec2 size) { return Rect::around(mouth + Vec2{0, size.y / 2}, size); }

Vec2 bodySize(const Speaker& speaker) {
    constexpr Vec2 SMALLEST{70, 85};
    return SMALLEST * std::max(1.F, speaker.height / SMALLEST.y);
}

/// The area in which bubbles may be shown, in coordinates of their layer: within the screen, below
/// the counters, and not over the groves beside the field.
Rect roomFor(const Group& layer, const ScreenGeometry& screen) {
    const Affine toScreen = layer.contentTransform();
    const float indent = openIndent(screen);
    const Rect field{-indent, -GH, GW + indent, 2 * GH};
    Rect free = screen.visible().intersected(toScreen * field).grown(-6);
    free.top += Counter::SIZE.y * displayScale(screen);
    return toScreen.inverse() * free;
}

void addControls(const Group& group, std::vector<Rect>& boxes) {
    for (const Ref<Node>& node : group.children()) {
        if (!node->isVisible) continue;
        if (node->isControl && node->isTouchable()) {
            boxes.push_back(node->contentBounds());
        } else if (const auto* inner = dynamic_cast<const Group*>(node.get())) {
            addControls(*inner, boxes);
        }
    }
}

/// Returns the middle of the place for a new bubble: straight above the speaker, or the nearest
/// place around him where it hides less. It avoids everything on the field that the player can tap,
/// even if that isn't registered in `battle.room`.
Vec2 placeFor(const GameEngine& battle, const Group& bubble, Vec2 size, const Rect& body) {
    constexpr float HIGHER = 100, GAP = 4;
    const Group& layer = *bubble.parent();
    const Vec2 overHead{body.centre().x, body.top - size.y / 2};
    const Rect nearby{body.left - GAP - size.x, body.top - size.y - HIGHER,
                      body.right + GAP + size.x, body.bottom + GAP + size.y};
    const Rect visible = nearby.intersected(roomFor(layer, battle.game.screen));
    std::vector<Rect> taken = battle.room.takenFrom(bubble, ScreenRoom::Use::Words);
    addControls(*battle.subBackModel, taken);
    const Affine toField = layer.contentTransform().inverse();
    for (Rect& box : taken) box = toField * box;
    return freePlace(Rect::around(overHead, size), visible.isEmpty() ? nearby : visible, taken);
}

/// True if the player can see the face, or could do so by panning or zooming out. While he doesn't
/// see the speaker, the bubble stays at the edge of the screen.
bool isInPicture(const GameEngine& battle, Vec2 mouth) {
    return battle.touches().zoom.content().contains(below(mouth, FACE).centre());
}

/// True if neither the edge of the picture nor a portrait or button covers a part of the face, now
/// or in a moment.
bool isFaceFree(const GameEngine& battle, Vec2 mouth) {
    constexpr float NEAR = 40;
    std::vector<Rect> controls;
    addControls(*battle.mcMenuContainer, controls);
    const Rect face = below(mouth, FACE);
    const Rect around = battle.mcEffectsContainer->contentTransform() * face.grown(NEAR);
    return battle.touches().zoom.content().contains(face) && hiddenArea(around, controls) == 0;
}

/// Waits until the face of a speaker who is just coming can be seen. Gives up if he stays outside
/// the picture for long.
Task waitUntilSeen(const GameEngine& battle, const Speaker& speaker) {
    constexpr int LONGEST = 300;
    std::optional<Vec2> before;
    for (int tick = 0; tick < LONGEST; ++tick) {
        const std::optional<Vec2> mouth = speaker.mouth();
        if (!mouth) co_return;
        const bool isStanding = mouth == before;
        if (isInPicture(battle, *mouth) && (isStanding || isFaceFree(battle, *mouth))) co_return;
        before = mouth;
        co_await ticks(0);
    }
}

Task speak(GameEngine& battle, Speaker speaker, std::string words) {
    co_await waitUntilSeen(battle, speaker);
    const std::optional<Vec2> start = speaker.mouth();
    if (!start || !isInPicture(battle, *start)) co_return;

    Group& layer = *battle.mcEffectsContainer;
    Localization& texts = battle.game.texts;
    const float characters = texts.characterCount(words);
    const int duration = READ_AT_LEAST + static_cast<int>(READ_PER_CHARACTER * characters);
    Scope shown(battle.scope);
    const auto bubble = shown.own(layer.add<Group>());
    bubble->name = "help";
    const auto inner = bubble->add<Group>();
    const float lineWidth = characters < 20 ? 22 * characters : 280;
    const TextStyle style = texts.light(18).wrapped(lineWidth).evened();
    const auto text = inner->add<Text>(std::move(words), style);
    const Vec2 size = text->localBounds().size() + Vec2{20, 16};
    addPlate(*inner, Rect::around({}, size), 8);
    battle.room.take(bubble, ScreenRoom::Use::Words, Rect::around({0, -size.y / 2}, size));

    const auto body = shown.own(layer.add<Group>());
    body->setPosition(*start);
    battle.room.take(body, ScreenRoom::Use::Passing, below({}, bodySize(speaker)));

    const Props folded{.y = 0, .scale = 0.3F, .alpha = 0};
    inner->y = -size.y / 2;
    shown.tweenFrom(inner, ticks(OPENING), folded);
    shown.tween(inner, ticks(OPENING), folded, {.delay = duration - OPENING});
    const float scale = thumbScale(battle.game.screen);
    bubble->setScale(scale);
    Vec2 place = placeFor(battle, *bubble, size * scale, below(*start, bodySize(speaker)));
    const Vec2 aside = place - *start;
    for (int tick = 0; tick < duration; ++tick) {
        const std::optional<Vec2> mouth = speaker.mouth();
        if (!mouth) co_return;
        body->setPosition(*mouth);
        // The bubble never moves faster than a walker, because some speakers jump to an enemy and
        // are back a moment later.
        const Vec2 way = *mouth + aside - place;
        place += way * std::min(1.F, FASTEST_WALK / std::max(1.F, way.length()));
        const Rect box = Rect::around(place, size * scale);
        const Vec2 shift = box.shiftInto(roomFor(layer, battle.game.screen));
        bubble->setPosition(Vec2{place.x, box.bottom} + shift);
        co_await ticks(0);
    }
}

}  // namespace

Speaker::Speaker(GameUnit& man)
    : mouth([&man] { return man.overHead(); }), height(man.position().y - man.overHead().y) {}

Speaker::Speaker(const Ref<Node>& figure, Vec2 tip)
    : mouth([figure, tip]() -> std::optional<Vec2> {
          if (figure->isRemoved()) return std::nullopt;
          return figure->position() + tip;
      }),
      height(-tip.y) {}

Speaker::Speaker(Vec2 place) : mouth([place] { return place; }) {}

Handle sayText(GameEngine& battle, const Speaker& speaker, const std::string& text) {
    return battle.scope.start(speak(battle, speaker, text));
}

}  // namespace ravel
