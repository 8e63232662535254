// Scripts for the battles in the meadows, where the game begins: lessons, scenes, and the boss King
// Gorm. Each script has its own file.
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

/// Builds a tower of knights on spot number `spot`. Spots are counted from 1, as in the level's
/// drawing.
void giveKnights(GameEngine& battle, std::size_t spot, int level);
/// Returns the tower on spot number `spot`, counted from 1.
Tower& towerAt(const GameEngine& battle, std::size_t spot);

/// The first battle: teaches towers, coins, waves and heroes, and ends with `princessScene`.
void firstLevel(GameEngine& battle, Scope& scope);
/// The princess escapes on her kidnapper's motorbike. This scene begins with the last wave.
Task princessScene(GameEngine& battle);
/// The second battle: teaches the player to move soldiers. A black sheep reacts to taps, and a
/// rabbit lures enemies away.
void riverLevel(GameEngine& battle, Scope& scope);
/// The third battle: the player gets his first magic card and learns to cast it.
void secondLevel(GameEngine& battle, Scope& scope);
inline constexpr Vec2 HUT{145, 450};  ///< position of the magic hut in the third battle
inline constexpr Vec2 ABOVE_HUT = HUT - Vec2{0, 125};
/// Customers visit the hut at the start, in wave 2 and in wave 4. They don't affect the battle,
/// except that the last one lures enemies off their road.
void serveCustomers(GameEngine& battle, Scope& scope, const Ref<BoneSprite>& hut);
/// Frames of "sprite/Emotions", a bubble that shows somebody's mood.
inline constexpr int THIRSTY = 1, GLAD = 2, IN_LOVE = 3, VAIN = 4, SPEECHLESS = 5;
/// A coin flies out of a hero's pocket, and the player gets a coin.
void throwCoin(GameEngine& battle, Vec2 pocket, Vec2 goal, const CoinShower& flight);
/// While a hero stands in the ring beside the hut, the player can choose one of five wishes. Each
/// is granted only once in a battle.
Task grantWishes(GameEngine& battle);
/// Whenever an enemy is about to reach the exit, shows how to drag a magic card onto him, until the
/// player casts it or the enemy is gone. Runs for the whole battle.
Task hintAtMagic(GameEngine& battle);
/// Shows how to drag the card `icon` onto the enemy nearest to the exit, until `isDone` returns
/// true.
Task showCast(Lesson& lesson, const MagicIcon& icon, std::function<bool()> isDone);
/// Orcs talk about the hill of this battle, which they have seen before.
void hillGossip(GameEngine& battle, Scope& scope);
/// Lends the player a heroine for one battle, if he doesn't own her yet.
void guestLevel(GameEngine& battle, Scope& scope);
/// A leg sticks out of the pond, since somebody has dived in head first. It bursts when touched.
void badDiver(GameEngine& battle, Scope& scope);
/// Two sheep talk, and throw healing potions that units of both sides can pick up.
void talkingSheep(GameEngine& battle, Scope& scope);
/// King Gorm fights from a ledge, then as a giant behind the hills, and at last on the road.
void throneBoss(GameEngine& battle, Scope& scope);
/// A goat in King Gorm's yard is shot in the second wave, only once per save. This doesn't affect
/// the battle.
void goatGag(GameEngine& battle, Scope& scope);

}  // namespace ravel::levels
