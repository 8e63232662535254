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

/// What a bubble covers only if there is no other place, in coordinates of its layer: the faces of
/// all speakers and heroes, and other bubbles, because these would have to move. The space above
/// those counts as well, because bubbles are read from top to bottom.
std::vector<Rect> sparedBy(const GameEngine& battle, const Group& bubble) {
    using enum ScreenRoom::Use;
    std::vector<Rect> spared = battle.room.othersOf(Face, bubble);
    for (Rect words : battle.room.othersOf(Words, bubble)) {
        words.top = std::min(words.top, 0.F);
        spared.push_back(words);
    }
    const Affine toField = battle.mcEffectsContainer->contentTransform().inverse();
    for (Rect& box : spared) box = toField * box;
    for (const GameUnit* man : battle.manArray()) {
        if (man->isHero && !man->isDead) spared.push_back(faceBelow(man->overHead()));
    }
    return spared;
}

/// True if the face is in the picture when the whole field is shown. While the player has zoomed
/// in, the bubbles of those whom he doesn't see stay at the edge of the screen.
bool isInPicture(const GameEngine& battle, Vec2 mouth) {
    return battle.game.screen.visible().contains(faceBelow(mouth).centre());
}

/// True if neither the edge of the picture nor a portrait or button covers a part of the face, now
/// or in a moment.
bool isFaceFree(const GameEngine& battle, Vec2 mouth) {
    constexpr float NEAR = 40;
    std::vector<Rect> controls;
    addControls(*battle.mcMenuContainer, controls);
    const Rect face = faceBelow(mouth);
    const Rect around = battle.mcEffectsContainer->contentTransform() * face.grown(NEAR);
    return battle.game.screen.visible().contains(face) && hiddenArea(around, controls) == 0;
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
        co_await ticks(1);
    }
}

/// The place of a bubble beside its speaker. If the bubble always took the best place, it would
/// jump around while others walk and talk. So it keeps its place until it hides more than before.
class BubblePlace {
public:
    BubblePlace(const GameEngine& battle, const Group& bubble, Vec2 size)
        : battle_(battle), bubble_(bubble), size_(size) {}

    /// Called once a tick. Returns the middle of the bubble's lower edge.
    Vec2 beside(Vec2 mouth) {
        const Rect room = roomFor(*bubble_.parent(), battle_.game.screen);
        const auto inRoom = [&](Vec2 centre) {
            return centre + Rect::around(centre, size_).shiftInto(room);
        };
        const Rect overHead = Rect::around(inRoom(mouth - Vec2{0, size_.y / 2}), size_);
        const std::vector<Rect> taken = takenFrom(battle_, bubble_, overHead);
        const Rect face = faceBelow(mouth, OWN_FACE);
        const auto hiddenAt = [&](Vec2 centre) {
            const Rect box = Rect::around(centre, size_);
            return hiddenArea(box, taken) + hiddenArea(box, {face});
        };
        const bool isNew = !isPlaced_;
        if (isNew || hiddenAt(inRoom(mouth + aside_)) > hidden_ + 1) {
            std::vector<Rect> spared = sparedBy(battle_, bubble_);
            spared.push_back(face);
            const Vec2 best = freePlace(overHead, room, taken, spared);
            aside_ = best - mouth;
            hidden_ = hiddenAt(best);
            isPlaced_ = true;
        }
        const Vec2 goal = inRoom(mouth + aside_) - mouth;
        shown_ = isNew ? goal : lerp(shown_, goal, 0.4F);
        return mouth + shown_ + Vec2{0, size_.y / 2};
    }

private:
    const GameEngine& battle_;
    const Group& bubble_;
    const Vec2 size_;
    bool isPlaced_ = false;
    float hidden_ = 0;    ///< area that the bubble covered when it was placed
    Vec2 aside_, shown_;  ///< from the speaker's mouth to the bubble's centre
};

Task speak(GameEngine& battle, Speaker speaker, std::string words) {
    co_await waitUntilSeen(battle, speaker);
    if (const auto mouth = speaker.mouth(); !mouth || !isInPicture(battle, *mouth)) co_return;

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
    const float scale = thumbScale(battle.game.screen);
    bubble->setScale(scale);
    BubblePlace place(battle, *bubble, size * scale);
    for (int tick = 0; tick < duration; ++tick) {
        const std::optional<Vec2> mouth = speaker.mouth();
        if (!mouth) co_return;
        face->setPosition(*mouth);
        bubble->setPosition(place.beside(*mouth));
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
