#include "base/data/lists.h"
#include "base/tables/hero.h"
#include "base/text/localizer.h"
#include "engine/widgets/check_box.h"
#include "game/home/restore.h"
#include "game/social/chat/chat_message.h"
#include "game/social/friends/player_row.h"
#include "game/social/friends/social_system.h"
#include "game/social/player_card/person_display.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/icons/player_icon.h"
#include "game/ui/preloaded.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

using CardPage = PlayerCardButtonStyle;
constexpr int cardPages[] = {CardPage::MAIN, CardPage::HISTORY, CardPage::BATTLE_RECORD,
                             CardPage::SPACE};
constexpr int arenaKinds[] = {PlayerCardHistory::ARENA, PlayerCardHistory::SUPER_ARENA,
                              PlayerCardHistory::REGION_ARENA};

const Registered<ReopenAfterBattle> cardAfterBattle{{.names = {"person_display"}}};
const Registered<Feature> ownCard{
    {.name = "own_card", .open = [](const Value&, const Value&) {
       openPersonDisplayWindow({{"player_id", selfPlayer().playerID}});
     }}};

// 0 for a number that isn't among them.
template <size_t Count>
size_t placeAmong(const int (&numbers)[Count], int number) {
  return static_cast<size_t>(std::ranges::find(numbers, number) - numbers) % Count;
}

// No longer than the player could write it, so that it stays within its place.
std::string writtenOnCard(const std::string& text) {
  return inOneLine(utf8str(text, 1, maxCardTextLength));
}

std::string showTypeText(const std::string& id, const Value& number) {
  return format(tables::personDisplayWords->personDisplayDesc(Value(id).toInt()), number.integer());
}

// The window "person_display": the card that the model holds. The player's own can be changed.
class PersonDisplayWindow : public Preloaded<> {
  void willOpen(const Value&) override {
    if (card_.getTouchCount() == 0) card_.updateTouchCount(true);  // it is back after a battle
    player_ = card_.getBasicInfo()["player_info"];
    isOwn_ = card_.getPlayerID() == selfPlayer().playerID;
    showPlayer();
    wireActions();
    wireOwnCard();
    wireComments();
    onTap("close_btn", [this] { leave(); }, {.sound = "ui_close_window"});

    auto [page, kind] = card_.getLastPlayerLeftInfo();
    if (card_.checkNeedReturn()) page = CardPage::MAIN;
    tabs("kinds")->setTabs(split(tr("PERSON_ARENAS"), ','), [this](size_t) { showPage(); });
    tabs("kinds")->highlight(placeAmong(arenaKinds, kind));
    TabBar& pages = *tabs("pages");
    pages.setTabs(split(tr("PERSON_TABS"), ','), [this](size_t) {
      hasPage_ = true;
      showPage();
    });
    pages.setGuard([this](size_t tab) { return mayShow(cardPages[tab]); });
    pages.setLoader([this](size_t tab, const Done& loaded) {
      card_.getPlayerInfo(infoOf(cardPages[tab]), loaded);
    });
    setShown({{"main_page", false}, {"arena_page", false}, {"space_page", false}});
    pages.highlight(placeAmong(cardPages, page));
    pages.choose(*pages.chosen());
  }

  void reloadState(Done loaded) override {
    if (card_.checkIsRobot()) return loaded();
    card_.getPlayerInfo(infoOf(CardPage::MAIN), ifOk([this, loaded] {
                          commentPage_ = 1;
                          card_.getPlayerInfo(infoOf(page()), loaded);
                        }),
                        true);
  }
  void showState() override {
    showPraise();
    if (hasPage_) showPage();
  }

  // From a second card the way leads back to the first.
  void leave() {
    if (!card_.checkNeedReturn()) {
      card_.endChain();
      return close();
    }
    const Value first = card_.oldPlayerInfos.front();
    card_.updateTouchCount();
    card_.clear();
    card_.updateInfo(CardPage::MAIN, first);
    openAnew("person_display");
  }

  int page() const { return cardPages[*tabs("pages")->chosen()]; }
  int kind() const { return arenaKinds[*tabs("kinds")->chosen()]; }
  bool isHidden(int page) const { return isInTable(card_.getHideTypes().integers(), page); }

  bool mayShow(int page) const {
    const bool isClosed = card_.checkIsRobot() || (!isOwn_ && isHidden(page));
    if (page == CardPage::MAIN || !isClosed) return true;
    toast(tr("PERSON_PAGE_HIDDEN"));
    return false;
  }

  Value infoOf(int page) const {
    return {{"to_player_id", card_.getPlayerID()}, {"sub_type", page}};
  }

  void showPage() {
    card_.updatePlayerStatus(page(), kind());
    const bool isMain = page() == CardPage::MAIN, isSpace = page() == CardPage::SPACE;
    setShown({{"main_page", isMain},
              {"arena_page", !isMain && !isSpace},
              {"space_page", isSpace},
              {"hiding", isOwn_ && !isMain}});
    node<CheckBox>("hide_page")->setOn(isHidden(page()));
    if (isMain) {
      showMainPage();
    } else if (isSpace) {
      showComments();
    } else {
      showArena();
    }
  }

  // -- Who it is

  void showPlayer() {
    PlayerAvatar avatar = PlayerAvatar::of(player_);
    avatar.playerInfo = {};
    setPlayerAvatar(*node("face"), avatar);
    SocialSystem::setNameBg(*node("name_bg"), player_);
    setTexts({{"id_txt", tr("PERSON_ID", card_.getPlayerID())},
              {"guild_txt", inOneLine(player_["guild_name"].text())}});
  }

  void showPraise() {
    setTexts({{"praise_btn", tr("PERSON_PRAISE", card_.getPraiseNum())}});
    button("praise_btn")->setEnabled(isOwn_ || (!card_.checkIsRobot() && !card_.getIsHasPraise()));
  }

  void wireActions() {
    SocialSystem& social = model<SocialSystem>();
    const int64_t id = card_.getPlayerID();
    setShown({{"actions", !isOwn_ && !card_.checkIsRobot()}});
    button("add_btn")->setEnabled(!social.isInFriendList(id) && !social.isInBlackList(id));
    button("block_btn")->setEnabled(!social.isInBlackList(id));
    onTap("praise_btn", [this, id] {
      if (!isOwn_) return card_.addPraise(id, ifOk([this] { showPraise(); }));
      card_.getPraiseList(true, ifOk([this] { openWindow("person_praise"); }));
    });
    onTap("add_btn", [this] {
      openWindow(
          "input_authentic_msg",
          {{"data", player_}, {"callback", [this] { button("add_btn")->setEnabled(false); }}});
    });
    onTap("talk_btn", [this, id] {
      card_.endChain();
      openAnew("chat", {{"player_id", id}, {"player_name", card_.getPlayerName()}});
      close();
    });
    onTap("block_btn", [this] {
      confirm(tr("PERSON_BLOCK_PROMPT", inOneLine(card_.getPlayerName())), [this] { block(); });
    });
  }

  void block() {
    model<SocialSystem>().addBlackList(player_, ifOk([this] {
                                         button("add_btn")->setEnabled(false);
                                         button("block_btn")->setEnabled(false);
                                       }));
  }

  // -- The main page

  void showMainPage() {
    const std::string intro = card_.getIntroduce();
    setTexts({{"intro", intro.empty() ? tr("PERSON_NO_INTRO") : writtenOnCard(intro)}});
    node<EditBox>("intro_box")->setText(intro);
    list("showcase")
        ->show(card_.getShowCase().items(),
               [this](LayoutHost& cell, const Value& hero, size_t place) {
                 setAvatarBorder(*Hero::from(hero), *cell.node("icon"));
                 cell.onTap("icon", [this, place] { tellOfHero(place); });
               });
    list("words")->show(card_.getShowTypes().fields(), [](LayoutHost& cell, const auto& word) {
      cell.setTexts({{"text", showTypeText(word.first, word.second)}});
    });
  }

  void tellOfHero(size_t place) {
    card_.getShowcaseDetail(
        {{"index", place + 1}, {"playerID", card_.getPlayerID()}}, ifOk([](const Value& hero) {
          toast(tr("PERSON_HERO_DETAIL", tables::hero->name(hero["table_id"].toInt()),
                   hero["lev"].toInt(), num2ThousandsStr(hero["force"].integer())));
        }));
  }

  void wireOwnCard() {
    setShown({{"intro", !isOwn_}, {"editing", isOwn_}});
    node<EditBox>("intro_box")->setMaxLength(maxCardTextLength);
    node<EditBox>("intro_box")->onEdit([this](EditEvent event) {
      const std::string& text = node<EditBox>("intro_box")->text();
      if (event != EditEvent::Return || text == card_.getIntroduce()) return;
      card_.modifyIntro(text, ifOk([this] { showMainPage(); }));
    });
    onTap("showcase_btn", [this] { chooseShowCase(); });
    onTap("words_btn", [this] {
      card_.getAllShowTypeInfos(ifOk([this](const Value& all) { chooseWords(all); }));
    });
    node<CheckBox>("hide_page")->onChange([this](bool hides) {
      std::vector<int> hidden = card_.getHideTypes().integers();
      std::erase(hidden, page());
      if (hides) hidden.push_back(page());
      showPage();  // as the server has it, until it agrees
      card_.hideSubType(hidden, ifOk([this] { showPage(); }));
    });
  }

  void chooseShowCase() {
    std::vector<Ref<Hero>> heroes = selfPlayer().getHeros();
    std::ranges::stable_sort(heroes, std::greater(),
                             [](const Ref<Hero>& hero) { return hero->getLevel(); });
    Value options = Value::list();
    for (const Ref<Hero>& hero : heroes) {
      const bool isShown = std::ranges::any_of(card_.getShowCase(), [&](const Value& shown) {
        return shown["partner_id"].integer() == hero->getHeroID();
      });
      options.add({{"id", hero->getHeroID()},
                   {"text", hero->getName() + "  " + levelText(hero->getLevel())},
                   {"on", isShown}});
    }
    choose(options, maxShowCaseHeroes, &PersonDisplay::modifyShowCase);
  }

  void chooseWords(const Value& all) {
    Value options = Value::list();
    for (const auto& [id, number] : all.fields()) {
      options.add(
          {{"id", id}, {"text", showTypeText(id, number)}, {"on", card_.getShowTypes().has(id)}});
    }
    choose(options, maxShowTypes, &PersonDisplay::modifyShowTypes);
  }

  void choose(const Value& options, int max, void (PersonDisplay::*modify)(const Value&, Done)) {
    auto chosen = [this, modify](const Value& ids) {
      (card_.*modify)(ids, ifOk([this] { showMainPage(); }));
    };
    openWindow("person_choice", {{"options", options}, {"max", max}, {"callback", chosen}});
  }

  // -- Arenas

  void showArena() {
    const bool areSeasons = page() == CardPage::HISTORY;
    const Value& rows = areSeasons ? card_.getHistoryInfo(kind()) : card_.getRecordInfo(kind());
    list("results")->show(rows.items(), [areSeasons](LayoutHost& cell, const Value& row) {
      const char* outcome = row["is_win"].toInt() != 0 ? "PERSON_WON" : "PERSON_LOST";
      cell.setTexts({{"text", areSeasons ? tr("PERSON_SEASON_RANK", row["rank"].toInt())
                                         : tr(outcome, inOneLine(row["enemy_name"].text()))},
                     {"date", date("%Y-%m-%d", row["time"].integer())}});
    });
  }

  // -- Comments

  void wireComments() {
    node<EditBox>("comment_box")->setMaxLength(maxCardTextLength);
    onTap("previous_btn", [this] { turnTo(commentPage_ - 1); });
    onTap("next_btn", [this] { turnTo(commentPage_ + 1); });
    onTap("comment_btn", [this] {
      const std::string text = trimString(node<EditBox>("comment_box")->text());
      if (text.empty()) return node<EditBox>("comment_box")->edit();
      if (card_.checkYouIsInBlackList()) return toast(tr("PERSON_BLOCKED_YOU"));
      card_.addComment({{"to_player_id", card_.getPlayerID()}, {"content", text}}, ifOk([this] {
                         node<EditBox>("comment_box")->setText("");
                         commentPage_ = 1;
                         showComments();
                       }));
    });
  }

  void turnTo(int page) {
    card_.getCommentList({{"playerID", card_.getPlayerID()}, {"pageNum", page}}, ifOk([this, page] {
                           commentPage_ = page;
                           showComments();
                           list("comments")->scrollTo(0);
                         }));
  }

  void showComments() {
    const int last = card_.getMaxCommentPage();
    commentPage_ = std::min(commentPage_, last);
    setTexts({{"page_txt", format("%'d/%'d", commentPage_, last)}});
    button("previous_btn")->setEnabled(commentPage_ > 1);
    button("next_btn")->setEnabled(commentPage_ < last);
    list("comments")
        ->show(card_.getCommentInfos(commentPage_).items(),
               [this](LayoutHost& cell, const Value& one) { showComment(cell, one); });
  }

  void showComment(LayoutHost& cell, const Value& comment) {
    const Value& writer = comment["player_info"];
    const Value id = comment["comment_id"];
    setPlayerAvatar(*cell.node("face"), PlayerAvatar::of(writer));
    cell.setTexts({{"name", inOneLine(writer["player_name"].text())},
                   {"content", writtenOnCard(comment["content"].text())},
                   {"like", tr("PERSON_LIKES", comment["praise_num"].toInt())}});
    cell.setShown({{"best", comment.has("isBest")},
                   {"erase", isOwn_ || writer["player_id"].integer() == selfPlayer().playerID}});
    cell.button("like")->setEnabled(comment["is_has_praise"].toInt() == 0);
    cell.onTap("like", [this, id] {
      card_.addCommentPraise({{"comment_id", id}, {"to_player_id", card_.getPlayerID()}},
                             ifOk([this] { showComments(); }));
    });
    cell.onTap("erase", [this, id] {
      confirm(tr("PERSON_DEL_COMMENT"), [this, id] {
        card_.delComment({{"commentID", id}, {"pageNum", commentPage_}},
                         always([this] { showComments(); }));
      });
    });
  }

  PersonDisplay& card_ = model<PersonDisplay>();
  Value player_;
  bool isOwn_ = false, hasPage_ = false;
  int commentPage_ = 1;
};
WINDOW(PersonDisplayWindow)

// The window "person_praise": who has praised the player's card.
class PersonPraiseWindow : public BaseWindow {
  void willOpen(const Value&) override {
    onTap("more_btn", [this] { card_.getPraiseList(false, ifOk([this] { show(); })); });
    show();
  }

  void show() {
    setShown({{"more_btn", std::ssize(card_.getPraiseInfos()) < card_.getPraiseNum()}});
    list("praises")->show(card_.getPraiseInfos().items(), [](LayoutHost& cell, const Value& one) {
      showPlayerRow(cell, one);
      cell.setShown({{"btn", false}});
    });
  }

  PersonDisplay& card_ = model<PersonDisplay>();
};
WINDOW(PersonPraiseWindow)

// The window "person_choice": up to `max` of the `options` {id, text, on} are ticked, and
// `callback` gets their ids.
class PersonChoiceWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    max_ = params["max"].toInt();
    setTexts({{"title", tr("PERSON_CHOOSE", max_)}});
    for (const Value& option : params["options"]) {
      if (option["on"]) chosen_.push_back(option["id"]);
    }
    list("options")->show(params["options"].items(), [this](LayoutHost& cell, const Value& option) {
      cell.setTexts({{"text", option["text"]}});
      CheckBox& tick = *cell.node<CheckBox>("select");
      tick.setOn(isInTable(chosen_, option["id"]));
      tick.onChange([this, &tick, id = option["id"]](bool isOn) {
        std::erase(chosen_, id);
        if (!isOn) return;
        if (std::ssize(chosen_) < max_) return chosen_.push_back(id);
        tick.setOn(false);
        toast(tr("PERSON_CHOOSE", max_));
      });
    });
    onTap("ok", [this, callback = params["callback"]] {
      callback(chosen_);
      close();
    });
  }

  int max_ = 0;
  Value::List chosen_;
};
WINDOW(PersonChoiceWindow)

}  // namespace
}  // namespace vyn
