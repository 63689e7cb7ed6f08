#include "base/tables/media.h"

#include "base/text/format.h"
#include "engine/device/sound.h"

namespace vyn {

std::optional<int> AssetTable::getIdByBackendName(const std::string& name) const {
  const std::vector<int>& ids = ids_(name);
  return ids.empty() ? std::nullopt : std::optional(ids[0]);
}

void playSound(std::string_view key) {
  const std::string& file = tables::sound->getSound(key);
  if (!file.empty()) engine::sound().play(file);
}

double ModelTable::duration(int id, int index) const {
  // Empty cells and zeros leave no gap: what follows moves up.
  int place = 0;
  for (int i = 1; i <= durations_.count(); ++i) {
    if (durations_(id, i) && ++place == index) return *durations_(id, i);
  }
  for (double length : moreDurations_(id)) {
    if (length > 0 && ++place == index) return length;
  }
  constexpr double usual = 30;
  return usual;
}

std::string ModelTable::sCard(int id) const {
  constexpr std::string_view small = "small";
  std::string path = smallCard(id);
  for (size_t at = path.find(small); at != path.npos; at = path.find(small, at + 1)) {
    path.erase(at + 1, small.size() - 1);
  }
  return path;
}

std::string ModelTable::description(int id) const {
  return format("%d %s %s", id, name(id), type_(id));
}

}  // namespace vyn
