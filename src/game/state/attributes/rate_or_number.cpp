#include "game/state/attributes/rate_or_number.h"

#include "base/data/cells.h"
#include "base/names/constants.h"
#include "base/text/text.h"

namespace vyn {

bool readCell(std::string_view cell, RateOrNumber& amount) {
  const size_t mark = cell.find('p');
  amount = {.isRate = mark != cell.npos};
  if (!readCell(cell.substr(0, mark), amount.value)) return amount.isRate;
  if (amount.isRate) amount.value /= DECIMAL_BASE;
  return true;
}

bool readCell(std::string_view cell, std::vector<RateOrNumber>& amounts) {
  for (const std::string& piece : split(cell)) readCell(piece, amounts.emplace_back());
  return !amounts.empty();
}

}  // namespace vyn
