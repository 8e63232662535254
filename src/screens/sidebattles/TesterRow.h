// A row beneath a start window in which a tester can change the record of the place. The windows
// show it only in a test build.
#pragma once

#include "engine/Node.h"
#include "model/map/NodeRecord.h"

namespace ravel {

class Game;
class Shape;

class TesterRow final : public Group {
public:
    using Change = std::function<void(NodeRecord&)>;

    /// Add it to the body of the window. Every change is saved. Then `show` has to rebuild all
    /// that depends on it, and this row as well.
    TesterRow(Game& game, const NodeData& place, Callback show);

    void addWords(const std::string& words);
    void addButton(const std::string& text, Change change);
    /// Adds two buttons that change the number by one, within these limits.
    void addSteps(int NodeRecord::* field, int first, int last);
    /// Adds a button for each number from `first` to `last`. `also` is called after the choice.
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
