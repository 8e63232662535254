#include "battle/hud/SayText.h"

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
constexpr Vec2 FACE{50, 50};
constexpr Vec2 OWN_FACE{70, 85};  ///< for the largest speakers

/// The area below the tip of a speaker's bubble, where his face is.
Rect faceBelow(Vec2 mouth, Vec2 size = FACE) {
    return Rect::around(mouth + Vec2{0, size.y / 2 + 1}, size);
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

/// The areas that a bubble must avoid, in coordinates of its layer. Includes everything on the
/// field that the player can tap, even if it isn't registered in `battle.room`.
std::vector<Rect> takenFrom(const GameEngine& battle, const Group& bubble, const Rect& wanted) {
    const Affine toScreen = bubble.parent()->contentTransform();
    std::vector<Rect> taken = battle.room.takenFrom(bubble, toScreen * wanted);
    addControls(*battle.subBackModel, taken);
    for (Rect& box : taken) box = toScreen.inverse() * box;
    return taken;
}

/// The faces of all speakers and heroes, in coordinates of the bubbles' layer.
std::vector<Rect> facesOn(const GameEngine& battle) {
    std::vector<Rect> faces = battle.room.faces();
    const Affine toField = battle.mcEffectsContainer->contentTransform().inverse();
    for (Rect& face : faces) face = toField * face;
    for (const GameUnit* man : battle.manArray()) {
        if (man->isHero && !man->isDead) faces.push_back(faceBelow(man->overHead()));
    }
    return faces;
}

Task speak(GameEngine& battle, Speaker speaker, std::string words) {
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

    const auto face = shown.own(layer.add<Group>());
    battle.room.take(face, ScreenRoom::Use::Face, faceBelow({}));

    const Props folded{.y = 0, .scale = 0.3F, .alpha = 0};
    inner->y = -size.y / 2;
    shown.tweenFrom(inner, ticks(OPENING), folded);
    shown.tween(inner, ticks(OPENING), folded, {.delay = duration - OPENING});
    Vec2 aside;
    for (int tick = 0; tick < duration; ++tick) {
        const std::optional<Vec2> mouth = speaker.mouth();
        if (!mouth) co_return;
        const Rect room = roomFor(layer, battle.game.screen);
        const Rect overHead = Rect::around(*mouth - Vec2{0, size.y / 2}, size);
        const Rect onScreen = Rect::around(overHead.centre() + overHead.shiftInto(room), size);
        face->setPosition(*mouth);
        std::vector<Rect> faces = facesOn(battle);
        faces.push_back(faceBelow(*mouth, OWN_FACE));
        const Vec2 free = freePlace(onScreen, room, takenFrom(battle, *bubble, onScreen), faces);
        const Vec2 wantedAside = free - overHead.centre();
        aside = tick == 0 ? wantedAside : lerp(aside, wantedAside, 0.4F);
        bubble->setPosition(*mouth + aside);
        co_await ticks(0);
    }
}

}  // namespace

Speaker::Speaker(GameUnit& man) : mouth([&man] { return man.overHead(); }) {}

Speaker::Speaker(const Ref<Node>& figure, Vec2 tip)
    : mouth([figure, tip]() -> std::optional<Vec2> {
          if (figure->isRemoved()) return std::nullopt;
          return figure->position() + tip;
      }) {}

Speaker::Speaker(Vec2 place) : mouth([place] { return place; }) {}

Handle sayText(GameEngine& battle, const Speaker& speaker, const std::string& text) {
    return battle.scope.start(speak(battle, speaker, text));
}

}  // namespace ravel
