#include "game/events/anniversaries/fourth/painting/painting_board.h"

#include "game/state/player/self_player.h"

namespace vyn {

MODEL(PaintingBoard)

bool PaintingBoard::isAwarded(int picture) const {
  return hasValue(entryAt(details()["act_paint"]["is_award"], picture), 1);
}

void PaintingBoard::sets(Ask& ask, const std::string& field, const Value& value) {
  ask.onOk([this, field, value](const Value&) {
    activityList().setDetail(activity, "act_paint." + field, value);
  });
}

void PaintingBoard::paint(const std::vector<CellPicture::Cell>& cells, int color, Done done) {
  Value blocks = Value::list();
  for (const CellPicture::Cell& cell : cells) blocks.add({{"i", cell.column}, {"j", cell.row}});
  ask(mid::FOURTH_ANNI_PAINT_BLOCKS, {{"block_ids", blocks}})
      .quiet()
      .spend(tables::paintingMisc->paintOf(color), std::ssize(cells))
      .onOk([this, cells](const Value&) {
        change([&cells](Value& details) { paintCells(details.edit("act_paint"), cells); });
      })
      .then(std::move(done));
}

void PaintingBoard::vote(int64_t painter, int tickets, Done done) {
  ask(mid::FOURTH_ANNI_PAINT_VOTE, {{"voted_player", painter}, {"vote_num", tickets}})
      .spend(tables::paintingMisc->voteTicket, tickets)
      .onOk([this, painter, tickets](const Value&) {
        if (painter != selfPlayer().playerID) return;
        change([=](Value& details) { addToField(details, "act_paint.vote_num", tickets); });
      })
      .then(std::move(done));
}

}  // namespace vyn
