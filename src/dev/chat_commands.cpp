#include "dev/chat_commands.h"

#include <unistd.h>

#include <fstream>

#include "base/data/lists.h"
#include "base/names/constants.h"
#include "base/names/window_names.h"
#include "base/tables/hero.h"
#include "base/text/colors.h"
#include "base/windows/scenes.h"
#include "dev/force_exporter.h"
#include "dev/model_tools.h"
#include "engine/core/singleton.h"
#include "engine/device/host.h"
#include "engine/files/files.h"
#include "engine/scene/frame_statistics.h"
#include "game/battle/modes/battle_params.h"
#include "game/battle/rules/fighter/fighter_record.h"
#include "game/social/chat/chat_window.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"
#include "names/GuideStoryType.h"
#include "names/mid.h"

namespace vyn {

int GmCommandTable::idOf(const std::string& word) const {
  const auto found =
      std::ranges::find_if(ids(), [&](int id) { return isInTable(words(id), word); });
  return found == ids().end() ? 0 : *found;
}

namespace {

using CommandWords = std::vector<std::string>;

CommandWords commandWords(std::string text) {
  for (char& letter : text) letter = std::tolower(static_cast<unsigned char>(letter));
  return splitText(text, ' ');
}

Value commandNumber(const std::string& word) {
  const std::optional<double> number = toNumber(word);
  return number ? Value(*number) : Value();
}

std::string reportFile(const char* name) {
  return host().writableFolder() + "res/battle_report/" + name;
}

// -- The memory in use

class MemoryLabel : public Object {
 public:
  MemoryLabel() {
    scheduler().every(5, *this, [this] { updateMemoryInfo(); });
  }

  void updateMemoryInfo() {
    if (const Ref<Label> old = label_.lock()) old->removeFromParent();
    const Ref<Scene> scene = director().runningScene();
    if (!scene) return;
    const Ref<Label> label = make<Label>(format("memory use: %0.2f KB", kilobytesInUse()), 22);
    label->setName("memory_use");
    label->setOutline(color::BLACK, 1);
    label->setAnchor(0, 0);
    label->setPosition(10, 70);
    scene->addChild(label, 10000);
    label_ = label;
  }

 private:
  static double kilobytesInUse() {
    double reserved = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> reserved >> resident;
    return resident * sysconf(_SC_PAGESIZE) / 1024;
  }

  Weak<Label> label_;
};

void debugInfo() {
  FrameStatistics::isAskedFor = true;
  singleton<MemoryLabel>().updateMemoryInfo();
}

// -- Fights

void showReport() {
  const std::string file = reportFile("report.txt");
  const std::optional<BattleParams> params =
      replayParams(files().read(file).value_or(""),
                   {{"campaignType", CampaignType::ARENA}, {"battleID", MapBattleID::ARENA}});
  if (!params) return toast("No report in " + file);
  setReturnWindow(WindowName::arenaRecordWnd, Value::record());
  pushBattleScene(*params);
}

void getGuidHpLimit(int first, int count) {
  std::string text;
  for (int battle = first; battle - first <= count; ++battle) {
    for (const std::vector<FighterRecord>& wave : wavesOf(battle)) {
      for (const FighterRecord& monster : wave) {
        text += format("id:%d  hp:%s\n", monster.tableID, monster.getHpLimit(false));
      }
    }
  }
  writeFile(reportFile("guid_hp.txt"), text);
}

// -- The game masters' operations

// Nothing when the words are too few or too many.
std::optional<Value> commandFields(int id, CommandWords words) {
  const std::vector<std::string>& names = tables::gmCommand->fields(id);
  const std::string& rule = tables::gmCommand->rule(id);
  const size_t given = words.size() - 1;
  if (rule == "exactly" && given != names.size()) return {};
  if (rule == "at_least" && given < names.size()) return {};

  Value fields = Value::record();
  if (rule == "list") {
    if (words[0] == "open" && given > 0 && words[1] == "f") fields.set("force", true);
    Value numbers = Value::list();
    for (const std::string& word : words) {
      if (const Value number = commandNumber(word); !number.isNothing()) numbers.add(number);
    }
    return fields.set(names.at(0), numbers);
  }
  for (size_t i = 0; i < std::min(given, names.size()); ++i) {
    const bool isText = names[i] == tables::gmCommand->textField(id);
    fields.set(names[i], isText ? Value(words[i + 1]) : commandNumber(words[i + 1]));
  }
  return fields;
}

// With the session, so that the server can tell who asks.
void sendOperation(int id, Value fields) {
  SelfPlayer& player = selfPlayer();
  Ask(player, id, backend().withSession(fields.set("player_id", player.playerID)));
}

// These requests have no callback, so a pause keeps them apart.
void askForAllHeroes(int id) {
  constexpr int firstHero = 10001001, lastHero = 11001099;
  constexpr double pause = 0.1;
  double wait = 0;
  for (int hero : tables::hero->ids()) {
    if (hero < firstHero || hero > lastHero) continue;
    scheduler().once(wait += pause, selfPlayer(), [=] { sendOperation(id, {{"table_id", hero}}); });
  }
}

void gmOperation(const std::string& text) {
  const CommandWords words = commandWords(text);
  if (words[0] == "guide") {
    return sendOperation(mid::SAVE_STORY, {{"story_id", GuideStoryType::GUIDE_MAX},
                                           {"guide_id", GuideStoryType::GUIDE_ID_SET_DEFENSE}});
  }
  if (words[0] == "get_guild_hp") {
    if (words.size() < 3 || !toNumber(words[1]) || !toNumber(words[2])) return;
    return getGuidHpLimit(Value(words[1]).toInt(), Value(words[2]).toInt());
  }
  const int id = tables::gmCommand->idOf(words[0]);
  const std::optional<Value> fields = id ? commandFields(id, words) : std::nullopt;
  if (!fields) return;
  if (words[0] == "partner" && !fields->has("table_id")) return askForAllHeroes(id);
  sendOperation(id, *fields);
  if (words[0] == "item" && fields->has("table_id") && fields->has("num")) {
    selfPlayer().getBackpack().addItem((*fields)["table_id"].toInt(), (*fields)["num"].integer());
  }
}

// -- Tools on this machine

void helperOperation(const std::string& text) {
  const CommandWords words = commandWords(text);
  const std::string whole = joinText(words, " ");
  if (whole == "exf") return ForceExporter::get().save();
  if (whole == "pexf") return ForceExporter::get().savePet();
  if (whole == "exp") return PointExporter::save();
  if (words[0] == "spine_check") {
    if (words.size() > 1) {
      SpineCheck::check(words[1]);
    } else {
      SpineCheck::check();
    }
  } else if (whole == "battle test") {
    openWindow("battle_test");
    closeWindow("chat");
  } else if (whole == "arena scene") {
    director().pushScene(makeScene("ArenaScene"));
  } else if (whole == "graduation") {
    openWindow("graduation");
  }
}

const Registered<ChatCommands> chatCommands{{debugInfo, showReport, gmOperation, helperOperation}};

}  // namespace
}  // namespace vyn
