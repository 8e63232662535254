/*
 * Replays the heroes' gains on copies of their earlier records. The constructor starts `play`,
 * which shows one `Plate` at a time and adds its stars singly. A tap on the veil reaches `play`
 * through `tapped_` and cuts the waits short. `ended` fires once the last plate has moved to its
 * place, where it remains as a child of the counter.
 */
#include "screens/results/HeroXpCounter.h"

#include "engine/Shape.h"
#include "services/Localization.h"
#include "services/sound/SoundManager.h"
#include "ui/SmallHelpManager.h"

namespace ravel {
namespace {

constexpr Vec2 SIZE{380, 110};
constexpr Vec2 STAR_PLACE{150, 22};
/// On the upper edge of the plate.
constexpr Vec2 LEVEL_PLACE{SIZE.x / 2 - 66, 2 - SIZE.y / 2};
// The plate of 380 by 110 covers 760 by 220 while it counts, and about 319 by 92 at rest.
constexpr float IN_FRONT = 2;
constexpr float AT_REST = 0.84F;

}  // namespace

class HeroXpCounter::Plate final : public Group {
public:
    Plate(Game& game, const HeroRecord& hero) : game_(game), hero_(hero) {
        add<Panel>(game.pictures.get("note"), SIZE);
        addAt<Image>({-138, 0}, game.pictures.get("heroIcons/" + hero.name), 0.86F);
        addAt<Text>({28, -24}, game.texts.getText(hero.name),
                    game.texts.brown(24, Face::Title).fitted(220));
        const auto bar = game.effects.createSprite(*this, "newMenu/expCounter", {14, 22});
        bar_ = bar;
        progress_ = addAt<Text>({14, 21}, "", game.texts.light(22, Face::Counter));
        addAt<Image>(STAR_PLACE, game.pictures.get("star"), 0.62F);
        const auto level = addAt<Group>(LEVEL_PLACE);
        level_ = level->add<Text>("", game.texts.light(20).fitted(100));
        addPlate(*level, Rect::around({}, {116, 32}), 12);
        refresh();
    }

    // Works on the plate's own copy of the record, which starts from the state before the battle.
    // A star that raises the level adds a second effect and sound.
    void addStar() {
        const int levelBefore = hero_.level;
        game_.heroes.addStars(hero_, 1);
        game_.effects.createEffect(*this, "effGoldStars", STAR_PLACE, {.scale = 0.75F});
        game_.sounds.playSound("ui_win_exp");
        if (hero_.level > levelBefore) {
            game_.effects.createEffect(*this, "effGoldStars", LEVEL_PLACE);
            game_.sounds.playSound("sndTowerBuild");
        }
        refresh();
    }

private:
    void refresh() {
        const int needed = game_.heroDefinitions.starsForLevel(hero_.level + 1);
        progress_->setText(std::to_string(hero_.exp) + "/" + std::to_string(needed));
        // Without the casts, 3 of 4 stars would give 0 instead of 0.75.
        bar_->setProgress(static_cast<float>(hero_.exp) / static_cast<float>(needed));
        level_->setText(game_.texts.getText("heroLevel") + " " + std::to_string(hero_.level));
    }

    Game& game_;
    HeroRecord hero_;
    Ref<Sprite> bar_;
    Ref<Text> progress_, level_;
};

HeroXpCounter::HeroXpCounter(Game& game, std::vector<HeroGain> heroes, Vec2 place)
    : Scoped(game.scope), game_(game) {
    scope.start(play(std::move(heroes), place));
}

// Needs at least one hero, since the closing tween uses the last plate. The parameters are values
// because the coroutine outlives the constructor's arguments.
Task HeroXpCounter::play(std::vector<HeroGain> heroes, Vec2 place) {
    co_await ms(500);  // time to see the window before it is covered
    const auto veil = addAt<Shape>(SCREEN_CENTRE, Vec2{4 * GW, GH}, BLACK.withAlpha(0.7F));
    veil->onTap([this] { tapped_.emit(); });
    scope.tweenFrom(veil, ms(500), {.alpha = 0});

    constexpr int TAPPED = 1;
    Ref<Plate> plate;
    for (const HeroGain& hero : heroes) {
        const bool isFirst = !plate;
        if (plate) plate->removeSelf();
        plate = addAt<Plate>(SCREEN_CENTRE, game_, hero.before);
        plate->setScale(IN_FRONT);
        if (isFirst) {
            co_await scope.tweenFrom(plate, ms(500),
                                     {.x = place.x, .y = place.y, .scale = 0.2F, .alpha = 0},
                                     {.ease = Ease::outBack});
        }
        // Reset for each hero, so a tap hurries only the current one. If it comes while star 2 of
        // 5 is awaited, stars 2 to 5 are added without a pause.
        bool isHurried = false;
        for (int star = 0; star < hero.stars; ++star) {
            if (!isHurried) {
                const auto first = co_await firstOf(ms(500), emitted(tapped_));
                isHurried = first == TAPPED;
            }
            plate->addStar();
        }
        if (!isHurried) co_await firstOf(ms(1000), emitted(tapped_));
    }
    // Not awaited, so the veil fades while the plate moves; both take 500 ms.
    scope.tween(veil, ms(500), {.alpha = 0});
    co_await scope.tween(plate, ms(500), {.x = place.x, .y = place.y, .scale = AT_REST},
                         {.ease = Ease::inBack});
    veil->removeSelf();
    ended.emit();
}

}  // namespace ravel
