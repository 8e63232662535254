// Units that Madame Marmora has turned to stone. They are scenery: nothing can move or hurt them.
#include "battle/GameEngine.h"
#include "levels/Stories.h"
#include "levels/islands/Islands.h"
#include "services/constants/Clips.h"
#include "ui/StoryShower.h"

namespace ravel::levels {

// Puts a still, grey figure on the field for each statue. The scope of the battle owns the
// figures, so a caller may ignore the returned list, which keeps the order of `statues`. An empty
// span gives an empty list.
std::vector<Ref<BoneSprite>> addStatues(GameEngine& battle, std::span<const Statue> statues) {
    std::vector<Ref<BoneSprite>> figures;
    for (const auto& [skin, clip, frame, place, facing] : statues) {
        const auto figure = battle.scope.own(
            battle.effects.createAnim(*battle.mcUnitsContainer, skin, place, clip));
        // Multiplying keeps the scale that the figure already has: a facing of -1 mirrors it, and
        // 1 changes nothing.
        figure->xScale *= static_cast<float>(facing);
        figure->setFrame(frame);
        // Without the pause the clip could run on from the chosen frame.
        figure->pause();
        figure->saturation = 0;
        figures.push_back(figure);
    }
    return figures;
}

void invitation(GameEngine& battle, Scope& scope) {
    scope.start(showStory(battle.game, battle.mcTopMenuLevel,
                          {left("Knight5_light", "meduza_1_1"), right("Hero3", "meduza_1_2"),
                           left("OrkArmored", "meduza_1_3")}));
}

void statueAvenue(GameEngine& battle, Scope& scope) {
    // The values are skin, clip, frame, place and facing. The last knight, for example, is held at
    // frame 4 of his attack.
    static constexpr std::array AVENUE{Statue{"Knight2", ANIM_WAIT, 5, {770, 396}, 1},
                                       Statue{"Knight3", ANIM_WAIT, 12, {308, 706}, -1},
                                       Statue{"Knight3", ANIM_ATTACK1, 4, {350, 390}, 1}};
    addStatues(battle, AVENUE);
    scope.start(showStory(battle.game, battle.mcTopMenuLevel,
                          {right("Hero3", "meduza_2_1"), left("OrkArmored", "meduza_2_2")}));
}

void statueGarden(GameEngine& battle, Scope& /*scope*/) {
    static constexpr std::array HOSTESS{Statue{"Duza", ANIM_DEATH, 55, {150, 650}, 1}};
    addStatues(battle, GARDEN);
    addStatues(battle, HOSTESS);
}

}  // namespace ravel::levels
