// Acts that show what code can do to a figure: tint it, hide or exchange its parts, add effects.
#include "backstage/theatre/Acts.h"
#include "model/EmitterWorld.h"
#include "model/cards/CardDefinitions.h"
#include "model/heroes/HeroDefinitions.h"
#include "model/levels/Loadout.h"

namespace ravel::acts {
namespace {

// The area that the cells divide among them, 720 wide and 630 high.
constexpr Rect ROOM{300, 70, 1020, 700};

/// Places figures in rows of equal cells. Each figure has a group of its own, as a unit has, and is
/// enlarged around its feet.
class FigureGrid {
public:
    // Four columns and two rows give cells of 180 by 315.
    FigureGrid(Act& act, int columns, int rows, float zoom)
        : act_(act),
          columns_(columns),
          zoom_(zoom),
          size_{ROOM.width() / static_cast<float>(columns),
                ROOM.height() / static_cast<float>(rows)} {}

    // Takes the next cell, row by row. Nothing limits the count: figures beyond the last row would
    // stand below ROOM, so the caller must ask for enough rows.
    Group& next(const std::string& caption = {}) {
        const auto row = static_cast<float>(count_ / columns_);
        const auto column = static_cast<float>(count_ % columns_);
        ++count_;
        // The feet stand in the middle of the cell, at 85% of its height. In a grid of 4 by 2 the
        // first are at 390, 337.75.
        const Vec2 feet{ROOM.left + size_.x * (column + 0.5F), ROOM.top + size_.y * (row + 0.85F)};
        if (!caption.empty()) act_.addCaption(feet + Vec2{0, 26}, caption);
        // Two groups, one inside the other: the outer holds place and zoom, and callers mirror the
        // inner one through `xScale` without touching the zoom. The caption belongs to the act's
        // view and is neither enlarged nor mirrored.
        const auto booth = act_.view->addAt<Group>(feet);
        booth->setScale(zoom_);
        return *booth->add<Group>();
    }

    Ref<BoneSprite> figure(const std::string& caption, const std::string& skin,
                           const std::string& clip) {
        return act_.addLoop(next(caption), skin, clip, {});
    }

private:
    Act& act_;
    int columns_;
    float zoom_;
    Vec2 size_;
    int count_ = 0;
};

EmitterWorld worldOf(Act& act, const BoneSprite& figure) {
    // Climbs from the figure past its own group to the zoomed one, which is not mirrored. This
    // works only for figures that `FigureGrid::figure` has placed, since it counts on exactly
    // these two levels.
    return emitterWorld(act.game, act.scope, *figure.parent()->parent());
}

void showEmitters(Act& act, const std::string& clip, float facing) {
    using enum EmitterKind;
    const struct {
        const char *caption, *part;
        EmitterData data;
    } kinds[]{
        {"Animation", "Helmet", {.name = Animation, .offset = {0, -12}, .type = "anim/Stun"}},
        {"Emitter", "Sword", {Emitter, {12, 0}}},
        {"Fire", "Sword", {Fire, {40, 0}}},
        {"FireEmitter", "Sword", {FireEmitter, {40, 0}}},
        {"FireSword", "Sword", {FireSword}},
        {"FireSwordEmmiter", "Sword", {FireSwordEmmiter}},
        {"Smoke", "Helmet", {.name = Smoke, .offset = {0, -50}, .random = 6}},
        {"Steam", "Helmet", {Steam, {-70, 20}, 0.6F}},
    };
    // Eight kinds fill the 4 by 2 cells; a ninth needs another row.
    FigureGrid grid(act, 4, 2, 2);
    for (const auto& [caption, part, data] : kinds) {
        const auto hero = grid.figure(caption, "Hero1", clip);
        hero->parent()->xScale = facing;
        attachEmitter(worldOf(act, *hero), *hero, part, data);
    }
}

void showGuests(Act& act) {
    FigureGrid grid(act, 3, 2, 2.5F);
    EffectsEngine& effects = act.game.effects;
    // Each pass takes three cells of a grid with three columns, so the second row repeats the
    // first one mirrored.
    for (const float facing : {1.F, -1.F}) {
        const auto wolf = grid.figure("a rider", "Wolf", "run");
        const auto rider = effects.createAnim(*act.view, "OrkSmall", {0, 10});
        rider->setScale(0.8F);
        // Otherwise the rider's shadow would ride along on the wolf.
        rider->setPartVisible("Shadow", false);
        wolf->attach("Body", rider);

        const auto knight = grid.figure("on a picture", "Knight", "melee");
        knight->attach("Sword",
                       effects.createAnimation(*act.view, "anim/Fire", {12, 0}, {0.4F, 90}),
                       {Seat::Follows::Picture});

        const auto orc = grid.figure("behind a part", "OrkSmall", "run");
        orc->attach("Body", effects.createAnimation(*act.view, "anim/Fire", {0, -110}, {5}),
                    {Seat::Follows::Depth, true});
        for (const auto& figure : {wolf, knight, orc}) figure->parent()->xScale = facing;
    }
}

void showParts(Act& act) {
    FigureGrid grid(act, 3, 2, 2.2F);
    for (const float facing : {1.F, -1.F}) {
        // The knight covers the ogre, but the parts that the ogre has lent to the layer cover the
        // knight.
        Group& layer = grid.next("lent");
        // Mirrors the ogre, the knight and the lent parts together, since all of them are in this
        // layer.
        layer.xScale = facing;
        const auto ogre = act.addLoop(layer, "Ogre", "melee", {-12, -4});
        act.addLoop(layer, "Knight", "stay", {16, 0});
        for (const char* part : {"Ham", "Fingers", "ArmR"}) ogre->lendPart(part, layer);

        const auto knight = grid.figure("exchanged", "Knight", "melee");
        knight->changePart("Sword", act.game.pictures.sequence("items", "items/SwordSoul/Sword"));

        const auto orc = grid.figure("hidden", "OrkSmall", "run");
        for (const char* part : {"Shadow", "Head", "Sword"}) orc->setPartVisible(part, false);
        for (const auto& figure : {knight, orc}) figure->parent()->xScale = facing;
    }
}

void showTints(Act& act) {
    FigureGrid grid(act, 4, 2, 2.5F);
    // Each call takes the next cell, so the order of the calls below is the order on the screen.
    const auto knight = [&](const char* caption) { return grid.figure(caption, "Knight", "run"); };
    knight("plain");
    // Multiplies instead of assigning -1, to keep the size that `addLoop` has given the figure:
    // 0.8 becomes -0.8.
    knight("mirrored")->xScale *= -1;
    knight("tinted")->tint = Color::hex(0x80ff80);
    knight("grey")->saturation = 0;
    knight("bright")->brightness = 0.4F;
    knight("exposed")->exposure = 1;
    knight("sepia")->sepia = 1;
    knight("faded")->alpha = 0.5F;
}

// A new trick needs only an entry here: `trickNames` lists the table and `trick` looks names up in
// it. The theatre shows the names in this order.
constexpr struct {
    const char* name;
    void (*show)(Act& act);
} TRICKS[]{
    {"emitters", [](Act& act) { showEmitters(act, "stay", 1); }},
    {"emitters in a fight", [](Act& act) { showEmitters(act, "melee", -1); }},
    {"guests", showGuests},
    {"parts", showParts},
    {"tints", showTints},
};

/// The names of all items that change the hero's look, by the place where he wears them.
std::map<std::string, std::vector<std::string>> visibleItems(const Game& game,
                                                             const HeroDataFile& hero) {
    // A place gets an entry only when an item is found for it, so no list in the result is empty.
    // `wardrobe` relies on this when it divides by their sizes.
    std::map<std::string, std::vector<std::string>> items;
    for (const auto& [name, card] : game.cardDefinitions.all()) {
        if (card->cardType != CardKind::Item) continue;
        const ItemDefinition& item = game.cardDefinitions.item(name);
        // An item that names no hero suits every hero who has the right place for it.
        const bool canWear = item.hero.value_or(hero.name) == hero.name &&
                             std::ranges::count(hero.places, item.place) > 0;
        // Items without a part for this figure would not change its look and are left out.
        if (canWear && item.partFor(hero.figure)) items[item.place].push_back(name);
    }
    return items;
}

}  // namespace

std::unique_ptr<Act> wardrobe(Game& game, Group& parent, const HeroDataFile& hero,
                              std::size_t clip) {
    constexpr int COLUMNS = 5;
    auto act = std::make_unique<Act>(game, parent);
    const auto& clips = game.animations.getUnitData(hero.figure).clips;
    // With "stay" at 7 of 10 clips, `clip` 5 gives 12 % 10 = 2. If there is no "stay", `first` is
    // the number of clips, and the remainder counts from the first clip instead.
    const auto first = static_cast<std::size_t>(std::distance(clips.begin(), clips.find("stay")));
    const std::string& clipName =
        std::next(clips.begin(), static_cast<int>((first + clip) % clips.size()))->first;
    const auto items = visibleItems(game, hero);
    std::size_t count = 0;
    // The place with the most items decides how many figures are needed. Without any items, only
    // the caption is shown.
    for (const auto& [place, names] : items) count = std::max(count, names.size());

    // Rounds the rows up: 7 figures in 5 columns need (7 + 4) / 5 = 2.
    FigureGrid grid(*act, COLUMNS, (static_cast<int>(count) + COLUMNS - 1) / COLUMNS, 1.7F);
    for (std::size_t i = 0; i < count; ++i) {
        std::map<std::string, Card> worn;
        // Shorter lists start again. With 3 items for one place and 7 for another, figure 4 wears
        // number 4 % 3 = 1 of the first and number 4 of the second, so each item is worn at least
        // once.
        for (const auto& [place, names] : items)
            worn[place] = {names[i % names.size()], CardKind::Item};
        HeroSetup dressed{.name = hero.name};
        // Turns the cards into the outfit that `wear` then puts on the figure.
        setHeroItems(dressed, game, worn);
        // The figures have no captions of their own, since one caption at the top names the clip
        // for all.
        const auto figure = grid.figure({}, hero.figure, clipName);
        wear(worldOf(*act, *figure), *figure, dressed.outfit);
    }
    act->addCaption({ROOM.centre().x, ROOM.top}, clipName);
    return act;
}

// An unknown name gives an empty act, not null, so the caller can tick the result in any case.
std::unique_ptr<Act> trick(Game& game, Group& parent, const std::string& name) {
    auto act = std::make_unique<Act>(game, parent);
    for (const auto& known : TRICKS) {
        if (known.name == name) known.show(*act);
    }
    return act;
}

std::vector<std::string> trickNames() {
    std::vector<std::string> names;
    for (const auto& known : TRICKS) names.emplace_back(known.name);
    return names;
}

}  // namespace ravel::acts
