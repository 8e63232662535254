// The scripts of the islands, a file each.
#pragma once

#include <array>
#include <span>

#include "animation/BoneSprite.h"
#include "levels/Script.h"
#include "services/constants/Clips.h"

namespace ravel::levels {

void addIslands(BattleKinds& kinds);

/// Mr Inkwell sits in his lagoon and can't be hit. His arms and bolts strike units of both sides,
/// and he sets down starfish.
void octopusBoss(GameEngine& battle, Scope& scope);

/// A figure that was turned to stone in the midst of a clip.
struct Statue {
    std::string_view skin, clip;
    int frame;
    Vec2 place;
    int facing;
};
std::vector<Ref<BoneSprite>> addStatues(GameEngine& battle, std::span<const Statue> statues);
/// Those around Madame Marmora's mirror.
inline constexpr std::array GARDEN{Statue{"Knight2", ANIM_ATTACK1, 5, {343, 576}, 1},
                                   Statue{"Knight3", ANIM_WAIT, 12, {704, 568}, -1},
                                   Statue{"Knight3", ANIM_WAIT, 4, {155, 180}, 1},
                                   Statue{"Knight", ANIM_ATTACK1, 2, {751, 260}, -1}};

/// Somebody leads the visitors to Madame Marmora. They talk, and no more.
void invitation(GameEngine& battle, Scope& scope);
/// An avenue of statues, which the visitors find very lifelike.
void statueAvenue(GameEngine& battle, Scope& scope);
/// Madame Marmora turns the player's side to stone, one by one, until Sir Dunstan comes.
void medusaBoss(GameEngine& battle, Scope& scope);
/// Her garden afterwards. She is in it.
void statueGarden(GameEngine& battle, Scope& scope);
/// Tamsin joins the player's side with the last wave. A crew loses its heads to her first, for
/// show.
void readerArrives(GameEngine& battle, Scope& scope);
/// Anselm is right about everything, and the soldiers laugh.
void bridgeQuarrel(GameEngine& battle, Scope& scope);

/// Chef Ladle fetches his guests with a hook, in each of his inn's five layouts.
void cooksIsland(GameEngine& battle, Scope& scope, std::string_view layout);
/// Captain Soggy goes ashore, on the first day only.
void piratesIsland(GameEngine& battle, Scope& scope);

}  // namespace ravel::levels
