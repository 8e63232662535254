// A player who plays the whole game by himself, from the first comic to the road's end. Once a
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

    // These functions throw if the game fails: if the log has an error, or no way leads out of a
    // window.

    /// Plays from an empty save until `goal` is won, or to the road's end if there is no goal.
    /// Returns false if the player gives up before.
    bool travel(const std::string& goal = {});
    /// Goes on playing until `place`, which must be open, or its harder mode `mod` is won and the
    /// map is shown again.
    void win(const std::string& place, int mod = 0);
    /// Goes on playing until `condition` returns true.
    void playUntil(const std::function<bool()>& condition);
    /// Plays on the map until nothing has been left to do there for `seconds`. Returns earlier if a
    /// lesson starts a battle.
    void stay(int seconds);
    /// Fights each of the battles once; they needn't be open on the map. Returns true if all were
    /// won.
    bool tryOut(const SingleBattles& singles);
    /// Leaves whatever is shown for the map, and closes all windows there.
    void goToMap();

private:
    void start();
    void openMap();
    bool fightOnce(const SingleBattles& singles, const std::string& battle);
    /// True if the map is shown without open windows or lessons; `isHandLeft` ignores a lesson's
    /// hand.
    bool isOnMap(bool ignoresHand = false) const;
    bool canLeaveBattle() const;
    /// True if the player has lost the present battle so often that he now uses all that the game
    /// offers.
    bool usesEverything() const;
    /// True if the place that was passed to `win` is won.
    bool hasWonWantedPlace() const;
    /// Lets a second pass, then does one thing.
    void act();

    // ---- what the player sees, in Player.cpp
    Ref<Node> findOnTop() const;
    bool isShown(const std::string& name) const;
    bool tapIf(const std::string& name);
    void noteResult();
    /// Does what the pointing hand of a lesson shows.
    void followHand(const Node& hand);
    /// Drags the first card that fits into a free slot. Returns false if there is none.
    bool fillFreeSlot(CardTray& tray);
    /// Drags the card to the slot. If the card is out of sight, scrolls its strip towards it
    /// instead.
    void dragCard(const Node& card, const Node& slot);
    void checkProgress(const Node* top);
    void checkFight(const GameEngine& battle);
    /// Gems plus skill points. While they change, the player isn't stuck in the room where he
    /// spends them.
    int leftToSpend() const;

    // ---- windows, in Windows.cpp
    void answer(Window& window);
    void closeWindow(Window& window);
    bool showHero(const std::string& hero);
    /// The heroes for the next battle. New ones join only while the deck has a free place.
    std::vector<std::string> team() const;
    /// A hero whom the player can hire for his gems; empty if there is none or the team is
    /// complete.
    std::string heroToHire() const;
    /// The weakest hero of the team, if the next level can be paid. While the team is incomplete,
    /// the player raises nobody unless he has just lost: he saves the gems for a new hero.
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
    /// Casts a magic card where it is worth it. If `isForLesson`, casts one at once; if
    /// `isInMiddle`, in the middle of the field.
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

/// Leaves whatever the session shows for the map, and closes all windows there.
void goToMap(Session& session);

}  // namespace ravel
