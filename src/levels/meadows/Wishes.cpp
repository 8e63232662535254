// In the third battle, a magic hut grants each of five wishes once, such as healing all the
// player's units. While a hero stands in the ring beside the hut, the player can choose one of the
// wishes that are left.
#include "battle/commands/Bolts.h"
#include "battle/commands/Celebrations.h"
#include "battle/commands/GoreThrows.h"
#include "battle/commands/UnitQueries.h"
#include "battle/units/CreateFriend.h"
#include "engine/Text.h"
#include "levels/UnitTypes.h"
#include "levels/meadows/Meadows.h"
#include "services/Localization.h"

namespace ravel::levels {
namespace {

constexpr Vec2 RING = HUT + Vec2{105, 0};
constexpr int FIRST_OFFER = 210, REST = 1800;  // ticks

std::vector<GameUnit*> unitsOnField(GameEngine& battle, UnitQuery query) {
    query.centre = SCREEN_CENTRE;
    query.radius = GW;
    return findUnits(battle, query);
}

// ---- the wishes

/// Up to ten enemies burst. If there are none, one of the player's soldiers bursts instead.
void burstEnemies(GameEngine& battle) {
    battle.playSound("sndThethingCast");
    const std::vector<GameUnit*> enemies = unitsOnField(battle, {.count = 10});
    for (GameUnit* man : enemies) {
        battle.scope.after(ticks(battle.random.integer(1, 60)), [man] {
            if (!man->isDead) bangManParts2(*man);
        });
    }
    if (!enemies.empty()) return;
    for (GameUnit* man : unitsOnField(battle, {.isFriend = true, .count = 10})) {
        if (man->isHero) continue;
        bangManParts2(*man);
        battle.scope.after(ticks(90), [&battle] { say(firstHero(battle), "level3UnitDie"); });
        return;
    }
}

Task throwCoins(GameEngine& battle, GameUnit* hero) {
    const CoinShower shower{
        .count = 1, .spread = {100, 30}, .rise = 15, .fall = 15, .height = 100, .isThrown = true};
    for (int i = 0; i < 50; ++i) {
        co_await ticks(2);
        throwCoin(battle, hero->hartPoint() + Vec2{0, 10}, hero->position(), shower);
    }
}

void rainCoinsOnHero(GameEngine& battle) {
    GameUnit* hero = firstHero(battle);
    if (!hero) return;
    battle.scope.start(throwCoins(battle, hero));
    battle.scope.after(ticks(30), [&battle, hero] {
        if (!hero->isDead) sayText(battle, *hero, "%@$#?!");
    });
}

void healEverybody(GameEngine& battle) {
    battle.playSound("sndHeelAll");
    for (GameUnit* man : unitsOnField(battle, {.isFriend = true, .count = 100})) {
        man->addHp(man->maxHp, false);
        showHearts(*man);
    }
}

/// Lightning strikes enemies, or random places if there are none. It also hurts the player's units
/// nearby.
void callStorm(GameEngine& battle) {
    const Bolt bolt{.damage = 40,
                    .stun = 60,
                    .radius = 40,
                    .team = UnitQuery::EVERYBODY,
                    .flash = 1.5F,
                    .sound = THUNDER,
                    .hitSound = "sndLight"};
    Random& random = battle.random;
    const auto enemies = unitsOnField(battle, {.order = UnitOrder::Shuffled, .count = 10});
    for (const GameUnit* man : enemies) throwBolt(battle, man, {}, bolt, random.integer(1, 60));
    if (!enemies.empty()) return;
    for (int stray = 0; stray < 5; ++stray) {
        const float x = random.offset(0, static_cast<int>(GW));
        const float y = random.offset(100, static_cast<int>(GH) - 100);
        throwBolt(battle, nullptr, {x, y}, bolt, random.integer(1, 60));
    }
}

void callPanda(GameEngine& battle) {
    if (GameUnit* hero = firstHero(battle))
        createFriend(*hero,
                     {.type = PANDA, .effect = "manEffects/TPEffect", .sound = "mage_panda"});
}

struct Wish {
    std::string_view icon;
    std::string_view name;  ///< a text key
    void (*grant)(GameEngine& battle);
};
constexpr std::array WISHES{Wish{"TrashHitSpell", "wish1", burstEnemies},
                            Wish{"NinjaMonetSpell", "wish2", rainCoinsOnHero},
                            Wish{"HealerHealSpell", "wish3", healEverybody},
                            Wish{"ShamanNearTargetsAttackSpell", "wish4", callStorm},
                            Wish{"GreenPandaSpell", "wish5", callPanda}};

// ---- the ring and its menu

/// The icons of the wishes in a circle around the hut, the first at the top. The circle turns while
/// it appears and disappears.
class WishMenu {
public:
    WishMenu(GameEngine& battle, const std::vector<Wish>& wishes)
        : battle_(battle),
          open_(battle.scope),
          ring_(battle.scope.own(battle.mcEffectsContainer->addAt<Group>(HUT))) {
        for (std::size_t i = 0; i < wishes.size(); ++i) addIcon(wishes, i);
        battle.scope.tweenFrom(ring_, ticks(TURN), AWAY, {.ease = Ease::outBack});
    }
    WishMenu(const WishMenu&) = delete;
    WishMenu& operator=(const WishMenu&) = delete;
    ~WishMenu() {
        ring_->stopTweens();
        battle_.scope.tween(ring_, ticks(TURN), AWAY, {.ease = Ease::inBack}).then([ring = ring_] {
            ring->removeSelf();
        });
    }

    std::optional<std::size_t> choice;

private:
    static constexpr int TURN = 30;
    static constexpr Props AWAY{.scale = 0.2F, .rotation = -360, .alpha = 0.1F};

    void addIcon(const std::vector<Wish>& wishes, std::size_t i) {
        constexpr float RADIUS = 80;
        const float share = static_cast<float>(i) / static_cast<float>(wishes.size());
        const auto icon = ring_->addAt<Group>(direction(360 * share - 90) * RADIUS);
        icon->name = wishes[i].icon;
        Pictures& pictures = battle_.game.pictures;
        const auto disc = icon->add<Image>(pictures.get("towers/iconBack"), 0.9F);
        icon->add<Image>(pictures.get("magicIcons/" + icon->name), 0.8F);
        constexpr Vec2 BELOW{0, 34};
        const auto plate = icon->addAt<Group>(BELOW);
        const auto name = plate->add<Text>(battle_.game.texts.getText(wishes[i].name),
                                           battle_.game.texts.light(18).fitted(66));
        plate->add<Panel>(pictures.get("towers/priceBack"), Vec2{name->bounds().width() + 20, 0})
            ->toBack();
        // A finger chooses the icon on which it is lifted, wherever it came down.
        icon->isControl = true;
        // The icons fly past the place to which the player has just sent his hero. The guard keeps
        // him from choosing one before he has seen it.
        icon->setTapGuard(TapGuard::Unseen);
        const Handle touched = icon->onTouch([this, i, disc](const Touch& touch) {
            // Touches beside the disc are for the towers and units there, which have no margin.
            const float radius = disc->localBounds().width() / 2;
            if (disc->contentToLocal(touch.point).length() > radius) return false;
            if (touch.isEnded()) choice = i;
            return true;
        });
        open_.onEnd([touched] { touched.cancel(); });
    }

    GameEngine& battle_;
    Scope open_;
    const Ref<Group> ring_;
};

bool isHeroInRing(GameEngine& battle) {
    const UnitQuery inRing{
        .centre = RING, .radius = 50, .isFriend = true, .isHarts = false, .count = 10};
    return std::ranges::any_of(findUnits(battle, inRing),
                               [](const GameUnit* man) { return man->isHero; });
}

/// Waits until a hero steps into the ring. If one stands there already, no invitation is shown.
Task waitForHeroInRing(GameEngine& battle) {
    if (isHeroInRing(battle)) co_return;
    Scope shown(battle.scope);
    shown.own(battle.effects.createAnimation(*battle.mcBackContainer, "anim/GoldRing", RING,
                                             {.scale = 2}));
    shown.after(ticks(60), [&battle] { say(battle, ABOVE_HUT, "helpLevel3Baba2"); });
    co_await until([&battle] { return isHeroInRing(battle); });
}

}  // namespace

void throwCoin(GameEngine& battle, Vec2 pocket, Vec2 goal, const CoinShower& flight) {
    battle.createEffect("effDrumSpark", pocket,
                        {.scale = 0.3F, .rotation = battle.visualRandom.offset(1, 360)});
    tossCoins(battle, pocket, goal, flight);
    battle.addMoney(1);
    battle.playSound("ninja_coin");
}

Task grantWishes(GameEngine& battle) {
    std::vector<Wish> wishes(WISHES.begin(), WISHES.end());
    co_await ticks(FIRST_OFFER);
    while (!wishes.empty()) {
        co_await waitForHeroInRing(battle);
        std::optional<std::size_t> choice;
        {
            const WishMenu menu(battle, wishes);
            co_await until([&] { return menu.choice || !isHeroInRing(battle); });
            // The hero may die in the moment in which the player chooses.
            if (isHeroInRing(battle)) choice = menu.choice;
        }
        if (!choice) continue;
        wishes[*choice].grant(battle);
        wishes.erase(wishes.begin() + static_cast<std::ptrdiff_t>(*choice));
        co_await ticks(REST);
    }
}

}  // namespace ravel::levels
