// A page of the gallery with effects that no battle uses yet. Each effect is repeated every few
// seconds.
#include "backstage/gallery/Gallery.h"
#include "battle/commands/SpareEffects.h"
#include "battle/units/GameUnit.h"
#include "levels/UnitTypes.h"
#include "model/levels/BattleSetup.h"
#include "services/constants/BattleRules.h"

namespace ravel::gallery {
namespace {

/// A battle can't be built without a road and a wave. Its wave never comes, since nobody calls it.
BattleSetup emptyField() {
    BattleSetup setup;
    setup.level = setup.node = "gallery";
    Road& road = setup.field.roads.emplace_back();
    // Makes 101 points, 10 units apart, on a level line from x = 0 to x = 1000.
    for (int x = 0; x <= 100; ++x) road.push_back({10 * static_cast<float>(x), 700});
    constexpr int LIVES = 1'000'000;  // so many that nothing on this page can lose the battle
    setup.balance = {.monstersTotal = LIVES, .enemys = {{{{levels::SMALL_ORC, 1}}}}};
    return setup;
}

/// A group that ignores touches, so that they reach the gallery's controls below it.
struct Boards final : Group {
    bool hitTest(Vec2 /*point*/, std::vector<Hit>& /*listening*/) override { return false; }
};

/// A battle without fights. Only its units and effects are visible.
struct Field {
    // `host` is declared before `battle` and so is built first, although the list below doesn't
    // mention it. Keep that order, because the battle gets the host in its constructor. On
    // destruction the battle goes first.
    explicit Field(GalleryPage& page)
        : layer(page.scope.own(page.top->add<Boards>())),
          battle(page.game, *layer, emptyField(), host) {
        // The containers for units and effects stay visible, since the shows draw in them.
        for (const auto& hidden : {battle.mcBackContainer, battle.mcTowersContainer,
                                   battle.mcMenuContainer, battle.mcTopMenuLevel})
            hidden->isVisible = false;
    }

    Ref<Group> layer;
    BattleHost host;
    GameEngine battle;
};

using Show = void (*)(GameEngine& battle, Vec2 place);

// The beam rises from the lower left to the upper right, as y grows downwards. It is removed after
// 60 ticks, long before the show is repeated.
void showLine(GameEngine& battle, Vec2 place) {
    const auto beam = createLineAnimation(battle, "light/BlueLight", place + Vec2{-60, 50},
                                          place + Vec2{60, -50});
    battle.scope.after(ticks(60), [beam] { beam->removeSelf(); });
}

// The rocket's last argument runs with the sprite at the end of the flight and puts the bang where
// the sprite is then.
void showRocket(GameEngine& battle, Vec2 place) {
    const Ref<Sprite> rocket = battle.effects.createAnimation(
        *battle.mcEffectsContainer, "arrows/Arrow", place + Vec2{-70, 50}, {.rotation = 90});
    createRocket(battle, rocket, place + Vec2{70, -40}, {}, [&battle](const Ref<Sprite>& sprite) {
        battle.createEffect("effFMBang", sprite->position(), {.scale = 0.5F});
    });
}

// Removes the units left from the last round, so that spiders don't pile up. The loop runs over a
// copy of the list, which stays valid even if `deleteIt` changes the original.
void showSpider(GameEngine& battle, Vec2 place) {
    for (GameUnit* spider : std::vector(battle.manArray())) spider->deleteIt();
    createSpider(battle, place + Vec2{0, 60});
}

Ref<BoneSprite> addOrc(GameEngine& battle, Vec2 place) {
    return battle.effects.createAnim(*battle.mcUnitsContainer, "OrkSmall", place + Vec2{0, 50},
                                     "run");
}

// The fire starts 15 units above the orc's own position, which is 35 below `place`. The orc is
// removed after 80 ticks, so the next round starts with a new one.
void showGuest(GameEngine& battle, Vec2 place) {
    const Ref<BoneSprite> orc = addOrc(battle, place);
    addAnimCommand(battle, orc, "anim/Fire", orc->position() - Vec2{0, 15}, {.scale = 2});
    battle.scope.after(ticks(80), [orc] { orc->removeSelf(); });
}

// The orc runs for 45 ticks before it bursts. The callback holds a Ref to it for that time, and
// each part handed to the last function is removed there.
void showBang(GameEngine& battle, Vec2 place) {
    const Ref<BoneSprite> orc = addOrc(battle, place);
    battle.scope.after(ticks(45), [&battle, orc] {
        spriteBangCommand(battle, *orc, [](const Ref<Image>& part) { part->removeSelf(); });
    });
}

// The lambdas in this table must not capture anything, or they wouldn't convert to the plain
// function pointer `Show`.
constexpr struct {
    const char* name;
    Show show;
} SHOWS[]{
    {"createLineAnimation", showLine},
    {"createRoundEffect",
     [](GameEngine& battle, Vec2 place) {
         createRoundEffect(battle, *battle.mcEffectsContainer, "effCrit", place,
                           {.radius = 50, .count = 12});
     }},
    {"createRoundWave",
     [](GameEngine& battle, Vec2 place) {
         createRoundWave(battle, battle.mcEffectsContainer, "effCrit", place);
     }},
    {"createScaleRound",
     [](GameEngine& battle, Vec2 place) {
         createScaleRound(battle, battle.mcEffectsContainer, "effCrit", place,
                          {.radius = 70, .count = 12}, {.delay = 4, .turn = 10, .isGrowing = true});
     }},
    {"createRocket", showRocket},
    {"createSpider", showSpider},
    {"addAnimCommand", showGuest},
    {"spriteBangCommand", showBang},
};

}  // namespace

void shows(GalleryPage& page) {
    // Longer than the delays within the shows, of which the longest is 80 ticks.
    constexpr Duration PERIOD = ticks(250);
    // Eight cells, one for each entry of SHOWS. A ninth entry needs a larger grid.
    page.setGrid(4, 2);
    const auto field = std::make_shared<Field>(page);
    for (const auto& [name, show] : SHOWS) {
        // The stand and the battle's layer are different groups, so the stand's origin is
        // converted through content coordinates into those of the layer.
        const Vec2 place = field->layer->contentToLocal(page.stand(name).localToContent({}));
        // Captures the battle by reference. The battle's own scope stores this callback, so a
        // shared pointer to the field would form a cycle and the field would never be freed.
        const auto begin = [&battle = field->battle, show, place] { show(battle, place); };
        // Shows the effect at once; the timer alone would wait a whole period first.
        begin();
        field->battle.scope.every(PERIOD, begin);
    }
    // Without this the field would be destroyed on return, with the battle and its timers.
    page.scope.keep(field);
}

}  // namespace ravel::gallery
