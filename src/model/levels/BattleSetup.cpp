/*
 * Finds a hero of the setup by name or unit type. The returned pointer leads into `heroes`, so it
 * is invalid once that list is changed or destroyed.
 */
#include "model/levels/BattleSetup.h"

#include <algorithm>

namespace ravel {

const HeroSetup* BattleSetup::findHero(std::string_view name) const {
    const auto found = std::ranges::find(heroes, name, &HeroSetup::name);
    return found == heroes.end() ? nullptr : &*found;
}

const HeroSetup* BattleSetup::getHeroByUnit(int type) const {
    const auto found = std::ranges::find(heroes, type, &HeroSetup::type);
    return found == heroes.end() ? nullptr : &*found;
}

}  // namespace ravel
