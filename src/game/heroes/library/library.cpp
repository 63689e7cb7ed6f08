#include "game/heroes/library/library.h"

#include "base/data/lists.h"
#include "base/registered.h"
#include "base/requests/push.h"
#include "base/tables/hero.h"
#include "base/time/server_time.h"
#include "engine/scene/director.h"
#include "game/heroes/detail/hero_screen.h"
#include "game/heroes/library/library_gift_table.h"
#include "game/heroes/library/library_rules.h"
#include "game/heroes/library/library_tables.h"
#include "game/home/main_scene.h"
#include "game/home/scenery/background.h"
#include "game/state/backpack/item_count.h"
#include "game/state/hero/library_home_card.h"
#include "game/state/player/broadcasts.h"
#include "game/state/player/self_player.h"
#include "game/ui/icons/card_picture.h"
#include "names/CardStatus.h"
#include "names/NoticeType.h"
#include "names/SkinDynamicPosType.h"
#include "names/SystemBroadcast.h"
#include "names/event.h"

namespace vyn {

MODEL(Library)

namespace {

const OnPush libraryPushes[] = {
    {Push::LoginPart, mid::GET_LIBRARY_INFOS,
     [](const Value& reply) { model<Library>().updateLibraryInfos(reply); }},
    {Push::Notice, NoticeType::LIBRARY_MISSION,
     [](const Value& notice) { model<Library>().freshSingleMission(notice); }},
    {Push::Notice, NoticeType::LIBRARY_RANDOM_EVENT,
     [](const Value& notice) {
       const int64_t hero = notice["partner_id"].integer();
       model<Library>().freshSingleDialog(notice["dialog_info"], hero);
       if (!notice.has("partner_library_info")) return;
       model<Library>().insertNewPartnerInfo(notice["partner_library_info"], hero);
     }},
    {Push::Notice, NoticeType::LIBRARY_PARTNER_LOG,
     [](const Value& notice) {
       model<Library>().freshPartnerLog(notice["log_info"], notice["partner_id"].integer());
     }},
    {Push::Broadcast, SystemBroadcast::UNLOCK_CG, [](const Value& msg) {
       Broadcasts::show(msg, {msg["region"], Broadcasts::escapedName(msg),
                              tables::libraryCG->getName(msg["cg_id"].integer())});
     }}};

std::vector<HomePicture> libraryHomePictures() {
  const LibraryBGTable& table = *tables::libraryBG;
  std::vector<HomePicture> pictures;
  for (int id : table.getIDs()) {
    // At home the first one is no picture, but the academy itself with all that moves in it.
    pictures.push_back({id, id == firstHomeBackground ? "" : table.getBG(id), table.getEffect(id),
                        table.getLimit(id) == table.timeLimited ? table.getTime(id) : 0});
  }
  return pictures;
}

const Registered<HomePictures> homePictures{
    {.all = libraryHomePictures,
     .chosen = [] { return model<Library>().bgMain; },
     .choose =
         [](int id, Done done) {
           model<Library>().bgMain = id;
           model<Library>().setLibraryBG({{"_type", BehindHome}, {"bg_id", id}}, done);
         }}};

}  // namespace

// -- What the server sends

void Library::updateLibraryInfos(const Value& infos) {
  for (const auto& [id, info] : infos["library_infos"].fields()) {
    libraryInfos[Value(id).integer()] = info;
  }
  talkInfo = infos["library_talk_infos"];
  for (const auto& [id, info] : libraryInfos) {
    const Ref<Hero> hero = selfPlayer().getHero(id);
    if (!hero || !info.has("favor_degree")) continue;
    const int degree = info["favor_degree"].toInt();
    if (hero->getFavorDegree() != degree) hero->setFavorDegree(degree);
  }
  initTalkOPenList();

  memoryCollectInfo.assign(tables::libraryCG->size(), 0);
  for (int position : infos["library_cg_infos"].integers()) {
    if (position < 1 || position > std::ssize(memoryCollectInfo)) continue;
    memoryCollectInfo[static_cast<size_t>(position - 1)] = 1;
  }
  applyBackgrounds(infos["library_bg_infos"]);
}

const Value& Library::infoOf(const Hero& hero) const {
  return lookUp(libraryInfos, hero.getHeroID());
}

void Library::applyBackgrounds(const Value& infos) {
  const LibraryBGTable& table = *tables::libraryBG;
  bgMain = infos["bg_main"].toInt(firstHomeBackground);
  bgRoom = infos["bg_room"].toInt(firstRoomBackground);
  const std::vector<int> bought = infos["has_buy"].integers();
  bgInfo.clear();
  lentBackground_ = 0;
  for (int id = 1; id <= static_cast<int>(table.size()); ++id) {
    bgInfo.push_back({id, table.getLimit(id) == table.free || isInTable(bought, id)});
    if (table.getLimit(id) == table.timeLimited) lentBackground_ = id;
  }

  expiry_.cancel();
  const int64_t finish = table.getTime(lentBackground_);
  if (!lentBackground_ || infos["server_time"].integer(finish) >= finish) return;
  // By the clock: a phone that sleeps misses its ticks.
  expiry_ = scheduler().every(1, *this, [this, finish] {
    if (serverTime().getServerTime() >= finish) takeBackLentBackground();
  });
}

void Library::takeBackLentBackground() {
  expiry_.cancel();
  if (nth(bgInfo, lentBackground_).isUnlock) return;
  auto replace = [this](int& chosen, int place, int first) {
    if (chosen != lentBackground_) return;
    chosen = first;
    setLibraryBG({{"_type", place}, {"bg_id", first}});
    showBackground(place);
  };
  replace(bgMain, BehindHome, firstHomeBackground);
  replace(bgRoom, BehindRooms, firstRoomBackground);
}

void Library::showBackground(int place) {
  const Ref<MainScene> home = director().runningScene().as<MainScene>();
  if (home && place == BehindHome) home->setupBackground();
  changed();
}

void Library::freshSingleMission(const Value& params) {
  const int64_t id = params["partner_id"].integer();
  const Ref<Hero> hero = selfPlayer().getHero(id);
  if (hero && params.has("favor") && hero->getFavorDegree() < params["favor"].toInt()) {
    hero->setFavorDegree(params["favor"].toInt());
    dispatchEvent(event::REFRESH_FAVOR_INFO);
  }
  const Value& fresh = params["mission_info"];
  if (!lookUp(libraryInfos, id).has("partner_missions") || fresh.isNothing()) return;
  Value::List missions = libraryInfos[id]["partner_missions"].items();
  for (Value& mission : missions) {
    if (mission["mission_id"].integer() == fresh["mission_id"].integer()) mission = fresh;
  }
  libraryInfos[id].set("partner_missions", missions);
  dispatchEvent(event::REFRESH_HERO_VISIT_REDPOINT);
  changed();
}

void Library::freshSingleDialog(const Value& dialog, int64_t partnerID) {
  if (!lookUp(libraryInfos, partnerID).has("partner_dialogs") || dialog.isNothing()) return;
  Value::List dialogs = libraryInfos[partnerID]["partner_dialogs"].items();
  auto idOf = [](const Value& record) { return record["dialog_id"].integer(); };
  if (const auto same = std::ranges::find(dialogs, idOf(dialog), idOf); same != dialogs.end()) {
    *same = dialog;
  } else {
    auto isLater = [&](const Value& record) { return idOf(record) > idOf(dialog); };
    dialogs.insert(std::ranges::find_if_not(dialogs, isLater), dialog);
  }
  libraryInfos[partnerID].set("partner_dialogs", dialogs);
  dispatchEvent(event::REFRESH_HERO_VISIT_REDPOINT);
  changed();
}

void Library::insertNewPartnerInfo(const Value& info, int64_t partnerID) {
  libraryInfos[partnerID] = info;
  dispatchEvent(event::REFRESH_HERO_VISIT_REDPOINT);
  changed();
}

void Library::freshPartnerLog(const Value& logs, int64_t partnerID) {
  if (logs.isNothing() || !libraryInfos.contains(partnerID)) return;
  libraryInfos[partnerID].set("partner_logs", logs);
  changed();
}

void Library::refreshPartnersFavor(const Value& degrees) {
  for (const auto& [id, degree] : degrees.fields()) {
    const Ref<Hero> hero = selfPlayer().getHero(Value(id).integer());
    if (hero) hero->setFavorDegree(degree.toInt());
  }
}

// -- Requests

void Library::send(int mid, const Value& params, const Done& done) {
  ask(mid, params.isNothing() ? Value::record() : params).then(done);
}

void Library::getMemoryCollectAward(int index, Done done) {
  ask(mid::GET_CG_AWARD, {{"index", index}})
      .grant("awards")
      .onOk([this, index](const Value&) {
        if (index >= 1 && index <= std::ssize(memoryCollectInfo)) {
          memoryCollectInfo[static_cast<size_t>(index - 1)] = 1;
        }
      })
      .then(done.onlyOk());
}

void Library::unlockLibraryBG(const Value& params, Done done) {
  ask(mid::UNLOCK_BG, params)
      .onOk([this, id = params["bg_id"].toInt()](const Value&) {
        for (Background& background : bgInfo) background.isUnlock |= background.id == id;
      })
      .then(done.onlyOk());
}

void Library::setLibraryBG(const Value& params, Done done) {
  ask(mid::SET_BG, params).then(done.onlyOk());
}

void Library::applyLists(int64_t partnerID, const Value& reply) {
  const auto info = libraryInfos.find(partnerID);
  if (info == libraryInfos.end()) return;
  for (const char* field : {"favor_degree", "partner_dialogs", "partner_acts"}) {
    if (reply.has(field)) info->second.set(field, reply[field]);
  }
}

void Library::giveFavor(const Ref<Hero>& hero, const Value& params, Done done) {
  const int item = params["gift_id"].toInt();
  const bool bringsFrame = item == marriageRing && itemCount(marriageFrame) == 0;
  ask(mid::ADD_FAVOR, params)
      .spend(item, params["gift_num"].integer())
      .grant(marriageFrame, bringsFrame ? 1 : 0)
      .onOk([this, hero, item, bringsFrame](const Value& reply) {
        applyLists(hero->getHeroID(), reply);
        if (item == marriageRing) return marry(hero, bringsFrame);
        if (reply.has("favor_degree")) hero->setFavorDegree(reply["favor_degree"].toInt());
        changed();
      })
      .then(done);
}

void Library::marry(const Ref<Hero>& hero, bool bringsFrame) {
  const Ref<Hero> own = selfPlayer().getHero(hero->getHeroID());
  if (own && own != hero) own->setMarried();
  hero->setMarried();
  withHeroScreen([](HeroScreen& screen) { screen.updateFavorContainer(); });
  closeWindow("hero_task_main");
  openWindow("get_married", {{"hero", hero}, {"frame", bringsFrame}});
}

void Library::buyFavorItem(const Value& params, Done done) {
  ask(mid::BUY_GIFT, params)
      .grant(
          // The reply has how many there are now.
          [](const Value& reply) -> Value {
            if (!reply.has("gift_id") || !reply.has("gift_num")) return {};
            const int64_t held = itemCount(reply["gift_id"].toInt());
            return {{"item_id", reply["gift_id"]},
                    {"item_num", reply["gift_num"].integer() - held}};
          },
          Show::Nobody)
      .then(done);
}

void Library::markDialogRead(const Hero& hero, int dialogID, Done done) {
  const int64_t id = hero.getHeroID();
  ask(mid::READ_DIALOG, {{"partner_id", id}, {"dialog_id", dialogID}})
      .onOk([this, id, dialogID](const Value& reply) {
        if (!reply.has("dialog") || !libraryInfos.contains(id)) return;
        Value::List dialogs = libraryInfos[id]["partner_dialogs"].items();
        for (Value& dialog : dialogs) {
          if (dialog["dialog_id"].toInt() == dialogID) dialog.set("is_read", 1);
        }
        libraryInfos[id].set("partner_dialogs", dialogs).set("partner_dialog", reply["dialog"]);
        changed();
      })
      .then(done);
}

void Library::finishTalk(const Ref<Hero>& hero, int dialogID, int choice, Done done) {
  ask(mid::GET_HERO_TALK_AWARD,
      {{"partner_id", hero->getHeroID()}, {"dialog_id", dialogID}, {"choice", choice}})
      .onOk([this, hero](const Value& reply) {
        applyLists(hero->getHeroID(), reply);
        if (reply.has("favor_degree")) hero->setFavorDegree(reply["favor_degree"].toInt());
        changed();
      })
      .then(done);
}

// -- Talks

void Library::playDialog(const Ref<Hero>& hero, const Value& dialog, Value params,
                         Value opened) const {
  openAnew("hero_talk_wnd", params.set("hero", hero).set("dialog", dialog), opened);
}

int Library::getSendGiftDialogId(const Hero& hero, int itemID) const {
  const int first = hero.getFirstTableID();
  const int kind = tables::libraryGift->getItemLikeType(itemID).value_or(0);
  if (kind == tables::hero->giftLikeType(first)) return DialogueTable::LikedGift;
  return kind == tables::hero->giftDislikeType(first) ? DialogueTable::DislikedGift
                                                      : DialogueTable::PlainGift;
}

// -- The hero's picture

std::optional<int> Library::getInitSkinIndex(const Hero& hero) {
  const int look = hero.getIllusionSkinId();
  if (look <= 1) return look + 1;
  const std::vector<SkinData> skins = hero.getSkinDatas();
  for (int index = 2; index <= std::ssize(skins); ++index) {
    const SkinData& skin = nth(skins, index);
    if (skin.isHave && skin.cardState == CardStatus::SKIN_CARD && skin.modelID == look)
      return index;
  }
  return {};
}

Library::CardPlace Library::getCardIDInfoBaseOnCardState(const Hero& hero,
                                                         std::optional<int> index) {
  const std::vector<SkinData> skins = hero.getSkinDatas();
  const int place = (index ? index : getInitSkinIndex(hero)).value_or(0);
  const int modelID = nth(skins, place >= 1 && place <= std::ssize(skins) ? place : 1).modelID;
  return {modelID, tables::libraryHomeCard->x(modelID), tables::libraryHomeCard->y(modelID)};
}

std::optional<int> Library::updateCardContainer(const Hero& hero, Node& container,
                                                std::optional<int> index) {
  const CardPlace place = getCardIDInfoBaseOnCardState(hero, index);
  const auto [card, modelID] = getTransparentCard(hero, SkinDynamicPosType::VISIT);
  if (!card) return {};
  container.removeAllChildren();
  card->setAnchor(0.5f, 0);
  card->setPosition(container.contentSize().width / 2 + place.x, place.y);
  card->setName("card");
  container.addChild(card);
  return modelID;
}

}  // namespace vyn
