// Writes the tour's pictures quickly, since there are many. This takes a sixth of the time of the
// common libraries; the files are a tenth larger.
#pragma once

#include "engine/Page.h"

namespace ravel {

/// Ignores transparency. Throws if the file can't be written.
void writePng(const std::string& path, const Bitmap& bitmap);

}  // namespace ravel
