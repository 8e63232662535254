// Shows everything about a card, at each of its levels. Screens open it with
// `add<CardInfoMenu>(game, record)` when the player taps a card. The card then no longer counts as
// new.
#pragma once

#include "model/cards/Card.h"
#include "ui/CardHelp.h"
#include "ui/SmallHelpManager.h"
#include "ui/Window.h"

namespace ravel {

class CardInfoMenu final : public Window {
public:
    /// If `isAlone` is false, the window has no close button and isn't enlarged on phones, because
    /// the caller shows other things around it.
    CardInfoMenu(Game& game, CardRecord record, bool isAlone = true);

private:
    void show(const Card& card);
    void showThing();
    void addCard(float top, const Card& card);
    void addWords(float top, const Card& card);
    void addSkills(float top, const std::vector<CardSkill>& skills);
    void addSkill(float y, const CardSkill& skill);
    void addLevels(const Card& card);
    void explain(const Node& icon, const CardSkill& skill);

    CardRecord record_;
    Ref<Group> view_;
    std::optional<SmallHelpManager> tips_;
};

}  // namespace ravel
