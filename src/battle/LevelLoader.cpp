/*
 * Draws the ground of a field, with extra pictures at both sides on wide screens, and requests
 * early the pictures that the battle may need. `loadLevel` places the ground first, then the sides
 * over its edges, then the decorations, and finally lets `Preloading` walk through the setup. That
 * walk is recursive: cards, heroes, waves and scripts lead to units, units to their spells, and
 * spells to further units. `withoutUnknownUnits` needs no battle and works on the setup alone.
 */
#include "battle/LevelLoader.h"

#include <set>

#include "battle/BattleKinds.h"
#include "battle/GameEngine.h"
#include "engine/Polygon.h"
#include "model/cards/CardDefinitions.h"
#include "model/units/Roster.h"

namespace ravel {
namespace {

/// Resolution of the field's pictures in pixels per unit.
constexpr float DENSITY = 2048 / (GW + 2 * X_INDENT);
/// Width of the strip in which a side picture covers the field's picture.
constexpr float OVERLAP = 60 / DENSITY;

void addDecoration(GameEngine& battle, const Field::Decoration& decoration) {
    const auto figure =
        battle.effects.createAnim(*battle.mcUnitsContainer, decoration.skin, decoration.place);
    // Multiplied, so that a scale which the new figure already has is kept.
    figure->xScale *= decoration.scale.x;
    figure->yScale *= decoration.scale.y;
    // Equal decorations get different frames. The number comes from `visualRandom`, so decorations
    // don't change the fight.
    figure->setFrame(battle.visualRandom.integer(1, figure->numFrames()));
}

/// How far the groves at the sides and their shadows reach into the field.
constexpr float GROVES_WIDTH = 57;

/// Returns true if the screen is wider than the field's picture.
bool isBeyondField(const ScreenGeometry& screen) { return screen.INDENT > screen.INDENT_MIN; }

/// Adds the picture that wide screens show beside the field. Its groves are also drawn in front of
/// the units, so that units appear and disappear behind them.
void addSide(GameEngine& battle, const std::string& file, float side) {
    const Picture& picture = battle.game.pictures.file(file, DENSITY);
    battle.game.pictures.preload(picture);
    // Puts the inner edge of the side picture OVERLAP units inside the outer edge of the field's
    // picture, so that no gap shows between them. `side` is -1 for left and 1 for right.
    const float fromDesignArea = X_INDENT - OVERLAP + picture.frame.width() / 2;
    const Vec2 middle = SCREEN_CENTRE + Vec2{side * (GW / 2 + fromDesignArea), 0};
    battle.mcBackContainer->addAt<Image>(middle, picture);
    // The outline is a copy, because its corners are rewritten below while the setup must stay as
    // it is.
    for (std::vector<Vec2> outline : battle.setup.field.groves) {
        // The first corner alone decides the side, so an outline needs at least one. With `side`
        // -1, a corner to the right of the centre gives a negative product and the grove is
        // skipped.
        const bool isOnOtherSide = side * (outline.front().x - SCREEN_CENTRE.x) < 0;
        if (isOnOtherSide) continue;
        // Corners become relative to the middle of the picture, where the polygon is placed too.
        // The cut-out then lies exactly over the same part of the picture behind the units.
        for (Vec2& corner : outline) corner = corner - middle;
        battle.mcMaskContainer->addAt<Polygon>(middle, std::move(outline), picture);
    }
}

/// Preloads the pictures of everything that can appear in a battle.
class Preloading {
public:
    explicit Preloading(GameEngine& battle) : battle_(battle) {}

    void preloadAll() {
        Game& game = battle_.game;
        const BattleSetup& setup = battle_.setup;
        for (const char* sheet :
             {"effects-common", "effects-battle", "effects-player", "effects-enemies", "interface",
              "icons", "towers", "player", "summons", "items"}) {
            game.pictures.preload(sheet);
        }
        if (!setup.rules.Elements.empty()) game.pictures.preload("effects-stories");
        for (const std::string& script : setup.rules.Elements) preloadFor(script);
        for (const Card& card : setup.towerCards) {
            // The first unit of the card determines the tower's skin, so the list must not be
            // empty.
            const auto& units = game.cardDefinitions.defender(card.name).unitsArray;
            battle_.effects.preload(game.roster.getData(units[0]).towerSkin);
            for (const int type : units) preloadUnit(type);
        }
        for (const auto& [category, gains] : setup.gradeGains) preloadFor(gains);
        for (const HeroSetup& hero : setup.heroes) preloadFor(hero.itemGains);
        for (const HeroSetup& hero : setup.heroes) preloadFor(hero.skills);
        for (const Card& card : setup.magicCards) preloadFor(card.name);
        for (const Wave& wave : setup.balance.enemys) {
            for (const WaveLine& line : wave) {
                for (const WaveGroup group : line) preloadUnit(group.type);
            }
        }
    }

private:
    // The type is noted before its spells are followed. This ends the recursion when units summon
    // each other: if 5 summons 7 and 7 summons 5, the second visit to 5 returns at once.
    void preloadUnit(int type) {
        if (!battle_.game.roster.has(type)) return;
        const bool isNew = preloadedUnits_.insert(type).second;
        if (!isNew) return;
        const UnitDefinition& data = battle_.game.roster.getData(type);
        battle_.effects.preload(data.skin);
        preloadFor(data.spells);
    }

    void preloadFor(const Gains& gains) {
        preloadFor(gains.spells);
        for (const int pet : gains.pets) preloadUnit(pet);
    }

    // A spell counts twice: by its name, and by the unit in its optional `type`.
    void preloadFor(std::span<const Record> spells) {
        for (const Record& spell : spells) {
            preloadFor(spell.get<std::string>("name"));
            if (const auto summoned = spell.maybe<int>("type")) preloadUnit(*summoned);
        }
    }

    // Takes names of scripts, magic cards and spells alike. Many may have no entry, so a missing
    // one is skipped without a warning. Names aren't remembered as units are, but a cycle would
    // have to pass through `preloadUnit`, which stops it.
    void preloadFor(std::string_view name) {
        const auto& preloads = battle_.game.shared<BattleKinds>().preloads;
        const auto found = preloads.find(name);
        if (found == preloads.end()) return;
        for (const std::string& skin : found->second.figures) battle_.effects.preload(skin);
        for (const std::string& sheet : found->second.sheets) battle_.game.pictures.preload(sheet);
        for (const int type : found->second.units) preloadUnit(type);
        Pictures& pictures = battle_.game.pictures;
        for (const std::string& file : found->second.files) pictures.preload(pictures.file(file));
    }

    GameEngine& battle_;
    // Types that were already visited. The set lives only as long as one call of `loadLevel`.
    std::set<int> preloadedUnits_;
};

}  // namespace

BattleSetup withoutUnknownUnits(const Game& game, BattleSetup setup) {
    std::set<int> unknown;
    for (Wave& wave : setup.balance.enemys) {
        for (WaveLine& line : wave) {
            for (WaveGroup& group : line) {
                // Types of 0 or less are left alone and not reported.
                if (group.type <= 0 || game.roster.has(group.type)) continue;
                unknown.insert(group.type);
                // The group stays in its line, so the others keep their positions: types 3, 99, 4
                // become 3, 0, 4 if 99 is unknown.
                group.type = 0;
            }
        }
    }
    // The set holds each type once, so a type gives one message however many groups use it.
    for (const int type : unknown) {
        game.log.error("The waves of " + setup.level + " have a unit of type " +
                       std::to_string(type) + ", which there is not");
    }
    return setup;
}

// Based on INDENT_MIN, not INDENT, so the result doesn't grow with the width of the screen. If
// INDENT_MIN were 100, a screen wider than the picture would get 43 and others 100.
float openIndent(const ScreenGeometry& screen) {
    return screen.INDENT_MIN - (isBeyondField(screen) ? GROVES_WIDTH : 0);
}

void loadLevel(GameEngine& battle) {
    const Field& field = battle.setup.field;
    // A field without a picture gets no side pictures either, but its decorations and the
    // preloading still follow.
    if (!field.picture.empty()) {
        const Picture& ground = battle.game.pictures.file(field.picture, DENSITY);
        battle.game.pictures.preload(ground);
        battle.mcBackContainer->addAt<Image>(SCREEN_CENTRE, ground);
        if (isBeyondField(battle.game.screen)) {
            addSide(battle, field.left, -1);
            addSide(battle, field.right, 1);
        }
    }
    for (const Field::Decoration& decoration : field.decorations) addDecoration(battle, decoration);
    Preloading(battle).preloadAll();
}

void addBackAnim(GameEngine& battle, const std::vector<Field::Decoration>& row) {
    int delay = 0;
    for (const Field::Decoration& entry : row) {
        delay += 2;
        // The delays are 2, 4, 6 ticks and so on, which spreads the work of creating the
        // animations. The entry is captured by value, because the row may be gone when the timer
        // fires.
        battle.scope.after(ticks(delay), [&battle, entry] {
            const auto loop = battle.effects.createAnimation(*battle.mcBackContainer,
                                                             "backs/" + entry.skin, entry.place);
            // Replaces the scale of the new animation, whereas `addDecoration` multiplies it.
            loop->xScale = entry.scale.x;
            loop->yScale = entry.scale.y;
        });
    }
}

}  // namespace ravel
