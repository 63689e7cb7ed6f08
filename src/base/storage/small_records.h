#pragma once

#include "base/storage/rows.h"
#include "base/storage/single_row.h"

namespace vyn {

// Small facts about a player, by name: the names are in base/names/state_names.h. They outlive a
// change of the player.
class StateVariable : public LocalRecord {
 public:
  // The stored text; nothing when there is none, which reads as 0.
  Value getState(int64_t playerID, std::string_view name) const;
  void setState(int64_t playerID, std::string_view name, const Value& state);
  void deleteState(int64_t playerID, std::string_view name);

 private:
  db::Rows rows_{"stateVariable"};
};

// How lists were last looked at.
struct ViewConf : SingleRow {
  StoredField<int> heroViewMode{this, "heroViewMode", 1};
  StoredField<int> heroDataSortType{this, "heroDataSortType", 1};
  StoredField<int> socialViewMode{this, "socialViewMode", 1};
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
  StoredField<std::string> refreshTime_{this, "refresh_time"};
  StoredField<std::string> wishItems_{this, "wish_items"};
};

// What the assistant has shown.
struct XiaoZhuShou : SingleRow {
  static constexpr int firstAssistant = 60001001;
  StoredField<int> xiaoZhuShouID{this, "xiaoZhuShouID", firstAssistant};
  StoredField<int> noShowEvent{this, "noShowEvent"};
  StoredField<std::string> banners{this, "banners"};
  StoredField<int64_t> latestEventTime{this, "latestEventTime"};
  StoredField<int64_t> noEventTime{this, "noEventTime"};
  XiaoZhuShou();
  void reset() override;
};

}  // namespace vyn
