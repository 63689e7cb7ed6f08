#include "base/pictures/pending_picture.h"

#include "engine/one.h"

namespace vyn {
namespace {

std::unique_ptr<FileFetcher>& fetcher() { return theOne<std::unique_ptr<FileFetcher>>(); }

Ref<Label> percentLabel(Node& node, float fontSize) {
  Ref<Label> label = make<Label>("", fontSize);
  label->setName("progress");
  label->setOutline({136, 15, 0, 255}, 1);
  label->setAnchor(0.5f, 0.5f);
  label->setPosition(node.contentSize().width / 2, node.contentSize().height / 2);
  node.addChild(label);
  return label;
}

}  // namespace

void setFileFetcher(std::unique_ptr<FileFetcher> other) { fetcher() = std::move(other); }

void PendingPicture::setPercent(int percent) {
  if (label_) label_->setText(std::to_string(percent) + "%");
}

void PendingPicture::await(Node& self, Waiting waiting) {
  if (fetcher()) {
    std::erase_if(waiting.files, [](const auto& file) { return !fetcher()->isMissing(file); });
  }
  if (!fetcher() || waiting.files.empty()) return waiting.show();
  if (waiting.showStandIn) waiting.showStandIn();
  if (waiting.fontSize > 0) label_ = percentLabel(self, waiting.fontSize);
  Weak<Node> alive(&self);
  fetcher()->fetch(
      waiting.files,
      [this, alive](int percent) {
        if (alive) setPercent(percent);
      },
      [this, alive, show = std::move(waiting.show)] {
        Ref<Node> node = alive.lock();
        if (!node) return;
        if (label_) label_->removeFromParent();
        label_ = nullptr;
        show();
      });
}

}  // namespace vyn
