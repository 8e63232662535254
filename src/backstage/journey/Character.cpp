#include "backstage/journey/Character.h"

#include <set>

#include "battle/towers/Tower.h"
#include "model/heroes/HeroDataManager.h"
#include "model/heroes/SetsManager.h"
#include "model/levels/BattleSetup.h"
#include "model/units/Roster.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

const std::array CHARACTERS{
    Character{.name = "careless",
              .secondsPerOrder = 6,
              .isThoughtful = false,
              .wantedStars = 1,
              .defeatsToLearn = 3},
    Character{.name = "fair",
              .secondsPerOrder = 3,
              .isThoughtful = true,
              .wantedStars = 1,
              .defeatsToLearn = 0},
    Character{.name = "clever",
              .secondsPerOrder = 1,
              .isThoughtful = true,
              .wantedStars = 3,
              .defeatsToLearn = 0},
};

/// If other towers already reach this many points of a road, a further tower there is worth only
/// half.
constexpr double POINTS_OF_GOOD_GUARD = 10;
/// From one blow to the next, a unit needs this many ticks more than its data says.
constexpr double PAUSE_BETWEEN_BLOWS = 10;

int pointsInReach(const Road& road, const Tower& tower) {
    return static_cast<int>(std::ranges::count_if(road, [&](Vec2 point) {
        return fieldDist2(point, tower.spot) < Tower::attackDistance * Tower::attackDistance;
    }));
}

/// How much of the roads the tower reaches. Roads that other towers already guard count less.
double roadValueNear(const GameEngine& battle, const Tower& tower) {
    double value = 0;
    for (const Road& road : battle.setup.field.roads) {
        int guarded = 0;
        for (const auto& other : battle.towerArray()) {
            if (other.get() != &tower && !other->isStartTower())
                guarded += pointsInReach(road, *other);
        }
        value += pointsInReach(road, tower) / (POINTS_OF_GOOD_GUARD + guarded);
    }
    return value;
}

/// True if the units of this tower line stand on the road and block enemies.
bool holdsRoad(const DefenderDefinition& line) { return line.unitType == UnitType::WARRIOR; }
bool holdsRoad(const Game& game, const Card& card) {
    return holdsRoad(game.cardDefinitions.defender(card.name));
}

/// Number of enemies in the battle, by type.
std::map<int, int> enemiesOf(const BattlePlan& battle) {
    std::map<int, int> counts;
    for (const Wave& wave : battle.balance.enemys) {
        for (const WaveLine& line : wave) {
            for (const WaveGroup& group : line) counts[group.type] += group.count;
        }
    }
    counts.erase(0);  // type 0 is a pause
    return counts;
}

/// The average share of this type of damage that gets through the enemies' armour.
double shareOfDamage(const Game& game, const std::map<int, int>& enemies, DamageType type) {
    double totalHealth = 0, damage = 0;
    for (const auto& [unitType, count] : enemies) {
        const UnitDefinition& enemy = game.roster.getData(unitType);
        const double armor = type == DamageType::PHYS    ? enemy.armor
                             : type == DamageType::MAGIC ? enemy.magicArmor
                                                         : 0;
        totalHealth += count * enemy.maxHp;
        damage += count * enemy.maxHp * (1 - armor / 100);
    }
    return totalHealth > 0 ? damage / totalHealth : 1;
}

/// The coins that the battle brings, divided by the number of places for towers.
int coinsPerSpot(const Game& game, const BattlePlan& battle, const std::map<int, int>& enemies) {
    int coins = battle.balance.startMoney;
    for (const auto& [type, count] : enemies) coins += count * game.roster.getData(type).coinsCount;
    return coins / std::max(1, static_cast<int>(battle.field.spots.size()));
}

/// The damage per tick that the card's fighters do, at the tower level that is best for this
/// battle. With low levels, the few places for towers are wasted; with expensive levels, some
/// places stay empty.
double usefulness(const Game& game, const BattlePlan& battle, const Card& card) {
    const std::map<int, int> enemies = enemiesOf(battle);
    const TowerCard line(game.cardDefinitions, card);
    const double budget = coinsPerSpot(game, battle, enemies);
    double best = 0;
    for (int level = 1; level <= std::min(line.maxLevel, line.levelCount()); ++level) {
        const UnitDefinition& unit = game.roster.getData(line.unitAt(level));
        const double ticksPerBlow = unit.timeToAttack + unit.reloading + PAUSE_BETWEEN_BLOWS;
        const double damagePerTick =
            unit.damage / ticksPerBlow * shareOfDamage(game, enemies, unit.damageType);
        const double affordableShare = std::min(1.0, budget / line.getUnitCost(level));
        best = std::max(best, damagePerTick * affordableShare);
    }
    return best;
}

/// The best tower card to build next. The deck needs towers that block the road and towers that
/// shoot, so the kind that is missing comes first.
std::optional<Card> cardToBuild(const GameEngine& battle) {
    int holding = 0, shooting = 0;
    for (const auto& tower : battle.towerArray()) {
        if (tower->isStartTower()) continue;
        holdsRoad(*tower->card()->line) ? ++holding : ++shooting;
    }
    // For every three towers that shoot, two that block are enough.
    const bool needsHolding = 3 * holding < 2 * shooting;
    const auto rank = [&](const Card& card) {
        return std::pair(holdsRoad(battle.game, card) == needsHolding,
                         usefulness(battle.game, battle.setup, card));
    };
    const auto& cards = battle.setup.towerCards;
    const auto best = std::ranges::max_element(cards, {}, rank);
    return best == cards.end() ? std::nullopt : std::optional(*best);
}

std::optional<Purchase> thoughtfulPurchase(const GameEngine& battle) {
    std::vector<Tower*> built, empty;
    for (const auto& tower : battle.towerArray()) {
        std::vector<Tower*>& group = tower->isStartTower() ? empty : built;
        group.push_back(tower.get());
    }
    const auto value = [&](const Tower* tower) { return roadValueNear(battle, *tower); };
    std::ranges::stable_sort(built, std::greater(), value);
    std::ranges::stable_sort(empty, std::greater(), value);

    // Builds three towers first. Then buys two raises before each further tower.
    constexpr int FIRST_TOWERS = 3, RAISES_PER_TOWER = 2;
    int raises = 0;
    Tower* lowest = nullptr;
    for (Tower* tower : built) {
        const TowerCard& card = *tower->card();
        raises += builtLevel(*tower) - 1;
        const bool canGrow = builtLevel(*tower) < std::min(card.maxLevel, card.levelCount());
        if (canGrow && (!lowest || builtLevel(*tower) < builtLevel(*lowest))) lowest = tower;
    }
    const int furtherTowers = static_cast<int>(built.size()) - FIRST_TOWERS;
    const bool hasRaisedEnough = raises >= RAISES_PER_TOWER * (furtherTowers + 1);
    const bool isTimeToBuild = !empty.empty() && (furtherTowers < 0 || !lowest || hasRaisedEnough);
    if (isTimeToBuild) {
        const std::optional<Card> card = cardToBuild(battle);
        if (!card) return std::nullopt;
        const TowerCard line(battle.game.cardDefinitions, *card);
        if (!empty.front()->isCanPay(line, 1)) return std::nullopt;
        return Purchase{empty.front(), card->name};
    }
    const bool canPayRaise = lowest && lowest->getMaxLevel(*lowest->card());
    if (!canPayRaise) return std::nullopt;
    // Raises the tower by only one level at a time, so that one tower doesn't get all the coins.
    return Purchase{lowest, lowest->card()->line->name};
}

/// Chooses at random among all towers that the player can build or raise now. Even a careless
/// player notices these towers, because the game marks them with arrows.
std::optional<Purchase> carelessPurchase(const GameEngine& battle, Random& random) {
    if (battle.setup.towerCards.empty()) return std::nullopt;
    std::vector<Purchase> affordable;
    for (const auto& tower : battle.towerArray()) {
        const TowerCard newCard(battle.game.cardDefinitions, random.pick(battle.setup.towerCards));
        const TowerCard card = tower->card().value_or(newCard);
        const bool canPay = tower->getMaxLevel(card).has_value();
        if (canPay) affordable.push_back({tower.get(), card.line->name});
    }
    if (affordable.empty()) return std::nullopt;
    return random.pick(affordable);
}

}  // namespace

const Character& Character::find(const std::string& name) {
    const auto found = std::ranges::find(CHARACTERS, name, &Character::name);
    if (found == CHARACTERS.end()) throw std::invalid_argument("There is no player " + name);
    return *found;
}

int builtLevel(const Tower& tower) { return tower.card()->currentLevel - 1; }

std::optional<Purchase> choosePurchase(const GameEngine& battle, const Character& who,
                                       Random& random) {
    return who.isThoughtful ? thoughtfulPurchase(battle) : carelessPurchase(battle, random);
}

std::string offerForGems(const Game& game, const std::string& hero) {
    if (game.heroes.isMyHero(hero)) return {};
    for (const SetOffer& offer : game.heroSets.getHeroOffers(hero)) {
        if (offer.gems && *offer.gems <= game.data.gems()) return offer.name;
    }
    return {};
}

std::vector<Card> wantedDeck(const Game& game, const BattlePlan& battle, std::vector<Card> cards,
                             std::size_t places) {
    // The most useful card comes first. If two cards are equally useful, the one of the higher
    // level comes first, even if the player may lack the coins for that level.
    std::ranges::stable_sort(cards, std::greater(), [&](const Card& card) {
        return std::pair(usefulness(game, battle, card), card.level);
    });
    std::set<std::string> names;
    std::erase_if(cards, [&](const Card& card) { return !names.insert(card.name).second; });
    // Moves a card of the other kind to the second place, so that one of the first two blocks the
    // road and the other shoots.
    const auto bestOfOtherKind = std::ranges::find_if(cards, [&](const Card& card) {
        return holdsRoad(game, card) != holdsRoad(game, cards.front());
    });
    if (bestOfOtherKind != cards.end())
        std::rotate(cards.begin() + 1, bestOfOtherKind, bestOfOtherKind + 1);
    cards.resize(std::min(cards.size(), places));
    return cards;
}

}  // namespace ravel
