/*
 * Lets the player choose between the plain battle of a level and its harder modes, and starts the
 * chosen one. The constructor reads the player's progress first, because the boxes of stars and
 * modes, their prizes and their taps depend on it. Each box gets a number in the order of
 * creation, 0 for the stars and then one for each mode, and `select` uses the same number for the
 * glow, the texts and the forbidden things. `start` pays and hands the selected number to the
 * preparation of the battle.
 */
#include "screens/map/StartLevelMenu.h"

#include "model/levels/LevelDefinitions.h"
#include "model/map/LevelBattle.h"
#include "model/map/LevelsManager.h"
#include "screens/cards/CardInfoMenu.h"
#include "screens/settings/TesterTools.h"
#include "services/Localization.h"
#include "services/analytics/DataSender.h"
#include "services/sound/SoundManager.h"
#include "ui/Btn.h"
#include "ui/CardModel.h"

namespace ravel {
namespace {

// The touch areas of `addChoice` begin 32 units above ROW_TOP, and the icons of stars and modes
// are centred on that line.
constexpr float ROW_TOP = 14;
constexpr float ROW_BOTTOM = 232;
constexpr float PRIZES_Y = 136;
constexpr float STARS_X = -150;
constexpr float STAR_STEP = 158;
constexpr float MODE_X = 188;
constexpr float MODE_STEP = 146;
/// The only mode whose battle forbids something. The window shows what is forbidden.
constexpr int MODE_WITH_RULES = 2;

/// Tells the analytics that a player who hasn't won level 2 or 3 yet has opened or started it.
void reportFirstLevels(Game& game, const std::string& level, const char* stepOfLevel2,
                       const char* stepOfLevel3) {
    // Progress counts stars, so one star is enough to end these reports for a level.
    const bool isWon = game.levels.getProgress(level) > 0;
    if (isWon) return;
    if (level == "level2") game.analytics.progressEvent(stepOfLevel2);
    if (level == "level3") game.analytics.progressEvent(stepOfLevel3);
}

}  // namespace

StartLevelMenu::StartLevelMenu(Game& game, const NodeData& level)
    : StartBattleMenu(game, level), tips_(game, whileOpen, add<Group>()) {
    // A level without a record keeps 0 for both values: no star is won, and every mode is closed.
    if (const NodeRecord* record = game.levels.getLevelData(level.name)) {
        progress_ = record->progress;
        mod_ = record->mod;
    }
    addPicture(*body, level.level);
    description_ = body->addAt<Text>({RIGHT_COLUMN, -160}, "",
                                     game.texts.brown(26).wrapped(370).evened().fitted(370, 100));
    // The stars must be added before the modes, because `addChoice` numbers the boxes by the glows
    // that exist already. In the other order, 0 would stand for a mode.
    addStars();
    for (int mod = 1; mod <= std::ssize(mods()); ++mod) addMode(mod);

    addStart(*body, {0, FOOT}, [this] { start(); });
    if (game.flags.isTest) {
        body->addAt<Btn>({300, FOOT}, game, "buy", "Win It", [this] { askToWinAll(); });
    }

    // Preselects the next mode that is still to be won. With three stars, two modes and `mod_` 1,
    // mode 2 is chosen; once `mod_` is 2, or while a star is missing, the choice is the plain
    // battle.
    const bool hasNextMode = hasAllStars() && std::ssize(mods()) > mod_;
    // Comes after all boxes, the description and the title exist, since it changes them all.
    select(hasNextMode ? mod_ + 1 : 0);
    game.analytics.send(DataSender::LEVEL_MENU_OPEN);
    reportFirstLevels(game, level.name, "32_start_level_2_open", "46_start_level_3_open");
}

const std::vector<node::Level::Mode>& StartLevelMenu::mods() const {
    return levelData.as<node::Level>().mods;
}

// ---- prizes

void StartLevelMenu::addChoice(Rect box) {
    // The number is taken before the new glow is stored, so it is also the glow's index in
    // `glows_`.
    const int choice = static_cast<int>(glows_.size());
    const auto glow =
        body->addAt<Panel>(box.centre(), game.pictures.get("mark"), box.size() + Vec2{24, 24});
    glows_.push_back(glow);
    body->addAt<Panel>(box.centre(), game.pictures.get("note"), box.size());
    // The touch area is higher than the box, because the icons of stars and modes stick out above
    // the box.
    const auto area = body->add<TouchArea>(Rect{box.left, box.top - 32, box.right, box.bottom});
    area->name = "choice " + std::to_string(choice);
    const bool isPlainBattle = choice == 0;
    // For choice 0 this is true as soon as all three stars are won. Before that no mode is open,
    // so the plain battle stays selected and its box needs neither a tap nor a hint.
    if (isModeOpen(choice)) {
        area->onTap([this, choice] {
            game.sounds.playSound("ui_tap");
            select(choice);
        });
    } else if (!isPlainBattle) {
        // With three stars and `mod_` 0, mode 1 is open but mode 2 is not, so the hint asks for
        // the first mode. With fewer stars, the hint is about the stars.
        const char* reason = hasAllStars() ? "helpClearFirstMode" : "helpYouNeed3Star";
        tips_.explain(*area, game.texts.getText(reason));
    }
}

void StartLevelMenu::addStars() {
    // The box is three star steps wide, from -387 to 87, and the stars stand at -308, -150 and 8.
    // The box of mode 1 begins at 124.
    addChoice({STARS_X - 1.5F * STAR_STEP, ROW_TOP, STARS_X + 1.5F * STAR_STEP, ROW_BOTTOM});
    for (int star = 0; star < 3; ++star) {
        const float x = STARS_X + STAR_STEP * static_cast<float>(star - 1);
        const bool isWon = star < progress_;
        const auto image = body->addAt<Image>({x, ROW_TOP}, game.pictures.get("star"));
        image->saturation = isWon ? 1 : 0;
        // The level data must hold prizes for three stars, as the index runs from 0 to 2 without a
        // check.
        addPrizes({x, PRIZES_Y}, levelData.win[star], isWon);
    }
}

void StartLevelMenu::addMode(int mod) {
    const float x = MODE_X + MODE_STEP * static_cast<float>(mod - 1);
    addChoice({x - 64, ROW_TOP, x + 64, ROW_BOTTOM});
    const std::string icon = "mapMenu/startLevel/Mode" + std::to_string(mod);
    const auto image = body->addAt<Image>({x, ROW_TOP}, game.pictures.get(icon), 0.9F);
    image->saturation = isModeOpen(mod) ? 1 : 0;
    // Modes are won in order, so `mod_` is the highest one won, and all up to it count as won.
    const bool isWon = mod <= mod_;
    addPrizes({x, PRIZES_Y}, mods()[mod - 1].win, isWon);
}

void StartLevelMenu::addPrizes(Vec2 position, const Prizes& prizes, bool isWon) {
    constexpr Vec2 STEP{0, -20};
    const auto samples = samplePrizes(game, prizes);
    // If no prize is secret, this is the number of samples, and no card counts as lying behind a
    // secret one.
    const auto firstSecret =
        std::ranges::find(samples, true, &PrizeSample::isSecret) - samples.begin();
    // The first prize lies in front, so it is added last.
    for (auto i = std::ssize(samples) - 1; i >= 0; --i) {
        // Each further prize lies 20 units higher than the one before it, so its upper edge shows
        // above the cards in front.
        const Vec2 cardPosition = position + STEP * static_cast<float>(i);
        const auto& [record, isSecret] = samples[i];
        body->addAt<Image>(cardPosition, game.pictures.get("seat-card"));
        // A won prize leaves its empty seat, without a card to tap.
        if (isWon) continue;
        const CardSide side = isSecret ? CardSide::Secret : CardSide::Face;
        const auto card = body->addAt<CardModel>(cardPosition, game, record, side);
        if (isSecret) continue;
        Ref<Node> target = card;
        const bool isBehindSecret = i > firstSecret;
        // A secret card ignores taps, so a tap on it would reach this card behind it. Therefore
        // only the visible upper edge of this card can be tapped.
        if (isBehindSecret) {
            Rect edge = card->bounds();
            // STEP.y is -20 and y grows downwards, so this puts the bottom 20 units below the top:
            // the strip that the next card leaves uncovered.
            edge.bottom = edge.top - STEP.y;
            target = body->add<TouchArea>(edge);
        }
        target->onTap([this, record] { add<CardInfoMenu>(game, record); });
    }
}

// ---- choosing

void StartLevelMenu::select(int choice) {
    selected_ = choice;
    for (int i = 0; i < std::ssize(glows_); ++i) glows_[i]->isVisible = i == choice;
    // The icons of the previous choice must go before `addRules` puts new ones in the same place.
    if (rules_) rules_->removeSelf();
    const std::string place = game.texts.getName(levelData.name, "Levels");
    const bool isPlainBattle = choice == 0;
    if (isPlainBattle) {
        setTitle(place);
        description_->setText(game.texts.getDescription(levelData.name, "Levels"));
    } else {
        const std::string mod = std::to_string(choice);
        setTitle(game.texts.getText("level_mod" + mod, {place}));
        description_->setText(game.texts.getText("description_mod" + mod));
    }
    if (choice == MODE_WITH_RULES) addRules(mods()[choice - 1].name);
}

/// Shows an icon for each kind of thing that the mode forbids.
void StartLevelMenu::addRules(const std::string& battle) {
    const LevelRules& rules = game.levelDefinitions.getLevelData(battle).rules;
    std::vector<std::string> keys;
    if (rules.notUseHeros) keys.emplace_back("NoHeros");
    if (rules.notUseMagics) keys.emplace_back("NoMagic");
    // Three different rules lead to the same icon, which is added once however many of them apply.
    const bool forbidsTowers =
        !rules.notUsedCards.empty() || rules.usedCards || !rules.notUsedTowersTypes.empty();
    if (forbidsTowers) keys.emplace_back("NoTowers");

    constexpr float STEP = 100;
    rules_ = body->addAt<Group>({RIGHT_COLUMN, -66});
    // Centres the row on the group: one icon stands at 0, two at -50 and 50, three at -100, 0 and
    // 100.
    float x = STEP / 2 * (1 - static_cast<float>(keys.size()));
    for (const std::string& key : keys) {
        const auto icon =
            rules_->addAt<Image>({x, 0}, game.pictures.get("mapMenu/startLevel/" + key));
        icon->name = key;
        x += STEP;
        tips_.explain(*icon, game.texts.getText(key), 50);
    }
}

// ---- starting

void StartLevelMenu::start() {
    // Runs after the energy has been taken, so an attempt that can't be paid isn't reported as a
    // start. The selection is read at that moment, too.
    const auto prepare = [this] {
        reportFirstLevels(game, levelData.name, "33_start_level_2_start", "47_start_level_3_start");
        prepareLevel(game, levelData.name, selected_);
    };
    const ScreenId next = game.levels.isConditionMet("deckScreen") ? MENU_CARDS : MENU_GAME;
    startForEnergy(prepare, next);
}

/// For testers: wins all stars and modes at once, with all their prizes.
void StartLevelMenu::askToWinAll() {
    add<YesNoMenu>(game, askDeveloper(game), [this](bool isYes) {
        if (!isYes) return;
        // Number 0 is the plain battle, so a level with two modes is won three times, as 0, 1 and
        // 2. The plain battle comes first, as its stars are what opens the modes.
        for (int mod = 0; mod <= std::ssize(mods()); ++mod)
            winLevel(game, planLevel(game, levelData.name, mod), 3);
        game.observer.dispatchEvent(SHOW_MENU, MENU_COMIX_MAP);
    });
}

void StartLevelMenu::onClose() { game.analytics.send(DataSender::LEVEL_MENU_CLOSE); }

}  // namespace ravel
