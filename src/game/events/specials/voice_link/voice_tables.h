#pragma once

#include "base/data/config_table.h"

namespace vyn {

// Which actor speaks for a hero, and what is heard.
struct ActivityCvLinkTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<std::string> cv{this, "cv"};  // the actor's name
  Column<std::string> cvIcon{this, "cv_icon"};
  Column<std::string> sound{this, "sound"};
  Column<int> time{this, "time"};  // seconds
  ActivityCvLinkTable() { parse("activity_cv_link", "partner_id"); }
};
TABLE(ActivityCvLinkTable, activityCvLink)

// How the actors introduce themselves: words about their voices, and heroes with whom to hear them.
struct ActivityCvWarmupTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<std::vector<std::string>> keyWords{this, "key_words"};
  Column<std::string> cvPicBig{this, "cv_pic_big"};
  Column<std::vector<int>> girls{this, "girls"};
  Column<std::vector<std::string>> girlsVoice{this, "girls_voice"};
  Column<std::vector<int>> voicesTime{this, "voices_time"};
  ActivityCvWarmupTable() { parse("activity_cv_warmup"); }
};
TABLE(ActivityCvWarmupTable, activityCvWarmup)

}  // namespace vyn
