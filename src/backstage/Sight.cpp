/*
 * Walks the tree of nodes from front to back, as a player sees it. `findTopmost` does the walk and
 * stops at the first match. `forEachShown` uses it with a test that never matches, so that the
 * walk reaches every visible node, and the two collecting functions build on that.
 */
#include "backstage/Sight.h"

#include "screens/cards/ShowCardsMenu.h"
#include "ui/CardTray.h"
#include "ui/Window.h"

namespace ravel {

Ref<Node> findTopmost(const Group& group, const std::function<bool(Node&)>& matches) {
    const auto& children = group.children();
    for (auto child = children.rbegin(); child != children.rend(); ++child) {
        const Ref<Node>& node = *child;
        // Skips a hidden group together with everything inside it.
        if (!node->isVisible || node->alpha <= 0) continue;
        // What is inside a group comes before the group itself, so a button is found before the
        // window that holds it.
        if (const auto* inner = dynamic_cast<const Group*>(node.get())) {
            if (const Ref<Node> found = findTopmost(*inner, matches)) return found;
        }
        if (matches(*node)) return node;
    }
    return nullptr;
}

void forEachShown(const Group& group, const std::function<void(Node&)>& visit) {
    findTopmost(group, [&visit](Node& node) {
        visit(node);
        return false;
    });
}

std::vector<Ref<CardTray>> traysIn(const Group& group) {
    std::vector<Ref<CardTray>> trays;
    forEachShown(group, [&trays](Node& node) {
        if (auto tray = std::dynamic_pointer_cast<CardTray>(node.shared_from_this()))
            trays.push_back(std::move(tray));
    });
    // The walk delivers the topmost tray first, but callers get it last.
    std::ranges::reverse(trays);
    return trays;
}

std::vector<Vec2> choicesIn(const Group& group) {
    std::vector<Vec2> choices;
    forEachShown(group, [&choices](const Node& node) {
        const Rect box = node.contentBounds();
        // A node at least half of `GW` wide counts as a backdrop and is left out.
        if (node.isTouchable() && box.width() < GW / 2) choices.push_back(box.centre());
    });
    return choices;
}

bool asksForAnswer(const Node& node) {
    if (node.name == "tap to go on" || node.name == "hand") return true;
    // A window that is closing may still be visible, but it no longer waits for an answer.
    if (const auto* window = dynamic_cast<const Window*>(&node)) return !window->isClosing();
    return dynamic_cast<const ShowCardsMenu*>(&node) != nullptr;
}

}  // namespace ravel
