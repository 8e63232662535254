// Creates the enemies of a battle, wave after wave, and counts the time between two waves. The
// first wave waits until the player starts it. Owned by the battle.
#pragma once

#include <memory>
#include <span>

#include "engine/Geometry.h"
#include "engine/Token.h"
#include "model/levels/WaveTable.h"

namespace ravel {

class EnemysShowIcon;
class Game;
class GameEngine;
class Way;

/// Returns the lines of a wave for which the field has roads.
std::span<const WaveLine> usedLines(const Wave& wave, const Way& way);
/// Returns each unit type of a line once, with its total number, in the order in which the types
/// appear. Pauses are left out.
WaveLine recalculateArray(const WaveLine& line);
/// True if enemies walk slowly, as in every new game; scenes then wait longer for them. Only a few
/// old saves have fast enemies.
bool isSlow(const Game& game);

class Waves {
public:
    /// Ticks between two waves.
    static constexpr int REST = 1800;

    explicit Waves(GameEngine& battle);
    ~Waves();

    /// The current wave, or the next one if it hasn't started yet. Counted from 1. Once all waves
    /// have come, this is `waveCount` + 1.
    int currentWave() const { return currentWave_; }
    int waveCount() const { return static_cast<int>(table_.size()); }
    bool isWaveGoTime() const { return isWaveGoTime_; }
    /// Remaining ticks until the next wave.
    int waveTimer = REST;

    /// Starts the waiting wave, and pays coins for the remaining time, except for the first wave.
    /// Does nothing while the current wave is still coming onto the field.
    void startNextWave();
    /// While a token exists, no further wave starts, and the player can't see the buttons for it.
    [[nodiscard]] Token lock() { return lock_.take(); }
    /// While a token exists, the time until the next wave stands still. For everything that blocks
    /// touches, because the player can't prepare for the wave meanwhile.
    [[nodiscard]] Token holdCountdown() { return countdown_.take(); }
    /// While a token exists, the battle isn't won when the field is empty, because a boss will
    /// appear or a scene will end the battle. The script that holds the token must make sure that
    /// this happens. Other reasons still end the battle at once.
    [[nodiscard]] Token awaitBoss() { return awaited_.take(); }
    /// Called once a tick.
    void generateMans();
    EnemysShowIcon& icons() const { return *icons_; }

private:
    void paySkippedWaves();
    void spawnSlot();
    void spawn(int type, int line);
    void endWave();
    void showNextWave();
    void eventLock(bool isLocked);
    void addBonusMonets();

    GameEngine& battle_;
    const std::vector<Wave>& table_;
    std::unique_ptr<EnemysShowIcon> icons_;
    Hold lock_;
    Hold countdown_;
    Hold awaited_;
    int currentWave_;
    int generateTimer_ = 0;
    int enemysCount_ = 0;
    bool isWaveGoTime_ = false;
};

}  // namespace ravel
