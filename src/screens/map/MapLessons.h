// What a new player is told on the map: where to dress his hero, where the next battle waits, who
// pays for a film, and that a level can be won once more on Hard. Each lesson comes again until it
// was given to its end, that on gear only until the next battle is won.
#pragma once

#include "engine/Task.h"
#include "ui/HelpElements.h"

namespace ravel {

class MapMenu;
class MapNode;

class MapLessons {
public:
    /// Belongs to the map, whose places must stand.
    explicit MapLessons(MapMenu& map);

private:
    void startFirstThatWaits();
    Task teachEquipment();
    Task teachLadder();
    /// And then where the next battle waits, until the player goes there.
    Task sendOff();
    Task teachModes(Ref<MapNode> level);
    void pointAtNextLevel();
    /// For a battle.
    Wait mapIsLeft();
    /// From now on it is due at every visit.
    void expect(const char* lesson);
    bool isWaiting(const char* lesson) const;
    void finish(const char* lesson);
    void speak(const char* textKey, const StoryLine& speaker = {.isLeft = false});
    void pointAt(const Ref<MapNode>& place);
    void hide();

    Game& game_;
    MapMenu& map_;
    HelpElements help_;
    std::vector<Token> hands_;
    Token hush_;
    bool isCalm_ = false;  // nothing appears any more
};

}  // namespace ravel
