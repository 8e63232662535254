/*
 * Shows the player's standing in a tournament, starts his tries, loads two rankings and gives a
 * first lesson. `check` asks the server for the state; `show` keeps it in `state_` and builds the
 * column at the right from it, then a ranking is requested. The start button leads through
 * `startFree` or `startPaid` to `sendStart`, and `eventStart` prepares the battle once the server
 * agrees. `showStart` replaces the button together with its countdown, so `freeTryCountdown_` also
 * tells other methods that the try on offer costs gems.
 */
#include "screens/online/TournamentMenu.h"

#include "engine/Shape.h"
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

// Names of two hints and a gift. `markSeen` stores the first hint and the gift when a try begins,
// and the second hint when the player has read it.
constexpr const char* FIRST_HINT = "HELP_START_T1";
constexpr const char* SECOND_HINT = "HELP_START_T2";
constexpr const char* GIFT_TRY = "HELP_START_T_FREE";

/// Places from 1 to this one count as a win.
constexpr int WINNERS = 5;
constexpr int LESSON_PAGES = 3;

/// Converts a position in the design area to one relative to the middle of the screen.
constexpr Vec2 at(float x, float y) { return Vec2{x, y} - SCREEN_CENTRE; }
constexpr Vec2 LIST = at(380, 447);
constexpr float LIST_HEIGHT = 530;
// The frame stands out 42 on each side of the list: 640 by 614 around 556 by 530.
constexpr Vec2 FRAME{Leaderboard::WIDTH + 84, LIST_HEIGHT + 84};
/// The column at the right of the list shows the player's league and the start button.
constexpr float COLUMN = 862 - GW / 2;
constexpr float COLUMN_WIDTH = 300;
// `COLUMN` is already relative to the middle, so just the y of `at` is taken here.
constexpr Vec2 START{COLUMN, at(0, 662).y};
/// The upper half of the column moves up this far to make room for the countdown to a free try.
constexpr float ROOM_FOR_COUNTDOWN = 50;

/// Returns where the hand points: at the right end of `thing`, as high as the middle of `part`.
LiveRect rightEndOf(const Ref<Node>& thing, const Ref<Node>& part) {
    // The rectangle is computed at each call, so the hand follows a node that moves. It has no
    // size, as it marks a point 4 to the right of `thing`.
    return [thing, part] {
        return Rect::around({thing->contentBounds().right + 4, part->contentBounds().centre().y},
                            {});
    };
}

void endTournament(Game& game, const NodeData& tournament, const TournamentEnd& end) {
    // The prizes must be paid once. `EndTournamentMenu` pays them itself, so `payPlaces` is called
    // here just for the case without a window.
    if (game.data.isGame) {
        payPlaces(game, tournament, {end});  // no window, since it would cover the battle
    } else {
        game.stage.add<EndTournamentMenu>(game, tournament, end);
    }
    game.analytics.send(DataSender::TOURNAMENT_END,
                        {{"league", end.league}, {"position", end.position}});
    if (end.position <= WINNERS) game.observer.dispatchEvent(WIN_TOURNAMENT, end);
    game.observer.dispatchEvent(END_TOURNAMENT, end);
}

/// Returns data for testers, who have no server.
TournamentState sampleState() {
    // The state has a place, so a tester isn't treated as a newcomer.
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
      rankingRequest_(whileOpen),
      levelData_(tournament),
      teacher_(game, whileOpen, *this) {
    name = "tournament";
    game.analytics.send(DataSender::TOURNAMENT_OPEN);
    addFrame();
    // A tester gets the sample at once and skips both requests, the one for the standing and the
    // one for the name.
    if (game.flags.isTestStart()) {
        show(sampleState());
        return;
    }
    check();
    // This request runs beside the check; neither waits for the other.
    if (game.data.displayName.empty()) askForName();
}

void TournamentMenu::addFrame() {
    closeOnTouchBeside(Beside::Tapped, 0);
    body->addAt<Panel>(LIST, game.pictures.get("window"), FRAME);
    // The layer is created now to hold the list's place below the tabs, since the list itself
    // arrives later and is replaced when the tab changes.
    listLayer_ = body->addAt<Group>(LIST);
    tabs_ = body->add<Group>();
    selectTab(List::None);

    const Ref<Group> corner = addCorner(game, *body);
    corner->addAt<GemCounter>(Counter::GEMS_PLACE, game, [this] { openGemShop(game); })
        ->flashOnGain(game);
    addCloseButton(*corner);
}

void TournamentMenu::onClose() { game.analytics.send(DataSender::TOURNAMENT_CLOSE); }

// ---- the player's standing

void TournamentMenu::check() {
    // Showing the state needs the window, so this part is wrapped to do nothing once the window
    // has closed.
    const std::function<void(const BackEndReply&)> show =
        whileOpen.whileActive([this](const BackEndReply& reply) { eventCheck(reply); });
    // The server reports a result only once, so it is handled even if the player has closed the
    // window.
    const auto onReply = [&game = game, &tournament = levelData_, show](const BackEndReply& reply) {
        // Lives until the handler returns, so it spans both the payment and the display of the new
        // state.
        const SaveScope once(game.saves);
        const std::optional<TournamentState> state = readTournament(reply);
        if (state && state->win) endTournament(game, tournament, *state->win);
        show(reply);
    };
    // The request belongs to `game.scope`, and its handler captures the game and the tournament
    // but not `this`, so it can run without the window.
    game.backEnd.publishEvent(game.scope, "TOURNAMENT_CHECK", Record().with("VERSION", BUILD_ID),
                              onReply);
}

void TournamentMenu::eventCheck(const BackEndReply& reply) {
    const std::optional<TournamentState> state = readTournament(reply);
    // An unreadable reply leaves the stored tournament as it was.
    if (!state) return showError(reply);
    keepTournament(game, reply);
    show(*state);
    // Saving comes last, so that it includes the rank that `show` writes into the level's record.
    game.saves.save();
}

// Builds what depends on the state, in a fixed order. `addLeague` must come before `showStart`,
// which moves `league_`, and `addNextLeague` before `showEnded`, which places its text according
// to `nextLeague_`.
void TournamentMenu::show(const TournamentState& state) {
    state_ = state;
    addLeague();
    if (state.place) {
        if (NodeRecord* record = game.levels.getLevelData(levelData_.name))
            record->rank = state.place;
        whileOpen.after(ms(100), [this] { requestRanking(List::Group); });
    }
    if (!state.isEnded) {
        addNextLeague();
        // A player without a place has no result to wait for, so he gets no reminder.
        if (state.place && state.endTime > 0) {
            game.notifications.update(levelData_.name + "_results", "notifcation_tournament_ends",
                                      state.endTime);
        }
    }
    // Either sign is enough: no time left, or the server's word that the tournament has ended.
    const bool isOver = state.time == 0 || state.isEnded;
    const bool isFreeTryDue = state.timeLeft <= 0;
    if (isOver) {
        showEnded();
    } else {
        // With `timeLeft` at 3600, the button asks for gems and a countdown of an hour stands
        // above it; at 0 or less, the try is free.
        showStart(isFreeTryDue ? Try::Free : Try::Paid);
        if (!isFreeTryDue) {
            game.notifications.update(levelData_.name + "_free_ready",
                                      "notifcation_tournament_free_ready", state.timeLeft);
        }
    }
    if (state.isOldVersion) {
        // Takes away the button that may have been added above, because this build can't start a
        // try. `start_` is then null, which the test before `pointAtStart` allows for.
        showStart(Try::None);
        const Question question{.title = game.texts.getText("update_text_1"),
                                .text = game.texts.getText("update_text_2")};
        add<YesNoMenu>(game, question, [this](bool isYes) {
            if (isYes) game.phone.showRating();
        });
    }
    const bool isNewcomer = !state.place;
    if (!isNewcomer) return;
    requestRanking(List::Top);  // a newcomer sees the best players
    if (start_) pointAtStart();
}

void TournamentMenu::addLeague() {
    league_ = body->addAt<Group>({COLUMN, 0});
    // A countdown from zero would have nothing to count, so a finished tournament gets none.
    if (state_.time > 0) {
        addCountdown(*league_, at(GW / 2, 279), "tourn_to_tournament_end", state_.time,
                     whileOpen.whileActive([this] { endByCountdown(); }));
    }
    const auto badge = league_->addAt<BtnNew>(at(GW / 2, 182), game, [this] { openLeagues(); });
    badge->name = "own league";
    Group& view = badge->getModel();
    // The badge names itself after its league, for example "league 5", and `teach` finds it by
    // that name.
    view.addAt<LeagueBadge>({0, -16}, game, state_.league, state_.place)->setScale(0.8F);
    constexpr Vec2 STRIPE{0, 54};
    view.addAt<Panel>(STRIPE, game.pictures.get("strip-red"), Vec2{COLUMN_WIDTH, 0});
    view.addAt<Text>(STRIPE, leagueCaption(game.texts, state_.league),
                     game.texts.light(23, Face::Title).fitted(COLUMN_WIDTH - 70));
    whileOpen.tweenFrom(league_, ms(500), {.alpha = 0});
}

void TournamentMenu::addCountdown(Group& group, Vec2 place, std::string_view key, Seconds left,
                                  Callback onOver) {
    constexpr Vec2 SIZE{COLUMN_WIDTH - 10, 64};  // darkens the map behind the text
    const auto plate = group.addAt<Group>(place);
    plate->name = key;
    plate->addAt<Shape>({0, 4}, SIZE, BLACK.withAlpha(0.6F), 12.F);
    plate->addAt<Text>({0, -12}, game.texts.getText(key), game.texts.light(19).fitted(SIZE.x - 12));
    // `Countdown` gets the moment of the end, not the seconds left. The handler holds a plain
    // pointer to the plate, because a counted one would make the plate keep itself alive through
    // its own child.
    plate->addAt<Countdown>({0, 17}, game, game.data.getTime() + left,
                            [plate = plate.get(), onOver = std::move(onOver)] {
                                plate->removeSelf();
                                onOver();
                            });
}

void TournamentMenu::addNextLeague() {
    const std::optional<int> time = state_.timeToRise();
    // Without a league to rise to, `nextLeague_` stays null; `showEnded`, `teach` and
    // `pointAtSubject` test for that.
    if (!time) return;
    const auto panel = body->addAt<BtnNew>({COLUMN, at(0, 481).y}, game, [this] { openLeagues(); });
    panel->name = "next league";
    Group& model = panel->getModel();
    constexpr float ROOM = COLUMN_WIDTH - 36;
    const TextStyle title = game.texts.brown(22, Face::Title).fitted(ROOM);
    const TextStyle soft = game.texts.brown(18).colored(SOFT_BROWN).wrapped(ROOM).evened();
    const int next = state_.league + 1;
    model.add<Panel>(game.pictures.get("note"), Vec2{COLUMN_WIDTH, 272});
    model.addAt<Text>({0, -112}, game.texts.getText("t_next_league"), title);
    model.addAt<LeagueBadge>({-52, -58}, game, next)->setScale(0.6F);
    model.addAt<Image>({52, -54}, game.pictures.get(leagueChestOf(next)), 0.6F);
    model.addAt<Text>({0, -4}, leagueCaption(game.texts, next), game.texts.brown(19).fitted(ROOM));
    model.addAt<Text>({0, 24}, game.texts.getText("t_transfer_i"), soft.fitted(ROOM, 24));
    // `pointAtSubject` looks this panel up by its name to aim the hand at its height.
    model.addAt<Panel>({0, 56}, game.pictures.get("price-tag"), Vec2{130, 0})->name = "time";
    model.addAt<Text>({0, 56}, getTime(game.texts, *time, {.noTenth = true, .isShort = true}),
                      game.texts.light(23).fitted(100));
    model.addAt<Text>({0, 100}, game.texts.getText("t_instent_t") + std::to_string(state_.autoGo),
                      soft.fitted(ROOM, 44));
    nextLeague_ = panel;
}

void TournamentMenu::openLeagues() {
    add<AllLeaguesTimeMenu>(game, levelData_, state_.leagueTimes, state_.league);
}

// ---- the next try

void TournamentMenu::showStart(Try next) {
    // Clears the hand, the button and the countdown before adding new ones, so the method can be
    // called again whenever the kind of try changes: by the countdown, by the lesson or at the
    // end.
    hand_.reset();
    if (start_) start_->removeSelf();
    if (freeTryCountdown_) freeTryCountdown_->removeSelf();
    start_.reset();
    freeTryCountdown_.reset();
    // Set on every call, so the column also moves back down when the countdown is gone.
    league_->y = next == Try::Paid ? -ROOM_FOR_COUNTDOWN : 0;
    if (next == Try::None) return;
    if (next == Try::Free) {
        const std::string text = game.texts.getText("b_start");
        start_ = body->addAt<Btn>(START, game, "startRed", text, [this] { startFree(); }, 260);
        start_->name = "start";
    } else {
        start_ = body->addAt<BtnNew>(START, game, gemPrice(state_.nextTryCost(), 260),
                                     [this] { startPaid(); });
        start_->name = "start for gems";
        // The group exists just as long as the try costs gems. `startPaid` and `endByCountdown`
        // rely on this, so it must be reset along with the button.
        freeTryCountdown_ = body->add<Group>();
        addCountdown(*freeTryCountdown_, {COLUMN, at(0, 300).y}, "tourn_to_free_game",
                     state_.timeLeft, whileOpen.whileActive([this] { showStart(Try::Free); }));
    }
    // A new button takes over the lock. Without this, a countdown that ends while a start is being
    // requested would bring a button that can be pressed again.
    start_->lock(isStartLocked_);
}

void TournamentMenu::showEnded() {
    // Empties the place of the button, which the text below may take.
    showStart(Try::None);
    // If the panel of the next league isn't shown, the text takes its place.
    const Vec2 place = nextLeague_ ? START : Vec2{COLUMN, at(0, 460).y};
    const auto text = body->addAt<Text>(
        place, game.texts.getText("tournament_ended_text"),
        game.texts.light(23).wrapped(COLUMN_WIDTH).evened().fitted(COLUMN_WIDTH, 130));
    whileOpen.tweenFrom(text, ms(500), {.alpha = 0});
}

void TournamentMenu::endByCountdown() {
    // Set first, so that a button created from now on is locked as well.
    isStartLocked_ = true;
    // A paid button goes together with its countdown, which would otherwise offer a free try after
    // the end. A free button stays in view, but locked.
    if (freeTryCountdown_) return showStart(Try::None);
    if (start_) start_->lock();
}

void TournamentMenu::startFree() {
    game.analytics.send(DataSender::TOURNAMENT_START);
    // After the lesson, the player gets one try as a gift. The tap that ends the lesson also
    // presses this button, just before the lesson is stored as seen.
    const bool isTold = isSentToStart_ || game.data.hasSeen(SECOND_HINT);
    // The first try after the lesson is a gift. `eventStart` then stores `GIFT_TRY`, so the next
    // one counts as free.
    const bool isGift = isTold && !game.data.hasSeen(GIFT_TRY);
    sendStart(isGift ? Try::Gift : Try::Free);
}

void TournamentMenu::startPaid() {
    // The price is a function, so it can be worked out when it is needed and not when the button
    // was pressed. The countdown may have run out in between.
    const auto quote = [this]() -> std::optional<Price> {
        if (!freeTryCountdown_) return std::nullopt;  // free by now, or too late
        return Price{.gems = state_.nextTryCost()};
    };
    afford(game, whileOpen, Quote(quote),
           [this](const Price& price) { sendStart(Try::Paid, price.gems); });
}

void TournamentMenu::setStarting(bool isStarting) {
    // The flag must be set before `selectTab`, which builds the tabs anew and locks them by it.
    // Passing `shown_` keeps the same tab selected.
    isStarting_ = isStarting;
    allowClosing(!isStarting);
    selectTab(shown_);
}

void TournamentMenu::sendStart(Try kind, int cost) {
    // A paid start arrives through `afford`, possibly after the countdown of the tournament has
    // locked the start, so the button's own lock isn't enough.
    if (isStartLocked_) return;
    isStartLocked_ = true;
    start_->lock();
    setStarting(true);
    // The server treats a gift as a paid try, so that it doesn't use up a free one.
    const bool usesFreeTry = kind == Try::Free;
    const Record fields = Record::parse(usesFreeTry ? R"({"DATA": {"isPay": false}})"
                                                    : R"({"DATA": {"isPay": true}})");
    game.backEnd.publishEvent(whileOpen, "TOURNAMENT_START", fields,
                              [this, kind, cost](const BackEndReply& reply) {
                                  // Comes before the reply is judged, so the window can be closed
                                  // again whatever the server has said.
                                  setStarting(false);
                                  eventStart(reply, kind, cost);
                              });
}

void TournamentMenu::eventStart(const BackEndReply& reply, Try kind, int cost) {
    if (reply.isError()) return showError(reply);
    const auto tournament = reply.field<int>("TOURNAMENT");
    // `tournament` is tested for being present, not for its value. Both fields are required, and a
    // missing permission counts as a refusal.
    const bool isAllowed = reply.field<bool>("IS_CAN_START").value_or(false) && tournament;
    if (!isAllowed) return;
    // A function, because it runs directly if the try costs nothing and is handed to `payNow`
    // otherwise.
    const auto prepareBattle = [this, kind, tournament] {
        game.data.markSeen(FIRST_HINT);
        if (kind == Try::Gift) game.data.markSeen(GIFT_TRY);
        prepareTournament(game, levelData_, *tournament);
    };
    if (cost == 0) {
        prepareBattle();
    } else {
        // The gems are asked for after the server has allowed the try, so a refusal or an error
        // costs the player none.
        const Price price{.gems = cost, .itemType = DataSender::type_wait, .itemId = "tournament"};
        const bool isPaid = payNow(game, price, prepareBattle);
        if (!isPaid) return;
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
        const Button::Look look{.text = game.texts.getText(key), .width = 250};
        const auto tab = tabs_->addAt<Button>(at(x, 131), game, look, [this, list] {
            // A tap on the selected tab would just load the same list again.
            if (shown_ == list) return;
            game.sounds.playSound("ui_tap");
            requestRanking(list);
        });
        tab->name = key;
        tab->setActiv(shown_ == list);
        return tab;
    };
    const auto group = addTab(List::Group, 256, "b_my_group");
    const auto top = addTab(List::Top, 516, "b_top_50");
    // `league_` is null until the state has arrived. Before that, a missing place says nothing
    // about the player, so the tab isn't locked.
    const bool hasNoGroup = league_ && !state_.place;
    if (isStarting_ || hasNoGroup) group->lock();
    if (isStarting_) top->lock();
}

void TournamentMenu::requestRanking(List list) {
    selectTab(list);
    // Cancels the previous request, because a late answer to it would show the wrong list.
    rankingRequest_.clear();
    const char* key = list == List::Top ? "TOURNAMENT_GET_TOP" : "TOURNAMENT_GET_MY_TOP";
    // Testers see the tab change, but no list is requested for them.
    if (game.flags.isTestStart()) return;
    game.backEnd.publishEvent(rankingRequest_, key, {}, [this, list](const BackEndReply& reply) {
        showRanking(list, reply);
    });
}

void TournamentMenu::showRanking(List list, const BackEndReply& reply) {
    const std::optional<Ranking> ranking = readRanking(reply);
    if (reply.isError() || !ranking) {
        // With no tab selected, a tap on either one passes the test in `addTab` and requests its
        // list again.
        selectTab(List::None);
        return showError(reply);
    }
    const bool isGroup = list == List::Group;
    if (isGroup && !ranking->you) return;
    // A player with a score of 0 gets no list of his group, but the lesson below can still begin.
    // For the best players `you` isn't read, so it may be null there.
    const bool hasRows = !isGroup || ranking->you->score > 0;
    if (hasRows) {
        // The old list goes when its successor is ready, so the space isn't empty while a request
        // runs.
        if (list_) list_->removeSelf();
        Leaderboard::Look look{.height = LIST_HEIGHT};
        if (isGroup) {
            look.league = state_.league;
            look.onChest = [this] { add<ShowAwardsMenu>(game, levelData_, state_.league); };
        }
        list_ = listLayer_->add<Leaderboard>(game, *ranking, look);
    }
    if (isGroup && !game.data.hasSeen(SECOND_HINT)) teach();
}

// ---- help

void TournamentMenu::pointAtStart() {
    // `FIRST_HINT` is stored when a try begins, so the hand comes back at each visit until then.
    if (!game.data.hasSeen(FIRST_HINT))
        hand_ = teacher_.getFinger(liveRectOf(start_), {.isFromLeft = true});
}

// Starts a lesson of three pages told by a helper, while a hand shows what he speaks of. It begins
// at the badge and the player's row; `pointAtSubject` moves it on with each page.
void TournamentMenu::teach() {
    // In these cases there is no try to lead the player to, and the lesson stays unread for a
    // later visit.
    if (state_.time == 0 || state_.isEnded || state_.isOldVersion) return;
    showStart(Try::Free);  // the lesson ends with a try as a gift
    const Ref<Node> badge = league_->find("league " + std::to_string(state_.league));
    hand_ = teacher_.getFinger(rightEndOf(badge, badge));
    // Until the lesson ends, the helper must not cover the parts of the window in this list,
    // because he talks about all of them.
    std::vector<LiveRect> explained{liveRectOf(start_)};
    if (nextLeague_) explained.push_back(liveRectOf(nextLeague_));
    // There is no list if the player's score is 0, and no row if the list doesn't contain him.
    const Ref<Node> myRow = list_ ? list_->myLine() : nullptr;
    if (myRow) {
        explained.push_back(liveRectOf(myRow));
        rowHand_ = teacher_.getFinger(rightEndOf(myRow, myRow));
    }
    // The handler in `then` holds this token until the story is over. As a mere local it would be
    // gone when `teach` returns, with the story still running.
    const Token clear = teacher_.keepClear(std::move(explained));
    Story story;
    for (int page = 1; page <= LESSON_PAGES; ++page)
        story.push_back({"tournament_help_k_" + std::to_string(page)});
    const auto self = std::static_pointer_cast<Group>(shared_from_this());
    // Gives an empty rectangle until the last page, then the bounds of the start button, so that a
    // tap there can both end the story and press the button.
    const auto wantedTap = [this] {
        return isSentToStart_ && start_ ? start_->contentBounds() : Rect{};
    };
    whileOpen
        .start(showStory(game, self, story,
                         {.stepCallBack = [this](int pagesRead) { pointAtSubject(pagesRead); },
                          .wanted = wantedTap}))
        .then([this, clear] { game.data.markSeen(SECOND_HINT); });
}

// With three pages, 1 page read moves the hand to the time of the next league, and 2 pages read
// move it to the start button and set `isSentToStart_`. If there is no next league, the second
// page has no hand.
void TournamentMenu::pointAtSubject(int pagesRead) {
    rowHand_.reset();
    hand_.reset();
    if (pagesRead == 1 && nextLeague_) {
        hand_ = teacher_.getFinger(rightEndOf(nextLeague_, nextLeague_->find("time")));
    }
    isSentToStart_ = pagesRead == LESSON_PAGES - 1;
    if (isSentToStart_ && start_)
        hand_ = teacher_.getFinger(liveRectOf(start_), {.isFromLeft = true});
}

// ---- the player's name, and errors

void TournamentMenu::askForName() {
    game.backEnd.getAccountDetails(whileOpen, [this](const BackEndReply& reply) {
        // The name stays empty after an error, so the question comes again when the window is next
        // opened.
        if (reply.isError()) return;
        const std::string known = reply.field<std::string>("displayName").value_or("");
        if (known.empty()) {
            // Giving a placeholder keeps `NameMenu` from asking the back end for the name a second
            // time; it has just answered that there is none.
            add<NameMenu>(game, game.texts.getText("your_name"));
        } else {
            // Once the name is kept here, the constructor no longer calls this method.
            game.data.displayName = known;
        }
    });
}

void TournamentMenu::showError(const BackEndReply& reply) { tellOfServer(game, *this, reply); }

}  // namespace ravel
