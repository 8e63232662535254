// What the automatic player does in a battle.
#include "backstage/journey/Player.h"
#include "battle/FieldTouches.h"
#include "battle/Waves.h"
#include "battle/commands/UnitQueries.h"
#include "battle/heroes/HeroManager.h"
#include "battle/hud/MagicManager.h"
#include "battle/hud/TimeController.h"
#include "battle/towers/Tower.h"
#include "battle/towers/TowerMenu.h"
#include "battle/units/GameUnit.h"
#include "levels/spiderwoods/Granny.h"
#include "model/cards/CardDefinitions.h"
#include "model/levels/BattleSetup.h"

namespace ravel {
namespace {

constexpr double GIANTS_HEALTH = 1500;
constexpr int CROWD = 8;
/// Seconds from one order to a hero to the next, so that heroes have time to fight.
constexpr int SECONDS_PER_HERO_ORDER = 12;

std::vector<GameUnit*> enemiesByDanger(GameEngine& battle) {
    return findUnits(battle, {.order = UnitOrder::Danger});
}

bool isBait(const GameUnit* man) {
    return man->data.type == levels::Granny::FIZZY_SHEEP && !man->isDead;
}

bool isMarkedHero(const GameUnit* man) {
    return man->isHero && !man->isDead && man->getEffect("anim/Danger");
}

}  // namespace

void Player::fight(GameEngine& battle) {
    if (battle.isPause() || battle.isGameOwer() || battle.result()) return;
    if (canLeaveBattle()) return session_.pressBack();
    // A thoughtful player doesn't speed up a battle that he has lost before. He doesn't speed up a
    // survival level either, because its waves don't wait for him.
    const bool hasLost = diary_.losses() > 0 && diary_.lastBattle() == battle.setup.level;
    const bool isWarned = character_.isThoughtful && (hasLost || battle.setup.rules.isSurvival);
    if (!isWarned && battle.speed() == Speed::Normal && tapIf("timeContriller/SpeedUp")) return;
    if (second_ % character_.secondsPerOrder != 0) return;
    if (usesEverything()) {
        const bool isForLesson = false, isInMiddle = false;
        if (fireCrystal(battle) || castMagic(battle, isForLesson, isInMiddle)) return;
        if (layBait(battle) || dodge(battle)) return;
        if (second_ % SECONDS_PER_HERO_ORDER == 0 && sendHero(battle, isForLesson)) return;
    }
    if (buy(battle)) return;
    const bool isQuiet = enemiesByDanger(battle).empty();
    // Taps the button at once, without waiting until it stops moving, because the wave may start by
    // itself and remove the button.
    if (!battle.waves().isWaveGoTime() && isQuiet && isShown("timeContriller/Play"))
        session_.tap(battle.timeController().getAttackPosition());
}

bool Player::buy(GameEngine& battle) {
    const auto purchase = choosePurchase(battle, character_, random_);
    if (!purchase) return false;
    session_.tap(purchase->tower->mcTower->localToContent({0, -20}));
    session_.wait(ms(600));
    if (!purchase->tower->menu().isMenuShowed()) return false;
    const Ref<Node> control = battle.mcMenuContainer->find(purchase->control);
    if (!control) return false;
    session_.tap(control->localToContent({}));
    session_.tap(control->localToContent({}));
    return true;
}

bool Player::sendHero(GameEngine& battle, bool isForLesson) {
    const auto enemies = enemiesByDanger(battle);
    constexpr Vec2 POST{650, 480}, ELSEWHERE{400, 480};
    for (const std::string& name : battle.setup.selectedHeros) {
        const Hero* hero = battle.heroes().getHeroByName(name);
        if (!hero || hero->isDead() || hero->man().isInMeleBattle) continue;
        const Vec2 from = hero->man().hartPoint();
        // A lesson waits until the hero walks. So he is sent elsewhere if he is already at his
        // post.
        const Vec2 post = isForLesson && dist2(from, POST) < 100 * 100 ? ELSEWHERE : POST;
        const Vec2 to = enemies.empty() ? post : enemies.front()->getNextPosition(60);
        // Heroes who can shoot stop at some distance from the enemy.
        const UnitDefinition& unit = hero->man().data;
        const bool canShoot = unit.isHaveSecondAttack;
        const float closeEnough = canShoot ? unit.range * 0.8F : 90;
        const float distance = (to - from).length();
        if (distance < closeEnough) continue;
        const Group& field = *battle.subBackModel;
        const Vec2 goal = canShoot ? lerp(to, from, 0.6F * closeEnough / distance) : to;
        session_.drag(field.localToContent(from), field.localToContent(goal));
        return true;
    }
    return false;
}

/// Makes a hero run to and fro if he is marked, because an enemy is about to strike the place where
/// he stands.
bool Player::dodge(GameEngine& battle) {
    const auto& men = battle.manArray();
    const auto hero = std::ranges::find_if(men, isMarkedHero);
    if (hero == men.end() || std::ranges::any_of(men, isBait)) return false;
    const Vec2 from = (*hero)->hartPoint();
    const bool runsRight = second_ / character_.secondsPerOrder % 2 == 0;
    const Vec2 way{runsRight ? 200.F : -200.F, 0};
    const Group& field = *battle.subBackModel;
    session_.drag(field.localToContent(from), field.localToContent(from + way));
    return true;
}

/// Granny has to eat the sheep, but she walks towards a hero. So the player drags the sheep to that
/// hero.
bool Player::layBait(GameEngine& battle) {
    const auto& men = battle.manArray();
    const auto sheep = std::ranges::find_if(men, isBait);
    auto hero = std::ranges::find_if(men, isMarkedHero);
    if (hero == men.end()) {
        hero = std::ranges::find_if(
            men, [](const GameUnit* man) { return man->isHero && !man->isDead; });
    }
    if (sheep == men.end() || hero == men.end()) return false;
    if (dist2((*sheep)->position(), (*hero)->position()) < 25 * 25) return false;
    const Group& field = *battle.subBackModel;
    session_.drag(field.localToContent((*sheep)->hartPoint()),
                  field.localToContent((*hero)->position()));
    return true;
}

/// In an arena, a crystal can throw all enemies back. The player uses it when an enemy is about to
/// get through.
bool Player::fireCrystal(GameEngine& battle) {
    const auto enemies = enemiesByDanger(battle);
    constexpr float CLOSE = 15;  // in points of a road
    return !enemies.empty() && dangerOf(*enemies.front(), SCREEN_CENTRE) < CLOSE &&
           tapIf("crystal");
}

bool Player::castMagic(GameEngine& battle, bool isForLesson, bool isInMiddle) {
    const auto enemies = enemiesByDanger(battle);
    if (enemies.empty() && !isForLesson) return false;
    const Vec2 target =
        isInMiddle || enemies.empty() ? SCREEN_CENTRE : enemies.front()->getNextPosition(30);
    const auto enemiesHit = std::ranges::count_if(enemies, [&](const GameUnit* enemy) {
        return dist2(enemy->position(), target) < 100 * 100;
    });
    const bool isWorthCard =
        isForLesson || enemiesHit >= 4 || dangerOf(*enemies.front(), SCREEN_CENTRE) <= 20;
    if (!isWorthCard) return false;
    // The rarest cards are kept for strong enemies, crowds and emergencies.
    const auto giants = std::ranges::count_if(
        enemies, [](const GameUnit* enemy) { return enemy->hp >= GIANTS_HEALTH; });
    const bool isWorthBestCards =
        isForLesson || giants >= 3 || std::ssize(enemies) >= CROWD || battle.lives() <= 3;
    for (const auto& icon : battle.magic().icons()) {
        if (icon->count() == 0 || icon->isReloading()) continue;
        if (icon->data.rarity >= 4 && !isWorthBestCards) continue;
        const Vec2 from = icon->model->localToContent({});
        icon->isOneClick() ? session_.tap(from)
                           : session_.drag(from, battle.subBackModel->localToContent(target));
        return true;
    }
    return false;
}

}  // namespace ravel
