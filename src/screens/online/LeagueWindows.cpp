/*
 * Builds three windows about leagues from shared parts: `LeagueBadge` for the goblets and
 * `addShine` for the rays behind them. The result window pays the prizes in its constructor and
 * keeps the cards until OK is pressed, then hands them to `ShowCardsMenu`. The list of leagues
 * lays out a grid of goblets, and a tap on one adds the prize window on top. The prize window
 * draws sample cards with their backs up and uses `hiddenCardText` for the hints on them.
 */
#include "screens/online/LeagueWindows.h"

#include "model/cards/CardDefinitions.h"
#include "model/map/NodeData.h"
#include "screens/cards/ShowCardsMenu.h"
#include "screens/online/LeagueBadge.h"
#include "services/Localization.h"
#include "services/sound/SoundManager.h"
#include "ui/Btn.h"
#include "ui/CardModel.h"
#include "ui/Fireworks.h"

namespace ravel {
namespace {

constexpr Vec2 LIST_SIZE{960, 690};
constexpr int COLUMNS = 5;

/// Adds rays of light that turn behind a goblet.
void addShine(Scope& scope, Group& parent, const Picture& rays, Vec2 place, float size) {
    // The rays must be added before the goblet, as both callers do, or they would cover it.
    const auto shine = parent.addAt<Image>(place, rays);
    shine->setSize({size, size});
    shine->tint = Color::hex(0xffb02e);  // the original colour could hardly be seen on parchment
    scope.tween(shine, ms(12'000), {.rotation = 360}, {.runs = Motion::FOR_EVER});
}

/// The text that explains a card which lies face down.
std::string hiddenCardText(Game& game, const CardRecord& record) {
    // A thing is named outright, while a card tells no more than its rarity: rarity 3 gives the
    // text key "3_card".
    if (const auto* thing = std::get_if<ThingCard>(&record))
        return game.texts.getName(nameOf(thing->name), "Cards");
    const int rarity = game.cardDefinitions.getCardData(std::get<Card>(record)).rarity;
    return game.texts.getText(std::to_string(rarity) + "_card");
}

}  // namespace

// ---- the result of a tournament

EndTournamentMenu::EndTournamentMenu(Game& game, const NodeData& tournament,
                                     const TournamentEnd& end)
    : Window(game, {600, 500}, game.texts.getName(tournament.name, "Levels"),
             {.way = Opening::Way::Fades, .backdrop = 1000, .body = 1000, .sounds = SILENT}) {
    name = "tournament result";
    // Paying returns the cards that were granted. The button's handler keeps a copy of the list,
    // since it runs long after this constructor.
    const std::vector<CardRecord> cards = payPlaces(game, tournament, {end});
    addShine(scope, *body, game.pictures.get("shine"), {0, -46}, 250);
    const auto badge = body->addAt<LeagueBadge>({0, -46}, game, end.league, end.position);
    badge->setScale(1.4F);
    addLeagueRibbon(game, *body, {0, 92}, end.league);
    body->addAt<Btn>({0, 182}, game, "awards", game.texts.getText("b_ok"),
                     whileOpen.whileActive([this, cards] {
                         close();
                         if (!cards.empty()) this->game.stage.add<ShowCardsMenu>(this->game, cards);
                     }))
        ->name = "ok";
    // The delay lets the window appear first. The effect is placed relative to the badge, so it
    // moves along if the badge does.
    whileOpen.after(ms(1000), [this, badge] {
        this->game.effects.createEffect(*body, "towers/TowerCreateEffect",
                                        badge->position() + Vec2{70, 48}, {.scale = 1.5F});
        showFireworks();
    });
}

void EndTournamentMenu::showFireworks() {
    constexpr int ROCKETS = 20;
    for (int rocket = 0; rocket < ROCKETS; ++rocket) {
        // A random delay from 0 to 59 ticks for each rocket spreads the bursts and their sounds,
        // which would otherwise come at the same moment.
        whileOpen.after(ticks(game.random.integer(0, 59)), [this] {
            burstRocket(game.effects, game.random, *this);
            game.sounds.playSound("sndFirework");
        });
    }
}

// ---- the prizes of a league

ShowAwardsMenu::ShowAwardsMenu(Game& game, const NodeData& tournament, int league)
    : Window(game, {760, 670}, leagueCaption(game.texts, league), FADING),
      tips_(game, whileOpen, add<Group>()) {
    name = "awards";
    body->addAt<LeagueBadge>({-270, -226}, game, league)->setScale(0.8F);
    body->addAt<Text>({64, -226}, game.texts.getText("award_text_league"),
                      game.texts.brown(23).wrapped(500).evened().fitted(500, 76));
    // The loop ends at the first place without prizes, so prizes must be defined for places
    // without a gap.
    for (int place = 1; const Prizes* prizes = prizesOf(tournament, league, place); ++place)
        addPlace(place, *prizes);
    addCloseButton();
}

void ShowAwardsMenu::addPlace(int place, const Prizes& prizes) {
    constexpr float STEP = 90;
    // Place 1 lies at y = -126, place 2 at -36 and place 3 at 54. The panel is 6 lower than the
    // step, which leaves a gap between rows.
    const auto row = body->addAt<Group>({0, -126 + STEP * static_cast<float>(place - 1)});
    row->add<Panel>(game.pictures.get("note"), Vec2{640, STEP - 6});
    row->addAt<Text>({-280, 0}, std::to_string(place), game.texts.brown(32, Face::Title));
    float x = -200;
    for (const PrizeSample& sample : samplePrizes(game, prizes)) {
        const auto card = row->addAt<CardModel>({x, 0}, game, sample.card, CardSide::Back);
        card->setScale(0.62F);
        tips_.explain(*card, hiddenCardText(game, sample.card));
        x += 75;
    }
}

// ---- all leagues

AllLeaguesTimeMenu::AllLeaguesTimeMenu(Game& game, const NodeData& tournament,
                                       const std::vector<int>& times, int ownLeague)
    : Window(game, LIST_SIZE, game.texts.getText("t_league_list"),
             {.isBackdropFirst = true, .backdrop = 200}) {
    name = "leagues";
    constexpr Vec2 STEP{172, 149};
    // Centres the columns: with five of them, the first is at x = -344 and the last at 344.
    const Vec2 first{-STEP.x * (COLUMNS - 1) / 2, -236};
    // The first league has no entry time, so there is one league more than there are times: 19
    // times give 20 leagues in four rows. League 7 falls in column 1 of row 1, at (-172, -87).
    for (int league = 1; league <= std::ssize(times) + 1; ++league) {
        const auto column = static_cast<float>((league - 1) % COLUMNS);
        const auto row = static_cast<float>((league - 1) / COLUMNS);
        const Vec2 place = first + Vec2{column * STEP.x, row * STEP.y};
        if (league == ownLeague) addShine(whileOpen, *body, game.pictures.get("shine"), place, 160);
        // The handler keeps a reference to `tournament`, which must therefore outlive this window.
        const auto cell = body->addAt<BtnNew>(place, game, [this, &tournament, league] {
            add<ShowAwardsMenu>(this->game, tournament, league);
        });
        cell->name = "league " + std::to_string(league);
        cell->getModel().add<LeagueBadge>(game, league)->setScale(0.78F);
        if (league <= ownLeague) continue;
        // `times[0]` belongs to league 2. League 1 has been skipped above as long as `ownLeague`
        // is at least 1, so the index doesn't become negative.
        const int secondsToEnter = times[league - 2];
        cell->getModel().addAt<Panel>({0, 56}, game.pictures.get("price-tag"), Vec2{96, 0});
        cell->getModel().addAt<Text>(
            {0, 56}, getTime(game.texts, secondsToEnter, {.noTenth = true, .isShort = true}),
            game.texts.light(20).fitted(80));
    }
    addCloseButton();
    closeOnTouchBeside(Beside::Lifted);
}

}  // namespace ravel
