// A folder for the tour's pictures. A list in it names all files of the tour, so that the next tour
// deletes these and nothing else.
#pragma once

#include <string>

namespace ravel {

class TourFolder {
public:
    /// Deletes the files of the last tour.
    explicit TourFolder(std::string path);

    /// Returns the path for a new file. Throws with a message for the user if another file has that
    /// name.
    std::string add(const std::string& name) const;

    const std::string path;

private:
    const std::string list_;
};

}  // namespace ravel
