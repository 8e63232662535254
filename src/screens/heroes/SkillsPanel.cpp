/*
 * Builds the panel from the hero's list of casts and keeps it in step with the game's data. Each
 * change made here ends in refresh(), which rereads points, levels and locks and then lets
 * describe() rebuild the text for `chosen_`. Choosing a skill and taking back points go through
 * select(), which emits `selected`; training goes through train(), which emits `trained`. Points
 * and levels are not stored here, so a change made elsewhere shows only at the next refresh().
 */
#include "screens/heroes/SkillsPanel.h"

#include "model/heroes/HeroDataManager.h"
#include "model/heroes/HeroTraining.h"
#include "services/Localization.h"
#include "services/analytics/DataSender.h"
#include "services/sound/SoundManager.h"
#include "ui/CardHelp.h"
#include "ui/ForCrystalsMenu.h"
#include "ui/SmallHelpManager.h"
#include "ui/StatRow.h"

namespace ravel {
namespace {

constexpr Vec2 SIZE{592, 576};
constexpr float STEP = 111;
constexpr float SKILLS_Y = -179;
constexpr float BUTTONS_Y = 216;
/// Middle of the chosen skill's description, between the skills and the buttons.
constexpr float DESCRIPTION_Y = 62;
constexpr Vec2 POINTS{206, -252};
constexpr Color WARNING_COLOR = Color::hex(0xb8331f);

void reset(Game& game, const std::string& hero) {
    resetSkills(game, hero);
    game.sounds.playSound("sndMonet");
}

/// Returns the price for taking back all skill points, or nothing if that has become impossible.
/// `resets` is how often it had been done when the player asked, so that nobody pays twice.
std::optional<Price> resetPrice(Game& game, const std::string& hero, int resets) {
    if (!canResetSkills(game, hero) || game.heroes.resetCount(hero) != resets) return std::nullopt;
    return Price{.gems = game.heroDefinitions.RESET_SKILLS_GEMS,
                 .itemType = DataSender::type_hero,
                 .itemId = "HERO_SKILL_RESET"};
}

}  // namespace

// The hero needs at least one skill, and `firstChosen`, if given, must be one of them. The first
// select() emits `selected` before an owner can connect to it, so the owner has to read chosen()
// for the initial skill.
SkillsPanel::SkillsPanel(Game& game, std::string hero, SmallHelpManager& tips,
                         const std::string& firstChosen)
    : Scoped(game.screenScope), game_(game), hero_(std::move(hero)), tips_(tips) {
    add<Panel>(game.pictures.get("note"), SIZE);
    addAt<Text>({-268, POINTS.y}, game.texts.getText("menu_help_features"),
                game.texts.brown(25, Face::Title).aligned(Align::Left).fitted(400));
    addAt<Image>(POINTS, game.pictures.get("experience"), 0.5F);
    points_ = addAt<Text>(POINTS + Vec2{22, 0}, "",
                          game.texts.brown(23, Face::Counter).aligned(Align::Left));
    mark_ = add<Panel>(game.pictures.get("mapMenu/heroRoom/SelectIcon"), Vec2{116, 116});
    // Has to come before select(), because refresh() sets the locks of both buttons.
    addButtons();
    Vec2 place{-1.5F * STEP, SKILLS_Y};
    for (const std::string& skill : game.heroDefinitions.getHeroDataFile(hero_).heroCasts) {
        addSkill(skill, place);
        place.x += STEP;
    }
    select(firstChosen.empty() ? skills_.front().name : firstChosen);
}

void SkillsPanel::addSkill(const std::string& skill, Vec2 place) {
    const auto view = addAt<Group>(place);
    view->name = skill;
    view->add<Image>(game_.pictures.get("skill"));
    const std::string icon = "mapMenu/heroRoom/icons/" + skill;
    view->add<Image>(
        game_.pictures.get(game_.pictures.has(icon) ? icon : "mapMenu/heroRoom/icons/Spell3"));
    view->isControl = true;
    view->onTouch([this, skill](const Touch& touch) {
        if (touch.isBegan()) {
            game_.sounds.playSound("ui_tap");
            select(skill);
        }
        return true;
    });
    const auto cost = addAt<Group>(place + Vec2{0, 88});
    cost->add<Image>(game_.pictures.get("mapMenu/heroRoom/SkillBack"), 0.8F);
    cost->addAt<Image>({-12, 0}, game_.pictures.get("mapMenu/heroRoom/HeroSkill"), 0.36F);
    cost->addAt<Text>({12, 0}, std::to_string(getSkillCost(game_, hero_, skill)),
                      game_.texts.light(19, Face::Counter));
    const auto level = game_.effects.createSprite(*this, "newMenu/MagicPower", place + Vec2{0, 60});
    skills_.push_back({skill, place, level, cost});
}

void SkillsPanel::addButtons() {
    Localization& texts = game_.texts;
    const Caption reset{"btn-blue", "restart", texts.getText("b_reset"), 210};
    reset_ = addAt<BtnNew>({-135, BUTTONS_Y}, game_, reset, [this] { askToReset(); });
    reset_->name = "reset skills";
    const Caption train{.icon = "plus", .text = texts.getText("b_train"), .width = 256};
    // `this->` is needed because the local caption `train` hides the method of that name.
    train_ = addAt<BtnNew>({107, BUTTONS_Y}, game_, train, [this] { this->train(); });
    train_->name = "train";
}

// The button is open only if both the owner and canResetSkills() agree. The owner's answer is
// stored, so that refresh() can apply it again after training or a reset has changed the other
// one.
void SkillsPanel::allowReset(bool isAllowed) {
    isResetAllowed_ = isAllowed;
    reset_->lock(!isAllowed || !canResetSkills(game_, hero_));
}

void SkillsPanel::greetPoints() {
    game_.effects.createEffect(*this, "towers/TowerCreateEffect", points_->position(),
                               {.scale = 0.6F});
}

// `skill` must be the name of an entry in `skills_`. The signal goes out last, so that listeners
// find the panel up to date.
void SkillsPanel::select(const std::string& skill) {
    chosen_ = skill;
    mark_->setPosition(std::ranges::find(skills_, skill, &Skill::name)->place);
    refresh();
    selected.emit();
}

void SkillsPanel::refresh() {
    points_->setText(std::to_string(game_.heroes.getHeroFreeSkills(hero_)));
    for (const Skill& skill : skills_) {
        const int level = game_.heroes.getHeroCastLevel(hero_, skill.name);
        // An untrained skill, at level 0, shows frame 1; level 2 shows frame 3.
        skill.level->setFrame(level + 1);
        skill.cost->isVisible = level < MAX_SKILL_LEVEL;
    }
    train_->lock(!isCanGradeMagic(game_, hero_, chosen_));
    allowReset(isResetAllowed_);
    describe();
}

/// Describes the chosen skill, with the numbers of its next level.
void SkillsPanel::describe() {
    constexpr Duration FADING = ms(500);
    tips_.clearIt();
    if (const Ref<Group> old = description_) {
        // The old text may still be fading in, and two tweens must not drive the same alpha. The
        // callback holds the old group itself, since `description_` points to the new one by then.
        old->stopTweens();
        scope.tween(old, FADING, {.alpha = 0.1F}).then([old] { old->removeSelf(); });
    }
    description_ = add<Group>();
    scope.tweenFrom(description_, FADING, {.alpha = 0.1F});
    Localization& texts = game_.texts;
    description_->add<Text>(texts.getName(chosen_, "Casts"),
                            texts.brown(27, Face::Title).fitted(520));
    stack(*description_,
          std::make_shared<Text>(texts.getDescription(chosen_, "Casts"),
                                 texts.brown(23).wrapped(500).evened().fitted(500, 86)),
          4);
    const int nextLevel = game_.heroes.getHeroCastLevel(hero_, chosen_) + 1;
    // At the highest level there is no next one: `nextLevel` is then one too high, the present
    // level's numbers are shown, and the line about training is left out.
    const int shownLevel = std::min(nextLevel, MAX_SKILL_LEVEL);
    if (shownLevel == nextLevel) {
        stack(*description_,
              std::make_shared<Text>(texts.getText("afterTraining"),
                                     texts.brown(20).colored(SOFT_BROWN).fitted(480)),
              6);
    }
    const float numbersY = description_->localBounds().bottom + 26;
    const auto numbers = description_->addAt<StatRow>(
        {0, numbersY}, game_, game_.heroDefinitions.getSpellData(chosen_, shownLevel));
    numbers->explain(tips_);
    const int neededLevel = getGradeLevel(game_, hero_, chosen_);
    if (neededLevel > 0) {
        description_->addAt<Text>({0, numbersY + 38},
                                  texts.getText("heroRoomLevelR", {neededLevel}),
                                  texts.brown(21).colored(WARNING_COLOR).fitted(480));
    }
    // Comes last, because each text above changes the bounds. If they reach from -20 to 180, their
    // middle is 80, and y = 62 - 80 = -18 brings that middle to 62.
    description_->y = DESCRIPTION_Y - description_->localBounds().centre().y;
}

// Checks nothing itself: refresh() locks the button whenever isCanGradeMagic() refuses the chosen
// skill.
void SkillsPanel::train() {
    trainSkill(game_, hero_, chosen_);
    refresh();
    game_.effects.createEffect(*this, "towers/TowerCreateEffect", mark_->position());
    trained.emit();
}

void SkillsPanel::askToReset() {
    const Toll toll{.titleKey = "hero_room_reset",
                    .textKey = "restartCost",
                    .picture = "experience",
                    .price = TollPrice(resetPrice, hero_, game_.heroes.resetCount(hero_)),
                    .gemsReport = DataSender::HERO_SKILL_GEMS,
                    .adReport = DataSender::HERO_SKILL_ADS};
    // Selecting the same skill again refreshes the whole panel and also tells the listeners of
    // `selected`, as a reset has no signal of its own.
    game_.stage.add<ForCrystalsMenu>(game_, toll,
                                     Deed(Grant(reset, hero_), scope, [this] { select(chosen_); }));
}

}  // namespace ravel
