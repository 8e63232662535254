/*
 * Carries out a flow's taps and drags on the running game, numbers them, and runs an interruption
 * around one touch or after one transaction. The flow's touches go through `performTouch`, while
 * `step` does the work of each frame: it updates the books, looks for a due transaction, collects
 * the texts on the screen and checks that a tapped button had an effect. How much of this happens
 * depends on `phase_`, which `startCounting` and `stopCounting` move on. Numbers, books and
 * calendar live in the shared `Notes`, so a walk after a restart goes on counting where the last
 * one ended.
 */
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

/// A tapped button must change something on the screen within this number of frames.
constexpr int REACTION_TIME = 45;

Platform platformOf(const SaveFolder& saves, const Notes& notes, FakeServices& services) {
    Platform platform = saves.platform(1);
    // Game time passes faster than real time here, so the game must wait until the disk has written
    // each save.
    platform.waitsForDisk = true;
    // The destructor of the last walk left its calendar here, so time goes on after a restart
    // instead of starting over.
    if (notes.calendar) platform.calendar = *notes.calendar;
    services.attachTo(platform);
    return platform;
}

/// Adds `part` to the hash `all`.
void mix(std::size_t& all, std::size_t part) {
    // The shifted copies of `all` make the result depend on the order of the parts, so two objects
    // that swap places change the hash.
    all ^= part + 0x9e3779b97f4a7c15 + (all << 6) + (all >> 2);
}

/// Adds what `node` shows to the hash `appearance`. Leaves out what moves by itself: clocks,
/// animated characters and scrolling lists.
void hashAppearance(std::size_t& appearance, const Node& node) {
    // A hidden object is left out with all its children, so hiding or showing it changes the hash.
    if (!node.isVisible || node.alpha <= 0) return;
    mix(appearance, typeid(node).hash_code());
    // Counts in eighths: 0.5 and 0.6 both give 4, and 0.7 gives 5. Smaller changes of colour go
    // unnoticed.
    mix(appearance, static_cast<std::size_t>(node.saturation * 8));
    if (const auto* text = dynamic_cast<const Text*>(&node);
        text && text->text().find(':') == std::string::npos)
        mix(appearance, std::hash<std::string>()(text->text()));
    // The address stands for the picture, so hashes can be compared only within one run of the
    // program.
    if (const auto* image = dynamic_cast<const Image*>(&node))
        mix(appearance, std::hash<const void*>()(&image->picture()));
    const auto* group = dynamic_cast<const Group*>(&node);
    // A scrolling group still counts by its type and saturation, but its children don't.
    if (!group || group->isScrolling) return;
    for (const Ref<Node>& child : group->children()) hashAppearance(appearance, *child);
}

/// Returns the layer that contains `node`: a direct child of the stage, which contains everything
/// on the screen.
const Node* layerOf(const Node& node) {
    const Node* layer = &node;
    while (layer->parent() && layer->parent() != node.stage()) layer = layer->parent();
    return layer;
}

}  // namespace

// The base class is built first, so `platformOf` must work on the parameters, not on the members.
// `platform()` can be used for the seed because the base is complete by then.
Walk::Walk(const SaveFolder& saves, FakeServices& services, Notes& notes)
    : Tour(platformOf(saves, notes, services), nullptr),
      services(services),
      notes_(notes),
      uncountedThumb_(platform().seed + 1) {}

Walk::~Walk() {
    if (phase_ != Phase::Before && isLoaded_)
        notes_.books.update(game());  // to record what the last touch has done
    notes_.calendar = game().calendar;
}

// Numbers start at 0, so `step` 0 means the first numbered touch. Without an interruption the
// touches are only numbered and the transactions recorded. If the save isn't loaded yet,
// `Walk::step` checks the figures once it is.
void Walk::startCounting(const Interruption* interruption, int step) {
    phase_ = Phase::During;
    interruption_ = interruption;
    step_ = step;
    if (isLoaded_) notes_.books.checkFigures(game());
}

void Walk::openGame() {
    restart();
    waitFor("the save is loaded", [this] { return game().saves.isLoaded(); });
}

void Walk::tap(Vec2 onScreen) {
    using enum Notes::Touch::Kind;
    performTouch(onScreen, buttonAt(onScreen) ? Button : Tap, [&] {
        // Drops what an earlier tap still waits for, because the effect of this tap would be
        // mistaken for it.
        expectedChange_.reset();
        // Taken after the interruption's `before` has run, so that a change made by the
        // interruption doesn't pass for the button's effect.
        std::optional<ExpectedChange> change = expectChangeBy(onScreen);
        Tour::tap(onScreen);
        // Stored only now, so the 45 frames start when the tap is over.
        expectedChange_ = std::move(change);
    });
}

void Walk::drag(Vec2 from, Vec2 to, Duration rest) {
    performTouch(from, Notes::Touch::Kind::Drag, [&] { Tour::drag(from, to, rest); });
}

void Walk::openWithoutTouch(const Callback& open) {
    performTouch(SCREEN_CENTRE, Notes::Touch::Kind::Tap, open);
}

void Walk::dragTo(const std::string& name, Vec2 place) {
    drag(placeOf(name), place);
    wait(ms(600));
}

// A second call starts the two seconds anew and doesn't add to them.
void Walk::rememberSave() {
    notes_.books.rememberSave(game());
    framesOfPossibleSaves_ = 2 * FRAMES_PER_SECOND;
}

// Goes past `performTouch`, so the touch gets no number and `lastTouch_` remains the flow's own
// touch, which `touchAgain` needs.
void Walk::touchUncounted(Vec2 place) {
    framesSinceTouch_ = 0;
    tapWith(uncountedThumb_, place);
}

// If 20 frames are wanted and 12 have passed, waits for 8. The touch then resets the count, so the
// next distance is measured from it.
void Walk::touchAfter(int framesApart, Vec2 place) {
    wait(frames(framesApart - framesSinceTouch_));
    touchUncounted(place);
}

void Walk::performTouch(Vec2 place, Notes::Touch::Kind kind, const Callback& touch) {
    lastTouch_ = place;
    framesSinceTouch_ = 0;
    if (phase_ == Phase::Before) return touch();
    // Remembers only the present data. The walk's own `rememberSave`, used below for the
    // interrupted touch, also covers the next two seconds.
    notes_.books.rememberSave(game());
    if (phase_ == Phase::After) return touch();
    const Ref<Node> target = findTopmost(game().stage, [place](const Node& node) {
        return !node.name.empty() && node.contentBounds().contains(place);
    });
    // Must be worked out before the touch is added to the list: with `step_` 3, three touches are
    // noted and this is the fourth. Interruptions at transactions are left to
    // `interruptAfterTransaction`.
    const bool isInterrupted = interruption_ &&
                               interruption_->at != Interruption::At::EachTransaction &&
                               std::ssize(notes_.touches) == step_;
    // Noted before the touch is carried out, so it keeps its number even if the interruption
    // throws and the flow ends here.
    notes_.touches.push_back({.what = target ? target->name : "",
                              .kind = kind,
                              .isInBattle = app().battle() != nullptr,
                              .told = notes_.told.size()});
    if (!isInterrupted) return touch();
    const Interruption& interruption = *interruption_;
    if (interruption.before) interruption.before(*this, place);
    rememberSave();
    touch();
    if (interruption.after) interruption.after(*this, place);
}

bool Walk::isExcused(const std::string& error) const {
    const auto contains = [&error](const char* words) {
        return error.find(words) != std::string::npos;
    };
    return isDiskFull && (contains("can't be saved") || contains("Error OPEN FILE"));
}

void Walk::step() {
    ++framesSinceTouch_;
    services.step(game());
    Tour::step();
    const bool wasLoaded = isLoaded_;
    isLoaded_ = game().saves.isLoaded();
    // True only in the frame in which loading ends, so each load is checked once.
    if (isLoaded_ && !wasLoaded) {
        notes_.books.checkLoadedSave(game());
        if (phase_ != Phase::Before) notes_.books.checkFigures(game());
    }
    GameEngine* battle = app().battle();
    // Stands before the return below, so battles are also won while touches aren't counted yet.
    if (winsAllBattles && battle && !battle->isGameOwer() && battle->timeController().seconds() > 2)
        battle->decide(true);
    if (phase_ == Phase::Before || !isLoaded_) return;
    // Must come before `interruptAfterTransaction`, so that a transaction is followed by its
    // interruption in the same frame.
    notes_.books.update(game());
    if (framesOfPossibleSaves_ > 0) {
        --framesOfPossibleSaves_;
        notes_.books.addPossibleSave(game());
    }
    interruptAfterTransaction();
    ++frame_;
    // Searching the whole stage in every fifth frame is enough for texts that stay long enough to
    // be read.
    if (frame_ % 5 == 0) noteTexts();
    checkExpectedChange();
}

void Walk::interruptAfterTransaction() {
    if (phase_ != Phase::During || !interruption_) return;
    const Interruption& interruption = *interruption_;
    if (interruption.at != Interruption::At::EachTransaction) return;
    // With `step_` 2, the third transaction makes it due.
    const bool isDue = std::ssize(notes_.books.transactions()) > step_;
    if (!isDue) return;
    // Cleared before the call, because `after` may let frames pass, and each would lead back here
    // and interrupt again. The reference above keeps the interruption within reach.
    interruption_ = nullptr;
    interruption.after(*this, {});
}

void Walk::checkExpectedChange() {
    if (!expectedChange_) return;
    // A switch of menus counts as a reaction at once, before the new screen is there.
    const bool hasChanged = app().menus.isSwitching() ||
                            appearanceFrom(expectedChange_->layer) != expectedChange_->appearance;
    if (hasChanged) return expectedChange_.reset();
    --expectedChange_->framesLeft;
    if (expectedChange_->framesLeft > 0) return;
    // `faults` is a set, so a button that fails repeatedly is listed once.
    notes_.faults.insert("\"" + expectedChange_->button + "\" does nothing");
    expectedChange_.reset();
}

std::string Walk::settledWin() const {
    const GameEngine* battle = app().battle();
    if (!battle || !battle->isSettled() || battle->lives() == 0) return {};
    const NodeRecord* place = game().levels.getLevelData(battle->setup.node);
    return place && place->type == NodeKind::level ? place->name : "";
}

/// Notes the texts of lessons and scenes that are shown now. Leaves out what units say on the
/// field, because that is random. Notes nothing once the battle is decided, because the player may
/// miss a scene that is shown then.
void Walk::noteTexts() {
    const GameEngine* battle = app().battle();
    if (battle && battle->isSettled()) return;
    forEachShown(game().stage, [&](const Node& node) {
        const auto* group = dynamic_cast<const Group*>(&node);
        if (!group || (node.name != "help" && node.name != "bubble")) return;
        if (battle && node.parent() == battle->mcEffectsContainer.get()) return;
        for (const Ref<Node>& child : group->children()) {
            const auto* text = dynamic_cast<const Text*>(child.get());
            // Remarks are left out, because they depend on what the player happens to do.
            if (text && text->name != "remark") noteText(text->text());
        }
    });
}

void Walk::noteText(const std::string& text) {
    // The same text is met again every few frames; this spares searching the tables for it each
    // time.
    const bool isNew = seenTexts_.insert(text).second;
    if (!isNew) return;
    // After a change of language, texts in the old language may still be shown, so both are
    // searched.
    for (const std::string_view language :
         {std::string_view(game().texts.language()), LANGUAGES.front().code}) {
        for (const auto& [key, words] : game().texts.table(language)) {
            // Several keys may have the same words. All of them are noted, since the screen
            // doesn't tell which one was used.
            if (words == text && key != "tapToContinue") notes_.told.insert(key);
        }
    }
}

/// The topmost object at `place` if it is a button that can be pressed now; otherwise null.
Ref<Node> Walk::buttonAt(Vec2 place) const {
    std::vector<Node::Hit> hits;
    game().stage.hitTest(place, hits);
    // Takes only objects that were hit exactly, not those that the touch just missed. If something
    // else lies on top, the button beneath doesn't count.
    const auto top = std::ranges::find(hits, 0, &Node::Hit::missedBy);
    if (top == hits.end()) return nullptr;
    const auto* button = dynamic_cast<const BtnNew*>(top->node.get());
    const bool canBePressed = button && !button->isDisabled() && !button->isNew();
    return canBePressed ? top->node : nullptr;
}

std::vector<Vec2> Walk::pressableButtons() const {
    std::vector<Vec2> places;
    forEachShown(game().stage, [&](const Node& node) {
        if (!dynamic_cast<const BtnNew*>(&node)) return;
        const Vec2 middle = node.contentBounds().centre();
        // A button whose middle is covered by something else is left out, because a tap there
        // wouldn't reach it.
        if (game().screen.visible().contains(middle) && buttonAt(middle).get() == &node)
            places.push_back(middle);
    });
    return places;
}

std::optional<Walk::ExpectedChange> Walk::expectChangeBy(Vec2 place) const {
    const Ref<Node> button = buttonAt(place);
    if (!button) return std::nullopt;
    const auto& layers = game().stage.children();
    const auto layer = std::ranges::find(layers, layerOf(*button), &Ref<Node>::get);
    const auto index = static_cast<std::size_t>(layer - layers.begin());
    return ExpectedChange{.button = button->name,
                          .layer = index,
                          .appearance = appearanceFrom(index),
                          .framesLeft = REACTION_TIME};
}

// Layers below the button's are left out, so that movement behind a window doesn't pass for a
// reaction. The number of layers is included, so opening or closing a window counts. Gems, energy,
// opened pages and quitting are added because they can change without a visible trace in these
// layers.
std::size_t Walk::appearanceFrom(std::size_t layer) const {
    const auto& layers = game().stage.children();
    std::size_t appearance = layers.size();
    mix(appearance, game().data.gems());
    mix(appearance, game().data.energy());
    mix(appearance, services.openedPages());
    mix(appearance, game().device.isQuitting());
    for (std::size_t i = layer; i < layers.size(); ++i) hashAppearance(appearance, *layers[i]);
    return appearance;
}

}  // namespace ravel::interrupter
