#include "game/state/hero/skins/skin_mall_tables.h"

namespace vyn {
namespace {

std::map<int, double> byPaymentKind(int saletype, const std::vector<double>& amounts) {
  static const std::map<int, std::vector<int>> pairs = {
      {4, {2, 3}}, {5, {9, 3}}, {6, {10, 3}}, {7, {9, 2}}, {8, {10, 2}}};
  const std::vector<int> kinds =
      pairs.contains(saletype) ? pairs.at(saletype) : std::vector{saletype};
  std::map<int, double> prices;
  for (size_t i = 0; i < kinds.size() && i < amounts.size(); ++i) prices[kinds[i]] = amounts[i];
  return prices;
}

}  // namespace

std::vector<AvartarMallTable::Offer> AvartarMallTable::getAllSkins() const {
  std::vector<Offer> offers;
  for (int id : ids()) {
    offers.push_back({id, name(id), item(id), saletype(id), byPaymentKind(saletype(id), price(id)),
                      byPaymentKind(saletype(id), discount(id)), chargeid(id), giftId(id),
                      discountActivity(id)});
  }
  return offers;
}

std::map<int, int> AvartarMallTable::getItems() const {
  std::map<int, int> items;
  for (int id : ids()) items[id] = item(id);
  return items;
}

}  // namespace vyn
