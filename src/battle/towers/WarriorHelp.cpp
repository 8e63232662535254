/*
 * Stacks rows of text, values and skills into one group that fills a help bubble. `warriorHelp`
 * looks up the unit of the wanted level and the unit of the level before, and the helpers compare
 * the two to choose colours and star sizes. Level 1 has no level before, so it gets two rows of
 * explanation instead. Nothing is kept between calls, so another level needs a new group.
 */
#include "battle/towers/WarriorHelp.h"

#include "model/units/Roster.h"
#include "services/Localization.h"
#include "services/constants/Colors.h"
#include "services/constants/DamageType.h"
#include "ui/StatRow.h"

namespace ravel {
namespace {

constexpr float WIDTH = 440;
constexpr float GAP = 12;
constexpr Color BETTER = Color::hex(0x8cf05a);
constexpr Color WORSE = Color::hex(0xff6a55);

// A higher number counts as better for all five values, and equal values keep the normal colour.
// With armor 12 after 10 the entry is `BETTER`, with 8 after 10 it is `WORSE`.
std::vector<StatRow::Entry> statsOf(const UnitDefinition& unit, const UnitDefinition& before) {
    const auto entry = [&](const char* name, auto field) {
        const double value = unit.*field;
        const double valueBefore = before.*field;
        Color color = FONT_COLOR1;
        if (value > valueBefore) color = BETTER;
        if (value < valueBefore) color = WORSE;
        return StatRow::Entry{.name = name, .value = value, .color = color};
    };
    const char* const damageIcon = unit.damageType == DamageType::MAGIC ? "magic" : "phyth";
    return {entry("maxHp", &UnitDefinition::maxHp), entry(damageIcon, &UnitDefinition::damage),
            entry("armor", &UnitDefinition::armor),
            entry("magicArmor", &UnitDefinition::magicArmor),
            entry("range", &UnitDefinition::range)};
}

// A skill that the unit lacks has 0 stars, so `skillRow` marks all stars of a newly gained skill
// as new.
int starsOf(const UnitDefinition& unit, const std::string& skill) {
    for (const Record& spell : unit.spells) {
        if (spell.get<std::string>("name") == skill) return spell.get("stars", 0);
    }
    return 0;
}

Ref<Group> skillRow(Game& game, const std::string& skill, int stars, int starsBefore) {
    auto row = std::make_shared<Group>();
    row->addAt<Text>({70, 0}, game.texts.getName(skill, "Casts"),
                     game.texts.light(20).aligned(Align::Right).fitted(250));
    for (int star = 1; star <= 3; ++star) {
        const Vec2 place{70 + 30 * static_cast<float>(star), 0};
        row->addAt<Image>(place, game.pictures.get("StarBack"), 0.4F);
        if (star > stars) continue;
        // With `stars` 2 and `starsBefore` 1, the first star is white, the second is larger and
        // green, and the third place shows only its background.
        const bool isNew = star > starsBefore;
        const auto bright =
            row->addAt<Image>(place, game.pictures.get("Star"), isNew ? 0.48F : 0.4F);
        bright->tint = isNew ? Color{0.5F, 1, 0.5F} : WHITE;
    }
    return row;
}

}  // namespace

Ref<Group> warriorHelp(Game& game, const TowerCard& card, int level) {
    const UnitDefinition& unit = game.roster.getData(card.unitAt(level));
    // At level 1 this is the same unit as `unit`, so nothing is coloured or marked as new.
    const UnitDefinition& before = game.roster.getData(card.unitAt(std::max(1, level - 1)));
    auto help = std::make_shared<Group>();
    float top = 0;
    const auto append = [&](const Ref<Node>& row) {
        help->insert(row);
        // The bounds are read again after the move. A row from -10 to 10 placed at `top` 0 gets
        // `y` 10 and ends at 20, so the next row starts at 32.
        row->y = top - row->bounds().top;
        top = row->bounds().bottom + GAP;
    };

    Localization& texts = game.texts;
    const std::string& name = card.line->name;
    append(std::make_shared<Text>(texts.getName(name, "Cards"),
                                  texts.light(28, Face::Title).fitted(WIDTH)));
    append(std::make_shared<StatRow>(game, statsOf(unit, before)));
    if (level == 1) {
        append(std::make_shared<Text>(texts.getDescription(name, "Cards"),
                                      texts.light(20).wrapped(WIDTH - 60).evened()));
        // All cards of a tower build the same first level, but better cards allow higher levels.
        append(std::make_shared<Text>(texts.getText("smallHelpTowerGrows", {card.maxLevel}),
                                      texts.light(20).fitted(WIDTH)));
    }
    for (const Record& spell : unit.spells) {
        const auto skill = spell.get<std::string>("name");
        const int stars = spell.get("stars", 0);
        if (stars == 0) continue;
        append(skillRow(game, skill, stars, starsOf(before, skill)));
    }
    return help;
}

}  // namespace ravel
