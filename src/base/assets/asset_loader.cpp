#include "base/assets/asset_loader.h"

#include <unordered_map>

#include "base/assets/preload.h"
#include "base/models/events.h"
#include "base/pictures/pending_picture.h"
#include "base/tables/atlas.h"
#include "base/text/format.h"
#include "engine/core/fence.h"
#include "engine/core/singleton.h"
#include "engine/files/files.h"
#include "engine/files/property_list.h"
#include "engine/graphics/pictures.h"
#include "engine/scene/layout.h"
#include "names/event.h"

namespace vyn {
namespace {

// Which sheet has a frame, for all frames of the atlas table.
class FrameIndex {
 public:
  FrameIndex() {
    for (const std::string& sheet : tables::atlas->allAtlas()) {
      const Value list = readPropertyList(sheet);
      for (const auto& [frame, fields] : list["frames"].fields()) {
        sheets_[frame] = &sheet;
      }
    }
  }
  // Makes sure that the frame can be shown. Returns whether there is one.
  bool load(std::string_view frame) const {
    if (pictures().frame(frame)) return true;
    auto found = sheets_.find(std::string(frame));
    if (found == sheets_.end()) return false;
    return pictures().addSheet(*found->second, tables::atlas->texture(*found->second));
  }

 private:
  std::unordered_map<std::string, const std::string*> sheets_;
};

bool loadSheetOf(std::string_view frame) { return singleton<FrameIndex>().load(frame); }

// Whether there is such a picture for a button. Takes the "#" from the name of a frame.
bool findPicture(std::string& name) {
  if (!name.starts_with('#')) return files().exists(name);
  name.erase(0, 1);
  return loadSheetOf(name);
}

}  // namespace

Ref<Sprite> loadSprite(std::string_view name) {
  if (name.empty()) return {};
  loadSheetOf(name);
  return make<Sprite>(name);
}

Frame loadFrame(std::string_view name) {
  loadSheetOf(name);
  return pictures().frame(name);
}

Ref<Label> loadLabel(std::string_view text, float fontSize, std::string_view bitmapFont) {
  Ref<Label> label = make<Label>(text, fontSize);
  if (const std::string& font = tables::bmfont->font(bitmapFont); !font.empty()) {
    label->setFont(font);
    label->setFontSize(fontSize);
  }
  return label;
}

Ref<Button> loadButton(std::string_view name) {
  const std::string begin(name);
  return loadButton({begin + "-normal", begin + "-selected", begin + "-disabled"});
}

Ref<Button> loadButton(const std::vector<std::string>& names) {
  if (names.empty()) return make<Button>();
  auto picture = [&](size_t state) {
    std::string name = names[names.size() < 3 ? 0 : state] + ".png";
    return findPicture(name) || state == 0 ? name : std::string();
  };
  return make<Button>(picture(0), picture(1), picture(2));
}

bool assetDownloadErrorLog(const std::string& path) {
  if (!path.empty() && files().exists(path)) return true;
  reportError(std::string(missingFile) + path);
  return false;
}

Ref<Node> loadNodeFromJson(std::string_view path) {
  const std::string file = std::string(path) + ".layout";
  return assetDownloadErrorLog(file) ? loadLayout(file) : nullptr;
}

FrameAnimation loadAnimation(std::string_view name, bool pngSuffix) {
  if (FrameAnimation known = pictures().animation(name); !known.frames.empty()) return known;
  const AnimationTable& table = *tables::animation;
  pictures().addSheet(table.plist(name), table.image(name));
  FrameAnimation animation{{}, table.delay(name)};
  const int first = table.begin(name), end = first + table.numberOfFrames(name);
  for (int number = first; number < end; ++number) {
    std::string frame = std::string(name) + format("%04d", number) + (pngSuffix ? ".png" : "");
    animation.frames.push_back(pictures().frame(frame));
  }
  return animation;
}

void loadSkeletonAnimation(Node& node, int modelID) {
  Weak<Node> shown(&node);
  preloadCharacterModelWithPath(
      modelID,
      [modelID] {
        dispatchEvent(event::PRELOAD_MODEL_SUCCESS, {{"modelID", modelID}});
      },
      [shown](int percent) {
        auto* picture = dynamic_cast<PendingPicture*>(shown.lock().get());
        if (picture) picture->setPercent(percent);
      });
}

}  // namespace vyn
