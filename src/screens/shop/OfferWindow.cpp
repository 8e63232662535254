/*
 * Builds the whole window in its constructor from an OfferShow, which stays unchanged afterwards.
 * The offer's contents decide the layout: a tower with a chest, heroes with cards, or cards with a
 * seller. Shines and beams go into one shared layer, `light_`, beneath the figures and cards, so
 * that layer has to be in place before the parts are added. Buying, from the foot or from the
 * chest's info, runs through `eventBuy`, and closing ends in `onClose`, which tells the caller.
 */
#include "screens/shop/OfferWindow.h"

#include "model/cards/CardDefinitions.h"
#include "model/cards/CardTypes.h"
#include "model/heroes/HeroDataManager.h"
#include "model/levels/Loadout.h"
#include "model/units/Roster.h"
#include "screens/cards/CardInfoMenu.h"
#include "screens/cards/ShowCardsMenu.h"
#include "screens/shop/Discount.h"
#include "screens/shop/PackInfo.h"
#include "services/Localization.h"
#include "services/constants/Clips.h"
#include "services/events/BattleEvents.h"
#include "services/events/CardEvents.h"
#include "services/outside/Store.h"
#include "services/state/GameData.h"
#include "ui/CardModel.h"
#include "ui/Countdown.h"
#include "ui/HeroFigure.h"
#include "ui/LargeFigure.h"
#include "ui/Pay.h"

namespace ravel {
namespace {

/// x of the right column; the left one is at -SIDE_X. Piles of cards stand at ALONE_X if the offer
/// has no hero or tower.
constexpr float SIDE_X = 330;
constexpr float ALONE_X = -50;
constexpr float CONTENT_Y = -24;
constexpr Vec2 FEET{0, 190};
constexpr float NAME_Y = -262;
/// Several heroes stand this much further to the right, since they hold their weapons towards the
/// cards.
constexpr float ASIDE = 24;
/// The post at each side covers this much of the wall.
constexpr float POST = 12;
constexpr float FOOT_Y = 312;

constexpr float CARD_SIZE = 1.3F;
// The shift from one card of a pile to the next one below it: the third card lies at (4, -10).
constexpr Vec2 BEHIND{2, -5};
/// Distances between the columns and rows of piles. PILES has the layouts of one to five piles.
constexpr float COLUMN = 142, ROW = 232;
// The row is the number of piles minus one. Slots count in columns and rows around the centre, so
// {-0.5, 0.5} becomes (-71, 116).
const std::vector<Vec2> PILES[] = {
    {{0, 0}},
    {{-0.5F, 0}, {0.5F, 0}},
    {{0, -0.5F}, {-0.5F, 0.5F}, {0.5F, 0.5F}},
    {{-0.5F, -0.5F}, {0.5F, -0.5F}, {-0.5F, 0.5F}, {0.5F, 0.5F}},
    {{-1, -0.5F}, {0, -0.5F}, {1, -0.5F}, {-0.5F, 0.5F}, {0.5F, 0.5F}},
};

// Types other than mage and archer share the knight's emblem.
std::string_view emblemOf(UnitType type) {
    switch (type) {
        case UnitType::MAGE: return "mapMenu/cardShop/MageBack";
        case UnitType::ARCHER: return "mapMenu/cardShop/ArcherBack";
        default: return "mapMenu/cardShop/KnightBack";
    }
}

}  // namespace

OfferWindow::OfferWindow(Game& game, OfferShow show)
    : Room(game, "hall", show.title),
      show_(std::make_shared<OfferShow>(std::move(show))),
      light_(std::make_shared<Container>(Vec2{GW - 2 * POST, GH})) {
    name = "offer";
    closeOnTouchBeside(Beside::Tapped, 112);
    body->insert(light_, 1);  // above the wall, below everything that it shines on
    light_->isScrolling = true;
    addPicture();
    // A copy that the tower's branch rearranges before `addPiles` draws it.
    OfferContents contents = contentsOf(show_->offer, game.cardTypes);
    const bool sellsTower = !show_->tower.empty();
    if (sellsTower) {
        // In a tower's offer a chest stands where gems would be, so the gems become a pile beside
        // the cards.
        if (contents.gems > 0)
            contents.piles.push_back({ThingCard{Currency::THING_GEM, contents.gems}, 1});
        // Without this, `addPiles` would also draw the gems at the right, where the chest stands.
        // It has to come after the pile of gems has been made.
        contents.gems = 0;
        std::ranges::move(contents.extras, std::back_inserter(contents.piles));
        addTower();
        addGrades();
    } else {
        const bool hasHeroes = !show_->offer.heros.empty();
        if (hasHeroes) addHeroes();
        const bool hasGems = contents.gems > 0;
        // An offer without heroes gets the seller in any case. With heroes he needs free space at
        // the right, so gems keep him away. The test asks whether a remark is set, not whether it
        // has words: an empty one still brings him, without a bubble.
        const bool hasGuest = !hasHeroes || (show_->remark && !hasGems);
        if (hasGuest) addGuest(hasGems ? "" : show_->remark.value_or(""));
    }
    addPiles(contents);
    addFoot();
    // A dialogue would cover the offer, so the offer closes.
    game.observer.addEventListener(whileOpen, STORY_SHOWED, [this] { close(); });
    closeOnceBought(*this, show_->offer.item);
}

void OfferWindow::addPicture() {
    const Picture* picture =
        show_->picture.empty() ? nullptr : game.pictures.tryFile(show_->picture);
    if (!picture) return;
    const auto wall = std::make_shared<Image>(*picture);
    wall->setSize({GW, GH});
    // Takes place 1 from the light, which moves up to place 2 and so still shines on this picture.
    body->insert(wall, 1);
}

// ---- what is in it

void OfferWindow::addPiles(const OfferContents& contents) {
    const bool isAlone = show_->offer.heros.empty() && show_->tower.empty();
    // There are layouts for five piles at most, and further piles aren't drawn. With no piles the
    // loop below doesn't run, so PILES isn't read at -1.
    const std::size_t count = std::min(contents.piles.size(), std::size(PILES));
    const float pilesX = isAlone ? ALONE_X : -SIDE_X;
    // Cards without heroes or a tower stand near the middle and leave the left side to the gems.
    // Otherwise the cards take the left side and the gems the right.
    const float gemsX = isAlone ? -SIDE_X - 20 : SIDE_X;
    if (contents.gems > 0) addGems(contents.gems, {gemsX, CONTENT_Y});
    const auto piles = body->addAt<Group>({pilesX, CONTENT_Y});
    // Five piles need three columns, so they are made smaller. This happens before the piles are
    // added, because `addShine` converts their positions with the scale of that moment.
    piles->setScale(count > 4 ? 0.8F : 1);
    for (std::size_t i = 0; i < count; ++i) {
        const Vec2 slot = PILES[count - 1][i];
        addPile(*piles, contents.piles[i], {slot.x * COLUMN, slot.y * ROW});
    }
}

void OfferWindow::addPile(Group& piles, const OfferContents::Pile& pile, Vec2 position) {
    addShine(piles, position, 230);
    const auto cards = piles.addAt<Group>(position);
    cards->setScale(CARD_SIZE);
    for (int i = 0; i < pile.count; ++i) {
        const bool isOnTop = i == 0;
        const CardSide side = isOnTop ? CardSide::Face : CardSide::Small;
        const auto card = std::make_shared<CardModel>(game, pile.card, side);
        card->setPosition(BEHIND * static_cast<float>(i));
        card->rotation = game.random.offset(-5, 5);
        // Inserting at 0 puts each new card beneath those before it. The first card therefore ends
        // on top, and it alone shows its full face.
        cards->insert(card, 0);
    }
    // Keeps its own copy of the card, since `pile` belongs to the contents that are gone once the
    // constructor returns.
    cards->onTap([this, card = pile.card] { add<CardInfoMenu>(game, card); });
    addCount(piles, "X" + std::to_string(pile.count), position + Vec2{0, 102});
}

void OfferWindow::addGems(int gems, Vec2 position) {
    addShine(*body, position, 300);
    body->addAt<Image>(position, game.pictures.get("mapMenu/buyMenu/crystals/slot2"), 1.15F);
    addCount(*body, std::to_string(gems), position + Vec2{0, 90});
}

void OfferWindow::addCount(Group& group, const std::string& count, Vec2 position) {
    group.addAt<Panel>(position, game.pictures.get("small/BackStripeRed"), Vec2{116, 0});
    group.addAt<Text>(position, count, game.texts.light(23, Face::Counter).fitted(70));
}

void OfferWindow::addShine(const Group& group, Vec2 position, float size) {
    // The shine lies in another layer than the thing it belongs to, so the position is converted
    // from the group's coordinates to those of the body. The second of two piles beside a hero is
    // at x = 71 in a group at -330, so its shine is at -259.
    const auto shine = light_->addAt<Image>(group.pointIn(*body, position),
                                            game.pictures.get("mapMenu/map/offers/Shine"));
    shine->setSize({size, size});
    shine->alpha = 0.6F;
    // A full turn ends at the angle where it began, so the repetition shows no jump.
    scope.tween(shine, ms(12'000), {.rotation = 360}, {.runs = Motion::FOR_EVER});
}

// ---- who is in it

void OfferWindow::addHeroes() {
    const std::vector<std::string>& heroes = show_->offer.heros;
    scope.start(shineDown());
    const auto count = static_cast<float>(heroes.size());
    const bool isAlone = heroes.size() == 1;
    if (isAlone) addName(game.texts.getText(heroes.front()));
    for (std::size_t i = 0; i < heroes.size(); ++i) {
        game.heroes.rememberLevel(heroes[i]);
        // Spreads the heroes evenly around the middle: three get -1, 0 and 1. Two get -0.5 and
        // 0.5, which puts them at x = 24 - 61 = -37 and 24 + 61 = 85.
        const float side = static_cast<float>(i) - (count - 1) / 2;
        const Vec2 shift = isAlone ? Vec2{} : Vec2{ASIDE + side * 122, -40};
        const auto stand = body->addAt<Group>(FEET + shift);
        stand->setScale(isAlone ? 1.1F : 0.66F);
        stand->add<Image>(game.pictures.get("map/hero-stand"), 1.7F);
        const std::vector<CardRecord> sold = game.cardTypes.getCards(show_->offer.cards);
        stand->add<HeroFigure>(game, dressedIn(game, heroes[i], sold), HeroFigure::Habit::Waits);
        // A single hero has his name on the strip at the top instead.
        if (isAlone) continue;
        const auto name =
            body->addAt<Text>(stand->position() + Vec2{0, 37}, game.texts.getText(heroes[i]),
                              game.texts.light(20).wrapped(118).fitted(118));
        // Moves the name down by half its height, so that a name wrapped to several lines grows
        // downwards and not over the stand.
        name->y += name->bounds().height() / 2;
    }
}

void OfferWindow::addName(const std::string& words) {
    body->addAt<Panel>({0, NAME_Y}, game.pictures.get("strip-red"), Vec2{300, 0});
    body->addAt<Text>({0, NAME_Y}, words, game.texts.light(26, Face::Title).fitted(230));
}

/// Lights the heroes with one beam after another, from alternating sides, for ever.
Task OfferWindow::shineDown() {
    // A beam grows for two seconds, then widens and fades for four, and is removed. As a new one
    // starts every half second, about twelve exist at a time; without the removal they would pile
    // up for as long as the window is open.
    const auto grow = [this](const Ref<Image>& beam, float width) {
        scope.tween(beam, ms(2000), {.xScale = width, .yScale = 1.1F, .alpha = 1},
                    {.ease = Ease::inBack});
        scope
            .tween(beam, ms(4000), {.xScale = 2 * width, .alpha = 0},
                   {.ease = Ease::outBack, .delay = 2000})
            .then([beam] { beam->removeSelf(); });
    };
    for (int side = 1;; side = -side) {
        const auto beam = light_->add<Image>(game.pictures.get("mapMenu/cardShop/HeroShine"));
        // Hangs the beam from its upper edge, so that it grows downwards from the top of the
        // window.
        beam->setAnchor({0.5F, 0});
        beam->y = -GH / 2;
        beam->rotation = static_cast<float>(8 * side);
        // A negative scale mirrors the beam for the other side. The final width below has the same
        // sign, or the beam would shrink to nothing and flip while it grows.
        beam->xScale = 0.2F * static_cast<float>(side);
        beam->yScale = 0.6F;
        beam->alpha = 0.4F;
        const double share = game.random.real();
        // The width varies between 0.7 and 1.4: a share of 0.5 gives 0.75 * 1.4 = 1.05.
        const float width = static_cast<float>(side) * static_cast<float>(0.5 + share / 2) * 1.4F;
        grow(beam, width);
        co_await ms(500);
    }
}

void OfferWindow::addTower() {
    // The last unit in the tower's list stands for the whole line: it gives both the tower's look
    // and the warrior.
    const DefenderDefinition& line = game.cardDefinitions.defender(show_->tower);
    const UnitDefinition& unit = game.roster.getData(line.unitsArray.back());
    addShine(*body, {0, -40}, 460);
    body->addAt<Image>({0, -60}, game.pictures.get(emblemOf(line.unitType)), 1.3F)->alpha = 0.35F;
    addName(game.texts.getName(show_->tower, "Cards"));
    const auto stand = body->addAt<Group>(FEET);
    const auto tower = game.effects.createAnim(*stand, unit.towerSkin, {20, -36});
    tower->setScale(tower->xScale * 2.2F);
    const auto warrior = addLargeUnit(game, *stand, line.unitsArray.back(), 3);
    warrior->setPosition({-60, 14});
    scope.start(exercise(warrior, unit.isHaveSecondAttack));
}

/// The warrior stands still for a while, then plays a random clip, again and again. Each clip has
/// its turn before the list begins anew.
Task OfferWindow::exercise(Ref<BoneSprite> warrior, bool isShooter) {
    // A clip that is listed several times is played that often in a round. A round has four clips
    // for a shooter, two of them waiting, and six for the others, three of them attacks.
    std::vector<std::string_view> clips{ANIM_WAIT, ANIM_CAST, ANIM_WAIT};
    if (isShooter) {
        clips.push_back(ANIM_ATTACK2);
    } else {
        clips.insert(clips.end(), 3, ANIM_ATTACK1);
    }
    std::vector<std::string_view> left;
    for (;;) {
        co_await ticks(game.random.integer(30, 150));
        if (left.empty()) left = clips;
        // Both limits can be drawn, hence the -1. The list isn't empty here, because it has just
        // been refilled if it was.
        const int next = game.random.integer(0, static_cast<int>(left.size()) - 1);
        warrior->playOnce(left[next]);
        co_await ticks(warrior->numFrames() - 2);
        left.erase(left.begin() + next);
    }
}

void OfferWindow::addGrades() {
    CardPack pack{.packData = show_->offer.grades};
    // A tower's offer without grades has no chest, and the right side stays empty.
    if (pack.packData.empty()) return;
    const Vec2 position{SIDE_X, CONTENT_Y};
    addShine(*body, position, 320);
    // The chest sells nothing by itself. It opens the drop chances, and buying from there takes
    // the same path as the button at the foot. The pack is copied into the callback, which is used
    // long after this method has returned.
    const auto chest = body->addAt<BtnNew>(position, game, [this, pack] {
        const ShopEntry entry{.item = show_->offer.item,
                              .cardsImage = "chests/chest4",
                              .title = "pack_info_drop_chance",
                              .info_text = "TYPE_PACK_GRADE_1"};
        add<PackInfo>(game, entry, pack, whileOpen.whileActive([this] { eventBuy(); }));
    });
    chest->name = "chest";
    chest->getModel().add<Image>(game.pictures.get("mapMenu/buyMenu/chests/chest4"), 1.3F);
    addCount(*body, std::to_string(pack.cardsCountNum()), position + Vec2{0, 100});
    body->addAt<Image>(position + Vec2{-52, 98}, game.pictures.get("mapMenu/buyMenu/Cards"), 0.7F);
}

/// Shows a seller at the right, with a speech bubble if there is a remark.
void OfferWindow::addGuest(const std::string& remark) {
    // The seller has a different picture when he speaks.
    const std::string picture = remark.empty() ? "SaleDollImage" : "LolFace";
    body->addAt<Image>({SIDE_X - 24, 20}, game.pictures.get("mapMenu/cardShop/" + picture), 0.9F);
    if (remark.empty()) return;
    body->addAt<Image>({SIDE_X, -220}, game.pictures.get("mapMenu/cardShop/Bubble"));
    body->addAt<Text>({SIDE_X, -234}, remark,
                      game.texts.brown(20).wrapped(230).evened().fitted(230, 68));
}

// ---- the price

void OfferWindow::addFoot() {
    const Caption caption = moneyPrice(game.store.priceText(show_->offer.item), 260);
    const auto button = body->addAt<BtnNew>({0, FOOT_Y}, game, caption,
                                            whileOpen.whileActive([this] { eventBuy(); }));
    button->name = "buy";
    // The callback shares ownership of what is shown, so the order stays valid for as long as the
    // callback exists.
    greyWhileOrdered(game, scope, button, [show = show_] { return show->order; });
    if (show_->offer.sale > 0)
        addSaleSeal(game, *body, {196, FOOT_Y - 10}, show_->offer.sale)->setScale(1.2F);
    // An offer on its last chance has no time left to count, so the title says so at once and the
    // clock is left out.
    if (show_->end == 0) return setTitle(game.texts.getText("sale_last_chance"));
    const auto plate = body->addAt<Group>({-230, FOOT_Y});
    plate->addAt<Image>({-92, 0}, game.pictures.get("small/Time"), 0.6F);
    // The plate is captured as a plain pointer, because it owns the countdown that holds this
    // callback. A Ref here would make a circle that keeps both alive. When the time runs out, the
    // clock goes and the title changes, but the window and its button stay.
    plate->add<Countdown>(game, show_->end, [this, plate = plate.get()] {
        plate->removeSelf();
        setTitle(game.texts.getText("sale_last_chance"));
    });
}

void OfferWindow::eventBuy() {
    buyProduct(game, show_->order, scope, [this](const std::vector<CardRecord>& cards) {
        // The cards are shown on the stage and not in this window, which closes right after.
        game.stage.add<ShowCardsMenu>(game, cards);
        close();
    });
}

void OfferWindow::onClose() {
    // An `end` of 0 counts as over too, so a last chance that is closed without a purchase also
    // sends SALE_ENDED. Closing a running offer early doesn't.
    const bool isOver = show_->end <= game.data.getTime();
    const bool isBought = game.data.isBuyed(show_->offer.item);
    if (isOver && !isBought && !show_->saleName.empty())
        game.observer.dispatchEvent(SALE_ENDED, show_->saleName);
    // Comes last, so listeners have heard of the sale's end before the caller acts on the closing,
    // for example by bringing back a sign.
    if (show_->onClosing) show_->onClosing();
}

}  // namespace ravel
