// The two buildings where cards strengthen heroes or towers. Each has a button on the map, and an
// alert when there is a free slot and a card for it.
#pragma once

#include "screens/map/MapNode.h"

namespace ravel {

class OutfitterNode : public MapNode {
public:
    /// `button` is the name of the map's button, of its icon and of the alert's picture.
    OutfitterNode(MapMenu& map, const NodeData& data, Standing standing, const char* button,
                  const char* alertText);

    void showMenu() final;

protected:
    /// Must be called at the end of each subclass's constructor, because it calls virtual functions
    /// of the subclass.
    void start();
    /// Adds an alert if a card could be used here.
    void callPlayer();
    virtual bool isCardWaiting() const = 0;
    virtual Window& openWindow() = 0;
    virtual void windowClosed() = 0;

private:
    const char* button_;
    const char* alertText_;
};

/// The building where heroes are equipped.
class HeroItemsNode final : public OutfitterNode {
public:
    HeroItemsNode(MapMenu& map, const NodeData& data, Standing standing);

private:
    bool isCardWaiting() const override;
    Window& openWindow() override;
    void windowClosed() override;
};

/// The building where towers are trained.
class UnitItemsNode final : public OutfitterNode {
public:
    UnitItemsNode(MapMenu& map, const NodeData& data, Standing standing);

    /// Points at the building and its button, and opens the window at the next tap anywhere.
    Task presentToPlayer() override;

private:
    bool isCardWaiting() const override;
    Window& openWindow() override;
    void windowClosed() override;
};

}  // namespace ravel
