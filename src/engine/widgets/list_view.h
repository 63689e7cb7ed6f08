#pragma once

#include <functional>
#include <map>
#include <vector>

#include "engine/widgets/scroll_view.h"

namespace engine {

// What a list shows. All positions count from 0.
struct ListRows {
  std::function<size_t()> count;
  // How much of the list an entry takes: its height in a vertical list, its width in a horizontal.
  std::function<float(size_t index)> length;
  // Returns the node that shows the entry. `used` is one that showed another entry before, to be
  // filled again, or empty:
  //
  //   [this](size_t index, Ref<Node> used) {
  //     Ref<HeroRow> row = used ? used.as<HeroRow>() : make<HeroRow>();
  //     row->show(heroes_[index]);
  //     return row;
  //   }
  std::function<Ref<Node>(size_t index, Ref<Node> used)> fill;
  // In a grid: entries that take a whole line. They have used nodes of their own.
  std::function<bool(size_t index)> isTitle = {};
  // The nodes belong to the caller: the list neither reuses them nor ends their listeners.
  bool areLent = false;
};

// A list or a grid that is dragged. Only what is in view has a node, so it may be as long as it
// likes. Each node stands in the middle of its place; one without a size gets that of its place.
class ListView : public ScrollView {
 public:
  using ScrollView::ScrollView;

  void setRows(ListRows rows);
  // The same, but the list stays where it was dragged to.
  void replaceRows(ListRows rows);
  // How many entries stand side by side, each in an equal part of the width (in a horizontal list,
  // of the height).
  void setColumns(int columns);
  // Shows the rows as they are now, at the same position. Each node fills the same entry again.
  void refresh();
  // Shows them from the beginning.
  void reload();

  // The simple way: adds a finished node below the others. After one has changed its size,
  // refresh().
  void push(Ref<Node> row);
  void clear();

  // Where an entry begins, for scrollTo().
  float startOf(size_t index) const;
  // The node that shows an entry; empty while it is out of view.
  Ref<Node> shown(size_t index) const;

  void setContentSize(Size size) override;
  void onEnter() override;
  void onCleanup() override;

 protected:
  void update() override;

 private:
  struct Line {
    float start, length;
    size_t first, count;
    bool isTitle;
  };
  struct Entry {
    Ref<Node> node;
    bool isTitle;
  };

  // The lines before this one keep their measures.
  void refreshFrom(size_t line);
  void measureFrom(size_t line);
  void showRows();
  void fill(const Line& line, size_t index);
  Ref<Node> takeUsed(size_t index, bool isTitle);
  void place(Node& node, const Line& line, size_t index) const;
  void takeOut(const Entry& entry);
  void letGoOfRows();
  bool isShown(const Ref<Node>& node) const;

  ListRows rows_;
  size_t columns_ = 1;
  std::vector<Line> lines_;
  std::map<size_t, Entry> shown_, shownBefore_;  // shownBefore_: during a refresh
  std::vector<Ref<Node>> used_[2];               // entries, and titles
  std::vector<Ref<Node>> pushed_;
  bool isFilling_ = false;
};

}  // namespace engine
