#pragma once

#include <functional>
#include <map>
#include <set>
#include <string>
#include <string_view>

#include "engine/graphics/texture.h"

namespace engine {

// Cuts pictures to its shape: they show only where it is solid, or inverted, only where it isn't.
struct Mask {
  std::string path;
  bool inverted = false;
  explicit operator bool() const { return !path.empty(); }
};

// Remembers what was loaded: textures by their path, frames of sheets and frame animations by
// their name. Asking for a texture reads only its size; its pixels come once it is drawn.
class Pictures {
 public:
  // Always returns one. A picture that is missing or broken is reported once, and shown as a grey
  // tile.
  Ref<Texture> texture(std::string_view path);
  // The same picture cut by a mask, which lies in its middle and is as high. It is cut once, while
  // it is read, and then drawn like any other: a clip would need a call for each.
  Ref<Texture> texture(std::string_view path, const Mask& mask);
  // The next texture of this path reads the file again: after a download has replaced it.
  void forgetTexture(std::string_view path);

  // Reads a sheet (.plist). Its picture lies beside it, under the name that the sheet gives, unless
  // another path is given. Returns whether the sheet is there.
  bool addSheet(std::string_view path, std::string_view picture = {});
  void addFrame(std::string_view name, Frame frame);
  // Empty when no sheet brought a frame of this name.
  Frame frame(std::string_view name) const;

  void addAnimation(std::string_view name, FrameAnimation animation);
  // Without frames when there is none of this name.
  FrameAnimation animation(std::string_view name) const;

  // Waits until all pictures that were drawn are there: for screenshots.
  void settle();

  // What a name stands for: a frame of a sheet, or else the whole picture of a file.
  Frame picture(std::string_view name);

  // Empties a cache of what nobody else holds.
  void dropUnusedTextures();
  void dropUnusedFrames();
  void dropUnusedAnimations();
  void dropUnused();

  // The memory that pictures hold, on the graphics card and on their way there.
  size_t bytes() const;
  // Unloads pictures that nobody else holds, the longest unused first, until bytes() is within the
  // budget. Their paths, frames and animations stay known.
  void trimTo(size_t budget);

 private:
  template <class T>
  using ByName = std::map<std::string, T, std::less<>>;

  struct Named {
    Frame frame;
    std::string sheet;  // where it came from
  };
  // Returns a test whether anything besides the caches holds a texture.
  std::function<bool(const Ref<Texture>&)> heldByOthers() const;

  ByName<Ref<Texture>> textures_;
  ByName<Named> frames_;
  std::set<std::string, std::less<>> sheets_;
  ByName<FrameAnimation> animations_;
  uint32_t turn_ = 0;  // counts the calls of trimTo()
};
Pictures& pictures();

}  // namespace engine
