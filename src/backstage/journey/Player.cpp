/*
 * Plays the game in steps of one second: the public methods loop over `act` until their own
 * condition holds. `act` first notes a battle that has ended and checks that the game still makes
 * progress. Then it answers the topmost thing that asks for something, and only if there is none,
 * the screen below. A game that gets stuck fails through `session_.expect`. A player who loses too
 * often sets `whyHeGivesUp_` instead, which `travel` and `playUntil` look at after a step.
 */
#include "backstage/journey/Player.h"

#include "backstage/Sight.h"
#include "backstage/journey/SingleBattles.h"
#include "battle/GameEngine.h"
#include "battle/Waves.h"
#include "model/heroes/HeroDataManager.h"
#include "model/levels/BattleSetup.h"
#include "model/map/LevelsManager.h"
#include "screens/comics/ComixMenu.h"
#include "screens/deck/SelectCardsMenu.h"
#include "screens/map/MapMenu.h"
#include "services/constants/NewGame.h"
#include "services/events/ScreenEvents.h"
#include "services/state/GameData.h"
#include "ui/CardTray.h"
#include "ui/Window.h"

namespace ravel {
namespace {

/// If the same window or lesson stays on top for so many seconds, the game has no way out of it.
constexpr int LONGEST_TIME_ON_SAME_THING = 60;
/// Seconds from one battle to the next.
constexpr int LONGEST_TIME_WITHOUT_BATTLE = 1500;
/// Seconds of a battle in which the wave, the lives and the number of units stay the same.
constexpr int LONGEST_TIME_WITHOUT_CHANGE = 300;
/// Defeats in a row at one battle, after which the player gives up.
constexpr int MOST_DEFEATS = 12;

}  // namespace

// Session and character are kept as references, so both must outlive the player.
Player::Player(Session& session, const Character& who, std::uint64_t seed, Diary diary)
    : session_(session), character_(who), random_(seed), diary_(std::move(diary)) {}

bool Player::travel(const std::string& goal) {
    start();
    const auto isAtEnd = [&] {
        // Levels count as won before the battle has its result, which the diary still needs.
        const GameEngine* battle = session_.app().battle();
        if (battle && !battle->result()) return false;
        if (!goal.empty()) return session_.game().levels.getProgress(goal) > 0;
        // Without a goal, the end of the road isn't enough: battles that he still wants to repeat
        // for stars come first.
        return isRoadDone() && placeForStars().empty();
    };
    while (!isAtEnd() && whyHeGivesUp_.empty()) act();
    // The loop may stop right after a battle got its result, before another `act` could note it. A
    // result that is already noted isn't counted twice.
    noteResult();
    diary_.close(session_.game(), whyHeGivesUp_);
    return whyHeGivesUp_.empty();
}

void Player::start() {
    session_.restart();
    diary_.listen(session_.game());
}

// `visitMap` reads the wanted place, so it is set before the loop. It must be cleared afterwards:
// `visitMap` returns at once while the wanted place is won, and the player would never travel
// again.
void Player::win(const std::string& place, int mod) {
    wantedPlace_ = place;
    wantedMod_ = mod;
    playUntil([&] { return hasWonWantedPlace() && isOnMap(); });
    wantedPlace_.clear();
    wantedMod_ = 0;
}

bool Player::hasWonWantedPlace() const {
    const NodeRecord* record = session_.game().levels.getLevelData(wantedPlace_);
    // With `wantedMod_` 2, a record whose `mod` is 1 isn't enough, whatever its progress. A place
    // without a record isn't won.
    return record && (wantedMod_ > 0 ? record->mod >= wantedMod_ : record->progress > 0);
}

void Player::playUntil(const std::function<bool()>& condition) {
    while (!condition()) {
        act();
        // Giving up is a failure here, whereas `travel` reports it by returning false.
        session_.expect(whyHeGivesUp_.empty(), whyHeGivesUp_);
    }
}

void Player::stay(int seconds) {
    constexpr int LONGEST_STAY = 200;
    isStaying_ = true;
    int quiet = 0;
    for (int second = 0; second < LONGEST_STAY && quiet < seconds; ++second) {
        // `visitMap` sets this again if it finds nothing to do. So `quiet` counts idle steps in a
        // row: with `seconds` 5, a tap after four idle steps starts the count at 0 again.
        hasNothingToImprove_ = false;
        act();
        quiet = hasNothingToImprove_ ? quiet + 1 : 0;
        if (session_.app().battle()) break;
    }
    isStaying_ = false;
}

bool Player::tryOut(const SingleBattles& singles) {
    start();
    // Keeps `visitMap` from travelling to a battle of its own choice. The loop below then ends
    // once it finds nothing to improve.
    isStaying_ = true;
    if (singles.isRich) {
        playUntil([this] { return isOnMap(); });
        SingleBattles::enrich(session_.game());
    }
    while (!hasNothingToImprove_) act();
    // "modes" in first place replaces the whole list, so entries after it are ignored. The list
    // must have at least one entry.
    const bool wantsAllModes = singles.battles.front() == "modes";
    const std::vector<std::string> battles =
        wantsAllModes ? SingleBattles::allModes(session_.game()) : singles.battles;
    int wins = 0;
    for (const std::string& battle : battles) {
        if (fightOnce(singles, battle)) ++wins;
    }
    return wins == std::ssize(battles);
}

void Player::openMap() {
    session_.restart({.screen = std::string(MENU_COMIX_MAP.name)});
    diary_.listen(session_.game());
    const MenuManager& menus = session_.app().menus;
    session_.waitFor(
        "the map", [&] { return !menus.isSwitching() && dynamic_cast<MapMenu*>(menus.screen()); });
}

bool Player::fightOnce(const SingleBattles& singles, const std::string& battle) {
    openMap();
    Game& game = session_.game();
    game.nextBattle = std::make_shared<BattlePlan>(singles.prepare(game, battle));
    game.observer.dispatchEvent(SHOW_MENU, MENU_GAME);
    const auto hasResult = [&] {
        return session_.app().battle() && session_.app().battle()->result();
    };
    while (!hasResult()) act();
    noteResult();
    return session_.app().battle()->result()->isWon;
}

void Player::goToMap() {
    // A hand that points at the next battle stays until that is entered, so the number is limited.
    constexpr std::size_t MOST_HANDS = 16;
    // The count may already be above 0 from earlier steps, so the limit is relative to it: after 5
    // hands, they are ignored from 21 on.
    const std::size_t lastHand = handsFollowed_ + MOST_HANDS;
    // While this is set, `visitMap` does nothing, `fight` may press back, and `followHand` may
    // leave the screen.
    isLeaving_ = true;
    const auto isDone = [&] {
        const bool ignoresHand = handsFollowed_ >= lastHand;
        return isOnMap(ignoresHand);
    };
    while (!isDone()) act();
    isLeaving_ = false;
}

bool Player::isOnMap(bool ignoresHand) const {
    const MenuManager& menus = session_.app().menus;
    return !menus.isSwitching() && dynamic_cast<MapMenu*>(menus.screen()) &&
           !findTopmost(session_.game().stage, [ignoresHand](const Node& node) {
               // Only the hand is skipped. A window below it is still found, and keeps the map
               // from counting as reached.
               return asksForAnswer(node) && !(ignoresHand && node.name == "hand");
           });
}

/// The first lesson can't be left.
bool Player::canLeaveBattle() const {
    return isLeaving_ && session_.game().levels.isDone(FIRST_LEVEL);
}

// With `defeatsToLearn` 2, he holds back until his second defeat in a row; with 0, he uses
// everything from the start.
bool Player::usesEverything() const { return diary_.losses() >= character_.defeatsToLearn; }

void Player::act() {
    ++second_;
    session_.wait(ms(1000));
    session_.game().calendar.advance(1);
    // Comes before the early returns and before any tap, which could close the battle and take its
    // result away.
    noteResult();
    const MenuManager& menus = session_.app().menus;
    if (menus.isSwitching()) return;
    const Ref<Node> top = findOnTop();
    checkProgress(top.get());
    // Taps the words themselves: a tap elsewhere could also press what the lesson is about.
    if (top && top->name == "tap to go on") return session_.tap(Vec2{GW / 2, GH - 44});
    if (top && top->name == "hand") return followHand(*top);
    if (auto* window = dynamic_cast<Window*>(top.get())) return answer(*window);
    if (top) return session_.pressBack();

    Screen* screen = menus.screen();
    if (GameEngine* battle = session_.app().battle()) return fight(*battle);
    if (dynamic_cast<ComixMenu*>(screen)) return session_.tap(SCREEN_CENTRE);
    if (dynamic_cast<SelectCardsMenu*>(screen)) return chooseDeck();
    if (auto* map = dynamic_cast<MapMenu*>(screen)) return visitMap(*map);
}

// ---- what the player sees

Ref<Node> Player::findOnTop() const { return findTopmost(session_.game().stage, asksForAnswer); }

bool Player::isShown(const std::string& name) const {
    return findTopmost(session_.game().stage,
                       [&](const Node& node) { return node.name == name; }) != nullptr;
}

bool Player::tapIf(const std::string& name) {
    if (!isShown(name)) return false;
    session_.tap(name);
    return true;
}

void Player::noteResult() {
    const GameEngine* battle = session_.app().battle();
    const GameEngine* ended = battle && battle->result() ? battle : nullptr;
    const bool hasJustEnded = ended && ended != notedBattle_;
    // Becomes null while no ended battle exists, so a later battle counts as new even if it lies
    // at the same address.
    notedBattle_ = ended;
    if (!hasJustEnded) return;
    diary_.note(*ended);
    // Battles fought before the road's end aren't recorded, so `placeForStars` can still offer
    // each of them once.
    if (isRoadDone()) replayed_.insert(ended->setup.node);
    if (diary_.losses() >= MOST_DEFEATS) whyHeGivesUp_ = "He gives up at " + ended->setup.level;
}

void Player::checkProgress(const Node* top) {
    const GameEngine* battle = session_.app().battle();
    if (battle && !battle->isPause() && !battle->result()) {
        lastFight_ = second_;
        checkFight(*battle);
    }
    session_.expect(second_ - lastFight_ < LONGEST_TIME_WITHOUT_BATTLE,
                    "a way to the next battle, after " + diary_.lastBattle());
    // A step counts as stuck only if the same node is on top and nothing was spent or gained. The
    // first sight of a window gives 0, and the 60th unchanged step after it reaches the limit.
    const std::pair present(top, leftToSpend());
    const bool isStuck = top && present == stuckOn_;
    stuckOn_ = present;
    stuckFor_ = isStuck ? stuckFor_ + 1 : 0;
    if (stuckFor_ == LONGEST_TIME_ON_SAME_THING)
        session_.expect(false, std::string("a way out of ") + typeid(*top).name() + top->name);
}

void Player::checkFight(const GameEngine& battle) {
    const std::array state{battle.waves().currentWave(), battle.lives(),
                           static_cast<int>(battle.manArray().size())};
    // A change of any one value restarts the limit: from wave 3, 20 lives and 14 units, the loss
    // of one unit is enough.
    if (state != lastFightState_) lastFightChange_ = second_;
    lastFightState_ = state;
    session_.expect(second_ - lastFightChange_ < LONGEST_TIME_WITHOUT_CHANGE,
                    "an end of " + battle.setup.level);
}

int Player::leftToSpend() const {
    const Game& game = session_.game();
    int gemsAndSkillPoints = game.data.gems();
    for (const std::string& hero : game.heroes.getHeroNames())
        gemsAndSkillPoints += game.heroes.getHeroFreeSkills(hero);
    return gemsAndSkillPoints;
}

/// Most hands point at a control to tap; some show how to drag something in a tray or on the field.
/// The player tries one after the other until the hand disappears.
void Player::followHand(const Node& hand) {
    GameEngine* battle = session_.app().battle();
    if (battle && battle->result()) return;
    enum class Reaction { Tap, Cast, CastInMiddle, SendHero, Leave };
    using enum Reaction;
    // The choice depends on the running count, not on the hand: 0 taps, 1 casts, 2 sends a hero, 7
    // leaves, and 8 taps again. A new hand may therefore start in the middle of the list.
    constexpr std::array ATTEMPTS{Tap, Cast, SendHero, Tap, Tap, CastInMiddle, SendHero, Leave};
    const Reaction reaction = ATTEMPTS[handsFollowed_ % ATTEMPTS.size()];
    ++handsFollowed_;
    // If two fingers were quick, a window may cover what the hand points at.
    if (isLeaving_ && reaction == Leave) return session_.pressBack();
    const bool isForLesson = true;
    // An attempt that achieves nothing, such as a cast without a usable card, falls through to the
    // tap at the end.
    if (!battle) {
        for (const Ref<CardTray>& tray : traysIn(session_.game().stage)) {
            if (fillFreeSlot(*tray)) return;
        }
    } else if (reaction == Cast || reaction == CastInMiddle) {
        const bool isInMiddle = reaction == CastInMiddle;
        if (castMagic(*battle, isForLesson, isInMiddle)) return;
    } else if (reaction == SendHero) {
        if (sendHero(*battle, isForLesson)) return;
    }
    // The fingertip may point at a control's edge, to keep its text readable. Taps the middle.
    const Vec2 tip = hand.localToContent({});
    const Ref<Node> control = findTopmost(session_.game().stage, [tip](const Node& node) {
        return node.isControl && node.contentBounds().contains(tip);
    });
    session_.tap(control ? control->contentBounds().centre() : tip);
}

bool Player::fillFreeSlot(CardTray& tray) {
    const auto move = tray.nextMove();
    if (!move) return false;
    dragCard(*move->item->view, *move->slot);
    return true;
}

void Player::dragCard(const Node& card, const Node& slot) {
    const Vec2 from = card.localToContent({});
    // The screen is shrunk by 20 on each side, so a card at its very edge is scrolled in first.
    const bool isInSight = session_.game().screen.visible().grown(-20).contains(from);
    if (isInSight) return session_.drag(from, slot.localToContent({}));
    const Vec2 middle{SCREEN_CENTRE.x, from.y};
    // The strip follows the finger: a card beyond the left edge needs a drag to the right, hence
    // +400. This step only scrolls; the card is dragged in a later one.
    const float scrolled = from.x < middle.x ? 400 : -400;
    session_.drag(middle, middle + Vec2{scrolled, 0});
}

// This player exists for one trip: his counts start at 0, and his default diary writes nothing.
void goToMap(Session& session) { Player(session, Character::find("careless")).goToMap(); }

}  // namespace ravel
