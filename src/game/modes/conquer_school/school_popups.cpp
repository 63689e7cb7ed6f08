#include "base/names/window_names.h"
#include "game/battle/modes/battle_params.h"
#include "game/modes/conquer_school/conquer_school.h"
#include "game/modes/conquer_school/school_tables.h"
#include "game/state/hero/teams/saved_teams.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/icons/pet_icon.h"
#include "game/ui/icons/player_icon.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"
#include "names/PresetHeroType.h"
#include "names/SelectTeamType.h"

namespace vyn {
namespace {

// The five regions, lit once they are conquered, and what each gives.
class ConquerSchoolFieldWindow : public BaseWindow {
  void willOpen(const Value&) override {
    constexpr int regions = 5;
    for (int i = 1; i <= regions; ++i) {
      const bool isLit = i <= selfPlayer().conquerRegion;
      setShown({{format("map_%d", i), !isLit}, {format("map_light_%d", i), isLit}});
      setTexts({{format("name_%d", i), tables::conquerSchool->regionName(i)}});
      onTap(format("map_click_%d", i), [this, i, isLit] {
        // A new round begins at the first again, and those that are conquered stay so.
        const int stage = model<ConquerSchool>().getCurrentID();
        if (isLit || i <= tables::conquerSchoolCampaign->region(stage)) return updateShowInfo(i);
        toast(tr("CONQUER_FIELD_NOT_OPEN"));
      });
    }
    updateShowInfo(std::max(selfPlayer().conquerRegion, 1));
  }

  void updateShowInfo(int region) {
    const std::vector<std::string>& texts = tables::conquerSchool->translation(region);
    const bool isHeld = region <= selfPlayer().conquerRegion;
    for (int i = 0; const char* name : {"reward_des_words", "need_value_words"}) {
      label(name)->setText(nth(texts, ++i));
      label(name)->setColor(isHeld ? Color{35, 179, 177, 255} : Color{68, 69, 77, 255});
      label(name)->setOutline({43, 36, 64, 255}, isHeld ? 1.5f : 0);  // the dark one needs none
    }
  }
};
WINDOW(ConquerSchoolFieldWindow)

// How others {reports} have beaten a team {campaign_id, team_id}.
class ConquerSchoolReportWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    stage_ = params["campaign_id"].toInt();
    team_ = params["team_id"].toInt();
    list("list")->show(params["reports"].items(), [this](LayoutHost& cell, const Value& record) {
      setPlayerInfoContainer(cell, record, {.region = "region_txt", .opensCard = false});
      showTeam(*cell.node("hero_list"), record);
      cell.onTap("btn_record", [this, record] { getReport(record["report_key"], true); });
      cell.onTap("btn_replay", [this, record] { getReport(record["report_key"], false); });
      cell.onTap("btn_copy", [this, record] { copyTeam(record); });
    });
  }

  static Node& addSlot(Node& row, const Ref<Unit>& unit, Point place, float side) {
    Node& slot = row.add(make<Node>());
    slot.setContentSize({side, side});
    slot.setPosition(place);
    addTips(slot, {{"id", unit->getTableID()},
                   {"desc", unit->getDes()},
                   {"name", unit->getName()},
                   {"hero", unit},
                   {"lev", unit->getLevel()},
                   {"quality", unit->getColor()},
                   {"isHero", true}});
    return slot;
  }

  static void showTeam(Node& row, const Value& record) {
    float x = 0;
    for (const Value& entry : record["heroes"]) {
      const Ref<Hero> hero = Hero::from(entry);
      setAvatarBorderNewUI(*hero, addSlot(row, hero, {std::exchange(x, x + 61), 0}, 52));
    }
    if (record["pet"].empty()) return;
    const Ref<Pet> pet = Pet::from(record["pet"]);
    Node& slot = addSlot(row, pet, {x + 15, 10}, 72);
    slot.setScale(0.6f);
    setPetAvatar(slot, pet, {.hideName = true});
  }

  void copyTeam(const Value& record) {
    const int saved = static_cast<int>(model<SavedTeams>().getSaveTeams().size());
    if (saved >= SavedTeams::maxTeams(selfPlayer().vip)) {
      return toast(tr("PRESET_MEMBER_IS_MAX_NUM"));
    }
    Value ids = Value::list(), heroes = Value::list(), pets = Value::list();
    for (const Value& entry : record["heroes"]) {
      const int tableID = Hero::from(entry)->getFirstTableID();
      ids.add(tableID);
      if (Ref<Hero> own = selfPlayer().getHeroIgnoreAwaken(tableID)) heroes.add(own);
    }
    if (!record["pet"].empty()) {
      const int tableID = Pet::from(record["pet"])->getFirstTableID();
      if (Ref<Pet> own = selfPlayer().getPetIgnoreAwaken(tableID)) pets.add(own);
    }
    openWindow(WindowName::SelectTeamWnd, {{"type", SelectTeamType::HERO_PRESET},
                                           {"presetHeroType", PresetHeroType::NEW_TEAM},
                                           {"presetHeroIndex", saved},
                                           {"selected", ids},
                                           {"preHeros", heroes},
                                           {"prePet", pets}});
  }

  void getReport(const Value& key, bool showsFigures) {
    model<ConquerSchool>().getReport({{"report_key", key}}, ifOk([=, this](const Value& reply) {
                                       if (!reply["report"].empty())
                                         replayRecord(reply["report"]["report"], showsFigures);
                                     }));
  }

  // A report has its defenders as strong as they were in their loop.
  void replayRecord(const Value& report, bool showsFigures) {
    std::optional<BattleParams> params =
        replayParams(report, {{"campaignType", CampaignType::CONQUER_SCHOOL},
                              {"campaignID", stage_},
                              {"battleID", tables::conquerSchoolCampaign->fightIDs(stage_)[team_]},
                              {"is_replay", true}});
    if (!params) return toast(tr("CONQUER_REPORT_BROKEN"));
    if (showsFigures) {
      return openWindow(WindowName::battleResultDataWnd, params->set("isBeforeBattle", true));
    }
    setReturnWindow("conquer_school");
    pushBattleScene(*params);
  }

  int stage_ = 0, team_ = 0;
};
WINDOW(ConquerSchoolReportWindow)

}  // namespace
}  // namespace vyn
