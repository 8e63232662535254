#include "engine/Image.h"

#include <stdexcept>

#include "engine/DrawList.h"

namespace ravel {
namespace {

/// One axis of a stretched picture: four cuts, where they are shown and where they lie on the page.
struct Cuts {
    std::array<float, 4> shown;
    std::array<float, 4> source;
};

struct Span {
    float from, to;
};

Cuts cut(float length, Span frame, Span shown, Span source, Span fixed, float density) {
    const float half = length / 2;
    const float squeeze = std::min(1.F, length / std::max(1.F, fixed.from + fixed.to));
    const Span middle{std::clamp(frame.from + fixed.from, shown.from, shown.to),
                      std::clamp(frame.to - fixed.to, shown.from, shown.to)};
    const auto fromStart = [&](float at) { return -half + (at - frame.from) * squeeze; };
    const auto fromEnd = [&](float at) { return half - (frame.to - at) * squeeze; };
    const auto onPage = [&](float at) { return source.from + (at - shown.from) * density; };
    return {{fromStart(shown.from), fromStart(middle.from), fromEnd(middle.to), fromEnd(shown.to)},
            {source.from, onPage(middle.from), onPage(middle.to), source.to}};
}

}  // namespace

void Image::setSize(Vec2 size) {
    xScale = size.x / picture_->frame.width();
    yScale = size.y / picture_->frame.height();
}

void Image::draw(DrawList& list, const Paint& paint) const { list.picture(*picture_, paint); }

Rect Panel::localBounds() const {
    const Vec2 own = picture().frame.size();
    return Rect::around({}, {size.x > 0 ? size.x : own.x, size.y > 0 ? size.y : own.y});
}

void Panel::draw(DrawList& list, const Paint& paint) const {
    const Picture& whole = picture();
    const auto across = [](const Rect& box) { return Span{box.left, box.right}; };
    const auto down = [](const Rect& box) { return Span{box.top, box.bottom}; };
    const auto cuts = [&](float length, auto axis) {
        return cut(length, axis(whole.frame), axis(whole.shown), axis(whole.source),
                   axis(whole.slices), whole.density);
    };
    const Cuts columns = cuts(localBounds().width(), across);
    const Cuts rows = cuts(localBounds().height(), down);

    const Ink ink(paint);
    const auto corner = [&](std::size_t column, std::size_t row) {
        return list.textured(*whole.page, {columns.source[column], rows.source[row]},
                             paint.transform * Vec2{columns.shown[column], rows.shown[row]}, ink);
    };
    for (std::size_t row = 0; row < 3; ++row) {
        for (std::size_t column = 0; column < 3; ++column) {
            list.quad({corner(column, row), corner(column + 1, row), corner(column + 1, row + 1),
                       corner(column, row + 1)},
                      paint.clip);
        }
    }
}

void Sprite::setSequence(Sequence frames) {
    frames_ = frames;
    show(1, static_cast<int>(frames.size()));
}

void Sprite::addSequence(std::string name, int first, int last) {
    stretches_.push_back({std::move(name), first, last});
}

void Sprite::setSequence(const std::string& name) {
    const auto found = std::ranges::find(stretches_, name, &Stretch::name);
    if (found == stretches_.end()) throw std::logic_error("The sprite has no sequence " + name);
    show(found->first, found->last);
}

// A stand-in has fewer pictures than the caller counts on.
void Sprite::show(int first, int last) {
    const auto index = [&](int number) {
        return std::clamp(number, 1, static_cast<int>(frames_.size())) - 1;
    };
    first_ = index(first);
    direction_ = last < first ? -1 : 1;
    restart(std::abs(index(last) - first_) + 1);
}

void Sprite::draw(DrawList& list, const Paint& paint) const { list.picture(picture(), paint); }

}  // namespace ravel
