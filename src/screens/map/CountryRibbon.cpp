/*
 * Checks every 5 frames which land to name, and swaps the text on a ribbon that slides in from
 * above. update() picks the point to look at and asks countryAt() for the nearest land. If that is
 * a new one, change() runs as a task, and further checks do nothing until it is over.
 */
#include "screens/map/CountryRibbon.h"

#include "model/map/LevelsManager.h"
#include "model/map/MapDefinitions.h"
#include "services/Localization.h"
#include "ui/Edges.h"

namespace ravel {
namespace {

constexpr Vec2 SIZE{330, 62};
constexpr float HIDDEN = -50;
constexpr float SHOWN = 34;
/// A land is not named while the map moves by more than so many units in 5 frames.
constexpr float FAST = 25;

// A land can have several points, and the nearest point of all decides. Of two equally near, the
// first one found wins. Without any points the result is empty.
std::string countryAt(const World& world, Vec2 point) {
    std::string nearest;
    float least = std::numeric_limits<float>::max();
    for (const auto& [name, points] : world.countries) {
        for (const Vec2 middle : points) {
            if (dist2(point, middle) >= least) continue;
            least = dist2(point, middle);
            nearest = name;
        }
    }
    return nearest;
}

}  // namespace

CountryRibbon::CountryRibbon(Game& game, Ref<Group> ground, Ref<Node> traveller)
    : Scoped(game.scope),
      game_(game),
      ground_(std::move(ground)),
      traveller_(std::move(traveller)) {
    setPosition({game.screen.left() + game.screen.SAFE_X + SIZE.x / 2 + 14, game.screen.SAFE_Y});
    keepAtEdge(game, *this, Edge::Left);
    ribbon_ = addAt<Group>({0, HIDDEN});
    ribbon_->add<Panel>(game.pictures.get("map/plate-country"), SIZE);
    words_ =
        ribbon_->addAt<Text>({0, -3}, "", game.texts.light(27, Face::Title).fitted(SIZE.x - 96));
    scope.every(frames(5), [this] { update(); });
}

void CountryRibbon::update() {
    if (changing_.isActive()) return;
    const Vec2 place = ground_->position();
    // The exchange stores the new position for the next check, so it must run even if the
    // traveller is in sight and the speed doesn't matter.
    const bool isFast = (place - std::exchange(seen_, place)).length() > FAST;
    const World& world = game_.levels.definitions.world();
    const Vec2 traveller = traveller_->localToContent({});
    const bool isHere = game_.screen.visible().contains(traveller);
    if (!isHere && isFast) return;
    const std::string country =
        countryAt(world, ground_->contentToLocal(isHere ? traveller : SCREEN_CENTRE));
    if (country == country_) return;
    // Noted before the ribbon moves, so that the check after the change compares with the new
    // land.
    country_ = country;
    changing_ = scope.start(change(country));
}

// Takes the name by value, because the task outlives the local variable in update(). The text
// changes only while the ribbon is out of sight.
Task CountryRibbon::change(std::string country) {
    if (ribbon_->y > HIDDEN) co_await scope.tween(ribbon_, ms(200), {.y = HIDDEN});
    words_->setText(game_.texts.getText("country_" + country));
    co_await scope.tween(ribbon_, ms(300), {.y = SHOWN}, {.ease = Ease::outBack});
}

}  // namespace ravel
