#include "base/console.h"
#include "base/names/func_shop_map.h"
#include "base/requests/reply_extras.h"
#include "base/tables/function_open.h"
#include "base/tables/misc.h"
#include "base/windows/features.h"
#include "base/windows/window_manager.h"
#include "game/state/player/self_player.h"
#include "game/state/progress/story_data.h"
#include "names/FunctionID.h"
#include "names/GuideStoryType.h"
#include "names/event.h"

// Opens the parts of the game one after the other.
namespace vyn {
namespace {

const ReplyExtra newFunctions{"new_funcs_",
                              [](const Value& ids) { selfPlayer().onNewFuncOpen(ids.integers()); }};

const Registered<FunctionTest> openToThePlayer{
    {[](int funcID) { return selfPlayer().isFuncOpen(funcID); }}};

// Some parts of the game come with a first item to use there. Returns whether the player already
// had it.
bool hasFirstItem(int id) {
  Backpack& backpack = selfPlayer().getBackpack();
  if (backpack.getItemNumByID(id) > 0) return true;
  // A bag that is loaded later already contains it.
  if (selfPlayer().hasBackpack()) backpack.addItem(id, 1);
  return false;
}

void beginPetGuide() {
  const bool hadEgg = hasFirstItem(tables::misc->firstEgg);
  if (WindowManager::get().isWindowOpen("main_scene_bottom")) selfPlayer().setPetGuideId();
  dispatchEvent(event::PLAY_PET_GUIDE, {{"params", hadEgg}});
}

std::vector<int> onlyFunctions(std::vector<int> ids) {
  std::erase_if(ids, [](int id) {
    if (id <= 0) console("error!, v is " + std::to_string(id));
    return id <= 0;
  });
  return ids;
}

void beginGuideAt(int step) {
  StoryData::get().setGuideID(step, true);
  StoryData::get().persist();
}

}  // namespace

void SelfPlayer::genOpenFuncMap() {
  if (funcIDs.empty()) return;
  const std::vector<int> open = onlyFunctions(funcIDs);
  openFuncMap_ = {open.begin(), open.end()};
}

void SelfPlayer::onNewFuncOpen(const std::vector<int>& ids) {
  if (ids.empty()) return;
  const std::vector<int> opened = onlyFunctions(ids);
  StoryData::get().setFuncIDs(opened);
  openFuncMap_.insert(opened.begin(), opened.end());
  funcIDs.assign(openFuncMap_.begin(), openFuncMap_.end());
  closeWindow("chat");
  dispatchEvent(event::REFRESH_MIDDLE_LOCK);
  for (int funcID : opened) openFunction(funcID);
}

void SelfPlayer::openFunction(int funcID) {
  dispatchEvent(event::NEW_FUNC_OPEN, {{"params", funcID}});
  console("open func: " + std::to_string(funcID));
  dispatchEvent(event::PLAY_FUNC_GUIDE,
                {{"params", {{"guide_id", GuideStoryType::OPEN_FUNCTION_START + funcID}}}});
  switch (funcID) {
    case FunctionID::ID_PET:
      beginPetGuide();
      break;
    case FunctionID::ID_CLOUD_CITY:
      if (StoryData::get().awaitsVisit()) break;
      beginGuideAt(GuideStoryType::GUIDE_CLOUD_CITY_START);
      break;
    case FunctionID::ID_CONQUER_SCHOOL:
      beginGuideAt(GuideStoryType::GUIDE_CONQUER_SCHOOL_START);
      break;
    case FunctionID::ID_ACT_CENTRE:
      hasFirstItem(tables::misc->eventCentreOpenBook);
      break;
  }
  if (std::optional<int> shop = FuncShopMap(funcID)) {
    const bool isOnlyForNow = funcID == FunctionID::ID_TMP_GNOME_SHOP ||
                              funcID == FunctionID::ID_TMP_BLACK_SHOP ||
                              funcID == FunctionID::ID_TMP_SPACE;
    dispatchEvent(event::OPEN_SHOP_TYPE,
                  {{"params", {{"shopType", *shop}, {"countDown", isOnlyForNow}}}});
  }
}

bool isFunctionOpen(int funcID) {
  const FunctionOpenTable& functions = *tables::functionOpen;
  return selfPlayer().lev >= functions.level(funcID) &&
         StoryData::get().getStageID() >= functions.stage(funcID);
}

}  // namespace vyn
