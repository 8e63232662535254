#include "backstage/tour/TextChecks.h"

#include <cctype>

#include "engine/Shape.h"
#include "services/Localization.h"
#include "ui/BtnNew.h"
#include "ui/Sizes.h"
#include "ui/Window.h"

namespace ravel {
namespace {

/// The smallest size of letters on a phone. Its screen is about 65 mm high, so they are as large as
/// in a printed text of 4 points.
constexpr float LEAST_SIZE_ON_PHONE = 16;
/// The smallest size of letters on tablets. Their screens are at least 120 mm high, so letters can
/// be smaller than on a phone.
constexpr float LEAST_ON_TABLET = 10;
constexpr float LEAST_FITTED_SHARE = 0.7F;
/// Texts may overlap or leave their area by this much, because their boxes are slightly larger than
/// the letters.
constexpr float TOLERANCE = 2;
/// The smallest distance between a text and a button to its left or right.
constexpr float BUTTON_GAP = 6;
constexpr Rect EVERYWHERE{-1e6F, -1e6F, 1e6F, 1e6F};

/// A text, a picture or a shape on the screen. Its clip and transparency include those of all
/// groups around it.
struct Piece {
    const Node* node = nullptr;
    const Text* text = nullptr;
    Rect box{};
    Rect clip = EVERYWHERE;
    float alpha = 1;
    /// The window, bubble, screen or scrolling view that contains the piece.
    const Node* layer = nullptr;
    /// The button that contains the piece, or null.
    const Node* button = nullptr;
    bool isScrolled = false;
    bool isInWindow = false;

    /// True if the piece is on a battlefield or on the map. There the player can zoom, and figures
    /// may overlap.
    bool isOnField() const { return isScrolled && clip.contains(EVERYWHERE); }
};

/// The text's box, without the empty space above its first line and below its last line.
Rect lettersOf(const Text& text) {
    Rect box = text.localBounds();
    const float lead = text.fittedSize() * (Text::LINE_HEIGHT - 1) / 2;
    box.top += lead;
    box.bottom -= lead;
    return box;
}

/// The part of the node that can hide other nodes; empty if there is none.
Rect visibleBoxOf(const Node& node) {
    if (const auto* text = dynamic_cast<const Text*>(&node))
        return text->text().empty() ? Rect{} : lettersOf(*text);
    if (const auto* shape = dynamic_cast<const Shape*>(&node))
        return shape->fill.a >= 0.5F ? shape->localBounds() : Rect{};
    if (dynamic_cast<const Panel*>(&node)) return node.localBounds();
    const auto* image = dynamic_cast<const Image*>(&node);
    return image ? image->picture().shown : Rect{};
}

/// The visible part of the node, as a box on the screen. The box of a turned picture usually grows,
/// to include its corners. Here it doesn't, because most turned pictures are discs or slightly
/// tilted cards.
Rect boxOnScreen(const Node& node) {
    const Affine transform = node.contentTransform();
    const Rect box = visibleBoxOf(node);
    const bool isTurned = transform.a * transform.b != 0;
    if (!isTurned || !dynamic_cast<const Image*>(&node)) return transform * box;
    return Rect::around(transform * box.centre(), box.size() * transform.meanScale());
}

void collect(const Node& node, Piece piece, std::vector<Piece>& pieces) {
    piece.alpha *= node.alpha;
    if (!node.isVisible || piece.alpha < 0.3F) return;
    const auto* group = dynamic_cast<const Group*>(&node);
    if (!group) {
        piece.node = &node;
        piece.text = dynamic_cast<const Text*>(&node);
        piece.box = boxOnScreen(node);
        if (!piece.box.isEmpty()) pieces.push_back(piece);
        return;
    }
    if (dynamic_cast<const Window*>(group) || group->name == "help") {
        piece.layer = group;
        piece.isInWindow = true;
    } else if (group->isScrolling || (group->parent() && !group->parent()->parent())) {
        piece.layer = group;
    }
    if (dynamic_cast<const BtnNew*>(group)) piece.button = group;
    piece.isScrolled = piece.isScrolled || group->isScrolling;
    if (dynamic_cast<const Container*>(group))
        piece.clip = piece.clip.intersected(group->contentBounds());
    for (const Ref<Node>& child : group->children()) collect(*child, piece, pieces);
}

/// All visible texts, pictures and shapes in `root`, in the order in which they are drawn.
std::vector<Piece> piecesOf(const Node& root) {
    std::vector<Piece> pieces;
    collect(root, {.layer = &root}, pieces);
    return pieces;
}

std::string quoted(const Text& text) { return '"' + text.text() + '"'; }

bool overlap(const Rect& one, const Rect& other) {
    const Rect both = one.intersected(other);
    return both.width() > TOLERANCE && both.height() > TOLERANCE;
}

// ---- the words

/// True if `words` is a key instead of a text. If a text is missing, the game shows its key, which
/// can only be recognised by its spelling.
bool isKey(Localization& texts, const std::string& words) {
    if (words.starts_with("No NAME: ") || words.find(":No TEXT ") != words.npos) return true;
    const auto isIdentifierCharacter = [](unsigned char c) { return std::isalnum(c) || c == '_'; };
    const auto beginsNextPart = [](unsigned char before, unsigned char here) {
        return here == '_' || (std::islower(before) && std::isupper(here));
    };
    const bool looksLikeKey = std::ranges::all_of(words, isIdentifierCharacter) &&
                              std::ranges::adjacent_find(words, beginsNextPart) != words.end();
    if (looksLikeKey) return true;
    if (words.size() < 2 || !texts.has(words)) return false;
    // Some words are both a key and a text, such as "Notifications".
    const bool isAlsoText = std::ranges::any_of(
        texts.table(texts.language()), [&](const auto& entry) { return entry.second == words; });
    return !isAlsoText;
}

std::string findFaultInWords(Localization& texts, const Text& text) {
    if (isKey(texts, text.text())) return "is a key";
    if (text.text().find_first_of("{}") != std::string::npos) return "has a placeholder left";
    return text.breaksInsideWord() ? "breaks inside a word" : "";
}

std::string findFaultInSize(const Piece& piece, const ScreenGeometry& screen) {
    const Text& text = *piece.text;
    const float fittedShare = text.fittedSize() / text.style().size;
    if (fittedShare < LEAST_FITTED_SHARE)
        return "had to shrink to " + std::to_string(roundHalfUp(100 * fittedShare)) + " %";
    const int size = roundHalfUp(text.fittedSize() * text.contentTransform().meanScale());
    const float least = hasSides(screen) ? LEAST_SIZE_ON_PHONE : LEAST_ON_TABLET;
    if (piece.isOnField() || static_cast<float>(size) >= least) return {};
    return "is too small to read at a size of " + std::to_string(size);
}

// ---- the position

std::string findFaultInPosition(const Piece& piece, const Rect& screen) {
    const Rect box = piece.box.grown(-TOLERANCE);
    const bool fitsAcross = box.left >= piece.clip.left && box.right <= piece.clip.right;
    const bool fitsDown = box.top >= piece.clip.top && box.bottom <= piece.clip.bottom;
    // In a scrolling view, a text may be cut off in one direction, because the player can scroll to
    // read the rest.
    const bool isReadable = piece.isScrolled ? fitsAcross || fitsDown : fitsAcross && fitsDown;
    if (!isReadable) return "is cut off";
    return piece.isScrolled || screen.contains(box) ? "" : "leaves the screen";
}

bool isPlate(const Piece& piece) {
    return dynamic_cast<const Panel*>(piece.node) || dynamic_cast<const Shape*>(piece.node);
}

/// The part of a plate on which texts may be. On a panel, the frame takes up about half the width
/// of the corner pictures. If its upper corners are much higher than the lower ones, there is room
/// for a title between them.
Rect textAreaOf(const Piece& plate) {
    const auto* panel = dynamic_cast<const Panel*>(plate.node);
    if (!panel) return plate.box;
    const Rect box = panel->localBounds();
    const Rect& corner = panel->picture().slices;
    const bool hasHead = corner.bottom > 0 && corner.top > 2 * corner.bottom;
    const float top = hasHead ? corner.bottom : corner.top;
    return panel->contentTransform() * Rect{box.left + corner.left / 2, box.top + top / 2,
                                            box.right - corner.right / 2,
                                            box.bottom - corner.bottom / 2};
}

/// The index of the topmost panel or shape under the middle of the text.
std::optional<std::size_t> plateOf(const std::vector<Piece>& pieces, std::size_t text) {
    for (std::size_t i = text; i-- > 0;) {
        if (pieces[i].layer != pieces[text].layer || !isPlate(pieces[i])) continue;
        if (pieces[i].box.contains(pieces[text].box.centre())) return i;
    }
    return std::nullopt;
}

/// The index of a small picture under a text, such as the disc behind a number. The text may stick
/// out a little above or below the picture.
std::optional<std::size_t> badgeOf(const std::vector<Piece>& pieces, std::size_t text) {
    const Rect& box = pieces[text].box;
    for (std::size_t i = text; i-- > 0;) {
        const Rect& other = pieces[i].box;
        if (pieces[i].layer != pieces[text].layer || pieces[i].text || isPlate(pieces[i])) continue;
        const bool isWideEnough = other.left <= box.left && other.right >= box.right;
        const bool isSmall = other.height() < 3 * box.height();
        if (other.contains(box.centre()) && isWideEnough && isSmall) return i;
    }
    return std::nullopt;
}

/// In comics, the letters of a noise are separate texts, and each letter is drawn several times. So
/// these letters may overlap.
bool areLettersOfOneWord(const Text& one, const Text& other) {
    const auto isLetter = [](const Text& text) {
        return text.style().font->shape(text.text()).glyphs.size() == 1;
    };
    return one.parent() == other.parent() && isLetter(one) && isLetter(other);
}

/// What lies under a text. `plate` is an index in the list of pieces.
struct Background {
    std::optional<std::size_t> plate;
    bool isBadge = false;  ///< the text lies on a badge, and the badge on the plate
};

Background backgroundOf(const std::vector<Piece>& pieces, std::size_t text) {
    const std::optional<std::size_t> badge = badgeOf(pieces, text), plate = plateOf(pieces, text);
    const bool isBadgeAbovePlate = badge && (!plate || *badge > *plate);
    return {.plate = plate, .isBadge = isBadgeAbovePlate};
}

/// True if `cover` is drawn over the text on purpose: it is a card that lies on another card's
/// badge, or a shade over the whole screen.
bool hidesOnPurpose(const Piece& cover, const Piece& text, const Background& background) {
    const bool hidesBadge = background.isBadge && cover.box.contains(text.box.centre());
    const bool hidesScreen = cover.box.contains({0, 0, GW, GH});
    return hidesBadge || hidesScreen;
}

/// In a window, nothing may cover a text. Elsewhere a plate may cover a text completely, but not
/// partly.
bool isUnwantedCover(const Piece& cover, const Piece& text) {
    return text.isInWindow || (isPlate(cover) && !cover.box.contains(text.box));
}

/// True if the text nearly touches a button to its left or right.
bool touchesButton(const Piece& text, const Piece& other) {
    if (!text.isInWindow || !other.button || other.button == text.button) return false;
    const float reach = BUTTON_GAP + TOLERANCE;
    const Rect widened{text.box.left - reach, text.box.top, text.box.right + reach,
                       text.box.bottom};
    return overlap(widened, other.box.intersected(other.clip));
}

std::string findFaultAmongOthers(const std::vector<Piece>& pieces, std::size_t index) {
    const Piece& piece = pieces[index];
    if (piece.isOnField()) return {};
    const Background background = backgroundOf(pieces, index);
    const bool isOnPlate = background.plate && !background.isBadge;
    if (isOnPlate && !textAreaOf(pieces[*background.plate]).grown(TOLERANCE).contains(piece.box))
        return "leaves its plate";
    for (std::size_t i = 0; i < pieces.size(); ++i) {
        const Piece& other = pieces[i];
        if (i == index || other.layer != piece.layer) continue;
        if (!overlap(piece.box, other.box.intersected(other.clip))) {
            if (touchesButton(piece, other)) return "touches a button";
            continue;
        }
        const bool isDrawnLater = i > index;
        if (other.text) {
            if (isDrawnLater && !areLettersOfOneWord(*piece.text, *other.text))
                return "overlaps " + quoted(*other.text);
        } else if (isDrawnLater) {
            if (hidesOnPurpose(other, piece, background)) return {};
            if (isUnwantedCover(other, piece)) return "is covered";
        } else {
            const bool isOnSamePlate = isOnPlate && i > *background.plate;
            if (piece.isInWindow && isOnSamePlate && !other.box.contains(piece.box))
                return "runs into a picture";
        }
    }
    return {};
}

template <class Rule>
std::vector<std::string> listTexts(const Node& root, const std::string& fault, Rule isBroken) {
    std::vector<std::string> faults;
    for (const Piece& piece : piecesOf(root)) {
        if (piece.text && isBroken(*piece.text)) faults.push_back(quoted(*piece.text) + fault);
    }
    return faults;
}

}  // namespace

std::vector<std::string> textFaults(Game& game, const Node& root) {
    std::vector<std::string> faults = missingCharacters(root);
    const std::vector<Piece> pieces = piecesOf(root);
    for (std::size_t i = 0; i < pieces.size(); ++i) {
        const Piece& piece = pieces[i];
        if (!piece.text) continue;
        for (const std::string& fault :
             {findFaultInWords(game.texts, *piece.text), findFaultInSize(piece, game.screen),
              findFaultInPosition(piece, game.screen.visible()), findFaultAmongOthers(pieces, i)}) {
            if (!fault.empty()) faults.push_back(quoted(*piece.text) + " " + fault);
        }
    }
    return faults;
}

std::vector<std::string> missingCharacters(const Node& root) {
    return listTexts(root, " has a character that its font lacks",
                     [](const Text& text) { return text.hasMissingGlyphs(); });
}

std::vector<std::string> foreignTypefaces(Game& game, const Node& root) {
    return listTexts(root, " is in the typeface of another language", [&](const Text& text) {
        return std::ranges::none_of(
            std::array{Face::Title, Face::Body, Face::Counter, Face::Label},
            [&](Face face) { return text.style().font == &game.texts.getFont(face); });
    });
}

float writtenArea(const Node& root) {
    float area = 0;
    for (const Piece& piece : piecesOf(root)) {
        if (!piece.text) continue;
        const float size = piece.text->style().size;
        area += piece.text->style().font->shape(piece.text->text()).width * size * size;
    }
    return area;
}

}  // namespace ravel
