// The two buildings in which cards make somebody stronger. Each has a button on the map, and calls
// the player when a free slot and a card for it wait.
#pragma once

#include "screens/map/MapNode.h"

namespace ravel {

class OutfitterNode : public MapNode {
public:
    /// `button` names the map's button and its picture.
    OutfitterNode(MapMenu& map, const NodeData& data, Standing standing, const char* button,
                  const char* alertText);

    void showMenu() final;

protected:
    /// Every subclass calls it at the end of its constructor: it calls their virtual functions.
    void start();
    /// If a card waits to be put on.
    void callPlayer();
    virtual bool isCardWaiting() const = 0;
    virtual Window& openWindow() = 0;
    virtual void windowClosed() = 0;

private:
    const char* button_;
    const char* alertText_;
};

/// Where heroes are dressed.
class HeroItemsNode final : public OutfitterNode {
public:
    HeroItemsNode(MapMenu& map, const NodeData& data, Standing standing);

private:
    bool isCardWaiting() const override;
    Window& openWindow() override;
    void windowClosed() override;
};

/// Where towers are trained.
class UnitItemsNode final : public OutfitterNode {
public:
    UnitItemsNode(MapMenu& map, const NodeData& data, Standing standing);

    /// The player looks in before he goes on.
    Task presentToPlayer() override;

private:
    bool isCardWaiting() const override;
    Window& openWindow() override;
    void windowClosed() override;
};

}  // namespace ravel
