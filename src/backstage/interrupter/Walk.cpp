#include "backstage/interrupter/Walk.h"

#include "backstage/Sight.h"
#include "backstage/interrupter/Interruption.h"
#include "battle/GameEngine.h"
#include "battle/hud/TimeController.h"
#include "engine/Image.h"
#include "engine/Text.h"
#include "model/levels/BattleSetup.h"
#include "model/map/LevelsManager.h"
#include "services/Localization.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"
#include "ui/BtnNew.h"

namespace ravel::interrupter {
namespace {

/// Frames within which a button has to do something.
constexpr int ANSWER_TIME = 45;

Platform platformOf(const SaveFolder& saves, const Notes& notes, FakeServices& services) {
    Platform platform = saves.platform(1);
    platform.waitsForDisk = true;  // a second takes no time here, but the disk does
    if (notes.calendar) platform.calendar = *notes.calendar;
    services.serve(platform);
    return platform;
}

void mix(std::size_t& all, std::size_t part) {
    all ^= part + 0x9e3779b97f4a7c15 + (all << 6) + (all >> 2);
}

/// Of all that stands still: no clocks, no figures, nothing that scrolls.
void addLooks(std::size_t& looks, const Node& node) {
    if (!node.isVisible || node.alpha <= 0) return;
    mix(looks, typeid(node).hash_code());
    mix(looks, static_cast<std::size_t>(node.saturation * 8));
    if (const auto* text = dynamic_cast<const Text*>(&node);
        text && text->text().find(':') == std::string::npos)
        mix(looks, std::hash<std::string>()(text->text()));
    if (const auto* image = dynamic_cast<const Image*>(&node))
        mix(looks, std::hash<const void*>()(&image->picture()));
    const auto* group = dynamic_cast<const Group*>(&node);
    if (!group || group->isScrolling) return;
    for (const Ref<Node>& child : group->children()) addLooks(looks, *child);
}

const Node* layerOf(const Node& node) {
    const Node* layer = &node;
    while (layer->parent() && layer->parent() != node.stage()) layer = layer->parent();
    return layer;
}

}  // namespace

Walk::Walk(const SaveFolder& saves, FakeServices& services, Notes& notes)
    : Tour(platformOf(saves, notes, services), nullptr),
      services(services),
      notes_(notes),
      otherThumb_(platform().seed + 1) {}

Walk::~Walk() {
    if (phase_ != Phase::Before && isLoaded_)
        notes_.books.look(game());  // at what the last touch has done
    notes_.calendar = game().calendar;
}

void Walk::begin(const Interruption* interruption, int step) {
    phase_ = Phase::During;
    interruption_ = interruption;
    step_ = step;
    if (isLoaded_) notes_.books.open(game());
}

void Walk::open() {
    restart();
    waitFor("the save is loaded", [this] { return game().saves.isLoaded(); });
}

void Walk::tap(Vec2 onScreen) {
    using enum Notes::Touch::Kind;
    interrupt(onScreen, buttonAt(onScreen) ? Button : Tap, [&] {
        check_.reset();
        std::optional<ButtonCheck> check = checkOf(onScreen);
        Tour::tap(onScreen);
        check_ = std::move(check);
    });
}

void Walk::drag(Vec2 from, Vec2 to, Duration rest) {
    interrupt(from, Notes::Touch::Kind::Drag, [&] { Tour::drag(from, to, rest); });
}

void Walk::openUnasked(const Callback& open) {
    interrupt(SCREEN_CENTRE, Notes::Touch::Kind::Tap, open);
}

void Walk::lay(const std::string& name, Vec2 place) {
    drag(placeOf(name), place);
    wait(ms(600));
}

void Walk::rememberSave() {
    notes_.books.rememberSave(game());
    passes_ = 2 * FRAMES_PER_SECOND;
}

void Walk::touchOnly(Vec2 place) {
    sinceTouch_ = 0;
    tapWith(otherThumb_, place);
}

void Walk::touchAfter(int framesApart, Vec2 place) {
    wait(frames(framesApart - sinceTouch_));
    touchOnly(place);
}

void Walk::interrupt(Vec2 place, Notes::Touch::Kind kind, const Callback& touch) {
    lastTouch_ = place;
    sinceTouch_ = 0;
    if (phase_ == Phase::Before) return touch();
    notes_.books.rememberSave(game());
    if (phase_ == Phase::After) return touch();
    const Ref<Node> meant = findTopmost(game().stage, [place](const Node& node) {
        return !node.name.empty() && node.contentBounds().contains(place);
    });
    const bool isNow = interruption_ && interruption_->at != Interruption::At::EachDeed &&
                       std::ssize(notes_.touches) == step_;
    notes_.touches.push_back(
        {meant ? meant->name : "", kind, app().battle() != nullptr, notes_.told.size()});
    if (!isNow) return touch();
    const Interruption& what = *interruption_;
    if (what.before) what.before(*this, place);
    rememberSave();
    touch();
    if (what.after) what.after(*this, place);
}

bool Walk::isExcused(const std::string& error) const {
    const auto says = [&error](const char* words) {
        return error.find(words) != std::string::npos;
    };
    return isDiskFull && (says("can't be saved") || says("Error OPEN FILE"));
}

void Walk::step() {
    ++sinceTouch_;
    services.frame(game());
    Tour::step();
    if (!std::exchange(isLoaded_, game().saves.isLoaded()) && isLoaded_) {
        notes_.books.find(game());
        if (phase_ != Phase::Before) notes_.books.open(game());
    }
    GameEngine* battle = app().battle();
    if (isMighty && battle && !battle->isGameOwer() && battle->timeController().seconds() > 2)
        battle->decide(true);
    if (phase_ == Phase::Before || !isLoaded_) return;
    notes_.books.look(game());
    if (passes_ > 0) {
        --passes_;
        notes_.books.pass(game());
    }
    if (phase_ == Phase::During && interruption_ &&
        interruption_->at == Interruption::At::EachDeed && std::ssize(notes_.books.deeds()) > step_)
        std::exchange(interruption_, nullptr)->after(*this, {});
    if (++frame_ % 5 == 0) listen();
    if (!check_) return;
    if (app().menus.isSwitching() || looksFrom(check_->layer) != check_->looks) {
        check_.reset();
    } else if (--check_->framesLeft == 0) {
        notes_.faults.insert("\"" + check_->button + "\" does nothing");
        check_.reset();
    }
}

std::string Walk::settledWin() const {
    const GameEngine* battle = app().battle();
    if (!battle || !battle->isSettled() || battle->lives() == 0) return {};
    const NodeRecord* place = game().levels.getLevelData(battle->setup.node);
    return place && place->type == NodeKind::level ? place->name : "";
}

/// Notes what lessons and scenes now say. Not what fighters say on the field, which is chance, and
/// nothing after the battle, where a scene may be missed.
void Walk::listen() {
    const GameEngine* battle = app().battle();
    if (battle && battle->isSettled()) return;
    forEachShown(game().stage, [&](const Node& node) {
        const auto* group = dynamic_cast<const Group*>(&node);
        if (!group || (node.name != "help" && node.name != "bubble")) return;
        if (battle && node.parent() == battle->mcEffectsContainer.get()) return;
        for (const Ref<Node>& child : group->children()) {
            const auto* text = dynamic_cast<const Text*>(child.get());
            // Remarks answer what he happens to do.
            if (text && text->name != "remark") hear(text->text());
        }
    });
}

void Walk::hear(const std::string& text) {
    if (!heard_.insert(text).second) return;
    // Whoever changes the language may still see what was said before.
    for (const std::string_view language :
         {std::string_view(game().texts.language()), LANGUAGES.front().code}) {
        for (const auto& [key, words] : game().texts.table(language)) {
            if (words == text && key != "tapToContinue") notes_.told.insert(key);
        }
    }
}

/// If it is lit and takes a tap by now, and nothing lies over it.
Ref<Node> Walk::buttonAt(Vec2 place) const {
    std::vector<Node::Hit> listening;
    game().stage.hitTest(place, listening);
    const auto top = std::ranges::find(listening, 0, &Node::Hit::missedBy);
    if (top == listening.end()) return nullptr;
    const auto* button = dynamic_cast<const BtnNew*>(top->node.get());
    return button && !button->isDisabled() && !button->isNew() ? top->node : nullptr;
}

std::vector<Vec2> Walk::litButtons() const {
    std::vector<Vec2> places;
    forEachShown(game().stage, [&](const Node& node) {
        if (!dynamic_cast<const BtnNew*>(&node)) return;
        const Vec2 middle = node.contentBounds().centre();
        if (game().screen.visible().contains(middle) && buttonAt(middle).get() == &node)
            places.push_back(middle);
    });
    return places;
}

std::optional<Walk::ButtonCheck> Walk::checkOf(Vec2 place) const {
    const Ref<Node> button = buttonAt(place);
    if (!button) return std::nullopt;
    const auto& layers = game().stage.children();
    const auto layer = std::ranges::find(layers, layerOf(*button), &Ref<Node>::get);
    const auto index = static_cast<std::size_t>(layer - layers.begin());
    return ButtonCheck{button->name, index, looksFrom(index), ANSWER_TIME};
}

std::size_t Walk::looksFrom(std::size_t layer) const {
    const auto& layers = game().stage.children();
    std::size_t looks = layers.size();
    mix(looks, game().data.gems());
    mix(looks, game().data.energy());
    mix(looks, services.openedPages());
    mix(looks, game().device.isQuitting());
    for (std::size_t i = layer; i < layers.size(); ++i) addLooks(looks, *layers[i]);
    return looks;
}

}  // namespace ravel::interrupter
