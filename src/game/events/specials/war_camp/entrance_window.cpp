#include "base/tables/misc.h"
#include "game/activities/centre/award_list.h"
#include "game/events/specials/war_camp/war_camp.h"
#include "game/events/specials/war_camp/war_camp_tables.h"
#include "game/events/specials/war_camp/war_fights.h"
#include "game/social/chat/group_chat.h"
#include "game/ui/dialogs/claim_list.h"
#include "game/ui/dialogs/exchange_shop.h"
#include "game/ui/dialogs/people_list.h"
#include "game/ui/dialogs/rank_window.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"
#include "names/ChatWndType.h"

namespace vyn {
namespace {

// "war_camp_entrance": the choice of a camp, and then the way to all that the war has.
class WarCampEntranceWindow : public BaseWindow {
  void willOpen(const Value&) override {
    addTopSidebar(*this,
                  {.rule = "WAR_CAMP_RULE",
                   .ruleTitle = "WAR_CAMP_TITLE",
                   .money = {{.money = "war_camp_coin", .amount = [this] { return war_.coins(); }},
                             {tables::misc->campWarReviveItem}}});
    onTap("btn_suns", [this] { join(WarCampSelectType::LEFT); });
    onTap("btn_moons", [this] { join(WarCampSelectType::RIGHT); });
    onTap("btn_map", [] { openFeature("war_camp_map"); });
    onTap("btn_missions", [this] { openMissions(); });
    onTap("btn_shop", [this] { openGoods(); });
    onTap("btn_rank", [this] { openRanks(); });
    onTap("btn_records", [this] {
      war_.getRecords(ifOk([this](const Value& reply) { openRecords(reply["records"]); }));
    });
    onTap("btn_chat", [this] { openWindow("war_camp_chat"); });
    follow(war_);
  }
  void loadState(Done loaded) override { war_.getInfos(loaded); }

  void showState() override {
    const int camp = war_.getCampType();
    const WarCampTimelineTable& days = *tables::warCampTimeline;
    const int day = days.rowOf(war_.getDayCount());
    setTexts({{"day", days.name(day)},
              {"day_text", days.des(day)},
              {"suns_cities", cities(WarCampSelectType::LEFT)},
              {"moons_cities", cities(WarCampSelectType::RIGHT)},
              {"score", war_.getScore()},
              {"wins", war_.getWins()},
              {"defended", war_.getDefenseWins().size()}});
    const Period war = war_.war();
    const bool isAhead = war.state() == Period::State::Before;
    countdown("time", isAhead ? war.start : war.end,
              {.text = isAhead ? "WAR_CAMP_BEGINS" : "WAR_CAMP_ENDS",
               .style = DurationStyle::TwoUnits,
               .atZero = AtZero::Clear});
    const bool canJoin = camp == 0 && war_.isJoinDay();
    setShown({{"btn_suns", canJoin},
              {"btn_moons", canJoin},
              {"suns_own", camp == WarCampSelectType::LEFT},
              {"moons_own", camp == WarCampSelectType::RIGHT},
              {"member", camp != 0},
              {"stranger", camp == 0},
              {"missions_mark", hasReadyStep(stepsOf(war_.activity))}});
    if (!canJoin) setTexts({{"stranger", tr("WAR_CAMP_TOO_LATE")}});
  }

  std::string cities(int camp) const {
    return tr("WAR_CAMP_CITIES", warCamp::cityCount(war_.mapInfos(), camp));
  }

  void join(int camp) {
    confirm(tr("WAR_CAMP_JOIN_ASK", warCamp::campName(camp)), [this, camp] { war_.apply(camp); });
  }

  void openMissions() {
    openClaims(*this,
               {.title = "WAR_CAMP_MISSIONS", .follows = &war_, .window = "war_camp_missions"},
               {.rows = [this] { return claimsOf(war_.activity, ""); },
                .claim = [this](const Claim& row, Done done) { war_.claim(row.id, done); },
                .readyFirst = true});
  }

  void openGoods() {
    const auto goods = [this] {
      const WarCampShopTable& table = *tables::warCampShop;
      std::vector<Goods> goods;
      for (int row : table.ofPage(1)) {
        goods.push_back({.id = row,
                         .reward = {table.itemID(row), 1},
                         .price = table.price(row, war_.getCampType()),
                         .bought = war_.baseInfo()["bought"][std::to_string(row)].toInt(),
                         .limit = table.limitNum(row)});
      }
      return goods;
    };
    openShop(*this, {.title = "WAR_CAMP_SHOP", .follows = &war_, .window = "war_camp_shop"},
             {.goods = goods,
              .money = "war_camp_coin",
              .balance = [this] { return war_.baseInfo()["coin"]; },
              .buy = [this](const Goods& row, int count,
                            Done done) { war_.buyItem(row.id, count, done); },
              .steps = {ExchangeShop::InStock, ExchangeShop::Affordable, ExchangeShop::Count}});
  }

  void openRanks() {
    ranks_ = Value::list({Value(), Value()});
    loadRanks(ifOk([this] { showRanks(); }));
  }

  void loadRanks(const Done& loaded) {
    const auto keep = [this](size_t board, const Done& next) {
      return next.after(*this, [this, board](const Value& reply) { ranks_.edit(board) = reply; });
    };
    war_.getScoreRank(keep(0, ifOk([this, keep, loaded] { war_.getHurtRank(keep(1, loaded)); })));
  }

  void showRanks() {
    const auto ranking = [this](size_t board) {
      const std::string field = board == 0 ? "score" : "damage";
      const Value& reply = ranks_[board];
      return Ranking{.players = reply["rank_list"],
                     .score = field,
                     .scoreTitle = tr(board == 0 ? "WAR_CAMP_SCORE" : "WAR_CAMP_DAMAGE"),
                     .own = {{"rank", reply["self_rank"]}, {field, reply[field]}}};
    };
    openRankings(*this,
                 {.title = "RANKING_LIST",
                  .load = [this](const Done& loaded) { loadRanks(loaded); },
                  .window = "war_camp_rank"},
                 {.ranking = ranking, .titles = {tr("WAR_CAMP_SCORE"), tr("WAR_CAMP_DAMAGE")}});
  }

  static Value ownRow() {
    const SelfPlayer& self = selfPlayer();
    return {{"player_id", self.playerID},
            {"player_name", self.playerName},
            {"lev", self.lev},
            {"region", self.region},
            {"avatar_id", self.avatarId},
            {"avatar_frame_id", self.avatarFrame}};
  }

  void openRecords(const Value& records) {
    const auto people = [records](size_t) {
      std::vector<Value> rows;
      for (const Value& record : records) {
        // Against a keeper there is no player to show, so it is the player's own row.
        Value row = record["rival"] ? record["rival"] : ownRow();
        rows.push_back(row.set("record", record));
      }
      return rows;
    };
    const auto note = [](const Value& person) {
      const Value& record = person["record"];
      const char* what = !record["rival"]                   ? "WAR_CAMP_RECORD_KEEPER"
                         : record["is_attack"].toInt() == 1 ? "WAR_CAMP_RECORD_ATTACK"
                                                            : "WAR_CAMP_RECORD_DEFENCE";
      return tr(what, tables::warCamp->name(record["map_id"].integer())) + " " +
             tr(record["is_win"].toInt() > 0 ? "WAR_CAMP_WON" : "WAR_CAMP_LOST");
    };
    openPeople(*this, {.title = "WAR_CAMP_RECORDS", .window = "war_camp_records"},
               {.people = people,
                .act =
                    [this](const Value& person, const Done&) {
                      const Value& record = person["record"];
                      const int type =
                          record["rival"] ? CampaignType::WAR_CAMP_ENEMY : CampaignType::WAR_CAMP;
                      war_.getReport(record["id"].integer(), ifOk([type](const Value& reply) {
                                       showWarFight(reply, type, "war_camp_entrance", true);
                                     }));
                    },
                .caption = "WAR_CAMP_WATCH",
                .note = note,
                .empty = "WAR_CAMP_NO_RECORDS"});
  }

  WarCamp& war_ = model<WarCamp>();
  Value ranks_;
};
WINDOW(WarCampEntranceWindow)

// "war_camp_chat": what those of the player's camp say to each other.
class WarCampChatWindow : public BaseWindow {
  void willOpen(const Value&) override {
    const Ref<GroupChatWnd> chat = make<GroupChatWnd>();
    chat->setParams(
        {{"chat_wnd_type", ChatWndType::SERVICE}, {"my_camp", model<WarCamp>().getCampType()}});
    node("chat")->addChild(chat);
  }
};
WINDOW(WarCampChatWindow)

}  // namespace
}  // namespace vyn
