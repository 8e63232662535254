// The four skills of a hero on a sheet of paper: what each does at its next level, what that takes,
// and the buttons that train it and that take all points back.
#pragma once

#include "engine/Scoped.h"
#include "ui/BtnNew.h"

namespace ravel {

class SmallHelpManager;

class SkillsPanel final : public Scoped<> {
public:
    /// `tips` tell what its numbers mean. Without a `firstChosen` skill it begins with the first.
    SkillsPanel(Game& game, std::string hero, SmallHelpManager& tips,
                const std::string& firstChosen);

    const std::string& chosen() const { return chosen_; }
    /// While it isn't, no points can be taken back.
    void allowReset(bool isAllowed);
    /// Sparks for a skill point that has just been bought.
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
