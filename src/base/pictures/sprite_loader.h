#pragma once

#include <optional>

#include "base/pictures/pending_picture.h"
#include "base/registered.h"
#include "engine/graphics/pictures.h"
#include "engine/scene/sprite.h"
#include "names/DefaultImageType.h"

namespace vyn {

// Shows a picture that may still be on the server: icons, cards, avatars, maps. Until it is there,
// one of some thirty pictures (DefaultImageType) stands in for it.
//
//   make<SpriteLoader>("images/avatars/10001001.png", DefaultImageType::AVATAR)
class SpriteLoader : public Sprite, public PendingPicture {
 public:
  struct Settings {
    // The part that is stretched, from the top left of the picture; the rest keeps its width.
    std::optional<Rect> capInsets = {};
    Size size = {};           // with capInsets
    bool gray = false;        // as what isn't available looks
    Mask mask = {};           // cuts the picture
    Weak<Node> fitNode = {};  // scaled to its width
    std::function<void(SpriteLoader&)> onLoaded = {};
  };
  SpriteLoader(std::string path, int kind) : SpriteLoader(std::move(path), kind, Settings()) {}
  // When the picture is there already, it shows and onLoaded has run on return.
  SpriteLoader(std::string path, int kind, Settings settings);

 private:
  void show(const Ref<Texture>& texture);
  void fit(float margin);
  void showLoaded(const std::string& path, int kind);

  Settings settings_;
};

// The picture that stands in for one kind.
std::string_view placeholderOf(int kind);
// What is shown when nobody has the file of a picture. Features register theirs by kind; without
// one the placeholder stays.
struct PictureForMissing {
  int kind;
  std::function<std::string()> path;
};

// As pictures of what isn't available are shown.
void setGray(Node& node, bool gray = true);

}  // namespace vyn
