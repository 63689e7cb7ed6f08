#include "game/arenas/common/record_list.h"
#include "game/arenas/region/region_casual_arena.h"
#include "game/arenas/region/region_pages.h"
#include "game/arenas/region/region_prizes.h"
#include "game/arenas/region/region_tables.h"
#include "game/battle/team/team_sources.h"
#include "game/ui/icons/team_strip.h"
#include "names/CampaignType.h"

namespace vyn {
namespace {

class CasualPage : public BaseNode {
 public:
  CasualPage() {
    loadRes("windows/region_arena/casual");
    const Value info = casual_.casualInfo;
    const int wins = info["win_times"].toInt(), fights = info["total_fight"].toInt();
    const int rank = info["rank"].toInt();
    setTexts({{"point", info["point"].toInt()},
              {"rank", rank > 0 ? Value(rank) : "-"},
              {"wins", winCount(wins, fights)},
              {"ratio", winRatio(wins, fights)}});
    const int band = tables::regionCasualGift->bands.getID(rank);
    showRewards(*node("final"), casualPrizeOfBand(band), {.align = 0});
    onTap("match_btn", [this] { casual_.matchPlayer(ifOk([this] { showSearch(); })); });
    onTap("cancel_btn", [this] { casual_.cancelMatch(ifOk([this] { showSearch(); })); });
    onTap("rank_btn",
          [info] { openPointRanking(tr("REGION_CASUAL_TXT12"), info["rank_list"], info); });
    onTap("record_btn", [this] {
      casual_.getRecordList(ifOk([](const Value& reply) {
        openWindow("arena_record",
                   {{"type", CampaignType::REGION_CASUAL}, {"records", reply["records"]}});
      }));
    });
    every(0.25, [this] { showSearch(); });
    showSearch();
  }

 private:
  void showSearch() {
    const bool isSearching = casual_.isMatching && casual_.lastMatchTime > 0;
    setShown({{"match_btn", !isSearching}, {"cancel_btn", isSearching}, {"search", isSearching}});
    if (!isSearching) return;
    const int64_t waited =
        std::max<int64_t>(serverTime().getServerTime() - casual_.lastMatchTime, 0);
    setTexts({{"search", tr("REGION_CASUAL_SEARCH", formatDuration(static_cast<double>(waited)),
                            formatDuration(casual_.needMatchTime))}});
  }

  RegionCasualArena& casual_ = model<RegionCasualArena>();
};

// -- Its records

std::optional<RecordLine> casualLine(const Value& record) {
  if (!record.has("player_name")) return {};
  return RecordLine{.opponent = Value(record).set("lev", record["player_lev"]),
                    .hasWon = record["is_win"].toInt() == 1};
}

void openCasualReport(const Value& record, const Value& reply) {
  if (reply["report_list"].empty()) return toastOutOfDate();
  Value params;
  for (const Value& round : reply["report_list"]) {
    Value report = round["report"][0];
    const Value fight = engine::parseJson(report["content"].view()).value_or(Value());
    params.edit("reports").add(report.set("win", fight["star"].toInt() > 0 ? 1 : 0));
  }
  const auto addSide = [&params](const std::string& side, const Value& name, const Value& lev,
                                 const Value& avatar, const Value& frame) {
    params.set(side + "Name", name).set(side + "Lev", lev).set(side + "AvatarFrame", frame);
    params.set(side + "Avatar", avatar.toInt());
  };
  SelfPlayer& self = selfPlayer();
  const bool hasDefended = record["B_player_id"].integer() == self.playerID;
  addSide(hasDefended ? "attacker" : "defender", record["player_name"], record["player_lev"],
          record["avatar_id"], record["avatar_frame_id"]);
  addSide(hasDefended ? "defender" : "attacker", self.playerName, self.lev,
          self.getMyCurrentAvatarID(), self.avatarFrame);
  const int won = record["is_win"].toInt();
  openWindow("region_casual_report", params.set("win", hasDefended ? won : 1 - won)
                                         .set("isDefense", hasDefended)
                                         .set("is_casual", true));
}

const Registered<RecordKind> casualRecords{
    {.type = CampaignType::REGION_CASUAL,
     .line = casualLine,
     .share = [](ArenaRecordWindow&, const Value&) { toast(tr("REGION_CASUAL_TXT15")); },
     .replay =
         [](ArenaRecordWindow& window, const Value& record) {
           model<RegionCasualArena>().getReports(
               {{"record_id", record["record_id"]}},
               window.ifOk([record](const Value& reply) { openCasualReport(record, reply); }));
         }}};

// The rounds of a casual match. Its `win` says whether the defender has won the match, and that of
// each of its `reports` whether the attacker has won that round.
class RegionCasualReportWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const bool defenderWon = params["win"].toInt() == 1;
    showDuelSide(*this, "attacker", params, !defenderWon);
    showDuelSide(*this, "defender", params, defenderWon);
    const bool isDefense{params["isDefense"]};
    list("rounds")->show(params["reports"].items(),
                         [=](LayoutHost& cell, const Value& report, size_t index) {
                           fillRound(cell, report, index, isDefense);
                         });
  }

  static void fillRound(LayoutHost& cell, const Value& report, size_t index, bool isDefense) {
    const Value fight = recordReplayParams(report).value_or(Value());
    const TeamStrip look{.petPlace = TeamStrip::PetPlace::None, .cell = 58, .gap = 4};
    setTeam(*cell.node("attackers"), unitsOf<Hero>(fight["herosA"]), {}, look);
    setTeam(*cell.node("defenders"), unitsOf<Hero>(fight["herosB"][0]), {}, look);
    const bool attackerWon = report["win"].toInt() == 1;
    cell.setShown({{"attacker_won", attackerWon}, {"defender_won", !attackerWon}});
    cell.setTexts({{"round", tr("SERIES_ROUND", index + 1)}});
    // A round that is watched alone is no part of a match, so it goes as an arena's fight.
    cell.onTap("replay_btn", [=] {
      replayRecord(report, false, isDefense, {.status = {{"is_casual", true}}});
    });
    cell.onTap("data_btn", [=] { replayRecord(report, true, isDefense); });
  }
};
WINDOW(RegionCasualReportWindow)

}  // namespace

Ref<Node> makeCasualPage() { return make<CasualPage>(); }

}  // namespace vyn
