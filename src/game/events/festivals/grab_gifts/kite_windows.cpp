#include <algorithm>

#include "engine/core/random.h"
#include "game/events/festivals/grab_gifts/gift_windows.h"
#include "game/events/festivals/grab_gifts/kite_tables.h"
#include "game/ui/dialogs/people_list.h"
#include "game/ui/rewards/reward_rule_window.h"

namespace vyn {
namespace {

// "kite": a player who catches one has to say where it flies.
class KiteWindow : public GiftsWindow {
 public:
  KiteWindow() : GiftsWindow(model<Kite>()) {}

 private:
  void reachFor(const Value& gift) override {
    const auto ask = [this, gift] { openWindow("anser_question", {{"kite", gift}}); };
    if (kite_.caught() == gift["packet_id"].integer()) return ask();
    kite_.grab(gift, ifOk([this, gift, ask](const Value& reply) {
                 if (reply["failed"]) return showResult(gift, reply);
                 ask();
               }));
  }

  Kite& kite_ = model<Kite>();
};
WINDOW(KiteWindow)

// "send_kite": the question comes next.
class SendKiteWindow : public GiftSendWindow {
 public:
  SendKiteWindow() : GiftSendWindow(model<Kite>()) {}

 private:
  void send(int kind, int count, const std::string& words) override {
    close();
    vyn::openWindow("anser_question", {{"idx", kind}, {"num", count}, {"content", words}});
  }
};
WINDOW(SendKiteWindow)

using GrabKiteResultWindow = WindowOf<Kite, GrabbedGiftWindow>;
WINDOW(GrabKiteResultWindow)

// "anser_question": where does it fly? A player who sends kites (`num` of the kind `idx`, with the
// words `content`) chooses the answer, and one who has caught the `kite` guesses it.
class AnserQuestionWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const Value kite = params["kite"];
    setTexts({{"title_txt", tr(kite ? "ACTIVITY_KITE_FLY_WHRER2" : "ACTIVITY_KITE_FLY_WHRER1")}});
    const std::vector<int> shown = placesToShow(kite);
    for (size_t slot = 0; slot < 3; ++slot) {
      const std::string name = "location" + std::to_string(slot + 1);
      node(name)->setVisible(slot < shown.size());
      if (slot >= shown.size()) continue;
      const int place = shown[slot];
      const auto& places = *tables::activityKiteQuestion;
      picture("picture" + std::to_string(slot + 1))->setPicture(places.image(place));
      picture("picture" + std::to_string(slot + 1))
          ->setScale(static_cast<float>(places.scale(place)));
      setTexts({{"name" + std::to_string(slot + 1), places.name(place)}});
      onTap(name, [this, params, place] {
        if (params["kite"]) return anserQuestion(params["kite"], place);
        sendKite(params, place);
      });
    }
  }

  // Three different ones, among them the right one. A caught kite always shows the same ones:
  // otherwise looking twice would reveal the right one, which always stays.
  static std::vector<int> placesToShow(const Value& kite) {
    engine::Dice ofKite;
    ofKite.setSeed(static_cast<uint64_t>(kite["packet_id"].integer()));
    engine::Dice& dice = kite ? ofKite : engine::dice();
    const int right = kite["ans_id"].toInt();
    std::vector<int> others = tables::activityKiteQuestion->ids();
    std::erase(others, right);
    std::vector<int> places = dice.draw(others, right == 0 ? 3 : 2);
    if (right != 0) places.push_back(right);
    dice.shuffle(places);
    return places;
  }

  void sendKite(const Value& kites, int place) {
    kite_.send(kites["idx"].toInt(), kites["num"].toInt(), kites["content"].text(), place,
               ifOk([this] { close(); }));
  }

  void anserQuestion(const Value& kite, int place) {
    kite_.anserQuestion(kite["packet_id"].integer(), place,
                        ifOk([this, kite, place](const Value& reply) {
                          if (!reply.has("award")) return;
                          const Value won{{"gift", kite}, {"crystal", reply["award"]}};
                          const bool isRight = place == kite["ans_id"].toInt();
                          close();
                          if (isRight) {
                            vyn::openWindow("grab_kite_result", won);
                          } else {
                            vyn::openWindow("anser_result", Value(won).set("ans_id", place));
                          }
                        }));
  }

  Kite& kite_ = model<Kite>();
};
WINDOW(AnserQuestionWindow)

// "anser_result": the kite doesn't fly there, but something is in it all the same.
class AnserResultWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const std::string& place = tables::activityKiteQuestion->name(params["ans_id"].integer());
    setTexts({{"result_txt", tr("ANSER_FALSE", place)}});
    onTap("ok", [this] { close(); });
    won_ = Value(params).set("revealed", true);
  }
  void didClose(const Value& params) override {
    if (!params["close_all"]) vyn::openWindow("grab_kite_result", won_);
  }

  Value won_;
};
WINDOW(AnserResultWindow)

// "kite_king_rule"
class KiteKingRuleWindow : public RewardRuleWindow {
  void layout(const Value&) override {
    setTitle(tr("KITE_KING"));
    addText(tr("KITE_KING_RULE"));
    addRankGifts(*tables::activityKiteKing);
  }
};
WINDOW(KiteKingRuleWindow)

// "kite_king": the election.
void showElection(const Value&, const Value&) {
  Kite& kite = model<Kite>();
  const auto own = [&kite] { return kite.election()["own"]; };
  openPeople(
      kite,
      {.title = "KITE_KING",
       .note =
           [own] {
             return own() ? tr("KITE_KING_OWN", own()["rank"], own()["votes"])
                          : tr("KITE_KING_NOTE");
           },
       .buttons = {{.caption = "KITE_KING_SIGN_UP",
                    .action = [&kite] { kite.signUpKiteKing({}); },
                    .isEnabled = [own] { return !own(); }},
                   {.caption = "ACTIVITY_PRIZES",
                    .action = [] { openWindow("kite_king_rule"); },
                    .style = "blue"}},
       .follows = &kite,
       .load = [&kite](Done loaded) { kite.getElectionList(std::move(loaded)); }},
      {.people =
           [&kite](size_t) {
             const Value list = kite.election()["candidates"];
             return std::vector<Value>(list.begin(), list.end());
           },
       .act = [&kite](const Value& person,
                      Done done) { kite.kiteKingVote(person["player_id"], std::move(done)); },
       .caption = "KITE_KING_VOTE",
       .refusal = [&kite](const Value& person) -> std::string {
         if (person["player_id"].integer() == selfPlayer().playerID) return tr("KITE_KING_SELF");
         if (kite.election()["votes_left"].integer(1) > 0) return "";
         return tr(kite.isPlayedTomorrow() ? "KITE_KING_VOTED" : "ACTIVITY_NO_MORE");
       },
       .note = [](const Value& person) { return tr("KITE_KING_VOTES", person["votes"]); }});
}
const Registered<Feature> election{
    {.name = "kite_king",
     .load = [](Done done) { model<Kite>().getElectionList(std::move(done)); },
     .open = showElection}};

}  // namespace
}  // namespace vyn
