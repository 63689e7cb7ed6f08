#include "game/activities/announce/activity_board_detail.h"

#include "base/pictures/online_image.h"
#include "base/text/marked_text.h"
#include "base/text/text.h"
#include "engine/widgets/list_view.h"

namespace vyn {
namespace {

Ref<Node> boardRow(const Ref<Node>& content, Point at, Size size) {
  Ref<Node> row = make<Node>();
  row->setContentSize(size);
  content->setAnchor(0, 0);
  content->setPosition(at);
  row->addChild(content);
  return row;
}

Ref<Node> boardPicture(const std::string& url, float width) {
  const Ref<Node> picture = make<OnlineImageSprite>("images/default_board1.png", url);
  const float scale = width / picture->contentSize().width;
  picture->setScale(scale);
  return boardRow(picture, {0, 20}, {width, picture->contentSize().height * scale + 20});
}

Ref<Node> boardLine(const std::string& text, float width) {
  constexpr float fontSize = 22;
  const Ref<Node> line = createUrlAndColorTxt(text, {221, 245, 255, 255}, fontSize, width - 20);
  return boardRow(line, {10, 5}, {width, std::max(line->contentSize().height, fontSize) + 5});
}

}  // namespace

ActivityBoardDetail::ActivityBoardDetail(const NoticeBoard::Notice& notice) {
  loadRes("windows/activities/board/board_detail");
  setTexts({{"title", notice.title}});
  ListView& rows = *node<ListView>("list");
  const float width = rows.contentSize().width;
  if (!notice.url.empty()) rows.push(boardPicture(notice.url, width));
  for (const std::string& line : split(notice.content)) rows.push(boardLine(line, width));
}

}  // namespace vyn
