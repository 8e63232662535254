// A folder for what the tour leaves behind. The next tour clears that away, and nothing else: a
// list in the folder tells it from whatever the user keeps there.
#pragma once

#include <string>

namespace ravel {

class TourFolder {
public:
    /// Removes what an earlier one has added.
    explicit TourFolder(std::string path);

    /// The path of something new in it. Throws a sentence for the user if that name is taken.
    std::string add(const std::string& name) const;

    const std::string path;

private:
    const std::string list_;
};

}  // namespace ravel
