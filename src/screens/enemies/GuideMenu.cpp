#include "screens/enemies/GuideMenu.h"

#include "model/units/Roster.h"
#include "screens/enemies/UnitInfo.h"
#include "services/Localization.h"
#include "services/constants/BattleRules.h"
#include "services/constants/Clips.h"
#include "services/constants/UnitType.h"
#include "services/sound/SoundManager.h"
#include "services/state/GameData.h"
#include "ui/UnitFigure.h"

namespace ravel {
namespace {

constexpr Vec2 SIZE{920, 650};
constexpr float STRIP_WIDTH = SIZE.x - 90;
constexpr float TAB_STEP = 206;
constexpr float TAB_HEIGHT = 74;
constexpr Vec2 SLOT{180, 220};

/// In the order of the guide. Bosses have no page in it.
constexpr int ENEMYS[] = {41, 54, 42,  43,  44,  45,  46,  47,  48,  49,  50,  51, 52, 55, 56,
                          57, 58, 59,  60,  61,  62,  63,  64,  65,  66,  67,  68, 71, 72, 73,
                          80, 81, 82,  83,  84,  85,  86,  87,  90,  91,  92,  93, 94, 95, 96,
                          97, 98, 501, 502, 503, 504, 505, 506, 507, 508, 509, 510};
constexpr UnitType KINDS[] = {UnitType::ORK, UnitType::MINOTAUR, UnitType::BIST,
                              UnitType::SEA, UnitType::FOREST,   UnitType::SPIDER,
                              UnitType::ELF, UnitType::THING};

float placeOf(std::size_t index) { return SLOT.x * (static_cast<float>(index) + 0.5F); }

}  // namespace

bool GuideMenu::isMet(const Game& game, int type) {
    return game.data.isHelpShown(std::to_string(type));
}

GuideMenu::GuideMenu(Game& game, std::optional<int> type)
    : Window(game, SIZE, game.texts.getText("guidName"), {.backdrop = 200}),
      tips_(game, scope, add<Group>()) {
    std::vector<int> met;
    std::ranges::copy_if(ENEMYS, std::back_inserter(met),
                         [&game](int enemy) { return isMet(game, enemy); });

    tabStrip_ = body->addAt<Scroller>({0, -232}, game, Vec2{STRIP_WIDTH, TAB_HEIGHT}, Axis::X);
    addTab("all", met);
    for (const UnitType kind : KINDS) {
        std::vector<int> enemys;
        std::ranges::copy_if(met, std::back_inserter(enemys), [&](int enemy) {
            return game.roster.getData(enemy).unitType == kind;
        });
        if (!enemys.empty()) addTab(std::string(nameOf(kind)), std::move(enemys));
    }
    tabStrip_->setLength(TAB_STEP * static_cast<float>(tabs_.size()));

    body->addAt<Panel>({0, -68}, game.pictures.get("board"), Vec2{STRIP_WIDTH + 20, SLOT.y + 28});
    strip_ = body->addAt<Scroller>({0, -68}, game, Vec2{STRIP_WIDTH - 20, SLOT.y}, Axis::X);
    addCloseButton()->sound.clear();
    closeOnBackdropTap();
    showTab(0);
    if (type && std::ranges::count(met, *type) > 0) select(*type);
}

void GuideMenu::addTab(const std::string& name, std::vector<int> enemys) {
    const std::size_t index = tabs_.size();
    const auto tab = tabStrip_->content->addAt<Group>(
        {TAB_STEP * (static_cast<float>(index) + 0.5F), TAB_HEIGHT / 2});
    tab->name = "tab " + name;
    const auto back = tab->add<Panel>(game.pictures.get("tab"), Vec2{});
    tab->add<Text>(game.texts.getText("guid_" + name),
                   game.texts.light(21, Face::Title).fitted(160));
    tab->onTap([this, index] {
        game.sounds.playSound("ui_tap");
        showTab(index);
    });
    tabs_.push_back({std::move(enemys), back});
}

void GuideMenu::showTab(std::size_t index) {
    for (std::size_t i = 0; i < tabs_.size(); ++i)
        tabs_[i].back->setPicture(game.pictures.get(i == index ? "tab-on" : "tab"));
    adding_.cancel();
    if (row_) row_->removeSelf();
    row_ = strip_->content->add<Group>();
    light_ = nullptr;

    const std::vector<int>& enemys = tabs_[index].enemys;
    strip_->setLength(SLOT.x * static_cast<float>(enemys.size()));
    for (std::size_t i = 0; i < enemys.size(); ++i) {
        const auto slot = row_->addAt<Group>({placeOf(i), SLOT.y / 2});
        slot->name = "enemy " + std::to_string(enemys[i]);
        slot->add<TouchArea>(Rect::around({}, SLOT))->onTap([this, type = enemys[i]] {
            select(type);
        });
    }
    adding_ = scope.start(addFigures(enemys));
    if (!enemys.empty()) select(enemys.back());
}

/// One a frame, from the end that is seen first.
Task GuideMenu::addFigures(std::vector<int> enemys) {
    const Ref<Group> row = row_;
    for (std::size_t i = enemys.size(); i-- > 0;) {
        auto& slot = static_cast<Group&>(*row->find("enemy " + std::to_string(enemys[i])));
        addUnitFigure(game, slot, enemys[i], {}, SLOT - Vec2{20, 40}, ANIM_RUN, MAX_SCALE);
        co_await frames(0);
    }
}

void GuideMenu::select(int type) {
    const Ref<Node> slot = row_->find("enemy " + std::to_string(type));
    if (!slot) return;
    strip_->glideTo(slot->x);
    if (light_) light_->removeSelf();
    light_ = game.effects.createAnimation(*row_, "effGroundLight", slot->position() + Vec2{0, 76});
    light_->toBack();

    tips_.clearIt();
    if (info_) info_->removeSelf();
    info_ = body->addAt<UnitInfo>({0, 96}, game, type, SIZE.x - 180, tips_);
}

}  // namespace ravel
