// A folder for the tour's pictures. It contains a list of all files that the tour has made, so that
// the next tour deletes these files and nothing else.
#pragma once

#include <string>

namespace ravel {

class TourFolder {
public:
    /// Deletes the files that the last tour has made.
    explicit TourFolder(std::string path);

    /// Returns the path for a new file. If a file of this name exists that isn't the tour's, throws
    /// with a message for the user.
    std::string add(const std::string& name) const;

    const std::string path;

private:
    const std::string list_;
};

}  // namespace ravel
