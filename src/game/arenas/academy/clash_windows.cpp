#include "base/names/constants.h"
#include "base/tables/hero.h"
#include "game/arenas/academy/academy_arena.h"
#include "game/arenas/common/record_list.h"
#include "game/arenas/common/report_replay.h"
#include "game/home/restore.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/icons/player_icon.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

void showRecordPlayer(Node& plate, const Value& id, const char* nameLabel) {
  const Value& player = model<AcademyArena>().getRecordPlayer(id);
  setPlayerAvatar(*plate.find("avatar"), playerBadge(player));
  plate.find(nameLabel).as<Label>()->setText(player["player_name"].text());
}

// The player's clashes, each about one land.
class AcademyArenaRecordWindow : public BaseWindow {
  void willOpen(const Value&) override {
    list("list_container")->show(arena_.recordList, [this](LayoutHost& row, const Value& record) {
      fill(row, record);
    });
  }

  void fill(LayoutHost& row, const Value& record) {
    const bool attacked = record["A_player_id"].integer() == selfPlayer().playerID;
    const bool hasWon = (record["is_win"].number() >= 1) == attacked;
    row.setShown({{"win", hasWon}, {"lose", !hasWon}});
    showRecordPlayer(row, record[attacked ? "B_player_id" : "A_player_id"], "text_player_name");
    row.setTexts({{"txt_status", tr(attacked ? "ACADEMY_ARENA_WAR_COMMUNIQUE_ATTACK"
                                             : "ACADEMY_ARENA_WAR_COMMUNIQUE_DEFEND")},
                  {"text_time", timeAgo(record["time"])},
                  {"txt_area_name", tables::academyArenaMap->name(record["map_id"].toInt())}});
    row.onTap("detail_btn", [this, record] {
      arena_.getRecordDetail(record["record_id"], ifOk([this, record](const Value& reply) {
                               openWindow("academy_arena_record_detail",
                                          {{"list", reply["sub_record_list"]},
                                           {"playerAId", record["A_player_id"]},
                                           {"playerBId", record["B_player_id"]}});
                             }));
    });
  }

  AcademyArena& arena_ = model<AcademyArena>();
};
WINDOW(AcademyArenaRecordWindow)

// The fights of one clash. Takes list, playerAId and playerBId.
class AcademyArenaRecordDetailWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const auto fill = [this, params](LayoutHost& row, const Value& fight, size_t index) {
      const int number = static_cast<int>(index) + 1;
      const bool attackerWon = fight["is_win"].number() > 0;
      showSide(*row.node("bg_left"), params["playerAId"], fight["A_partners_str"], attackerWon);
      showSide(*row.node("bg_right"), params["playerBId"], fight["B_partners_str"], !attackerWon);
      row.label("battle_num")->setText(tr("SUPER_ARENA_TITLE", number));
      row.onTap("replay_btn", [this, fight, number] { show(fight["record_id"], number, false); });
      row.onTap("data_btn", [this, fight, number] { show(fight["record_id"], number, true); });
    };
    isDefense_ = params["playerBId"].integer() == selfPlayer().playerID;
    list("list_container")->show(params["list"], fill);
  }

  // `partners` is "table id:stars:colour:stage" for each hero, separated by commas.
  static void showSide(Node& side, const Value& playerID, const Value& partners, bool hasWon) {
    constexpr int awakenedTwice = 3;
    side.find("icon_win")->setVisible(hasWon);
    side.find("icon_lose")->setVisible(!hasWon);
    showRecordPlayer(side, playerID, "name");
    int position = 0;
    for (const std::string& entry : split(partners.view(), ',')) {
      const Ref<Node> slot = side.find("hero" + std::to_string(++position));
      std::vector<int> numbers = splitToNumber(entry, ':');
      numbers.resize(4);
      const int id = numbers[0], awakened = tables::hero->afterAwaken(id);
      if (!slot || !tables::hero->has(id)) continue;
      setAvatarBorder(tables::hero->isCanAwaken(id) > 0 && awakened > 0 ? awakened : id, *slot,
                      {.color = numbers[2],
                       .star = numbers[1],
                       .awakeTwice = numbers[3] == awakenedTwice,
                       .skipSuit = true});
    }
  }

  void show(const Value& recordID, int number, bool isDataOnly) {
    const auto replay = [this, number, isDataOnly] {
      replayRecord(reports_[number], isDataOnly, isDefense_,
                   {.window = name(), .params = {{"battleID", MapBattleID::PEAK_ARENA}}});
    };
    if (reports_.contains(number)) return replay();
    if (!awaited_.insert(number).second) return;
    const auto keep = [this, number, replay](const Value& reply) {
      reports_[number] = reply;
      replay();
    };
    model<AcademyArena>().getRecord(recordID, number,
                                    ifOk(keep, [this, number] { awaited_.erase(number); }));
  }

  bool isDefense_ = false;
  std::map<int, Value> reports_;  // by the fight's number
  std::set<int> awaited_;
};
WINDOW(AcademyArenaRecordDetailWindow)

const Registered<ReopenAfterBattle> clashesAfterReplay{
    {.names = {"academy_arena_record"},
     .load = [](Done done) { model<AcademyArena>().getRecordList(done); }}};

}  // namespace
}  // namespace vyn
