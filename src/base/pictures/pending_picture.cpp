#include "base/pictures/pending_picture.h"

#include <algorithm>

#include "base/assets/asset_download.h"

namespace vyn {

void PendingPicture::setPercent(int percent) {
  if (label_) label_->setText(std::to_string(percent) + "%");
}

void PendingPicture::showPercentage(Node& self, float fontSize, Point middle, Color outline) {
  label_ = make<Label>("", fontSize);
  label_->setName("progress");
  label_->setOutline(outline, 1);
  label_->setAnchor(0.5f, 0.5f);
  label_->setPosition(middle);
  self.addChild(label_);
}

void PendingPicture::hidePercentage() {
  if (label_) label_->removeFromParent();
  label_ = nullptr;
}

void PendingPicture::await(Node& self, Waiting waiting) {
  AssetDownload& assets = AssetDownload::get();
  if (std::ranges::all_of(waiting.files, [&](auto& file) { return assets.isFileExist(file); })) {
    return waiting.show();
  }
  if (waiting.showStandIn) waiting.showStandIn();
  const Size size = self.contentSize();
  if (waiting.fontSize > 0) {
    showPercentage(self, waiting.fontSize, {size.width / 2, size.height / 2});
  }
  Weak<Node> alive(&self);
  assets.downloadFiles(
      waiting.files,
      [this, alive, show = std::move(waiting.show)] {
        Ref<Node> node = alive.lock();
        if (!node) return;
        hidePercentage();
        show();
      },
      [this, alive](int percent) {
        if (alive) setPercent(percent);
      });
}

}  // namespace vyn
