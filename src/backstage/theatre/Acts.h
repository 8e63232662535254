// Acts are the scenes of the theatre, a screen for developers. Each act has its own clock, which
// only `tick` steps. When an act is destroyed, everything that it shows disappears.
#pragma once

#include "model/Game.h"

namespace ravel {

struct HeroDataFile;
struct UnitDefinition;

/// The middle of the part of the screen that has no controls.
inline constexpr Vec2 BOARDS{660, 400};

class Act {
public:
    Act(Game& game, Group& parent);
    virtual ~Act() = default;

    virtual void tick() { clock.step(); }

    void addCaption(Vec2 place, const std::string& text);
    /// Adds a figure that repeats the animation `clip`, at its size in the game. If the clip has
    /// several variants, each repeat plays a random one.
    Ref<BoneSprite> addLoop(Group& parent, const std::string& skin, const std::string& clip,
                            Vec2 place);

    Game& game;
    Clock clock;
    Scope scope;
    const Ref<Group> view;
};

namespace acts {

/// Shows all animations (clips) of a figure at their size in the game. Clip number `largeIndex` is
/// also shown enlarged.
std::unique_ptr<Act> clips(Game& game, Group& parent, const std::string& skin,
                           std::size_t largeIndex);
/// The unit walks to and fro. Marks on the ground show whether its feet slide.
std::unique_ptr<Act> walk(Game& game, Group& parent, const UnitDefinition& unit);
/// The unit fights a knight or an orc in a real battle. A fighter who dies is replaced.
std::unique_ptr<Act> fight(Game& game, Group& parent, const UnitDefinition& unit);
/// Shows a hero several times, each time with other items, until all items have been shown. `clip`
/// chooses his animation: 0 is "stay", 1 is the next in the list.
std::unique_ptr<Act> wardrobe(Game& game, Group& parent, const HeroDataFile& hero,
                              std::size_t clip);
/// Shows something that code can do to a figure, such as tinting it. `name` is one of `trickNames`.
std::unique_ptr<Act> trick(Game& game, Group& parent, const std::string& name);
std::vector<std::string> trickNames();
/// Shows an effect enlarged, at its normal size, and on two orcs.
std::unique_ptr<Act> effect(Game& game, Group& parent, const std::string& name);
/// Shows the decorations, roads and tower spots of a field.
std::unique_ptr<Act> field(Game& game, Group& parent, const std::string& name);
/// Plays a sound. `kind` is the sound's kind in sounds.json, such as "music".
std::unique_ptr<Act> sound(Game& game, Group& parent, const std::string& id, std::string_view kind);

/// The first unit type that uses the figure `skin`; null if there is none.
const UnitDefinition* wearerOf(const Game& game, std::string_view skin);

}  // namespace acts
}  // namespace ravel
