#include "engine/graphics/pictures.h"

#include <algorithm>
#include <array>
#include <cstdlib>
#include <cstring>
#include <unordered_map>

#include "engine/core/fence.h"
#include "engine/core/singleton.h"
#include "engine/files/file_index.h"
#include "engine/files/files.h"
#include "engine/files/property_list.h"
#include "engine/graphics/atlas_page.h"
#include "engine/graphics/picture_file.h"
#include "engine/graphics/picture_reader.h"

namespace engine {
namespace {

// Parts the path of a picture from that of the mask which cuts it.
constexpr char cutBy = '\n';
constexpr int missingSize = 64;  // in pixels, where no file gives one

// The numbers of a text such as "{{2,4},{60,30}}".
std::array<float, 4> numbersIn(const Value& value) {
  std::string text = value.text();
  std::array<float, 4> numbers{};
  const char* at = text.c_str();
  for (float& number : numbers) {
    at += std::strcspn(at, "+-.0123456789");
    char* end = nullptr;
    number = std::strtof(at, &end);
    at = end;
  }
  return numbers;
}

// Sheets come in two forms that differ in their keys.
Frame frameFrom(const Value& fields, const Ref<Texture>& texture) {
  bool old = fields.has("frame");
  auto [x, y, width, height] = numbersIn(fields[old ? "frame" : "textureRect"]);
  std::array<float, 4> offset = numbersIn(fields[old ? "offset" : "spriteOffset"]);
  std::array<float, 4> whole = numbersIn(fields[old ? "sourceSize" : "spriteSourceSize"]);
  Frame frame{texture, {x, y, width, height}, false, {offset[0], offset[1]}, {whole[0], whole[1]}};
  if (frame.size.width <= 0 || frame.size.height <= 0) frame.size = {width, height};
  if (fields[old ? "rotated" : "textureRotated"]) {
    frame.rotated = true;
    std::swap(frame.area.width, frame.area.height);
  }
  return frame;
}

}  // namespace

Pictures& pictures() { return singleton<Pictures>(); }

Ref<Texture> Pictures::texture(std::string_view path) {
  auto known = textures_.find(path);
  if (known == textures_.end()) return texture(path, {});
  known->second->lastUse = turn_;
  return known->second;
}

Ref<Texture> Pictures::texture(std::string_view path, const Mask& mask) {
  std::string name(path);
  if (mask) name += cutBy + mask.path + (mask.inverted ? "-" : "+");
  auto known = textures_.find(name);
  if (known != textures_.end()) return known->second;
  auto [file, width, height] = fileIndex().entry(path).value_or(FileIndex::Entry());
  if (file.empty()) file = files().find(path).value_or("");
  Pixels size{width, height, {}};
  if (size.empty() && !file.empty()) size = readPictureSize(file);
  if (size.empty()) {
    const char* fault = file.empty() ? ": the picture is missing" : ": not a picture";
    reportError(path.empty() ? "a picture has an empty path" : std::string(path) + fault);
    size.width = size.height = missingSize;
    file.clear();
  }
  PictureSource source{file, {}, mask.inverted};
  if (mask) source.mask = files().find(mask.path).value_or("");
  if (mask && source.mask.empty()) reportError(mask.path + ": the mask is missing");
  Ref<Texture> texture = make<Texture>(size.width, size.height, std::move(source));
  texture->lastUse = turn_;
  textures_.emplace(std::move(name), texture);
  return texture;
}

void Pictures::forgetTexture(std::string_view path) {
  const std::string cut = std::string(path) + cutBy;
  std::erase_if(textures_, [&](const auto& entry) {
    return entry.first == path || entry.first.starts_with(cut);
  });
}

bool Pictures::addSheet(std::string_view path, std::string_view picture) {
  if (sheets_.contains(path)) return true;
  Value sheet = readPropertyList(path);
  if (!sheet["frames"].isRecord()) {
    if (!sheet.isNothing()) reportError(std::string(path) + ": the sprite sheet has no frames");
    return false;
  }
  std::string beside(picture);
  if (beside.empty()) {
    std::string name = sheet["metadata"]["textureFileName"].text();
    if (name.empty()) name = sheet["metadata"]["realTextureFileName"].text();
    std::string folder(path.substr(0, path.rfind('/') + 1));
    beside = name.empty() ? std::string(path.substr(0, path.rfind('.'))) + ".png" : folder + name;
  }
  Ref<Texture> texture = this->texture(beside);
  for (const auto& [name, fields] : sheet["frames"].fields()) {
    frames_.insert_or_assign(name, Named{frameFrom(fields, texture), std::string(path)});
  }
  sheets_.emplace(path);
  return true;
}

void Pictures::addFrame(std::string_view name, Frame frame) {
  frames_.insert_or_assign(std::string(name), Named{std::move(frame), ""});
}

Frame Pictures::frame(std::string_view name) const {
  auto known = frames_.find(name);
  return known == frames_.end() ? Frame() : known->second.frame;
}

Frame Pictures::picture(std::string_view name) {
  Frame named = frame(name);
  return named ? named : Frame::whole(texture(name));
}

void Pictures::addAnimation(std::string_view name, FrameAnimation animation) {
  animations_.insert_or_assign(std::string(name), std::move(animation));
}

FrameAnimation Pictures::animation(std::string_view name) const {
  auto known = animations_.find(name);
  return known == animations_.end() ? FrameAnimation() : known->second;
}

void Pictures::settle() { pictureReader().finish(); }

std::function<bool(const Ref<Texture>&)> Pictures::heldByOthers() const {
  std::unordered_map<const Texture*, int> own;
  for (const auto& [path, texture] : textures_) {
    if (texture->references() > 1) ++own[texture.get()];  // most aren't in use
  }
  for (const auto& [name, named] : frames_) ++own[named.frame.texture.get()];
  for (const auto& [name, animation] : animations_) {
    for (const Frame& frame : animation.frames) ++own[frame.texture.get()];
  }
  return [own = std::move(own)](const Ref<Texture>& texture) {
    return texture && texture->references() > 1 && texture->references() > own.at(texture.get());
  };
}

void Pictures::dropUnusedAnimations() {
  std::erase_if(animations_, [held = heldByOthers()](const auto& entry) {
    return std::ranges::none_of(entry.second.frames, held, &Frame::texture);
  });
}

void Pictures::dropUnusedFrames() {
  std::erase_if(frames_, [held = heldByOthers()](const auto& entry) {
    return !held(entry.second.frame.texture);
  });
  std::erase_if(sheets_, [this](const std::string& sheet) {
    return std::ranges::none_of(frames_,
                                [&](const auto& entry) { return entry.second.sheet == sheet; });
  });
}

void Pictures::dropUnusedTextures() {
  std::erase_if(textures_, [](const auto& entry) { return entry.second->references() == 1; });
}

void Pictures::dropUnused() {
  dropUnusedAnimations();
  dropUnusedFrames();
  dropUnusedTextures();
}

size_t Pictures::bytes() const {
  size_t bytes = AtlasPage::bytesOfAll();
  for (const auto& [path, texture] : textures_) bytes += texture->pixels().capacity();
  return bytes;
}

void Pictures::trimTo(size_t budget) {
  ++turn_;
  std::vector<Texture*> unused;
  const auto held = heldByOthers();
  for (const auto& [path, texture] : textures_) {
    if (held(texture)) {
      texture->lastUse = turn_;
      texture->page();  // so that it counts before it is drawn
    } else {
      unused.push_back(texture.get());
    }
  }
  size_t inMemory = bytes() - AtlasPage::bytesOfAll();
  if (AtlasPage::bytesOfAll() + inMemory <= budget) return;
  std::ranges::stable_sort(unused, {}, &Texture::lastUse);
  // A shared page goes only with its last picture, so the pages are counted again each time.
  for (Texture* texture : unused) {
    if (AtlasPage::bytesOfAll() + inMemory <= budget) return;
    inMemory -= texture->pixels().capacity();
    texture->unload();
    inMemory += texture->pixels().capacity();
  }
}

}  // namespace engine
