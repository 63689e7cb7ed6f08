#include "game/ui/dialogs/rank_window.h"

#include "base/phone/identity.h"
#include "base/pictures/rank_label.h"
#include "base/requests/backend.h"
#include "base/tables/system_color.h"
#include "base/tables/translation.h"
#include "base/text/colors.h"
#include "base/text/text.h"
#include "base/widgets/cell_list.h"
#include "base/widgets/tab_bar.h"
#include "engine/scene/label.h"
#include "engine/scene/sprite.h"
#include "game/ui/icons/player_icon.h"
#include "names/ColorMode.h"
#include "names/event.h"

namespace vyn {
namespace {

std::string scoreOf(const Value& record, const Ranking& ranking) {
  if (ranking.scoreText) return ranking.scoreText(record);
  return num2ThousandsStr(Value(std::ceil(record[ranking.score].number())).integer());
}

void write(const LayoutHost& host, const char* name, const std::string& text, bool isShown) {
  if (Ref<Label> label = host.nodeByName(name).as<Label>()) {
    label->setText(text);
    label->setVisible(isShown);
  }
}

void showOwnPlace(const LayoutHost& host, const Ranking& ranking) {
  const Value& own = ranking.own;
  const bool isShown = !own.empty(), hasScore = isShown && !ranking.scoreTitle.empty();
  const bool isRanked = own["rank"].toInt() > 0;
  write(host, "txt_my", tr("MYRANK_TEXT"), isShown);
  write(host, "my_rank", isRanked ? num2ThousandsStr(own["rank"].integer()) : tr("NO_RANK_TEXT"),
        isShown);
  write(host, "txt_desc", ranking.scoreTitle, hasScore);
  write(host, "txt_num", hasScore ? scoreOf(own, ranking) : "", hasScore);
}

void showRow(LayoutHost& row, const Ranking& ranking, size_t index) {
  const Value& record = ranking.players[index];
  const Value& player = ranking.person.empty() ? record : record[ranking.person];
  const int place = ranking.place.empty() ? 0 : record[ranking.place].toInt();
  const int rank = place > 0 ? place : static_cast<int>(index) + 1;
  setPlayerInfoContainer(row, player, {.opensCard = false});
  setRankLabel(*row.node("rank"), rank, "middle");
  const bool hasScore = !ranking.scoreTitle.empty();
  Value region = player["region"];
  if (!region && player.has("player_id")) region = getPlayerRegion(player["player_id"]);
  write(row, "txt_region", (region.isNumber() ? "S" : "") + region.text(), ranking.showsRegions);
  write(row, "txt_desc", ranking.scoreTitle, hasScore);
  write(row, "txt_num", hasScore ? scoreOf(record, ranking) : "", hasScore);
  const auto showCard = [player] {
    if (player.has("player_id")) openPersonDisplayWindow(player);  // a guild has none
  };
  row.onTap(row, showCard, {.scale = PressScale()});
  if (ranking.decorate) ranking.decorate(row, record, rank);
}

}  // namespace

void showRanking(LayoutHost& host, Ranking ranking) {
  showOwnPlace(host, ranking);
  const Ref<CellList> rows = host.list("rank_list");
  rows->setCell(ranking.row);
  rows->setGap(6);
  rows->setEmptyText(tr(ranking.empty));
  const size_t count = std::min(ranking.max, ranking.players.size());
  rows->showCount(count, [ranking = std::move(ranking)](LayoutHost& row, size_t index) {
    showRow(row, ranking, index);
  });
}

static void addBoards(ReadyWindow& window, const Leaderboards& boards) {
  const auto load = [&window, boards](size_t board) {
    if (!boards.load) return;
    boards.load(board, window.ifOk([&window, boards, board] {
      const bool isChosen = window.tabs("boards")->chosen() == board;
      if (isChosen) showRanking(window, boards.ranking(board));
    }));
  };
  window.tabs("boards")->setTabs(boards.titles, [&window, boards, load](size_t board) {
    showRanking(window, boards.ranking(board));
    window.list("rank_list")->scrollTo(0);
    load(board);
  });
  window.tabs("boards")->choose(0);
  listen(event::OUTDATED, window, [&window, load](const Event&) {
    backend().askQuietly([&] { load(*window.tabs("boards")->chosen()); });
  });
}

Ref<BaseWindow> openRankings(Object& asker, ReadyFrame frame, Leaderboards boards) {
  tieTo(Tie(asker), boards.ranking, boards.load);
  const char* window = boards.titles.empty() ? "ranking" : "rankings";
  return openReady(asker, std::move(frame), window, "rank_list", [boards](ReadyWindow& shown) {
    if (boards.titles.empty()) return showRanking(shown, boards.ranking(0));
    const std::optional<size_t> board = shown.tabs("boards")->chosen();
    if (board) return showRanking(shown, boards.ranking(*board));
    addBoards(shown, boards);
  });
}

void RankWindow::showRanking(Ranking ranking) {
  ranking.row = rowLayout();
  ranking.decorate = [this](LayoutHost& row, const Value& player, int rank) {
    fillRow(row, player, rank);
  };
  vyn::showRanking(*this, std::move(ranking));
}

void CommonRankWindow::willOpen(const Value& params) {
  const int mode = params["colorMode"].toInt(ColorMode::BLUE);
  picture("theme")->setPicture(tables::systemColor->alertBG(mode));
  if (const std::string& middle = tables::systemColor->middleBG(mode); !middle.empty()) {
    picture("middle")->setPicture(middle);
  }
  label("txt_title")->setText(params.has("title") ? params["title"].text() : tr("RANK"));
  if (auto color = convertHex2RGB(params["title_color"].text())) {
    label("txt_title")->setTextColor(*color);
  }
  showRanking(
      {.players = params["rank_list"],
       .max = params.has("max_num") ? static_cast<size_t>(params["max_num"].integer()) : SIZE_MAX,
       .score = params["key"].text(),
       .scoreTitle = params["desc"].text(),
       .showsRegions = params["show_region"] != Value(false),
       .own = params["my_rank"]});
}

WINDOW(CommonRankWindow)

}  // namespace vyn
