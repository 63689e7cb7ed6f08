#include "base/text/typing.h"

#include "base/tables/misc.h"
#include "base/text/text.h"

namespace vyn {

void Typewriter::type(const Ref<Label>& label, std::string text, double secondsForLetter) {
  start(label, std::move(text), secondsForLetter,
        [](const std::string& whole, int letters) { return utf8str(whole, 1, letters); });
}

void Typewriter::talk(const Ref<Label>& label, std::string text) {
  start(label, std::move(text), tables::misc->dialogSpeed, [](const std::string& whole, int step) {
    return getSplitUtf8Str(whole, 3 * static_cast<size_t>(step)).first;
  });
}

void Typewriter::start(const Ref<Label>& label, std::string text, double seconds,
                       Beginning beginning) {
  label_ = label;
  text_ = std::move(text);
  label_->setText("");
  steps_ = label_->every(seconds, [this, beginning = std::move(beginning), step = 0]() mutable {
    std::string typed = beginning(text_, ++step);
    if (typed.size() >= text_.size()) return finish();
    label_->setText(inItsLines(std::move(typed)));
  });
}

std::string Typewriter::inItsLines(std::string beginning) const {
  const size_t gap = beginning.find_last_of(" \n");
  if (gap == beginning.npos) return beginning;
  const std::string withWord = text_.substr(0, text_.find_first_of(" \n", beginning.size()));
  if (label_->linesFor(withWord) > label_->linesFor(beginning)) beginning[gap] = '\n';
  return beginning;
}

void Typewriter::finish() {
  stop();
  if (label_) label_->setText(text_);
}

}  // namespace vyn
