#pragma once

#include <algorithm>
#include <list>

namespace vyn {

// Rows that features add to a common list from their own .cpp, so that nobody edits a central one:
//
//   static const Registered<HomeButton> mail{{.id = "mail", .bar = HomeBar::Bottom}};
//
//   for (const HomeButton& button : Registered<HomeButton>::all()) ...
//
// Rows with a member `order` are sorted by it. The order of others is unspecified.
template <class Row>
class Registered {
 public:
  explicit Registered(Row row) {
    auto next = rows().end();
    if constexpr (requires { row.order; }) {
      next = std::find_if(rows().begin(), rows().end(),
                          [&](const Row& other) { return other.order > row.order; });
    }
    place_ = rows().insert(next, std::move(row));
  }
  Registered(const Registered&) = delete;
  // Rows of the program stay until it ends; those of a test are removed with it.
  ~Registered() { rows().erase(place_); }

  static const std::list<Row>& all() { return rows(); }

 private:
  static std::list<Row>& rows() {
    static std::list<Row> rows;
    return rows;
  }

  typename std::list<Row>::iterator place_;
};

}  // namespace vyn
