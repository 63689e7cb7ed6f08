#include "game/coop/occult/occult_tables.h"

#include "base/data/lists.h"

namespace vyn {

CreatsCampaignTable::CreatsCampaignTable() {
  parse("creats_campaign", "campaign_id");
  Ids walk = byStart_(1);
  for (size_t next = 0; next < walk.size(); ++next) {
    const int from = walk[next];
    for (int id : unlockId(from)) {
      if (!isInTable(walk, id)) walk.push_back(id);
      parents_.try_emplace(id, from);
    }
  }
}

std::vector<int> CreatsCampaignTable::getCampaignIds(int chapter, int type) const {
  Ids ids = ofChapter_(chapter);
  std::erase_if(ids, [&](int id) { return campaignType(id) != type; });
  return ids;
}

std::string CreatsCampaignTable::getStartDialogTable(int chapter) const {
  for (int id : byStart_(1)) {
    if (chapterId(id) == chapter) return creatDialogue(id);
  }
  return {};
}

int CreatsCampaignTable::campaignOfEvent(int chapter, int type, int eventID) const {
  for (int id : getCampaignIds(chapter, type)) {
    if (eventId(id) == eventID) return id;
  }
  return 0;
}

std::string CreatsCampaignTable::getDialogTable(int chapter, int type, int eventID) const {
  return creatDialogue(campaignOfEvent(chapter, type, eventID));
}

std::string CreatsCampaignTable::getCreatTips(int chapter, int type, int eventID) const {
  return creatTips(campaignOfEvent(chapter, type, eventID));
}

int CreatsChapterSelectTable::getChapterByMissionId(int missionID) const {
  for (int chapter : ids()) {
    if (isInTable(awakenMissionId(chapter), missionID)) return chapter;
  }
  return 0;
}

}  // namespace vyn
