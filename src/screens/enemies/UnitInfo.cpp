/*
 * Looks an enemy up in the roster and stacks its texts and a row of numbers at heights that the
 * caller chooses. The width is the common limit: texts are fitted or wrapped to it and the row of
 * numbers is scaled down to it.
 */
#include "screens/enemies/UnitInfo.h"

#include "model/units/Roster.h"
#include "services/Localization.h"
#include "services/constants/DamageType.h"
#include "services/constants/UnitType.h"
#include "ui/StatRow.h"
#include "ui/Window.h"

namespace ravel {

std::string UnitInfo::nameOfUnit(Game& game, int type) {
    // Static, so that a window can use the name as its title before any description exists. A unit
    // without a name is looked up with an empty one.
    return game.texts.getName(game.roster.getData(type).Name.value_or(""), "Units");
}

UnitInfo::UnitInfo(Game& game, int type, float width, SmallHelpManager& tips,
                   const Places& places) {
    const UnitDefinition& unit = game.roster.getData(type);
    if (places.name) {
        addAt<Text>({0, *places.name}, nameOfUnit(game, type),
                    game.texts.brown(30, Face::Title).fitted(width));
    }
    addAt<Text>({0, places.kin}, game.texts.getText("guid_" + std::string(nameOf(unit.unitType))),
                game.texts.brown(20).colored(SOFT_BROWN).fitted(width));
    addAt<Text>({0, places.description}, game.texts.getDescription(unit.Name.value_or(""), "Units"),
                game.texts.brown(23).wrapped(width).evened().fitted(width, 80));

    // An enemy has one damage value, and its damage type only decides which entry shows it.
    const bool isMagic = unit.damageType == DamageType::MAGIC;
    const auto stats =
        addAt<StatRow>({0, places.numbers}, game,
                       std::vector<StatRow::Entry>{{"maxHp", unit.maxHp},
                                                   {isMagic ? "magic" : "phyth", unit.damage},
                                                   {"armor", unit.armor},
                                                   {"magicArmor", unit.magicArmor},
                                                   {"speed", unit.speed},
                                                   {"lifeCount", 1. * unit.lifeCount},
                                                   {"coinsCount", 1. * unit.coinsCount}});
    // Only ever shrinks: a row 825 wide in a width of 660 is scaled to 0.8, while a narrower row
    // keeps its size.
    stats->setScale(std::min(1.F, width / stats->localBounds().width()));
    stats->explain(tips);
}

}  // namespace ravel
