// Icons at the start of the roads that the next wave will take. A ring around each icon shows the
// time until this wave comes. The first tap on an icon shows the enemies and their road (in
// survival levels only the road), the second one starts the wave. Owned by the battle's `Waves`.
#pragma once

#include "engine/Image.h"
#include "engine/Signal.h"
#include "model/levels/WaveTable.h"

namespace ravel {

class GameEngine;

class EnemysShowIcon {
public:
    explicit EnemysShowIcon(GameEngine& battle);

    /// Sent when the icons of a wave have been added or moved, so that other objects can avoid
    /// them.
    Signal<> placed;

    /// Keeps a reference to `wave`, which must exist until the end of the battle.
    void showIcon(const Wave& wave);
    /// Tells the host which enemies the wave has, so that it can introduce new ones.
    void checkHelp(const Wave& wave);
    /// Called once a tick. `left` is the remaining share of the time until the wave.
    void showProgress(double left);
    /// Returns the icons in the order of their roads.
    std::vector<Ref<Node>> getShowedButtons() const;
    void remove();

private:
    struct Icon {
        int line;
        Ref<Group> view;
        Ref<Sprite> ring;
    };

    void addIcon(int line, const WaveLine& enemys);
    /// Returns the position for the icon of a road, without regard to other icons.
    Vec2 entryOf(int line) const;
    Vec2 placeOf(int line) const;
    /// Returns the nearest position that isn't covered by buttons or counters when the whole field
    /// is visible.
    Vec2 nearestInView(Vec2 place) const;
    /// Returns true if `place` is too near to a tower's spot.
    bool isNearSpot(Vec2 place) const;
    void eventTap(int line, const WaveLine& enemys);
    void setTappedLine(int line);
    void showEnemys(int line, const WaveLine& enemys);

    GameEngine& battle_;
    Scope shown_;
    Scope list_;
    /// Visible width of the field on each side of the design area, as it was at the start. The
    /// roads still end there after the window was resized.
    float fieldIndent_;
    std::vector<Icon> icons_;
    int tappedLine_ = 0;
};

}  // namespace ravel
