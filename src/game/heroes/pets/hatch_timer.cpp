#include "game/heroes/pets/hatch_timer.h"

#include "base/windows/unasked_news.h"
#include "game/home/main_scene.h"
#include "game/ui/window.h"
#include "names/CommonAlertType.h"
#include "names/FBShareType.h"
#include "names/event.h"

namespace vyn {

MODEL(GlobalTimer)

static void watchEggs() { model<GlobalTimer>().checkIsMakingChild(); }
static const Registered<HatchWatcher> watchNewEgg{{watchEggs}};
static const Registered<WhenHome> watchOldEggs{{WhenHome::News, watchEggs}};

void GlobalTimer::checkIsMakingChild() {
  if (!handle.running()) handle = scheduler().every(1, *this, [this] { onTimer(); });
}

void GlobalTimer::onTimer() {
  const bool isListed = WindowManager::get().isWindowOpen("pet_collect");
  bool isPending = false;
  for (const Ref<Pet>& pet : std::vector(selfPlayer().getPets())) {
    const std::optional<int64_t> left = pet->getHatchTimeLeft();
    if (!left) continue;
    isPending = true;
    if (*left > 0) continue;
    if (isListed) dispatchEvent(event::PETS_UPDATE);
    changed();
    if (mayPresent()) present(pet);
  }
  if (isListed) dispatchEvent(event::PET_UPDATE_HATCH);
  if (!isPending) handle.cancel();
}

// One at a time: a second alert would never be seen.
bool GlobalTimer::mayPresent() const {
  const WindowManager& windows = WindowManager::get();
  return !isAsking_ && serverTime().getServerTime() >= nextTry_ &&
         windows.isWindowOpen("main_scene_bottom") && !windows.isWindowOpen("guide") &&
         !windows.isWindowOpen("battle_select_team") && isPlayerFree();
}

void GlobalTimer::present(const Ref<Pet>& pet) {
  auto visit = [pet] {
    openPet(*pet);  // first, or its page would cover the post
    if (selfPlayer().fbShareOpen > 0) {
      openWindow("fb_share", {{"type", FBShareType::PET}, {"heroID", pet->getTableID()}});
    }
  };
  auto tell = [this, pet, visit](int code, const Value&) {
    constexpr int pause = 30;
    isAsking_ = false;
    if (code != error::OK) return void(nextTry_ = serverTime().getServerTime() + pause);
    dispatchEvent(event::PETS_UPDATE);
    changed();
    CommonAlertWindow::open(CommonAlertType::TWO_BTN, tr("PET_HAS_MADE_ALERT", pet->getName()),
                            visit);
  };
  isAsking_ = true;
  pet->setShow({*this, tell}, pet->getPetID());
}

void openPet(const Pet& pet) {
  const std::vector<Ref<Pet>>& pets = selfPlayer().getPets();
  const auto found = std::ranges::find(pets, pet.getTableID(),
                                       [](const Ref<Pet>& own) { return own->getTableID(); });
  openAnew("pet_main", {{"heros", pets}, {"current", found - pets.begin() + 1}});
}

}  // namespace vyn
