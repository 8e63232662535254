// Asks for a gift code and grants the gifts: first it shows the cards, then the texts that come
// with them. Once the code is sent, the player can't close the window; it closes by itself.
#pragma once

#include "engine/Task.h"
#include "screens/online/EntryWindow.h"

namespace ravel {

struct BackEndReply;

class PromoMenu final : public EntryWindow {
public:
    /// `onDone` is called after the gifts or the error have been shown.
    explicit PromoMenu(Game& game, Callback onDone = {});

private:
    void submit(const std::string& text) override;
    Task showAnswer(BackEndReply reply);
    Wait failureShown(const BackEndReply& reply);

    Callback onDone_;
};

}  // namespace ravel
