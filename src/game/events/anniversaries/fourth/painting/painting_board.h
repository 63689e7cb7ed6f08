#pragma once

#include "game/activities/centre/event_model.h"
#include "game/events/anniversaries/fourth/painting/painting_tables.h"
#include "names/Activities.h"
#include "names/mid.h"

namespace vyn {

// How far the player has come on the painting board, as the details of the fourth anniversary keep
// it: `act_paint`. Replies don't contain the new state, so the client updates it after each
// successful request.
class PaintingBoard : public EventModel {
 public:
  PaintingBoard() : EventModel(Activities::FourthAnniversary) {}

  Detail<int> stage{*this, "act_paint.stage", 1};      // the picture being painted; 7 after all
  Detail<Value> map{*this, "act_paint.map"};           // its cells, or later the player's drawing
  Detail<int64_t> votes{*this, "act_paint.vote_num"};  // for the player's own drawing
  Detail<bool> isHidden{*this, "act_paint.not_show"};  // from others
  bool isAwarded(int picture) const;

  Request<> loadBoard{
      *this,
      mid::FOURTH_ANNI_PAINT_INFO,
      {},
      keeps(Kept{"stage", "act_paint.stage"}, Kept{"map", "act_paint.map"},
            Kept{"is_award", "act_paint.is_award"}, Kept{"vote_num", "act_paint.vote_num"},
            Kept{"not_show", "act_paint.not_show"})};
  // All of one colour.
  void paint(const std::vector<CellPicture::Cell>& cells, int color, Done done);
  Request<int> claimGift{
      *this, mid::FOURTH_ANNI_PAINT_AWARD, {"award_id"}, grants, ticksOff("act_paint.is_award")};
  Request<Value> save{
      *this, mid::FOURTH_ANNI_PAINT_SAVE, {"map"}, [this](Ask& ask, const Value& drawing) {
        sets(ask, "map", drawing);
      }};
  Request<int> hide{
      *this, mid::FOURTH_ANNI_PAINT_SET_SHOW, {"not_show"}, [this](Ask& ask, int isHidden) {
        sets(ask, "not_show", isHidden);
      }};

  void vote(int64_t painter, int tickets, Done done);
  Request<> loadRanks{*this,
                      mid::FOURTH_ANNI_PAINT_RANK_LIST,
                      {},
                      keeps(Kept{"self_rank.vote_num", "act_paint.vote_num"})};

 private:
  void sets(Ask& ask, const std::string& field, const Value& value);
};

}  // namespace vyn
