// What a phone offers, as the interrupter has it: films and a store that answer at once, late,
// twice or never, and a device that counts what it has to open. They outlast the program, since a
// store also answers in a later one.
#pragma once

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
    Late,  ///< the next answer comes after the game has lost its patience
    Held,  ///< the next answer waits for `answerHeld`
    Twice,
    Never,
};

class FakeServices {
public:
    /// To a program that begins. They are prompt again, and nobody watches its films any more.
    void attachTo(Platform& platform);
    void step(Game& game);
    /// Pages and letters, which the player sees outside the game.
    int openedPages() const { return device_.openedPages; }

    void answerHeld();
    /// Whether an answer is on its way.
    bool isBusy() const;
    /// Since the first program.
    int requests() const { return requests_; }
    /// Of payments that the game has not acknowledged; each program hears of them again.
    bool hasReceipts() const { return !receipts_.empty(); }

    AnswerMode answerMode = AnswerMode::Prompt;
    /// What is sold here exists only once: it is a fault to sell it again.
    bool isSoldOnce = false;
    /// Gives each answer, and may look at what comes of it. An echo says for a second time what the
    /// game knows.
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
        Receipt receipt{};  ///< of what is paid for; empty: a film
    };

    void answer(const Callback& callback, const Receipt& receipt = {});
    Callback delivered(const Callback& callback, bool isRepeated);

    std::optional<FakeAds> ads_;
    std::optional<FakeStore> store_;
    FakeDevice device_;
    Game* game_ = nullptr;
    std::vector<PendingAnswer> pending_;
    std::set<std::string> paid_;
    std::map<std::string, Receipt> receipts_;  // by their ids
    int requests_ = 0;
};

}  // namespace ravel::interrupter
