#pragma once

#include <vector>

#include "base/data/config_table.h"
#include "base/models/model.h"
#include "engine/scene/node.h"

namespace vyn {

// The small pictures that players send in place of words, in the order of their panel.
struct EmoticonTable : ConfigTable {
  Column<std::string> image{this, "image"}, words{this, "words"};
  Column<int> itemID{this, "item_id"};  // that unlocks it; 0 for a free one
  Column<std::string> lockDesc{this, "lock_desc"};
  Column<int> isShow{this, "is_show"};  // above 0: also while it is locked
  Column<int> isDynamic{this, "is_dynamic"};
  Column<std::string> path{this, "path"};  // of the skeleton of one that moves
  EmoticonTable() { parse("emoticon"); }

  const std::vector<int>& getIds() const { return ids(); }
  size_t allCounts() const;
};
TABLE(EmoticonTable, emoticon)

// Which emoticons the panels list. That is settled once in a run; the locks follow the bag.
class Emotion : public BaseModel {
 public:
  Emotion();
  static bool isUnlocked(int id);
  size_t allCounts() const { return emotionList.size(); }

  std::vector<int> emotionList;
};

// As large as its picture, and empty for an id without a row.
Ref<Node> createEmoticon(int id, bool mayMove);

}  // namespace vyn
