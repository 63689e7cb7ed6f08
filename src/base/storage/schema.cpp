#include "base/storage/schema.h"

#include <set>
#include <sstream>

namespace vyn::db {
namespace {

// "file" opens a file. Each further line is a table: its name, columns, and the key after a bar.
// "= x" is a column's default; "~ x" is what rows get that are older than the column.
constexpr const char* rules = R"(
file log.db
errorlog: time INT = 0; app_v TEXT; version TEXT; isCrash INT = 0; dump TEXT; log TEXT |
file defaults.db
settings: id INT; battleSpeed INT = 1; isAutoBattle INT = 0; isAutoBoss INT = 0; backgroundMusicOn INT = 1; soundEffectOn INT = 1; screenRotation INT = 1; powerSavingMode INT = 0; battleMusicOn INT = 1; battleSoundOn INT = 1; autoStandbyOn INT = 1; autoDialogOn INT = 1; live2dOn INT = 1 ~ 0; bgCanLoad INT = 0; showFAQ INT = 1 | id
file chat.db
chatMessageRecord: id TEXT; serverID INT = 0; playerID INT = 0; channelID INT = 0; speakerID INT = 0; speakerName TEXT; speakerLev INT = 1; speakerAvatar INT = 0; time INT = 0; messageType INT = 0; message TEXT; speakerFrame INT = 0; lev INT = 0; isGM INT = 0; npInfo TEXT = 0@0@0 | id
file friendnew.db
friendMessageRecord: id TEXT; playerID INT = 0; friendID INT = 0; time INT = 0; message TEXT; msgType INT = 0; isOwnSend INT = 0 | id
file msgcntnew.db
friendNewMessagesCount: id TEXT; playerID INT = 0; friendID INT = 0; count INT = 0 | id
file msgnewesttime.db
friendMessagesNewestTime: id TEXT; playerID INT = 0; friendID INT = 0; time INT = 0 | id
file state.db
stateVariable: id TEXT; playerID INT = 0; name TEXT; state TEXT = 0 | id
file game.db
meta: id INT; sid TEXT; regionID INT; regionName TEXT; playerID INT = 0; playerName TEXT | id
player: playerID INT; playerName TEXT; mapLevel INT = 1 | playerID
formation: formationID INT; playerID INT = 0; formationData TEXT | formationID, playerID
wishitems: id INT; refresh_time TEXT; wish_times INT = 0; wish_items TEXT | id
storyGuideData: id INT; storyID INT = 0; guideID INT = 0; funcIDs TEXT | id
mission: tableID INT; isNew INT = 0 | tableID
xiaoZhuShou: id INT; xiaoZhuShouID INT = 0; noShowEvent INT = 0; banners TEXT; latestEventTime INT = 0; noEventTime INT = 0 | id
hero: id INT; selfHeros TEXT; friendHeros TEXT | id
mapLevel: id INT; level INT = 1 | id
viewConf: id INT; heroViewMode INT = 1; heroDataSortType INT = 1; socialViewMode INT = 1 | id
arenaDefender: id INT; heroData TEXT | id
marchEnemies: id INT; team_id INT = 0; team_name TEXT; team_avatar TEXT; team_level INT = 0; partner_id INT = 0; table_id INT = 0; level INT = 0; color INT = 0; star INT = 0; equips TEXT; fumo TEXT | id, partner_id
arenaReportKeys: playerID INT = 0; report_key TEXT | playerID, report_key
peakArenaReportKeys: playerID INT = 0; report_key TEXT | playerID, report_key
localGuides: playerID INT = 0; localGuideID INT = 0 | playerID, localGuideID
activitiesIdFlag: playerID INT = 0; activity_id TEXT; flag INT = 0 | playerID, activity_id
vipWeekRedMark: playerID INT = 0; serverID INT = 0; flag INT = 0 | playerID, serverID
guildWarRedPoint: id INT = 1; step INT = 110 | id
campaignAutoStatus: campaignType INT; playerID INT = 0; autoStatus INT = 0 | campaignType, playerID
washInfo: playerID INT; heroID INT = 0; isPet INT = 0 | playerID
boardRedMark: playerID INT = 0; noticeID INT = 0 | playerID, noticeID
elementEquipRedMark2: playerID INT = 0; partnerID INT = 0; isShow INT = 0 | playerID, partnerID
gitTable: charges TEXT; giftbags TEXT | charges, giftbags
skinSkillRedMark: playerID INT = 0; partnerID INT = 0; isShow INT = 0 | playerID, partnerID
)";

ColumnSchema readColumn(const std::string& text) {
  ColumnSchema column;
  std::istringstream words(text);
  words >> column.name >> column.type;
  std::string sign, value;
  while (words >> sign >> value) {
    if (sign == "=") {
      column.byDefault = value;
      column.hasDefault = true;
    }
    column.forOldRows = value;
  }
  if (column.forOldRows.empty() && column.type == "INT") column.forOldRows = "0";
  return column;
}

std::vector<TableSchema> readRules() {
  std::vector<TableSchema> tables;
  std::istringstream lines(rules);
  std::string line, file;
  while (std::getline(lines, line)) {
    if (line.starts_with("file ")) file = line.substr(5);
    size_t colon = line.find(':'), bar = line.find('|');
    if (colon == std::string::npos) continue;
    TableSchema table{file, line.substr(0, colon), {}, line.substr(bar + 1)};
    std::istringstream columns(line.substr(colon + 1, bar - colon - 1));
    for (std::string column; std::getline(columns, column, ';');) {
      table.columns.push_back(readColumn(column));
    }
    tables.push_back(std::move(table));
  }
  return tables;
}

std::string declaration(const ColumnSchema& column, const std::string& byDefault, bool hasDefault) {
  std::string sql = column.name + " " + column.type + " NOT NULL";
  if (hasDefault) sql += " DEFAULT " + (column.type == "TEXT" ? "'" + byDefault + "'" : byDefault);
  return sql;
}

}  // namespace

const std::vector<TableSchema>& schema() {
  static const std::vector<TableSchema> tables = readRules();
  return tables;
}

void bringUpToDate(engine::Sqlite& file, const TableSchema& table) {
  std::set<std::string> present;
  for (const engine::Value& row : file.rows("PRAGMA table_info(" + table.name + ")")) {
    present.insert(row["name"].text());
  }
  std::string sql;
  if (present.empty()) {
    for (const ColumnSchema& column : table.columns) {
      sql += (sql.empty() ? "" : ", ") + declaration(column, column.byDefault, column.hasDefault);
    }
    if (table.key.find_first_not_of(' ') != std::string::npos)
      sql += ", PRIMARY KEY (" + table.key + ")";
    sql = "CREATE TABLE " + table.name + " (" + sql + ")";
  } else {
    for (const ColumnSchema& column : table.columns) {
      if (present.contains(column.name)) continue;
      sql += "ALTER TABLE " + table.name + " ADD COLUMN " +
             declaration(column, column.forOldRows, true) + ";";
    }
  }
  if (!sql.empty() && !file.run(sql)) {
    throw engine::Error("can't create the table " + table.name + ": " + file.problem());
  }
}

}  // namespace vyn::db
