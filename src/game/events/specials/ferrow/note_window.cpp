#include "game/activities/centre/activity_fields.h"
#include "game/events/specials/ferrow/ferrow_festival.h"
#include "game/events/specials/ferrow/ferrow_tables.h"
#include "game/events/specials/ferrow/small_house.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/rewards/reward_row.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"
#include "names/SelectTeamType.h"

namespace vyn {
namespace {

// "ferrow_note": the keeper's notebook. Three notes lie open, and the one that is chosen has to be
// won in a fight.
class FerrowNoteWindow : public BaseWindow {
  void willOpen(const Value&) override {
    follow(house_);
    onTap("turn", [this] { house_.ramdomTask(); });
  }

  void showState() override {
    const Value& info = house_.getLocalNoteInfo();
    const int chosen = info["cur_select"].toInt(), left = info["left"].toInt();
    std::vector<int> notes = info["tasks"].integers();
    const bool isClosed = notes.empty();
    if (chosen != 0) notes = {chosen};
    setTexts({{"note", chosen != 0 ? tr("FERROW_NOTE_CHOSEN") : tr("FERROW_NOTES_LEFT", left)},
              {"written", tr("FERROW_WRITTEN", info["written"].size(), tables::ferrowNote->size())},
              {"turn", isClosed ? tr("FERROW_OPEN_NOTES")
                                : tr("FERROW_TURN_PAGE", info["turns"].toInt())}});
    setShown({{"turn", chosen == 0 && !hasValue(info["left"], 0)}});
    button("turn")->setEnabled(isClosed || !hasValue(info["turns"], 0));
    list("notes")->show(
        notes, [this, chosen](LayoutHost& cell, int note) { showNote(cell, note, chosen != 0); });
  }

  void showNote(LayoutHost& cell, int note, bool isChosen) {
    const int kind = tables::ferrowNote->type(note), battle = tables::ferrowNote->battleID(note);
    cell.setTexts({{"text", tables::ferrowNote->desc(note)},
                   {"condition", tables::ferrowNoteMission->desc(kind)},
                   {"choose", tr(isChosen ? "FERROW_FIGHT" : "FERROW_CHOOSE")}});
    for (int row = 1; const FerrowNoteTable::Skill& skill : tables::ferrowNote->getSkill(note)) {
      cell.setTexts({{"skill_" + std::to_string(row++), skill.title + ": " + skill.desc}});
    }
    const ferrow::Enemies enemies = ferrow::initEnemyInfo(battle);
    if (enemies.leader) setAvatarBorderNewUI(*enemies.leader, *cell.node("leader"));
    cell.setTexts(
        {{"others",
          enemies.others.empty() ? std::string() : tr("FERROW_OTHERS", enemies.others.size())}});
    std::vector<Reward> rewards;
    for (int gift : tables::ferrowNote->gift(note)) {
      for (const Reward& part : rewardsOfGift(gift)) rewards.push_back(part);
    }
    showRewards(*cell.node("gifts"), rewards, {.countsBeside = true});
    cell.onTap("choose", [this, note, isChosen] {
      if (isChosen) return fight(note);
      house_.selectTask(note);
    });
  }

  void fight(int note) {
    const int kind = tables::ferrowNote->type(note);
    openWindow("battle_select_team",
               {{"type", SelectTeamType::FERROW_NOTE},
                {"campaignType", CampaignType::FERROW_NOTE},
                {"battleID", tables::ferrowNote->battleID(note)},
                {"most_heroes", nth(tables::ferrowNoteMission->req(kind), 1)}});
  }

  FerrowFestival& house_ = model<FerrowFestival>();
};
WINDOW(FerrowNoteWindow)

}  // namespace
}  // namespace vyn
