#include "battle/hud/SayText.h"

#include "battle/LevelLoader.h"
#include "battle/units/GameUnit.h"
#include "services/Localization.h"
#include "ui/Counter.h"
#include "ui/SmallHelpManager.h"

namespace ravel {
namespace {

constexpr int POP = 10;  // ticks
constexpr float WIDTH = 280;

/// Where bubbles may be, in the units of their layer: in the screen, below the counters and off the
/// groves beside the field.
Rect roomFor(const Group& layer, const ScreenGeometry& screen) {
    const Affine toScreen = layer.contentTransform();
    const float indent = openIndent(screen);
    const Rect field{-indent, -GH, GW + indent, 2 * GH};
    Rect free = screen.visible().intersected(toScreen * field).grown(-6);
    free.top += Counter::SIZE.y;
    return toScreen.inverse() * free;
}

std::vector<Rect> olderThan(const Node& bubble) {
    std::vector<Rect> older;
    for (const Ref<Node>& other : bubble.parent()->children()) {
        if (other.get() == &bubble) break;
        if (other->name == bubble.name) older.push_back(other->bounds());
    }
    return older;
}

/// The place nearest to `wanted` where a bubble hides none of the others.
Vec2 clearOf(const std::vector<Rect>& others, const Rect& wanted, const Rect& room) {
    const Vec2 half = wanted.size() / 2 + Vec2{2, 2};
    std::vector<float> columns{wanted.centre().x}, rows{wanted.centre().y};
    for (const Rect& other : others) {
        columns.insert(columns.end(), {other.left - half.x, other.right + half.x});
        rows.insert(rows.end(), {other.top - half.y, other.bottom + half.y});
    }
    std::vector<Vec2> places;
    for (const float x : columns) {
        for (const float y : rows) {
            const Rect box = Rect::around({x, y}, wanted.size());
            places.push_back(box.centre() + box.shiftInto(room));
        }
    }
    return *std::ranges::min_element(places, {}, [&](Vec2 place) {
        return std::pair(hiddenArea(Rect::around(place, wanted.size()), others),
                         dist2(place, wanted.centre()));
    });
}

Task speak(GameEngine& battle, Speaker speaker, std::string words) {
    Group& layer = *battle.mcEffectsContainer;
    const int length = 35 + 4 * characterCount(words);
    Scope shown(battle.scope);
    const auto bubble = shown.own(layer.add<Group>());
    bubble->name = "help";
    const auto inner = bubble->add<Group>();
    const auto text =
        inner->add<Text>(std::move(words), battle.game.texts.light(18).wrapped(WIDTH).evened());
    const Vec2 size = text->localBounds().size() + Vec2{20, 16};
    addPlate(*inner, Rect::around({}, size), 8);

    const Props folded{.y = 0, .scale = 0.3F, .alpha = 0};
    inner->y = -size.y / 2;
    shown.tweenFrom(inner, ticks(POP), folded);
    shown.tween(inner, ticks(POP), folded, {.delay = length - POP});
    Vec2 aside;
    for (int tick = 0; tick < length; ++tick) {
        const std::optional<Vec2> mouth = speaker.mouth();
        if (!mouth) co_return;
        const Rect room = roomFor(layer, battle.game.screen);
        const Rect overHead = Rect::around(*mouth - Vec2{0, size.y / 2}, size);
        const Rect box = Rect::around(overHead.centre() + overHead.shiftInto(room), size);
        const Vec2 wanted = clearOf(olderThan(*bubble), box, room) - overHead.centre();
        aside = tick == 0 ? wanted : lerp(aside, wanted, 0.2F);
        bubble->setPosition(*mouth + aside);
        co_await ticks(0);
    }
}

}  // namespace

Speaker::Speaker(GameUnit& man) : mouth([&man] { return man.overHead(); }) {}

Speaker::Speaker(const Ref<Node>& figure, Vec2 mouth)
    : mouth([figure, mouth]() -> std::optional<Vec2> {
          if (figure->isRemoved()) return std::nullopt;
          return figure->position() + mouth;
      }) {}

Speaker::Speaker(Vec2 place) : mouth([place] { return place; }) {}

Handle sayText(GameEngine& battle, const Speaker& speaker, const std::string& text) {
    return battle.scope.start(speak(battle, speaker, text));
}

}  // namespace ravel
