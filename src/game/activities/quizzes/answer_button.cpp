#include "game/activities/quizzes/answer_button.h"

#include "engine/scene/input.h"

namespace vyn {

AnswerButton::AnswerButton() { setupContentView("windows/activities/quizzes/answer"); }

void AnswerButton::show(const std::string& text) {
  input().noteContentChange(*node("background"));  // a double tap mustn't answer the next one too
  setTexts({{"text", text}});
  mark(None);
}

void AnswerButton::mark(Mark mark) {
  setShown({{"answer_bg", mark == None},
            {"choosen_answer", mark != None},
            {"true", mark == Right},
            {"false", mark == Wrong}});
}

std::vector<Ref<AnswerButton>> AnswerButton::addTo(LayoutHost& host,
                                                   const std::function<void(int)>& tapped) {
  constexpr int count = 4, columns = 2;
  constexpr float gap = 12;
  std::vector<Ref<AnswerButton>> answers;
  Node& room = *host.node("answers");
  for (int place = 1; place <= count; ++place) {
    Ref<AnswerButton> answer = make<AnswerButton>();
    answer->setName("answer_" + std::to_string(place));
    const Size size = answer->contentSize();
    answer->setPosition(static_cast<float>((place - 1) % columns) * (size.width + gap),
                        static_cast<float>((count - place) / columns) * (size.height + gap));
    answer->onTap(*answer->node("background"), [tapped, place] { tapped(place); });
    room.addChild(answer);
    answers.push_back(answer);
  }
  return answers;
}

}  // namespace vyn
