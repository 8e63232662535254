// Those outside the game: a film and a store that answer when it suits them, at once, late, twice
// or never; and a machine that counts what it has to open.
#pragma once

#include "engine/Device.h"
#include "services/outside/AdNetwork.h"
#include "services/outside/Store.h"

namespace ravel {

class Game;
struct Platform;

enum class Manner { Prompt, Late, Twice, Never };

class Strangers {
public:
    void serve(Platform& platform);
    void frame(Game& game);
    /// Pages and letters, which the player sees outside the game.
    int openedPages() const { return machine_.openedPages; }

    Manner manner = Manner::Prompt;

private:
    class Films final : public AdNetwork {
    public:
        explicit Films(Strangers& all) : all_(all) {}
        bool isReady() const override { return !isShowing(); }

    private:
        void present(const Answer<AdResult>& answer) override;
        Strangers& all_;
    };
    class Till final : public Store {
    public:
        explicit Till(Strangers& all) : all_(all) {}
        bool isOffered(std::string_view product) const override;
        std::string priceText(std::string_view product) const override;

    private:
        void charge(std::string_view product, const Answer<Payment>& answer) override;
        Strangers& all_;
    };
    struct Machine final : Device {
        bool openURL(const std::string&) override { return ++openedPages > 0; }
        int openedPages = 0;
    };
    struct Later {
        int frames;
        Callback answer;
    };

    void answer(const Callback& callback);

    Films films_{*this};
    Till till_{*this};
    Machine machine_;
    Game* game_ = nullptr;
    std::vector<Later> waiting_;
};

}  // namespace ravel
