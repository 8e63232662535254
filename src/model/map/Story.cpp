/*
 * Turns the records under one key into story lines, in their order, with the defaults of
 * `StoryLine` for optional values.
 */
#include "model/map/Story.h"

namespace ravel {

Story readStory(const Record& owner, std::string_view key) {
    Story story;
    for (const Record& record : owner.get(key, std::vector<Record>{})) {
        StoryLine line{.text = record.get<std::string>("text")};
        line.anim = record.get("anim", line.anim);
        line.isLeft = record.get("isLeft", line.isLeft);
        line.scale = record.get("scale", line.scale);
        line.move = record.get("move", line.move);
        // Comes last, after all known keys have been read.
        record.expectNoMoreKeys();
        story.push_back(std::move(line));
    }
    return story;
}

}  // namespace ravel
