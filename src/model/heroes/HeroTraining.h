// What the player can do for a hero between battles: hire him, buy levels, train skills and reset
// them. The hero room offers all this.
#pragma once

#include <string>

namespace ravel {

class Game;

// ---- joining

/// Adds the hero. He already wears the equipment of the offer. The caller takes the price.
void hireHero(Game& game, const std::string& hero, const std::string& offer);

// ---- levels

/// True if the player owns the hero, and he isn't at the highest level yet.
bool canRaiseLevel(const Game& game, const std::string& hero);
/// Returns the price of the hero's next level in gems. It depends on the stars that he still needs.
int getGemsByHeroLevel(const Game& game, const std::string& hero);
/// Raises the hero by one level. The caller takes the price.
void raiseLevel(Game& game, const std::string& hero);

// ---- skills

/// Returns the hero level that is needed for the skill's next level. Returns 0 if the hero has
/// reached it already, or if the skill is at its highest level.
int getGradeLevel(const Game& game, const std::string& hero, const std::string& skill);
/// Returns how many skill points each level of the skill costs.
int getSkillCost(const Game& game, const std::string& hero, const std::string& skill);
/// True if the player owns the hero, the hero's level and points suffice, and the skill isn't at
/// its highest level yet.
bool isCanGradeMagic(const Game& game, const std::string& hero, const std::string& skill);
/// Does nothing unless `isCanGradeMagic` is true.
void trainSkill(Game& game, const std::string& hero, const std::string& skill);

bool canResetSkills(const Game& game, const std::string& hero);
/// The caller takes the price: RESET_SKILLS_GEMS or an ad.
void resetSkills(Game& game, const std::string& hero);

}  // namespace ravel
