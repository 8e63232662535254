// Shows everything that the theatre can show once: figures, effects, tricks, fields and sounds.
#include "backstage/theatre/Theatre.h"

#include "backstage/tour/Tour.h"
#include "model/heroes/HeroDefinitions.h"

namespace ravel::chapters {
namespace {

using Kind = Theatre::Kind;
using Role = Theatre::Role;

// Runs through the theatre screen so that each listed item is shown once. The screen is opened
// first, then its controls are worked with taps and typed letters, and after that the lists are
// played through, partly by taps and partly by calls to the screen object. How long a figure or an
// effect stays depends on its own length in frames, while fields and sounds get a short fixed
// time.
int longestClip(const AnimationDefinition& figure) {
    int longest = 0;
    for (const auto& [clip, ranges] : figure.clips) {
        for (const auto& range : ranges) longest = std::max(longest, range.last - range.first + 1);
    }
    return longest;
}

// Taps a figure without choosing a list first, so it has to run while the theatre still shows the
// list it opens with. The typed letters are a lower-case part of the name tapped next, such as
// "orksm" for "OrkSmall".
void useControls(Tour& tour) {
    tour.picture("clips");
    tour.game().stage.key({.name = Key::Name::Characters, .characters = "orksm"});
    tour.tap("OrkSmall");
    tour.tap("walk");
    tour.picture("walk");
    tour.tap("fight");
    tour.picture("fight", ms(3000));
    tour.film("blows", {.centre = [] { return BOARDS - Vec2{0, 80}; }, .size = {360, 300}});
    tour.tap("effects");
    tour.game().stage.key({.name = Key::Name::Characters, .characters = "bang"});
    tour.tap("effBMBang");
    tour.picture("effect", frames(4));
    tour.tap("fields");
    tour.tap("Ari1");
    tour.picture("field");
}

void showFigures(Tour& tour, Theatre& theatre) {
    for (const std::string& skin : theatre.namesOf(Kind::Figure)) {
        theatre.show(Kind::Figure, skin);
        // A figure with ranges 1 to 20 and 21 to 50 has lengths 20 and 30, so it stays for 30
        // frames. Both ends of a range count, hence the + 1 in longestClip().
        tour.wait(frames(longestClip(tour.game().animations.getUnitData(skin))));
        // A skin that no unit wears has only its clips to show, so walking and fighting are left
        // out.
        if (!acts::wearerOf(tour.game(), skin)) continue;
        theatre.show(Kind::Figure, skin, Role::Walk);
        tour.wait(frames(10));
        theatre.show(Kind::Figure, skin, Role::Fight);
        tour.wait(ms(6000));
    }
}

void showTricks(Tour& tour, Theatre& theatre) {
    // The names are tapped on the screen, so their list must be open before the loop begins.
    tour.tap("tricks");
    for (const std::string& name : theatre.namesOf(Kind::Trick)) {
        tour.tap(name);
        tour.wait(frames(12));
        tour.film(
            name,
            {.centre = [] { return BOARDS; }, .size = {740, 640}, .shots = 6, .framesApart = 4});
    }
}

void showWardrobes(Tour& tour, Theatre& theatre) {
    const HeroDefinitions& heroes = tour.game().heroDefinitions;
    for (const std::string& hero : heroes.HERO_NAMES) {
        const std::string& skin = heroes.getHeroDataFile(hero).figure;
        theatre.show(Kind::Figure, skin, Role::Items);
        tour.picture("items of " + hero, frames(14));
    }
    // The last hero of the loop is still on the stage with his items, and it is he who changes to
    // the next clip and is filmed.
    tour.tap("next clip");
    tour.film("items at work",
              {.centre = [] { return BOARDS; }, .size = {740, 640}, .shots = 6, .framesApart = 6});
}

void theatre(Tour& tour) {
    tour.start({}, std::string(MENU_THEATRE.name));
    tour.waitFor("figures");
    // The cast throws if another screen is open, which is why the wait for the figures comes
    // first.
    auto& theatre = dynamic_cast<Theatre&>(*tour.app().menus.screen());
    useControls(tour);
    showTricks(tour, theatre);
    showWardrobes(tour, theatre);
    showFigures(tour, theatre);
    for (const std::string& effect : theatre.namesOf(Kind::Effect)) {
        theatre.show(Kind::Effect, effect);
        // One frame for each picture of the sequence: an effect of 12 pictures stays for 12
        // frames.
        tour.wait(frames(static_cast<int>(tour.game().pictures.sequence(effect).size())));
    }
    for (const Kind kind : {Kind::Field, Kind::Sound}) {
        for (const std::string& name : theatre.namesOf(kind)) {
            theatre.show(kind, name);
            tour.wait(frames(4));
        }
    }
}

const TourChapter CHAPTER{"theatre", theatre, TourChapter::Shapes::One};

}  // namespace
}  // namespace ravel::chapters
