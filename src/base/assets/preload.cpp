#include "base/assets/preload.h"

#include "base/assets/asset_download.h"
#include "base/tables/hero.h"
#include "base/tables/media.h"
#include "base/tables/preload.h"
#include "base/tables/window.h"
#include "base/windows/loading_proxy.h"
#include "engine/scene/figure_prefetch.h"

namespace vyn {
namespace {

// "a/b" for "a/b/c.json", and nothing for "c.json".
std::string folderOf(const std::string& file) {
  const size_t slash = file.rfind('/');
  return slash == std::string::npos ? "" : file.substr(0, slash);
}

// A hero who never transforms has no list, only one model.
std::vector<int> modelsOf(int heroTableID) {
  const std::vector<int>& all = tables::hero->modelIDs(heroTableID);
  return all.empty() ? std::vector{tables::hero->modelID(heroTableID)} : all;
}

// Gathers those files of something that are still on the server, and fetches them in one go.
class PreloadPlan {
 public:
  PreloadPlan& file(const std::string& path) {
    if (!AssetDownload::get().isFileExist(path)) missing_.push_back(path);
    return *this;
  }
  // Every file that lies directly in it.
  PreloadPlan& folder(const std::string& path) {
    for (std::string& file : AssetDownload::get().missingIn(path)) {
      missing_.push_back(std::move(file));
    }
    return *this;
  }
  PreloadPlan& figure(int modelID) {
    const std::string home = folderOf(tables::model->resource(modelID).skeleton);
    if (home.empty()) return *this;
    folder(home);
    for (const std::string& effect :
         tables::preloadSkeletons->path(home.substr(home.rfind('/') + 1))) {
      for (const char* ending : {".json", ".png", ".atlas"}) file(effect + ending);
    }
    return *this;
  }
  PreloadPlan& voice(int modelID) {
    const std::string& sound = tables::model->deathSound(modelID);
    return sound.empty() ? *this : folder(folderOf(sound));
  }
  // What the table of windows and activities names.
  PreloadPlan& extrasOf(const std::string& key) {
    for (const std::string& path : tables::preloadWindow->path(key)) {
      if (!path.empty()) folder(path);
    }
    return *this;
  }

  void run(PreloadReady ready, AssetDownload::Percent percent = {}) const {
    AssetDownload::get().downloadFiles(missing_, std::move(ready), std::move(percent));
  }
  // Shows a loading sign.
  void runWithSign(PreloadReady ready) const {
    if (missing_.empty()) return ready();
    LoadingProxy::get().addNewLoading(1.5);
    run(
        [ready = std::move(ready)] {
          LoadingProxy::get().removeLoading();
          ready();
        },
        [](int percent) { LoadingProxy::get().setNewLoadingPercent(percent); });
  }

 private:
  std::vector<std::string> missing_;
};

}  // namespace

void preloadWindowsByName(const std::string& name, PreloadReady ready) {
  const bool showsDownloads = name == "loading" || name == "new_loading";
  if (showsDownloads || AssetDownload::get().isComplete()) return ready();
  PreloadPlan plan;
  plan.extrasOf(name);
  const std::string& layout = tables::window->resource(name);
  if (!layout.empty()) plan.folder(folderOf(layout));
  plan.runWithSign(std::move(ready));
}

void preloadActivitiesByTableID(const std::string& id, PreloadReady ready) {
  PreloadPlan().extrasOf(id).runWithSign(std::move(ready));
}

void preloadCharacters(const std::vector<int>& heroTableIDs, PreloadReady ready) {
  PreloadPlan plan;
  for (int hero : heroTableIDs) {
    for (int model : modelsOf(hero)) plan.figure(model).voice(model);
  }
  plan.runWithSign(std::move(ready));
}

void preloadCharacterSound(const std::vector<int>& heroTableIDs, PreloadReady ready,
                           bool noLoading) {
  PreloadPlan plan;
  for (int hero : heroTableIDs) {
    for (int model : modelsOf(hero)) plan.voice(model);
  }
  if (noLoading) return plan.run(std::move(ready));
  plan.runWithSign(std::move(ready));
}

void preloadBattleInfos(const std::vector<std::string>& sounds,
                        const std::vector<std::string>& images, const std::vector<int>& modelIDs,
                        PreloadReady ready) {
  PreloadPlan plan;
  for (int model : modelIDs) plan.figure(model).voice(model);
  for (const std::string& image : images) plan.file(image);
  for (const std::string& sound : sounds) plan.file(sound);
  plan.runWithSign([modelIDs, ready = std::move(ready)] {
    prefetchModels(modelIDs);
    ready();
  });
}

void preloadCharacterModelWithPath(int modelID, PreloadReady ready,
                                   std::function<void(int)> percent) {
  PreloadPlan().figure(modelID).voice(modelID).run(std::move(ready), std::move(percent));
}

void prefetchModels(const std::vector<int>& modelIDs) {
  std::vector<engine::FigureFiles> figures;
  for (int model : modelIDs) {
    const SkeletonFiles files = tables::model->resource(model);
    if (!files.empty()) figures.push_back({files.skeleton, files.atlas});
  }
  engine::prefetchFigures(figures);
}

}  // namespace vyn
