/*
 * Collects what there is to tell about a card and stacks it into a help panel. Most cards take
 * their values and skills from their own definition, while a defender card takes them from the
 * fighters of its tower. The card's level sets the highest tower level, and that in turn selects
 * the fighter.
 */
#include "ui/CardHelp.h"

#include "engine/Image.h"
#include "engine/Text.h"
#include "model/Game.h"
#include "model/cards/CardDefinitions.h"
#include "model/units/Roster.h"
#include "services/Localization.h"
#include "services/constants/DamageType.h"
#include "ui/SmallHelpManager.h"
#include "ui/StatRow.h"

namespace ravel {
namespace {

constexpr float WIDTH = 400;
constexpr float MARGIN = 20;

// PURE leaves the switch and gets the general key "damage".
std::string_view damageKeyOf(DamageType type) {
    switch (type) {
        case DamageType::PHYS: return "phyth";
        case DamageType::MAGIC: return "magic";
        case DamageType::PURE: break;
    }
    return "damage";
}

// Tower levels start at 1, the array at 0. A level outside the array makes `at` throw.
const UnitDefinition& fighterOf(const Game& game, const DefenderDefinition& tower, int towerLevel) {
    return game.roster.getData(tower.unitsArray.at(towerLevel - 1));
}

std::vector<ShownValue> valuesOf(const UnitDefinition& fighter) {
    return {{"maxHp", fighter.maxHp},
            {"armor", fighter.armor},
            {"magicArmor", fighter.magicArmor},
            {std::string(damageKeyOf(fighter.damageType)), fighter.damage}};
}

// Goes through all tower levels that the card's level allows and lists each skill once, in the
// order of first appearance. If a skill has 1 star at tower level 1 and 2 stars at level 3, it
// gets one entry with 2 stars.
std::vector<CardSkill> skillsOf(const Game& game, const DefenderDefinition& tower, int cardLevel) {
    std::vector<CardSkill> skills;
    for (int level = 1; level <= tower.maxLevelArray.at(cardLevel - 1); ++level) {
        for (const Record& spell : fighterOf(game, tower, level).spells) {
            const int stars = spell.get("stars", 0);
            // Spells without stars are left out of a tower's skills.
            if (stars == 0) continue;
            const auto name = spell.get<std::string>("name");
            const auto known = std::ranges::find(skills, name, &CardSkill::name);
            if (known != skills.end()) {
                known->stars = std::max(known->stars, stars);
                continue;
            }
            const SkillHelp& help = game.cardDefinitions.getHelpData(name);
            skills.push_back({name, stars, {help.begin(), help.end()}});
        }
    }
    return skills;
}

}  // namespace

// For a defender, if `maxLevelArray` holds 3 at the card's level, the values are those of the
// third fighter in `unitsArray`.
std::vector<ShownValue> valuesOf(const Game& game, const Card& card) {
    if (card.type != CardKind::Defender)
        return game.cardDefinitions.getCardData(card).getInfoData(card.level);
    const DefenderDefinition& tower = game.cardDefinitions.defender(card.name);
    return valuesOf(fighterOf(game, tower, tower.maxLevelArray.at(card.level - 1)));
}

std::string ownerTextOf(Game& game, const Card& card) {
    if (card.type != CardKind::Item) return {};
    const std::optional<std::string>& hero = game.cardDefinitions.item(card.name).hero;
    return hero ? game.texts.getText("cardOwner") + game.texts.getText(*hero) : "";
}

std::vector<CardSkill> skillsOf(const Game& game, const Card& card) {
    if (card.type == CardKind::Defender)
        return skillsOf(game, game.cardDefinitions.defender(card.name), card.level);
    std::vector<CardSkill> skills;
    // These skills get 0 stars and exactly one row, which getCardHelp relies on when it reads the
    // front row.
    for (ShownAbility& ability : game.cardDefinitions.getCardData(card).getMagicData(card.level))
        skills.push_back({ability.name, 0, {std::move(ability.data)}});
    return skills;
}

Ref<Group> makeStars(Game& game, int shining) {
    constexpr float STEP = 30;
    auto stars = std::make_shared<Group>();
    // The stars are placed at -30, 0 and 30, so the row is centred. A bright star is laid over its
    // dark one.
    for (int star = 1; star <= 3; ++star) {
        const Vec2 place{static_cast<float>(star - 2) * STEP, 0};
        stars->addAt<Image>(place, game.pictures.get("StarBack"), 0.42F);
        if (star <= shining) stars->addAt<Image>(place, game.pictures.get("Star"), 0.42F);
    }
    return stars;
}

// A missing icon is logged and replaced, so callers always get a name they can show.
std::string iconOf(Game& game, const std::string& skill) {
    const std::string icon = "magicIcons/" + skill;
    if (game.pictures.has(icon)) return icon;
    game.log.warning("No icon " + skill);
    return "magicIcons/default";
}

// Moves the row so that its upper edge, not its origin, meets the gap. If the group ends at 100,
// the gap is 12 and the row's bounds start at -10, y becomes 122. The row's y must still be 0
// before the call, as its bounds include it. The first row starts at 0 without a gap.
void stack(Group& group, const Ref<Node>& row, float gap) {
    const float top = group.children().empty() ? 0 : group.localBounds().bottom + gap;
    row->y = top - row->bounds().top;
    group.insert(row);
}

Ref<Group> getCardHelp(Game& game, const Card& card) {
    Localization& texts = game.texts;
    auto help = std::make_shared<Group>();
    const auto tell = [&](const std::string& text, const TextStyle& style) {
        stack(*help, std::make_shared<Text>(text, style.wrapped(WIDTH).evened()));
    };
    tell(texts.getName(card.name, "Cards"), texts.light(28, Face::Title));
    if (const std::string owner = ownerTextOf(game, card); !owner.empty())
        tell(owner, texts.light(20));
    tell(texts.getDescription(card.name, "Cards"), texts.light(20));

    std::vector<ShownValue> values = game.cardDefinitions.getCardData(card).getSettings(card.level);
    if (card.type == CardKind::Defender) {
        values = valuesOf(game, card);
        // Below each value of the best fighter, shows the value of the tower's first fighter.
        const DefenderDefinition& tower = game.cardDefinitions.defender(card.name);
        // Both lists have the same four values in the same order, so the fifth value belongs to
        // the first, the sixth to the second and so on.
        for (const ShownValue& first : valuesOf(fighterOf(game, tower, 1))) values.push_back(first);
    }
    if (!values.empty()) stack(*help, std::make_shared<StatRow>(game, values));
    for (const CardSkill& skill : skillsOf(game, card)) {
        tell(texts.getName(skill.name, "Casts"), texts.light(22));
        if (skill.stars > 0) stack(*help, makeStars(game, skill.stars), 4);
        tell(texts.getDescription(skill.name, "Casts"), texts.light(18));
        // The number of stars is tested first, because only skills without stars are sure to have
        // this single row of plain values.
        if (skill.stars == 0 && !skill.rows.front().empty())
            stack(*help, std::make_shared<StatRow>(game, skill.rows.front()));
    }

    auto panel = std::make_shared<Group>();
    panel->insert(help);
    // Centres the content on the panel's origin, so that a plate around the origin leaves the same
    // margin on all sides.
    help->setPosition(Vec2{} - help->localBounds().centre());
    const Vec2 size = help->localBounds().size() + Vec2{2 * MARGIN, 2 * MARGIN};
    addPlate(*panel, Rect::around({}, size), 20);
    return panel;
}

}  // namespace ravel
