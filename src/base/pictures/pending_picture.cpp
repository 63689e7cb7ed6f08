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

std::vector<std::string> PendingPicture::missing(const std::vector<std::string>& paths) {
  std::vector<std::string> missing;
  if (!fetcher()) return missing;
  std::ranges::copy_if(paths, std::back_inserter(missing),
                       [](const std::string& path) { return fetcher()->isMissing(path); });
  return missing;
}

void PendingPicture::await(Node& self, const std::vector<std::string>& paths, float fontSize,
                           std::function<void()> show) {
  if (fontSize > 0) label_ = percentLabel(self, fontSize);
  Weak<Node> alive(&self);
  fetcher()->fetch(
      paths,
      [this, alive](int percent) {
        if (alive) setPercent(percent);
      },
      [this, alive, show = std::move(show)] {
        Ref<Node> node = alive.lock();
        if (!node) return;
        if (label_) label_->removeFromParent();
        label_ = nullptr;
        show();
      });
}

}  // namespace vyn
