// The room where the player sees all heroes, hires them, buys levels and trains skills.
// `HeroTraining.h` changes and saves the heroes; the room only shows them.
#pragma once

#include "engine/Task.h"
#include "ui/HelpElements.h"
#include "ui/HeroStrip.h"
#include "ui/Room.h"
#include "ui/SmallHelpManager.h"

namespace ravel {

class SkillsPanel;
struct SetOffer;

class HeroRoom final : public Room {
public:
    /// Opens the room at `hero`, or at the first hero by default. If the room is open already, it
    /// comes to the front and shows that hero.
    static HeroRoom& open(Game& game, const std::string& hero = {});
    void selectHero(const std::string& hero);
    /// Once the room is unlocked, adds its button whenever the map opens, and an alert if a hero
    /// has points to spend.
    static void offerOnMap(Game& game);

    HeroRoom(Game& game, const std::string& hero);

private:
    void addStrip();
    void showHero();
    void showPortrait();
    void showStrength();
    void addActions();
    /// Adds a button without a sound, because the window that it opens makes one.
    Ref<BtnNew> addOpener(float y, const char* name, const Caption& caption, Callback onTap);
    void showOffers();
    void hire(const SetOffer& offer);
    void welcome(const std::string& hero, const SetOffer& offer);
    Task showCardsArriving(std::vector<std::string> items);
    void openEquipment();
    void raiseLevel();
    Ref<Node> addStars(int count, int needed);
    /// After the player has bought a level: shows the full row of stars for a moment, then the row
    /// for the next level.
    void showFullStars(int needed);
    void say(const char* textKey);
    Task teachTraining();
    /// Points at the next step towards training a skill, and lets the helper explain it.
    std::vector<Token> pointAtNextStep(bool hasChosen);
    void onClose() override;

    Ref<HeroStrip> heroes_;
    Ref<Group> about_;
    Ref<Group> actions_;
    Ref<Node> stars_;  // progress towards the hero's next level
    Ref<SkillsPanel> skills_;
    SmallHelpManager tips_;
    HelpElements teacher_;
    std::string hero_;
    Signal<> selected_, trained_;
    bool isTeaching_ = false;
};

}  // namespace ravel
