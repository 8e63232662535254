/*
 * Remembers which story pages the player has found, offers a new one as a note at the edge of the
 * screen, and shows pages in a window. `showNote` enters the page in `found_`, which the section
 * registered by `begin` writes to the save. Touching the note opens `NotesMenu`, which turns
 * through the result of `found` and has each page drawn by `getStoryPage`. Page contents come from
 * `lines_`, so `begin` must run before any page is looked up.
 */
#include "levels/StoryManager.h"

#include "battle/EdgeRoom.h"
#include "battle/GameEngine.h"
#include "battle/Waves.h"
#include "battle/hud/EnemysShowIcon.h"
#include "services/Localization.h"
#include "services/saves/LoadSave.h"
#include "services/saves/SaveValue.h"
#include "ui/Edges.h"
#include "ui/Sizes.h"

namespace ravel {
namespace {

constexpr Vec2 PAPER{640, 600};
constexpr float FADE_DISTANCE = 200;  // how far the finger moves until the page is invisible
constexpr Duration FADE = ms(500);
constexpr float NOTE_Y = 400;
constexpr float OUT_OF_VIEW = -50;  // x of the note while it is hidden

void addPicture(Game& game, Group& page, const Record& record) {
    const auto image = page.addAt<Image>(record.get<Vec2>("at"),
                                         game.pictures.get(record.get<std::string>("image")));
    image->setScale(record.get("scale", 1.F));
    image->rotation = record.get("rotation", 0.F);
    record.expectNoMoreKeys();
}

void addWords(Game& game, Group& page, const Record& record) {
    const auto room = record.get<Vec2>("room");
    const auto words = page.addAt<Text>(record.get<Vec2>("at"),
                                        game.texts.getText(record.get<std::string>("text")),
                                        game.texts.brown(record.get<float>("size"))
                                            .wrapped(room.x)
                                            .evened()
                                            .fitted(room.x, room.y));
    words->rotation = record.get("rotation", 0.F);
    record.expectNoMoreKeys();
}

}  // namespace

void StoryManager::begin(const std::string& dataFolder, LoadSave& saves) {
    lines_ = Record::load(dataFolder + "/notes.json");
    const auto write = [this](Json& record) {
        // Once `read` has run, the pages of the old "story" are in `found_`, so they move to the
        // part "save" here.
        for (const char* old : {"story", "unreadNotes"}) record.erase(old);
        Json& lines = objectAt(objectAt(record, "save"), "story");
        for (const auto& [line, pages] : found_) lines[line] = pages;
    };
    const auto read = [this](const Json& record) {
        // Loading replaces the whole state. Without this, pages of the save loaded before would
        // mix with the new ones.
        found_.clear();
        // Older saves store the pages directly in `record` instead of in its part "save".
        for (const Json* owner : {&record, &member(record, "save")}) {
            const Json& lines = member(*owner, "story");
            for (const auto& [line, pages] : members(*owner, "story")) {
                for (const Json& page : entries(lines, line)) {
                    // `newStory` skips a page that both places contain, and entries that aren't
                    // whole numbers are ignored.
                    if (page.is_number_integer()) newStory(line, page.get<int>());
                }
            }
        }
    };
    // The third function resets by reading an empty record, which leaves `found_` empty. All three
    // functions keep `this`, so the manager must stay in place as long as `saves` can call them.
    saves.addSection({write, read, [read] { read({}); }});
}

bool StoryManager::newStory(const std::string& line, int page) {
    std::vector<int>& pages = found_[line];
    if (std::ranges::find(pages, page) != pages.end()) return false;
    pages.push_back(page);
    return true;
}

std::vector<int> StoryManager::found(const std::string& line) const {
    const auto all = found_.find(line);
    if (all == found_.end()) return {};
    std::vector<int> pages = all->second;
    // Filters only the copy, so `found_`, and with it the save, keeps pages without content.
    std::erase_if(pages, [&](int page) { return !contentOf(line, page); });
    return pages;
}

std::optional<Record> StoryManager::contentOf(const std::string& line, int page) const {
    const auto pages = lines_.find(line);
    return pages ? pages->find(std::to_string(page)) : std::nullopt;
}

void showNote(GameEngine& battle, const std::string& line, int page) {
    Game& game = battle.game;
    auto& stories = game.shared<StoryManager>();
    // The page is stored before the checks below, so it counts as found even if no note appears
    // for it.
    if (!stories.newStory(line, page)) return game.log.warning("STORY ALREADY SHOWED BEFORE");
    if (!stories.contentOf(line, page))
        return game.log.warning("ERROR!!! NO STORY LINE " + line + ", page " +
                                std::to_string(page));
    if (battle.mcMenuContainer->find("found page")) return;
    // The slot is placed on the screen while the note moves inside it. This way the slide and a
    // new placement don't overwrite each other's x.
    const auto slot = battle.scope.own(battle.mcMenuContainer->add<Scoped<>>(battle.scope));
    slot->name = "found page";
    const float distanceFromEdge = hasSides(game.screen) ? 80 : 50;
    const auto note =
        slot->addAt<BtnNew>({distanceFromEdge, 0}, game, "timeContriller/Note", Callback());
    battle.room.take(slot, ScreenRoom::Use::Staying, note->bounds());
    const auto moveToFreePlace = [&battle, &slot = *slot, distanceFromEdge,
                                  size = note->bounds().size()] {
        const float edge = battle.game.screen.left() + battle.game.screen.SAFE_X;
        // The free height is looked up at the note's own x, which lies `distanceFromEdge` to the
        // right of the slot.
        slot.setPosition({edge, freeHeight(battle, slot, {edge + distanceFromEdge, NOTE_Y}, size)});
    };
    followScreen(game, *slot, moveToFreePlace);
    battle.waves().icons().placed.connect(slot->scope, moveToFreePlace);
    battle.scope.tweenFrom(note, ms(1000), {.x = OUT_OF_VIEW}, {.ease = Ease::inBack});
    // Pulses without end, starting after 1000 ms, when the note has finished sliding in.
    battle.scope.tween(note, ms(750), {.scale = 0.9F},
                       {.delay = 1000, .runs = Motion::FOR_EVER, .isPingPong = true});
    note->returnFunction = [&battle, line, page, &note = *note] {
        note.disable();
        // Ends the endless pulse, and also the slide in if it is still running, since that would
        // compete with the slide out for x.
        note.stopTweens();
        battle.scope
            .tween(note.shared_from_this(), ms(500), {.x = OUT_OF_VIEW}, {.ease = Ease::inBack})
            .then([&slot = *note.parent()] { slot.removeSelf(); });
        battle.mcTopMenuLevel->add<NotesMenu>(battle.game, line, page, battle.pauseGame());
    };
}

Ref<Group> getStoryPage(Game& game, const std::string& line, int page) {
    const auto group = std::make_shared<Group>();
    // An unknown page yields an empty group instead of an error, since both lists below default to
    // empty.
    const Record data = game.shared<StoryManager>().contentOf(line, page).value_or(Record());
    for (const Record& image : data.get("images", std::vector<Record>()))
        addPicture(game, *group, image);
    for (const Record& text : data.get("texts", std::vector<Record>()))
        addWords(game, *group, text);
    return group;
}

NotesMenu::NotesMenu(Game& game, std::string line, int page, Token pause)
    : Window(game, PAPER, {}, {.way = Opening::Way::Fades, .sounds = SILENT}),
      line_(std::move(line)),
      pause_(std::move(pause)) {
    const auto paper = body->add<TouchArea>();
    paper->onTouch([this](const Touch& touch) {
        dragPage(touch);
        return true;
    });
    addCloseButton()->sound.clear();
    showPage(page);
}

/// The page fades while a finger drags it sideways. When the finger is lifted, the next page is
/// shown, or the previous one after a long drag to the right.
void NotesMenu::dragPage(const Touch& touch) {
    const float distance = touch.point.x - touch.start.x;
    // Stays at 1 or above up to a distance of 100, then falls: 0.5 at 150 and 0 at 200. So only a
    // drag of more than 150 to the right turns back; a plain tap turns forward.
    const float opacity = std::max(0.F, FADE_DISTANCE - std::abs(distance)) / (FADE_DISTANCE / 2);
    const bool isTurnedBack = opacity < 0.5F && distance > 0;
    if (touch.isMoved()) page_->alpha = std::min(1.F, opacity);
    if (touch.isEnded()) turnPage(isTurnedBack ? -1 : 1);
    if (touch.phase == Touch::Phase::Cancelled) page_->alpha = 1;
}

/// Shows the next or the previous page that was found. After the last one comes the first.
void NotesMenu::turnPage(int step) {
    const std::vector<int> pages = game.shared<StoryManager>().found(line_);
    if (pages.empty()) return;
    const int count = static_cast<int>(pages.size());
    const int shownIndex = static_cast<int>(std::ranges::find(pages, shown_) - pages.begin());
    // Adding `count` keeps the left side of % from being negative: from the first of three pages,
    // a step of -1 gives (0 - 1 + 3) % 3 = 2, the last one.
    const int nextIndex = (shownIndex + step + count) % count;
    showPage(pages[nextIndex]);
}

void NotesMenu::showPage(int page) {
    // On the first call, from the constructor, there is no old page. Later the old page's fade in
    // is stopped before it fades out, and the callback holds it until it is removed, because
    // `page_` already points to the new page by then.
    if (page_) {
        page_->stopTweens();
        scope.tween(page_, FADE, {.alpha = 0}).then([old = page_] { old->removeSelf(); });
        // During the fade both pages are in `body`; only the new one shall be found by name.
        page_->name.clear();
    }
    shown_ = page;
    page_ = getStoryPage(game, line_, page);
    page_->name = "page " + std::to_string(page);
    // Inserting at 1 pushes the old page up, so it fades out on top of the new one.
    body->insert(page_, 1);
    scope.tweenFrom(page_, FADE, {.alpha = 0.1F});
}

}  // namespace ravel
