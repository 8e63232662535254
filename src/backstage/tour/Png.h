// Writes the tour's pictures as PNG files. The tour writes thousands of them, so this is much
// faster than common settings, although the files are a tenth larger.
#pragma once

#include "engine/Page.h"

namespace ravel {

/// Writes the picture without its transparency. Throws if the file can't be written.
void writePng(const std::string& path, const Bitmap& bitmap);

}  // namespace ravel
