// A card that lies face down, with what is known of it on a strip at its foot: how many there are
// of it, or how likely it is. A finger on it is told how rare it is.
#pragma once

#include "ui/CardModel.h"
#include "ui/SmallHelpManager.h"

namespace ravel {

class HiddenCard final : public Group {
public:
    /// `helps` must last as long as this does.
    HiddenCard(Game& game, const Ref<CardModel>& card, const std::string& rarity,
               const std::string& known, SmallHelpManager& helps);
};

}  // namespace ravel
