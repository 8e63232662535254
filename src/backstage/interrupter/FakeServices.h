// Ads, a store and a device for the interrupter. Their answers can come at once, late, twice or
// never. They outlast the program, since a store may also answer after a restart.
#pragma once

#include <functional>
#include <map>
#include <set>

#include "engine/Device.h"
#include "services/outside/AdNetwork.h"
#include "services/outside/Store.h"

namespace ravel {
class Game;
struct Platform;
}  // namespace ravel

namespace ravel::interrupter {

enum class AnswerMode {
    Prompt,
    Late,  ///< the next answer comes after the game has stopped waiting for it
    Held,  ///< the next answer waits for `answerHeld`
    Twice,
    Never,
};

class FakeServices {
public:
    /// Serves a new program: answers come promptly again, and those of earlier ads are dropped.
    void attachTo(Platform& platform);
    void step(Game& game);
    /// How often the game has opened a web page or an email.
    int openedPages() const { return device_.openedPages; }

    void answerHeld();
    /// True if an answer will still come.
    bool isBusy() const;
    /// Ads and purchases requested since the first program.
    int requests() const { return requests_; }
    /// True if the game hasn't acknowledged all payments. Each new program hears of the others
    /// again.
    bool hasReceipts() const { return !receipts_.empty(); }

    AnswerMode answerMode = AnswerMode::Prompt;
    /// If true, selling a product a second time is an error.
    bool isSoldOnce = false;
    /// Calls `answer`, and may check what it changes. `isRepeated` if the game has had this answer
    /// before.
    std::function<void(const Callback& answer, bool isRepeated)> deliver;

private:
    class FakeAds final : public AdNetwork {
    public:
        explicit FakeAds(FakeServices& all) : all_(all) {}

    private:
        bool isLoaded() const override { return isLoaded_; }
        void present(const Answer<AdResult>& answer) override;
        FakeServices& all_;
        bool isLoaded_ = true;
    };
    class FakeStore final : public Store {
    public:
        explicit FakeStore(FakeServices& all) : all_(all) {}
        bool isOffered(std::string_view product) const override;
        std::string priceText(std::string_view product) const override;
        void acknowledge(const std::string& receipt) override { all_.receipts_.erase(receipt); }
        using Store::confirm;

    private:
        void charge(std::string_view product, const PaymentAnswer& answer) override;
        FakeServices& all_;
    };
    struct FakeDevice final : Device {
        bool openURL(const std::string&) override { return ++openedPages > 0; }
        int openedPages = 0;
    };
    struct PendingAnswer {
        int frames;
        Callback answer;
        Receipt receipt{};  ///< of a purchase; empty for an ad
    };

    void answer(const Callback& callback, const Receipt& receipt = {});
    Callback deliveryOf(const Callback& callback, bool isRepeated);

    std::optional<FakeAds> ads_;
    std::optional<FakeStore> store_;
    FakeDevice device_;
    Game* game_ = nullptr;
    std::vector<PendingAnswer> pending_;
    std::set<std::string> paid_;
    std::map<std::string, Receipt> receipts_;  // by id; those that the game hasn't acknowledged
    int requests_ = 0;
};

}  // namespace ravel::interrupter
