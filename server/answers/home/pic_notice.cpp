#include "names/mid.h"
#include "server/world.h"

namespace server {
using vyn::mid;

INITIAL_VALUE("pic_notice_read") { return 0; }

// The posters are the same every day, so each player sees them once.
ANSWER(mid::GET_PIC_NOTICE_INFO) {
  const Value hasRead = player["pic_notice_read"];
  player.set("pic_notice_read", 1);
  const Value sparks{{"title", "The three sparks"},
                     {"pic", "images/story/02.png"},
                     {"content", "Win them back from meadow, wood and library."}};
  const Value friends{{"title", "A lantern for a friend"},
                      {"pic", "images/story/04.png"},
                      {"content", "Some summons are free. Look in at the tower every day."}};
  return {{"has_read", hasRead}, {"contents", Value::list({sparks, friends})}};
}

}  // namespace server
