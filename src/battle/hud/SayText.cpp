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
/// As many as anybody can follow.
constexpr int MOST_AT_ONCE = 3;

struct Bubble final : Group {
    explicit Bubble(Speaker speaker) : speaker(std::move(speaker)) { name = "help"; }

    const Speaker speaker;
};

/// What keeps the bubble in the screen, below the counters and off the groves beside the field, in
/// the units of its layer.
Vec2 shiftInto(const Group& layer, const Rect& box, const ScreenGeometry& screen) {
    const Affine toScreen = layer.contentTransform();
    const float indent = openIndent(screen);
    const Rect field{-indent, -GH, GW + indent, 2 * GH};
    Rect free = screen.visible().intersected(toScreen * field).grown(-6);
    free.top += Counter::SIZE.y;
    return (toScreen * box).shiftInto(free) / toScreen.meanScale();
}

/// How far a bubble must rise to stand clear of the older ones.
float riseOver(const Group& layer, const Node& bubble, const Rect& box) {
    std::vector<Rect> older;
    for (const Ref<Node>& other : layer.children()) {
        if (other.get() == &bubble) break;
        if (other->name == bubble.name) older.push_back(other->bounds());
    }
    // From the lowest up: over one it may meet the next.
    std::ranges::sort(older, std::greater{}, &Rect::bottom);
    float top = box.top;
    for (const Rect& taken : older) {
        const Rect risen{box.left, top, box.right, top + box.height()};
        if (!taken.intersected(risen).isEmpty()) top = taken.top - box.height() - 2;
    }
    return box.top - top;
}

/// Whoever speaks next waits for his turn, and nobody interrupts himself.
bool mustWait(const Group& layer, Vec2 mouth) {
    int talking = 0;
    for (const Ref<Node>& node : layer.children()) {
        const auto* bubble = dynamic_cast<const Bubble*>(node.get());
        if (!bubble) continue;
        if (bubble->speaker.mouth() == mouth) return true;
        ++talking;
    }
    return talking >= MOST_AT_ONCE;
}

Task speak(GameEngine& battle, Speaker speaker, std::string words) {
    Group& layer = *battle.mcEffectsContainer;
    const int length = 35 + 4 * lettersIn(words);
    std::optional<Vec2> mouth = speaker.mouth();
    while (mouth && mustWait(layer, *mouth)) {
        co_await ticks(0);
        mouth = speaker.mouth();
    }
    if (!mouth) co_return;
    Scope shown(battle.scope);
    const auto bubble = shown.own(layer.add<Bubble>(speaker));
    const auto inner = bubble->add<Group>();
    const auto text =
        inner->add<Text>(std::move(words), battle.game.texts.light(18).wrapped(WIDTH).evened());
    const Vec2 size = text->localBounds().size() + Vec2{20, 16};
    addPlate(*inner, Rect::around({}, size), 8);

    const Props folded{.y = 0, .scale = 0.3F, .alpha = 0};
    inner->y = -size.y / 2;
    shown.tweenFrom(inner, ticks(POP), folded);
    shown.tween(inner, ticks(POP), folded, {.delay = length - POP});
    float rise = 0;
    for (int tick = 0; tick < length; ++tick) {
        mouth = speaker.mouth();
        if (!mouth) co_return;
        const Rect box = Rect::around(*mouth - Vec2{0, size.y / 2}, size);
        const Vec2 shift = shiftInto(layer, box, battle.game.screen);
        const float wanted = riseOver(layer, *bubble, Rect::around(box.centre() + shift, size));
        rise = tick == 0 ? wanted : std::lerp(rise, wanted, 0.2F);
        bubble->setPosition(*mouth + shift - Vec2{0, rise});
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
