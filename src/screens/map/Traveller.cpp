/*
 * Shows the hero on the map beside the next thing to do, and moves him when that changes.
 * `nextPlace` is the one source for his position, his target and the arrow over him. `moveOn`
 * decides between a walk along the dots and a fade to the new place, and runs either as a task in
 * the scope of this node. Both tasks end through `arrive`, which restores the standing pose and
 * the arrow.
 */
#include "screens/map/Traveller.h"

#include "model/heroes/HeroDataManager.h"
#include "model/map/MapDefinitions.h"
#include "screens/map/MapNode.h"

namespace ravel {
namespace {

/// From a place to the hero beside it, in front of a ship that lies there, and up to the arrow over
/// it.
constexpr Vec2 BESIDE{-66, 24};
// Together with BESIDE this gives an offset of 0 and -96, so the arrow is centred above the place
// and not above the hero.
constexpr Vec2 ABOVE{66, -120};
constexpr float UNITS_A_SECOND = 160;

/// What is farther away can't be reached on foot.
constexpr float LONGEST_WALK = 500;

bool isBattleToWin(const NodeRecord* place) {
    return place->type == NodeKind::level && place->progress == 0;
}

bool isShutGate(const NodeRecord* place) {
    return place->type == NodeKind::starBridge && !place->isOpen;
}

/// Null while it is still to be revealed.
Ref<MapNode> nextPlace(const MapMenu& map) {
    const std::vector<const NodeRecord*> open = map.game.levels.getLevelsByType();
    // Any unwon level comes before a shut gate, wherever they stand in the list. Within a kind,
    // the search runs backwards, so the last match is taken.
    for (const auto isNext : {isBattleToWin, isShutGate}) {
        const auto next = std::find_if(open.rbegin(), open.rend(), isNext);
        if (next != open.rend()) return map.getLevelByName((*next)->name);
    }
    return nullptr;
}

}  // namespace

Traveller::Traveller(MapMenu& map) : Scoped(map.scope), map_(map) {
    Game& game = map.game;
    const auto& chosen = game.heroes.selectedHeros;
    const std::string hero = chosen.empty() ? "Hero1" : chosen.front();
    const std::string& figure = game.heroes.definitions.getHeroDataFile(hero).figure;
    stand_ = addAt<Image>({0, 6}, game.pictures.get("map/hero-stand"), 0.8F);
    hero_ = game.effects.createAnim(*this, figure, {});
    hero_->setScale(1.15F * hero_->yScale);
    const auto arrow = addAt<Group>(ABOVE);
    scope.tween(arrow->add<Image>(game.pictures.get("map/here"), 0.7F), ms(500), {.y = -12},
                {.ease = Ease::inOutSine, .runs = Motion::FOR_EVER, .isPingPong = true});
    arrow_ = arrow;
    // If nothing is left to do, or the next place isn't revealed yet, he waits at the level that
    // was played last.
    if (const Ref<MapNode> place = nextPlace(map)) {
        setPosition(place->position() + BESIDE);
    } else {
        const std::string& last = game.levels.lastPlayedLevel().name;
        setPosition(game.levels.getLevelDataFile(last).position + BESIDE);
    }
    showArrow();
}

/// Over the battle that he could fight. At the road's end there are words in its place.
void Traveller::showArrow() {
    const Ref<MapNode> place = nextPlace(map_);
    arrow_->isVisible =
        place && place->levelData.name != map_.game.levels.definitions.world().lastLevel;
}

void Traveller::moveOn() {
    const Ref<MapNode> place = nextPlace(map_);
    // Does nothing if he stands there already, so repeated calls start no new movement.
    if (!place || place->position() + BESIDE == position()) return;
    std::vector<Vec2> way;
    bool isOnFoot = true;
    for (const NodeData::Dot& dot : place->levelData.dots) {
        way.push_back(dot.position);
        // A single dot of another kind makes the whole way unfit for walking.
        isOnFoot = isOnFoot && dot.name == "dot";
    }
    way.push_back(place->position() + BESIDE);
    // Checks the distance to the first point of the way, which is the place itself if it has no
    // dots. A way of 900 units can still be walked if its dots begin nearby.
    isOnFoot = isOnFoot && (way.front() - position()).length() < LONGEST_WALK;
    // Sights beside the road that are new, too, have the first word.
    map_.ground.bringIntoView(place->position(), 1000, 2500);
    scope.start(isOnFoot ? walk(std::move(way)) : cross(way.back()));
}

Task Traveller::walk(std::vector<Vec2> way) {
    const Ref<Node> self = shared_from_this();
    // Taken from `yScale`, because `xScale` changes its sign during the walk.
    const float size = hero_->yScale;
    stand_->isVisible = arrow_->isVisible = false;
    hero_->setSequence("run");
    for (const Vec2 point : way) {
        // Turns him towards the next point: a smaller x makes the scale negative and mirrors him,
        // while an equal x leaves him facing right.
        hero_->xScale = std::copysign(size, point.x - x);
        // Gives each stretch a time that fits its length, so the pace stays even: 80 units take
        // half a second.
        const float seconds = (point - position()).length() / UNITS_A_SECOND;
        co_await scope.tween(self, ms(static_cast<int>(1000 * seconds)),
                             {.x = point.x, .y = point.y});
    }
    arrive(size);
}

Task Traveller::cross(Vec2 place) {
    const Ref<Node> self = shared_from_this();
    co_await scope.tween(self, ms(300), {.alpha = 0});
    // The jump and the new pose happen while he is invisible, between the two fades.
    setPosition(place);
    arrive(hero_->yScale);
    co_await scope.tween(self, ms(300), {.alpha = 1});
}

void Traveller::arrive(float size) {
    hero_->xScale = size;
    hero_->setSequence("stay");
    stand_->isVisible = true;
    showArrow();
    // His y has changed, so the things on the map must be sorted again for him to stand correctly
    // before or behind them.
    map_.things().sortByY();
}

}  // namespace ravel
