// Everything about one card, at each of its levels. Any screen opens it at a tap on a card:
// `add<CardInfoMenu>(game, record)`. Who has seen it here knows the card.
#pragma once

#include "model/cards/Card.h"
#include "ui/CardHelp.h"
#include "ui/SmallHelpManager.h"
#include "ui/Window.h"

namespace ravel {

class CardInfoMenu final : public Window {
public:
    /// `isAlone`: it has a cross of its own, and the size that a thumb wants. Among other things,
    /// both are up to the caller.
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
