#pragma once

#include <set>

#include "game/activities/centre/event_model.h"
#include "game/ui/dialogs/exchange_shop.h"
#include "names/Activities.h"

namespace vyn {

// Night of Sparks: everybody's fireworks cross one sky, and the player has ten photos for them.
class Firework : public EventModel {
 public:
  static constexpr int photos = 10;
  static constexpr int bursts = 5;           // of each show
  static constexpr double longestBurst = 5;  // how many seconds of one are counted

  Firework() : EventModel(Activities::FIREWORK) {}

  Detail<int> photoTimes{*this, "photo_times"};  // photos that were taken
  Detail<int> exchangeTicket{*this, "exchange_ticket"};
  Detail<int> lev{*this, "lev", 1};
  Detail<int> fever{*this, "fever"};
  int photosLeft() const { return photos - photoTimes(); }
  // The fireworks of this kind that buying crystals brings, once in each round.
  AwardStep forCharge(int type) const;
  std::vector<Goods> goods() const;
  void exchange(int offer, Done done);

  struct Fire {
    int64_t id = 0;
    int type = 0;
    std::string sender;
  };
  // The next one in the sky, none twice.
  std::optional<Fire> nextFirework();
  void fetchFireworks();

  // `times` says for each burst that has begun how long ago that was. The reply has `is_succ`.
  void takePhoto(const Fire& fire, const std::vector<double>& times, Done done);
  void sendFirework(int type, int count, Done done = {});

 private:
  std::set<int64_t> seen_;
};

}  // namespace vyn
