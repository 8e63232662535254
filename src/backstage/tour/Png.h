// Writes the tour's pictures as PNG files. This takes a sixth of the time that common libraries
// need, which matters because there are many pictures. The files are a tenth larger.
#pragma once

#include "engine/Page.h"

namespace ravel {

/// Writes the picture without its transparency. Throws if the file can't be written.
void writePng(const std::string& path, const Bitmap& bitmap);

}  // namespace ravel
