#include "screens/cards/CardInfoMenu.h"

#include "engine/Shape.h"
#include "model/cards/CardDefinitions.h"
#include "model/cards/CardManager.h"
#include "model/cards/CardTypes.h"
#include "services/Localization.h"
#include "ui/CardModel.h"
#include "ui/StatRow.h"

namespace ravel {
namespace {

constexpr Vec2 SIZE{880, 660};
/// For gems and the like, of which there is little to tell.
constexpr Vec2 THING_SIZE{680, 400};
/// The middles of the two columns: the card, and what it does.
constexpr float CARD_X = -276;
constexpr float TEXT_X = 122;
constexpr float TEXT_WIDTH = 480;
/// Of all that is told above the levels; and how high its lines may grow.
constexpr float MIDDLE = -44;
constexpr float ROOM = 344;
constexpr float WIDE = 510;
constexpr float GAP = 26;
constexpr float LINE = 62;
constexpr float HEADING = 44;
constexpr float SKILL_STEP = 70;
constexpr float BESIDE = 6;  // between two skills
constexpr Color LINE_COLOR = Color::hex(0xe9d5a8);

std::string nameOf(const CardRecord& record) {
    const auto* card = std::get_if<Card>(&record);
    return card ? card->name : std::string(nameOf(std::get<ThingCard>(record).name));
}

/// What a card does at one level.
struct Effects {
    std::vector<ShownValue> values;
    std::vector<CardSkill> skills;

    /// With a line for each.
    float height() const {
        const float below =
            skills.empty() ? 0 : HEADING + SKILL_STEP * static_cast<float>(skills.size());
        return LINE * static_cast<float>(values.size()) + below;
    }
};

Effects effectsOf(const Game& game, const Card& card) {
    Effects effects{valuesOf(game, card), skillsOf(game, card)};
    std::erase_if(effects.values, [](const ShownValue& shown) { return shown.value == 0; });
    return effects;
}

}  // namespace

CardInfoMenu::CardInfoMenu(Game& game, CardRecord record)
    : Window(game, std::holds_alternative<Card>(record) ? SIZE : THING_SIZE,
             game.texts.getName(nameOf(record), "Cards"),
             {.way = Opening::Way::Fades, .backdrop = 1000, .body = 300}),
      record_(std::move(record)),
      view_(body->add<Group>()) {
    game.cards.setKnown(nameOf(record_));
    addCloseButton()->sound.clear();
    body->onTouch([this](const Touch& touch) {
        if (touch.isEnded()) tips_->hideHelp();
        return false;
    });
    closeBeside(Beside::Tapped, 0);
    tips_.emplace(game, scope, add<Group>());
    if (const auto* card = std::get_if<Card>(&record_)) {
        show(*card);
    } else {
        showThing();
    }
}

void CardInfoMenu::showThing() {
    constexpr float WIDTH = 320;
    view_->addAt<CardModel>({-176, 6}, game, record_)->setScale(2.1F);
    view_->addAt<Text>({92, 6}, game.texts.getDescription(nameOf(record_), "Cards"),
                       game.texts.brown(26).wrapped(WIDTH).evened().fitted(WIDTH, 220));
}

void CardInfoMenu::show(const Card& card) {
    record_ = card;
    tips_->clearIt();
    view_->removeChildren();
    view_->addAt<CardModel>({CARD_X, -130}, game, record_)->setScale(1.9F);
    addRarity(card);
    addEffects(card);
    addLevels(card);
}

void CardInfoMenu::addRarity(const Card& card) {
    Localization& texts = game.texts;
    const CardDefinition& definition = game.cardDefinitions.getCardData(card);
    const auto tell = [&](float y, std::string_view about, const std::string& what) {
        view_->addAt<Text>({CARD_X, y}, texts.getText(about),
                           texts.brown(20).colored(SOFT_BROWN).fitted(230));
        view_->addAt<Text>({CARD_X, y + 29}, what, texts.brown(25, Face::Title).fitted(230));
    };
    tell(12, "rarity", texts.getText(game.cardTypes.rarityName(definition.rarity)));
    tell(82, "heroLevel", std::to_string(card.level) + "/" + std::to_string(definition.maxLevel));
    const auto copies = std::ranges::count(game.cards.getMyCards(), card.name, &Card::name);
    tell(152, "cardCopies", std::to_string(copies));
    const bool isTower = card.type == CardKind::Defender;
    view_->addAt<Text>({CARD_X, 232},
                       isTower ? texts.getText("towerAtBest") : ownerTextOf(game, card),
                       texts.brown(20).wrapped(230).evened().fitted(230, 54));
}

void CardInfoMenu::addEffects(const Card& card) {
    const int highest = game.cardDefinitions.getCardData(card).maxLevel;
    const Effects effects = effectsOf(game, card);
    const std::string about = game.texts.getDescription(card.name, "Cards");
    const auto tell = [&](float size) {
        return view_->addAt<Text>(
            {TEXT_X, -212}, about,
            game.texts.brown(size).wrapped(TEXT_WIDTH).evened().fitted(TEXT_WIDTH, 96));
    };
    if (effectsOf(game, {card.name, card.type, highest}).height() > ROOM) {
        tell(23);
        const auto values = view_->addAt<StatRow>({TEXT_X, -126}, game, effects.values);
        values->setScale(1.2F);
        values->explain(*tips_);
        return addSkills(-72, effects.skills);
    }
    const auto text = tell(27);
    const float height = text->bounds().height();
    float y = MIDDLE - (height + GAP + effects.height()) / 2;
    text->y = y + height / 2;
    y += height + GAP;
    for (const ShownValue& shown : effects.values)
        addValue(std::exchange(y, y + LINE) + LINE / 2, shown);
    addSkills(y + HEADING / 2, effects.skills);
}

void CardInfoMenu::addValue(float y, const ShownValue& shown) {
    const auto line = view_->addAt<Group>({TEXT_X, y});
    line->name = shown.key;
    line->add<Shape>(Vec2{WIDE, LINE - 6}, LINE_COLOR, 14.F);
    line->addAt<Image>({-218, 0}, game.pictures.get("heroDataIcons/" + shown.key), 0.7F);
    line->addAt<Text>(
        {-180, 0}, game.texts.getText(shown.key),
        game.texts.brown(21).aligned(Align::Left).wrapped(330).evened().fitted(330, LINE - 8));
    line->addAt<Text>({200, 0}, valueText(game, shown),
                      game.texts.brown(28, Face::Counter).fitted(84));
}

void CardInfoMenu::addSkills(float y, const std::vector<CardSkill>& skills) {
    if (skills.empty()) return;
    view_->addAt<Text>({TEXT_X, y}, game.texts.getText("menu_help_features"),
                       game.texts.brown(24, Face::Title).fitted(TEXT_WIDTH));
    y += (HEADING + SKILL_STEP) / 2;
    const bool isWide = skills.size() <= 3;
    for (std::size_t i = 0; i < skills.size(); ++i) {
        if (isWide) {
            addSkill({TEXT_X, y + SKILL_STEP * static_cast<float>(i)}, WIDE, skills[i]);
            continue;
        }
        constexpr float SIDE = (WIDE + BESIDE) / 4;
        addSkill({i % 2 == 0 ? TEXT_X - SIDE : TEXT_X + SIDE,
                  y + SKILL_STEP * static_cast<float>(i / 2)},
                 (WIDE - BESIDE) / 2, skills[i]);
    }
}

void CardInfoMenu::addSkill(Vec2 place, float width, const CardSkill& skill) {
    const bool isWide = width == WIDE;
    const float left = -width / 2;
    const auto row = view_->addAt<Group>(place);
    row->name = skill.name;
    row->add<Panel>(game.pictures.get("note"), Vec2{width, SKILL_STEP - 4});
    row->addAt<Image>({left + 34, 0}, game.pictures.get(iconOf(game, skill.name)), 0.8F);
    const bool isAbove = !isWide && skill.stars > 0;
    row->addAt<Text>({left + 66, isAbove ? -9.F : 0.F}, game.texts.getName(skill.name, "Casts"),
                     game.texts.brown(isWide ? 23 : 20)
                         .aligned(Align::Left)
                         .fitted(width - (isWide ? 190 : 80)));
    if (skill.stars > 0) {
        const Ref<Group> stars = makeStars(game, skill.stars);
        stars->setPosition(isWide ? Vec2{width / 2 - 64, 0} : Vec2{left + 106, 16});
        stars->setScale(isWide ? 1 : 0.8F);
        row->insert(stars);
    }
    row->onTap([this, row = row.get(), skill] { explain(*row, skill); });
}

void CardInfoMenu::explain(const Node& icon, const CardSkill& skill) {
    const auto content = std::make_shared<Group>();
    stack(*content, std::make_shared<Text>(game.texts.getDescription(skill.name, "Casts"),
                                           game.texts.light(21).wrapped(400).evened()));
    for (std::size_t i = 0; i < skill.rows.size(); ++i) {
        const auto row = std::make_shared<Group>();
        const auto values = row->add<StatRow>(game, skill.rows[i]);
        if (skill.rows.size() > 1) {
            const Ref<Group> stars = makeStars(game, static_cast<int>(i) + 1);
            stars->x = values->localBounds().left - 60;
            row->insert(stars);
            row->x = 60;
        }
        stack(*content, row, 16);
    }
    tips_->clearIt();
    tips_->showHelp(icon, content);
}

void CardInfoMenu::addLevels(const Card& card) {
    constexpr float LAST_X = TEXT_X + 216;
    const int count = game.cardDefinitions.getCardData(card).maxLevel;
    // A long row moves together and begins further left, so that it stays within the frame.
    const float step = count > 7 ? 64 : 72;
    const float half = static_cast<float>(count - 1) / 2 * step;
    const float first = std::min(TEXT_X, LAST_X - half) - half;
    for (int level = 1; level <= count; ++level) {
        const Vec2 place{first + static_cast<float>(level - 1) * step, 224};
        const bool isShown = level == card.level;
        const auto button = view_->addAt<BtnNew>(
            place, game, isShown ? "round-green" : "round-wood",
            [this, other = Card{card.name, card.type, level}] { show(other); });
        button->name = "level " + std::to_string(level);
        button->sound = "ui_tap";
        button->addText({0, -2}, std::to_string(level), game.texts.light(24, Face::Counter), WHITE);
        if (isShown) button->disable();
    }
}

}  // namespace ravel
