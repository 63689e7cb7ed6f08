#pragma once

#include "base/vyn.h"
#include "engine/scene/sprite.h"

namespace vyn {

// Shows a picture from the internet. Another picture stands in for it until it has arrived, and
// gives the size. What was fetched once stays on the device.
class OnlineImageSprite : public Sprite {
 public:
  // Without an MD5 sum, any complete picture is accepted.
  OnlineImageSprite(std::string_view placeholder, std::string url, Point position = {},
                    std::string md5 = {});

  // Where the picture is kept. Its name is made from the whole address, so that no address chooses
  // a place and no two share one.
  std::string getImagePath() const;
  bool isExist() const;

 private:
  void show();

  std::string url_, md5_;
};

}  // namespace vyn
