#include "base/storage/small_records.h"

#include "base/text/text.h"

namespace vyn {

RECORD(StateVariable, "stateVariable")
RECORD(ViewConf, "viewConf")
RECORD(WishItem, "wishItem")
RECORD(XiaoZhuShou, "xiaoZhuShou")

Value StateVariable::getState(int64_t playerID, std::string_view name) const {
  return rows_.get({{"playerID", playerID}, {"name", name}})["state"];
}

void StateVariable::setState(int64_t playerID, std::string_view name, const Value& state) {
  if (state.isNothing()) return;
  rows_.put({{"playerID", playerID}, {"name", name}}, {{"state", state.text()}});
}

void StateVariable::deleteState(int64_t playerID, std::string_view name) {
  rows_.remove({{"playerID", playerID}, {"name", name}});
}

ViewConf::ViewConf() : SingleRow(db::openGameData(), "viewConf") { load(); }

WishItem::WishItem() : SingleRow(db::openGameData(), "wishitems") { load(); }

void WishItem::setRefreshTime(double time) {
  refreshTime_ = Value(time).text();
  persist();
}

void WishItem::setWishItems(const std::string& items) {
  wishItems_ = items;
  persist();
}

std::vector<std::string> WishItem::getItems() const {
  if ((*wishItems_).empty()) return {};
  return splitText(*wishItems_, '|');
}

XiaoZhuShou::XiaoZhuShou() : SingleRow(db::openGameData(), "xiaoZhuShou") { reset(); }

void XiaoZhuShou::reset() {
  load();
  if (xiaoZhuShouID == 0) xiaoZhuShouID = firstAssistant;
}

}  // namespace vyn
