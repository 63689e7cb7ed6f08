#include "game/ui/dialogs/rank_window.h"

#include "base/pictures/rank_label.h"
#include "base/tables/system_color.h"
#include "base/tables/translation.h"
#include "base/text/colors.h"
#include "base/widgets/cell_list.h"
#include "engine/scene/label.h"
#include "engine/scene/sprite.h"
#include "game/ui/icons/player_icon.h"
#include "names/ColorMode.h"

namespace vyn {
namespace {

std::string scoreOf(const Value& record, const std::string& field) {
  return std::to_string(Value(std::ceil(record[field].number())).integer());
}

void write(const LayoutHost& host, const char* name, const std::string& text, bool isShown) {
  if (Ref<Label> label = host.nodeByName(name).as<Label>()) {
    label->setText(text);
    label->setVisible(isShown);
  }
}

}  // namespace

void RankWindow::showRanking(Ranking ranking) {
  ranking_ = std::move(ranking);
  showOwnPlace();
  const Ref<CellList> rows = list("rank_list");
  rows->setCell(rowLayout());
  rows->setGap(6);
  rows->showCount(std::min(ranking_.most, ranking_.players.size()),
                  [this](LayoutHost& row, size_t index) { showRow(row, index); });
  rows->scrollTo(0);
}

void RankWindow::showOwnPlace() {
  const Value& own = ranking_.own;
  const bool isShown = !own.empty(), hasScore = isShown && !ranking_.scoreTitle.empty();
  write(*this, "txt_my", tr("MYRANK_TEXT"), isShown);
  write(*this, "my_rank", own["rank"].text(), isShown);
  write(*this, "txt_desc", ranking_.scoreTitle, hasScore);
  write(*this, "txt_num", scoreOf(own, ranking_.score), hasScore);
}

void RankWindow::showRow(LayoutHost& row, size_t index) {
  const Value& player = ranking_.players[index];
  const int rank = static_cast<int>(index) + 1;
  setPlayerInfoContainer(row, player, {.opensCard = false});
  setRankLabel(*row.node("rank"), rank, "middle");
  const bool hasScore = !ranking_.scoreTitle.empty();
  const Value& region = player["region"];
  write(row, "txt_region", (region.isNumber() ? "S" : "") + region.text(), ranking_.showsRegions);
  write(row, "txt_desc", ranking_.scoreTitle, hasScore);
  write(row, "txt_num", scoreOf(player, ranking_.score), hasScore);
  const auto showCard = [player] {
    if (player.has("player_id")) openPersonDisplayWindow(player);  // a guild has none
  };
  row.onTap(row, showCard, {.scale = PressScale()});
  fillRow(row, player, rank);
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
       .most = params.has("max_num") ? static_cast<size_t>(params["max_num"].integer()) : SIZE_MAX,
       .score = params["key"].text(),
       .scoreTitle = params["desc"].text(),
       .showsRegions = params["show_region"] != Value(false),
       .own = params["my_rank"]});
}

WINDOW(CommonRankWindow)

}  // namespace vyn
