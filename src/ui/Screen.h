// A screen of the game: the map, a battle or a comic. Between two screens, a curtain closes. The
// screen switcher owns the current screen; other code requests a screen with the event SHOW_MENU.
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
    /// Called for each phase of the curtain. A new screen first gets `Closing`, before its first
    /// frame, then the other two. Before the screen is left, it gets `Closing` again.
    virtual void onCurtain(Curtain) {}

    Game& game;
    /// Ended by the screen switcher before the screen is destroyed.
    Scope scope;
    const Ref<Group> view;
};

/// Creates screens by the name of their ScreenId. Accessed as `game.shared<Screens>()`.
struct Screens : Registry<std::unique_ptr<Screen>(Game&, Group& parent)> {
    template <class S>
    void add(ScreenId id, auto... more) {
        Registry::add(std::string(id.name), [more...](Game& game, Group& parent) {
            return std::make_unique<S>(game, parent, more...);
        });
    }
};

}  // namespace ravel
