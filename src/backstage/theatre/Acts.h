// The scenes that the theatre can show. An act has its own clock, which only `tick` steps. When the
// act is destroyed, all that it shows disappears.
#pragma once

#include "model/Game.h"

namespace ravel {

struct HeroDataFile;
struct UnitDefinition;

/// The middle of the area without controls.
inline constexpr Vec2 BOARDS{660, 400};

class Act {
public:
    Act(Game& game, Group& parent);
    virtual ~Act() = default;

    virtual void tick() { clock.step(); }

    void addCaption(Vec2 place, const std::string& text);
    /// Adds a figure that repeats the clip, at its size in the game. If the clip has several
    /// variants, each repeat plays a random one.
    Ref<BoneSprite> addLoop(Group& parent, const std::string& skin, const std::string& clip,
                            Vec2 place);

    Game& game;
    Clock clock;
    Scope scope;
    const Ref<Group> view;
};

namespace acts {

/// Shows all clips of a figure at their size in the game, and clip number `largeIndex` also
/// enlarged.
std::unique_ptr<Act> clips(Game& game, Group& parent, const std::string& skin,
                           std::size_t largeIndex);
/// The unit walks to and fro. Marks on the ground show whether its feet slide.
std::unique_ptr<Act> walk(Game& game, Group& parent, const UnitDefinition& unit);
/// The unit fights a knight or an orc in a real battle. Whoever dies is replaced.
std::unique_ptr<Act> fight(Game& game, Group& parent, const UnitDefinition& unit);
/// Shows a hero several times, each time with other items, until all have been shown. Plays the
/// clip that comes `clip` places after "stay".
std::unique_ptr<Act> wardrobe(Game& game, Group& parent, const HeroDataFile& hero,
                              std::size_t clip);
/// Shows what code can do to a figure. `name` is one of `trickNames`.
std::unique_ptr<Act> trick(Game& game, Group& parent, const std::string& name);
std::vector<std::string> trickNames();
/// Shows an effect enlarged, at its own size, and on an orc.
std::unique_ptr<Act> effect(Game& game, Group& parent, const std::string& name);
/// Shows the decorations, roads and tower spots of a field.
std::unique_ptr<Act> field(Game& game, Group& parent, const std::string& name);
/// Plays a sound. `kind` is its kind in sounds.json.
std::unique_ptr<Act> sound(Game& game, Group& parent, const std::string& id, std::string_view kind);

/// The first unit type in the roster with this figure; null if there is none.
const UnitDefinition* wearerOf(const Game& game, std::string_view skin);

}  // namespace acts
}  // namespace ravel
