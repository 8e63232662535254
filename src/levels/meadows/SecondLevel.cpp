// The third battle: a talking hut sells the player his first magic card.
#include "battle/FieldTouches.h"
#include "battle/LevelLoader.h"
#include "battle/Waves.h"
#include "battle/commands/AddBlood.h"
#include "battle/commands/Celebrations.h"
#include "battle/commands/UnitQueries.h"
#include "battle/hud/CutScene.h"
#include "battle/hud/MagicManager.h"
#include "battle/units/GameUnit.h"
#include "levels/Lesson.h"
#include "levels/meadows/Meadows.h"
#include "model/cards/CardManager.h"
#include "model/levels/BattleSetup.h"
#include "services/constants/Clips.h"
#include "services/events/BattleEvents.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"

namespace ravel::levels {
namespace {

constexpr std::string_view HELP_GIVE_RABITS = "HELP_GIVE_RABITS";
/// The save stores under these two names that the player has received the card. So the card is
/// given only once, even if its lesson must be repeated.
constexpr const char* GIFT = "RABITS";
constexpr const char* GIVEN = "GIVEN";
const Card RABITS{"RabitFall", CardKind::Magic};
/// Positions of ripples on the pond.
constexpr std::array RIPPLES{
    Vec2{821.7F, 136.55F}, Vec2{846.2F, 124.35F},  Vec2{839.2F, 152.65F},  Vec2{816.45F, 116.3F},
    Vec2{808.05F, 89.35F}, Vec2{856.35F, 105.1F},  Vec2{858.45F, 51.2F},   Vec2{845.15F, 23.9F},
    Vec2{872.45F, 16.6F},  Vec2{740.9F, 124.35F},  Vec2{721.65F, 197.45F}, Vec2{688.8F, 254.8F},
    Vec2{737.8F, 262.15F}, Vec2{782.6F, 238},      Vec2{763.25F, 260.35F}, Vec2{907.15F, 236.95F},
    Vec2{836.1F, 247.8F},  Vec2{712.25F, 244.65F}, Vec2{904.05F, 256.6F},  Vec2{904.05F, 14.8F}};

// ---- the lesson

/// Puts the card into the first free slot. If there is none, it replaces the first card, which
/// stays in the player's collection.
MagicIcon& giveCard(GameEngine& battle) {
    CardManager& cards = battle.game.cards;
    std::string slot = "slot1";
    for (const char* name : {"slot3", "slot2", "slot1"}) {
        const bool isFree = !cards.magicCards().contains(name);
        if (isFree) slot = name;
    }
    cards.addMagicCard(slot, RABITS);
    battle.game.data.data[GIFT] = GIVEN;
    battle.game.saves.save();
    return battle.magic().addIcon(RABITS);
}

/// The card flies from the hut to its place among the player's cards.
Task throwCard(GameEngine& battle) {
    reportProgress(battle, "50_level3_card_move");
    battle.playSound("ui_card_take");
    Group& layer = *battle.mcMenuContainer;
    const auto card = battle.scope.own(layer.addAt<CardModel>(
        battle.subBackModel->localToContent(HUT), battle.game, RABITS, CardSide::Back));
    card->setScale(0.2F);
    const ScreenGeometry& screen = battle.game.screen;
    constexpr float ICON_WIDTH = 100;
    const auto cardsInBar = static_cast<float>(battle.magic().icons().size() + 1);
    const Vec2 goal{screen.right() - screen.SAFE_X - ICON_WIDTH * cardsInBar,
                    GH - 60 - screen.SAFE_Y};
    battle.scope.tween(card, ticks(60), {.x = goal.x, .scale = 0.8F, .rotation = 720});
    const float highestY = std::abs(goal.y - card->y) / 2 + 100;
    co_await battle.scope.tween(card, ticks(30), {.y = highestY}, {.ease = Ease::outQuad});
    co_await battle.scope.tween(card, ticks(30), {.y = goal.y}, {.ease = Ease::inQuad});
    card->removeSelf();
    giveCard(battle).lock();
    reportProgress(battle, "51_level3_card_give");
}

/// The hero throws ten coins to the hut. This costs the player nothing: he even gets a coin for
/// each.
Task payForCard(GameEngine& battle) {
    co_await ticks(30);
    const GameUnit* hero = firstHero(battle);
    if (!hero) co_return;
    constexpr float SPEED = 8;       // units per tick
    constexpr float HIGHEST_Y = 80;  // near the upper edge of the screen
    const float distance = (hero->position() - HUT).length();
    const int halfFlight = std::max(1, static_cast<int>(distance / 2 / SPEED));
    CoinShower flight{
        .count = 1, .spread = {}, .rise = halfFlight, .fall = halfFlight, .isThrown = true};
    for (int i = 0; i < 10; ++i) {
        co_await ticks(2);
        const Vec2 pocket = hero->hartPoint() - Vec2{0, 10};
        const float yOfTop = HIGHEST_Y + std::abs(hero->position().y - HUT.y) / 2;
        flight.height = pocket.y - yOfTop;
        throwCoin(battle, pocket, HUT - Vec2{0, 10}, flight);
        battle.scope.after(ticks(2 * halfFlight), [&battle] { battle.playSound("ui_unit_sell"); });
    }
}

/// What the hero and the hut say while the card is sold.
struct Line {
    int time;  ///< ticks from the start of the first wave
    bool isHeroSpeaking;
    std::string_view text;
};
constexpr std::array HAGGLING{
    Line{30, true, "helpLevel3Say1"},  Line{150, false, "helpLevel3Say2"},
    Line{360, true, "helpLevel3Say3"}, Line{450, false, "helpLevel3Say4"},
    Line{660, true, "helpLevel3Say5"}, Line{780, false, "helpLevel3Say6"}};

void haggle(GameEngine& battle) {
    for (const Line& line : HAGGLING) {
        battle.scope.after(ticks(line.time), [&battle, line, hero = firstHero(battle)] {
            if (line.isHeroSpeaking) {
                say(hero, line.text);
            } else {
                say(battle, ABOVE_HUT, line.text);
            }
        });
    }
}

/// The places of the card and of all enemies, which the helper must not cover.
std::vector<LiveRect> cardAndCrowd(const Lesson& lesson, const MagicIcon& card) {
    constexpr Vec2 SIZE{50, 50};
    std::vector<LiveRect> places{liveRectOf(card.model)};
    for (const GameUnit* enemy : findUnits(lesson.battle, {}))
        places.push_back(lesson.onField(Rect::around(enemy->hartPoint(), SIZE)));
    return places;
}

/// The battle is paused until the player casts a card.
Task teachCast(GameEngine& battle, MagicIcon& icon) {
    Observer& observer = battle.game.observer;
    Lesson lesson(battle);
    {
        const Token pause = battle.pauseGame(),
                    clear = lesson.keepClear(cardAndCrowd(lesson, icon));
        // Closes the tower menus, because one might cover the card. Shows the whole field, because
        // the hand might otherwise point at a place near its edge where no card can be cast.
        lesson.clearField();
        battle.touches().zoom.glideTo(battle.scope, SCREEN_CENTRE, 0, ms(600));
        lesson.hint({"helpLevel3SayK1", "51_level3_help_card_start"});
        co_await lesson.addClickBack();
        lesson.hint({"helpLevel3SayK2", "52_level3_cardHelp"});
        icon.show();
        const Token hole = lesson.addRect([&battle] {
            Rect bar;  // the player may cast any of his cards
            for (const auto& each : battle.magic().icons())
                bar = bar.united(each->model->contentBounds());
            return bar;
        });
        Scope shown(battle.scope);
        shown.start(showCast(lesson, icon, [] { return false; }));
        co_await observer.heard(MAGIC_ICON_USE);
    }
    lesson.hint({"helpLevel3SayK3", "53_magicUsed"});
    co_await ticks(180);
    finishLesson(battle, HELP_GIVE_RABITS);
    lesson.hideKnight();
    reportProgress(battle, "54_knight_hiden");
}

Task sellCard(GameEngine& battle) {
    haggle(battle);
    co_await ticks(150);
    battle.scope.start(payForCard(battle));
    co_await throwCard(battle);
}

Task teachMagic(GameEngine& battle) {
    co_await waveStarts(battle, 1);
    reportProgress(battle, "49_level3_start_1_Wave");
    if (!battle.game.data.isMarked(GIFT, GIVEN)) co_await sellCard(battle);
    co_await ticks(isSlow(battle.game) ? 780 : 390);
    // During a scene no touch reaches the cards, so the player couldn't cast one and the battle
    // would stay paused for ever.
    co_await until([&battle] { return !battle.cutScene().isShown(); });
    const auto& icons = battle.magic().icons();
    const auto found =
        std::ranges::find(icons, RABITS.name, [](const auto& each) { return each->card.name; });
    if (found == icons.end()) co_return;  // the player has put the card away
    MagicIcon& icon = **found;
    const bool canCast = icon.count() > 0 && !icon.isReloading();
    if (battle.isGameOwer() || !canCast) co_return icon.show();
    co_await teachCast(battle, icon);
}

// ----

Task tellProgress(GameEngine& battle) {
    co_await lastWaveStarts(battle);
    reportProgress(battle, "57_l3_wLast_started");
}

Task greet(GameEngine& battle) {
    co_await ticks(30);
    say(battle, ABOVE_HUT, "helpLevel3Baba1");
    co_await ticks(60);
    say(firstHero(battle), "helpLevel3Boy");
}

/// The hints start only after the lesson, so that there is never more than one pointing hand.
Task showMagic(GameEngine& battle) {
    if (!battle.game.data.hasSeen(HELP_GIVE_RABITS) && battle.setup.startWave == 1)
        co_await teachMagic(battle);
    co_await hintAtMagic(battle);
}

}  // namespace

void secondLevel(GameEngine& battle, Scope& scope) {
    const auto hut =
        scope.own(battle.effects.createAnim(*battle.mcUnitsContainer, "Lab", HUT, ANIM_STAY));
    std::vector<Field::Decoration> ripples;
    for (const Vec2 place : RIPPLES) ripples.push_back({"w1", place, {1, 1}});
    addBackAnim(battle, ripples);
    reportProgress(battle, "48_level3_start");
    serveCustomers(battle, scope, hut);
    scope.start(greet(battle));
    scope.start(showMagic(battle));
    scope.start(grantWishes(battle));
    scope.start(tellProgress(battle));
}

}  // namespace ravel::levels
