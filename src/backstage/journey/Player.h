// Somebody who plays the whole game, from the first comic to the road's end. He looks at the screen
// once a second and does one thing: whatever lies on top is answered first, be it a lesson, a
// window or the place that he is in. He never pays money and watches no film, and what he reads of
// the game's state only helps him to decide.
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

    // All of these throw if the game has failed him: an error in the log, a window without a way
    // out.

    /// From an empty save to the road's end, or until he has won `goal`, unless he gives up before.
    /// Answers whether he got there.
    bool travel(const std::string& goal = {});
    /// Plays the game that runs until he has won that open place, or its harder mode, and is back
    /// on the map.
    void win(const std::string& place, int mod = 0);
    /// Plays on until that comes true.
    void playUntil(const std::function<bool()>& condition);
    /// Stays on the map until it has had nothing to say for that many seconds, unless a lesson
    /// leads into the next battle.
    void stay(int seconds);
    /// Fights each of those battles once, whatever leads there on the map. Answers whether he won
    /// them all.
    bool tryOut(const SingleBattles& singles);
    /// From wherever the game that runs is to the map, with nothing left open on it.
    void goToMap();

private:
    void start();
    void openMap();
    bool fightOnce(const SingleBattles& singles, const std::string& battle);
    /// With nothing open there, but perhaps a lesson's hand.
    bool isOnMap(bool isHandLeft = false) const;
    bool canLeaveBattle() const;
    /// He has lost so often at the present battle that he takes whatever the game offers.
    bool usesEverything() const;
    /// Whether the place that `win` has sent him to is won.
    bool hasWonWantedPlace() const;
    /// One order, and the second that it takes.
    void act();

    // ---- what he sees, in Player.cpp
    Ref<Node> findOnTop() const;
    bool isShown(const std::string& name) const;
    bool tapIf(const std::string& name);
    void noteResult();
    /// Does what a lesson shows.
    void followHand(const Node& hand);
    /// Lays the first thing that fits into a free slot, if there is any.
    bool fillFreeSlot(CardTray& tray);
    /// Or scrolls towards it, if it lies out of sight in a long strip.
    void dragCard(const Node& card, const Node& slot);
    void checkProgress(const Node* top);
    void checkFight(const GameEngine& battle);
    /// Gems and skill points: rooms where he spends them may keep him for long.
    int leftToSpend() const;

    // ---- windows, in Windows.cpp
    void answer(Window& window);
    void closeWindow(Window& window);
    bool showHero(const std::string& hero);
    /// Who goes into the next battle. Newcomers wait for a free place in the deck.
    std::vector<std::string> team() const;
    /// For the gems that he has, until it is complete; empty if there is nobody.
    std::string heroToHire() const;
    /// The weakest of the team, if he has the gems. Whoever wins saves them for the next hero;
    /// whoever has lost needs help now.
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
    /// Where it is worth a card; or at once if he `isForLesson` to, and then perhaps in the middle.
    bool castMagic(GameEngine& battle, bool isForLesson, bool isInMiddle);

    Session& session_;
    const Character& character_;
    Random random_;
    Diary diary_;
    std::string whyHeGivesUp_;
    bool isLeaving_ = false;
    bool isStaying_ = false;            // on the map
    bool hasNothingToImprove_ = false;  // with nothing left there that makes him stronger

    std::string wantedPlace_;
    int wantedMod_ = 0;
    std::map<std::string, int> timesTapped_;  // signs of the map, since it was last shown
    std::set<std::string> replayed_;          // after the road's end
    const GameEngine* notedBattle_ = nullptr;
    int second_ = 0;
    int lastFight_ = 0;
    std::array<int, 3> lastFightState_{};  // of a fight: wave, lives, how many stand there
    int lastFightChange_ = 0;
    std::pair<const Node*, int> stuckOn_;  // with as much left to spend
    int stuckFor_ = 0;
    int secondsWithoutPlace_ = 0;
    std::size_t handsFollowed_ = 0;
};

/// From wherever the game that runs is to the map, with nothing left open on it.
void goToMap(Session& session);

}  // namespace ravel
