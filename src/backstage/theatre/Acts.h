// What the theatre puts on its boards. An act keeps time of its own, which passes only when it is
// told to, and takes all that it shows with it when it is destroyed.
#pragma once

#include "model/Game.h"

namespace ravel {

struct HeroDataFile;
struct UnitDefinition;

/// The middle of the room that the theatre's controls leave free.
inline constexpr Vec2 BOARDS{660, 400};

class Act {
public:
    Act(Game& game, Group& parent);
    virtual ~Act() = default;

    virtual void tick() { clock.step(); }

    void addCaption(Vec2 place, const std::string& text);
    /// At its size in the game. Of a clip with several takes, another is picked at each repeat.
    Ref<BoneSprite> addLoop(Group& parent, const std::string& skin, const std::string& clip,
                            Vec2 place);

    Game& game;
    Clock clock;
    Scope scope;
    const Ref<Group> view;
};

namespace acts {

/// Every clip at the size it has in the game, and the one of that number large.
std::unique_ptr<Act> clips(Game& game, Group& parent, const std::string& skin,
                           std::size_t largeIndex);
/// To and fro at the unit's pace, past marks on the ground that give sliding feet away.
std::unique_ptr<Act> walk(Game& game, Group& parent, const UnitDefinition& unit);
/// A real battle against a knight or an orc; who falls comes again.
std::unique_ptr<Act> fight(Game& game, Group& parent, const UnitDefinition& unit);
/// A hero in all that he can wear, several pieces at a time, playing the `clip`th after "stay".
std::unique_ptr<Act> wardrobe(Game& game, Group& parent, const HeroDataFile& hero,
                              std::size_t clip);
/// What code can do to a figure, by one of the names of `trickNames`.
std::unique_ptr<Act> trick(Game& game, Group& parent, const std::string& name);
std::vector<std::string> trickNames();
/// Alone, on an orc, and large.
std::unique_ptr<Act> effect(Game& game, Group& parent, const std::string& name);
/// What stands on the field, with its roads and building places.
std::unique_ptr<Act> field(Game& game, Group& parent, const std::string& name);
/// `kind` as sounds.json has it.
std::unique_ptr<Act> sound(Game& game, Group& parent, const std::string& id, std::string_view kind);

/// The first type that has this figure; null if none has.
const UnitDefinition* wearerOf(const Game& game, std::string_view skin);

}  // namespace acts
}  // namespace ravel
