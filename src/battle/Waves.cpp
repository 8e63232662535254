#include "battle/Waves.h"

#include "battle/GameEngine.h"
#include "battle/hud/EnemysShowIcon.h"
#include "battle/hud/TimeController.h"
#include "battle/units/GameUnit.h"
#include "services/SoundManager.h"

namespace ravel {
namespace {

/// The unit type of a slot, 0 for a pause; nothing once the line has run out.
std::optional<int> enemyByNumber(const WaveLine& line, int slot) {
    for (const WaveGroup group : line) {
        if (slot < group.count) return group.type;
        slot -= group.count;
    }
    return std::nullopt;
}

}  // namespace

Waves::Waves(GameEngine& battle)
    : battle_(battle),
      table_(battle.setup.balance.enemys),
      icons_(std::make_unique<EnemysShowIcon>(battle)),
      currentWave_(battle.setup.startWave) {
    battle.timeController().setWave(currentWave_, waveCount());
    icons_->showIcon(table_.at(currentWave_ - 1));
}

Waves::~Waves() = default;

void Waves::generateMans() {
    if (currentWave_ > waveCount()) {
        if (!battle_.isEnemyHere()) battle_.decide(true);
    } else if (isWaveGoTime_) {
        if (++generateTimer_ >= battle_.setup.rules.generateTime) spawnSlot();
    } else {
        if (currentWave_ != battle_.setup.startWave) --waveTimer;
        const double left = static_cast<double>(waveTimer) / REST;
        icons_->showProgress(left);
        battle_.timeController().showProgress(left);
        if (waveTimer <= 0) startNextWave();
    }
}

void Waves::spawnSlot() {
    generateTimer_ = 0;
    const Wave& wave = table_[currentWave_ - 1];
    bool isAnyLeft = false;
    for (int line = 1; line <= std::min<int>(battle_.way.getLinesCount(), wave.size()); ++line) {
        const std::optional<int> type = enemyByNumber(wave[line - 1], enemysCount_);
        isAnyLeft = isAnyLeft || type;
        if (type > 0) spawn(*type, line);
    }
    ++enemysCount_;
    if (!isAnyLeft) endWave();
}

void Waves::spawn(int type, int line) {
    const Path way = battle_.way.getWay(line);
    const Vec2 offset{battle_.random.offset(-10, 10), battle_.random.offset(-10, 10)};
    GameUnit& unit = *battle_.createMan(
        {.type = type, .position = way.point(1) + offset, .way = way, .currentPoint = 2});
    unit.infoData.num = enemysCount_ + 1;
    battle_.game.observer.dispatchEvent(ENEMY_CREATED, unit);
}

void Waves::endWave() {
    enemysCount_ = 0;
    if (++currentWave_ <= waveCount()) {
        isWaveGoTime_ = false;
        if (battle_.setup.rules.isSurvival) {
            startNextWave();
        } else {
            icons_->showIcon(table_[currentWave_ - 1]);
            battle_.timeController().unlockAttack();
        }
    }
    battle_.game.observer.dispatchEvent(WAVE_ENDED, currentWave_);
}

void Waves::startNextWave() {
    if (isWaveGoTime_ || battle_.isGameOwer()) return;
    const bool isSurvival = battle_.setup.rules.isSurvival;
    if (!isSurvival && currentWave_ != battle_.setup.startWave) addBonusMonets();
    isWaveGoTime_ = true;
    generateTimer_ = 0;
    waveTimer = REST;
    icons_->remove();
    battle_.timeController().setWave(currentWave_, waveCount());
    battle_.timeController().lockAttack();

    SoundManager& sounds = battle_.game.sounds;
    const BattleMusic music = battle_.host.music();
    if (currentWave_ == waveCount() && !isSurvival) {
        if (!music.last.empty()) sounds.playMusic(music.last);
        sounds.playSound("sndLastWave");
    }
    if (currentWave_ == 1) sounds.playMusic(music.game);
    battle_.game.observer.dispatchEvent(START_WAVE,
                                        {currentWave_, waveCount(), battle_.setup.level});
}

void Waves::addBonusMonets() {
    const int bonus = waveTimer / 60;
    for (const WaveLine& line : table_[currentWave_ - 1]) {
        if (bonus <= 0 || line.empty() || line[0].type <= 0) continue;
        battle_.addMoney(bonus);
        battle_.game.sounds.playSound("sndMonet");
    }
}

}  // namespace ravel
