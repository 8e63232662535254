// An automatic player who plays the whole game, from the first comic to the road's end. Once a
// second he looks at the screen and answers whatever lies on top: a lesson, a window, or the screen
// itself. He never pays money and never watches ads.
#pragma once

#include "backstage/Session.h"
#include "backstage/journey/Character.h"
#include "backstage/journey/Diary.h"

namespace ravel {

class CardTray;
class MapMenu;
struct SingleBattles;
class Window;

class Player {
public:
    Player(Session& session, const Character& who, std::uint64_t seed = 1, Diary diary = {});

    // The following functions throw if the game fails: if the log has an error, or if the player
    // can't get out of a window.

    /// Starts the game and plays until the place `goal` is won, or until the road's end if `goal`
    /// is empty. Returns false if the player gives up before.
    bool travel(const std::string& goal = {});
    /// Goes on playing until `place` is won and the map is shown again. `place` must be open. If
    /// `mod` is above 0, that harder mode of the place must be won.
    void win(const std::string& place, int mod = 0);
    /// Goes on playing until `condition` returns true.
    void playUntil(const std::function<bool()>& condition);
    /// Plays on the map until there has been nothing to do for this number of seconds, but 200
    /// seconds at most. Returns earlier if a lesson starts a battle.
    void stay(int seconds);
    /// Fights each of the battles once, even if it isn't open on the map. Returns true if the
    /// player has won them all.
    bool tryOut(const SingleBattles& singles);
    /// Goes to the map from any screen, and closes all windows there.
    void goToMap();

private:
    void start();
    void openMap();
    bool fightOnce(const SingleBattles& singles, const std::string& battle);
    /// True if the map is shown without open windows or lessons. If `ignoresHand` is true, a
    /// lesson's pointing hand may still be shown.
    bool isOnMap(bool ignoresHand = false) const;
    bool canLeaveBattle() const;
    /// True if the player has lost the present battle so often that he now uses everything that can
    /// help him.
    bool usesEverything() const;
    /// True if the place that was passed to `win` is won.
    bool hasWonWantedPlace() const;
    /// Waits for one second of game time, then does one thing, such as a tap.
    void act();

    // ---- what the player sees, in Player.cpp
    Ref<Node> findOnTop() const;
    bool isShown(const std::string& name) const;
    bool tapIf(const std::string& name);
    void noteResult();
    /// Does what a lesson's pointing hand shows, such as tapping a button.
    void followHand(const Node& hand);
    /// Drags a card into a free slot of the tray. Returns false if no card fits.
    bool fillFreeSlot(CardTray& tray);
    /// Drags the card to the slot. If the card is outside the screen, scrolls the strip of cards
    /// towards it instead.
    void dragCard(const Node& card, const Node& slot);
    void checkProgress(const Node* top);
    void checkFight(const GameEngine& battle);
    /// Gems plus the skill points of all heroes. While this number changes, the player isn't stuck
    /// in the room where he spends them.
    int leftToSpend() const;

    // ---- windows, in Windows.cpp
    void answer(Window& window);
    void closeWindow(Window& window);
    bool showHero(const std::string& hero);
    /// The heroes for the next battle: the selected ones, and others of the player's heroes if
    /// there are free places.
    std::vector<std::string> team() const;
    /// A hero whom the player can hire now for gems. Empty if there is none, or if the team is
    /// complete.
    std::string heroToHire() const;
    /// The weakest hero of the team, if the player can pay for his next level. While the team is
    /// incomplete, the player saves his gems for a new hero, and raises nobody unless he has just
    /// lost a battle.
    std::string heroToRaise() const;
    void train();
    bool hire();
    bool replaceWorseCard(CardTray& tray);
    void forge(Window& window);
    void claimQuests();

    // ---- places, in MapVisit.cpp
    void visitMap(MapMenu& map);
    bool improveCollection();
    bool tapSign();
    void travelTo(MapMenu& map, const std::string& place);
    bool isRoadDone() const;
    std::string nextPlace() const;
    std::string placeForStars() const;
    void comeBackAfter(Seconds time);
    Seconds forgeTime() const;
    void chooseDeck();
    bool improveDeck(CardTray& tray);

    // ---- in Fight.cpp
    void fight(GameEngine& battle);
    bool buy(GameEngine& battle);
    bool sendHero(GameEngine& battle, bool isForLesson);
    bool dodge(GameEngine& battle);
    bool layBait(GameEngine& battle);
    bool fireCrystal(GameEngine& battle);
    /// Casts a magic card if it would hit many enemies, or if an enemy is about to get through. If
    /// `isForLesson` is true, casts one in any case. If `isInMiddle` is true, aims at the middle of
    /// the field.
    bool castMagic(GameEngine& battle, bool isForLesson, bool isInMiddle);

    Session& session_;
    const Character& character_;
    Random random_;
    Diary diary_;
    std::string whyHeGivesUp_;
    bool isLeaving_ = false;
    bool isStaying_ = false;            // stays on the map
    bool hasNothingToImprove_ = false;  // on the map

    std::string wantedPlace_;
    int wantedMod_ = 0;
    std::map<std::string, int> timesTapped_;  // by the sign's name, since the last trip to a place
    std::set<std::string> replayed_;          // places that were played again after the road's end
    const GameEngine* notedBattle_ = nullptr;
    int second_ = 0;
    int lastFight_ = 0;
    std::array<int, 3> lastFightState_{};  // wave, lives and number of units
    int lastFightChange_ = 0;
    std::pair<const Node*, int> stuckOn_;  // what lies on top, and `leftToSpend`
    int stuckFor_ = 0;
    int secondsWithoutPlace_ = 0;
    std::size_t handsFollowed_ = 0;
};

/// Goes to the map from whatever the session shows, and closes all windows there.
void goToMap(Session& session);

}  // namespace ravel
