/*
 * Builds the services and models of one game inside a single heap object, `Parts`, and hands them
 * out as references. The constructor then makes the links that couldn't be made while the parts
 * were being created. From then on `frame` drives the game, while `resize`, `suspend`, `resume`
 * and `exit` update its state and pass the news on through the signals of `device`. The destructor
 * first stops whatever may still use the parts.
 */
#include "model/Game.h"

#include <utility>

#include "animation/Emitters.h"
#include "engine/Device.h"
#include "engine/Network.h"
#include "model/Costs.h"
#include "model/SplitSetter.h"
#include "model/cards/CardDefinitions.h"
#include "model/cards/CardManager.h"
#include "model/cards/CardTypes.h"
#include "model/cards/DailyChest.h"
#include "model/effects/EffectDefinitions.h"
#include "model/heroes/HeroDataManager.h"
#include "model/heroes/ItemsManager.h"
#include "model/heroes/SetsManager.h"
#include "model/levels/LevelDefinitions.h"
#include "model/map/EnergySupply.h"
#include "model/map/LevelsManager.h"
#include "model/map/MapDefinitions.h"
#include "model/minigames/ChestRoad.h"
#include "model/minigames/DuelDeck.h"
#include "model/minigames/Medals.h"
#include "model/quests/TasksManager.h"
#include "model/shop/CloudSales.h"
#include "model/shop/EventSales.h"
#include "model/shop/HeroOffersManager.h"
#include "model/shop/Orders.h"
#include "model/shop/PassManager.h"
#include "model/shop/Products.h"
#include "model/units/Roster.h"
#include "services/Debuger.h"
#include "services/Localization.h"
#include "services/analytics/Analytics.h"
#include "services/analytics/DataSender.h"
#include "services/analytics/PriceTable.h"
#include "services/events/CardEvents.h"
#include "services/events/QuestEvents.h"
#include "services/online/BackEndClient.h"
#include "services/online/CloudManager.h"
#include "services/outside/AdNetwork.h"
#include "services/outside/GamesService.h"
#include "services/outside/Notifications.h"
#include "services/outside/Phone.h"
#include "services/outside/Store.h"
#include "services/saves/LoadSave.h"
#include "services/sound/SoundManager.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

Log logInto(const Log::Sink& sink) {
    Log log;
    if (sink) log.addSink(sink);
    return log;
}

/// Contains the service that the platform provides. If the platform provides none, it contains an
/// object of the base class, which does nothing.
template <class Service>
class Provided {
public:
    // The given service isn't owned: it must outlive this object, and isn't deleted here.
    explicit Provided(Service* given) : given_(given) {}
    Service& operator*() { return given_ ? *given_ : own_; }

private:
    Service* given_;
    // Is created even if the platform provides a service, so `Service` needs a default
    // constructor.
    Service own_;
};

/// Stops and resumes the sound for ads, and sends events about ads. ADS_STARTED is also sent if an
/// ad was requested but none was available.
void reactToAds(Game& game) {
    // The listener is bound to the game's scope because it uses the game by reference.
    game.ads.listen(game.scope, [&game](AdNews news) {
        switch (news) {
            case AdNews::Started:
                // The sound stops before the event goes out, so listeners to ADS_STARTED already
                // find it stopped.
                game.sounds.stopSounds();
                return game.observer.dispatchEvent(ADS_STARTED);
            // No ad interrupts the game in this case, so the sound is left alone.
            case AdNews::Missing: return game.observer.dispatchEvent(ADS_STARTED);
            case AdNews::Ended: return game.sounds.resumeSounds();
            case AdNews::Loaded: return game.observer.dispatchEvent(ADS_LOADED);
        }
    });
}

/// Saves the game and waits until the file is written, since the program may be stopped at any time
/// from now on.
void saveAndWait(LoadSave& saves) {
    // Before the save is loaded, the models hold only the defaults from the constructor, not the
    // player's progress, so they aren't saved.
    if (saves.isLoaded()) saves.save();
    // Needed even if nothing was saved just now, since an earlier save may still be on its way to
    // the file.
    saves.flush();
}

}  // namespace

// The members are created in the order in which they are declared, each after everything that its
// constructor needs. The sections of the save are written and read in the same order.
struct Game::Parts {
    explicit Parts(Platform given) : platform(std::move(given)) {}

    // Must stay first: the members below take their folders, seed, calendar, flags and services
    // from it, some of them by reference.
    Platform platform;
    // `noWindow` and `offline` take the place of a device or network that the platform doesn't
    // provide, so the references below are valid in any case and other code needn't check for
    // null.
    Device noWindow;
    Device& device = platform.device ? *platform.device : noWindow;
    Network offline;
    Network& network = platform.network ? *platform.network : offline;
    bool isSuspended = false;
    const Folders& folders = platform.folders;
    Settings settings = Settings::load(folders.data);
    Log log = logInto(platform.logSink);
    Debuger debuger{log, platform.calendar, platform.flags.isTest};
    Random random{platform.seed};
    Clock frames{log};
    Scope scope{frames, frames};
    Scope screenScope{scope};
    Pictures pictures{log, folders.assets};
    Fonts fonts{log, folders.assets};
    AnimationsManager animations{log, pictures, folders.assets};
    EffectsEngine effects{log, pictures, animations, random};
    Weather weather;
    Ref<Stage> stage = std::make_shared<Stage>(frames);

    Audio silence;
    Observer observer;
    LoadSave saves{log,
                   {.folder = folders.documents,
                    .passPhrase = settings.savePassPhrase,
                    .waitsForDisk = platform.waitsForDisk}};
    GameData data{scope, observer, saves, platform.calendar, platform.flags, settings};
    Localization texts{log, fonts, saves, folders.data, device.facts.language};
    // Without audio from the platform, the sound manager gets `silence` and works as usual.
    SoundManager sounds{scope, platform.audio ? *platform.audio : silence, data, folders.assets};
    PriceTable prices{folders.data};

    // These wrappers come before the notifications, analytics and tasks, which take the wrapped
    // services in their constructors.
    Provided<Phone> phone{platform.providers.phone};
    Provided<AdNetwork> ads{platform.providers.ads};
    Provided<Store> store{platform.providers.store};
    Provided<Notifier> notifier{platform.providers.notifier};
    Provided<GamesService> gamesService{platform.providers.gamesService};
    Provided<BackEndClient> backEnd{platform.providers.backEnd};
    Provided<Analytics> reports{platform.providers.analytics};
    Notifications notifications{*notifier, saves, data, texts, platform.calendar};
    CloudManager cloud{network, debuger, settings};
    // This is what the rest of the game knows as `analytics`. The platform's own service is
    // `reports`, which is handed to this sender and isn't exposed by `Game`.
    DataSender analytics{*reports, debuger, data, device.facts};

    Roster roster{folders.data};
    SplitSetter splitTests{log, roster, folders.data};
    EffectDefinitions effectDefinitions{folders.data};
    CardDefinitions cardDefinitions{folders.data};
    CardTypes cardTypes{folders.data, cardDefinitions};
    HeroDefinitions heroDefinitions{folders.data, roster};
    ItemsManager itemParts{folders.data, cardDefinitions};
    HeroDataManager heroes{saves, heroDefinitions};
    CardManager cards{scope, log, observer, saves, analytics, cardDefinitions, cardTypes, heroes};
    SetsManager heroSets{folders.data, saves, cardDefinitions, splitTests};
    DailyChest dailyChest{saves, data};
    // Comes after the cards and card types, against which the slot machine's reels are checked,
    // and before `energy`, which takes TIME_TO_ADD_ENERGY from it.
    Costs costs = Costs::load(folders.data, cardDefinitions, cardTypes);
    PassManager passes{folders.data, observer, saves, data};
    Products products{folders.data, cardTypes, passes};
    LevelDefinitions levelDefinitions{folders, platform.seed};
    MapDefinitions places{folders.data, cardTypes};
    LevelsManager levels{log, saves, data, places, cardDefinitions};
    EnergySupply energy{saves, data, observer, costs.TIME_TO_ADD_ENERGY};
    HeroOffersManager timedOffers{
        folders.data, saves, {log, random, data, notifications, cardTypes, heroes, cards, levels}};
    CloudSales cloudSales{saves, {log, data, analytics, cardTypes, heroes}};
    EventSales eventSales{folders.data, saves, {data, notifications, cardTypes, heroes}};
    TaskDefinitions quests{folders.data};
    TasksManager tasks{scope,     log,           observer, saves, data,
                       analytics, *gamesService, *backEnd, quests};
    Medals medals{folders.data, *gamesService};
    ChestRoad chestRoad{folders.data, cardTypes, saves, data};
    DuelDeck duelDeck{folders.data, random, cardDefinitions, saves};
    Orders orders{saves};
};

// In the class, `parts_` is declared before the references, so all parts exist when the references
// are bound. The parts live on the heap and are never replaced, so the references stay valid as
// long as the game. A new part needs a member in `Parts`, a reference in the class and an entry
// here, in the order of the class.
Game::Game(Platform platform)
    : parts_(std::make_unique<Parts>(std::move(platform))),
      device(parts_->device),
      network(parts_->network),
      folders(parts_->folders),
      screen(parts_->platform.screen),
      flags(parts_->platform.flags),
      settings(parts_->settings),
      calendar(parts_->platform.calendar),
      log(parts_->log),
      debuger(parts_->debuger),
      random(parts_->random),
      scope(parts_->scope),
      screenScope(parts_->screenScope),
      stage(*parts_->stage),
      pictures(parts_->pictures),
      fonts(parts_->fonts),
      animations(parts_->animations),
      effects(parts_->effects),
      weather(parts_->weather),
      observer(parts_->observer),
      saves(parts_->saves),
      data(parts_->data),
      timers(data.timers),
      texts(parts_->texts),
      sounds(parts_->sounds),
      phone(*parts_->phone),
      ads(*parts_->ads),
      store(*parts_->store),
      notifications(parts_->notifications),
      gamesService(*parts_->gamesService),
      cloud(parts_->cloud),
      backEnd(*parts_->backEnd),
      analytics(parts_->analytics),
      roster(parts_->roster),
      splitTests(parts_->splitTests),
      effectDefinitions(parts_->effectDefinitions),
      cardDefinitions(parts_->cardDefinitions),
      cardTypes(parts_->cardTypes),
      heroDefinitions(parts_->heroDefinitions),
      itemParts(parts_->itemParts),
      heroes(parts_->heroes),
      cards(parts_->cards),
      heroSets(parts_->heroSets),
      costs(parts_->costs),
      passes(parts_->passes),
      products(parts_->products),
      prices(parts_->prices),
      orders(parts_->orders),
      levelDefinitions(parts_->levelDefinitions),
      levels(parts_->levels),
      energy(parts_->energy),
      timedOffers(parts_->timedOffers),
      cloudSales(parts_->cloudSales),
      eventSales(parts_->eventSales),
      tasks(parts_->tasks),
      medals(parts_->medals),
      chestRoad(parts_->chestRoad),
      duelDeck(parts_->duelDeck) {
    pictures.setTextures(parts_->platform.textures);
    // The cards are created before the levels and so can't get them in their constructor. They ask
    // through this function instead.
    cards.cardsInForges = [this] { return levels.cardsInForges(); };
    observer.addEventListener(scope, ADD_GEM, [this](int) { sounds.playSound("ui_crystals"); });
    reactToAds(*this);
    gamesService.noted.connect(scope, [this](const std::string& line) { debuger.showText(line); });
    // The price table, too, is created only after `data`, so the link is made here.
    data.priceOf = [this](std::string_view product) { return prices.get_price(product); };
    // Starts before the defaults are set, when all models that it may hear from exist.
    analytics.watch(scope, log, observer, saves);
    // Comes last, when every model that takes `saves` in its constructor has been created.
    saves.setDefaults();
}

// Running tasks and visible objects may still use the game's parts, so these tasks and objects are
// removed first.
Game::~Game() {
    // The tasks end before the stage is cleared, so none of them can run on while its objects are
    // being removed. The objects in `shared_` go after this body but still before the parts, since
    // `shared_` is declared after `parts_`.
    scope.end();
    stage.removeChildren();
}

void Game::frame() {
    log.runSafely("frame", [this] {
        // The clock goes first, so that the steps after it already see what the tasks have changed
        // in this tick.
        parts_->frames.step();
        stage.look();
        pictures.update();
        fonts.update();
        saves.update();
        saves.watch();
    });
}

void Game::resize(const ScreenGeometry& geometry) {
    stage.cancelTouches();
    // `screen` refers to the platform data inside `parts_`, so this assignment copies the new
    // sizes to where all code reads them. It must come before the signal, whose listeners would
    // otherwise still find the old sizes.
    screen = geometry;
    log.runSafely("service", [this] { device.resized.emit(); });
}

void Game::suspend() {
    // A second call without `resume` in between does nothing, so listeners get one signal for each
    // time the game is suspended.
    if (parts_->isSuspended) return;
    parts_->isSuspended = true;
    stage.cancelTouches();
    sounds.setSuspended(true);
    log.runSafely("service", [this] { device.suspended.emit(); });
    // Saving comes after the signal, so changes that listeners make at once are saved too. It has
    // its own `runSafely` call, apart from the listeners.
    log.runSafely("service", [this] { saveAndWait(saves); });
}

void Game::resume() {
    // Ignores a call without a `suspend` before it, such as one when the program starts.
    if (!parts_->isSuspended) return;
    parts_->isSuspended = false;
    sounds.setSuspended(false);
    log.runSafely("service", [this] { device.resumed.emit(); });
}

// Doesn't look at `isSuspended`: if the game was suspended before, it is saved once more, with
// whatever has changed since, as `frame` may have gone on running.
void Game::exit() {
    stage.cancelTouches();
    log.runSafely("service", [this] { device.exiting.emit(); });
    log.runSafely("service", [this] { saveAndWait(saves); });
}

}  // namespace ravel
