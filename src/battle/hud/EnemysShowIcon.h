// While a wave waits, an icon pulses at the entry of each road that it will take; its ring fills as
// the rest runs out. A tap on one shows who comes and which way, a second tap calls the wave. The
// battle's waves own it.
#pragma once

#include "engine/Image.h"
#include "engine/Signal.h"
#include "model/levels/WaveTable.h"

namespace ravel {

class GameEngine;

class EnemysShowIcon {
public:
    explicit EnemysShowIcon(GameEngine& battle);

    /// Those of a wave have come or moved, for whatever has to make room.
    Signal<> placed;

    /// Keeps a reference to `wave`, which must last as long as the battle.
    void showIcon(const Wave& wave);
    /// Lets the host introduce the wave's enemies.
    void checkHelp(const Wave& wave);
    /// Once a tick, with the share of the rest that is left.
    void showProgress(double left);
    /// In the order of their roads.
    std::vector<Ref<Node>> getShowedButtons() const;
    void remove();

private:
    struct Icon {
        int line;
        Ref<Group> view;
        Ref<Sprite> ring;
    };

    void addIcon(int line, const WaveLine& enemys);
    /// Where the icon of that road would stand if it were the only one.
    Vec2 entryOf(int line) const;
    Vec2 placeOf(int line) const;
    /// The nearest place that is clear of the display while all of the field is in view.
    Vec2 nearestInView(Vec2 place) const;
    /// Whether a tower's place is there.
    bool isNearSpot(Vec2 place) const;
    void eventTap(int line, const WaveLine& enemys);
    void setTappedLine(int line);
    void showEnemys(int line, const WaveLine& enemys);

    GameEngine& battle_;
    Scope shown_;
    Scope list_;
    float fieldIndent_;  // a field stays as wide as it began, or a resize would change the fight
    std::vector<Icon> icons_;
    int tappedLine_ = 0;
};

}  // namespace ravel
