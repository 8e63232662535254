/*
 * Copies the player's cards and heroes out of `Game` into setup values. `setupFor` starts from the
 * plan and builds each hero through `getHeroSetup`, which leaves the items, their gains and the
 * outfit to `setHeroItems`. `dressedIn` takes the same path and then sets the items a second time,
 * with the given cards among them. The strength functions work on the finished `HeroSetup`, so
 * they count lent items as well.
 */
#include "model/levels/Loadout.h"

#include "model/Game.h"
#include "model/cards/CardDefinitions.h"
#include "model/cards/CardManager.h"
#include "model/heroes/Equipment.h"
#include "model/heroes/HeroDataManager.h"
#include "model/heroes/ItemsManager.h"
#include "model/units/Roster.h"
#include "services/constants/UnitType.h"
#include "services/state/GameData.h"

namespace ravel {

BattleSetup setupFor(const Game& game, const BattlePlan& plan) {
    BattleSetup setup(plan);
    // A deck in the plan replaces the player's own tower cards completely; the two are not merged.
    setup.towerCards = plan.deck.value_or(game.cards.towerTypes());
    setup.magicCards = game.cards.getMagicCardsArray();
    for (const UnitType type : GRADED_UNITS) {
        setup.gradeGains[type] = game.cardDefinitions.getGains(game.cards.getUnitCardsByType(type));
    }
    for (const std::string& name : game.heroDefinitions.HERO_NAMES) {
        setup.heroes.push_back(getHeroSetup(game, name));
    }
    setup.selectedHeros = game.heroes.selectedHeros;
    setup.gameMode = game.data.gameMode;
    return setup;
}

void changeChoice(Game& game, const std::function<void(BattleChoice&)>& change) {
    if (!game.nextBattle) return;
    // The change is made on a copy, and the pointer is replaced afterwards. Whoever still holds
    // the earlier pointer keeps a plan that doesn't change under him.
    auto plan = std::make_shared<BattlePlan>(*game.nextBattle);
    change(*plan);
    game.nextBattle = std::move(plan);
}

HeroSetup getHeroSetup(const Game& game, const std::string& name) {
    const HeroRecord record = game.heroes.getHeroData(name);
    HeroSetup hero{.name = name,
                   .type = game.heroDefinitions.getHeroDataFile(name).skin,
                   .level = record.level,
                   .levelStats = game.heroes.getHeroInfoData(name)};
    for (const LearntSkill& skill : record.casts) {
        hero.skills.push_back(Record().with("name", skill.name).with("level", skill.level));
    }
    // This comes after the name is set, because `setHeroItems` looks up the hero's figure by
    // `hero.name`.
    setHeroItems(hero, game, game.cards.getHeroCardsByName(name));
    return hero;
}

void setHeroItems(HeroSetup& hero, const Game& game, std::map<std::string, Card> items) {
    hero.items = std::move(items);
    hero.itemGains = game.cardDefinitions.getGains(hero.items);
    // Gains and outfit are both rebuilt from `items`. Without this line, parts of items that were
    // taken off would stay in the outfit.
    hero.outfit.clear();
    const std::string& figure = game.heroDefinitions.getHeroDataFile(hero.name).figure;
    for (const auto& [place, card] : hero.items) {
        // An item without a part for this figure still counts in `itemGains`; it just doesn't show
        // on the hero.
        if (const auto part = game.cardDefinitions.item(card.name).partFor(figure)) {
            game.itemParts.dress(hero.outfit, *part);
        }
    }
}

HeroSetup dressedIn(const Game& game, const std::string& name, std::span<const CardRecord> cards) {
    HeroSetup hero = getHeroSetup(game, name);
    std::map<std::string, Card> worn = hero.items;
    for (const CardRecord& record : cards) {
        const auto* card = std::get_if<Card>(&record);
        // `worn` has one card for each place. If two of the given cards belong to the same place,
        // the later one wins.
        if (card && card->type == CardKind::Item && canWear(game, name, *card))
            worn[game.cardDefinitions.item(card->name).place] = *card;
    }
    setHeroItems(hero, game, std::move(worn));
    return hero;
}

Stats getHeroInfoCardData(const HeroSetup& hero) {
    Stats stats = hero.levelStats;
    stats += hero.itemGains.stats;
    return stats;
}

std::vector<ShownValue> getHeroStrength(const Game& game, const HeroSetup& hero,
                                        std::initializer_list<Stat> stats) {
    const UnitDefinition& unit = game.roster.getData(hero.type);
    Stats sum = getHeroInfoCardData(hero);
    // The gains hold only what is added to the unit, so its base values are needed for a total.
    // Stats other than these five show only what levels and items give.
    sum[Stat::maxHp] += unit.maxHp;
    sum[Stat::damage] += unit.damage;
    sum[Stat::hpRegen] += unit.hpRegen;
    sum[Stat::armor] += unit.armor;
    sum[Stat::magicArmor] += unit.magicArmor;
    // Rounding comes before the test for 0 below: a damage of 0.3 becomes 0 and is left out. The
    // values are listed in the order of `stats`.
    for (const Stat stat : {Stat::maxHp, Stat::damage}) sum[stat] = roundHalfUp(sum[stat]);
    std::vector<ShownValue> values;
    for (const Stat stat : stats) {
        if (sum[stat] != 0) values.push_back({std::string(nameOf(stat)), sum[stat]});
    }
    return values;
}

}  // namespace ravel
