#include "base/names/constants.h"
#include "base/windows/add_layout.h"
#include "base/windows/loading_proxy.h"
#include "game/arenas/common/record_list.h"
#include "game/arenas/peak/peak_arena_old.h"
#include "game/arenas/peak/peak_tables.h"
#include "game/home/restore.h"
#include "game/social/chat/chat_links.h"
#include "game/ui/icons/player_icon.h"
#include "names/CampaignType.h"

namespace vyn {
namespace {

// -- The rows of "arena_record"

bool isOwnAttack(const Value& record) {
  return record["attack_player_info"]["player_id"].integer() == selfPlayer().playerID;
}

const Value& peakOpponent(const Value& record) {
  return record[isOwnAttack(record) ? "defense_player_info" : "attack_player_info"];
}

std::optional<RecordLine> peakLine(const Value& record) {
  const bool isPromotion = record["mode"].toInt() == PeakArena::promotionMode;
  return RecordLine{peakOpponent(record), record["is_win"].toInt() > 0,
                    isPromotion ? tr("LEGEND_PROMO_TEXT") : ""};
}

Value withPeakSides(Value params, const Value& record) {
  return params.set("isAttack", isOwnAttack(record))
      .set("isWin", record["is_win"])
      .set("attackInfo", record["attack_player_info"])
      .set("defendInfo", record["defense_player_info"]);
}

void sharePeakRecord(ArenaRecordWindow&, const Value& record) {
  shareRecord(withPeakSides(sharePayload(record, peakOpponent(record)), record)
                  .set("record_id", record["record_id"]));
}

void openPeakReport(ArenaRecordWindow& window, const Value& record) {
  const auto open = [&window, record](const Value& reply) {
    if (reply["report_keys"].empty()) return toastOutOfDate();
    const auto teamsOf = [&](const std::string& side) {
      return PeakArena::formatTeams(reply[side + "_formations"],
                                    record[side + "_player_info"]["conquer_lev"].toInt());
    };
    window.openWindow("peak_arena_report", withPeakSides({{"reportKeys", reply["report_keys"]},
                                                          {"wins", reply["wins"]},
                                                          {"attackTeam", teamsOf("attack")},
                                                          {"defendTeam", teamsOf("defense")}},
                                                         record));
  };
  model<PeakArena>().getPeakRecordsDetail({{"record_id", record["record_id"]}}, window.ifOk(open));
}

Value oldPeakOpponent(const Value& record) {
  return opponentOfRecord(record, "attacker_", "defencer_");
}

std::optional<RecordLine> oldPeakLine(const Value& record) {
  if (!record.has("attacker_name")) return {};
  return RecordLine{oldPeakOpponent(record), record["win"].toInt() == 1};
}

void shareOldPeakRecord(ArenaRecordWindow&, const Value& record) {
  Value payload = sharePayload(record, oldPeakOpponent(record));
  for (const char* key : {"is_attack", "id", "report_key", "win"}) payload.set(key, record[key]);
  for (const std::string side : {"attacker_", "defencer_"}) {
    for (const char* field : {"name", "avatar", "avatar_frame", "lev"}) {
      payload.set(side + field, record[side + field]);
    }
  }
  shareRecord(payload);
}

// A player's field in the older arena: its endings in params and in records, and its usual name.
struct OldSideField {
  const char *param, *field, *usual;
};
constexpr OldSideField oldSideFields[] = {{"Name", "name", "player_name"},
                                          {"Lev", "lev", "lev"},
                                          {"ConquerLev", "conquer_lev", "conquer_lev"},
                                          {"ConquerLoopID", "conquer_loop_id", "conquer_loop_id"},
                                          {"Avatar", "avatar", "avatar_id"},
                                          {"AvatarFrame", "avatar_frame", "avatar_frame_id"}};

void openOldPeakReport(ArenaRecordWindow& window, const Value& record) {
  const auto open = [&window, record] {
    const Value& reports = model<PeakArenaOld>().getReports();
    if (reports.empty()) return toastOutOfDate();
    Value params{{"reports", reports}, {"win", record["win"]}, {"isAttack", record["is_attack"]}};
    for (const OldSideField& told : oldSideFields) {
      params.set(format("attacker%s", told.param), record[format("attacker_%s", told.field)]);
      params.set(format("defender%s", told.param), record[format("defencer_%s", told.field)]);
    }
    window.openWindow("peak_arena_report", params);
  };
  model<PeakArenaOld>().getPeakReports({{"report_key", record["report_key"]}}, window.ifOk(open));
}

const Registered<RecordKind> peakRecords{{.type = CampaignType::SUPER_ARENA,
                                          .line = peakLine,
                                          .share = sharePeakRecord,
                                          .replay = openPeakReport}};
const Registered<RecordKind> oldPeakRecords{{.type = CampaignType::SUPER_ARENA_OLD,
                                             .line = oldPeakLine,
                                             .share = shareOldPeakRecord,
                                             .replay = openOldPeakReport}};

const Registered<SharedPeakRecords> peakRecordsInChat{
    {[](const Value& params, Done done) { model<PeakArena>().getPeakRecordsDetail(params, done); },
     PeakArena::formatTeams}};

// -- A match, round by round

// Takes attackInfo and defendInfo, attackTeam and defendTeam, and by round the reportKeys and the
// attacker's wins. A match of the older arena comes with its `reports` instead, and its players
// as attackerName, defenderLev and so on.
class PeakArenaReportWindow : public BaseWindow {
  struct Round {
    PeakTeam attackers, defenders;
    int star = 0;  // of the attacker
  };

  void willOpen(const Value& params) override {
    params_ = params;
    const bool isOld = !params.has("reportKeys");
    if (isOld) reports_ = params["reports"];
    const std::vector<Round> rounds = isOld ? roundsOfReports() : listedRounds();
    const auto lost = std::ranges::count(rounds, 0, &Round::star);
    setTexts({{"score", format("%d : %d", std::ssize(rounds) - lost, lost)}});
    showSide("attacker", params["attackInfo"]);
    showSide("defender", params["defendInfo"]);
    list("rounds")->show(rounds, [this](LayoutHost& row, const Round& round, size_t index) {
      fillRound(row, round, index);
    });
    onTap("replay_btn", [this] { withReports([this] { replayMatch(); }); });
  }

  std::vector<Round> listedRounds() const {
    const PeakTeams attack = peakTeamsOf(params_["attackTeam"]);
    const PeakTeams defense = peakTeamsOf(params_["defendTeam"]);
    std::vector<Round> rounds;
    for (size_t i = 0; i < std::min({attack.size(), defense.size(), params_["wins"].size()}); ++i) {
      rounds.push_back({attack[i], defense[i], params_["wins"][i].toInt()});
    }
    return rounds;
  }

  std::vector<Round> roundsOfReports() const {
    std::vector<Round> rounds;
    for (const Value& report : reports_) {
      const std::optional<BattleParams> fight = recordReplayParams(report);
      if (!fight || rounds.size() == BestOfThree::maxRounds) break;
      const PeakTeams sides = peakTeamsOf(Value::list({(*fight)["herosA"], (*fight)["herosB"][0]}),
                                          Value::list({(*fight)["petsA"], (*fight)["petsB"]}));
      rounds.push_back({sides[0], sides[1], (*fight)["reportStar"].toInt()});
    }
    return rounds;
  }

  void showSide(const std::string& side, Value who) {
    for (const OldSideField& told : oldSideFields) {
      if (params_.has(side + told.param)) who.set(told.usual, params_[side + told.param]);
    }
    setPlayerAvatar(*node(side + "_face"), playerBadge(who, true));
    setTexts({{side + "_name", who["player_name"].text()}});
  }

  void fillRound(LayoutHost& row, const Round& round, size_t index) {
    const auto addSide = [&row](const char* place, const PeakTeam& team, bool hasWon) {
      BaseNode& side = addLayout(*row.node(place), "windows/peak/report_side");
      side.setShown({{"won", hasWon}, {"lost", !hasWon}});
      showPeakTeam(side, team);
    };
    addSide("attackers", round.attackers, round.star > 0);
    addSide("defenders", round.defenders, round.star <= 0);
    row.setTexts({{"title", tr("BATTLE_ROUND", index + 1)}});
    row.onTap("watch_btn", [this, index] { replayRound(index, false); });
    row.onTap("data_btn", [this, index] { replayRound(index, true); });
  }

  void withReports(std::function<void()> use) {
    if (!reports_.empty()) return use();
    model<PeakArena>().requestReport({{"report_keys", params_["reportKeys"]}},
                                     ifOk([this, use](const Value& reply) {
                                       reports_ = reply["reports"];
                                       use();
                                     }));
  }

  bool isDefense() const { return params_["isAttack"].toInt() != 1; }

  void replayRound(size_t index, bool isDataOnly) {
    withReports([this, index, isDataOnly] {
      replayRecord(
          reports_[index], isDataOnly, isDefense(),
          {.window = name(), .status = params_, .params = {{"battleID", MapBattleID::PEAK_ARENA}}});
    });
  }

  // Replays only a match that was decided: any other would leave the player between two rounds.
  void replayMatch() {
    BestOfThree match;
    int number = 0;
    for (const Round& round : roundsOfReports()) {
      match.setBattleResult(++number, starOfRecord(round.star, isDefense()));
    }
    if (!match.getTotalResult().has_value()) return toastOutOfDate();
    LoadingProxy::get().openBattleLoading({{"campaignType", CampaignType::SUPER_ARENA},
                                           {"battleID", MapBattleID::PEAK_ARENA},
                                           {"reports", reports_},
                                           {"stars", match.getBattleResult()},
                                           {"location", isDefense() ? 0 : 1},
                                           {"partner_favor", Value::record()},
                                           {"is_replay", true},
                                           {"returnWindow", name()},
                                           {"returnStatus", params_}});
  }

  Value params_, reports_;
};
WINDOW(PeakArenaReportWindow)

// -- After a replay

// The arena below opens only after its own reply, and would cover what is opened at once.
void waitForPeakHall(Done done) {
  if (isFuncOpen(peakFunction)) return model<PeakArena>().loadPeakArena(done);
  done();
}

void reopenPeakReport(const SuspendedWindow& window, const Value&) {
  if (window.status["fromSelectPeak"]) openWindow("peak_arena");
  openWindow(window.name, window.status);
}

bool listsPeakRecords(const SuspendedWindow& window) {
  const int type = window.params["type"].toInt();
  return type == CampaignType::SUPER_ARENA || type == CampaignType::SUPER_ARENA_OLD;
}

const Registered<ReopenAfterBattle> peakRecordsAfterReplay{
    {.names = {"arena_record"}, .order = 3, .fits = listsPeakRecords, .load = waitForPeakHall}};
const Registered<ReopenAfterBattle> peakReportAfterReplay{
    {.names = {"peak_arena_report"},
     .order = 4,
     .fits = [](const SuspendedWindow& window) { return !window.status.empty(); },
     .load = waitForPeakHall,
     .open = reopenPeakReport}};

}  // namespace
}  // namespace vyn
