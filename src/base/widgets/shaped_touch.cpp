#include "base/widgets/shaped_touch.h"

#include <cmath>

#include "engine/files/files.h"
#include "engine/graphics/picture_file.h"

namespace vyn {

void hitTestByPicture(engine::Button& button, std::string_view picture) {
  const auto file = engine::files().find(picture);
  if (!file) return;
  const engine::Pixels pixels = engine::readPicture(*file);
  if (pixels.empty()) return;
  // A bit is enough for each pixel.
  std::vector<bool> solid(static_cast<size_t>(pixels.width) * static_cast<size_t>(pixels.height));
  for (size_t i = 0; i < solid.size(); ++i) solid[i] = pixels.bytes[4 * i + 3] > 0;

  button.touch().setHitTest([&button, solid, width = pixels.width,
                             height = pixels.height](engine::Point own) {
    const engine::Size size = button.contentSize();
    const int x = static_cast<int>(std::floor(own.x / size.width * static_cast<float>(width)));
    const int y = static_cast<int>(std::floor(own.y / size.height * static_cast<float>(height)));
    if (x < 0 || y < 0 || x >= width || y >= height) return false;
    return static_cast<bool>(solid[static_cast<size_t>((height - 1 - y) * width + x)]);
  });
}

}  // namespace vyn
