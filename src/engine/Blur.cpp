#include "engine/Blur.h"

#include "engine/DrawList.h"

namespace ravel {
namespace {

/// A blurred picture looks the same at a low resolution.
constexpr float UNITS_A_PIXEL = 3;

/// Averages the pixels within `radius` along each row, and returns the result transposed: rows
/// become columns. Two calls therefore blur both directions.
Bitmap blurRowsAndTranspose(const Bitmap& from, int radius) {
    Bitmap to{from.height, from.width, std::vector<std::uint8_t>(from.pixels.size(), 255)};
    const int last = from.width - 1;
    const int weight = 65536 / (2 * radius + 1);
    const std::ptrdiff_t stride = std::ptrdiff_t{4} * to.width;
    for (std::ptrdiff_t y = 0; y < from.height; ++y) {
        for (int channel = 0; channel < 3; ++channel) {
            const std::uint8_t* row = from.pixels.data() + 4 * y * from.width + channel;
            std::uint8_t* column = to.pixels.data() + 4 * y + channel;
            const auto at = [&](int x) { return row[std::ptrdiff_t{4} * std::clamp(x, 0, last)]; };
            int sum = 0;
            for (int x = -radius; x <= radius; ++x) sum += at(x);
            for (int x = 0; x <= last; ++x) {
                column[x * stride] = static_cast<std::uint8_t>((sum * weight + 32768) >> 16);
                sum += at(x + radius + 1) - at(x - radius);
            }
        }
    }
    return to;
}

int pixelsFor(float units) {
    return std::clamp(roundHalfUp(units / UNITS_A_PIXEL), 2, Textures::LAYER_SIZE);
}

}  // namespace

void Blur::photograph(const Node& subject, const DrawList& screen, const Affine& own) const {
    const Rect area = subject.contentBounds().intersected(screen.visible);
    if (area.width() < 1 || area.height() < 1) return;
    DrawList list(screen.textures());
    list.visible = area;
    list.pixelScale = 1 / UNITS_A_PIXEL;
    Paint paint;
    if (subject.parent()) paint.transform = subject.parent()->contentTransform();
    isPhotographing_ = true;  // the subject may contain this Blur
    subject.render(list, paint);
    isPhotographing_ = false;

    Bitmap photo =
        screen.textures().photograph(list, pixelsFor(area.width()), pixelsFor(area.height()));
    if (photo.pixels.empty()) return;
    // Two passes in each direction, because a single one leaves visible boxes around bright spots.
    const int radius = std::max(1, roundHalfUp(radius_ / UNITS_A_PIXEL / 2));
    for (int pass = 0; pass < 4; ++pass) photo = blurRowsAndTranspose(photo, radius);
    page_ = std::make_unique<Page>(std::move(photo), true);
    shown_ = own.inverse() * area;
}

void Blur::draw(DrawList& list, const Paint& paint) const {
    if (isPhotographing_ || list.isRehearsal) return;
    if (const Ref<Node> subject = subject_.lock();
        subject && !subject->isRemoved() && screenSize_ != list.visible.size()) {
        screenSize_ = list.visible.size();
        photograph(*subject, list, paint.transform);
    }
    if (page_) list.addPicture(Picture::whole(*page_, shown_), paint);
}

}  // namespace ravel
