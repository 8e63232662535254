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

/// A code that nobody knows is answered with nothing at all.
bool isEmpty(const Record& data) {
    try {
        return data.members().empty();
    } catch (const DataError&) {
        return true;
    }
}

}  // namespace

PromoMenu::PromoMenu(Game& game, Callback onDone)
    : EntryWindow(game, game.texts.getText("enter_promo_name"), "promo code"),
      onDone_(std::move(onDone)) {
    name = "gift code";
}

void PromoMenu::submit(const std::string& text) {
    if (text.empty()) return close();
    ok->lock();
    allowClosing(false);
    game.backEnd.publishEvent(scope, "CHECK_GIFT", Record().with("ID", text),
                              [this](const BackEndReply& reply) { scope.start(answer(reply)); });
}

Task PromoMenu::answer(BackEndReply reply) {
    const auto shown = [](const auto& open) {
        return Wait([open](Scope& waiting, const Callback& done) { open(waiting.guard(done)); });
    };
    if (reply.isError()) {
        co_await shown(
            [this, reply](const Callback& done) { tellOfServer(game, *this, reply, done); });
    } else if (isEmpty(reply.data)) {
        co_await shown([this](const Callback& done) {
            add<InfoMenu>(game, "", game.texts.getText("promo_incorrect"), done);
        });
    }
    const auto cards = payGifts(game, reply.field<Texts>("PRIZE").value_or(Texts{}));
    if (!cards.empty()) {
        co_await shown([this, cards](const Callback& done) {
            game.stage.add<ShowCardsMenu>(game, cards, done);
        });
    }
    Story story;
    for (const std::string& text : reply.field<Texts>("TEXTS").value_or(Texts{}))
        story.push_back({.text = text, .anim = "HelpKnightShocked", .isLeft = false});
    if (!story.empty()) {
        const Task told = showStory(game, std::static_pointer_cast<Group>(shared_from_this()),
                                    story, {.isSimpleText = true});
        co_await told;
    }
    close();
    if (onDone_) onDone_();
}

}  // namespace ravel
