// What fills the display between two closings of the curtain: the map, a battle, a comic. The
// screen switcher owns the one that is shown; all other code asks for a screen with the event
// SHOW_MENU.
#pragma once

#include "engine/Registry.h"
#include "model/Game.h"
#include "services/events/ScreenEvents.h"

namespace ravel {

class Screen {
public:
    Screen(Game& game, Group& parent)
        : game(game), scope(game.scope), view(scope.own(parent.add<Group>())) {}
    virtual ~Screen() = default;

    enum class Curtain { Closing, Parting, Gone };
    /// A new screen hears all three, the first before its first frame, while the curtain is still
    /// shut. When the screen is about to be left, it hears `Closing` again.
    virtual void onCurtain(Curtain) {}

    Game& game;
    /// The switcher ends it before the screen is destroyed.
    Scope scope;
    const Ref<Group> view;
};

/// By the name of their ScreenId; found as `game.shared<Screens>()`.
struct Screens : Registry<std::unique_ptr<Screen>(Game&, Group& parent)> {
    template <class S>
    void add(ScreenId id, auto... more) {
        Registry::add(std::string(id.name), [more...](Game& game, Group& parent) {
            return std::make_unique<S>(game, parent, more...);
        });
    }
};

}  // namespace ravel
