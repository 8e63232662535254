/*
 * Builds a window around one record and sizes it once, for the card's highest level. A thing gets
 * a picture and a description; a card goes through show(), which empties the view and draws
 * everything again for one level. The level buttons call show() again with another level, so
 * record_ and the view change together. Touching a skill opens a tip through the shared tips_,
 * which the constructor has to create before the first show().
 */
#include "screens/cards/CardInfoMenu.h"

#include "engine/Shape.h"
#include "model/cards/CardDefinitions.h"
#include "model/cards/CardManager.h"
#include "model/cards/CardTypes.h"
#include "services/Localization.h"
#include "ui/CardModel.h"
#include "ui/Ribbon.h"
#include "ui/StatRow.h"

namespace ravel {
namespace {

/// The window's size for gems and similar things, which have only a short description.
constexpr Vec2 THING_SIZE{680, 400};
constexpr float CARD_WIDTH = 900;
/// Distances between the parchment's edges and its content.
constexpr float TOP_MARGIN = 62;
constexpr float BOTTOM_MARGIN = 50;
constexpr float LEVELS_X = -362;
constexpr float LEVEL_STEP = 52;
constexpr float CARD_X = -242;
constexpr float TEXT_X = 132;
constexpr float TEXT_WIDTH = 520;
/// Heights of the card with its description, of the heading above the skills, and of one skill.
constexpr float HEAD_HEIGHT = 252;
constexpr float HEADING_HEIGHT = 56;
constexpr float SKILL_STEP = 55;
constexpr float SKILLS_X = 36;
constexpr float SKILL_WIDTH = 708;
constexpr Color SKILL_COLOR = Color::hex(0xe9d5a8);

// A Card carries its name as a string, while a ThingCard's name goes through another overload of
// this function.
std::string nameOf(const CardRecord& record) {
    const auto* card = std::get_if<Card>(&record);
    return card ? card->name : std::string(nameOf(std::get<ThingCard>(record).name));
}

/// Returns the height for the card's highest level, which has the longest description. So nothing
/// moves when the player looks at another level.
float heightOf(const Game& game, Card card) {
    // The card is a copy, so the caller's level stays as it was.
    card.level = game.cardDefinitions.getCardData(card).maxLevel;
    const auto skills = static_cast<float>(skillsOf(game, card).size());
    // Two skills give 252 + 56 + 2 * 55 = 418, and a card without skills needs just 252.
    return HEAD_HEIGHT + (skills > 0 ? HEADING_HEIGHT + SKILL_STEP * skills : 0);
}

// The column of level buttons can be taller than the content. With two skills and ten levels, 520
// exceeds 418, so the window is 62 + 520 + 50 = 632 high.
Vec2 sizeOf(const Game& game, const CardRecord& record) {
    const auto* card = std::get_if<Card>(&record);
    if (!card) return THING_SIZE;
    const int levels = game.cardDefinitions.getCardData(*card).maxLevel;
    const float height = std::max(heightOf(game, *card), LEVEL_STEP * static_cast<float>(levels));
    return {CARD_WIDTH, TOP_MARGIN + height + BOTTOM_MARGIN};
}

}  // namespace

CardInfoMenu::CardInfoMenu(Game& game, CardRecord record, bool isAlone)
    : Window(game, sizeOf(game, record), game.texts.getName(nameOf(record), "Cards"),
             {.way = Opening::Way::Fades, .backdrop = 1000, .body = 300, .isAlone = isAlone}),
      record_(std::move(record)),
      view_(body->add<Group>()) {
    // The parameter has been moved from by now, so the name has to come from the member.
    game.cards.setKnown(nameOf(record_));
    if (isAlone) addCloseButton()->sound.clear();
    // The tips don't exist yet at this point. The callback reads them when a touch ends, which is
    // after the constructor has filled them.
    body->onTouch([this](const Touch& touch) {
        if (touch.isEnded()) tips_->hideHelp();
        return false;
    });
    closeOnTouchBeside(Beside::Tapped, 0);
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
    // addCard() draws record_ and not its argument, so the record has to change before the view is
    // rebuilt.
    record_ = card;
    tips_->clearIt();
    view_->removeChildren();
    const float height = heightOf(game, card);
    // The origin is the window's middle, and the top margin is 12 larger than the bottom one, so
    // the content's centre lies 6 below it.
    const float middle = (TOP_MARGIN - BOTTOM_MARGIN) / 2;
    const float top = middle - height / 2;
    addCard(top, card);
    addWords(top, card);
    // The height belongs to the highest level. A card that gets its first skill at a later level
    // therefore shows the heading at once, with no rows below it yet.
    const bool hasSkills = height > HEAD_HEIGHT;
    if (hasSkills) addSkills(top + HEAD_HEIGHT, skillsOf(game, card));
    addLevels(card);
}

void CardInfoMenu::addCard(float top, const Card& card) {
    const int rarity = game.cardDefinitions.getCardData(card).rarity;
    view_->addAt<CardModel>({CARD_X, top + 94}, game, record_)->setScale(1.55F);
    view_->addAt<Text>({CARD_X, top + 208}, game.texts.getText("rarity"),
                       game.texts.brown(22).colored(SOFT_BROWN).fitted(190));
    view_->addAt<Text>({CARD_X, top + 234}, game.texts.getText(game.cardTypes.rarityName(rarity)),
                       game.texts.brown(24, Face::Title).fitted(190));
}

void CardInfoMenu::addWords(float top, const Card& card) {
    const auto words = view_->addAt<Group>({TEXT_X, top});
    // Stacks a line below the previous ones. An empty text is skipped, so that it leaves no gap of
    // 14 behind.
    const auto addLine = [&](const std::string& text, const TextStyle& style) {
        if (!text.empty()) stack(*words, std::make_shared<Text>(text, style), 14);
    };
    const TextStyle small = game.texts.brown(22).colored(SOFT_BROWN).fitted(TEXT_WIDTH);
    addLine(ownerTextOf(game, card), small);
    addLine(game.texts.getDescription(card.name, "Cards"),
            game.texts.brown(24).wrapped(TEXT_WIDTH).evened().fitted(TEXT_WIDTH, 96));
    if (const std::vector<ShownValue> shown = valuesOf(game, card); !shown.empty()) {
        const auto values = std::make_shared<StatRow>(game, shown);
        values->setScale(1.2F);
        values->explain(*tips_);
        stack(*words, values, 14);
    }
    if (card.type == CardKind::Defender) addLine(game.texts.getText("towerAtBest"), small);
    // Copies are matched by name alone, so cards of different levels count together, and the line
    // also appears with 0.
    const auto copies = std::ranges::count(game.cards.getMyCards(), card.name, &Card::name);
    addLine(game.texts.getText("cardCopies") + " " + std::to_string(copies), small);
    // Centres the finished block in the head's height, which can't be done before its lines are
    // known. A block 200 high moves down by (252 - 200) / 2 = 26.
    words->y += (HEAD_HEIGHT - words->localBounds().height()) / 2;
}

void CardInfoMenu::addSkills(float top, const std::vector<CardSkill>& skills) {
    view_
        ->addAt<Ribbon>({SKILLS_X, top + HEADING_HEIGHT / 2}, game,
                        game.texts.getText("menu_help_features"), 500, SKILL_WIDTH / Ribbon::SMALL)
        ->setScale(Ribbon::SMALL);
    // Rows are placed by their centres: the first is 56 + 27.5 = 83.5 below the given top, the
    // second 138.5.
    float y = top + HEADING_HEIGHT + SKILL_STEP / 2;
    for (const CardSkill& skill : skills) {
        addSkill(y, skill);
        y += SKILL_STEP;
    }
}

void CardInfoMenu::addSkill(float y, const CardSkill& skill) {
    constexpr float LEFT = -SKILL_WIDTH / 2, RIGHT = SKILL_WIDTH / 2;
    const auto row = view_->addAt<Group>({SKILLS_X, y});
    row->name = skill.name;
    // The plate is 5 lower than the step, which leaves a gap between rows.
    row->add<Shape>(Vec2{SKILL_WIDTH, SKILL_STEP - 5}, SKILL_COLOR, 14.F);
    const auto icon =
        row->addAt<Image>({LEFT + 38, 0}, game.pictures.get(iconOf(game, skill.name)), 0.75F);
    row->addAt<Text>({LEFT + 76, 0}, game.texts.getName(skill.name, "Casts"),
                     game.texts.brown(23).aligned(Align::Left).fitted(SKILL_WIDTH - 210));
    if (skill.stars > 0) {
        const Ref<Group> stars = makeStars(game, skill.stars);
        stars->setPosition({RIGHT - 64, 0});
        row->insert(stars);
    }
    // The skill is copied because the list it comes from is a temporary in show(). The icon can be
    // a plain pointer, since the row that owns this handler also holds the icon.
    row->onTouch([this, icon = icon.get(), skill](const Touch& touch) {
        if (touch.isBegan()) explain(*icon, skill);
        return true;
    });
}

// Builds the tip from the description and the skill's rows of values. If the skill has stars, row
// i belongs to level i + 1 and gets that many stars; otherwise the values stand alone and larger.
void CardInfoMenu::explain(const Node& icon, const CardSkill& skill) {
    const auto content = std::make_shared<Group>();
    stack(*content, std::make_shared<Text>(game.texts.getDescription(skill.name, "Casts"),
                                           game.texts.light(21).wrapped(400).evened()));
    constexpr float STARS_WIDTH = 60;
    const bool hasLevels = skill.stars > 0;
    for (std::size_t i = 0; i < skill.rows.size(); ++i) {
        const auto row = std::make_shared<Group>();
        const auto values = row->add<StatRow>(game, skill.rows[i]);
        if (hasLevels) {
            const int level = static_cast<int>(i) + 1;
            const Ref<Group> stars = makeStars(game, level);
            // The stars go 60 left of the values, and the row then moves 60 right. If the values
            // begin at -100, the stars are at -160 in the row and at -100 in the tip.
            stars->x = values->localBounds().left - STARS_WIDTH;
            row->insert(stars);
            row->x = STARS_WIDTH;
        } else {
            values->setScale(1.4F);
        }
        stack(*content, row, 16);
    }
    tips_->clearIt();
    tips_->showAbove(icon, content);
}

void CardInfoMenu::addLevels(const Card& card) {
    const int count = game.cardDefinitions.getCardData(card).maxLevel;
    // The column of buttons begins beside the top of the card, or higher if there are too many
    // levels.
    const float middle = (TOP_MARGIN - BOTTOM_MARGIN) / 2;
    // This has to match the height in sizeOf(). Ten levels beside two skills give 520, so the
    // column begins at 6 - 260 = -254. Five levels need 260, so 418 wins and the column starts
    // level with the card.
    const float height = std::max(heightOf(game, card), LEVEL_STEP * static_cast<float>(count));
    const float top = middle - height / 2;
    float y = top + LEVEL_STEP / 2;
    for (int level = 1; level <= count; ++level) {
        const Card cardOfLevel{card.name, card.type, level};
        const auto button = view_->addAt<BtnNew>({LEVELS_X, y}, game, "round-wood",
                                                 [this, cardOfLevel] { show(cardOfLevel); });
        y += LEVEL_STEP;
        button->name = "level " + std::to_string(level);
        button->sound = "ui_tap";
        button->setScale(0.8F);
        button->addText({0, -2}, std::to_string(level), game.texts.light(28, Face::Counter), WHITE);
        // The button of the level on show is locked, and each call of show() builds the buttons
        // anew, so the lock moves along.
        button->lock(level == card.level);
    }
}

}  // namespace ravel
