#include "model/levels/FindBestUnits.h"

#include <algorithm>
#include <cmath>

namespace ravel::FindBestUnits {
namespace {

constexpr int FIRST_ESCORTED_WAVE = 6;
constexpr int LARGEST_SMALL_GROUP = 6;
/// Below this share of the weakest fighter's toughness nobody else is looked for.
constexpr double TOO_WEAK = 0.7;
/// Fighters whose toughness lies within these shares of the wanted one are similar to it.
constexpr double SIMILAR_FROM = 0.6, SIMILAR_TO = 1.4;

int divideUp(int number, int divisor) { return (number + divisor - 1) / divisor; }

/// Counted from 1, and held within the list.
template <class T>
const T& entryAt(const std::vector<T>& list, int position) {
    return list[std::clamp(position, 1, static_cast<int>(list.size())) - 1];
}

/// What group `group` (from 1) of `groups` gets of a line's share. Later groups get more, and from
/// three groups on the parts exceed the share.
double partOf(double share, int group, int groups) {
    const double half = share / (2 * groups);
    return group == 1 ? half : half + half * group / (groups - group + 1);
}

class WaveMaker {
public:
    WaveMaker(const WaveSet& set, Options options, int number, Random& random)
        : set_(set), options_(options), number_(number), random_(random) {}

    /// The ninth of every ten waves flies. The others fight at close range; from the sixth on,
    /// every `BossWave` brings a boss, and of the rest the even ones shooters and the odd ones
    /// supports.
    Wave make() {
        if (number_ % 10 == 9) return flyingWave();
        Wave wave = meleeWave();
        if (number_ < FIRST_ESCORTED_WAVE) return wave;
        if (number_ % set_.BossWave == 0) {
            addBoss(wave);
        } else if (number_ % 2 == 0) {
            addEscorts(wave, set_.distEnemys, 1, divideUp(number_, 10));
        } else {
            addEscorts(wave, set_.supports, 2, 1);
        }
        return wave;
    }

private:
    /// The last line gets what is left, which may be less than nothing.
    std::vector<double> lineShares(double budget, int lines) {
        std::vector<double> shares;
        double spent = 0;
        for (int line = 1; line < lines; ++line) {
            spent += shares.emplace_back(budget / lines * random_.integer(75, 125) / 100);
        }
        shares.push_back(budget - spent);
        return shares;
    }

    Wave meleeWave() {
        const int lines = std::max(1, random_.integer(options_.lines - 1, options_.lines));
        Wave wave;
        for (const double share : lineShares(getSurvivalWaveHps(number_, set_), lines)) {
            const int linesBefore = static_cast<int>(wave.size());
            WaveLine& line = wave.emplace_back();
            for (const int group : {1, 2}) {
                const WaveGroup fighters = meleeGroup(partOf(share, group, 2));
                if (number_ > 1) line.push_back({0, meleePause(group, linesBefore)});
                line.push_back(fighters);
            }
        }
        addEmptyLines(wave);
        return wave;
    }

    int meleePause(int group, int linesBefore) {
        int pause = 3 * (group - 1);
        if (group == 1 && options_.isStaggered) pause += random_.integer(4, 8) + 4 * linesBefore;
        return pause + random_.integer(3, 7);
    }

    WaveGroup meleeGroup(double part) {
        const double weakest = set_.melleEnemys.front().hps;
        const double top = set_.melleEnemys[set_.melleEnemys.size() - 2].hps;
        const double cap = weakest + (top - weakest) * progress() / set_.SurvivalLastLevelPick;
        if (part > cap) return {meleeType(cap), static_cast<int>(part / cap)};
        const int count =
            std::min(random_.integer(1, static_cast<int>(part / weakest)), LARGEST_SMALL_GROUP);
        return {meleeType(part / count), count};
    }

    /// Picks one of the fighters whose toughness is similar to `strength`: in the order of their
    /// `dps`, one further on as the waves go by, give or take a few. `strength` never exceeds that
    /// of the last fighter but one, so there is always a stronger one.
    int meleeType(double strength) {
        const std::vector<WaveSet::Enemy>& all = set_.melleEnemys;
        if (strength < TOO_WEAK * all.front().hps) return all.front().type;

        const auto above = std::ranges::upper_bound(all, strength, {}, &WaveSet::Enemy::hps);
        const auto below = above == all.begin() ? above : above - 1;
        std::vector<WaveSet::Enemy> fitting;
        for (auto enemy = all.begin(); enemy != all.end(); ++enemy) {
            const bool isSimilar =
                enemy->hps > SIMILAR_FROM * strength && enemy->hps < SIMILAR_TO * strength;
            if (isSimilar || enemy == above || enemy == below) fitting.push_back(*enemy);
        }
        // Stable, since libraries would otherwise differ about fighters of equal `dps`.
        std::ranges::stable_sort(fitting, {}, &WaveSet::Enemy::dps);
        const int position =
            divideUp(progress() * static_cast<int>(fitting.size()), set_.SurvivalLastLevelPick);
        return entryAt(fitting, position + random_.integer(-3, 1)).type;
    }

    Wave flyingWave() {
        const int lines = random_.integer(1, options_.lines);
        Wave wave;
        for (const double share : lineShares(getSurvivalWaveHps(number_, set_) / 3, lines)) {
            WaveLine& line = wave.emplace_back();
            const int groups = random_.integer(2, 4);
            for (int group = 1; group <= groups; ++group) {
                const WaveSet::Enemy& flyer = pickByWave(set_.flyEnemys, 1);
                const int lead = group == 1 && options_.isStaggered ? 10 : 0;
                line.push_back({0, lead + 3 * (group - 1) + random_.integer(1, 6) + 2});
                const double count = std::ceil(partOf(share, group, groups) / flyer.hps);
                line.push_back({flyer.type, std::max(1, static_cast<int>(count))});
            }
        }
        addEmptyLines(wave);
        return wave;
    }

    void addEmptyLines(Wave& wave) {
        for (int used = static_cast<int>(wave.size()); used < options_.lines; ++used) {
            wave.insert(wave.begin() + random_.integer(0, used), WaveLine{{0, 0}});
        }
    }

    void addBoss(Wave& wave) {
        WaveLine& line = random_.pick(wave);
        const auto turn = static_cast<std::size_t>(number_ / set_.BossWave);
        if (turn > set_.bosesArray.size()) return;
        const int pause = 8 + random_.integer(1, 8);
        line.insert(line.begin(), {{0, pause}, {set_.bosesArray[turn - 1], 1}});
    }

    void addEscorts(Wave& wave, const std::vector<int>& types, int spread, int count) {
        for (WaveLine& line : wave) {
            for (auto behind = std::ssize(line); behind > 0; --behind) {
                if (line[behind - 1].type == 0) continue;
                line.insert(line.begin() + behind, {pickByWave(types, spread), count});
            }
        }
    }

    /// Further down the list as the waves go on, give or take `spread` entries.
    template <class T>
    const T& pickByWave(const std::vector<T>& list, int spread) {
        const int position =
            divideUp(static_cast<int>(list.size()) * number_, set_.SurvivalLastLevelPick);
        return entryAt(list, position + random_.integer(-spread, spread));
    }

    int progress() const { return std::min(number_, set_.SurvivalLastLevelPick); }

    const WaveSet& set_;
    Options options_;
    int number_;
    Random& random_;
};

}  // namespace

WaveTable getLevelEnemys(const WaveSet& set, Options options, Random& random) {
    WaveTable table;
    for (int number = 1; number <= options.waves; ++number) {
        table.push_back(WaveMaker(set, options, number, random).make());
    }
    return table;
}

WaveTable removeStartPauses(WaveTable table) {
    for (Wave& wave : table) {
        for (WaveLine& line : wave) {
            if (!line.empty() && line.front().type == 0) line.erase(line.begin());
        }
    }
    return table;
}

double getSurvivalWaveHps(int wave, const WaveSet& set) {
    const double budget = set.SurvivalStartHps * set.SurvivalNextHpsCoeficient * wave;
    return wave % set.BossWave == 0 ? budget * 0.8 : budget;
}

}  // namespace ravel::FindBestUnits
