// The world map, where the player chooses the next battle. It has a painted ground that pans and
// zooms, the places, the fog over unknown land, and the counters and signs at the edges of the
// screen. Places use this class to move the view and to reveal what they open.
#pragma once

#include "model/map/LevelsManager.h"
#include "screens/map/Clouds.h"
#include "screens/map/PaintedMap.h"
#include "ui/Screen.h"

namespace ravel {

class MapLessons;
class MapNode;
enum class Standing;

class MapMenu final : public Screen {
public:
    MapMenu(Game& game, Group& parent);
    ~MapMenu() override;

    PaintedMap ground;

    void onCurtain(Curtain curtain) override;

    // ---- for the places

    /// The number of stars that the map shows. New stars are missing until their level shows them
    /// and sends ADD_STAR.
    int shownStars() const;
    /// True if the player had not seen this place when the map opened. It appears during this
    /// visit.
    bool isOpenedNow(const std::string& place) const;
    /// True while the map is new to the player: up to the end of the visit in which he first sees
    /// the place that his first win opened.
    bool isNewToPlayer() const;
    /// The layer of everything that stands on the ground, in map units.
    Group& things() const { return *things_; }
    /// Returns null if the place isn't shown, or only as a preview.
    Ref<MapNode> getLevelByName(std::string_view name) const;
    /// Draws the dotted way to a place, all dots at once.
    void showDots(const NodeData& place);
    /// Lets the ways to these places grow through the fog, one after another. Each place appears
    /// when its way is complete. Sends MAP_ANIMATIONS_ENDED at the end.
    Task reveal(std::vector<std::string> names);
    /// Calls `reveal` for places that another place has just opened.
    void revealBehind(std::vector<std::string> names);
    void removeCloudsPos(Vec2 point) { clouds_->removeCloudPos({point}); }

private:
    void addPlaces();
    /// Adds a place of any kind to the map, and removes its preview.
    void showLevel(const std::string& place, Standing standing);
    void addClouds();
    void addWeather();
    void addSettingsButton();
    void start();
    void glideFromFirstView(Vec2 goal);
    /// Glides to the nearest open place if the player rests where only fog is in sight.
    void leadOutOfFog();
    Task showNews(int delay);
    Task welcome(Ref<MapNode> node);
    /// Shows the texts and gives the prizes that the server sent when the game started.
    Task handOutGifts();
    Task revealUndisturbed(std::vector<std::string> names);
    /// Waits until no curtain or window covers the map, because the player would otherwise miss
    /// what the map shows next.
    Wait mapUncovered();
    void eventCloseApp();
    void askToQuit();

    const std::vector<std::string> newPlaces_;
    Scope newsScope_;  ///< runs all that shows the player what is new
    Hold runningWelcomes_;
    Token curtainToken_;  ///< held while the curtain covers the map
    Ref<Group> ways_;
    Ref<Group> things_;
    Ref<Clouds> clouds_;
    std::vector<Ref<MapNode>> previews_;
    std::vector<Ref<MapNode>> nodes_;
    std::unique_ptr<MapLessons> lessons_;
    bool isAskingToQuit_ = false;
};

}  // namespace ravel
