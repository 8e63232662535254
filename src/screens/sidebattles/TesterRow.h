// What a tester may change about a place, in a row beneath its start window. The windows show it in
// a test build only.
#pragma once

#include "engine/Node.h"
#include "model/map/NodeRecord.h"

namespace ravel {

class Game;
class Shape;

class TesterRow final : public Group {
public:
    using Change = std::function<void(NodeRecord&)>;

    /// For the body of the window. Every change is saved. Then `show` builds anew what it concerns,
    /// and this row with it.
    TesterRow(Game& game, const NodeData& place, Callback show);

    void addWords(const std::string& words);
    void addButton(const std::string& text, Change change);
    /// One less and one more, within these limits.
    void addSteps(int NodeRecord::* field, int first, int last);
    /// A button for each number from `first` to `last`; `also` follows the choice.
    void addNumbers(const std::string& title, int NodeRecord::* field, int first, int last,
                    const Change& also = {});

private:
    Ref<Node> addKey(const std::string& text, Color color, Change change);
    void append(Node& part, float width);

    Game& game_;
    const NodeData& place_;
    const Callback show_;
    const Ref<Shape> band_;
};

}  // namespace ravel
