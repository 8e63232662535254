#include "engine/Image.h"

#include <stdexcept>

#include "engine/DrawList.h"

namespace ravel {
namespace {

/// How a stretched picture is divided along one axis: the positions of four cuts on the screen, and
/// on the texture page.
struct Cuts {
    std::array<float, 4> shown;
    std::array<float, 4> source;
};

struct Span {
    float from, to;
};

Span across(const Rect& box) { return {box.left, box.right}; }
Span down(const Rect& box) { return {box.top, box.bottom}; }

/// `along` returns the two ends of a rectangle on this axis.
Cuts cut(const Picture& whole, Span (*along)(const Rect&), float length) {
    const Span frame = along(whole.frame);    // full size, including the transparent margin
    const Span shown = along(whole.shown);    // the part that has pixels
    const Span source = along(whole.source);  // position of these pixels on the page
    const Span fixed = along(whole.slices);   // widths of the two edges that aren't stretched
    const float half = length / 2;
    const float squeeze = std::min(1.F, length / std::max(1.F, fixed.from + fixed.to));
    const Span middle{std::clamp(frame.from + fixed.from, shown.from, shown.to),
                      std::clamp(frame.to - fixed.to, shown.from, shown.to)};
    const auto fromStart = [&](float at) { return -half + (at - frame.from) * squeeze; };
    const auto fromEnd = [&](float at) { return half - (frame.to - at) * squeeze; };
    const auto onPage = [&](float at) { return source.from + (at - shown.from) * whole.density; };
    return {{fromStart(shown.from), fromStart(middle.from), fromEnd(middle.to), fromEnd(shown.to)},
            {source.from, onPage(middle.from), onPage(middle.to), source.to}};
}

}  // namespace

void Image::setSize(Vec2 size) {
    xScale = size.x / picture_->frame.width();
    yScale = size.y / picture_->frame.height();
}

void Image::draw(DrawList& list, const Paint& paint) const { list.addPicture(*picture_, paint); }

Rect Panel::localBounds() const {
    const Vec2 own = picture().frame.size();
    return Rect::around({}, {size.x > 0 ? size.x : own.x, size.y > 0 ? size.y : own.y});
}

void Panel::draw(DrawList& list, const Paint& paint) const {
    const Picture& whole = picture();
    const Rect bounds = localBounds();
    const Cuts columns = cut(whole, across, bounds.width());
    const Cuts rows = cut(whole, down, bounds.height());

    const Ink ink(paint);
    const auto corner = [&](std::size_t column, std::size_t row) {
        return list.textured(*whole.page, {columns.source[column], rows.source[row]},
                             paint.transform * Vec2{columns.shown[column], rows.shown[row]}, ink);
    };
    for (std::size_t row = 0; row < 3; ++row) {
        for (std::size_t column = 0; column < 3; ++column) {
            list.addQuad({corner(column, row), corner(column + 1, row), corner(column + 1, row + 1),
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

void Sprite::show(int first, int last) {
    // If the pictures are missing, there is only one placeholder.
    const auto index = [&](int number) {
        return std::clamp(number, 1, static_cast<int>(frames_.size())) - 1;
    };
    first_ = index(first);
    direction_ = last < first ? -1 : 1;
    restart(std::abs(index(last) - first_) + 1);
}

void Sprite::draw(DrawList& list, const Paint& paint) const { list.addPicture(picture(), paint); }

}  // namespace ravel
