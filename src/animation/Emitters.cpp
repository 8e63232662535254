/*
 * Lets fire, sparks, smoke and steam come out of a part of a figure. An `Emitter` is attached to
 * the figure as a guest and looks up its part again at each step. Some kinds own lasting flames,
 * which `startFlames` creates once and `update` moves along; the others create short-lived
 * particles in `update`, which mostly drift with the wind from `Weather`. `wear` changes the
 * pictures of parts and then attaches the emitters that belong to them.
 */
#include "animation/Emitters.h"

#include <array>

#include "engine/Random.h"
#include "engine/Scoped.h"

namespace ravel {
namespace {

/// The data of `EmitterKind::Animation` is measured in units of the battlefield. Most figures are
/// shown there at a quarter of their own size.
constexpr float FIELD_UNIT = 4;
/// Distances from the middle of a sword towards its tip.
constexpr std::array BLADE_FLAMES{40.F, 20.F, 0.F, -20.F};
/// Ticks between two puffs of steam, in this order, again and again.
constexpr std::array STEAM_PAUSES{12, 10, 8, 210, 150, 150, 5, 5, 150, 90};

/// Its coordinates are those of its figure.
class Emitter final : public Scoped<> {
public:
    Emitter(const EmitterWorld& world, BoneSprite& figure, std::string_view part, EmitterData data)
        : Scoped(world.scope), world_(world), figure_(figure), part_(part), data_(std::move(data)) {
        figure.stepped.connect(scope, [this] { update(); });
        figure.clipBegan.connect(scope, [this] {
            // A new clip moves the part without a step, so flames have to follow at once. The
            // other kinds skip this, or they would emit an extra batch.
            if (hasFlames()) update();
        });
        figure.partChanged.connect(scope, [this](std::string_view changed) {
            // An emitter belongs to the pictures that the part had when it was attached, so it
            // ends when they are replaced.
            if (changed == part_) removeSelf();
        });
    }

    bool hasFlames() const { return !flames_.empty(); }

    void startFlames() {
        if (data_.name == EmitterKind::Animation) addFlame(data_.type, FIELD_UNIT * data_.scale);
        if (data_.name == EmitterKind::Fire) addFlame("anim/Fire", 0.8F);
        if (data_.name == EmitterKind::FireSword) {
            while (flames_.size() < BLADE_FLAMES.size()) {
                const float extra = 0.2F * static_cast<float>(world_.random.real());
                // With a parent scale of 1, the flames get scales from 3 * 0.5 = 1.5 up to about 3
                // * 0.7 = 2.1.
                Sprite& flame = addFlame("anim/Fire", 3 * (sizeOfParent() / 2 + extra));
                // Random first frames keep the flames of one blade from flickering in step.
                flame.setFrame(world_.random.integer(1, flame.numFrames()));
            }
        }
        if (hasFlames()) update();
    }

private:
    /// How far a particle moves and turns while it rises.
    struct Drift {
        float size;
        float rise;
        int jitter;
        int spin = 30;
        float lean = 45;  ///< degrees in the strongest wind
    };

    void update() {
        const std::optional<Affine> part = figure_.getPart(part_);
        if (!part || !figure_.parent()) return;
        // The direction of the picture's x axis in the figure.
        const float angle = angleOf({part->a, part->b});
        // Keeps the part's position and angle but drops its stretch, so distances along the part
        // are in the figure's units.
        const Affine atPart = Affine::of(*part * Vec2{}, angle, {1, 1});
        // Only the length of the offset counts here, not its direction: {30, 40} lies 50 units
        // along the part.
        const Vec2 tip = atPart * Vec2{data_.offset.length(), 0};
        switch (data_.name) {
            case EmitterKind::Animation:
                flames_[0]->setPosition(atPart * (data_.offset * FIELD_UNIT));
                // Without a rotation in the data, the effect moves with the part but doesn't turn
                // with it.
                if (data_.rotation) flames_[0]->rotation = *data_.rotation + angle;
                break;
            // Unlike the other kinds, sparks use the full transform, so their offset is stretched
            // with the picture.
            case EmitterKind::Emitter: emitSpark(*part * data_.offset); break;
            case EmitterKind::Fire: flames_[0]->setPosition(tip); break;
            case EmitterKind::FireEmitter: emitFlame(tip, size(), 1); break;
            case EmitterKind::FireSword:
                for (std::size_t i = 0; i < flames_.size(); ++i)
                    flames_[i]->setPosition(atPart * Vec2{BLADE_FLAMES[i], 0});
                break;
            case EmitterKind::FireSwordEmmiter:
                for (const float distance : {50.F, 40.F, 30.F, 20.F})
                    emitFlame(atPart * Vec2{distance, 0}, size() / 2, 3);
                break;
            case EmitterKind::Smoke: emitSmoke(atPart * data_.offset); break;
            case EmitterKind::Steam: emitSteam(atPart * data_.offset, angle); break;
        }
    }

    void emitSpark(Vec2 source) {
        // Sparks live in a group of the world, so they don't move along with the figure after they
        // have left it.
        const Vec2 from = figure_.pointIn(world_.sparks, source);
        const Placing placing{.scale = 0.3F, .rotation = world_.random.offset(1, 360)};
        const auto spark = world_.effects.createEffect(world_.sparks, "emitters/fireCenter",
                                                       from + jitter(3), placing);
        const Vec2 flight{world_.random.offset(-20, 20), -world_.random.offset(21, 40)};
        const Vec2 to = from + flight;
        // Runs in the world's scope instead of the emitter's own, because the spark isn't a child
        // of the emitter.
        world_.scope.tween(spark, ticks(spark->numFrames() - 2), {.x = to.x, .y = to.y});
    }

    void emitFlame(Vec2 source, float size, int spread) {
        const int jitterRange = jitterOf(size);
        const std::string tongueName =
            "emitters/FirePartLong" + std::to_string(world_.random.integer(1, 3));
        const auto tongue = addParticle(tongueName, source + jitter(jitterRange), size);
        const auto glow = addParticle("emitters/FirePartBack1", source + jitter(jitterRange), size);
        glow->rotation = world_.random.offset(1, 360);
        // Puts the glow behind all tongues in this emitter, including those of earlier steps.
        glow->toBack();
        // With 20 pictures and size 1, the rise is 10. `letRise` adds a random 1 to 10, so the
        // particle ends 11 to 20 units above its source.
        const float rise = static_cast<float>(tongue->numFrames()) * size / 2;
        letRise(tongue, source, {.size = size, .rise = rise, .jitter = jitterRange * spread});
        letRise(glow, source,
                {.size = size, .rise = rise, .jitter = jitterRange, .spin = 180, .lean = 0});
    }

    void emitSmoke(Vec2 source) {
        // The smallest number drawn is 1, so a value of 0 skips no puff, and 10 skips them all.
        const bool isSkipped = world_.random.integer(1, 10) <= data_.random;
        if (isSkipped) return;
        const float puffSize = size() * data_.scale;
        const char* name =
            world_.random.chance(0.5) ? "emitters/smokeBlack" : "emitters/smokeWhite";
        const auto puff = addParticle(name, source, puffSize);
        const float rise = 2 * static_cast<float>(puff->numFrames()) * puffSize;
        letRise(puff, source, {.size = puffSize, .rise = rise, .jitter = jitterOf(puffSize)});
    }

    void emitSteam(Vec2 source, float angle) {
        ++ticksWaited_;
        // The counter is raised before the test, so a pause of 12 lets 12 steps pass and puffs in
        // the 13th.
        if (ticksWaited_ <= STEAM_PAUSES[pause_]) return;
        ticksWaited_ = 0;
        pause_ = (pause_ + 1) % STEAM_PAUSES.size();
        world_.effects.createEffect(*this, "eff/12smokeLeft", source,
                                    {.scale = size() * data_.scale, .rotation = angle});
    }

    Sprite& addFlame(std::string_view name, float scale) {
        flames_.push_back(world_.effects.createAnimation(*this, name, {}, {.scale = scale}));
        return *flames_.back();
    }

    Ref<Sprite> addParticle(std::string_view name, Vec2 position, float size) {
        return world_.effects.createEffect(*this, name, position,
                                           {.scale = size / 2, .facing = world_.random.sign()});
    }

    // Particles move in the figure's units, so the wind is reversed if the figure is mirrored.
    void letRise(const Ref<Sprite>& particle, Vec2 source, const Drift& drift) {
        Random& random = world_.random;
        // `update` returns early if the figure has no parent, so there is one here.
        const float wind = world_.weather.wind() * drift.size * figure_.parent()->xScale;
        // A wind of 0.5 at size 1, in an unmirrored parent of scale 1, moves a particle with 20
        // pictures 10 units aside.
        const float blownAside = wind * static_cast<float>(particle->numFrames());
        const float x = source.x + random.offset(-drift.jitter, drift.jitter) + blownAside;
        const float y = source.y - drift.rise - random.offset(1, static_cast<int>(drift.rise));
        // `wind` already contains the figure's scale through `size()`, so it is divided out again.
        // Otherwise figures with a larger scale would have particles that lean further.
        const float lean = drift.lean * wind / figure_.definition().scale;
        const float rotation = particle->rotation + random.offset(-drift.spin, drift.spin) + lean;
        scope.tween(particle, ticks(particle->numFrames() - 2),
                    {.x = x, .y = y, .rotation = rotation});
    }

    // `startFlames` may run before the figure has a parent; the scale then counts as 1.
    float sizeOfParent() const { return figure_.parent() ? std::abs(figure_.parent()->yScale) : 1; }
    // Particles are drawn for the battlefield, whose units are larger than the figure's.
    float size() const { return sizeOfParent() * figure_.definition().scale; }
    // Size 1 gives 5 and size 2 gives 9; the 1 keeps some scatter for tiny figures.
    static int jitterOf(float size) { return 1 + static_cast<int>(4 * size); }
    Vec2 jitter(int most) { return world_.random.scatter(most); }

    EmitterWorld world_;
    BoneSprite& figure_;
    std::string part_;
    EmitterData data_;
    std::vector<Ref<Sprite>> flames_;
    int ticksWaited_ = 0;
    std::size_t pause_ = 0;
};

}  // namespace

void Weather::start(Scope& scope, Random& random) {
    // Further calls change nothing while the wind is blowing.
    if (!blowing_.isActive()) blowing_ = scope.start(blow(scope, random));
}

Task Weather::blow(Scope& scope, Random& random) {
    co_await ms(5000);
    for (;;) {
        // This isn't awaited, so the pause below runs at the same time. The wind turns for 2
        // seconds and then holds for up to 3. As the pause is never shorter than the turn, two
        // turns don't compete for `wind_`.
        scope.animate(ms(2000), [this, from = wind_, to = random.offset(-1, 1)](float share) {
            wind_ = std::lerp(from, to, share);
        });
        co_await ms(random.integer(2000, 5000));
    }
}

Ref<Group> attachEmitter(const EmitterWorld& world, BoneSprite& figure, std::string_view part,
                         const EmitterData& data) {
    const auto emitter = std::make_shared<Emitter>(world, figure, part, data);
    // Has to come before `attach`, which asks `hasFlames()` to decide where the emitter is drawn.
    emitter->startFlames();
    // Flames stay on their part. All other particles rise in front of the whole figure.
    figure.attach(emitter->hasFlames() ? part : "", emitter, {Seat::Follows::Depth, data.d < 0});
    return emitter;
}

void wear(const EmitterWorld& world, BoneSprite& figure, const Outfit& outfit) {
    const bool isLarge = figure.definition().sheet.starts_with(LARGE);
    for (const WornPicture& worn : outfit) {
        // The folder is everything before the last slash: "a/b/c" gives "a/b". A name without a
        // slash is used whole.
        const std::string folder = worn.picture.substr(0, worn.picture.rfind('/'));
        const std::string sheet = isLarge ? std::string(LARGE) + folder : "items";
        // Must come before the emitters are attached, because the change removes all emitters on
        // this part. That also clears those of a former outfit. If an outfit lists a part twice,
        // only the emitters of the later entry remain.
        figure.changePart(worn.part, world.pictures.sequence(sheet, worn.picture));
        for (const EmitterData& data : worn.emitters) attachEmitter(world, figure, worn.part, data);
    }
}

}  // namespace ravel
