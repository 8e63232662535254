/*
 * Implements the phone, ads, store and notifier for a desktop and keeps them, with the local games
 * service, in one Parts object. The providers are handed out by completed before there is a game,
 * and serve later gives the game to the same objects; until then the phone, ads and store hold a
 * null game. A request opens a window on the game's stage, and the answer returns through the
 * callback that came with the request. Purchases also pass through a receipts file, while planned
 * reminders exist only in memory.
 */
#include "screens/desktop/DesktopServices.h"

#include "engine/Device.h"
#include "model/shop/Orders.h"
#include "screens/desktop/Banners.h"
#include "screens/desktop/DesktopWindows.h"
#include "screens/desktop/LocalGames.h"
#include "services/Localization.h"
#include "services/analytics/PriceTable.h"
#include "services/outside/Notifications.h"
#include "services/outside/Store.h"
#include "services/saves/LoadSave.h"
#include "services/saves/SaveValue.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

class DesktopPhone final : public Phone {
public:
    void serve(Game& game) { game_ = &game; }

    void composeMail(const Mail& mail) override {
        if (!game_->device.openURL(mailtoOf(mail))) apologise("fail_mail", mail.to);
    }
    void showRating() override { openURL(game_->settings.storePage); }

private:
    void presentAlert(const Alert& alert, const Answer<int>& answer) override {
        game_->stage.add<AlertWindow>(*game_, alert, answer);
    }
    void presentShare(const Share& share, const Answer<bool>& answer) override {
        game_->stage.add<ShareWindow>(*game_, share, answer);
    }
    bool openPage(const std::string& url) override {
        const bool isOpen = game_->device.openURL(url);
        if (!isOpen) apologise("fail_link", url);
        return isOpen;
    }
    void apologise(std::string_view textKey, const std::string& address) {
        // The title is left empty on purpose, because AlertWindow then puts its own "oops" text
        // there.
        showAlert(game_->scope, {.title = {}, .text = game_->texts.getText(textKey, {address})});
    }

    Game* game_ = nullptr;
};

class HouseAds final : public AdNetwork {
public:
    void serve(Game& game) { game_ = &game; }

private:
    bool isLoaded() const override { return true; }
    void present(const Answer<AdResult>& answer) override {
        // The old count is passed before it goes up, so the first ad is number 0. The count isn't
        // stored, so each start of the program begins with the same hero.
        game_->stage.add<HouseAd>(*game_, shownCount_++, answer);
    }

    void presentInterstitial(const Answer<>& answer) override {
        // The result is dropped, so the caller continues in the same way whether the ad was
        // watched to the end or closed early.
        present([answer](AdResult) { answer(); });
    }

    Game* game_ = nullptr;
    int shownCount_ = 0;
};

/// A store that asks like a real one, but charges nothing. It keeps its receipts in a file until
/// the game has acknowledged them.
class FreeStore final : public Store {
public:
    void serve(Game& game) {
        game_ = &game;
        const Json stored = game.saves.loadTable(FILE_NAME).value_or(Json());
        lastId_ = valueOr<Seconds>(stored, "last", 0);
        for (const auto& [id, product] : members(stored, "receipts"))
            receipts_[id] = valueOr<std::string>(product, "");
        // Older versions stored only a list of the products.
        const std::vector<std::string> products = textsAt(stored, "receipts");
        // Each listed product gets its own new id, so a product that is listed twice stays two
        // receipts.
        for (const std::string& product : products) addReceipt(product);
        // The converted receipts are written before any of them is confirmed, so the ids that the
        // game hears of are already in the file.
        if (!products.empty()) saveReceipts();
        for (const auto& [id, product] : receipts_) confirm({product, id});
    }

    bool isOffered(std::string_view product) const override {
        // The price table decides what is for sale: a product with a price of zero counts as not
        // offered, and priceText then returns an empty text.
        return game_->prices.storePrice(product) > 0;
    }
    std::string priceText(std::string_view product) const override {
        if (!isOffered(product)) return {};
        // The price is rounded to whole cents because a product such as 4.99 * 100 can land just
        // below 499, and cutting it off would lose a cent. From there on only integers are used:
        // 205 cents give 2 dollars and 5 cents, and the added zero makes that 2.05 instead of 2.5.
        const long totalCents = std::lround(game_->prices.storePrice(product) * 100);
        const long dollars = totalCents / 100;
        const long cents = totalCents % 100;
        const std::string point = game_->texts.getText("decimal_point");
        return game_->texts.getText("dollars", {std::to_string(dollars) + point +
                                                (cents < 10 ? "0" : "") + std::to_string(cents)});
    }

    /// A question that the player hasn't answered is forgotten when the game ends.
    bool mayStillConfirm(std::string_view) const override { return false; }
    void acknowledge(const std::string& receipt) override {
        // A receipt that is unknown or was already acknowledged changes nothing, so the file isn't
        // written again.
        const bool isKnown = receipts_.erase(receipt) > 0;
        if (isKnown) saveReceipts();
    }

private:
    static constexpr const char* FILE_NAME = "receipts.json";

    void charge(std::string_view product, const PaymentAnswer& answer) override {
        // The window calls this long after charge has returned, so the product is copied into a
        // string; the view could point to text that is gone by then.
        const auto finish = [this, answer, product = std::string(product)](bool isBought) {
            if (!isBought) return answer(Payment::Stopped, {});
            const std::string id = addReceipt(product);
            // The receipt is saved before the game hears of the payment. If the program ends
            // between the two steps, serve finds the receipt at the next start and confirms it.
            saveReceipts();
            answer(Payment::Paid, id);
        };
        game_->stage.add<PurchaseWindow>(*game_, nameOfOrdered(*game_, std::string(product)),
                                         priceText(product), finish);
    }
    /// The id is the current time, so that no id is used twice even if the file is lost.
    std::string addReceipt(std::string_view product) {
        // Two purchases in the same second, or a clock that was set back, still get rising ids: if
        // the last id is 1000 and the time is 1000 or 990, the next id is 1001.
        lastId_ = std::max(lastId_ + 1, game_->calendar.now());
        const std::string id = std::to_string(lastId_);
        receipts_[id] = product;
        return id;
    }
    void saveReceipts() const {
        // The last id is stored beside the receipts because they disappear once acknowledged, and
        // the ids must go on rising after a restart.
        game_->saves.saveTable({{"last", lastId_}, {"receipts", receipts_}}, FILE_NAME);
    }

    Game* game_ = nullptr;
    std::map<std::string, std::string> receipts_;  // product by receipt id
    Seconds lastId_ = 0;
};

class BannerNotifier final : public Notifier {
public:
    void serve(Game& game, Banners& banners) {
        game.scope.every(ms(1000), [this, &game, &banners] {
            const Seconds now = game.calendar.now();
            // The map is sorted by time, so the loop takes due messages from the front and stops
            // at the first one that lies ahead. Several can fall due within one tick.
            while (!planned_.empty() && planned_.begin()->first <= now) {
                const auto& [time, message] = *planned_.begin();
                // If the computer has slept for long, the message may no longer be true, so it
                // isn't shown.
                const Seconds delay = now - time;
                if (delay < MAX_DELAY) banners.show({.icon = "notification", .text = message});
                // The entry is erased last because time and message refer into it. It goes whether
                // or not it was shown; otherwise the loop would never end.
                planned_.erase(planned_.begin());
            }
        });
    }

    void schedule(Seconds time, const std::string& message) override {
        planned_.emplace(time, message);
    }
    void cancelAll() override { planned_.clear(); }

private:
    static constexpr Seconds MAX_DELAY = 10 * MINUTE;
    // A multimap keeps messages that are planned for the same second, where a map would drop all
    // but the first.
    std::multimap<Seconds, std::string> planned_;
};

}  // namespace

struct DesktopServices::Parts {
    // Banners needs a reference to the game, which doesn't exist when Parts is created, so it
    // stays empty until serve.
    std::optional<Banners> banners;
    DesktopPhone phone;
    HouseAds ads;
    FreeStore store;
    BannerNotifier notifier;
    LocalGames games;
};

DesktopServices::DesktopServices() : parts_(std::make_unique<Parts>()) {}
// Defined here because the unique_ptr can delete Parts only where that type is complete, and the
// header merely declares it.
DesktopServices::~DesktopServices() = default;

Platform DesktopServices::completed(Platform platform) {
    Providers& providers = platform.providers;
    // A provider that the platform already has is kept. The others become plain pointers into
    // Parts, which owns the objects.
    if (!providers.phone) providers.phone = &parts_->phone;
    if (!providers.ads) providers.ads = &parts_->ads;
    if (!providers.store) providers.store = &parts_->store;
    if (!providers.notifier) providers.notifier = &parts_->notifier;
    if (!providers.gamesService) providers.gamesService = &parts_->games;
    return platform;
}

void DesktopServices::serve(Game& game) {
    // The banners must exist before the notifier is served, because its timer keeps a reference to
    // them.
    Banners& banners = parts_->banners.emplace(game);
    parts_->phone.serve(game);
    parts_->ads.serve(game);
    parts_->store.serve(game);
    parts_->notifier.serve(game, banners);
    parts_->games.serve(game);
}

}  // namespace ravel
