// Scripts for the battles on the islands: scenes, dialogue, and two bosses who can't be hit. Most
// scripts have their own file.
#pragma once

#include <array>
#include <span>

#include "animation/BoneSprite.h"
#include "levels/Script.h"
#include "services/constants/Clips.h"

namespace ravel::levels {

void addIslands(BattleKinds& kinds);

/// The octopus Mr Inkwell sits in his lagoon and can't be hit. His tentacles and bolts hurt units
/// of both sides, and he brings starfish onto the road.
void octopusBoss(GameEngine& battle, Scope& scope);

/// A figure that was turned to stone. `clip` and `frame` are its pose.
struct Statue {
    std::string_view skin, clip;
    int frame;
    Vec2 place;
    int facing;
};
std::vector<Ref<BoneSprite>> addStatues(GameEngine& battle, std::span<const Statue> statues);
/// The statues around Madame Marmora's mirror.
inline constexpr std::array GARDEN{Statue{"Knight2", ANIM_ATTACK1, 5, {343, 576}, 1},
                                   Statue{"Knight3", ANIM_WAIT, 12, {704, 568}, -1},
                                   Statue{"Knight3", ANIM_WAIT, 4, {155, 180}, 1},
                                   Statue{"Knight", ANIM_ATTACK1, 2, {751, 260}, -1}};

/// Somebody leads the player's heroes to Madame Marmora. This is only dialogue.
void invitation(GameEngine& battle, Scope& scope);
/// The player's heroes walk past statues and find them surprisingly lifelike.
void statueAvenue(GameEngine& battle, Scope& scope);
/// Madame Marmora attacks the player's units one after another, until Sir Dunstan's armour reflects
/// her look.
void medusaBoss(GameEngine& battle, Scope& scope);
/// Madame Marmora's garden after the battle against her. She has become one of the statues.
void statueGarden(GameEngine& battle, Scope& scope);
/// Tamsin joins the player with the last wave. Before she comes, the heads of a crew fly onto the
/// field, which doesn't affect the battle.
void readerArrives(GameEngine& battle, Scope& scope);
/// Dialogue: Anselm claims to be right about everything, and the soldiers laugh.
void bridgeQuarrel(GameEngine& battle, Scope& scope);

/// Chef Ladle catches units with a hook. `layout` is one of the five arrangements of his inn.
void cooksIsland(GameEngine& battle, Scope& scope, std::string_view layout);
/// Captain Soggy comes ashore. This happens only on the first day of his island.
void piratesIsland(GameEngine& battle, Scope& scope);

}  // namespace ravel::levels
