#include "base/phone/identity.h"
#include "game/activities/centre/activities_table.h"
#include "game/events/anniversaries/fifth/fifth_anniversary.h"
#include "game/events/anniversaries/fifth/party/choose_presents.h"
#include "game/events/anniversaries/fifth/party/party_tables.h"
#include "game/guild/members/self_guild.h"
#include "game/social/friends/social_system.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/icons/player_icon.h"
#include "game/ui/preloaded.h"
#include "game/ui/window.h"

// Giving presents, and what others have given.
namespace vyn {

void choosePresents(BaseWindow& window, int64_t player, std::function<void()> failed) {
  const auto open = [&window](const Value& reply) {
    const Value& person = reply["player_info"];
    window.openWindow("fifth_anni_party_gift_select", {{"player_id", person["player_id"]},
                                                       {"player_name", person["player_name"]},
                                                       {"player_send_point", reply["point"]}});
  };
  model<FifthAnniversaryModel>().partyGetPlayerInfo(player, window.ifOk(open, std::move(failed)));
}

namespace {

// "fifth_anni_party_gift": who gets a present?
class FifthAnniPartyGiftWindow : public BaseWindow {
  enum Source { AllRegions, Friends, Guild, Search };

  void willOpen(const Value&) override {
    node<EditBox>("txt_input")->setNumberPad(true);
    onTap("btn_search", [this] { search(); });
    setTexts({{"own_number", tr("FIFTH_ANNI_PARTY_NUMBER", selfPlayer().playerID)}});
    TabBar& sources = *tabs("sources");
    sources.setTabs({tr("FIFTH_ANNI_PARTY_TEXT_22"), tr("FIFTH_ANNI_PARTY_TEXT_23"),
                     tr("FIFTH_ANNI_PARTY_TEXT_24"), tr("FIFTH_ANNI_PARTY_TEXT_25")},
                    [this](size_t source) { show(source); });
    // Reloading the chosen source would show different strangers each time.
    sources.setGuard([&sources](size_t source) { return sources.chosen() != source; });
    sources.setLoader([this](size_t source, const Done& loaded) { load(source, loaded); });
    sources.choose(AllRegions);
  }

  void load(size_t source, const Done& loaded) {
    if (source == Guild && guild_.guild_id != 0) return guild_.loadTeam(loaded);
    if (source != AllRegions) return loaded();
    party_.partyGetRandomPlayers(
        loaded.after(*this, [this](const Value& people) { strangers_ = people; }));
  }

  void show(size_t source) {
    setShown({{"people", source != Search}, {"search_container", source == Search}});
    if (source == AllRegions) showPeople(strangers_);
    if (source == Friends) showPeople(model<SocialSystem>().friendlist);
    if (source == Guild) showPeople(guild_.guild_id != 0 ? guild_.members : Value::list());
  }

  void showPeople(const Value& people) {
    const int level = tables::activities->levelReq(party_.activity);
    std::vector<Value> shown;
    for (const Value& entry : people) {
      const Value& person = entry.has("player_info") ? entry["player_info"] : entry;
      const bool isOwn = person["player_id"].integer() == selfPlayer().playerID;
      if (!isOwn && person["lev"].toInt() >= level) shown.push_back(person);
    }
    list("people")->show(shown, [this](LayoutHost& cell, const Value& person) {
      const int64_t id = person["player_id"].integer();
      setPlayerInfoContainer(cell, person, {.opensCard = false});
      cell.setTexts({{"txt_region", tr("FIFTH_ANNI_PARTY_TEXT_28", getPlayerRegion(id))}});
      cell.onTap(cell, [this, id] { choosePresents(*this, id); });
    });
    list("people")->scrollTo(0);
  }

  void search() {
    const std::string typed = trimString(node<EditBox>("txt_input")->text());
    const bool isNumber = !typed.empty() && typed.find_first_not_of("0123456789") == typed.npos;
    if (!isNumber) return toast(tr("FIFTH_ANNI_PARTY_TEXT_26"));
    const int64_t id = Value(typed).integer();
    if (id == selfPlayer().playerID) return toast(tr("FIFTH_ANNI_PARTY_TEXT_40"));
    choosePresents(*this, id, [] { toast(tr("FIFTH_ANNI_PARTY_TEXT_27")); });
  }

  FifthAnniversaryModel& party_ = model<FifthAnniversaryModel>();
  SelfGuild& guild_ = model<SelfGuild>();
  Value strangers_;
};
WINDOW(FifthAnniPartyGiftWindow)

// "fifth_anni_party_gift_select" {player_id, player_name, player_send_point}: how many of each
// present to give. A tap on one adds it, a held finger adds many.
class FifthAnniPartyGiftSelectWindow : public BaseWindow {
  struct Present {
    int row, item, point;
    int64_t held = 0, chosen = 0;
  };

  void willOpen(const Value& params) override {
    receiver_ = params["player_id"].integer();
    received_ = params["player_send_point"].integer();
    name_ = params["player_name"].text();
    setTexts({{"txt_name", name_}});
    for (int row : table_.ids()) presents_.push_back({row, table_.itemId(row), table_.point(row)});
    onTap("btn_all", [this] {
      for (Present& present : presents_) present.chosen = present.held;
      showChosen();
    });
    onTap("btn_send", [this] { send(); });
    list("presents")->showCount(presents_.size(), [this](LayoutHost& cell, size_t index) {
      setItemBorder(*cell.node("icon"), presents_[index].item);
      onHold(*cell.node("icon"), [this, index] { add(index, 1); });
      onHold(*cell.node("sub"), [this, index] { add(index, -1); });
      showCount(cell, presents_[index]);
    });
  }

  void showState() override {
    for (Present& present : presents_) {
      present.held = itemCount(present.item);
      present.chosen = std::min(present.chosen, present.held);
    }
    showChosen();
  }

  void add(size_t index, int count) {
    Present& present = presents_[index];
    present.chosen = std::clamp<int64_t>(present.chosen + count, 0, present.held);
    showChosen();
  }

  void showChosen() {
    for (size_t i = 0; i < presents_.size(); ++i) {
      if (Ref<LayoutHost> cell = list("presents")->cell(i)) showCount(*cell, presents_[i]);
    }
    setTexts({{"receive_point", given()}, {"send_point", earned()}});
    const bool hasMore = std::ranges::any_of(
        presents_, [](const Present& present) { return present.chosen < present.held; });
    button("btn_all")->setEnabled(hasMore);
  }

  static void showCount(LayoutHost& cell, const Present& present) {
    cell.setTexts({{"txt_num", present.chosen > 0 ? format("%'d/%'d", present.chosen, present.held)
                                                  : num2ThousandsStr(present.held)}});
    cell.setShown({{"sub", present.chosen > 0}});
  }

  int64_t given() const {
    int64_t points = 0;
    for (const Present& present : presents_) points += present.chosen * present.point;
    return points;
  }
  int64_t earned() const { return given() + party::extraPoints(received_, given()); }

  void send() {
    FifthAnniversaryModel::Presents chosen;
    for (const Present& present : presents_) {
      if (present.chosen > 0) chosen.emplace_back(present.row, static_cast<int>(present.chosen));
    }
    if (chosen.empty()) {
      const bool hasSome = std::ranges::any_of(presents_, &Present::held);
      return toast(tr(hasSome ? "FIFTH_ANNI_PARTY_HOW" : "FIFTH_ANNI_PARTY_NO_PRESENTS"));
    }
    const auto given = [this] {
      toast(tr("FIFTH_ANNI_PARTY_GIVEN", name_));
      close();
    };
    // Without an answer the presents may have arrived, so the window doesn't ask for them again.
    const auto failed = [this](const Value& reply) {
      if (reply.has("error_code")) renew();
    };
    party_.partySendGift(receiver_, chosen, earned(), ifOk(given, failed));
  }

  // Somebody else may have given presents in the meantime, which leaves less to earn.
  void renew() {
    party_.partyGetPlayerInfo(receiver_, ifOk([this](const Value& reply) {
                                toast(tr("FIFTH_ANNI_PARTY_TEXT_41"));
                                received_ = reply["point"].integer();
                                showState();
                              }));
  }

  FifthAnniversaryModel& party_ = model<FifthAnniversaryModel>();
  const FifthAnniPartyGiftTable& table_ = *tables::fifthAnniPartyGift;
  int64_t receiver_ = 0, received_ = 0;
  std::string name_;
  std::vector<Present> presents_;
};
WINDOW(FifthAnniPartyGiftSelectWindow)

// "fifth_anni_party_log": the reply to FIFTH_ANNI_PARTY_GET_LOGS, three presents a page.
class FifthAnniPartyLogWindow : public Preloaded<> {
  static constexpr size_t perPage = 3;

  void willOpen(const Value& logs) override {
    logs_ = logs;
    onTap("btn_last", [this] { turnTo(page_ - 1); });
    onTap("btn_next", [this] { turnTo(page_ + 1); });
  }

  void reloadState(Done loaded) override {
    party_.partyGetLogs(loaded.after(*this, [this](const Value& logs) { logs_ = logs; }));
  }

  void showState() override { turnTo(page_); }

  size_t pages() const { return (logs_.size() + perPage - 1) / perPage; }

  void turnTo(size_t page) {
    page_ = std::min(std::max<size_t>(page, 1), pages());
    const size_t first = page_ > 0 ? (page_ - 1) * perPage : 0;
    const size_t count = std::min(perPage, logs_.size() - first);
    list("list")->showCount(
        count, [this, first](LayoutHost& cell, size_t index) { fill(cell, logs_[first + index]); });
    setTexts({{"txt_page", format("%'d/%'d", page_, pages())}});
    setShown({{"btn_last", page_ > 1}, {"btn_next", page_ < pages()}});
  }

  void fill(LayoutHost& cell, const Value& entry) {
    setPlayerInfoContainer(cell, entry["player_info"],
                           {.region = "txt_region", .opensCard = false});
    std::vector<Reward> presents;
    for (size_t i = 0; i < std::min(entry["items"].size(), entry["nums"].size()); ++i) {
      presents.push_back({entry["items"][i].toInt(), entry["nums"][i].integer()});
    }
    showRewards(*cell.node("list"), presents, {.gap = 13, .align = 0});
    cell.setTexts({{"txt_send_point", entry["send_point"]},
                   {"txt_receive_point", entry["receive_point"]},
                   {"txt_time", date("%Y/%m/%d %X", entry["time"].integer())}});
    cell.onTap("btn", [this, id = entry["from_player"].integer()] { choosePresents(*this, id); });
  }

  FifthAnniversaryModel& party_ = model<FifthAnniversaryModel>();
  Value logs_;
  size_t page_ = 1;
};
WINDOW(FifthAnniPartyLogWindow)

}  // namespace
}  // namespace vyn
