#include "engine/scene/skeleton_reader.h"

#include <algorithm>
#include <map>
#include <sstream>

#include "engine/core/value.h"
#include "engine/files/files.h"

namespace engine {
namespace {

using Channel = SkeletonFile::Channel;

std::string readText(const std::string& path) {
  std::optional<std::string> text = files().read(path);
  if (!text) throw Error(path + ": the file is missing");
  return *text;
}

float number(const Value& value) { return static_cast<float>(value.number()); }

// Items of the same name change only the fields that they bring.
void mergeNamed(Value& list, const Value& changes) {
  for (const Value& change : changes) {
    auto same = std::ranges::find(list.items(), change["name"],
                                  [](const Value& item) { return item["name"]; });
    if (same == list.end()) {
      list.add(change);
      continue;
    }
    Value& item = list.edit(static_cast<size_t>(same - list.begin()));
    for (const auto& [name, value] : change.fields()) item.set(name, value);
  }
}

// The content of a skeleton file, merged over those that it is "like".
Value readLayers(const std::string& path, SkeletonBases& bases, int layersAbove = 0) {
  std::optional<Value> own = parseJson(readText(path));
  if (!own) throw Error(path + ": not valid JSON");
  std::string base = (*own)["like"].text();
  if (base.empty()) return *own;
  if (layersAbove == 8) throw Error(path + ": the files named by \"like\" form a circle");
  Value& known = bases[base];
  if (!known) known = readLayers(base + ".json", bases, layersAbove + 1);
  Value merged = known;
  mergeNamed(merged.edit("bones"), (*own)["bones"]);
  mergeNamed(merged.edit("slots"), (*own)["slots"]);
  for (const auto& [name, animation] : (*own)["animations"].fields()) {
    merged.edit("animations").set(name, animation);
  }
  if (own->has("mix")) merged.set("mix", (*own)["mix"]);
  return merged;
}

class Builder {
 public:
  Builder(const FigureFiles& paths, SkeletonBases& bases) : path_(paths.skeleton) {
    readAtlas(paths.atlas);
    Value content = readLayers(path_, bases);
    for (const Value& bone : content["bones"]) addBone(bone);
    for (const Value& slot : content["slots"]) addSlot(slot);
    for (const auto& [name, animation] : content["animations"].fields())
      addAnimation(name, animation, content["mix"].number());
  }
  const SkeletonDraft& draft() const { return draft_; }

 private:
  [[noreturn]] void fail(const std::string& sentence) const {
    throw Error(path_ + ": " + sentence);
  }

  void readAtlas(const std::string& path) {
    std::string folder = path.substr(0, path.rfind('/') + 1);
    std::istringstream lines(readText(path));
    std::string picture;
    int row = 0;
    for (std::string line; std::getline(lines, line);) {
      ++row;
      std::istringstream words(line);
      std::string name;
      if (!(words >> name) || name[0] == '#') continue;
      if (name == "picture" && words >> name) {
        if (name.find('/') == std::string::npos) name = folder + name;
        if (!files().exists(name)) throw Error(name + ": the picture is missing");
        picture = name;
        continue;
      }
      float left, top, width, height, x, y;
      if (picture.empty() || !(words >> left >> top >> width >> height >> x >> y)) {
        throw Error(path + ": line " + std::to_string(row) +
                    " doesn't describe a part of a picture");
      }
      file_->parts.push_back(
          {name, {}, {left, top, width, height}, {-x, y - height, width, height}, -1});
      draft_.pictures.push_back(picture);
    }
    for (SkeletonFile::Part& part : file_->parts) {
      auto edge = std::ranges::find(file_->parts, part.name + ".edge", &SkeletonFile::Part::name);
      if (edge != file_->parts.end()) part.edge = static_cast<int>(edge - file_->parts.begin());
    }
  }

  template <class List>
  size_t indexOf(const List& list, const Value& name, const std::string& kind) const {
    auto found = std::ranges::find(list, name.view(),
                                   [](const auto& item) { return std::string_view(item.name); });
    if (found == list.end()) fail("there is no " + kind + " \"" + name.text() + "\"");
    return static_cast<size_t>(found - list.begin());
  }
  int pictureOf(const Value& name) const {
    return name.view().empty() ? -1 : static_cast<int>(indexOf(file_->parts, name, "picture"));
  }

  void addBone(const Value& bone) {
    int parent = bone.has("in") ? static_cast<int>(indexOf(file_->bones, bone["in"], "bone")) : -1;
    BonePose pose{{number(bone["at"][0]), number(bone["at"][1])}, number(bone["turn"]), {1, 1}};
    if (bone.has("scale")) pose.scale = {number(bone["scale"][0]), number(bone["scale"][1])};
    file_->bones.push_back({bone["name"].text(), parent, pose});
  }

  void addSlot(const Value& slot) {
    SlotPose pose;
    if (const Value& color = slot["color"]; !color.empty()) {
      pose.red = number(color[0]) / 255, pose.green = number(color[1]) / 255,
      pose.blue = number(color[2]) / 255;
    }
    pose.alpha = static_cast<float>(slot["alpha"].number(1));
    pose.depth = slot["depth"].toInt();
    pose.picture = pictureOf(slot["picture"]);
    file_->slots.push_back({slot["name"].text(),
                            static_cast<int>(indexOf(file_->bones, slot["bone"], "bone")),
                            slot["blend"].view() == "add" ? Blend::Add : Blend::Normal, pose});
  }

  void addAnimation(const std::string& name, const Value& content, double usualMix) {
    const auto mix = static_cast<float>(content["mix"].number(usualMix));
    SkeletonFile::Animation animation{name, mix, 0, {}, {}};
    for (const auto& [bone, channels] : content["bones"].fields()) {
      size_t target = indexOf(file_->bones, bone, "bone");
      for (const auto& [channel, keys] : channels.fields())
        addTimeline(animation, target, channel, keys);
    }
    for (const auto& [slot, channels] : content["slots"].fields()) {
      size_t target = indexOf(file_->slots, slot, "slot");
      for (const auto& [channel, keys] : channels.fields())
        addTimeline(animation, target, channel, keys);
    }
    for (const Value& event : content["events"])
      animation.events.push_back({number(event[0]), event[1].text()});
    std::ranges::stable_sort(animation.events, {}, &SkeletonFile::Mark::time);

    for (const auto& timeline : animation.timelines) {
      animation.length = std::max(animation.length, timeline.keys.back().time);
    }
    if (content.has("length")) animation.length = number(content["length"]);
    const bool goesRound{content["cycle"]};
    for (SkeletonFile::Timeline& timeline : animation.timelines) {
      if (goesRound && timeline.keys.back().time < animation.length) {
        closeRound(timeline.keys, animation.length);
      } else {
        findSpeeds(timeline.keys);
      }
    }
    file_->animations.push_back(std::move(animation));
  }

  void addTimeline(SkeletonFile::Animation& animation, size_t target, const std::string& name,
                   const Value& keys) {
    static const std::map<std::string, Channel> channels = {
        {"move", Channel::Move},       {"turn", Channel::Turn},   {"scale", Channel::Scale},
        {"picture", Channel::Picture}, {"color", Channel::Color}, {"alpha", Channel::Alpha},
        {"depth", Channel::Depth}};
    auto channel = channels.find(name);
    if (channel == channels.end() || keys.empty()) {
      fail("animation \"" + animation.name + "\" has no keys for \"" + name + "\"");
    }
    SkeletonFile::Timeline timeline{channel->second, target, {}};
    for (const Value& key : keys) timeline.keys.push_back(readKey(timeline.channel, key));
    std::ranges::stable_sort(timeline.keys, {}, &SkeletonFile::Key::time);
    animation.timelines.push_back(std::move(timeline));
  }

  // Adds the last key of the loop before and the first of the next, to close the loop smoothly.
  static void closeRound(std::vector<SkeletonFile::Key>& keys, float length) {
    SkeletonFile::Key before = keys.back(), after = keys.front();
    before.time -= length;
    after.time += length;
    after.ease = keys.front().ease = before.ease;
    keys.insert(keys.begin(), before);
    keys.push_back(after);
    findSpeeds(keys);
    std::ranges::copy(keys[keys.size() - 2].speed, keys.front().speed);
    std::ranges::copy(keys[1].speed, keys.back().speed);
  }

  static void findSpeeds(std::vector<SkeletonFile::Key>& keys) {
    for (size_t i = 1; i + 1 < keys.size(); ++i) {
      for (size_t axis = 0; axis < 3; ++axis) {
        auto speedTo = [&](size_t to) {
          const SkeletonFile::Key &key = keys[to], &before = keys[to - 1];
          if (key.ease != Ease::SineInOut || key.time <= before.time) return 0.f;
          return (key.value[axis] - before.value[axis]) / (key.time - before.time);
        };
        const float here = speedTo(i), next = speedTo(i + 1);
        // The harmonic mean never overshoots a key.
        if (here * next > 0) keys[i].speed[axis] = 2 * here * next / (here + next);
      }
    }
  }

  SkeletonFile::Key readKey(Channel channel, const Value& key) const {
    static const std::map<std::string, std::optional<Ease>, std::less<>> ways = {
        {"linear", Ease::Linear}, {"smooth", Ease::SineInOut}, {"in", Ease::QuadIn},
        {"out", Ease::QuadOut},   {"over", Ease::BackOut},     {"bounce", Ease::BounceOut},
        {"step", std::nullopt}};
    SkeletonFile::Key read{
        number(key[0]), {number(key[1]), number(key[2]), number(key[3])}, Ease::SineInOut};
    if (channel == Channel::Picture) {
      read.value[0] = static_cast<float>(pictureOf(key[1]));
      read.ease = std::nullopt;
      return read;
    }
    if (channel == Channel::Depth) read.ease = std::nullopt;
    if (channel == Channel::Scale && !key[2].isNumber()) read.value[1] = read.value[0];
    if (const Value& way = key[key.size() - 1]; way.isText()) {
      auto known = ways.find(way.view());
      if (known == ways.end()) fail("unknown easing \"" + way.text() + "\"");
      read.ease = known->second;
    }
    return read;
  }

  std::string path_;
  SkeletonDraft draft_;
  const std::shared_ptr<SkeletonFile>& file_ = draft_.file;
};

}  // namespace

SkeletonDraft readSkeleton(const FigureFiles& files, SkeletonBases& bases) {
  return Builder(files, bases).draft();
}

}  // namespace engine
