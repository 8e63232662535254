#include "animation/AnimationsManager.h"

#include <cstring>

#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "engine/Record.h"

namespace ravel {
namespace {

struct Head {
    char mark[4];
    std::uint32_t descriptionSize, startCount, recordCount;
};

struct StoredPose {
    std::uint8_t part, picture, depth, alpha;
    std::int16_t x, y, angle, xScale, yScale;
};

void readDescription(AnimationDefinition& figure, const Record& about, Pictures& pictures) {
    figure.skin = about.get<std::string>("skin");
    figure.sheet = about.get<std::string>("sheet");
    figure.scale = about.get<float>("scale");
    figure.pace = about.get("pace", 0.0);
    const auto pairOf = [&](const Record& entry) {
        const std::vector<Record> pair = entry.items();
        if (pair.size() != 2) entry.fail("a pair is expected");
        return std::pair(pair[0], pictures.sequence(figure.sheet, pair[1].as<std::string>()));
    };
    for (const Record& entry : about["parts"].items()) {
        const auto [name, sequence] = pairOf(entry);
        figure.parts.push_back({name.as<std::string>(), sequence});
    }
    for (const Record& variant : about["variants"].items()) {
        auto& changes = figure.variants.emplace_back();
        for (const Record& entry : variant.items()) {
            const auto [part, sequence] = pairOf(entry);
            changes.push_back({static_cast<std::size_t>(part.as<int>()), sequence});
            if (changes.back().part >= figure.parts.size()) entry.fail("there is no such part");
        }
        if (changes.empty()) variant.fail("it changes nothing");
    }
    for (const auto& [name, ranges] : about["clips"].members()) {
        for (const auto& range : ranges.as<std::vector<std::vector<int>>>()) {
            if (range.size() != 2 || range[0] < 1 || range[1] < range[0] ||
                range[1] >= static_cast<int>(figure.starts.size())) {
                ranges.fail("it lies outside the track");
            }
            figure.clips[name].push_back({range[0], range[1]});
        }
    }
    about.done();
}

// The file's whole numbers have units of their own; the table is in docs/assets.md.
AnimationDefinition::Pose unpack(const StoredPose& stored, float scale) {
    const auto real = [](std::int16_t number) { return static_cast<float>(number); };
    const Vec2 place = Vec2{real(stored.x), real(stored.y)} * (scale / 16);
    const Vec2 size = Vec2{real(stored.xScale), real(stored.yScale)} / 2048;
    return {Affine::of(place, real(stored.angle) / 64, size), stored.part, stored.picture,
            stored.alpha};
}

}  // namespace

AnimationsManager::AnimationsManager(Log& log, Pictures& pictures, std::string assetsFolder)
    : log_(log), pictures_(pictures), folder_(std::move(assetsFolder)) {}

const AnimationDefinition& AnimationsManager::getUnitData(std::string_view skin) {
    if (const auto known = definitions_.find(skin); known != definitions_.end())
        return known->second;
    const std::string name(skin);
    try {
        return definitions_.emplace(name, read(folder_ + "/figures/" + name + ".figure"))
            .first->second;
    } catch (const DataError& problem) {
        log_.error("Cant load UNIT ANIMATION " + name + ": " + problem.what());
        return definitions_[name] = standIn();
    }
}

AnimationDefinition AnimationsManager::read(const std::string& path) {
    const std::string file = readFile(path).value_or("");
    Head head{};
    if (file.size() < sizeof head || !file.starts_with("FIG1"))
        throw DataError(path + " is no figure");
    std::memcpy(&head, file.data(), sizeof head);
    const std::size_t startsAt = sizeof head + head.descriptionSize;
    const std::size_t posesAt = startsAt + std::size_t{4} * head.startCount;
    if (head.startCount < 2 || file.size() != posesAt + sizeof(StoredPose) * head.recordCount) {
        throw DataError(path + " is cut off");
    }

    AnimationDefinition figure;
    figure.starts.resize(head.startCount);
    std::memcpy(figure.starts.data(), &file[startsAt], posesAt - startsAt);
    readDescription(figure, Record::parse(file.substr(sizeof head, head.descriptionSize), path),
                    pictures_);
    bool isSound = std::is_sorted(figure.starts.begin(), figure.starts.end()) &&
                   figure.starts.back() <= head.recordCount;
    figure.poses.reserve(head.recordCount);
    for (std::size_t at = posesAt; at < file.size(); at += sizeof(StoredPose)) {
        StoredPose stored{};
        std::memcpy(&stored, &file[at], sizeof stored);
        isSound = isSound && stored.part < figure.parts.size();
        figure.poses.push_back(unpack(stored, figure.scale));
    }
    if (!isSound) throw DataError(path + " has a damaged track");
    return figure;
}

AnimationDefinition AnimationsManager::standIn() {
    constexpr int FRAMES = 30;
    AnimationDefinition figure;
    figure.parts.push_back({"Shadow", pictures_.sequence("images/Shadow.png")});
    figure.poses.assign(FRAMES, {{}, 0, 1, 255});
    for (std::uint32_t start = 0; start <= FRAMES; ++start) figure.starts.push_back(start);
    for (const char* clip : {"stay", "run", "death", "melee", "dist", "cast", "wait"}) {
        figure.clips[clip] = {{1, FRAMES}};
    }
    return figure;
}

SkinVariants AnimationsManager::getSkinRandomArray(std::string_view skin, Random& random) {
    const auto& variants = getUnitData(skin).variants;
    SkinVariants flags;
    for (const auto& variant : variants) {
        const auto rivals = std::count_if(variants.begin(), variants.end(), [&](const auto& other) {
            return std::ranges::count(other, variant.front().part,
                                      &AnimationDefinition::Change::part) > 0;
        });
        flags.push_back(random.integer(0, static_cast<int>(rivals)) == 0);
    }
    return flags;
}

}  // namespace ravel
