#include "engine/core/channel.h"

#include "engine/core/fence.h"

namespace engine {

int Channel::listen(int name, Object& owner, Listener listener) {
  std::vector<std::shared_ptr<Entry>>& entries = entries_[name];
  // Listeners whose owners are gone would pile up for an event that is never sent.
  if (entries.size() == entries.capacity()) {
    std::erase_if(entries, [](const auto& entry) { return !entry->tie.holds(); });
  }
  entries.push_back(std::make_shared<Entry>(Entry{++lastHandle_, Tie(owner), std::move(listener)}));
  return lastHandle_;
}

void Channel::remove(int handle) {
  for (auto& [name, entries] : entries_) {
    std::erase_if(entries, [&](const std::shared_ptr<Entry>& entry) {
      if (entry->handle != handle) return false;
      entry->tie = {};  // it isn't called for an event that is being sent, either
      return true;
    });
  }
}

void Channel::send(const Event& event) {
  auto found = entries_.find(event.name);
  if (found == entries_.end()) return;
  std::erase_if(found->second, [](const auto& entry) { return !entry->tie.holds(); });
  auto present = found->second;
  for (const auto& entry : present) {
    if (Ref<Object> owner = entry->tie.owner()) {
      fenced("an event listener", [&] { entry->listener(event); });
    }
  }
}

}  // namespace engine
