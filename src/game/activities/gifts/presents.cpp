#include <algorithm>

#include "base/data/lists.h"
#include "base/tables/translation.h"
#include "base/windows/features.h"
#include "game/activities/centre/activities_table.h"
#include "game/activities/centre/activity.h"
#include "game/activities/centre/activity_fields.h"
#include "game/activities/centre/activity_list.h"
#include "game/shops/market/stalls.h"
#include "game/social/friends/social_system.h"
#include "game/social/friends/social_tables.h"
#include "game/ui/dialogs/people_list.h"
#include "names/Activities.h"

// Days on which friends get something: each friend one present a day. For three presents, the
// player gets a thank-you.
namespace vyn {
namespace {

void chooseFriend(int event, int gift) {
  const auto wasGivenTo = [event](const Value& person) {
    const Value& given = activityList().getActivityInfo(event)["details"]["given_today"];
    return isInTable(given.items(), person["player_id"]);
  };
  openPeople(model<SocialSystem>(),
             {.title = "PRESENT_FOR_WHOM", .follows = &model<SocialSystem>()},
             {.people =
                  [](size_t) {
                    const Value friends = model<SocialSystem>().friendlist;
                    return std::vector<Value>(friends.items().begin(), friends.items().end());
                  },
              .act =
                  [event, gift](const Value& person, Done done) {
                    const Value present{{"player_id", person["player_id"]}, {"gift_index", gift}};
                    const auto note = [event, id = person["player_id"]] {
                      activityList().changeDetails(event, [&id](Value& details) {
                        details.edit("given_today").add(id);
                        addToField(details, "given", 1);
                      });
                    };
                    activityList().claim(event, present, done.after(activityList(), note));
                  },
              .caption = "PRESENT_SEND",
              .refusal =
                  [wasGivenTo](const Value& person) {
                    return wasGivenTo(person) ? tr("PRESENT_SENT") : std::string();
                  }});
}

// `gift` says which of the event's rows in the table announce is used for it.
Feature present(const char* name, int gift) {
  return {.name = name,
          .load = [](Done done) { model<SocialSystem>().loadFriends(std::move(done)); },
          .open = [gift](const Value& params,
                         const Value&) { chooseFriend(params["table_id"].toInt(), gift); }};
}
const Registered<Feature> roses{present("send_roses", 1)};
const Registered<Feature> chocolates{present("send_chocolates", 2)};
const Registered<Feature> lantern{present("send_lantern", 1)};

// The event's only award, for `often` presents given.
std::function<AwardSteps(const ActivityFacts&)> thanksFor(int event, int often, const char* text) {
  return [=](const ActivityFacts& facts) -> AwardSteps {
    return {{.id = 1,
             .text = tr(text, often),
             .gifts = {tables::activities->gift(event)},
             .progress = facts["given"],
             .target = often,
             .counter = "is_awarded"}};
  };
}

Activity daysOfPresents(int id, std::vector<ActivityEntry> entries) {
  return {.id = id,
          .details = {{"given_today", Value::list()}, {"given", 0}},
          .steps = thanksFor(id, 3, "PRESENT_THANKS"),
          .entries = std::move(entries)};
}
const Registered<Activity> flowers{daysOfPresents(
    Activities::Valentine, {{.text = "PRESENT_ROSES", .feature = "send_roses"},
                            {.text = "PRESENT_CHOCOLATES", .feature = "send_chocolates"}})};
const Registered<Activity> starryBridge{daysOfPresents(
    Activities::Valentine2, {{.text = "PRESENT_LANTERN", .feature = "send_lantern"}})};

// -- Events whose page leads to a window of the game

const Registered<Activity> owlHouse{
    {.id = Activities::Indiegogo,
     .counts = {{"given", deed::projectJoined}},
     .steps = thanksFor(Activities::Indiegogo, 2, "FUNDING_THANKS"),
     .entries = {{.text = "ACTIVITY_GO_FUNDING", .feature = "crowd_funding"}}}};
const Registered<Activity> wardrobeWeek{
    {.id = Activities::NewSkinSell,
     .entries = {{.text = "ACTIVITY_GO_SHOP",
                  .feature = "shop",
                  .params = {{"shop_type", ShopStall::Wardrobe}}}}}};

}  // namespace
}  // namespace vyn
