/*
 * Puts a list with a search field at the left, a row of controls at the bottom, and one act on the
 * boards between them. Buttons change the stored kind, name, role or clip and go through `show`,
 * which calls `perform`; that drops the old act and lets `makeAct` choose the next. A task in each
 * frame turns the chosen speed into whole ticks. The names must be read first, since the list is
 * filled from them.
 */
#include "backstage/theatre/Theatre.h"

#include <filesystem>

#include "engine/Record.h"
#include "engine/Shape.h"
#include "model/heroes/HeroDefinitions.h"
#include "model/units/Roster.h"
#include "services/Localization.h"
#include "ui/BtnNew.h"
#include "ui/TextEntry.h"

namespace ravel {
namespace {

constexpr int ROWS = 11;
constexpr float LIST_WIDTH = 290;
// Used for walks and fights; the other acts are shown at scale 1.
constexpr float CLOSE_UP = 2.5F;

struct Speed {
    const char* name;
    float ticksPerFrame;
};
// The speed button goes through these in this order and then starts again. The fractions are
// powers of two, so their sums are exact: eight times 0.125 is 1.
constexpr Speed SPEEDS[]{{"speed 1", 1}, {"speed 1/2", 0.5F}, {"speed 1/8", 0.125F},
                         {"speed 0", 0}, {"speed 4", 4},      {"speed 2", 2}};

bool containsIgnoringCase(std::string_view name, std::string_view word) {
    // `std::tolower` needs values of `unsigned char`; a negative `char` would be undefined
    // behaviour.
    const auto isAlike = [](unsigned char a, unsigned char b) {
        return std::tolower(a) == std::tolower(b);
    };
    return word.empty() ||
           std::search(name.begin(), name.end(), word.begin(), word.end(), isAlike) != name.end();
}

/// Box number `index` if the row is divided into `count` equal boxes.
Rect cellOf(const Rect& row, int index, int count) {
    // A row from 0 to 290 in 5 boxes has boxes 58 wide; box 2 reaches from 116 to 174.
    const float width = row.width() / static_cast<float>(count);
    const float left = row.left + width * static_cast<float>(index);
    return {left, row.top, left + width, row.bottom};
}

}  // namespace

Theatre::Theatre(Game& game, Group& parent) : Screen(game, parent) {
    readNames();
    view->addAt<Shape>(SCREEN_CENTRE, Vec2{4 * GW, GH}, Color::hex(0x26322b));
    boards_ = view->addAt<Group>(BOARDS);
    // With pivot and place equal, children use the coordinates of the screen at scale 1, and
    // zooming keeps BOARDS where it is. At 2.5, a point at x 700 appears at 660 + 40 * 2.5 = 760.
    boards_->pivot = BOARDS;
    boards_->isScrolling = true;
    addList();
    addControls();
    setGround("level1");
    show(Kind::Figure, "Knight");
    // Comes after `show`, so that `stepAct` finds an act from the first frame on.
    scope.every(frames(1), [this] { stepAct(); });
    // Ends the act, and any sound it plays, together with the screen's scope, without waiting for
    // this object's destructor.
    scope.onEnd([this] { act_.reset(); });
}

void Theatre::readNames() {
    const std::string& assets = game.folders.assets;
    // Decorations are in a folder for each kind of field; the folder is part of their name.
    std::set<std::string> figures;
    // The iterator gives no particular order, so the set does the sorting.
    for (const auto& entry : std::filesystem::recursive_directory_iterator(assets + "/figures")) {
        if (entry.path().extension() != ".figure") continue;
        auto name = entry.path().lexically_relative(assets + "/figures");
        figures.insert(name.replace_extension().generic_string());
    }
    names_[Kind::Figure].assign(figures.begin(), figures.end());
    names_[Kind::Trick] = acts::trickNames();
    names_[Kind::Field] = listFiles(assets + "/fields", ".json");
    for (const auto& [sheet, effects] : Record::load(assets + "/effects.json").members()) {
        for (const Record& name : effects.items())
            names_[Kind::Effect].push_back(name.as<std::string>());
    }
    // The names were gathered sheet by sheet and need one common order.
    std::ranges::sort(names_[Kind::Effect]);
    for (const auto& [id, sound] : Record::load(assets + "/sounds.json")["sounds"].members())
        soundKinds_[id] = sound.get<std::string>("kind");
    for (const auto& [id, kind] : soundKinds_) names_[Kind::Sound].push_back(id);
}

// Returns the label, so that the caller can change its text later, as the speed button does.
Text& Theatre::addButton(Group& parent, const Rect& box, const std::string& name, Callback action) {
    const auto button = parent.addAt<BtnNew>(box.centre(), game, std::move(action));
    button->name = name;
    button->sound.clear();
    button->getModel().add<Shape>(box.size() - Vec2{4, 4}, Color::hex(0x56704f), 8.F);
    return *button->getModel().add<Text>(name, game.texts.light(18).fitted(box.width() - 12));
}

void Theatre::addList() {
    const auto side = view->add<Group>();
    // On a wide screen the list follows the left edge, but no further than the ground picture
    // reaches.
    side->x = std::max(game.screen.left(), -X_INDENT);
    const auto back = side->addAt<Shape>({LIST_WIDTH / 2, GH / 2}, Vec2{LIST_WIDTH, GH},
                                         Color::hex(0x26322b).withAlpha(0.85F));
    back->swallowTouches();
    side->onWheel([this](const Wheel& wheel) { turnPage(wheel.notches > 0 ? -1 : 1); });
    int index = 0;
    // The order must match `Kind`, because a tab's index is cast to it.
    for (const char* tab : {"figures", "effects", "tricks", "fields", "sounds"}) {
        addButton(*side, cellOf({0, 4, LIST_WIDTH, 60}, index, 5), tab, [this, index] {
            listed_ = static_cast<Kind>(index);
            // Cleared before the list is filled, or the old word would filter the new kind too.
            search_->setText({});
            turnPage(-page_);
        });
        ++index;
    }
    // Built at double size and then halved: 564 by 100 becomes 282 by 50.
    search_ = side->addAt<TextEntry>({LIST_WIDTH / 2, 96}, game,
                                     TextEntry::Setup{{2 * LIST_WIDTH - 16, 100}, "name"});
    search_->setScale(0.5F);
    search_->changed.connect([this] { turnPage(-page_); });
    list_ = side->add<Group>();
    const Rect foot{0, GH - 60, LIST_WIDTH, GH - 4};
    addButton(*side, cellOf(foot, 0, 2), "back", [this] { turnPage(-1); });
    addButton(*side, cellOf(foot, 1, 2), "more", [this] { turnPage(1); });
    // Must come last, since it reads `search_` and fills `list_`.
    fillList();
}

void Theatre::addControls() {
    title_ = view->addAt<Text>({BOARDS.x, 36}, "", game.texts.light(28).fitted(700));
    int index = 0;
    // Each call takes the next of 8 boxes. A ninth button needs a higher count here.
    const auto add = [&](const std::string& name, Callback action) {
        const Rect box = cellOf({LIST_WIDTH + 6, GH - 60, GW - 4, GH - 4}, index, 8);
        ++index;
        return &addButton(*view, box, name, std::move(action));
    };
    add("clips", [this] { show(kind_, name_, Role::Clips); });
    add("next clip", [this] {
        // Grows without limit, as the acts wrap it round. `show` keeps it because the name stays
        // the same.
        ++clip_;
        show(kind_, name_, role_ == Role::Items ? role_ : Role::Clips);
    });
    add("walk", [this] { show(kind_, name_, Role::Walk); });
    add("fight", [this] { show(kind_, name_, Role::Fight); });
    add("items", [this] { show(kind_, name_, Role::Items); });
    add("zoom", [this] {
        isClose_ = !isClose_;
        perform();
    });
    speedLabel_ = add(SPEEDS[0].name, [this] {
        speed_ = (speed_ + 1) % std::size(SPEEDS);
        speedLabel_->setText(SPEEDS[speed_].name);
    });
    // Also works at speed 0: the next frame runs the tick that is due.
    add("one tick", [this] { ++ticksDue_; });
}

void Theatre::turnPage(int by) {
    // May leave the range for a moment; `fillList` brings it back.
    page_ += by;
    fillList();
}

void Theatre::fillList() {
    std::vector<std::string> found = namesOf(listed_);
    std::erase_if(found, [&](const std::string& name) {
        return !containsIgnoringCase(name, search_->text());
    });
    const int count = static_cast<int>(found.size());
    // 23 names give pages 0 to 2. With no names, -1 / 11 is 0 in signed arithmetic, so the limits
    // stay valid; `count` must therefore not be unsigned.
    page_ = std::clamp(page_, 0, (count - 1) / ROWS);
    list_->removeChildren();
    for (int row = 0; row < ROWS && page_ * ROWS + row < count; ++row) {
        const std::string& name = found[page_ * ROWS + row];
        const float top = 130 + 52 * static_cast<float>(row);
        // The name is copied, since `found` ends with this function. The role is read at the tap,
        // so after a walk the next figure walks too.
        addButton(*list_, {4, top, LIST_WIDTH - 4, top + 52}, name,
                  [this, name] { show(listed_, name, role_); });
    }
}

void Theatre::show(Kind kind, std::string name, Role role) {
    // Must come before the move below, which overwrites `name_`.
    if (name != name_) clip_ = 0;
    kind_ = kind;
    name_ = std::move(name);
    role_ = role;
    if (kind == Kind::Field) setGround(name_);
    perform();
}

// The new image is added after whatever stands on the boards, so a new act must follow, as it does
// in both callers.
void Theatre::setGround(const std::string& field) {
    game.pictures.changeScene(game.stage, [&] {
        if (ground_) ground_->removeSelf();
        ground_ =
            boards_->addAt<Image>(SCREEN_CENTRE, game.pictures.file("fields/" + field + ".jpg"));
        ground_->setSize({GW + 2 * X_INDENT, GH});
    });
}

void Theatre::perform() {
    // The old act must end before the next one is made. Otherwise its end would stop the music
    // that the new act has just started.
    act_.reset();
    boards_->setScale(1);
    title_->setText(name_);
    act_ = makeAct();
}

std::unique_ptr<Act> Theatre::makeAct() {
    if (kind_ == Kind::Effect) return acts::effect(game, *boards_, name_);
    if (kind_ == Kind::Trick) return acts::trick(game, *boards_, name_);
    if (kind_ == Kind::Field) return acts::field(game, *boards_, name_);
    if (kind_ == Kind::Sound) return acts::sound(game, *boards_, name_, soundKinds_.at(name_));
    const UnitDefinition* unit = acts::wearerOf(game, name_);
    const HeroDataFile* hero = game.heroDefinitions.getHeroBySkin(name_);
    if (hero && role_ == Role::Items) return acts::wardrobe(game, *boards_, *hero, clip_);
    // Also catches "items" for a figure that is no hero, and any role for a figure without a unit.
    if (!unit || role_ == Role::Clips || role_ == Role::Items)
        return acts::clips(game, *boards_, name_, clip_);
    title_->setText(name_ + ", unit " + std::to_string(unit->type));
    if (isClose_) boards_->setScale(CLOSE_UP);
    return role_ == Role::Walk ? acts::walk(game, *boards_, *unit)
                               : acts::fight(game, *boards_, *unit);
}

void Theatre::stepAct() {
    ticksDue_ += SPEEDS[speed_].ticksPerFrame;
    // At speed 1/2 a tick runs in every second frame, at speed 4 four run in each. The rest below
    // 1 is carried over.
    while (ticksDue_ >= 1) {
        act_->tick();
        --ticksDue_;
    }
}

}  // namespace ravel
