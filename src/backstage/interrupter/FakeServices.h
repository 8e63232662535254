// What a phone offers, as the interrupter has it: films and a store that answer at once, late,
// twice or never, and a device that counts what it has to open. They outlast the program, since a
// store also answers in a later one.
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

enum class Manner {
    Prompt,
    Late,  ///< the next answer comes after the game has lost its patience
    Held,  ///< the next answer waits for `answerHeld`
    Twice,
    Never,
};

class FakeServices {
public:
    /// To a program that begins. They are prompt again, and nobody watches its films any more.
    void serve(Platform& platform);
    void frame(Game& game);
    /// Pages and letters, which the player sees outside the game.
    int openedPages() const { return machine_.openedPages; }

    void answerHeld();
    /// Whether an answer is on its way.
    bool isBusy() const;
    /// Since the first program.
    int questions() const { return questions_; }
    /// Of payments that the game has not acknowledged; each program hears of them again.
    bool hasReceipts() const { return !receipts_.empty(); }

    Manner manner = Manner::Prompt;
    /// What is sold here exists only once: it is a fault to sell it again.
    bool isOnceOnly = false;
    /// Gives each answer, and may look at what comes of it. An echo says for a second time what the
    /// game knows.
    std::function<void(const Callback& answer, bool isEcho)> witness;

private:
    class Films final : public AdNetwork {
    public:
        explicit Films(FakeServices& all) : all_(all) {}

    private:
        bool isLoaded() const override { return isLoaded_; }
        void present(const Answer<AdResult>& answer) override;
        FakeServices& all_;
        bool isLoaded_ = true;
    };
    class Till final : public Store {
    public:
        explicit Till(FakeServices& all) : all_(all) {}
        bool isOffered(std::string_view product) const override;
        std::string priceText(std::string_view product) const override;
        void acknowledge(const std::string& receipt) override { all_.receipts_.erase(receipt); }
        using Store::confirm;

    private:
        void charge(std::string_view product, const PaymentAnswer& answer) override;
        FakeServices& all_;
    };
    struct Machine final : Device {
        bool openURL(const std::string&) override { return ++openedPages > 0; }
        int openedPages = 0;
    };
    struct Later {
        int frames;
        Callback answer;
        Receipt receipt{};  ///< of what is paid for; empty: a film
    };

    void answer(const Callback& callback, const Receipt& receipt = {});
    Callback witnessed(const Callback& callback, bool isEcho);

    std::optional<Films> films_;
    std::optional<Till> till_;
    Machine machine_;
    Game* game_ = nullptr;
    std::vector<Later> waiting_;
    std::set<std::string> paid_;
    std::map<std::string, Receipt> receipts_;  // by their ids
    int questions_ = 0;
};

}  // namespace ravel::interrupter
