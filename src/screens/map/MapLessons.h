// What a new player is told on the map: where to dress his hero, where the next battle waits, who
// pays for a film, and that a level can be won once more on Hard. Each lesson comes again until it
// was given to its end, that on gear only until the next battle is won.
#pragma once

#include "engine/Task.h"
#include "model/map/NodeKind.h"
#include "ui/HelpElements.h"

namespace ravel {

class MapMenu;
class MapNode;

class MapLessons {
public:
    /// Belongs to the map, whose places must stand.
    explicit MapLessons(MapMenu& map);

private:
    void startDueLesson();
    Task teachEquipment();
    Task teachLadder();
    /// Points at the next battle until the player goes there.
    Task sendToNextBattle();
    Task teachModes(Ref<MapNode> level);
    Task pointAtNextLevel();
    /// For a battle.
    Wait playerLeavesMap();
    /// From now on the lesson is due at every visit.
    void makeDue(const char* lesson);
    bool isDue(const char* lesson) const;
    void finish(const char* lesson);
    void speak(const char* textKey, const StoryLine& speaker = {.isLeft = false});
    /// The first place of that kind that the player has; null if the map doesn't show it.
    Ref<MapNode> findFirst(NodeKind kind) const;
    void pointAt(const Ref<MapNode>& place);
    /// Moves the map there, and points at it without end. The words are about what is "here": they
    /// go when the player drags the place out of reach, and come back with it.
    Task leadTo(Ref<MapNode> place, const char* textKey, StoryLine speaker = {.isLeft = false});
    void hide();

    Game& game_;
    MapMenu& map_;
    HelpElements teacher_;
    std::vector<Token> hands_;
};

}  // namespace ravel
