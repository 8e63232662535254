/*
 * Sends the typed code to the server and plays the answer as a chain of windows. The reply starts
 * `showAnswer`, a coroutine that waits for each window to finish before it opens the next. A
 * failure takes the same path after its message, so closing and `onDone_` come last in both cases.
 */
#include "screens/online/PromoMenu.h"

#include "model/online/Gifts.h"
#include "screens/cards/ShowCardsMenu.h"
#include "screens/online/ServerNotice.h"
#include "services/Localization.h"
#include "services/online/BackEndClient.h"
#include "ui/StoryShower.h"

namespace ravel {
namespace {

using Texts = std::vector<std::string>;

/// The server answers an unknown code with an empty reply.
bool isEmpty(const Record& data) {
    // Data whose members can't be read counts as empty too, so the player sees a message instead
    // of an exception ending the task.
    try {
        return data.members().empty();
    } catch (const DataError&) {
        return true;
    }
}

}  // namespace

PromoMenu::PromoMenu(Game& game, Callback onDone)
    : EntryWindow(game, game.texts.getText("enter_promo_name"), game.texts.getText("your_code")),
      onDone_(std::move(onDone)) {
    name = "gift code";
}

void PromoMenu::submit(const std::string& text) {
    if (text.empty()) return close();
    // Keeps the same code from being sent twice while the answer is under way.
    ok->lock();
    allowClosing(false);
    game.backEnd.publishEvent(
        scope, "CHECK_GIFT", Record().with("ID", text),
        [this](const BackEndReply& reply) { scope.start(showAnswer(reply)); });
}

Wait PromoMenu::failureShown(const BackEndReply& reply) {
    return Wait([this, reply](Scope& waiting, const Callback& done) {
        if (reply.isError()) return tellOfServer(game, *this, reply, waiting.whileActive(done));
        add<InfoMenu>(game, "", game.texts.getText("promo_incorrect"), waiting.whileActive(done));
    });
}

// The reply is taken by value, because the coroutine still reads it after it has been suspended.
Task PromoMenu::showAnswer(BackEndReply reply) {
    if (reply.isError() || isEmpty(reply.data)) co_await failureShown(reply);
    // A missing list counts as an empty one, so a failed reply without prizes passes through here
    // with nothing to grant.
    const auto cards = payGifts(game, reply.field<Texts>("PRIZE").value_or(Texts{}));
    co_await cardsShown(game, cards);
    Story story;
    for (const std::string& text : reply.field<Texts>("TEXTS").value_or(Texts{}))
        story.push_back({.text = text, .anim = "HelpKnightShocked", .isLeft = false});
    if (!story.empty()) {
        co_await showStory(game, std::static_pointer_cast<Group>(shared_from_this()), story,
                           {.isSimpleText = true});
    }
    close();
    if (onDone_) onDone_();
}

}  // namespace ravel
