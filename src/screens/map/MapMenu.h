// The world map, the hub between battles: painted ground that pans and zooms, what moves on it, the
// places that are open or promised, the fog over the rest, and the counters and signs at the edges
// of the screen. Places use it to move the view and to show what they open.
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

    /// The player's stars without those that are still to be shown; ADD_STAR tells of each that is.
    int shownStars() const;
    /// That place was not seen yet when the map opened, and appears in the course of this visit.
    bool isOpenedNow(const std::string& place) const;
    /// The player hasn't seen yet what lies behind his first battle.
    bool isNewToPlayer() const;
    /// What stands on the ground, in map units.
    Group& things() const { return *things_; }
    /// Null if it isn't shown, or only as a preview.
    Ref<MapNode> getLevelByName(std::string_view name) const;
    /// The way that leads to a place, at once.
    void showDots(const NodeData& place);
    /// One after another the ways to these places grow through the fog, and each place appears at
    /// the end of its own.
    Task reveal(std::vector<std::string> names);
    /// Calls `reveal` for a place whose opening has opened these, and sends MAP_ANIMATIONS_ENDED
    /// afterwards.
    void revealBehind(std::vector<std::string> names);
    void removeCloudsPos(Vec2 point) { clouds_->removeCloudPos({point}); }

private:
    void addPlaces();
    /// Puts a place of any kind onto the map.
    void showLevel(const std::string& place, Standing standing);
    void addClouds();
    void addWeather();
    void addSettingsButton();
    void start();
    void glideFromFirstView(Vec2 goal);
    Task showNews(int delay);
    Task welcome(Ref<MapNode> node);
    /// What the server has sent along when the game started.
    Task handOutGifts();
    Task revealUndisturbed(std::vector<std::string> names);
    /// Until neither curtain nor window covers it: what it has to show or to tell would go unseen.
    Wait mapUncovered();
    void eventCloseApp();
    void askToQuit();

    const std::vector<std::string> newPlaces_;
    Scope newsScope_;  ///< what the records wait to have shown
    Hold openWelcomes_;
    Token curtainToken_;  ///< by the curtain
    Ref<Group> ways_;
    Ref<Group> things_;
    Ref<Clouds> clouds_;
    std::vector<Ref<MapNode>> previews_;
    std::vector<Ref<MapNode>> nodes_;
    std::unique_ptr<MapLessons> lessons_;
    bool isAskingToQuit_ = false;
};

}  // namespace ravel
