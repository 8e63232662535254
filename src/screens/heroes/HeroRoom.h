// Where the player looks at all heroes, buys levels for his own and has them learn. What he does is
// done and saved by `HeroTraining.h`; the room only shows it.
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
    /// There is one at a time: if it is open already, it comes to the front and turns to that hero.
    /// Without a name it shows the first.
    static HeroRoom& open(Game& game, const std::string& hero = {});
    void selectHero(const std::string& hero);
    /// Offers it on the map, whenever that is shown, with an alert while a hero has points to
    /// spend.
    static void offerOnMap(Game& game);

    HeroRoom(Game& game, const std::string& hero);

private:
    void addStrip();
    void showHero();
    void showPortrait();
    void showStrength();
    void addActions();
    /// A button without a sound, since the window that it opens has one.
    Ref<BtnNew> addOpener(float y, const char* name, const Caption& caption, Callback onTap);
    void showOffers();
    void hire(const SetOffer& offer);
    void welcome(const std::string& hero, const SetOffer& offer);
    Task bringCards(std::vector<std::string> items);
    void openEquipment();
    void raiseLevel();
    Ref<Node> addStars(int count, int needed);
    /// After a bought level: shows the old row of stars full for a moment, then that of the next
    /// level.
    void showFullStars(int needed);
    void say(const char* textKey);
    Task teachTraining();
    /// Points at what brings the player nearer to training, and says so.
    std::vector<Token> pointAtNextStep(bool hasChosen);
    void onClose() override;

    Ref<HeroStrip> heroes_;
    Ref<Group> about_;
    Ref<Group> actions_;
    Ref<Node> stars_;  // towards his next level
    Ref<SkillsPanel> skills_;
    SmallHelpManager tips_;
    HelpElements teacher_;
    std::string hero_;
    Signal<> selected_, trained_;
    bool isTeaching_ = false;
};

}  // namespace ravel
