#include "base/pictures/online_image.h"

#include <filesystem>
#include <map>
#include <vector>

#include "engine/core/fence.h"
#include "engine/core/singleton.h"
#include "engine/device/host.h"
#include "engine/files/files.h"
#include "engine/graphics/picture_file.h"
#include "engine/graphics/pictures.h"
#include "engine/network/download.h"

namespace vyn {
namespace {

std::string withScheme(const std::string& url) {
  bool isWeb = url.starts_with("http://") || url.starts_with("https://");
  return isWeb ? url : "http://" + url;
}

// Each picture is fetched once, however many wait for it.
class Downloads : public Object {
 public:
  void fetch(const std::string& url, const std::string& path, Object& owner,
             std::function<void()> arrived) {
    std::vector<Waiting>& waiting = waiting_[path];
    waiting.push_back({Tie(owner), std::move(arrived)});
    if (waiting.size() > 1) return;
    makeFolder(path.substr(0, path.rfind('/')));
    const std::string part = path + ".part";
    fileDownloader().download(
        {withScheme(url), part}, *this, {}, [this, path, part](int code, int, bool) {
          std::vector<Waiting> all = std::move(waiting_[path]);
          waiting_.erase(path);
          // The server may have sent an error page instead.
          bool isPicture = code == FileDownloader::RESULT_SUCCESS && !readPictureSize(part).empty();
          std::error_code error;
          if (isPicture) std::filesystem::rename(part, path, error);
          if (!isPicture || error) return void(removeFile(part));
          pictures().forgetTexture(path);
          for (Waiting& next : all) {
            if (Ref<Object> owner = next.owner.owner()) fenced("an online picture", next.arrived);
          }
        });
  }

 private:
  struct Waiting {
    Tie owner;
    std::function<void()> arrived;
  };
  std::map<std::string, std::vector<Waiting>> waiting_;  // by the path
};

}  // namespace

OnlineImageSprite::OnlineImageSprite(std::string_view placeholder, std::string url, Point position,
                                     std::string md5)
    : Sprite(placeholder), url_(std::move(url)), md5_(std::move(md5)) {
  setPosition(position);
  setContentSize(contentSize());  // stays when the picture changes
  if (url_.empty()) return;
  if (isExist()) {
    show();
  } else {
    singleton<Downloads>().fetch(url_, getImagePath(), *this, [this] {
      if (isExist()) show();
    });
  }
}

std::string OnlineImageSprite::getImagePath() const {
  return host().writableFolder() + "online_pictures/" + engine::md5(url_);
}

bool OnlineImageSprite::isExist() const {
  std::error_code missing;
  const std::string path = getImagePath();
  if (!md5_.empty()) return md5OfFile(path) == md5_;
  return std::filesystem::file_size(path, missing) > 0 && !missing;
}

void OnlineImageSprite::show() { setPicture(getImagePath()); }

}  // namespace vyn
