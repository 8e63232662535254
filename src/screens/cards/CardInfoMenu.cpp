#include "screens/cards/CardInfoMenu.h"

#include "model/cards/CardDefinitions.h"
#include "model/cards/CardManager.h"
#include "model/cards/CardTypes.h"
#include "services/Localization.h"
#include "services/constants/UnitType.h"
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
constexpr Vec2 SKILL_SIZE{252, 66};

std::string nameOf(const CardRecord& record) {
    const auto* card = std::get_if<Card>(&record);
    return card ? card->name : std::string(nameOf(std::get<ThingCard>(record).name));
}

}  // namespace

CardInfoMenu::CardInfoMenu(Game& game, CardRecord record, bool isDismissedBeside)
    : Window(game, std::holds_alternative<Card>(record) ? SIZE : THING_SIZE,
             game.texts.getName(nameOf(record), "Cards"), {.backdrop = 33}),
      record_(std::move(record)),
      view_(body->add<Group>()) {
    game.cards.setKnown(nameOf(record_));
    addCloseButton()->sound.clear();
    body->onTouch([this](const Touch& touch) {
        if (touch.isEnded()) helps_->hideHelp();
        return false;
    });
    if (isDismissedBeside) closeOnBackdropTap();
    helps_.emplace(game, scope, add<Group>());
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

void CardInfoMenu::addPicture(const std::string& name) {
    view_->addAt<CardModel>({CARD_X, -130}, game, record_)->setScale(1.9F);
    view_->addAt<Text>({TEXT_X, -212}, game.texts.getDescription(name, "Cards"),
                       game.texts.brown(21).wrapped(TEXT_WIDTH).evened().fitted(TEXT_WIDTH, 88));
}

void CardInfoMenu::show(const Card& card) {
    record_ = card;
    helps_->clearIt();
    view_->removeChildren();
    addPicture(card.name);
    addRarity(card);
    const auto values = view_->addAt<StatRow>({TEXT_X, -120}, game, valuesOf(game, card));
    values->explain(*helps_);
    const std::vector<CardSkill> skills = skillsOf(game, card);
    if (!skills.empty()) addSkills(skills);
    addLevels(card);
}

void CardInfoMenu::addRarity(const Card& card) {
    Localization& texts = game.texts;
    const CardDefinition& definition = game.cardDefinitions.getCardData(card);
    const auto tell = [&](float y, std::string_view about, const std::string& what) {
        view_->addAt<Text>({CARD_X, y}, texts.getText(about),
                           texts.brown(20).colored(SOFT_BROWN).fitted(230));
        view_->addAt<Text>({CARD_X, y + 30}, what, texts.brown(25, Face::Title).fitted(230));
    };
    tell(22, "rarity", texts.getText(game.cardTypes.rarityName(definition.rarity)));
    tell(100, "heroLevel", std::to_string(card.level) + "/" + std::to_string(definition.maxLevel));
    view_->addAt<Text>({CARD_X, 190}, ownerTextOf(game, card),
                       texts.brown(21).wrapped(230).evened().fitted(230, 70));
}

void CardInfoMenu::addSkills(const std::vector<CardSkill>& skills) {
    constexpr Vec2 STEP = SKILL_SIZE + Vec2{6, 4};
    view_->addAt<Text>({TEXT_X, -68}, game.texts.getText("menu_help_features"),
                       game.texts.brown(24, Face::Title).fitted(TEXT_WIDTH));
    Vec2 place{TEXT_X - STEP.x / 2, -14};
    for (const CardSkill& skill : skills) {
        const auto row = view_->addAt<Group>(place);
        row->name = skill.name;
        row->add<Panel>(game.pictures.get("note"), SKILL_SIZE);
        row->addAt<Image>({-92, 0}, game.pictures.get(iconOf(game, skill.name)), 0.8F);
        row->addAt<Text>({-60, skill.stars > 0 ? -9.F : 0.F},
                         game.texts.getName(skill.name, "Casts"),
                         game.texts.brown(20).aligned(Align::Left).fitted(172));
        if (skill.stars > 0) {
            const Ref<Group> stars = makeStars(game, skill.stars);
            stars->setPosition({-20, 16});
            stars->setScale(0.8F);
            row->insert(stars);
        }
        row->onTap([this, row = row.get(), skill] { explain(*row, skill); });
        place = place.x < TEXT_X ? place + Vec2{STEP.x, 0} : place + Vec2{-STEP.x, STEP.y};
    }
}

void CardInfoMenu::explain(const Node& icon, const CardSkill& skill) {
    const auto content = std::make_shared<Group>();
    stack(*content, std::make_shared<Text>(game.texts.getDescription(skill.name, "Casts"),
                                           game.texts.light(21).wrapped(400).evened()));
    for (std::size_t i = 0; i < skill.rows.size(); ++i) {
        const auto row = std::make_shared<Group>();
        const auto values = row->add<StatRow>(game, skill.rows[i]);
        if (skill.stars > 0) {
            const Ref<Group> stars = makeStars(game, static_cast<int>(i) + 1);
            stars->x = values->localBounds().left - 60;
            row->insert(stars);
            row->x = 60;
        }
        stack(*content, row, 16);
    }
    helps_->clearIt();
    helps_->showHelp(icon, content);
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
