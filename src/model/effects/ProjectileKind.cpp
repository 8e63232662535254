/*
 * Reads a kind of projectile from its own record, completed with the values that all kinds share.
 * The parts inside it, such as trail, growth and the stronger shot, have their own readers. Each
 * reader checks for leftover keys after its last read, so a misspelt key is reported instead of
 * being ignored.
 */
#include "model/effects/ProjectileKind.h"

#include "engine/Record.h"

namespace ravel {
namespace {

using Records = std::vector<Record>;

// If `owner` doesn't have the key, the result is empty. The same format serves for the trail and
// burst of a kind and for those of its stronger shot.
std::vector<ProjectilePiece> readPieces(const Record& owner, std::string_view key) {
    std::vector<ProjectilePiece> pieces;
    for (const Record& record : owner.get<Records>(key, {})) {
        // `choice` returns the position of the word, so 1 means "feet" for the place and "units"
        // for the layer. The order of the words in these lists matters.
        pieces.push_back({
            .effect = record.get<std::string>("effect"),
            .looks = record.get("looks", 0),
            .count = record.get("count", 1),
            .every = record.get("every", 0),
            .oneIn = record.get("oneIn", 1),
            .behind = record.get("behind", 0.F),
            .within = record.get("within", 0.F),
            .isAtFeet = record.choice("at", {"projectile", "feet"}) == 1,
            .scale = record.get("scale", 1.F),
            .plus = record.maybe<float>("plus"),
            .isTurned = record.get("isTurned", false),
            .angle = record.get("angle", 0),
            .isMirrored = record.get("isMirrored", false),
            .isAmongUnits = record.choice("layer", {"effects", "units"}) == 1,
        });
        record.expectNoMoreKeys();
    }
    return pieces;
}

ProjectileGrowth readGrowth(const Record& record) {
    const ProjectileGrowth step{
        .after = record.get("after", 0),
        .time = record.maybe<int>("time"),
        .ms = record.maybe<int>("ms"),
        .start = record.maybe<float>("start"),
        .scale = record.maybe<float>("scale"),
        .times = record.maybe<float>("times"),
    };
    // Equal answers mean that both keys are given or both are missing, and either is an error. The
    // next check works in the same way.
    if (step.time.has_value() == step.ms.has_value()) record.fail("either time or ms is expected");
    if (step.scale.has_value() == step.times.has_value())
        record.fail("either scale or times is expected");
    record.expectNoMoreKeys();
    return step;
}

ProjectileKind::Strong readStrong(const Record& record) {
    ProjectileKind::Strong strong{
        .oneIn = record.get<int>("oneIn"),
        .radius = record.get<float>("radius"),
        .count = record.get<int>("count"),
        .scales = record.get<std::vector<float>>("scales"),
        .trail = readPieces(record, "trail"),
        .burst = readPieces(record, "burst"),
    };
    // The key is required, but its list could still be empty, and then there would be no size for
    // the stronger shot.
    if (strong.scales.empty()) record.fail("it needs a scale");
    record.expectNoMoreKeys();
    return strong;
}

}  // namespace

ProjectileKind ProjectileKind::read(const Record& record, const Record& common) {
    // The kind's own values come first: if the common life is 100 and the record says 40, the
    // projectile gets 40.
    const Record whole = record.withDefaults(common);
    ProjectileKind kind;
    // The initial values in the struct serve as defaults here, so they are defined only in the
    // header. If neither record has a speed, for example, it stays 11.
    kind.image = whole.get("image", kind.image);
    kind.scale = whole.get("scale", kind.scale);
    kind.speed = whole.get("speed", kind.speed);
    kind.turnRate = whole.get("turnRate", kind.turnRate);
    kind.startAngle = whole.get("startAngle", kind.startAngle);
    kind.isMirrored = whole.get("isMirrored", false);
    kind.radius = whole.maybe<float>("radius");
    kind.count = whole.get("count", kind.count);
    // This key and `life` have no default, so the record or the common values must contain them.
    kind.hitTolerance = whole.get<float>("hitTolerance");
    kind.life = whole.get<int>("life");
    for (const Record& step : whole.get<Records>("grow", {})) kind.grow.push_back(readGrowth(step));
    kind.trail = readPieces(whole, "trail");
    kind.burst = readPieces(whole, "burst");
    if (const auto strong = whole.find("strong")) kind.strong = readStrong(*strong);
    // This checks the merged record, so a key in the common values that isn't read above makes
    // every kind fail. A new key must be read before this line.
    whole.expectNoMoreKeys();
    return kind;
}

}  // namespace ravel
