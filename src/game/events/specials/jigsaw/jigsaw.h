#pragma once

#include <set>

#include "game/activities/centre/event_model.h"
#include "game/events/specials/jigsaw/jigsaw_tables.h"
#include "names/mid.h"

namespace vyn {

// The Torn Map, and the base of the second one.
class Jigsaw : public EventModel {
 public:
  Jigsaw() : Jigsaw(Activities::Jigsaw, mid::Load_Jigsaw_Info, mid::Put_Jigsaw, "jigsaw") {}
  void onRegister() override;

  Request<> loadInfo;
  Request<int> put;

  const Value& piece(int id) const { return details()["jig_infos"][id - 1]; }
  bool isReady(int id) const { return jigsaw::isReady(activity, piece(id)); }
  // A count has grown: the server reports it at once.
  void applyCount(int type, int64_t count);
  // Pieces that have just been found are shown as soon as the player is at home.
  void showFound();
  std::set<int> takeFound() { return std::exchange(found_, {}); }

  const std::string window;

 protected:
  Jigsaw(int activity, int loadMid, int putMid, std::string window);

 private:
  void applyPut(int id);
  void setPieces(const char* field, int64_t value, const std::function<bool(int id)>& isOne);
  void lookForFound();
  void showFoundSoon();

  std::optional<std::set<int>> known_;  // which were ready when it last looked
  Timer soon_;
  std::set<int> found_;  // and still to be shown
};

// The Torn Portrait.
class Jigsaw2 : public Jigsaw {
 public:
  Jigsaw2() : Jigsaw(Activities::Jigsaw2, mid::LOAD_JIGSAW2_INFO, mid::PUT_JIGSAW2, "jigsaw2") {}
};

}  // namespace vyn
