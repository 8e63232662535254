// One game: its services, its models and its stage. The application creates one, and so does every
// test; nothing is global, so two games can exist at the same time. It needs no window, GPU or
// sound card.
#pragma once

#include "animation/EffectsEngine.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "engine/ScreenGeometry.h"
#include "engine/Shared.h"
#include "engine/Stage.h"
#include "services/events/Observer.h"
#include "services/state/Calendar.h"
#include "services/state/Settings.h"

namespace ravel {

class AdNetwork;
class Analytics;
class Audio;
class BackEndClient;
class CardDefinitions;
class CardManager;
class CardTypes;
class ChestRoad;
class CloudManager;
class CloudSales;
class DataSender;
class Debuger;
class Device;
class DuelDeck;
class EffectDefinitions;
class EnergySupply;
class EventSales;
class Fonts;
class GameData;
class GamesService;
class HeroDataManager;
class HeroDefinitions;
class HeroOffersManager;
class ItemsManager;
class LevelDefinitions;
class LevelsManager;
class LoadSave;
class Localization;
class Medals;
class Network;
class Notifications;
class Notifier;
class PassManager;
class Phone;
class PriceTable;
class Products;
class Roster;
class SetsManager;
class SoundManager;
class SplitSetter;
class Store;
class TasksManager;
class Timers;
class Weather;
struct BattlePlan;
struct Costs;
struct Orders;

/// The services outside the game. For each service that is null, the game uses an object of the
/// service's base class.
struct Providers {
    Phone* phone = nullptr;
    AdNetwork* ads = nullptr;
    Store* store = nullptr;
    Notifier* notifier = nullptr;
    GamesService* gamesService = nullptr;
    Analytics* analytics = nullptr;
    BackEndClient* backEnd = nullptr;
};

/// What the machine provides for a game. The pointers must outlive the game.
struct Platform {
    Folders folders;
    ScreenGeometry screen{};
    std::uint64_t seed = 1;
    Audio* audio = nullptr;        ///< null: no sound
    Textures* textures = nullptr;  ///< null: no pixels are ever loaded
    Device* device = nullptr;      ///< null: no window
    Network* network = nullptr;    ///< null: offline
    Providers providers{};
    Log::Sink logSink{};
    Calendar calendar{};
    BuildFlags flags{};
    bool waitsForDisk = false;  ///< `save` returns only when the file is written
};

class Game {
    // Services and models are only declared here, so that a change to one of them doesn't recompile
    // every file that includes this header.
    struct Parts;
    std::unique_ptr<Parts> parts_;

public:
    /// Creates the game without loading its save: `saves.init()` does that. Throws DataError if the
    /// game's data contains a mistake.
    explicit Game(Platform platform);
    ~Game();

    /// Runs one display frame, which updates timers, tweens and animations, and also a running
    /// battle.
    void frame();

    // The program that runs the game calls these when something happens to the machine. All other
    // code listens to the signals of `device`.
    void resize(const ScreenGeometry& geometry);
    /// Cancels touches, pauses the sound and waits until the game is saved. `frame` may still be
    /// called while the game is suspended.
    void suspend();
    void resume();
    void exit();

    Device& device;
    Network& network;
    const Folders& folders;
    ScreenGeometry& screen;
    const BuildFlags& flags;
    const Settings& settings;
    Calendar& calendar;
    Log& log;
    Debuger& debuger;
    /// Random numbers for everything but battles and sounds, which have their own.
    Random& random;
    /// A scope that lasts as long as the game. Its ticks are display frames.
    Scope& scope;
    /// Everything in this scope ends when the screen changes.
    Scope& screenScope;
    Stage& stage;
    Pictures& pictures;
    Fonts& fonts;
    AnimationsManager& animations;
    EffectsEngine& effects;
    Weather& weather;

    Observer& observer;
    LoadSave& saves;
    GameData& data;
    Timers& timers;
    Localization& texts;
    SoundManager& sounds;

    Phone& phone;
    AdNetwork& ads;
    Store& store;
    Notifications& notifications;
    GamesService& gamesService;
    CloudManager& cloud;
    BackEndClient& backEnd;
    DataSender& analytics;

    const Roster& roster;
    SplitSetter& splitTests;
    const EffectDefinitions& effectDefinitions;
    const CardDefinitions& cardDefinitions;
    const CardTypes& cardTypes;
    const HeroDefinitions& heroDefinitions;
    const ItemsManager& itemParts;
    HeroDataManager& heroes;
    CardManager& cards;
    SetsManager& heroSets;
    const Costs& costs;
    PassManager& passes;
    const Products& products;
    const PriceTable& prices;
    Orders& orders;
    LevelDefinitions& levelDefinitions;
    LevelsManager& levels;
    EnergySupply& energy;
    HeroOffersManager& timedOffers;
    CloudSales& cloudSales;
    EventSales& eventSales;
    TasksManager& tasks;
    Medals& medals;
    ChestRoad& chestRoad;
    DuelDeck& duelDeck;

    /// The battle that the screen MENU_GAME plays. Set it before you request that screen. A restart
    /// uses the same plan again. The player's own cards and heroes are added when the battle
    /// begins.
    std::shared_ptr<const BattlePlan> nextBattle;

    /// Returns the game's only object of type T, and creates it at the first call. This is for
    /// types that this class needn't know, such as registries that upper folders fill in
    /// `registerAll`, and types of a single source file.
    template <class T>
    T& shared() {
        return shared_.get<T>();
    }

private:
    Shared shared_;
};

}  // namespace ravel
