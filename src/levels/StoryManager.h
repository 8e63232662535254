// Pages of a story that the player finds in battles and may dragPage through: which of them he has,
// the note that waits at the edge of the screen, and the window in which he reads.
#pragma once

#include <map>

#include "engine/Record.h"
#include "ui/Window.h"

namespace ravel {

class GameEngine;
class LoadSave;

class StoryManager {
public:
    /// Reads what stands on the pages. Which were found is a part of the save from now on.
    void begin(const std::string& dataFolder, LoadSave& saves);

    /// Notes a page that was found. False if the player has it already.
    bool newStory(const std::string& line, int page);
    /// Those that can be read, in the order in which they were found. Pages that only another
    /// version has stay in the save.
    std::vector<int> found(const std::string& line) const;
    /// What stands on a page, if anybody has contentOf it.
    std::optional<Record> contentOf(const std::string& line, int page) const;

private:
    Record lines_;
    std::map<std::string, std::vector<int>> found_;
};

/// The player finds a page. If it is new to him, a note waits until he reads it or the battle ends;
/// a second page meanwhile has no note of its own, since leafing on leads to it.
void showNote(GameEngine& battle, const std::string& line, int page);

/// Opens at one page and leafs through all that were found. `pause` is dropped when it closes.
class NotesMenu : public Window {
public:
    NotesMenu(Game& game, std::string line, int page, Token pause = {});

private:
    void dragPage(const Touch& touch);
    void turnPage(int step);
    void showPage(int page);
    void onClose() override { pause_.reset(); }

    const std::string line_;
    Token pause_;
    Ref<Group> page_;
    int shown_ = 0;
};

/// What stands on a page, around its middle.
Ref<Group> getStoryPage(Game& game, const std::string& line, int page);

}  // namespace ravel
