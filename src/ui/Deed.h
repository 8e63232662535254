// What the player gets for what he pays, be it gems, money or a film. A `Grant` gives it: a plain
// function of the game and of values, so it can't end with the window that sold it. Only what is
// drawn afterwards belongs to that window.
#pragma once

#include <functional>
#include <tuple>
#include <type_traits>

#include "engine/Scope.h"

namespace ravel {

class Game;

/// A function, or a lambda that captures nothing.
template <class T>
concept PlainFunction = std::is_empty_v<T> || std::is_function_v<std::remove_pointer_t<T>>;

/// No pointer to an object, of whatever kind: that may have gone when the film ends.
template <class T>
concept PlainValue = PlainFunction<T> || (std::copyable<T> && !std::is_pointer_v<T> &&
                                          !requires(const T& value) { value.get(); } &&
                                          !requires(const T& value) { value.lock(); });

/// `Grant(skipQuest, level)` calls `skipQuest(game, level)`.
template <class Result>
class Grant {
public:
    template <PlainFunction Give, PlainValue... Values>
    explicit Grant(Give give, Values... values)
        : give_([give, values...](Game& game) { return give(game, values...); }) {}

    Result operator()(Game& game) const { return give_(game); }

private:
    std::function<Result(Game&)> give_;
};

template <class Give, class... Values>
Grant(Give, Values...) -> Grant<std::invoke_result_t<Give, Game&, const Values&...>>;

/// `draw`, made to answer whether `widget` was still there for it.
template <class Draw>
auto ifThere(Scope& widget, Draw draw) {
    const auto seen = [draw = std::move(draw)](bool& isThere, const auto&... what) mutable {
        isThere = true;
        draw(what...);
    };
    return [guarded = widget.guard(seen)](const auto&... what) mutable {
        bool isThere = false;
        guarded(isThere, what...);
        return isThere;
    };
}

class Deed {
public:
    /// Draws what was given; false if the widget that was to show it has gone.
    using Show = std::function<bool()>;

    template <class Result>
    Deed(Grant<Result> grant)
        : do_([grant = std::move(grant)](Game& game) {
              grant(game);
              return [] { return true; };  // there is nothing to draw
          }) {}

    /// `show` draws it with what the grant has answered, if `widget` is still there.
    template <class Result, class Draw>
    Deed(Grant<Result> grant, Scope& widget, Draw show)
        : do_([grant = std::move(grant), show = ifThere(widget, std::move(show))](Game& game) {
              if constexpr (std::is_void_v<Result>) {
                  grant(game);
                  return Show(show);
              } else {
                  return Show([show, result = grant(game)]() mutable { return show(result); });
              }
          }) {}

    /// What is bought for one battle: it is given only while that lasts.
    static Deed within(Scope& battle, Callback give) {
        return Deed([give = Callback(battle.guard(std::move(give)))](Game&) {
            return [give] {
                give();
                return true;
            };
        });
    }

    /// The same deed, with more to draw afterwards.
    Deed showing(Scope& widget, Callback show) const {
        return Deed([first = *this, show = ifThere(widget, std::move(show))](Game& game) {
            return [showFirst = first(game), show]() mutable {
                const bool isSeen = showFirst();
                show();
                return isSeen;
            };
        });
    }

    /// The same deed, done only if `isWanted` still answers something true when it is paid for.
    template <class Answer>
    Deed onlyIf(Grant<Answer> isWanted) const {
        return Deed([isWanted = std::move(isWanted), wanted = *this](Game& game) {
            return isWanted(game) ? wanted(game) : Show([] { return true; });
        });
    }

    /// Gives it, once for each call, and answers what shows it: to be called when all is saved.
    [[nodiscard]] Show operator()(Game& game) const { return do_(game); }

private:
    using Do = std::function<Show(Game&)>;
    explicit Deed(Do action) : do_(std::move(action)) {}

    Do do_;
};

}  // namespace ravel
