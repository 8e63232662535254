/*
 * Makes loose copies of figures and parts that effects can move freely without touching the unit.
 * The common step is placeAs, which turns a matrix back into node properties; the functions differ
 * in which coordinates they start from. A typical path is createManCopy, then getParts, then
 * flingPart for the pieces.
 */
#include "battle/commands/CreateManCopy.h"

#include "battle/commands/AddBlood.h"
#include "battle/commands/Flights.h"
#include "battle/units/GameUnit.h"
#include "engine/Shape.h"

namespace ravel {

void placeAs(Node& node, const Affine& m) {
    // A negative determinant means mirroring, which is put into xScale. For a = -1 and d = 1, the
    // flipped x axis gives angle 0 and xScale -1 instead of a half turn.
    const float mirror = m.determinant() < 0 ? -1 : 1;
    const Vec2 xAxis{m.a, m.b}, yAxis{m.c, m.d};
    node.setPosition({m.tx, m.ty});
    node.rotation = angleOf(xAxis * mirror);
    node.xScale = xAxis.length() * mirror;
    node.yScale = yAxis.length();
}

Ref<BoneSprite> createManCopy(const GameUnit& man, Group& parent) {
    Ref<BoneSprite> copy = man.createFigure(parent, man.battle.visualRandom);
    copy->setPosition(man.position());
    copy->xScale *= static_cast<float>(man.leftOrRight());
    copy->setSequence(man.currentAnim);
    // Set after the sequence, since the frame number belongs to that animation.
    if (!man.mcGuy->isRemoved()) copy->setFrame(man.mcGuy->frame());
    return copy;
}

void twitch(BoneSprite& figure, bool isBent, int bentFrame) {
    figure.pause();
    // The minimum keeps the frame within short animations: with 6 frames, a `bentFrame` of 10
    // becomes 6.
    figure.setFrame(isBent ? std::min(bentFrame, figure.numFrames()) : 1);
}

std::vector<Ref<Image>> getParts(BoneSprite& copy, Group& target) {
    std::vector<Ref<Image>> parts;
    for (const BoneSprite::ShownPart& shown : copy.shownParts()) {
        const Ref<Image>& part = parts.emplace_back(target.add<Image>(*shown.picture));
        part->name = shown.name;
        // This leads into the coordinates of the copy's parent, so the parts keep their place if
        // `target` uses the same ones.
        placeAs(*part, copy.transform() * shown.transform);
    }
    // Only the returned list is reversed; the parts keep their drawing order in `target`.
    std::ranges::reverse(parts);
    copy.removeSelf();
    return parts;
}

void flingPart(GameEngine& battle, const Ref<Image>& part, const AddBlood& blood,
               const Fling& fling) {
    Scope& scope = battle.scope;
    const auto shadow =
        scope.own(battle.mcBackContainer->addAt<Shape>(fling.from, 6.F, BLACK.withAlpha(0.5F)));
    shadow->yScale = 0.6F;
    // The shadow slides straight along the ground while the part flies in an arc, and both reach
    // `to` at the same tick.
    scope.tween(shadow, ticks(fling.time), {.x = fling.to.x, .y = fling.to.y});
    const float rotation = battle.visualRandom.offset(-fling.turn, fling.turn);
    scope.tween(part, ticks(fling.time), {.rotation = rotation});
    upDownMove(scope, part, fling.to, fling.time).then([shadow, part, blood] {
        shadow->removeSelf();
        blood.newTop(part->position(), {.scale = 0.5F, .withStain = true});
        part->removeSelf();
    });
}

std::vector<Ref<Image>> copyParts(const BoneSprite& figure, std::string_view name, Group& target) {
    // Leads from the figure's coordinates to the screen and from there into those of `target`, so
    // the two may have different parents.
    const Affine fromFigure = target.contentTransform().inverse() * figure.contentTransform();
    std::vector<Ref<Image>> parts;
    for (const BoneSprite::ShownPart& shown : figure.shownParts()) {
        if (shown.name != name) continue;
        const Ref<Image>& part = parts.emplace_back(target.add<Image>(*shown.picture));
        part->name = name;
        placeAs(*part, fromFigure * shown.transform);
    }
    return parts;
}

Ref<Sprite> getManPart(GameEngine& battle, Group& parent, std::string_view skin,
                       std::string_view part, const SkinVariants& variants) {
    const Ref<BoneSprite> wearer = battle.effects.createBoneAnimation(parent, skin, variants);
    // The figure is created just to take the part's pictures out of it and is removed again before
    // the result is built.
    const Sequence pictures = wearer->changePart(part, {});
    wearer->removeSelf();
    if (pictures.empty()) return nullptr;
    Ref<Sprite> sprite = parent.add<Sprite>(pictures);
    sprite->name = part;
    return sprite;
}

}  // namespace ravel
