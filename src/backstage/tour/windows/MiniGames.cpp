// The small games: the Chest Road, on which a lucky wheel moves the player from chest to chest; a
// duel with cards; and medals.
#include "backstage/DuelOpponent.h"
#include "backstage/tour/WordedWindows.h"
#include "model/minigames/Medals.h"
#include "screens/minigames/CardGame.h"
#include "screens/minigames/DayGameMenu.h"
#include "screens/minigames/DuelDeckMenu.h"
#include "screens/minigames/DuelPrize.h"
#include "screens/minigames/LuckyWheel.h"
#include "screens/minigames/NewMedalShower.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

Ref<Node> chestRoad(Showing& s) {
    s.game.chestRoad.resetData();
    if (s.caseName == "paid") s.game.chestRoad.walk(7);
    return s.add<DayGameMenu>(s.game, s.game.data.getTime() + HOUR);
}

Ref<Node> wheel(Showing& s) {
    s.game.chestRoad.resetData();
    if (s.caseName == "paid") s.game.chestRoad.walk(7);
    return s.add<LuckyWheel>(s.game, [](const WheelSpin&) {}, s.game.data.getTime() + HOUR);
}

template <class S>
Ref<Node> duel(Showing& s) {
    DuelOpponent::install(s.game);
    return openScreen<S>(s);
}

Ref<Node> medal(Showing& s) { return s.add<NewMedalShower>(s.game, std::stoi(s.caseName)); }

/// One medal of each family of ten. This is the eighth, because "VIII" is the longest number in a
/// medal's name.
WordedWindow::Cases medals(Game& game) {
    WordedWindow::Cases cases;
    for (int number = 8; number <= game.medals.size(); number += 10)
        cases.push_back(std::to_string(number));
    return cases;
}

Ref<Node> prize(Showing& s) {
    const std::vector<Card> cards{{"Knight"}, {"Elf"}, {"Ninja"}, {"Healer"}, {"Shaman"}};
    return s.add<DuelPrize>(s.game, DuelPrize::Result::Won, cards, cards.front());
}

const WordedWindows MINI_GAMES{WordedWindows::Over::Map,
                               {
                                   {"chest-road", chestRoad, eachOf({"free", "paid"})},
                                   {"wheel", wheel, eachOf({"free", "paid"})},
                                   {"duel-deck", duel<DuelDeckMenu>},
                                   {"duel", duel<CardGame>},
                                   {"duel-prize", prize},
                                   {"medal", medal, medals},
                               }};

}  // namespace
}  // namespace ravel
