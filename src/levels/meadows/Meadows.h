// The scripts of the first chapter, a file each.
#pragma once

#include "levels/Script.h"

namespace ravel {
class BoneSprite;
class MagicIcon;
class Tower;
struct CoinShower;
}  // namespace ravel

namespace ravel::levels {

class Lesson;

void addMeadows(BattleKinds& kinds);

/// Puts a tower of knights on that spot, counted from 1 as in the level's drawing.
void giveKnights(GameEngine& battle, std::size_t spot, int level);
/// The tower of that spot.
Tower& towerAt(const GameEngine& battle, std::size_t spot);

/// Teaches towers, coins, waves and heroes, and ends in `princessScene`.
void firstLevel(GameEngine& battle, Scope& scope);
/// The princess frees herself, on her kidnapper's motorbike. From the start of the last wave.
Task princessScene(GameEngine& battle);
/// Teaches to move soldiers, between two bridges, a black sheep and a sad rabbit.
void riverLevel(GameEngine& battle, Scope& scope);
/// Sells the first magic card, and teaches to cast it.
void secondLevel(GameEngine& battle, Scope& scope);
inline constexpr Vec2 HUT{145, 450};  ///< where it stands in that battle
inline constexpr Vec2 ABOVE_HUT = HUT - Vec2{0, 70};
/// Visitors come to the hut at the start, in wave 2 and in wave 4. All of it is show, but the last
/// one lures enemies off their road.
void serveCustomers(GameEngine& battle, Scope& scope, const Ref<BoneSprite>& hut);
/// Frames of the picture "sprite/Emotions", which hangs over somebody's head.
inline constexpr int THIRSTY = 1, GLAD = 2, IN_LOVE = 3, VAIN = 4, SPEECHLESS = 5;
/// Out of a hero's pocket; the player gets it.
void throwCoin(GameEngine& battle, Vec2 pocket, Vec2 goal, const CoinShower& flight);
/// A hero who steps into the ring beside the hut may make a wish, five in a battle.
Task grantWishes(GameEngine& battle);
/// For the whole battle: drags a card over the enemy who is about to get through, until it is cast.
Task hintAtMagic(GameEngine& battle);
/// The same once, for a lesson.
Task showCast(Lesson& lesson, const MagicIcon& icon, std::function<bool()> isDone);
/// Orcs who have seen that hill before talk about it.
void hillGossip(GameEngine& battle, Scope& scope);
/// Lends a heroine whom the player doesn't own yet.
void guestLevel(GameEngine& battle, Scope& scope);
/// Somebody has dived into the pond head first, and is stuck. He can be touched.
void badDiver(GameEngine& battle, Scope& scope);
/// Two sheep talk, and throw healing potions that anybody may pick up.
void talkingSheep(GameEngine& battle, Scope& scope);
/// King Gorm on his throne, on a ledge, over the hills, and at last on the road.
void throneBoss(GameEngine& battle, Scope& scope);
/// A goat in the yard of that battle is shot, in its second wave and once in the life of a save.
/// Show only.
void goatGag(GameEngine& battle, Scope& scope);

}  // namespace ravel::levels
