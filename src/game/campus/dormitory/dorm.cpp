#include "game/campus/dormitory/dorm.h"

#include "base/assets/preload.h"
#include "base/data/lists.h"
#include "base/models/events.h"
#include "base/tables/misc.h"
#include "base/tables/translation.h"
#include "base/windows/features.h"
#include "base/windows/toast.h"
#include "base/windows/window_manager.h"
#include "game/state/attributes/house_tables.h"
#include "game/state/hero/hero.h"
#include "game/state/player/player_table.h"
#include "game/state/player/self_player.h"
#include "game/ui/rewards/reward.h"
#include "names/DormType.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {
namespace {

// Servers send numbered entries as a record keyed by number, or as a list that counts from 1.
template <class Visit>
void forEachNumbered(const Value& entries, Visit visit) {
  int64_t number = 0;
  for (const Value& entry : entries) visit(++number, entry);
  for (const auto& [name, entry] : entries.fields()) visit(Value(name).integer(), entry);
}

void appendAll(Value::List& list, const Value& more) {
  list.insert(list.end(), more.begin(), more.end());
}

Value::List::iterator findComment(Value::List& comments, const Value& id) {
  return std::ranges::find_if(comments, [&](const Value& one) { return one["comment_id"] == id; });
}

}  // namespace

Dorm::Dorm() : singlePageMsgNum(std::max(tables::misc->personCommentEveryPageMsgNum, 1)) {}

// -- The building

void Dorm::getHouseList(const Value& params, Done done) {
  ask(mid::GET_HOUSE_LIST, Value::record().set("host_id", params["host_id"]))
      .onOk([this, params](const Value& reply) {
        dormPlayerInfo = params["host_info"];
        dormPlayerID =
            dormPlayerInfo["player_id"].integer(params["host_id"].integer(selfPlayer().playerID));
        if (isSelfDorm()) willOpenSelfRoom = true;
        showBuilding(reply, params);
      })
      .then(std::move(done));
}

void Dorm::visitRandomHouse(Done done) {
  ask(mid::VISIT_RANDOM_HOUSE)
      .onOk([this](const Value& reply) {
        if (!reply["host_info"].has("player_id")) return;
        dormPlayerInfo = reply["host_info"];
        dormPlayerID = dormPlayerInfo["player_id"].integer();
        showBuilding(reply["house_infos"], {});
      })
      .then(std::move(done));
}

void Dorm::reloadHouses(Done done) {
  ask(mid::GET_HOUSE_LIST, {{"host_id", hostID()}})
      .onOk([this](const Value& reply) { applyHouses(reply); })
      .then(std::move(done));
}

void Dorm::applyHouses(const Value& houses) {
  dormBaseInfo.clear();
  forEachNumbered(houses["house_list"], [this](int64_t kind, const Value& records) {
    for (const Value& record : records) {
      updateBaseInfo(static_cast<int>(kind), HouseRecord::from(record));
    }
  });
  openFunctions = houses["open_functions"].integers();
}

void Dorm::showBuilding(const Value& houses, const Value& params) {
  applyHouses(houses);
  closeWindows({"dorm", "dorm_room", "my_house", "floor_view", "dorm_room_select_hero",
                "select_key", "dorm_friend_list", "achievement", "red_envelope", "envelope_record",
                "grab_result"});
  if (params["isrank"]) closeWindow("new_rank_list");
  openWindow("dorm", params);
}

void Dorm::openHouse(const Value& params, Done done) {
  ask(mid::OPEN_HOUSE, params)
      .spend(params["item_id"].toInt(), 1)
      .onOk([this](const Value& reply) {
        const HouseRecord house = HouseRecord::from(reply["house_info"]);
        if (house.house_id != 0) updateBaseInfo(house.kind(), house);
      })
      .then(std::move(done));
}

void Dorm::exchangeDormKey(const Value& params, Done done) {
  const int key = params["item_id"].toInt();
  const int64_t count = params["item_num"].integer();
  ask(mid::EXCHANGE_DORM_KEY, params)
      .spend(key, count)
      .grant(tables::misc->expandCostItem, materialForKey(key) * count, Show::AtOnce)
      .onOk([this](const Value& reply) {
        handleResponse(reply);
        dispatchEvent(event::SELL_DORM_KEY_EVENT);
      })
      .then(std::move(done));
}

bool Dorm::isSelfDorm() const { return hostID() == selfPlayer().playerID; }

int64_t Dorm::hostID() const { return dormPlayerID != 0 ? dormPlayerID : selfPlayer().playerID; }

bool Dorm::checkDormOpen(int function) const {
  return isSelfDorm() ? isFuncOpen(function) : checkOtherDormOpen(function);
}

bool Dorm::checkOtherDormOpen(int function) const { return isInTable(openFunctions, function); }

const HouseRecord* Dorm::getHouseBaseInfo(int64_t houseId) const {
  for (const auto& [kind, houses] : dormBaseInfo) {
    const auto found = std::ranges::find(houses, houseId, &HouseRecord::house_id);
    if (found != houses.end()) return &*found;
  }
  return nullptr;
}

const HouseRecord* Dorm::getLoungeHouseInfo() const {
  const std::vector<HouseRecord>& lounges = housesOf(DormType::LOUNGE);
  return lounges.empty() ? nullptr : &lounges.front();
}

void Dorm::setHouseBaseInfo(const HouseRecord& house) {
  houseInfo = house;
  replaceListed(houseInfo);
}

void Dorm::replaceListed(const HouseRecord& house) {
  for (auto& [kind, houses] : dormBaseInfo) {
    for (HouseRecord& listed : houses) {
      if (listed.house_id == house.house_id) listed = house;
    }
  }
}

// -- The room

void Dorm::toHouse(const HouseRecord& house, Done entered) {
  if (!isSelfDorm() && house.is_hide) return toast(tr("DORM_VISIT_ROOM_HIDE_TIP"));
  std::vector<int> figures;
  for (const Ref<Hero>& resident : residentsOf(house)) figures.push_back(resident->getModelID());
  prefetchModels(figures);  // while the server answers
  getHouseDetail({{"house_id", house.house_id}}, doneIfOk(*this, [entered] { entered(); }));
}

std::vector<Ref<Hero>> Dorm::residentsOf(const HouseRecord& house) const {
  constexpr size_t maxShown = 30;
  std::vector<Ref<Hero>> heroes;
  for (const Value& record : house.partner_infos) {
    if (!record.has("partner_id") || heroes.size() == maxShown) continue;
    const Ref<Hero> hero = isSelfDorm() ? selfPlayer().getHeroByID(record["partner_id"].integer())
                                        : Hero::from(record);
    if (hero) heroes.push_back(hero);
  }
  return heroes;
}

void Dorm::toLoungeHouse() {
  if (const HouseRecord* lounge = getLoungeHouseInfo()) toHouse(*lounge);
}

void Dorm::toHeroHouse(const Hero& hero) {
  if (hero.houseId <= 0) return;
  const Done enter = doneIfOk(*this, [this, id = hero.houseId] {
    if (const HouseRecord* house = getHouseBaseInfo(id)) toHouse(*house);
  });
  if (dormPlayerID == 0 || !isSelfDorm()) return getHouseList({}, enter);
  enter();
}

void Dorm::getHouseDetail(Value params, Done done) {
  ask(mid::GET_HOUSE_DETAIL, params.set("host_id", hostID()))
      .onOk([this](const Value& reply) { showRoom(reply); })
      .then(std::move(done));
}

void Dorm::showRoom(Value reply) {
  reply.set("exp_partners", handleResponse(reply));
  const HouseRecord* house = getHouseBaseInfo(reply["house_detail"]["house_id"].integer());
  if (!house) return;
  houseDetail = {house->house_id, reply["house_detail"]["record"]};
  houseInfo = *house;
  houseSize = house->size();
  initRoomInfo();
  openAnew("dorm_room", reply);
}

void Dorm::initRoomInfo() {
  commenList.clear();
  praiseList.clear();
  commentNum = praiseTotalum = 0;
}

void Dorm::saveFurnitures(const Value& params, Done done) {
  ask(mid::SAVE_FURNITURES, params)
      .onOk([this, record = params["furniture_record"]](const Value& reply) {
        houseDetail.record = record;
        handleResponse(reply);
      })
      .then(std::move(done));
}

void Dorm::houseEquip(const Value& params, int item, Done done) {
  ask(mid::HOUSE_EQUIP, params)
      .spend(item, 1)
      .onOk([this](const Value& reply) { handleResponse(reply); })
      .then(std::move(done));
}

void Dorm::enterHero(const Value& params, Done done) {
  askAndApply(mid::ENTER_HERO, params, std::move(done));
}

void Dorm::changeHouseName(const Value& params, Done done) {
  askAndApply(mid::CHANGE_HOUSE_NAME, params, std::move(done));
}

void Dorm::hideHouse(const Value& params, Done done) {
  askAndApply(mid::HIDE_HOUSE, params, std::move(done));
}

void Dorm::startExpandHouse(const Value& params, Done done) {
  Ask request(*this, mid::START_EXPAND_HOUSE, params);
  const int level = houseInfo.expansions() + 1;
  for (const Reward& price :
       rewardsOf(tables::dormExpand->costItems(level), tables::dormExpand->costNums(level))) {
    request.spend(price.id, price.count);
  }
  request.onOk([this](const Value& reply) { handleResponse(reply); }).then(std::move(done));
}

void Dorm::finishExpandHouse(const Value& params, Done done) {
  askAndApply(mid::FINISH_EXPAND_HOUSE, params, std::move(done));
}

void Dorm::askAndApply(int mid, const Value& params, Done done) {
  ask(mid, params)
      .onOk([this](const Value& reply) { handleResponse(reply); })
      .then(std::move(done));
}

Value Dorm::handleResponse(const Value& reply) {
  if (reply["house_info"].isRecord()) setHouseBaseInfo(HouseRecord::from(reply["house_info"]));
  if (reply.has("best_comments")) bestComments = reply["best_comments"].items();
  const Value gains = updateExpPartners(reply["exp_partners"]);
  forEachNumbered(reply["changed_heroes"], [](int64_t id, const Value& info) {
    if (const Ref<Hero> hero = selfPlayer().getHeroByID(id)) hero->setHouseInfo(info);
  });
  // The house that a hero has left doesn't become the room on show.
  forEachNumbered(reply["changed_houses"], [this](int64_t, const Value& record) {
    const HouseRecord house = HouseRecord::from(record);
    if (house.house_id == houseInfo.house_id) return setHouseBaseInfo(house);
    replaceListed(house);
  });
  return gains;
}

Value Dorm::updateExpPartners(const Value& partners) {
  Value gains;
  for (Value gain : partners) {
    const Ref<Hero> hero = selfPlayer().getHeroByID(gain["partner_id"].integer());
    if (!hero) continue;
    gain.set("oldExp", hero->getExp()).set("oldLev", hero->getLevel());
    hero->setExp(gain["exp"].integer(hero->getExp()), tables::player->heroMaxLev(selfPlayer().lev));
    gains.add(gain.set("newLev", hero->getLevel()));
  }
  return gains;
}

// -- Praise

void Dorm::praiseHouse(Value params, Done done) {
  ask(mid::PRAISE_HOUSE, params.set("host_id", hostID()))
      .onOk([this, id = params["house_id"].integer()](const Value& reply) {
        if (id != houseInfo.house_id) return;
        update(houseInfo.praise_num, reply["praise_num"]);
        update(houseInfo.is_has_praise, reply["is_has_praise"]);
        replaceListed(houseInfo);
      })
      .then(std::move(done));
}

void Dorm::getPraiseList(const Value& params, Done done) {
  ask(mid::GET_DORM_PRAISE_LIST, params)
      .onOk([this](const Value& reply) {
        praiseList = reply["praise_list"].items();
        praiseTotalum = reply["total_num"].toInt();
      })
      .then(std::move(done));
}

void Dorm::getDormPraiseList(bool reset, Done done) {
  if (reset) praiseList.clear();
  if (praiseTotalum > 0 && std::ssize(praiseList) == praiseTotalum) return;
  Value params{
      {"start", praiseList.size()}, {"offset", singlePageMsgNum}, {"house_id", houseInfo.house_id}};
  if (praiseTotalum > 0) params.set("total_num", praiseTotalum);
  ask(mid::GET_DORM_PRAISE_LIST, params)
      .onOk([this](const Value& reply) {
        appendAll(praiseList, reply["praise_list"]);
        update(praiseTotalum, reply["total_num"]);
      })
      .then(done.onlyOk());
}

// -- Comments

void Dorm::commentHouse(Value params, Done done) {
  ask(mid::COMMENT_HOUSE, params.set("host_id", hostID()))
      .onOk([this](const Value& reply) { updateSpaceInfo(reply); })
      .then(std::move(done));
}

void Dorm::getCommentList(Value params, Done done) {
  ask(mid::GET_DORM_COMMENT_LIST, params.set("host_id", hostID()))
      .onOk([this](const Value& reply) { updateSpaceInfo(reply); })
      .then(std::move(done));
}

void Dorm::getDormCommentList(const Value& params, Done done) {
  if (std::ssize(getCommentInfos(params["pageNum"].toInt())) >= singlePageMsgNum) return done();
  Value page{{"host_id", hostID()},
             {"start", commenList.size()},
             {"offset", singlePageMsgNum},
             {"house_id", houseInfo.house_id}};
  if (commentNum > 0) page.set("comment_num", commentNum);
  ask(mid::GET_DORM_COMMENT_LIST, page)
      .onOk([this](const Value& reply) { appendAll(commenList, reply["comment_list"]); })
      .then(std::move(done));
}

void Dorm::praiseComment(Value params, Done done) {
  ask(mid::PRAISE_COMMENT, params.set("host_id", hostID()))
      .onOk([this](const Value& reply) {
        handleResponse(reply);
        updateCommentItemInfo(reply["comment_info"]);
      })
      .then(std::move(done));
}

void Dorm::deleteComment(Value params, Done done) {
  const int64_t page = params["pageNum"].toInt();
  const auto refill = [this, page, done, id = params["comment_id"]](const Value& reply) {
    --commentNum;
    if (static_cast<int64_t>(removeComment(id)) > page * singlePageMsgNum) {
      return done(error::OK, reply);
    }
    getDormCommentList({{"pageNum", page}}, done);
  };
  ask(mid::DELETE_COMMENT, params.set("pageNum", {})).then(doneIfOk(*this, refill, done));
}

Value::List Dorm::getCommentInfos(int page) const {
  Value::List shown;
  if (page < 1) return shown;
  if (page == 1) {
    for (Value best : bestComments) shown.push_back(best.set("isBest", true));
  }
  const int64_t first = int64_t{page - 1} * singlePageMsgNum - std::ssize(bestComments);
  for (auto i = static_cast<size_t>(std::max<int64_t>(first, 0));
       i < commenList.size() && std::ssize(shown) < singlePageMsgNum; ++i) {
    shown.push_back(commenList[i]);
  }
  return shown;
}

Value::List Dorm::getSpaceInfo(int page) const {
  const int64_t first = int64_t{page - 1} * singlePageMsgNum;
  if (page < 1 || first >= std::ssize(commenList)) return {};
  return {commenList.begin() + first, commenList.end()};
}

int Dorm::getMaxCommentPage() const { return std::max(commentNum - 1, 0) / singlePageMsgNum + 1; }

void Dorm::updateSpaceInfo(const Value& reply) {
  if (reply.has("best_comments")) bestComments = reply["best_comments"].items();
  if (reply.has("comment_list")) commenList = reply["comment_list"].items();
  update(commentNum, reply["comment_num"]);
}

void Dorm::updateCommentItemInfo(const Value& comment) {
  const auto listed = findComment(commenList, comment["comment_id"]);
  if (listed != commenList.end()) *listed = comment;
}

size_t Dorm::removeComment(const Value& commentId) {
  for (Value::List* comments : {&commenList, &bestComments}) {
    const auto found = findComment(*comments, commentId);
    if (found != comments->end()) comments->erase(found);
  }
  return commenList.size();
}

MODEL(Dorm)

}  // namespace vyn
