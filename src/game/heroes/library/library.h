#pragma once

#include <map>
#include <optional>

#include "base/models/model.h"
#include "base/requests/load_once.h"
#include "names/mid.h"

namespace engine {
class Label;
}

namespace vyn {

class Hero;

// What ties the player to the heroes besides the fights: their favour, the talks and missions that
// it opens, the school's stories, memories, and the backgrounds of home and of the heroes' rooms.
class Library : public BaseModel {
 public:
  // Loads them once per run, even if the login has sent them. `done` is called only on success.
  void getLibraryInfos(Done done) { infosOnce_.load(done.onlyOk()); }
  void updateLibraryInfos(const Value& infos);

  // By hero id, as the server sends them: favor_degree, partner_dialogs ({dialog_id, is_read}, the
  // highest id first), partner_missions ({mission_id, mission_state}), partner_acts, partner_logs.
  std::map<int64_t, Value> libraryInfos;
  const Value& infoOf(const Hero& hero) const;
  Value talkInfo;                      // the state of each story's talk, by its id; 0 is unheard
  std::vector<int> memoryCollectInfo;  // for each memory: 1 when it was collected

  struct Background {
    int id = 0;
    bool isUnlock = false;
  };
  std::vector<Background> bgInfo;
  int bgMain = 1, bgRoom = 2;
  bool isLent(int background) const { return background == lentBackground_ && expiry_.running(); }

  // What screens keep here for each other.
  std::optional<int> cardState;  // the look of the hero in its rooms, as a place in its skin data
  std::optional<int> current_;   // the page at which "tujian_herodetail" lies open

  // -- Requests that only pass through: they change nothing here, and `done` is called in any case.

  void queryForumByPage(const Value& p, Done done = {}) { send(mid::QUERY_FORUM_BY_PAGE, p, done); }
  void addForumLike(const Value& p, Done done = {}) { send(mid::ADD_FORUM_LIKE, p, done); }
  void addForumComment(const Value& p, Done done = {}) { send(mid::ADD_FORUM_COMMENT, p, done); }
  void setBoardHero(const Value& p, Done done = {}) { send(mid::SET_BOARD_HERO, p, done); }
  void readDialog(const Value& p, Done done = {}) { send(mid::READ_DIALOG, p, done); }
  void getHeroDialog(const Value& p, Done done = {}) { send(mid::GET_HERO_DIALOG, p, done); }
  void buyGift(const Value& p, Done done = {}) { send(mid::BUY_GIFT, p, done); }
  void addFavor(const Value& p, Done done = {}) { send(mid::ADD_FAVOR, p, done); }
  void getPartnerMission(const Value& p, Done done = {}) {
    send(mid::GET_PARTNER_MISSION, p, done);
  }
  void getTalkAward(const Value& p, Done done = {}) { send(mid::GET_HERO_TALK_AWARD, p, done); }
  void getActAward(const Value& p, Done done = {}) { send(mid::GET_HERO_ACT_AWARD, p, done); }
  void getPartnerAct(const Value& p, Done done = {}) { send(mid::GET_HERO_ACT, p, done); }
  void getMissionAward(const Value& p, Done done = {}) {
    send(mid::GET_HERO_MISSION_AWARD, p, done);
  }
  void acceptHeroMission(const Value& p, Done done = {}) {
    send(mid::ACCEPT_HERO_MISSION, p, done);
  }
  void abandonMission(const Value& p, Done done = {}) { send(mid::ABANDON_MISSION, p, done); }
  void getSchoolStoryReward(const Value& p, Done done = {}) {
    send(mid::GET_SCHOOL_STORY_REWARD, p, done);
  }
  void heroFeed(const Value& p, Done done = {}) { send(mid::HERO_FEED, p, done); }
  void getFeedInfo(const Value& p, Done done = {}) { send(mid::GET_FEED_INFO, p, done); }
  void saveHeroFeed(const Value& p, Done done = {}) { send(mid::SAVE_HERO_FEED, p, done); }

  // -- `done` is called only on success

  void getMemoryCollectAward(int index, Done done = {});
  void unlockLibraryBG(const Value& params, Done done = {});  // {bg_id}
  // {_type, bg_id}. The caller sets bgMain or bgRoom, and may then call showBackground().
  void setLibraryBG(const Value& params, Done done = {});
  void showBackground(int place);  // of BackgroundPlace

  // -- What the rooms do. Replies are applied here, even if the room has closed.

  // Presents or the ring, as {gift_id, gift_num, partner_id}. The ring begins the ceremony.
  void giveFavor(const Ref<Hero>& hero, const Value& params, Done done = {});
  void buyFavorItem(const Value& params, Done done = {});  // {gift_id, gift_num}
  void markDialogRead(const Hero& hero, int dialogID, Done done = {});
  // The favour of a talk that was heard to its end; `choice` is the player's answer, from 1.
  void finishTalk(const Ref<Hero>& hero, int dialogID, int choice, Done done = {});

  void playDialog(const Ref<Hero>& hero, const Value& dialog, Value params = {},
                  Value opened = {}) const;
  int getSendGiftDialogId(const Hero& hero, int itemID) const;  // the talk that answers a present

  // -- Pushes

  void freshSingleMission(const Value& params);
  void freshSingleDialog(const Value& dialog, int64_t partnerID);
  void insertNewPartnerInfo(const Value& info, int64_t partnerID);
  void freshPartnerLog(const Value& logs, int64_t partnerID);
  void refreshPartnersFavor(const Value& degrees);

  // -- The hero's picture in its rooms. Without an index it has the look that the player chose.

  struct CardPlace {
    int modelID;
    float x, y;
  };
  static std::optional<int> getInitSkinIndex(const Hero& hero);
  static CardPlace getCardIDInfoBaseOnCardState(const Hero& hero, std::optional<int> index = {});
  // Returns the model that is shown.
  static std::optional<int> updateCardContainer(const Hero& hero, Node& container,
                                                std::optional<int> index = {});

  // -- What is open, and red marks (library_marks.cpp)

  bool isTalkOpen(int id) const;
  std::map<int, bool> talkOpenList;
  void initTalkOPenList();
  bool isStoryItemRedPointShow(int story);
  bool isSchoolStoryRedPointShow();

  struct Memory {
    bool isOpen = false;
    std::vector<bool> conditions = {};
  };
  void initMemoryCollectInfoList();
  bool isMemoryCollectRedPointShow();
  // These two return what the last call of the two above has found.
  const Memory& getMemoryCollectItemInfo(int position) const;
  bool isMemoryCollectItemRedPointShow(int position) const;

  // Loads what both marks need, and then passes on whether either is due.
  void isLibraryRedPointShow(std::function<void(bool isDue)> tell = {});

  bool isDialogRedPointShow(const Hero& hero) const;
  bool isMissionRedPointShow(const Hero& hero) const;
  bool isVisitRedPointShow(const Hero& hero) const;
  static bool isMissionOpen(int missionID);
  Value getPartnerMissions(const Hero& hero) const;  // the open ones
  static void formatDifficultyText(engine::Label& label, int missionID);

 private:
  void send(int mid, const Value& params, const Done& done);
  void applyBackgrounds(const Value& infos);
  void takeBackLentBackground();
  void applyLists(int64_t partnerID, const Value& reply);
  void marry(const Ref<Hero>& hero, bool bringsFrame);

  LoadOnce infosOnce_{*this, mid::GET_LIBRARY_INFOS,
                      [this](const Value& reply) { updateLibraryInfos(reply); }};
  int lentBackground_ = 0;
  Timer expiry_;
  std::vector<Memory> memories_;
};

}  // namespace vyn
