// What the player gets for gems, money or an ad. A `Grant` is the part that changes the game. It
// contains only a plain function and values, so that it still works if the window that sold it was
// closed meanwhile. A `Deed` adds what the window draws afterwards.
#pragma once

#include <functional>
#include <tuple>
#include <type_traits>

#include "engine/Scope.h"

namespace ravel {

class Game;

/// A function, or a lambda without captures.
template <class T>
concept PlainFunction = std::is_empty_v<T> || std::is_function_v<std::remove_pointer_t<T>>;

/// Any type except pointers. The object that a pointer refers to may be destroyed before the ad
/// ends.
template <class T>
concept PlainValue = PlainFunction<T> || (std::copyable<T> && !std::is_pointer_v<T> &&
                                          !requires(const T& value) { value.get(); } &&
                                          !requires(const T& value) { value.lock(); });

/// For example, `Grant(skipQuest, level)` calls `skipQuest(game, level)`.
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

/// Wraps `draw` in a function that returns false if `widget` no longer exists.
template <class Draw>
auto ifThere(Scope& widget, Draw draw) {
    const auto seen = [draw = std::move(draw)](bool& isThere, const auto&... what) mutable {
        isThere = true;
        draw(what...);
    };
    return [guarded = widget.whileActive(seen)](const auto&... what) mutable {
        bool isThere = false;
        guarded(isThere, what...);
        return isThere;
    };
}

class Deed {
public:
    /// Draws the result. Returns false if the widget that would show it no longer exists.
    using Show = std::function<bool()>;

    template <class Result>
    Deed(Grant<Result> grant)
        : do_([grant = std::move(grant)](Game& game) {
              grant(game);
              return [] { return true; };  // nothing to draw
          }) {}

    /// After the grant, `show` is called with its result, if `widget` still exists.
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

    /// For purchases that are only useful in one battle: nothing is given if the battle has ended.
    static Deed within(Scope& battle, Callback give) {
        return Deed([give = Callback(battle.whileActive(std::move(give)))](Game&) {
            return [give] {
                give();
                return true;
            };
        });
    }

    /// Returns a copy that draws something more afterwards.
    Deed showing(Scope& widget, Callback show) const {
        return Deed([first = *this, show = ifThere(widget, std::move(show))](Game& game) {
            return [showFirst = first(game), show]() mutable {
                const bool isSeen = showFirst();
                show();
                return isSeen;
            };
        });
    }

    /// Returns a copy that does nothing if `isWanted` returns false or an empty value at the time
    /// of payment.
    template <class Answer>
    Deed onlyIf(Grant<Answer> isWanted) const {
        return Deed([isWanted = std::move(isWanted), wanted = *this](Game& game) {
            return isWanted(game) ? wanted(game) : Show([] { return true; });
        });
    }

    /// Grants the purchase and returns the function that draws it. Call that function after saving.
    [[nodiscard]] Show operator()(Game& game) const { return do_(game); }

private:
    using Do = std::function<Show(Game&)>;
    explicit Deed(Do action) : do_(std::move(action)) {}

    Do do_;
};

}  // namespace ravel
