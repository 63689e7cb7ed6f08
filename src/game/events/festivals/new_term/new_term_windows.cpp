#include <climits>

#include "base/data/lists.h"
#include "base/pictures/effect.h"
#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "base/text/colors.h"
#include "game/activities/centre/award_list.h"
#include "game/events/festivals/new_term/new_term_tables.h"
#include "game/events/festivals/new_term/new_terms.h"
#include "game/social/friends/social_system.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/dialogs/board.h"
#include "game/ui/dialogs/count_dialog.h"
#include "game/ui/dialogs/people_list.h"
#include "game/ui/dialogs/rank_window.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

int held(int item) { return static_cast<int>(itemCount(item)); }

std::vector<Value> asVector(const Value& people) { return {people.begin(), people.end()}; }

// "new_term": the table at which presents are made, and from which they are given.
class NewTermWindow : public BaseWindow {
  static constexpr size_t slots = 3;

  void willOpen(const Value&) override {
    addTopSidebar(*this, {.rule = "NEW_TERM_RULE", .ruleTitle = "NEW_TERM_TITLE"});
    follow(term_);
    const MiscTable& misc = *tables::misc;
    showRewards(*node("ties_icon"), {{misc.newTermConnectionBonusIcon, 0}});
    showRewards(*node("charm_icon"), {{misc.newTermCharmBonusIcon, 0}});
    for (size_t slot = 0; slot < slots; ++slot) {
      onTap(slotName(slot), [this, slot] { takeBack(slot); });
    }
    onTap("make", [this] { makePresents(); });
    onTap("ties_gifts", [this] { openGifts("NEW_TERM_TIES", "new_term_ties"); });
    onTap("charm_gifts", [this] { openGifts("NEW_TERM_CHARM", "new_term_charm"); });
    onTap("collection", [this] { openGifts("NEW_TERM_COLLECTION", "new_term_collection"); });
    onTap("ranks", [this] { openRanks(); });
    onTap("received", [this] { openReceived(); });
    onTap("made", [this] { openMade(); });
  }

  void showState() override {
    std::erase_if(chosen_, [before = chosen_](int item) {
      return std::ranges::count(before, item) > held(item);
    });
    setTexts({{"ties", term_.connection()}, {"charm", term_.charm()}});
    for (const char* gifts : {"ties", "charm", "collection"}) {
      setShown({{std::string(gifts) + "_news",
                 hasReadyStep(stepsOf(term_.activity, std::string("new_term_") + gifts))}});
    }
    showCells("materials", tables::misc->newTermMaterials, [this](int item) { choose(item); });
    showCells("presents", tables::newTermGift->giftIDs(), [this](int item) {
      if (held(item) > 0) return choosePerson(item);
      toast(tr("NEW_TERM_NO_PRESENT"));
    });
    showTable();
  }

  void showCells(const char* name, const std::vector<int>& items, std::function<void(int)> tapped) {
    list(name)->show(items, [tapped](LayoutHost& cell, int item) {
      const int count = held(item);
      showRewards(*cell.node("icon"), {{item, 0}}, {.hasTips = false});
      cell.node("icon")->setOpacity(count > 0 ? 255 : 110);
      cell.setTexts({{"name", tables::item->name(item)}, {"note", tr("NEW_TERM_HELD", count)}});
      cell.onTap(cell, [tapped, item] { tapped(item); }, {.scale = PressScale()});
    });
  }

  // -- Making

  static std::string slotName(size_t slot) { return "slot_" + std::to_string(slot + 1); }
  int recipe() const { return tables::newTermMake->getIDByItems(chosen_); }

  void showTable() {
    for (size_t slot = 0; slot < slots; ++slot) {
      std::vector<Reward> there;
      if (slot < chosen_.size()) there.push_back({chosen_[slot], 0});
      showRewards(*node(slotName(slot)), there, {.hasTips = false});
    }
    const int present = recipe();
    const NewTermGiftTable& worth = *tables::newTermGift;
    std::vector<Reward> becomes;
    if (present != 0) becomes.push_back({present, 0});
    showRewards(*node("becomes"), becomes);
    setTexts({{"preview", present != 0 ? tr("NEW_TERM_BECOMES", tables::item->name(present),
                                            worth.connection(present), worth.charm(present))
                          : chosen_.size() < slots ? tr("NEW_TERM_CHOOSE")
                                                   : tr("NEW_TERM_NOTHING")}});
    button("make")->setEnabled(present != 0);
  }

  void choose(int item) {
    std::vector<int> chosen = chosen_.size() == slots ? std::vector<int>() : chosen_;
    chosen.push_back(item);
    if (!checkFunds({{item, std::ranges::count(chosen, item)}})) return;
    chosen_ = std::move(chosen);
    showState();
  }
  void takeBack(size_t slot) {
    if (slot >= chosen_.size()) return;
    chosen_.erase(chosen_.begin() + static_cast<std::ptrdiff_t>(slot));
    showState();
  }

  void makePresents() {
    const int present = recipe();
    int max = INT_MAX;
    for (int item : chosen_) {
      max = std::min(max, held(item) / static_cast<int>(std::ranges::count(chosen_, item)));
    }
    askCount(*this,
             {.item = present, .goesIntoBag = true, .max = max, .okCaption = tr("NEW_TERM_MAKE")},
             [this, present](int count, const Done& done) {
               term_.makePresent(present, count, ifOk([this, count, done] {
                                   done();
                                   const Value& made = term_.makePresentLogs()[0]["item_num"];
                                   if (made.integer() > count) toast(tr("NEW_TERM_TWICE", made));
                                 }));
             });
  }

  // -- Giving

  void choosePerson(int item) {
    const auto load = [this](size_t tab, const Done& done) {
      if (tab != 0) return done();
      term_.getRecommendList(
          done.after(*this, [this](const Value& reply) { classmates_ = reply["list"]; }));
    };
    openPeople(
        *this,
        {.title = "NEW_TERM_WHOM",
         .note = [item] { return tr("NEW_TERM_LOG", held(item), tables::item->name(item)); },
         .follows = &term_,
         .window = "new_term_people"},
        {.people =
             [this](size_t tab) {
               return asVector(tab == 0 ? classmates_ : model<SocialSystem>().friendlist);
             },
         .act = [this, item](const Value& person, const Done& done) { give(person, item, done); },
         .caption = "NEW_TERM_GIVE",
         .tabs = {"NEW_TERM_CLASSMATES", "NEW_TERM_FRIENDS"},
         .load = load})
        ->follow(model<SocialSystem>());
  }

  void give(const Value& person, int item, const Done& done) {
    if (held(item) < 1) return toast(tr("NEW_TERM_NO_PRESENT"));
    askCount(*this, {.item = item, .max = held(item), .okCaption = tr("NEW_TERM_GIVE")},
             [this, person, item, done](int count, const Done& given) {
               term_.givePresent(person["player_id"], item, count,
                                 ifOk([this, person, item, done, given] {
                                   given();
                                   done();
                                   closeWindow("new_term_what");
                                   toast(tr("NEW_TERM_THANKS", person["player_name"]));
                                   if (isInTable(tables::misc->newTermAnime, item)) {
                                     celebrate(item);
                                   }
                                 }));
             });
  }

  // A grand present shines over the whole table.
  void celebrate(int item) {
    closeWindows({"new_term_people", "new_term_received"});
    const Ref<Node> middle = node("shine");
    middle->removeAllChildren();
    if (const auto glow = createEffect("skeletons/ui_effect/effect_redpacket/effect_redpacket1")) {
      middle->addChild(glow);
      glow->play([glow = glow.get()] { glow->setVisible(false); });
    }
    Sprite& present = middle->add(make<Sprite>(tables::item->icon(item)));
    present.setAnchor(0.5f, 0.5f);
    present.run(sequence(ease(Ease::QuadOut, scaleTo(0.4, 2.4f)), delay(0.9),
                         together(fadeOut(0.5), moveBy(0.5, {0, 120})), removeSelf()));
  }

  // -- What it has brought

  void openGifts(const char* title, const char* shop) {
    openClaims(
        *this, {.title = title, .follows = &term_, .window = shop},
        {.rows = [this, shop] { return claimsOf(term_.activity, shop); },
         .claim = [this](const Claim& row, const Done& done) { term_.getPresent(row.id, done); },
         .readyFirst = true});
  }

  void openRanks() {
    openRankings(*this, {.title = "RANKING_LIST", .window = "new_term_ranks"},
                 {.ranking = [this](size_t board) { return ranking(board); },
                  .titles = {tr("NEW_TERM_TIES"), tr("NEW_TERM_CHARM")},
                  .load =
                      [this](size_t board, const Done& done) {
                        const Done loaded = done.after(
                            *this, [this, board](const Value& reply) { ranks_[board] = reply; });
                        if (board == 0) return term_.getConnectionRankList(loaded);
                        term_.getCharmRankList(loaded);
                      }});
  }
  Ranking ranking(size_t board) const {
    const char* score = board == 0 ? "connection" : "charm";
    return {.players = ranks_.at(board)["rank_list"],
            .score = score,
            .scoreTitle = tr(board == 0 ? "NEW_TERM_TIES" : "NEW_TERM_CHARM"),
            .own = {{"rank", ranks_.at(board)["self_rank"]},
                    {score, board == 0 ? term_.connection() : term_.charm()}}};
  }

  // Loaded before the window opens, and again when it may be outdated.
  void openLog(const Request<>& request, ReadyFrame frame, PeopleList entries) {
    frame.load = [this, &request](const Done& done) {
      request(done.after(*this, [this](const Value& reply) { log_ = reply["logs"]; }));
    };
    entries.people = [this](size_t) { return asVector(log_); };
    entries.note = [](const Value& log) {
      return tr("NEW_TERM_LOG", log["item_num"].toInt(),
                tables::item->name(log["item_id"].integer()));
    };
    frame.load(ifOk([this, frame, entries] { openPeople(*this, frame, entries); }));
  }

  void openReceived() {
    openLog(term_.getReceiveLogs, {.title = "NEW_TERM_LOGS", .window = "new_term_received"},
            {.act = [this](const Value& person, const Done& done) { choosePresent(person, done); },
             .caption = "NEW_TERM_GIVE_BACK",
             .empty = "NEW_TERM_NOBODY_GAVE"});
  }

  void openMade() {
    const auto paint = [](LayoutHost& row, const Value&) {
      const std::vector<std::string>& colors = tables::misc->newTermTextColor;
      const char* texts[] = {"name_txt", "note"};
      for (size_t i = 0; i < std::min(colors.size(), std::size(texts)); ++i) {
        if (const auto color = convertHex2RGB(colors[i])) row.label(texts[i])->setTextColor(*color);
      }
    };
    openLog(term_.getMakeLogs, {.title = "NEW_TERM_MADE", .window = "new_term_made"},
            {.decorate = paint});
  }

  void choosePresent(const Value& person, const Done& done) {
    const auto cells = [] {
      std::vector<BoardCell> presents;
      for (int item : tables::newTermGift->giftIDs()) {
        if (held(item) > 0) presents.push_back({.id = item, .reward = {item, held(item)}});
      }
      return presents;
    };
    if (cells().empty()) return toast(tr("NEW_TERM_NO_PRESENT"));
    openBoard(*this, {.title = "NEW_TERM_WHAT", .follows = &term_, .window = "new_term_what"},
              {.cells = cells, .tap = [this, person, done](const BoardCell& cell, const Done&) {
                 give(person, cell.id, done);
               }});
  }

  NewTermsModel& term_ = model<NewTermsModel>();
  std::vector<int> chosen_;
  Value classmates_ = Value::list(), log_;
  std::array<Value, 2> ranks_;
};
WINDOW(NewTermWindow)

const Registered<Feature> presentTable{
    {.name = "new_term", .load = [](Done done) { model<NewTermsModel>().load(std::move(done)); }}};

}  // namespace
}  // namespace vyn
