/*
 * Reads figure files into animation definitions and caches them by skin. A file consists of a
 * fixed head, a description text, a table of start indices and the packed poses, in this order,
 * and its size is checked against the head before any block is copied. If a figure can't be read,
 * a placeholder takes its place in the cache, so the error is logged once and callers still get a
 * definition with clips to play.
 */
#include "animation/AnimationsManager.h"

#include <cstring>

#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "engine/Record.h"

namespace ravel {
namespace {

// Copied from the file byte by byte, so the order and size of the members are part of the file
// format: 16 bytes in all.
struct Head {
    char mark[4];
    std::uint32_t descriptionSize, startCount, recordCount;
};

// Also a direct image of the file. Four single bytes and five numbers of two bytes make 14 bytes
// without gaps, which is the step from one pose to the next.
struct StoredPose {
    std::uint8_t part, picture, depth, alpha;
    std::int16_t x, y, angle, xScale, yScale;
};

// Expects figure.starts to be filled already, since the clips are checked against the number of
// frames.
void readDescription(AnimationDefinition& figure, const Record& description, Pictures& pictures) {
    figure.skin = description.get<std::string>("skin");
    figure.sheet = description.get<std::string>("sheet");
    figure.scale = description.get<float>("scale");
    figure.pace = description.get("pace", 0.0);
    const auto pairOf = [&](const Record& entry) {
        const std::vector<Record> pair = entry.items();
        if (pair.size() != 2) entry.fail("a pair is expected");
        return std::pair(pair[0], pictures.sequence(figure.sheet, pair[1].as<std::string>()));
    };
    for (const Record& entry : description["parts"].items()) {
        const auto [name, sequence] = pairOf(entry);
        figure.parts.push_back({name.as<std::string>(), sequence});
    }
    for (const Record& variant : description["variants"].items()) {
        auto& changes = figure.variants.emplace_back();
        for (const Record& entry : variant.items()) {
            const auto [part, sequence] = pairOf(entry);
            // Variants name a part by its index, counted from 0. A negative index turns into a
            // huge number here and so fails the same check as one that is too large.
            changes.push_back({static_cast<std::size_t>(part.as<int>()), sequence});
            if (changes.back().part >= figure.parts.size()) entry.fail("there is no such part");
        }
        // getSkinRandomArray looks at the first change of each variant, so none may be empty.
        if (changes.empty()) variant.fail("it changes nothing");
    }
    // The table has one entry more than there are frames: 31 starts mean 30 frames.
    const int frameCount = static_cast<int>(figure.starts.size()) - 1;
    for (const auto& [name, ranges] : description["clips"].members()) {
        for (const auto& range : ranges.as<std::vector<std::vector<int>>>()) {
            // Frames count from 1 and both ends belong to the clip. With 30 frames, 1 to 30 is
            // accepted, while 0 to 30 and 5 to 31 are not.
            const bool isInTrack = range.size() == 2 && range[0] >= 1 && range[1] >= range[0] &&
                                   range[1] <= frameCount;
            if (!isInTrack) ranges.fail("it lies outside the track");
            figure.clips[name].push_back({.first = range[0], .last = range[1]});
        }
    }
    // Has to come last, when all known keys have been read, so that only unknown ones are left to
    // complain about.
    description.expectNoMoreKeys();
}

// Figure files store whole numbers in small units, which docs/assets.md lists.
AnimationDefinition::Pose unpack(const StoredPose& stored, float scale) {
    constexpr float UNITS_A_PIXEL = 16;
    constexpr float UNITS_A_DEGREE = 64;
    constexpr float UNITS_OF_FULL_SIZE = 2048;
    const auto real = [](std::int16_t number) { return static_cast<float>(number); };
    // The figure's scale affects positions only, not the size of the pictures. A stored x of 32
    // with a scale of 0.5 becomes 1 pixel, an angle of 5760 becomes 90 degrees, and an xScale of
    // -2048 becomes -1, a mirrored picture.
    const Vec2 position = Vec2{real(stored.x), real(stored.y)} * (scale / UNITS_A_PIXEL);
    const float angle = real(stored.angle) / UNITS_A_DEGREE;
    const Vec2 size = Vec2{real(stored.xScale), real(stored.yScale)} / UNITS_OF_FULL_SIZE;
    return {.transform = Affine::of(position, angle, size),
            .part = stored.part,
            .picture = stored.picture,
            .alpha = stored.alpha};
}

}  // namespace

AnimationsManager::AnimationsManager(Log& log, Pictures& pictures, std::string assetsFolder)
    : log_(log), pictures_(pictures), folder_(std::move(assetsFolder)) {}

const AnimationDefinition& AnimationsManager::getUnitData(std::string_view skin) {
    if (const auto cached = definitions_.find(skin); cached != definitions_.end())
        return cached->second;
    const std::string name(skin);
    try {
        AnimationDefinition figure = read(folder_ + "/figures/" + name + ".figure");
        // Stored only after read() has succeeded, so a failure never leaves a half-filled figure
        // in the cache.
        definitions_[name] = std::move(figure);
    } catch (const DataError& problem) {
        log_.error("Cant load UNIT ANIMATION " + name + ": " + problem.what());
        definitions_[name] = placeholder();
    }
    return definitions_[name];
}

AnimationDefinition AnimationsManager::read(const std::string& path) {
    // A file that can't be read counts as empty and fails the size check below.
    const std::string file = readFile(path).value_or("");
    Head head{};
    if (file.size() < sizeof head || !file.starts_with("FIG1"))
        throw DataError(path + " is no figure");
    std::memcpy(&head, file.data(), sizeof head);
    // For a description of 100 bytes, 31 starts and 60 poses, the starts begin at 116, the poses
    // at 240, and the file must have exactly 1080 bytes. Surplus bytes are rejected as well.
    const std::size_t startsOffset = sizeof head + head.descriptionSize;
    const std::size_t posesOffset = startsOffset + sizeof(std::uint32_t) * head.startCount;
    const std::size_t expectedSize = posesOffset + sizeof(StoredPose) * head.recordCount;
    if (head.startCount < 2 || file.size() != expectedSize) throw DataError(path + " is cut off");

    AnimationDefinition figure;
    figure.starts.resize(head.startCount);
    // Copied rather than cast, because a description of any length can leave this block at an
    // unaligned address.
    std::memcpy(figure.starts.data(), &file[startsOffset], posesOffset - startsOffset);
    const std::string description = file.substr(sizeof head, head.descriptionSize);
    readDescription(figure, Record::parse(description, path), pictures_);
    // Rising starts that end within the poses ensure that the range between two neighbouring
    // starts is a valid piece of the pose list.
    bool isSound = std::is_sorted(figure.starts.begin(), figure.starts.end()) &&
                   figure.starts.back() <= head.recordCount;
    figure.poses.reserve(head.recordCount);
    for (std::size_t offset = posesOffset; offset < file.size(); offset += sizeof(StoredPose)) {
        StoredPose stored{};
        std::memcpy(&stored, &file[offset], sizeof stored);
        // Poses refer to parts by index, so a single bad index condemns the whole file.
        isSound = isSound && stored.part < figure.parts.size();
        figure.poses.push_back(unpack(stored, figure.scale));
    }
    if (!isSound) throw DataError(path + " has a damaged track");
    return figure;
}

AnimationDefinition AnimationsManager::placeholder() {
    constexpr int FRAMES = 30;
    AnimationDefinition figure;
    figure.parts.push_back({"Shadow", pictures_.sequence("images/Shadow.png")});
    // One pose for each frame, so that start n simply is n.
    figure.poses.assign(FRAMES, {.transform = {}, .part = 0, .picture = 1, .alpha = 255});
    // One entry more than there are frames: the last one is the end of the last frame.
    for (std::uint32_t start = 0; start <= FRAMES; ++start) figure.starts.push_back(start);
    for (const char* clip : {"stay", "run", "death", "melee", "dist", "cast", "wait"}) {
        figure.clips[clip] = {{1, FRAMES}};
    }
    return figure;
}

// Draws a flag for each variant, in the order of the figure's variants. The draws are independent,
// so several variants of the same part can be on together.
SkinVariants AnimationsManager::getSkinRandomArray(std::string_view skin, Random& random) {
    const auto& variants = getUnitData(skin).variants;
    SkinVariants flags;
    for (const auto& variant : variants) {
        const std::size_t part = variant.front().part;
        const auto changesThisPart = [part](const auto& other) {
            return std::ranges::count(other, part, &AnimationDefinition::Change::part) > 0;
        };
        // The variant counts itself, so this is at least 1. The more variants compete for the
        // part, the wider the range of the draw and the rarer each of them becomes.
        const auto choices = std::ranges::count_if(variants, changesThisPart);
        const bool isOn = random.integer(0, static_cast<int>(choices)) == 0;
        flags.push_back(isOn);
    }
    return flags;
}

}  // namespace ravel
