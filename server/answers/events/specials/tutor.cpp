#include "base/data/lists.h"
#include "engine/core/random.h"
#include "game/events/specials/tutor/tutor_tables.h"
#include "names/Activities.h"
#include "names/CampaignType.h"
#include "names/mid.h"
#include "server/answers/activities/rank_gift.h"
#include "server/answers/activities/ranked.h"
#include "server/answers/guild/lending.h"
#include "server/answers/social/chat.h"
#include "server/belongings.h"
#include "server/deeds.h"
#include "server/fights.h"
#include "server/veteran.h"

// Master Orrin's Exams. The heroes lent for them are drawn anew each day.
namespace server {
namespace {

using vyn::Activities, vyn::CampaignType, vyn::mid, vyn::TutorMode;
namespace exams = vyn::exams;

const vyn::ActivityTutorCampaignTable& examTable() { return *vyn::tables::activityTutorCampaign; }

// -- Who is lent

Value lendHeroes() {
  const auto& box = *vyn::tables::activityTutorPartnerBox;
  const auto& rules = *vyn::tables::activityTutorPartnerRule;
  Value lent = Value::record();
  for (int rule : rules.ids()) {
    std::vector<int> fitting;
    std::ranges::copy_if(box.ids(), std::back_inserter(fitting), [&](int hero) {
      return box.strength(hero) == rules.strength(rule) &&
             box.category(hero) == rules.category(rule);
    });
    const auto count = static_cast<size_t>(rules.extractNums(rule));
    for (int hero : engine::dice().draw(fitting, count)) lent.set(std::to_string(hero), 1);
  }
  return lent;
}

void beginExamDay(Value& details, const Value&, World& world) {
  for (int id : examTable().ids()) {
    Value& exam = details.edit("campaign_infos").edit(std::to_string(id));
    const Value lent = exam["rent_heroes"], sat = exam["challenge_times"];
    if (!exam.has("star")) exam.set("star", 0);
    exam.set("yesterday", {{"campaign_id", id}, {"rent_heroes", lent}, {"challenge_times", sat}})
        .set("campaign_id", id)
        .set("day", dayOf(world.now()))
        .set("rent_heroes", lendHeroes())
        .set("challenge_times", 0)
        .set("resets", 0);
  }
}

// Clients don't get `yesterday`, which is only for exams that go on over midnight.
void hideYesterday(Value& details, const Value&, World&) {
  for (int id : examTable().ids()) {
    Value& exam = details.edit("campaign_infos").edit(std::to_string(id));
    exam.remove("yesterday");
    exam.remove("day");
  }
}

// Six tutors a day sit in for a fee, the same for everybody.
constexpr size_t tutorsADay = 6;
std::vector<int> tutorsOn(int64_t day) {
  const std::vector<int>& all = vyn::tables::activityTutorPartnerBox->ids();
  std::vector<int> tutors;
  for (size_t i = 0; i < std::min(tutorsADay, all.size()); ++i) {
    tutors.push_back(
        vyn::inTurn(all, day * static_cast<int64_t>(tutorsADay) + static_cast<int64_t>(i)));
  }
  return tutors;
}
const Registered<OtherLender> tutors{
    {.campaignType = CampaignType::TUTOR, .field = "tutor_rent_heroes", .offers = [](World& world) {
       Value offers = Value::list();
       for (int hero : tutorsOn(dayOf(world.now()))) {
         offers.add({{"hero_id", hero}});
       }
       return offers;
     }}};

// -- The ranking

Standings students(const Value& player, int64_t now = atEndOfRound) {
  return inRound(Activities::Tutor, player, now,
                 {.best = 14'000, .middle = 5'000, .unit = 10, .lowestLevel = 32});
}

void payStudents(const Value& details, Value& player) {
  const auto& prizes = *vyn::tables::activityTutorRank;
  const int rank = students(player).rank(details["score"].integer()), row = prizes.rowFor(rank);
  if (row == 0) return;
  mailGiftForRank(player, "Your certificate", rank, prizes.gift(row));
  if (const int title = prizes.title(row)) grantTitle(player, title);
}

const Registered<ServedActivity> examWeek{{.id = Activities::Tutor,
                                           .begin = [](const Value& player, World& world) -> Value {
                                             Value details{{"handed_in", 0}, {"score", 0}};
                                             beginExamDay(details, player, world);
                                             return details;
                                           },
                                           .newDay = beginExamDay,
                                           .tell = hideYesterday,
                                           .end = payStudents}};

// -- Exams

Value& openExam(Value& details, const Value& request) {
  const std::string id = request["campaign_id"].text();
  const int mode = request["mode"].toInt(), campaign = request["campaign_id"].toInt();
  const bool isMode = mode == TutorMode::NORMAL || mode == TutorMode::HARD;
  if (!isMode || !exams::isOpen(details["campaign_infos"], campaign, mode)) {
    throw Refusal{notPossible};
  }
  return details.edit("campaign_infos").edit(id);
}

int usesOf(const Value& sitting, int hero) {
  return sitting["rent_heroes"][std::to_string(hero)].toInt();
}

// Those who are lent, and one tutor of the day where the exam allows it.
bool maySit(const Value& sitting, const std::vector<int>& heroes, int64_t day) {
  const std::vector<int> present = tutorsOn(day);
  int tutors = examTable().canRentFunc(sitting["campaign_id"].integer()) == 1 ? 1 : 0;
  return std::ranges::all_of(heroes, [&](int hero) {
    return usesOf(sitting, hero) > 0 || (tutors-- > 0 && isInTable(present, hero));
  });
}

// Whose heroes and tries count: the exam's own, or those of yesterday for one that began then.
Value& sittingOf(Value& exam, int64_t day) {
  return day < exam["day"].integer() ? exam.edit("yesterday") : exam;
}

// Uses up one sitting of each lent hero, and pays the tutor.
void dismiss(Value& player, Value& sitting, const std::vector<int>& heroes, int64_t fee) {
  for (int hero : heroes) {
    if (const int uses = usesOf(sitting, hero); uses > 0) {
      sitting.edit("rent_heroes").set(std::to_string(hero), uses - 1);
    } else {
      pay(player, "mana", fee);
    }
  }
}

int64_t scoreFor(int standing, int mode) {
  const int score = vyn::tables::activityTutorRankRule->score(standing);
  return mode == TutorMode::HARD ? 2 * score : score;
}

// For the reply to a message about one exam.
Value examNow(World& world, const Value& request) {
  const Value exams = detailsNow(world, Activities::Tutor, {"campaign_infos"})["campaign_infos"];
  return {{"campaign_info", exams[request["campaign_id"].text()]}};
}

}  // namespace

ANSWER(mid::TUTOR_INFO) {
  const int64_t score = activityDetails(world, Activities::Tutor)["score"].integer();
  const Standings standings = students(player, world.now());
  return detailsNow(world, Activities::Tutor, {"campaign_infos"})
      .set("rank_list", standings.list(player, score))
      .set("self_rank", standings.rank(score));
}

// A failed exam can be sat again: nobody has handed anything in.
ANSWER(mid::TUTOR_END_CAMPAIGN) {
  Value details = detailsForFightResult(world, Activities::Tutor);
  Value& exam = openExam(details, request);
  const int campaign = request["campaign_id"].toInt(), mode = request["mode"].toInt();
  const int star = claimedStar(request["star"]), standing = request["alive_num"].toInt();
  if (star == 0) {
    countFights(player, CampaignType::TUTOR, campaign, 1, 0);
    return examNow(world, request);
  }
  const std::vector<int> heroes = request["hero_ids"].integers();
  const int64_t day = dayOfFight(world, request);
  Value& sitting = sittingOf(exam, day);
  if (exams::triesLeft(sitting) == 0) throw Refusal{notEnough};
  if (standing < 1 || standing > std::ssize(heroes)) throw Refusal{implausibleResult};
  if (heroes.size() > exams::maxHeroes || !maySit(sitting, heroes, day)) {
    throw Refusal{notPossible};
  }
  dismiss(player, sitting, heroes, exams::tutorsFee(campaign, mode));
  sitting.set("challenge_times", sitting["challenge_times"].toInt() + 1);
  const char* best = mode == TutorMode::HARD ? "hard_star" : "star";
  exam.set(best, std::max(exams::starOf(exam, mode), star));
  details.set("handed_in", details["handed_in"].integer() + 1)
      .set("score", details["score"].integer() + scoreFor(standing, mode));
  detailsForFightResult(world, Activities::Tutor) = details;
  countFights(player, CampaignType::TUTOR, campaign, 1, 1);

  Value items = Value::list();
  for (const Gift& gift : unwrapGift(player, examTable().giftId(campaign))) {
    grantReward(player, gift);
    if (gift.item > 0) items.add({{"item_id", gift.item}, {"item_num", gift.count}});
  }
  const int coins = exams::coins(campaign, mode);
  earn(player, "tutor_coin", coins);
  return examNow(world, request)
      .set("items", items)
      .set("awards", Value::list({{{"tutor_coin", coins}}}));
}

ANSWER(mid::TUTOR_RESET_HERO) {
  Value& exam = openExam(playableDetails(world, Activities::Tutor), request);
  const int resets = exam["resets"].toInt();
  if (resets >= exams::resetsADay) throw Refusal{notEnough};
  Value lent = lendHeroes();
  for (const auto& [hero, uses] : exam["rent_heroes"].fields()) {
    if (uses.toInt() == 0 && lent.has(hero)) lent.set(hero, 0);  // has sat it today
  }
  exam.set("resets", resets + 1).set("rent_heroes", lent);
  return examNow(world, request);
}

// "given exams_passed 3": this many exams were passed, the first of them also in its hard form.
PREPARATION(exams_passed) {
  Value& exams = playableDetails(world, Activities::Tutor).edit("campaign_infos");
  const int count = std::min<int>(words[0].toInt(), std::ssize(examTable().ids()));
  for (int i = 0; i < count; ++i) exams.edit(std::to_string(examTable().ids()[i])).set("star", 3);
  exams.edit(std::to_string(examTable().ids().front()))
      .set("hard_star", 2)
      .set("challenge_times", 1);
}

}  // namespace server
