// How the automatic player answers windows. He closes every window that isn't listed here.
#include "backstage/Sight.h"
#include "backstage/journey/Player.h"
#include "model/Costs.h"
#include "model/cards/CardDefinitions.h"
#include "model/heroes/HeroDataManager.h"
#include "model/heroes/HeroTraining.h"
#include "model/map/Forge.h"
#include "model/quests/QuestBoard.h"
#include "model/quests/TasksManager.h"
#include "screens/cards/ForgeMenu.h"
#include "screens/enemies/HelpShowIcon.h"
#include "screens/equipment/HeroItemsMenu.h"
#include "screens/equipment/UnitItemsMenu.h"
#include "screens/heroes/BuyHeroMenu.h"
#include "screens/heroes/HeroRoom.h"
#include "screens/map/MineMenu.h"
#include "screens/map/StartLevelMenu.h"
#include "screens/quests/PriceWindow.h"
#include "screens/quests/TasksMenu.h"
#include "screens/results/BattleMenus.h"
#include "screens/settings/Policy.h"
#include "services/state/GameData.h"
#include "ui/CardTray.h"
#include "ui/Dialogs.h"

namespace ravel {
namespace {

template <class Kind>
bool is(const Window& window) {
    return dynamic_cast<const Kind*>(&window) != nullptr;
}

Ref<CardTray> trayIn(const Group& group) {
    const std::vector<Ref<CardTray>> trays = traysIn(group);
    return trays.empty() ? nullptr : trays.front();
}

}  // namespace

// Gives at most one answer per call and relies on being called again while a window is open. The
// order of the checks matters: the windows that need a certain button come first, then the exit
// for a player who is leaving, and last the windows in which he spends or arranges something.
// Whatever finds nothing to do ends in `closeWindow`.
void Player::answer(Window& window) {
    // A window that is still fading in or out gets no answer yet.
    if (window.body->alpha < 1) return;
    if (is<Policy>(window)) return session_.tap("accept");
    if (is<YesNoMenu>(window)) return session_.tap("yes");
    if (is<InfoMenu>(window) || is<MessageMenu>(window)) return session_.tap("yes");
    if (is<NewEnemyMenu>(window)) {
        // Pages through the window with "next", and taps "done" once there is no such button.
        if (!tapIf("next")) session_.tap("done");
        return;
    }
    if (is<PauseMenu>(window)) return session_.tap(canLeaveBattle() ? "b_quit" : "b_continue");
    if (is<LoseMenu>(window)) {
        const Game& game = session_.game();
        const bool canRestart = game.data.energy() >= game.costs.RESTART_LEVEL_ENERGY;
        // Without enough energy for a restart, the map is the only way on, whatever else the
        // player wants.
        const bool returnsToMap = canLeaveBattle() || usesEverything() || !canRestart;
        tapIf(returnsToMap ? "continueBig" : "restartBig");
        return;
    }
    if (is<RewardSequence>(window)) {
        if (!tapIf("continueBig")) tapIf("start");
        return;
    }
    // If the chest can't be tapped, the window goes on to the checks below and is closed in the
    // end.
    if (is<PriceWindow>(window) && tapIf("closed chest")) return;
    if (tapIf("stop")) return;  // the button of a turning wheel
    // From here on, a player who is leaving buys, forges and trains nothing; he only closes what
    // is open.
    if (isLeaving_) return closeWindow(window);
    if (is<StartLevelMenu>(window)) {
        // Taps the button's corner, because stars and cards cover the rest of it.
        const Ref<Node> choice = window.find("choice " + std::to_string(wantedMod_));
        const Rect box = choice->contentBounds();
        session_.tap(Vec2{box.left, box.top} + Vec2{12, 12});
        return session_.tap("startE");
    }
    if (is<MineMenu>(window) && tapIf("getIt")) return;
    if (is<ForgeMenu>(window)) return forge(window);
    if (is<HeroRoom>(window)) return train();
    if (is<BuyHeroMenu>(window) && hire()) return;
    if (is<TasksMenu>(window)) return claimQuests();
    if (is<UnitItemsMenu>(window) || is<HeroItemsMenu>(window)) {
        const Ref<CardTray> tray = trayIn(window);
        // Free slots are filled before cards are swapped. Each call moves one card, and the window
        // is closed only when neither step finds a move.
        if (tray && (fillFreeSlot(*tray) || replaceWorseCard(*tray))) return;
    }
    closeWindow(window);
}

/// Closes the window with the back key. Some windows ignore this key until the player has chosen
/// something. So if the window stays open, he taps a random choice in it every five seconds.
void Player::closeWindow(Window& window) {
    // With `stuckFor_` at 0 to 3 he presses back, at 4 he taps a choice, at 5 to 8 he presses back
    // again.
    if (stuckFor_ % 5 < 4) return session_.pressBack();
    std::vector<Vec2> choices = choicesIn(window);
    if (!choices.empty()) session_.tap(random_.pick(choices));
}

/// Replaces a card in a slot by a more valuable one. Returns false if no card is more valuable.
bool Player::replaceWorseCard(CardTray& tray) {
    const CardDefinitions& cards = session_.game().cardDefinitions;
    const auto worth = [&cards](const Card& card) {
        // One step of rarity weighs as much as two levels. Rarity 2 at level 1 gives 5, which
        // beats rarity 1 at level 2 with 4, but only equals rarity 1 at level 3.
        return 2 * cards.getCardData(card).rarity + card.level;
    };
    for (const Ref<TrayItem>& item : tray.items()) {
        if (item->isOutOfStrip || item->isLocked) continue;
        for (const TraySlot& slot : tray.slots()) {
            // Empty slots are left to `fillFreeSlot`. A tray without a `fits` function takes any
            // card in any open slot.
            if (!slot.item || !slot.isOpen || (tray.fits && !tray.fits(*item, slot))) continue;
            // Equal worth doesn't count as better. Otherwise two equal cards could be swapped back
            // and forth forever, and the window would never be closed.
            if (worth(slot.item->card()) >= worth(item->card())) continue;
            dragCard(*item->view, *slot.view);
            return true;
        }
    }
    return false;
}

// Does one step of forging per call: takes a finished card, waits, starts the forge, or lays one
// card into a slot. The state of the slots tells which step is next, so nothing has to be
// remembered between calls.
void Player::forge(Window& window) {
    if (tapIf("take")) return;
    const Ref<CardTray> tray = trayIn(window);
    if (!tray || tray->slots().empty()) {
        session_.pressBack();
        // While the forge works on the player's first card, its window can't be closed. Skipping
        // this wait is free.
        if (!window.isClosing()) tapIf("skip wait");
        return;
    }
    const TraySlot& left = tray->slots()[0];
    const TraySlot& right = tray->slots()[1];
    if (left.item && right.item) return session_.tap("forge");
    // The player lays the most valuable card into the first slot, then an equal card into the
    // second.
    const Ref<TrayItem>& firstOfPair = left.item ? left.item : right.item;
    const TrayItem* best = nullptr;
    for (const Ref<TrayItem>& item : tray->items()) {
        if (item->isOutOfStrip || item->isLocked) continue;
        if (firstOfPair && item->card() != firstOfPair->card()) continue;
        const auto worth = [](const Card& card) {
            // The kind is compared before the level, so a Defender of level 1 beats any other card
            // of level 5.
            return std::pair(card.type == CardKind::Defender, card.level);
        };
        // Among cards of equal worth, the first in the strip wins.
        if (!best || worth(item->card()) > worth(best->card())) best = item.get();
    }
    // Nothing can be laid, for example because no equal card is left for the one in the slot. So
    // he leaves the forge.
    if (!best) return session_.pressBack();
    const TraySlot& freeSlot = left.item ? right : left;
    dragCard(*best->view, *freeSlot.view);
}

// Stops at the first hero whose offer could be tapped. Returns false if there is none, and the
// caller then closes the window.
bool Player::hire() {
    const Game& game = session_.game();
    return std::ranges::any_of(game.heroes.getNotMyHeros(), [&](const std::string& hero) {
        const std::string offer = offerForGems(game, hero);
        return !offer.empty() && tapIf("buy " + offer);
    });
}

/// True if the hero room shows `hero`. Otherwise taps him, or scrolls the strip of heroes towards
/// him, and returns false.
bool Player::showHero(const std::string& hero) {
    const Game& game = session_.game();
    // The room counts as showing a hero if his first skill is visible. So each hero needs at least
    // one skill.
    const std::string& skill = game.heroDefinitions.getHeroDataFile(hero).heroCasts.front();
    if (isShown(skill)) return true;
    const Vec2 icon = game.stage.find(hero)->localToContent({});
    // Icons outside these margins aren't tapped but scrolled into the strip first.
    const float stripLeft = game.screen.left() + 105, stripRight = game.screen.right() - 280;
    if (icon.x >= stripLeft && icon.x <= stripRight) {
        session_.tap(icon);
    } else {
        const Vec2 middle{(stripLeft + stripRight) / 2, icon.y};
        // The content follows the finger: dragging to the right brings up icons that lie beyond
        // the left edge.
        const float scroll = icon.x < stripLeft ? 200 : -200;
        session_.drag(middle, middle + Vec2{scroll, 0}, ms(300));
    }
    return false;
}

// The heroes that the player has selected, filled up with his others in their listed order to
// `MOST_SELECTED`. Nobody is added twice.
std::vector<std::string> Player::team() const {
    const HeroDataManager& heroes = session_.game().heroes;
    std::vector<std::string> team = heroes.selectedHeros;
    for (const std::string& hero : heroes.getHeroNames()) {
        if (team.size() < HeroDataManager::MOST_SELECTED && std::ranges::count(team, hero) == 0)
            team.push_back(hero);
    }
    return team;
}

// The first hero on offer for gems, or an empty name if the team is already full or there is no
// offer.
std::string Player::heroToHire() const {
    if (team().size() == HeroDataManager::MOST_SELECTED) return {};
    const std::vector<std::string> others = session_.game().heroes.getNotMyHeros();
    const auto hero = std::ranges::find_if(others, [this](const std::string& name) {
        return !offerForGems(session_.game(), name).empty();
    });
    return hero == others.end() ? "" : *hero;
}

std::string Player::heroToRaise() const {
    const Game& game = session_.game();
    const std::vector<std::string> heroes = team();
    // While the team has a free place and no battle has been lost, gems aren't spent on levels, so
    // that they remain for hiring. The first loss ends this.
    const bool isSaving = heroes.size() < HeroDataManager::MOST_SELECTED && diary_.losses() == 0;
    if (heroes.empty() || isSaving) return {};
    // Raising the weakest hero keeps the team's levels close together. If several share the lowest
    // level, the first in the team is taken.
    const std::string& weakest = *std::ranges::min_element(
        heroes, {}, [&](const std::string& hero) { return game.heroes.getHeroLevel(hero); });
    const bool isWithinReach =
        canRaiseLevel(game, weakest) && getGemsByHeroLevel(game, weakest) <= game.data.gems();
    return isWithinReach ? weakest : "";
}

// Hiring goes before levels, and levels before skills. Each call makes at most one purchase. If
// `showHero` returns false, it has only moved the room towards the hero, and a later call finds
// the same hero again and goes on. When nothing is left to do, the room is closed.
void Player::train() {
    Game& game = session_.game();
    if (const std::string hero = heroToHire(); !hero.empty()) {
        if (showHero(hero)) session_.tap("hire");
        return;
    }
    if (const std::string hero = heroToRaise(); !hero.empty()) {
        if (showHero(hero)) session_.tap("for gems");
        return;
    }
    for (const std::string& hero : game.heroes.getHeroNames()) {
        for (const std::string& skill : game.heroDefinitions.getHeroDataFile(hero).heroCasts) {
            if (!isCanGradeMagic(game, hero, skill)) continue;
            if (!showHero(hero)) return;
            // The skill has to be chosen first, because the button "train" names no skill itself.
            session_.tap(skill);
            return session_.tap("train");
        }
    }
    session_.pressBack();
}

// Claims one finished quest per call, from the lowest level up. The key chest gets its turn only
// when no quest is done, and the window is closed when the chest can't be tapped either.
void Player::claimQuests() {
    Game& game = session_.game();
    for (int level = 1; level <= TASK_LEVELS; ++level) {
        const Quest* quest = game.tasks.slot(level);
        if (quest && stateOf(game, *quest) == SlotState::Done)
            return session_.tap("quest " + std::to_string(level));
    }
    if (!tapIf("key chest")) session_.pressBack();
}

}  // namespace ravel
