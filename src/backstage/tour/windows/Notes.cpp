// Diary pages that the player finds in battles.
#include "backstage/tour/WordedWindows.h"
#include "levels/StoryManager.h"

namespace ravel {
namespace {

Ref<Node> diaryPage(Showing& s) {
    return s.add<NotesMenu>(s.game, "spiders", std::stoi(s.caseName));
}

const WordedWindows WINDOWS{WordedWindows::Over::Map,
                            {{"diary", diaryPage, eachOf({"1", "2", "3", "4", "5", "6", "7"})}}};

}  // namespace
}  // namespace ravel
