// Lets a battle's enemies out, wave by wave and slot by slot, and counts down the rest between two
// waves. The battle owns it. The first wave waits to be called.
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

/// The lines of a wave that the field has roads for.
std::span<const WaveLine> usedLines(const Wave& wave, const Way& way);
/// Each type of a line once, with its whole count, in the order of their coming; without pauses.
WaveLine recalculateArray(const WaveLine& line);
/// Whether enemies walk as slowly as in every new game, so that scenes wait longer for them. Only a
/// few old saves have fast ones.
bool isSlow(const Game& game);

class Waves {
public:
    /// Ticks between two waves.
    static constexpr int REST = 1800;

    explicit Waves(GameEngine& battle);
    ~Waves();

    /// The wave that is coming out, or waits to; from 1.
    int currentWave() const { return currentWave_; }
    int waveCount() const { return static_cast<int>(table_.size()); }
    bool isWaveGoTime() const { return isWaveGoTime_; }
    /// Ticks left of the rest.
    int waveTimer = REST;

    /// Calls the waiting wave, and pays for the time saved. Does nothing while one is coming out.
    void startNextWave();
    /// While a token is held no further wave comes, and the player sees no way to call one.
    [[nodiscard]] Token lock() { return lock_.take(); }
    /// While a token is held an empty field is no win yet: a boss is still to come, or a scene to
    /// end the battle. Whatever else decides it does so at once. The script that holds it must see
    /// to it that he comes.
    [[nodiscard]] Token awaitBoss() { return awaited_.take(); }
    /// Once a tick.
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
    void showBonus(int coins, Vec2 place, float scale = 1);

    GameEngine& battle_;
    const std::vector<Wave>& table_;
    std::unique_ptr<EnemysShowIcon> icons_;
    Hold lock_;
    Hold awaited_;
    int currentWave_;
    int generateTimer_ = 0;
    int enemysCount_ = 0;
    bool isWaveGoTime_ = false;
};

}  // namespace ravel
