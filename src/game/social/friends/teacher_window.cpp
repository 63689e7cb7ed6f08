#include "base/tables/misc.h"
#include "game/battle/results/fight_stats.h"
#include "game/battle/results/send_result.h"
#include "game/social/friends/player_row.h"
#include "game/social/friends/social_system.h"
#include "game/social/friends/social_tables.h"
#include "game/ui/dialogs/claim_list.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"
#include "names/mid.h"

namespace vyn {
namespace {

const Registered<Feature> classesFeature{
    {.name = "teacher", .load = [](Done done) { model<SocialSystem>().getClassInfo(done); }}};

void studentOverResult(Fight& fight, bool) {
  if (fight.getBattleStar() <= 0) return finishAfter(fight, 1);
  submitResult(
      fight, mid::STUDENT_OVER_FIGHT_RESULT,
      {{"is_win", 1}, {"formation", fight.params["formation"]}, {"pet_id", ownPetIDOf(fight)}},
      [&fight](const Value& reply) {
        fight.rewards.add(reply["items"]);
        finishAfter(fight, 1);
      });
}
const Registered<BattleMode> finalExam{
    {.types = {CampaignType::STUDENT_OVER}, .result = studentOverResult}};

// The window "teacher" {tab}: the player's teacher and student, who applies, and what both earn.
class TeacherWindow : public BaseWindow {
  enum Tab { Teacher, Student, Applications, Teaching, Lessons };

  void willOpen(const Value& params) override {
    tabs("pages")->setTabs(split(tr("TEACHER_TABS"), ','), [this](size_t) { freshInfos(); });
    onTap("find_btn", [this] { findPartner(); });
    onTap("part_btn", [this] {
      confirm(tr("TEACHER_PART_PROMPT"), [this] {
        social_.terminateRelation({{"relation_type", relation()}});
      });
    });
    follow(social_);
    tabs("pages")->choose(std::clamp<size_t>(params["tab"].toInt(1) - 1, Teacher, Lessons));
    if (!params.has("tab") && selfPlayer().lev >= tables::misc->teacherLev) {
      tabs("pages")->choose(Student);
    }
  }

  void showState() override { freshInfos(); }

  size_t tab() const { return *tabs("pages")->chosen(); }
  int relation() const {
    return tab() == Teacher || tab() == Lessons ? SocialSystem::TEACHER : SocialSystem::STUDENT;
  }

  void freshInfos() {
    social_.sortClassMissionList();
    const TabBar& all = *tabs("pages");
    showRedPoint(all.tab(Applications), social_.checkHasTeacherApplyRed());
    showRedPoint(all.tab(Lessons), social_.classMissionFinishNum[0] > 0);
    showRedPoint(all.tab(Teaching), social_.classMissionFinishNum[1] > 0);
    setShown({{"partner_page", tab() <= Student},
              {"applications", tab() == Applications},
              {"claims", tab() >= Teaching}});
    if (tab() <= Student) {
      showPartner();
    } else if (tab() == Applications) {
      showApplications();
    } else {
      showMissions();
    }
  }

  void showPartner() {
    const SocialSystem::ClassSide& side = social_.classSide(relation());
    const bool isTeacher = relation() == SocialSystem::TEACHER;
    const bool mayFind = isTeacher ? selfPlayer().lev <= tables::misc->studentLevLimit
                                   : selfPlayer().lev >= tables::misc->teacherLev;
    setShown({{"part_btn", side.hasPartner()},
              {"progress", side.hasPartner()},
              {"find_btn", !side.hasPartner() && mayFind}});
    list("partner")->setEmptyText(tr(mayFind ? "TEACHER_NOBODY" : "TEACHER_OTHER_LEVEL"));
    const int64_t intimacy = side.intimacy.value_or(0);
    const int64_t learner = isTeacher ? selfPlayer().lev : side.idInfo["lev"].integer();
    const auto bonus = std::lround((tables::teacherExp->ratioAt(intimacy, learner) - 1) * 100);
    setTexts({{"about", isTeacher ? tr("TEACHER_ABOUT", tables::misc->studentLevLimit)
                                  : tr("TEACHER_ABOUT_STUDENT", tables::misc->teacherLev)},
              {"progress", tr("TEACHER_PROGRESS", intimacy, side.intimacyAdd, bonus)}});
    Value::List partners;
    if (side.hasPartner()) partners.push_back(side.idInfo);
    list("partner")->show(partners, [this](LayoutHost& cell, const Value& record) {
      showPlayerRow(cell, record);
      cell.setTexts({{"btn", tr("FRIEND_CHAT")}});
      cell.onTap("btn", [=, this] {
        openWindow("social_system_chat_window", {{"friend", record}});
      });
    });
  }

  void findPartner() {
    social_.getFindingList(
        {{"relation_type", relation()}}, ifOk([this, wanted = relation()](const Value& reply) {
          openWindow("find_teach", {{"data", reply["player_list"]}, {"relation", wanted}});
        }));
  }

  void showApplications() {
    list("applications")
        ->show(social_.classApplyList.items(), [this](LayoutHost& cell, const Value& one) {
          showPlayerRow(cell, one);
          const bool teaches = one["relation_type"].toInt() == SocialSystem::TEACHER;
          cell.setTexts({{"words", tr(teaches ? "TEACHER_OFFERS" : "TEACHER_ASKS")}});
          const Value who{{"player_id", one["player_id"]}, {"relation_type", one["relation_type"]}};
          cell.onTap("accept", [this, who] { social_.acceptTeachApply(who); });
          cell.onTap("deny", [this, who] { social_.denyTeachApply(who); });
        });
  }

  std::vector<Claim> missions() const {
    const TeacherMissionTable& table = *tables::teacherMission;
    std::vector<Claim> rows;
    for (const Value& mission : social_.classMissionList[relation() - 1]) {
      const int id = mission["table_id"].toInt();
      rows.push_back({.id = id,
                      .text = table.desc(id),
                      .target = table.condition(id),
                      .rewards = rewardsOfGift(table.gift(id))});
      rows.back().judge(mission["is_complete"].toInt() == 1, mission["count"]);
    }
    return rows;
  }

  void showMissions() {
    showClaims(*this, {.rows = [this] { return missions(); },
                       .claim =
                           [this](const Claim& row, Done done) {
                             social_.getClassAward({{"table_id", row.id}}, done);
                           },
                       .go = [this](const Claim& row) { goTo(row.id); }});
  }

  void goTo(int mission) {
    const TeacherMissionTable& table = *tables::teacherMission;
    if (table.extraInfo(mission) == table.Intimacy || relation() == SocialSystem::STUDENT) {
      return close();  // to the friends, and their gifts
    }
    if (table.extraInfo(mission) != table.Exam) return openFeature("map_window");
    if (selfPlayer().lev < table.openLev(mission)) {
      return toast(tr("FRIEND_OPENS_AT", table.openLev(mission)));
    }
    openWindow("battle_select_team", {{"campaignType", CampaignType::STUDENT_OVER},
                                      {"battleID", tables::misc->getValue("student_exam_battle")}});
  }

  SocialSystem& social_ = model<SocialSystem>();
};
WINDOW(TeacherWindow)

}  // namespace
}  // namespace vyn
