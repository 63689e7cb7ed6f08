#include "game/ui/dialogs/claim_list.h"

#include "base/text/progress.h"
#include "game/ui/icons/player_look.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

using SharedClaims = std::shared_ptr<const ClaimList>;

void showClaimRows(LayoutHost& host, const SharedClaims& claims);

void showClaimProgress(LayoutHost& cell, const Claim& row) {
  if (const Ref<Node> gauge = cell.nodeByName("gauge")) gauge->setVisible(row.target > 0);
  if (row.target <= 0) return;
  const int64_t reached = std::clamp<int64_t>(row.progress, 0, row.target);
  if (cell.nodeByName("progress")) {
    cell.setTexts({{"progress", progressText(reached, row.target)}});
  }
  if (const Ref<Sprite> bar = cell.nodeByName("bar").as<Sprite>()) {
    fillBar(*bar, bar->contentSize().width,
            static_cast<float>(reached) / static_cast<float>(row.target));
  }
}

void tapClaim(LayoutHost& host, const SharedClaims& claims, const Claim& row) {
  if (!row.isReady() && claims->go) return claims->go(row);
  if (!row.isReady()) return toast(tr(claims->notYetTip));
  claims->claim(row, host.ifOk([&host, claims] {
    showClaimRows(host, claims);
    if (claims->afterClaim) claims->afterClaim();
  }));
}

void showClaimButton(Button& button, const ClaimList& claims, const Claim& row) {
  const std::string& waiting = claims.go ? claims.goCaption : claims.notYet;
  button.setTitle(tr(row.isClaimed ? claims.claimed : row.isReady() ? claims.ready : waiting));
  if (!row.isReady() && dynamic_cast<TextButton*>(&button)) {
    button.setStyle(claims.go ? "blue" : "plain");
  }
  button.setEnabled(!row.isClaimed && (row.isReady() || claims.go || !claims.notYetTip.empty()));
}

void showClaimRows(LayoutHost& host, const SharedClaims& claims) {
  std::vector<Claim> rows = claims->rows();
  if (claims->readyFirst) {
    std::ranges::stable_sort(rows, {},
                             [](const Claim& row) { return row.isClaimed ? 2 : !row.isReady(); });
  }
  if (!claims->empty.empty()) host.list(claims->list)->setEmptyText(tr(claims->empty));
  host.list(claims->list)
      ->show(std::move(rows), [&host, claims](LayoutHost& cell, const Claim& row) {
        if (cell.nodeByName("text")) cell.setTexts({{"text", row.text}});
        if (Ref<Node> rewards = cell.nodeByName("rewards")) {
          showRewards(*rewards, row.rewards, {.gap = 10, .align = 0});
        }
        showClaimProgress(cell, row);
        if (const Ref<Button> button = cell.nodeByName("claim").as<Button>()) {
          cell.onTap(*button, [&host, claims, row] { tapClaim(host, claims, row); });
          showClaimButton(*button, *claims, row);
        }
        if (claims->decorate) claims->decorate(cell, row);
      });
}

}  // namespace

void Claim::judge(bool isDone, const Value& count) {
  if (!isDone && count.isNothing()) target = 0;
  progress = isDone ? target : std::min(count.integer(), target - 1);
}

Ref<BaseWindow> openClaims(Object& asker, ReadyFrame frame, ClaimList claims) {
  tieTo(Tie(asker), claims.rows, claims.claim, claims.go, claims.decorate, claims.afterClaim);
  return openReady(asker, std::move(frame), "claim_list", claims.list,
                   [claims](ReadyWindow& window) {
                     ClaimList shown = claims;
                     shown.afterClaim = [&window, afterClaim = claims.afterClaim] {
                       window.drawFrame();
                       if (afterClaim) afterClaim();
                     };
                     showClaims(window, std::move(shown));
                   });
}

void showClaims(LayoutHost& host, ClaimList claims) {
  showClaimRows(host, std::make_shared<const ClaimList>(std::move(claims)));
}

}  // namespace vyn
