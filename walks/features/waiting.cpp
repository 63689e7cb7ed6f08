#include "base/windows/loading_proxy.h"
#include "walks/walk.h"

// The server of the walks is too quick for the loading signs to be seen.
namespace vyn {
namespace {

void endWaitingSoon() {
  scheduler().once(3, LoadingProxy::get(), [] { LoadingProxy::get().removeLoading(); });
}

void showLoadingStep(Playthrough&, Words) {
  LoadingProxy::get().addLoading(0);
  endWaitingSoon();
}

void showDownloadStep(Playthrough&, Words) {
  LoadingProxy::get().addNewLoading(0);
  LoadingProxy::get().setNewLoadingPercent(42);
  endWaitingSoon();
}

const Registered<WalkStep> showLoading{{"show_loading", showLoadingStep}};
const Registered<WalkStep> showDownload{{"show_download", showDownloadStep}};

}  // namespace
}  // namespace vyn
