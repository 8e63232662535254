// Asks for a gift code and hands out what it is worth: first the cards, then the words that come
// with them. While the server thinks about it, it can't be closed.
#pragma once

#include "engine/Task.h"
#include "screens/online/EntryWindow.h"

namespace ravel {

struct BackEndReply;

class PromoMenu final : public EntryWindow {
public:
    /// `onDone` is called once, when a code has had its showAnswer.
    explicit PromoMenu(Game& game, Callback onDone = {});

private:
    void submit(const std::string& text) override;
    Task showAnswer(BackEndReply reply);
    Wait failureShown(const BackEndReply& reply);

    Callback onDone_;
};

}  // namespace ravel
