// What the player does for a hero between battles: hires him, buys him a level, trains a skill,
// takes all his points back. The hero room only shows it.
#pragma once

#include <string>

namespace ravel {

class Game;

// ---- joining

/// He joins with what that offer of his holds, and wears it. The price is the caller's to take.
void hireHero(Game& game, const std::string& hero, const std::string& offer);

// ---- levels

/// Only for one's own heroes, up to the highest level.
bool canRaiseLevel(const Game& game, const std::string& hero);
/// In gems: for the stars that he still lacks.
int getGemsByHeroLevel(const Game& game, const std::string& hero);
/// For that price, which is the caller's to take.
void raiseLevel(Game& game, const std::string& hero);

// ---- skills

/// The level that he needs for the next level of a skill; 0 if he has it, or there is no next one.
int getGradeLevel(const Game& game, const std::string& hero, const std::string& skill);
/// Skill points for each level of it.
int getSkillCost(const Game& game, const std::string& hero, const std::string& skill);
/// He is the player's, has the level and the points, and there is more to learn.
bool isCanGradeMagic(const Game& game, const std::string& hero, const std::string& skill);
/// Does nothing unless he can.
void trainSkill(Game& game, const std::string& hero, const std::string& skill);

bool canResetSkills(const Game& game, const std::string& hero);
/// For RESET_SKILLS_GEMS or a film, which is the caller's to take.
void resetSkills(Game& game, const std::string& hero);

}  // namespace ravel
