// Story pages that the player finds in battles: which ones he has, the note that appears at the
// edge of the screen, and the window in which he reads them.
#pragma once

#include <map>

#include "engine/Record.h"
#include "ui/Window.h"

namespace ravel {

class GameEngine;
class LoadSave;

class StoryManager {
public:
    /// Loads the content of all pages, and makes the list of found pages a part of the save.
    void begin(const std::string& dataFolder, LoadSave& saves);

    /// Remembers that a page was found. Returns false if the player already has it.
    bool newStory(const std::string& line, int page);
    /// Returns the found pages that can be read, in the order in which they were found. Pages that
    /// only another version of the game has stay in the save, but are left out here.
    std::vector<int> found(const std::string& line) const;
    /// Returns the texts and pictures of a page, or nothing if it doesn't exist.
    std::optional<Record> contentOf(const std::string& line, int page) const;

private:
    Record lines_;
    std::map<std::string, std::vector<int>> found_;
};

/// Called when the player finds a page. If it is new to him, a note appears until he reads it or
/// the battle ends. A second page found meanwhile gets no note, since the player can turn to it
/// from the first.
void showNote(GameEngine& battle, const std::string& line, int page);

/// Opens at one page and lets the player turn to all others that he has found. Drops `pause` when
/// it closes.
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

/// Draws a page, with its centre at 0.
Ref<Group> getStoryPage(Game& game, const std::string& line, int page);

}  // namespace ravel
