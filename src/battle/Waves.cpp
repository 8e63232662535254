/*
 * Drives the battle through its waves, with one step of `generateMans` per tick. While a wave is
 * coming, `spawnSlot` creates at most one enemy per road at fixed intervals; after the last slot,
 * `endWave` moves on to the next wave. Between waves `waveTimer` runs down until `startNextWave`
 * is called, by the timer or from outside. `isWaveGoTime_` tells these two phases apart, and the
 * `Hold` members can pause the countdown, block the start or put off the victory.
 */
#include "battle/Waves.h"

#include "battle/GameEngine.h"
#include "battle/hud/EnemysShowIcon.h"
#include "battle/hud/TimeController.h"
#include "battle/units/GameUnit.h"
#include "battle/units/HpOut.h"
#include "model/levels/BattleSetup.h"
#include "services/analytics/DataSender.h"
#include "services/events/BattleEvents.h"
#include "services/sound/SoundManager.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

/// If a battle starts with a later wave, the player gets this many coins for each line of the
/// skipped waves. It is the average bonus for starting a wave early.
constexpr int SKIPPED_LINE_BONUS = 15;
constexpr float BOOST_DISTANCE = 150;

/// Returns the unit type at position `slot` of the line. Returns 0 for a pause, and nothing after
/// the end of the line.
std::optional<int> enemyByNumber(const WaveLine& line, int slot) {
    // `slot` counts from 0. With two enemies of type 3 and then a pause of one, slots 0 and 1 give
    // 3, slot 2 gives 0, and slot 3 is past the end.
    for (const WaveGroup group : line) {
        if (slot < group.count) return group.type;
        slot -= group.count;
    }
    return std::nullopt;
}

/// Returns the position for a road's bonus coins. If the road begins outside the screen or near its
/// side, the coins appear at the side.
Vec2 bonusPlace(const ScreenGeometry& screen, Vec2 entry) {
    constexpr float INSIDE = 50;
    if (entry.x < INSIDE) entry.x = screen.left() + INSIDE;
    if (entry.x > GW - INSIDE) entry.x = screen.right() - INSIDE;
    return {entry.x, std::clamp(entry.y, INSIDE, GH - INSIDE)};
}

}  // namespace

std::span<const WaveLine> usedLines(const Wave& wave, const Way& way) {
    // The result points into `wave` and is valid only as long as that wave exists.
    return std::span(wave).first(std::min<std::size_t>(wave.size(), way.getLinesCount()));
}

WaveLine recalculateArray(const WaveLine& line) {
    WaveLine merged;
    // For example, 2 of type 5, a pause, 1 of type 5 and 4 of type 7 become 3 of type 5 and 4 of
    // type 7.
    for (const WaveGroup group : line) {
        if (group.type <= 0) continue;
        const auto same = std::ranges::find(merged, group.type, &WaveGroup::type);
        if (same == merged.end()) {
            merged.push_back(group);
        } else {
            same->count += group.count;
        }
    }
    return merged;
}

bool isSlow(const Game& game) { return game.data.isMarked("SLOW_TEST1", "SLOW_ON"); }

Waves::Waves(GameEngine& battle)
    : battle_(battle),
      table_(battle.setup.balance.enemys),
      icons_(std::make_unique<EnemysShowIcon>(battle)),
      lock_([this](bool isLocked) { eventLock(isLocked); }),
      currentWave_(battle.setup.startWave) {
    battle.timeController().setWave(currentWave_, waveCount());
    icons_->showIcon(table_.at(currentWave_ - 1));
    paySkippedWaves();
}

// Defined here because the header only declares `EnemysShowIcon`, and `unique_ptr` needs the full
// type to delete it.
Waves::~Waves() = default;

void Waves::paySkippedWaves() {
    int coins = 0;
    int lines = 0;
    // A start with wave 3 pays for waves 1 and 2. If each has two lines that aren't empty, the
    // bonus is 4 * 15 = 60 coins, on top of the coins for their enemies. A start with wave 1 pays
    // nothing.
    for (const Wave& wave : std::span(table_).first(currentWave_ - 1)) {
        for (const WaveLine& line : usedLines(wave, battle_.way)) {
            if (!line.empty()) ++lines;
            for (const WaveGroup group : recalculateArray(line))
                coins += battle_.game.roster.getData(group.type).coinsCount * group.count;
        }
    }
    battle_.addMoney(coins);
    battle_.addMoney(SKIPPED_LINE_BONUS * lines);
}

void Waves::generateMans() {
    const bool haveAllWavesCome = currentWave_ > waveCount();
    if (haveAllWavesCome) {
        if (!battle_.isEnemyHere() && !awaited_.isHeld()) battle_.decide(true);
    } else if (isWaveGoTime_) {
        ++generateTimer_;
        if (generateTimer_ >= battle_.setup.rules.generateTime) spawnSlot();
    } else if (!lock_.isHeld() && !countdown_.isHeld()) {
        const bool isFirstWave = currentWave_ == battle_.setup.startWave;
        // The timer stays at REST before the first wave of this battle, so that wave can't start
        // by itself.
        if (!isFirstWave) --waveTimer;
        const double left = static_cast<double>(waveTimer) / REST;
        icons_->showProgress(left);
        battle_.timeController().showProgress(left);
        if (waveTimer <= 0) startNextWave();
    }
}

void Waves::spawnSlot() {
    generateTimer_ = 0;
    const auto wave = usedLines(table_[currentWave_ - 1], battle_.way);
    // Stays true only if every line has ended. A pause still counts as part of the wave, so a line
    // can wait while the others are finished.
    bool isWaveOver = true;
    for (int line = 1; line <= std::ssize(wave); ++line) {
        const std::optional<int> type = enemyByNumber(wave[line - 1], enemysCount_);
        if (!type) continue;
        isWaveOver = false;
        const bool isPause = *type <= 0;
        if (!isPause) spawn(*type, line);
    }
    // Must come before `endWave`, which resets the count to 0. Otherwise the next wave would begin
    // with its second slot.
    ++enemysCount_;
    if (isWaveOver) endWave();
}

void Waves::spawn(int type, int line) {
    const Path way = battle_.way.getWay(line);
    const Vec2 offset = battle_.random.scatter(10);
    // The unit already stands near point 1, so it heads for point 2.
    GameUnit& unit = *battle_.createMan(
        {.type = type, .position = way.point(1) + offset, .way = way, .currentPoint = 2});
    unit.infoData.num = enemysCount_ + 1;
    // Fast enemies that start outside the visible field run even faster at first.
    const bool isOutOfSight = unit.position().x < 0 || unit.position().x > GW;
    if (isOutOfSight && unit.speed > 0 && !isSlow(battle_.game)) {
        // A speed of 2 gives a time of 150 / 2 = 75. The check for a positive speed above also
        // prevents a division by zero.
        const int time = static_cast<int>(BOOST_DISTANCE / unit.speed);
        unit.addCast("OrcSpeedBoost", {.time = time, .proc = 1});
    }
    battle_.game.observer.dispatchEvent(ENEMY_CREATED, unit);
}

void Waves::endWave() {
    enemysCount_ = 0;
    ++currentWave_;
    if (currentWave_ <= waveCount()) {
        // `startNextWave` returns at once while this flag is set, so it has to be cleared first.
        // After the last wave it stays set, which does no harm because `generateMans` checks the
        // wave number before it.
        isWaveGoTime_ = false;
        if (battle_.setup.rules.isSurvival) {
            icons_->checkHelp(table_[currentWave_ - 1]);
            startNextWave();
        } else {
            showNextWave();
        }
    }
    // The event carries the number of the following wave: when wave 3 ends, it is 4. In survival
    // mode the START_WAVE event of that wave has normally been sent already.
    battle_.game.observer.dispatchEvent(WAVE_ENDED, currentWave_);
}

void Waves::showNextWave() {
    // If a lock is held when a wave ends, nothing is shown yet. `eventLock` calls this method
    // again after the release.
    if (lock_.isHeld()) return;
    icons_->showIcon(table_[currentWave_ - 1]);
    battle_.timeController().unlockAttack();
}

void Waves::eventLock(bool isLocked) {
    // When the level is unloaded, its scripts release their tokens. The icons must not appear again
    // then.
    const bool isWaveWaiting =
        !battle_.isGameOwer() && !isWaveGoTime_ && currentWave_ <= waveCount();
    if (!isWaveWaiting) return;
    if (!isLocked) return showNextWave();
    icons_->remove();
    battle_.timeController().lockAttack();
}

void Waves::startNextWave() {
    if (isWaveGoTime_ || lock_.isHeld() || battle_.isGameOwer()) return;
    const bool isSurvival = battle_.setup.rules.isSurvival;
    const bool isFirstWave = currentWave_ == battle_.setup.startWave;
    // Must come before `waveTimer` is reset below, because the bonus depends on the remaining
    // time.
    if (!isSurvival && !isFirstWave) addBonusMonets();
    isWaveGoTime_ = true;
    generateTimer_ = 0;
    waveTimer = REST;
    icons_->remove();
    battle_.timeController().setWave(currentWave_, waveCount());
    battle_.timeController().lockAttack();

    SoundManager& sounds = battle_.game.sounds;
    const BattleMusic music = battle_.host.music();
    const bool isLastWave = currentWave_ == waveCount();
    if (isLastWave && !isSurvival) {
        if (!music.last.empty()) sounds.playMusic(music.last);
        sounds.playSound("sndLastWave");
    }
    if (currentWave_ == 1) sounds.playMusic(music.game);
    // Sent after the bonus was paid, so a snapshot taken on this event includes those coins. A
    // battle resumed from it treats the wave as its first and doesn't pay them again.
    battle_.game.observer.dispatchEvent(START_WAVE,
                                        {currentWave_, waveCount(), battle_.setup.level});
}

void Waves::addBonusMonets() {
    constexpr int TICKS_PER_COIN = 60;
    // With 610 ticks left, each road whose line starts with an enemy brings 10 coins, so three
    // such roads bring 30. The most per road is 1800 / 60 = 30. Lines that start with a pause
    // bring nothing.
    const int bonus = waveTimer / TICKS_PER_COIN;
    const auto wave = usedLines(table_[currentWave_ - 1], battle_.way);
    int total = 0;
    for (int line = 1; line <= std::ssize(wave); ++line) {
        const WaveLine& enemys = wave[line - 1];
        const bool startsWithEnemy = !enemys.empty() && enemys[0].type > 0;
        if (bonus <= 0 || !startsWithEnemy) continue;
        total += bonus;
        battle_.addMoney(bonus);
        const Vec2 entry = battle_.way.getWay(line).point(1);
        battle_.createHpOut(*battle_.mcFireBallsLevel, bonusPlace(battle_.game.screen, entry),
                            RisingText::coins(bonus));
        battle_.playSound("sndMonet");
    }
    if (total > 0) {
        const TimeController& hud = battle_.timeController();
        const Vec2 below = hud.getAttackPosition() + Vec2{0, 80 * hud.getButtonScale()};
        // The total belongs to the button, so it doesn't move with the field.
        Group& layer = *battle_.mcMenuContainer;
        battle_.createHpOut(layer, layer.contentToLocal(below), RisingText::coins(total))
            ->setScale(2 * hud.getButtonScale());
    }
    // When the countdown has run out, `waveTimer` is 0 and nothing is reported. An early start is
    // reported even if too few ticks were left for a coin.
    if (waveTimer > 0) battle_.report(DataSender::START_WAVE_BTN, {{"bonusTime", waveTimer}});
}

}  // namespace ravel
