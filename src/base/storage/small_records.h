#pragma once

#include "base/storage/single_row.h"

namespace vyn {

// Small facts about a player, by name: the names are in base/state_names.h. They outlive a change
// of the player.
class StateVariable : public LocalRecord {
 public:
  // The stored text; nothing when there is none, which reads as 0.
  Value getState(int64_t playerID, std::string_view name) const;
  void setState(int64_t playerID, std::string_view name, const Value& state);
  void deleteState(int64_t playerID, std::string_view name);
};

// How lists were last looked at.
struct ViewConf : SingleRow {
  Kept<int> heroViewMode{this, "heroViewMode", 1};
  Kept<int> heroDataSortType{this, "heroDataSortType", 1};
  Kept<int> socialViewMode{this, "socialViewMode", 1};
  ViewConf();
};

// The wish list and when it was last made. It stays when the player changes.
class WishItem : public SingleRow {
 public:
  WishItem();
  double refreshTime() const { return Value(*refreshTime_).number(); }
  void setRefreshTime(double time);
  std::vector<std::string> getItems() const;
  void setWishItems(const std::string& items);  // item ids joined by "|"
  void reset() override {}

 private:
  Kept<std::string> refreshTime_{this, "refresh_time"};
  Kept<std::string> wishItems_{this, "wish_items"};
};

// What the assistant has shown.
struct XiaoZhuShou : SingleRow {
  static constexpr int firstAssistant = 60001001;
  Kept<int> xiaoZhuShouID{this, "xiaoZhuShouID", firstAssistant};
  Kept<int> noShowEvent{this, "noShowEvent"};
  Kept<std::string> banners{this, "banners"};
  Kept<int64_t> latestEventTime{this, "latestEventTime"};
  Kept<int64_t> noEventTime{this, "noEventTime"};
  XiaoZhuShou();
  void reset() override;
};

}  // namespace vyn
