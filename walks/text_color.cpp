#include "walks/text_color.h"

#include <cmath>
#include <map>

#include "base/vyn.h"
#include "engine/core/singleton.h"
#include "engine/files/files.h"
#include "engine/graphics/picture_file.h"
#include "engine/graphics/pictures.h"
#include "engine/scene/sprite.h"
#include "engine/widgets/button.h"

namespace vyn {
namespace {

// Red, green and blue as light, and how much of what lies behind is covered.
struct Paint {
  float red = 0, green = 0, blue = 0, cover = 0;

  static float light(uint8_t part) {
    const float share = static_cast<float>(part) / 255;
    return share <= 0.04f ? share / 12.92f : std::pow((share + 0.055f) / 1.055f, 2.4f);
  }
  static Paint of(Color color) {
    return {light(color.r), light(color.g), light(color.b), static_cast<float>(color.a) / 255};
  }
  float brightness() const { return 0.2126f * red + 0.7152f * green + 0.0722f * blue; }
  void putBehind(const Paint& other) {
    const float seen = (1 - cover) * other.cover;
    red += seen * other.red;
    green += seen * other.green;
    blue += seen * other.blue;
    cover += seen;
  }
};

// A few of a picture's colours, since only its tone counts here.
class Tones {
 public:
  explicit Tones(const engine::Pixels& pixels) {
    if (pixels.empty()) return;
    for (int row = 0; row < side; ++row) {
      for (int column = 0; column < side; ++column) {
        const int x = (2 * column + 1) * pixels.width / (2 * side);
        const int y = (2 * row + 1) * pixels.height / (2 * side);
        const uint8_t* at = &pixels.bytes[4 * (static_cast<size_t>(y) * pixels.width + x)];
        colors_[row * side + column] = {at[0], at[1], at[2], at[3]};
      }
    }
  }
  // Shares of the picture's width and height, from the top left.
  Color at(float x, float y) const {
    const auto place = [](float share) {
      return std::clamp(static_cast<int>(share * side), 0, side - 1);
    };
    return colors_[place(y) * side + place(x)];
  }

 private:
  static constexpr int side = 15;
  Color colors_[side * side]{};
};

// The plates and buttons that all windows share, by path.
const std::map<std::string, Tones>& tonesOfPlates() {
  static const auto known = [] {
    constexpr int largest = 400;  // what is larger is no plate, and slow to read
    std::map<std::string, Tones> tones;
    for (const std::string& path : engine::files().list("images/ui", ".png")) {
      const std::string file = engine::files().find(path).value_or("");
      if (engine::readPictureSize(file).width > largest) continue;
      tones.emplace(path, engine::readPicture(file));
    }
    return tones;
  }();
  return known;
}

// Their textures, which each run creates again.
struct Plates {
  std::map<const engine::Texture*, std::pair<Ref<engine::Texture>, const Tones*>> tones;
  Plates() {
    for (const auto& [path, known] : tonesOfPlates()) {
      const Ref<engine::Texture> texture = engine::pictures().texture(path);
      tones.emplace(texture.get(), std::pair(texture, &known));
    }
  }
};

// Nothing for any other picture.
const Tones* tonesOf(const engine::Texture* texture) {
  const auto& known = engine::singleton<Plates>().tones;
  const auto found = known.find(texture);
  return found == known.end() ? nullptr : found->second.second;
}

// What a button passes on to its picture and its title.
Color shadeAbove(const Node& node) {
  const auto* button = dynamic_cast<const engine::Button*>(node.parent().get());
  return button ? button->color() * shadeAbove(*button) : Color();
}
Color drawnColor(const Node& node) { return node.color() * shadeAbove(node); }

std::optional<Color> colorAt(const Sprite& sprite, Point own) {
  const engine::Frame& frame = sprite.frame();
  if (!frame) return Color{0, 0, 0, 0};
  const Tones* tones = tonesOf(frame.texture.get());
  if (!tones) return std::nullopt;
  // The borders of a sliced picture keep their size: what is stretched is its middle.
  if (sprite.isSliced()) return tones->at(0.5f, 0.5f) * drawnColor(sprite);
  const Size size = sprite.contentSize();
  return tones->at(own.x / size.width, 1 - own.y / size.height) * drawnColor(sprite);
}

// Nothing where something shines through that isn't known.
std::optional<Paint> paintAt(Point world, const std::vector<Backdrop>& backdrops) {
  Paint seen;
  for (auto backdrop = backdrops.rbegin(); backdrop != backdrops.rend() && seen.cover < 0.95f;
       ++backdrop) {
    if (!backdrop->bounds.contains(world)) continue;
    const auto* sprite = dynamic_cast<const Sprite*>(backdrop->node);
    const std::optional<Color> color =
        sprite ? colorAt(*sprite, sprite->fromWorld(world)) : drawnColor(*backdrop->node);
    if (!color) return std::nullopt;
    seen.putBehind(Paint::of(*color));
  }
  return seen.cover < 0.95f ? std::nullopt : std::optional(seen);
}

float contrast(float one, float other) {
  return (std::max(one, other) + 0.05f) / (std::min(one, other) + 0.05f);
}

// The colour around the letters.
std::optional<Color> outlineOf(Label& label) {
  constexpr uint8_t solid = 180;  // a shadow isn't
  engine::Canvas canvas({1280, 720});
  const Point place = label.position();
  label.visit(canvas, {.tx = 640 - place.x, .ty = 360 - place.y}, {shadeAbove(label)});
  const Color letters = drawnColor(label);
  for (const engine::Vertex& corner : canvas.vertices()) {
    const Color color{corner.color.r, corner.color.g, corner.color.b, letters.a};
    if (color == letters) break;
    if (corner.color.a >= solid) return corner.color;
  }
  return std::nullopt;
}

}  // namespace

std::optional<float> contrastOf(Label& label, const std::vector<Backdrop>& backdrops) {
  constexpr float enough = 4.5f;
  const float letters = Paint::of(drawnColor(label)).brightness();
  // Along the middle of the letters.
  const Rect ink = label.textBounds();
  constexpr int places = 3;
  float ground = 0;
  for (int i = 0; i < places; ++i) {
    const float share = (static_cast<float>(i) + 0.5f) / places;
    const auto behind =
        paintAt(label.toWorld({ink.x + share * ink.width, ink.middle().y}), backdrops);
    if (!behind) return std::nullopt;
    ground += behind->brightness() / places;
  }
  if (contrast(letters, ground) >= enough) return contrast(letters, ground);
  const std::optional<Color> outline = outlineOf(label);
  return contrast(letters, outline ? Paint::of(*outline).brightness() : ground);
}

void prepareContrasts() { tonesOfPlates(); }

}  // namespace vyn
