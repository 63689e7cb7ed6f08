#include "game/guild/campaign/reward_windows.h"

#include "base/assets/asset_loader.h"
#include "base/tables/item.h"
#include "base/text/marked_text.h"
#include "game/guild/campaign/campaign_rules.h"
#include "game/guild/campaign/campaign_tables.h"
#include "game/guild/campaign/guild_campaign.h"
#include "game/guild/members/guild_hall.h"
#include "game/ui/icons/player_icon.h"
#include "game/ui/preloaded.h"
#include "game/ui/window.h"
#include "names/event.h"

// What the bosses of a chapter drop belongs to the guild. A member queues for one item at a time,
// and the server hands them out by itself.
namespace vyn {
namespace {

Value awardRecord(int item) { return lookUp(model<GuildCampaign>().getChapterRewardList(), item); }

void setApplyBtnState(LayoutHost& host, const Value& award) {
  const bool isApplied = award["self_apply"].toInt() > 0;
  host.setTexts({{"apply_btn", tr(isApplied ? "SHE_TUAN_TEXT_56" : "SHE_TUAN_TEXT_57")}});
  host.button("apply_btn")->setHighlighted(isApplied);
}

// A member who is queuing for something already is asked first.
void applyFor(BaseWindow& window, int chapter, int item, std::function<void()> applied) {
  GuildCampaign& campaign = model<GuildCampaign>();
  const auto send = [&window, &campaign, chapter, item, applied] {
    campaign.applyReward({{"chapter_id", chapter}, {"award_id", item}}, window.ifOk(applied));
  };
  const Value& held = campaign.getSelfAppliedInfo();
  if (!held.has("item_id")) return send();
  window.openWindow("apply_confirm", {{"oldItemID", held["item_id"]},
                                      {"newItemID", item},
                                      {"rank", held["rank"]},
                                      {"type", awardRecord(item)["self_apply"].toInt()},
                                      {"callback1", send}});
}

// The rewards of the chapter {chapter_id}, as the model has them.
class ApplyRewardWindow : public Preloaded<> {
 public:
  void willOpen(const Value& params) override {
    chapterID_ = params["chapter_id"].toInt();
    closeOnGuildLoss(*this);
    // The server may have handed things out meanwhile.
    listen(event::APP_ENTER_FOREGROUND_EVENT, *this, [this](const Event&) { renew(); });
    awaitHandOut();
  }

  void reloadState(Done loaded) override {
    campaign_.loadGuildRewards({{"chapter_id", chapterID_}},
                               loaded.after(*this, [this] { awaitHandOut(); }));
  }

  void showState() override {
    setTexts(
        {{"desc", tr("GUILD_EQUIP_LIMIT", campaign_.guildEquipApplyTimes, weeklyGuildRewards)}});
    list("list")->show(tables::teamDungeonSelect->itemDisplay(chapterID_),
                       [this](LayoutHost& row, int item) { showRow(row, item); });
  }

 private:
  void awaitHandOut() {
    handOut_.cancel();
    const auto seconds = static_cast<double>(campaign_.getNextApplyTime());
    if (seconds <= 0) return;
    handOut_ = after(seconds + 1, [this] { backend().askQuietly([this] { renew(); }); });
  }

  void renew() {
    reloadState(ifOk([this] {
      // It asks about a place in a queue that the player may have left.
      if (!campaign_.getSelfAppliedInfo().has("item_id")) closeWindow("apply_confirm");
      withWindow("apply_queue", [](BaseWindow& queue) { queue.showStateSoon(); });
      showStateSoon();
    }));
  }

  void showRow(LayoutHost& row, int item) {
    const Value award = awardRecord(item);
    setItemAndAddTips(*row.node("icon"), item);
    row.setTexts({{"name", tables::item->name(item)}});
    const std::string state = createRewardDesc(award);
    setColoredText(*row.label("state"), state);
    if (state.empty()) {
      row.node("name")->setPosition(row.node("name")->position().x, row.contentSize().height / 2);
    }
    row.setShown({{"detail_btn", !award["apply_member"].empty()}});
    row.onTap("detail_btn", [this, award] {
      openWindow("apply_queue", {{"chapter_id", chapterID_}, {"rewardInfo", award}});
    });
    setApplyBtnState(row, award);
    row.onTap("apply_btn", [this, item] { apply(item); });
  }

  static std::string createRewardDesc(const Value& award) {
    const int left = award["award_num"].toInt(), place = award["self_rank"].toInt();
    const size_t waiting = award["apply_member"].size();
    std::string text = left > 0 ? tr("SHENGYU") + highlighted(left) + tr("JIAN") : "";
    if (place > 0) {
      text += tr(left > 0 ? "APPLY_RANK_DESC1" : "APPLY_RANK_DESC2") + highlighted(place);
    } else if (waiting > 0) {
      text += tr(left > 0 ? "APPLY_RANK_DESC3" : "APPLY_RANK_DESC4") + highlighted(waiting);
    }
    return text;
  }

  void apply(int item) {
    if (campaign_.guildEquipApplyTimes >= weeklyGuildRewards) {
      return toast(tr("GUILD_EQUIP_LIMIT_TIPS"));
    }
    applyFor(*this, chapterID_, item, [this] { showState(); });
  }

  GuildCampaign& campaign_ = model<GuildCampaign>();
  int chapterID_ = 0;
  Timer handOut_;
};
WINDOW(ApplyRewardWindow)

// Who waits for the award {rewardInfo} of {chapter_id}, as the model has it.
class ApplyQueueWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    item_ = params["rewardInfo"]["award_id"].toInt();
    setItemAndAddTips(*node("icon"), item_);
    onTap("apply_btn", [this, chapter = params["chapter_id"].toInt()] {
      applyFor(*this, chapter, item_, [this] { showState(); });
    });
  }

  void willClose(const Value&) override { refreshRewardWindow(); }

  void showState() override {
    const Value award = awardRecord(item_);
    list("list")->show(award["apply_member"].items(), [](LayoutHost& row, const Value& who) {
      row.node("rank")->add(loadLabel(who["rank"].text(), 44, "rankFonts")).setAnchor(0.5f, 0.5f);
      setPlayerInfoContainer(row, who, {.region = "region", .opensCard = false});
    });
    const int left = award["award_num"].toInt(), place = award["self_rank"].toInt();
    setApplyBtnState(*this, award);
    setTexts({{"item_num", std::to_string(left) + tr("GE")},
              {"apply_rank_txt", tr("NOW_GUILD_APPLY_RANK", place)}});
    setShown({{"next_time", left != 0}, {"auto_desc", left != 0}, {"apply_rank_txt", place > 0}});
    createTimeLabel(model<GuildCampaign>().getNextApplyTime());
  }

  void createTimeLabel(int64_t seconds) {
    if (seconds <= 0) return;
    Label& time = *label("next_time");
    time.setText(seconds < 60
                     ? "0" + tr("UNIT_MINUTE")
                     : formatDuration(static_cast<double>(seconds), DurationStyle::ToMinutes));
    node("auto_desc")->setPosition(time.position() + Point{time.contentSize().width + 8, 0});
  }

  int item_ = 0;
};
WINDOW(ApplyQueueWindow)

// Asks before the place {rank} in the queue of {oldItemID} is given up for {newItemID}, or with
// {type} 1 for nothing. Yes calls {callback1} and no {callback2}.
class ApplyConfirmWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const std::string oldItem = highlighted(tables::item->name(params["oldItemID"].toInt()));
    const std::string newItem = highlighted(tables::item->name(params["newItemID"].toInt()));
    const bool onlyLeaves = params["type"].toInt() == 1;
    setColoredText(*label("line1"), tr("APPLY_CONFIRM_DESC1") + oldItem +
                                        tr("APPLY_CONFIRM_DESC2") +
                                        highlighted(params["rank"].toInt()) + ".");
    setColoredText(*label("line2"), tr("APPLY_CONFIRM_DESC3") + oldItem +
                                        tr("APPLY_CONFIRM_DESC4") + (onlyLeaves ? "?" : ","));
    setColoredText(*label("line3"),
                   tr("APPLY_CONFIRM_DESC5") + newItem + tr("APPLY_CONFIRM_DESC6"));
    setShown({{"line3", !onlyLeaves}});
    for (const auto& [name, key] :
         {std::pair{"ok_btn", "callback1"}, {"cancel_btn", "callback2"}}) {
      onTap(name, [this, callback = params[key]] {
        callback();
        close();
      });
    }
  }
};
WINDOW(ApplyConfirmWindow)

// What was handed out: {records}.
class ApplyRecordWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    closeOnGuildLoss(*this);
    list("list")->show(params["records"].items(), [](LayoutHost& row, const Value& record) {
      const int64_t time = record["time"].integer();
      setItemAndAddTips(*row.node("icon"), record["item_id"].toInt());
      row.setTexts(
          {{"name", record["player_name"].text()},
           {"when", tr("GUILD_RECORD_DESC", date("%Y-%m-%d", time), date("%H:%M:%S", time))}});
      const Rect name = row.node("name")->bounds();
      row.node("when")->setPosition(name.right() + 8, row.node("name")->position().y);
    });
  }
};
WINDOW(ApplyRecordWindow)

// What the guild has won: {guild_item}, a list of Item. It sends ALERT_AWARD_CLOSE when it
// has closed.
class GuildAwardWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    closeOnGuildLoss(*this);
    const Value& items = params["guild_item"];
    // A few stand near the middle.
    constexpr float gap = 10, margins[] = {0, 180, 90, 40};
    const float margin = items.size() < std::size(margins) ? margins[items.size()] : 0;
    CellList& row = *list("container");
    // The list puts the other half of the gap before its first cell.
    row.setPosition(row.position() + Point{margin / 2, 0});
    row.setGap(gap + margin);
    row.show(countItems(items), [](LayoutHost& cell, const Reward& item) {
      setItemAndAddTips(*cell.node("icon"), item.id, item.count);
    });
  }

  void didClose(const Value&) override { events().send({event::ALERT_AWARD_CLOSE, {}}); }
};
WINDOW(GuildAwardWindow)

}  // namespace

void refreshRewardWindow() {
  withWindow("apply_reward", [](BaseWindow& window) { window.showState(); });
}

}  // namespace vyn
