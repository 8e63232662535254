#include "screens/online/TournamentMenu.h"

#include "model/map/LevelsManager.h"
#include "model/map/NodeData.h"
#include "screens/online/LeagueBadge.h"
#include "screens/online/LeagueWindows.h"
#include "screens/online/NameMenu.h"
#include "screens/online/ServerNotice.h"
#include "services/Localization.h"
#include "services/analytics/DataSender.h"
#include "services/constants/NewGame.h"
#include "services/events/ScreenEvents.h"
#include "services/online/BackEndClient.h"
#include "services/outside/Notifications.h"
#include "services/outside/Phone.h"
#include "services/saves/LoadSave.h"
#include "services/sound/SoundManager.h"
#include "services/state/GameData.h"
#include "ui/Btn.h"
#include "ui/Button.h"
#include "ui/Countdown.h"
#include "ui/Dialogs.h"
#include "ui/Edges.h"
#include "ui/GemCounter.h"
#include "ui/Pay.h"
#include "ui/StoryShower.h"

namespace ravel {
namespace {

// What a player is shown once.
constexpr const char* FIRST_HINT = "HELP_START_T1";
constexpr const char* SECOND_HINT = "HELP_START_T2";
constexpr const char* GIFT_TRY = "HELP_START_T_FREE";

/// The places that are told apart from the rest.
constexpr int WINNERS = 5;

/// From the corner of a screen without side bands.
constexpr Vec2 at(float x, float y) { return Vec2{x, y} - SCREEN_CENTRE; }
/// One parchment for the ranking and, at its right, for how it stands.
constexpr Vec2 FRAME{1010, 640};
constexpr Vec2 LIST = at(334, 410);
constexpr float COLUMN = 792 - GW / 2;
constexpr Vec2 START{COLUMN, 576 - GH / 2};

Spot endOf(const Ref<Node>& thing) {
    return [thing] {
        const Rect box = thing->contentBounds();
        return Rect::around({box.right - 8, box.centre().y}, {});
    };
}

void endTournament(Game& game, const NodeData& tournament, const TournamentEnd& end) {
    if (game.data.isGame) {
        payPlaces(game, tournament, {end});  // without covering a battle
    } else {
        game.stage.add<EndTournamentMenu>(game, tournament, end);
    }
    game.analytics.send(DataSender::TOURNAMENT_END,
                        {{"league", end.league}, {"position", end.position}});
    if (end.position <= WINNERS) game.observer.dispatchEvent(WIN_TOURNAMENT, end);
    game.observer.dispatchEvent(END_TOURNAMENT, end);
}

/// For the testers, who have no server.
TournamentState sample() {
    return {.league = 5,
            .place = 3,
            .time = 292'653,
            .endTime = 296'253,
            .tournament = 24,
            .autoGo = 2,
            .leagueTimes = {35, 75, 95, 115, 145, 165, 185, 200, 225, 260, 300, 350, 400, 450, 500,
                            550, 600, 650, 900}};
}

}  // namespace

TournamentMenu::TournamentMenu(Game& game, const NodeData& tournament)
    : Window(game, {}, {}, FADING),
      asking_(whileOpen),
      levelData_(tournament),
      teacher_(game, whileOpen, *this) {
    name = "tournament";
    game.analytics.send(DataSender::TOURNAMENT_OPEN);
    addFrame();
    if (game.flags.isTestStart()) {
        show(sample());
        return;
    }
    check();
    if (game.data.displayName.empty()) askForName();
}

void TournamentMenu::addFrame() {
    closeBeside(Beside::Tapped, 0);
    body->addAt<Panel>(at(GW / 2, 410), game.pictures.get("window"), FRAME);
    listLayer_ = body->addAt<Group>(LIST + Vec2{0, 6});
    tabs_ = body->add<Group>();
    selectTab(List::None);

    const Ref<Group> corner = addCorner(game, *body);
    corner->addAt<GemCounter>(Counter::GEMS_PLACE, game, [this] { openGemShop(game); })
        ->greetGains(game);
    addCloseButton(*corner);
}

void TournamentMenu::onClose() { game.analytics.send(DataSender::TOURNAMENT_CLOSE); }

// ---- how it stands

void TournamentMenu::check() {
    const std::function<void(const BackEndReply&)> show =
        whileOpen.guard([this](const BackEndReply& reply) { eventCheck(reply); });
    // The server tells of a result once, so that counts even if the player has closed the window.
    game.backEnd.publishEvent(game.scope, "TOURNAMENT_CHECK", Record().with("VERSION", BUILD_ID),
                              [&game = game, &place = levelData_, show](const BackEndReply& reply) {
                                  const SaveScope once(game.saves);
                                  const std::optional<TournamentState> state =
                                      readTournament(reply);
                                  if (state && state->win) endTournament(game, place, *state->win);
                                  show(reply);
                              });
}

void TournamentMenu::eventCheck(const BackEndReply& reply) {
    const std::optional<TournamentState> state = readTournament(reply);
    if (!state) return complain(reply);
    keepTournament(game, reply);
    show(*state);
    game.saves.save();
}

void TournamentMenu::show(const TournamentState& state) {
    state_ = state;
    addLeague();
    const bool isOver = state.time == 0 || state.isEnded;
    if (state.place) {
        if (NodeRecord* record = game.levels.getLevelData(levelData_.name))
            record->rank = state.place;
        whileOpen.after(ms(100), [this] { ask(List::Group); });
    }
    if (isOver) {
        showEnded();
    } else {
        offer(state.timeLeft > 0 ? Try::Paid : Try::Free);
        if (state.timeLeft > 0) {
            game.notifications.update(levelData_.name + "_free_ready",
                                      "notifcation_tournament_free_ready", state.timeLeft);
        }
    }
    if (!state.isEnded) {
        addNextLeague();
        if (state.place && state.endTime > 0) {
            game.notifications.update(levelData_.name + "_results", "notifcation_tournament_ends",
                                      state.endTime);
        }
    }
    if (state.isOldVersion) {
        offer(Try::None);
        const Question question{.title = game.texts.getText("update_text_1"),
                                .text = game.texts.getText("update_text_2")};
        add<YesNoMenu>(game, question, [this](bool isYes) {
            if (isYes) game.phone.showRating();
        });
    }
    if (state.place) return;
    ask(List::Top);  // a newcomer sees whom he is up against
    if (start_) pointAtStart();
}

void TournamentMenu::addLeague() {
    league_ = body->addAt<Group>({COLUMN, 0});
    addLeagueRibbon(game, *league_, at(GW / 2, 144), state_.league);
    const auto badge = league_->addAt<BtnNew>(at(GW / 2, 217), game, [this] { openLeagues(); });
    badge->name = "own league";
    badge->getModel().add<LeagueBadge>(game, state_.league, state_.place)->setScale(0.8F);
    if (state_.time > 0) {
        league_->addAt<Text>(at(GW / 2, 284), game.texts.getText("tourn_to_tournament_end"),
                             game.texts.brown(20).fitted(300));
        league_->addAt<Countdown>(at(GW / 2, 314), game, game.data.getTime() + state_.time,
                                  whileOpen.guard([this] { endByCountdown(); }));
    }
    whileOpen.tweenFrom(league_, ms(500), {.alpha = 0});
}

void TournamentMenu::addNextLeague() {
    const std::optional<int> time = state_.timeToRise();
    if (!time) return;
    const auto panel = body->addAt<BtnNew>({COLUMN, at(0, 438).y}, game, [this] { openLeagues(); });
    panel->name = "next league";
    Group& model = panel->getModel();
    model.add<Panel>(game.pictures.get("note"), Vec2{300, 204});
    model.addAt<Text>({0, -76}, game.texts.getText("t_next_league"),
                      game.texts.brown(23, Face::Title).fitted(260));
    model.addAt<LeagueBadge>({-98, -18}, game, state_.league + 1)->setScale(0.5F);
    model.addAt<Image>({-98, 52}, game.pictures.get(leagueChestOf(state_.league + 1)), 0.5F);
    const TextStyle soft = game.texts.brown(18).colored(SOFT_BROWN).wrapped(178).evened();
    model.addAt<Text>({44, -34}, game.texts.getText("t_transfer_i"), soft.fitted(178, 46));
    model.addAt<Text>({44, 6}, getTime(*time, {.noTenth = true, .isShort = true}),
                      game.texts.brown(29));
    model.addAt<Text>({44, 56}, game.texts.getText("t_instent_t") + std::to_string(state_.autoGo),
                      soft.fitted(178, 46));
    nextLeague_ = panel;
}

void TournamentMenu::openLeagues() {
    add<AllLeaguesTimeMenu>(game, levelData_, state_.leagueTimes, state_.league);
}

// ---- the next try

void TournamentMenu::offer(Try next) {
    hand_.reset();
    for (const Ref<Node>& old : {Ref<Node>(start_), Ref<Node>(freeTry_)}) {
        if (old) old->removeSelf();
    }
    start_.reset();
    freeTry_.reset();
    if (next == Try::None) return;
    const std::string text = game.texts.getText("b_start");
    if (next == Try::Free) {
        start_ = body->addAt<Btn>(START, game, "startRed", text, [this] { start(); }, 260);
        start_->name = "start";
        return;
    }
    start_ = body->addAt<Btn>(START, game, "startRedCrystal", text, [this] { startPaid(); }, 260);
    start_->addCost("gem", state_.nextTryCost());
    start_->name = "start for gems";
    freeTry_ = body->addAt<Group>(START + Vec2{0, 49});
    freeTry_->add<Text>(game.texts.getText("tourn_to_free_game"), game.texts.brown(19).fitted(300));
    freeTry_->addAt<Countdown>({0, 30}, game, game.data.getTime() + state_.timeLeft,
                               whileOpen.guard([this] { offer(Try::Free); }));
}

void TournamentMenu::showEnded() {
    offer(Try::None);
    const auto text =
        body->addAt<Text>(START, game.texts.getText("tournament_ended_text"),
                          game.texts.brown(23).wrapped(300).evened().fitted(300, 130));
    whileOpen.tweenFrom(text, ms(500), {.alpha = 0});
}

void TournamentMenu::endByCountdown() {
    if (freeTry_) return offer(Try::None);
    if (start_) start_->lock();
}

void TournamentMenu::start() {
    game.analytics.send(DataSender::TOURNAMENT_START);
    // Whoever has just been told how it works has a try as a gift.
    const bool isGift = game.data.isHelpShown(SECOND_HINT) && !game.data.isHelpShown(GIFT_TRY);
    sendStart(isGift ? Try::Gift : Try::Free);
}

void TournamentMenu::startPaid() {
    const int cost = state_.nextTryCost();
    afford(game, whileOpen, Price{.gems = cost},
           [this](const Price& price) { sendStart(Try::Paid, price.gems); });
}

void TournamentMenu::setStarting(bool isStarting) {
    isStarting_ = isStarting;
    allowClosing(!isStarting);
    if (start_) start_->lock(isStarting);
    selectTab(shown_);
}

void TournamentMenu::sendStart(Try kind, int cost) {
    if (isStarting_) return;
    setStarting(true);
    // For the server a gift is paid for, too: it uses up no free try.
    const Record fields = Record::parse(kind == Try::Free ? R"({"DATA": {"isPay": false}})"
                                                          : R"({"DATA": {"isPay": true}})");
    game.backEnd.publishEvent(whileOpen, "TOURNAMENT_START", fields,
                              [this, kind, cost](const BackEndReply& reply) {
                                  setStarting(false);
                                  eventStart(reply, kind, cost);
                              });
}

void TournamentMenu::eventStart(const BackEndReply& reply, Try kind, int cost) {
    if (reply.isError()) return complain(reply);
    const auto tournament = reply.field<int>("TOURNAMENT");
    const bool isOpen = reply.field<bool>("IS_CAN_START").value_or(false) && tournament;
    if (!isOpen) {
        if (start_) start_->lock();
        return;
    }
    const auto go = [this, kind, tournament] {
        game.data.setHelpShown(FIRST_HINT);
        if (kind == Try::Gift) game.data.setHelpShown(GIFT_TRY);
        prepareTournament(game, levelData_, *tournament);
    };
    if (cost == 0) {
        go();
    } else {
        const Price price{.gems = cost, .itemType = DataSender::type_wait, .itemId = "tournament"};
        if (!payNow(game, price, go)) return;
        game.analytics.send(DataSender::TOURNAMENT_START_PAY,
                            {{"gems", game.data.gems()}, {"try", state_.tryCount}, {"cost", cost}});
    }
    game.observer.dispatchEvent(SHOW_MENU, MENU_CARDS);
}

// ---- rankings

void TournamentMenu::selectTab(List shown) {
    shown_ = shown;
    tabs_->removeChildren();
    const auto addTab = [this](List list, float x, const char* key) {
        const Button::Look look{.text = game.texts.getText(key), .width = 185};
        const auto tab = tabs_->addAt<Button>(at(x, 67), game, look, [this, list] {
            if (shown_ == list) return;
            game.sounds.playSound("ui_tap");
            ask(list);
        });
        tab->name = key;
        tab->setActiv(shown_ == list);
        return tab;
    };
    // Between the frame's corner and the way out of a lesson.
    const auto group = addTab(List::Group, 144, "b_my_group");
    const auto top = addTab(List::Top, 332, "b_top_50");
    if (isStarting_ || (league_ && !state_.place)) group->lock();
    if (isStarting_) top->lock();
}

void TournamentMenu::ask(List list) {
    selectTab(list);
    // An answer that another question has overtaken would show the wrong list.
    asking_.clear();
    const char* key = list == List::Top ? "TOURNAMENT_GET_TOP" : "TOURNAMENT_GET_MY_TOP";
    if (game.flags.isTestStart()) return;
    game.backEnd.publishEvent(
        asking_, key, {}, [this, list](const BackEndReply& reply) { showRanking(list, reply); });
}

void TournamentMenu::showRanking(List list, const BackEndReply& reply) {
    const std::optional<Ranking> ranking = readRanking(reply);
    if (reply.isError() || !ranking) {
        selectTab(List::None);
        return complain(reply);
    }
    const bool isGroup = list == List::Group;
    if (isGroup && !ranking->you) return;
    if (!isGroup || ranking->you->score > 0) {
        if (list_) list_->removeSelf();
        Leaderboard::Look look;
        if (isGroup) {
            look.league = state_.league;
            look.onChest = [this] { add<ShowAwardsMenu>(game, levelData_, state_.league); };
        }
        list_ = listLayer_->add<Leaderboard>(game, *ranking, look);
    }
    if (isGroup && !game.data.isHelpShown(SECOND_HINT)) teach();
}

// ---- help

void TournamentMenu::pointAtStart() {
    if (!game.data.isHelpShown(FIRST_HINT))
        hand_ = teacher_.getFinger(spotOf(start_), {.isFromLeft = true});
}

void TournamentMenu::teach() {
    if (state_.time == 0 || state_.isEnded || state_.isOldVersion) return;
    offer(Try::Free);
    hand_ = teacher_.getFinger(endOf(league_->find("own league")));
    Token clear;  // until the end, since all that he says is about the player
    if (const Ref<Node> mine = list_ ? list_->myLine() : nullptr) {
        clear = teacher_.keepClear({spotOf(mine)});
        rowHand_ = teacher_.getFinger(endOf(mine));
    }
    Story story;
    for (int page = 1; page <= 3; ++page)
        story.push_back({"tournament_help_k_" + std::to_string(page)});
    const auto self = std::static_pointer_cast<Group>(shared_from_this());
    whileOpen
        .start(showStory(game, self, story, {.stepCallBack = [this](int page) { explain(page); }}))
        .then([this, clear] { game.data.setHelpShown(SECOND_HINT); });
}

void TournamentMenu::explain(int page) {
    rowHand_.reset();
    hand_.reset();
    if (page == 1 && nextLeague_) hand_ = teacher_.getFinger(endOf(nextLeague_));
    if (page == 2 && start_) hand_ = teacher_.getFinger(spotOf(start_), {.isFromLeft = true});
}

// ---- the rest

void TournamentMenu::askForName() {
    game.backEnd.getAccountDetails(whileOpen, [this](const BackEndReply& reply) {
        if (reply.isError()) return;
        const std::string known = reply.field<std::string>("displayName").value_or("");
        if (known.empty()) {
            add<NameMenu>(game, game.texts.getText("your_name"));
        } else {
            game.data.displayName = known;
        }
    });
}

void TournamentMenu::complain(const BackEndReply& reply) { tellOfServer(game, *this, reply); }

}  // namespace ravel
