// One game: its services, its models and its stage. The application makes one, and so does every
// test; nothing is global, so two can live side by side. It needs no window, GPU or sound card.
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
struct BattlePlan;
struct Costs;

/// The services outside the game. For one that is missing, its base class stands in.
struct Providers {
    Phone* phone = nullptr;
    AdNetwork* ads = nullptr;
    Store* store = nullptr;
    Notifier* notifier = nullptr;
    GamesService* gamesService = nullptr;
    Analytics* analytics = nullptr;
    BackEndClient* backEnd = nullptr;
};

/// What a game is given by the machine that it runs on. The pointers must outlive it.
struct Platform {
    Folders folders;
    ScreenGeometry screen{};
    std::uint64_t seed = 1;
    Audio* audio = nullptr;        ///< none: silence
    Textures* textures = nullptr;  ///< none: no pixels are ever loaded
    Device* device = nullptr;      ///< none: no window
    Network* network = nullptr;    ///< none: offline
    Providers providers{};
    Log::Sink logSink{};
    Calendar calendar{};
    BuildFlags flags{};
    bool waitsForDisk = false;  ///< a save is in its file when `save` returns
};

class Game {
    // Services and models are only named here, so that changing one doesn't rebuild everything.
    struct Parts;
    std::unique_ptr<Parts> parts_;

public:
    /// Throws DataError if the game's data is broken. The save is loaded by `saves.init()`.
    explicit Game(Platform platform);
    ~Game();

    /// One display frame: timers, tweens and animations, and through them a running battle.
    void frame();

    // What happens to the machine, told by the program that runs the game. All else hears it from
    // `device`.
    void resize(const ScreenGeometry& geometry);
    /// Touches are cancelled, sound waits, saves reach the disk. Frames go on, if the machine
    /// allows.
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
    /// For all but the battle, which has its own.
    Random& random;
    /// Lasts as long as the game. Its ticks are frames.
    Scope& scope;
    /// Cleared whenever the screen changes.
    Scope& screenScope;
    Stage& stage;
    Pictures& pictures;
    Fonts& fonts;
    AnimationsManager& animations;
    EffectsEngine& effects;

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

    /// What MENU_GAME plays, with all that the player owns by then: set before that screen is asked
    /// for, and left alone for a restart.
    std::shared_ptr<const BattlePlan> nextBattle;

    /// The game's one object of a type that this folder can't know, made when first asked for: the
    /// registries that upper folders fill in their `registerAll`.
    template <class T>
    T& shared() {
        return shared_.get<T>();
    }

private:
    Shared shared_;
};

}  // namespace ravel
