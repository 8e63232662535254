// Lessons on the map for new players: how to equip a hero, where the next battle is, prizes for
// ads, and the harder modes of a level. A lesson that was not finished starts again at the next
// visit. All but the last are usually dropped if the player fights the next battle instead.
#pragma once

#include "engine/Task.h"
#include "model/map/NodeKind.h"
#include "ui/HelpElements.h"

namespace ravel {

class MapMenu;
class MapNode;

class MapLessons {
public:
    /// The map owns this object, and must have added its places before.
    explicit MapLessons(MapMenu& map);

private:
    void startDueLesson();
    Task teachEquipment();
    Task teachLadder();
    /// Points at the next battle until the player starts it.
    Task sendToNextBattle();
    Task teachModes(Ref<MapNode> level);
    Task pointAtNextLevel();
    /// Waits until the player leaves the map for a battle.
    Wait playerLeavesMap();
    /// From now on the lesson starts at every visit until it is finished.
    void makeDue(const char* lesson);
    bool isDue(const char* lesson) const;
    void finish(const char* lesson);
    void speak(const char* textKey, const StoryLine& speaker = {.isLeft = false});
    /// Returns the first place of the kind `kind` that the player has opened; null if the map shows
    /// none.
    Ref<MapNode> findFirst(NodeKind kind) const;
    void pointAt(const Ref<MapNode>& place);
    /// Moves the map to the place and points at it, for ever. The speaker says "here", so he and
    /// the hand disappear while the place is off the screen or behind a button. Once the map has
    /// then stood still for 15 seconds without an open window, it moves back to the place.
    Task leadTo(Ref<MapNode> place, const char* textKey, StoryLine speaker = {.isLeft = false});
    void hide();

    Game& game_;
    MapMenu& map_;
    HelpElements teacher_;
    std::vector<Token> hands_;
};

}  // namespace ravel
