// Shows a hero's four skills: what each does at its next level, and what training it costs. Has
// buttons for training the chosen skill and for taking back all points.
#pragma once

#include "engine/Scoped.h"
#include "ui/BtnNew.h"

namespace ravel {

class SmallHelpManager;

class SkillsPanel final : public Scoped<> {
public:
    /// `tips` explain the numbers. If `firstChosen` is empty, the first skill is selected.
    SkillsPanel(Game& game, std::string hero, SmallHelpManager& tips,
                const std::string& firstChosen);

    const std::string& chosen() const { return chosen_; }
    /// If false, the player can't take back skill points.
    void allowReset(bool isAllowed);
    /// Shows sparks around the skill points, since the player has just received one.
    void greetPoints();
    Signal<> selected;
    Signal<> trained;

private:
    struct Skill {
        std::string name;
        Vec2 place;
        Ref<Animation> level;
        Ref<Group> cost;
    };

    void addSkill(const std::string& name, Vec2 place);
    void addButtons();
    void select(const std::string& skill);
    void refresh();
    void describe();
    void train();
    void askToReset();

    Game& game_;
    const std::string hero_;
    SmallHelpManager& tips_;
    std::vector<Skill> skills_;
    std::string chosen_;
    bool isResetAllowed_ = true;
    Ref<Panel> mark_;
    Ref<Text> points_;
    Ref<BtnNew> train_, reset_;
    Ref<Group> description_;
};

}  // namespace ravel
