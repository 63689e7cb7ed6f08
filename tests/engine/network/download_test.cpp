#include "engine/network/download.h"

#include <gtest/gtest.h>

#include "engine/core/singleton.h"
#include "engine/files/files.h"
#include "server/sockets.h"
#include "server/web.h"
#include "tests/fakes/folder.h"
#include "tests/fakes/frames.h"

namespace engine {
namespace {

// Plays a server that answers each request with the next of these texts, and then hangs up.
class DownloadTest : public testing::Test {
 protected:
  ~DownloadTest() override { endRun(); }

  struct End {
    int code, detail;
    bool restartFromZero;
    bool operator==(const End&) const = default;
  };

  End download(std::vector<std::string> answers, int64_t offset = 0) {
    ranges.clear();
    int port = sockets.listen(0, [this, answers](server::Peer& peer) {
      auto request = server::takeRequest(peer.in);
      if (!request) return;
      ranges.push_back(request->header("range"));
      if (ranges.size() > answers.size()) return;  // silence
      peer.out = answers[ranges.size() - 1];
      peer.closing = true;
    });
    double patience = answers.empty() ? 0.1 : 30;  // a busy machine may be slow to answer
    std::optional<End> end;
    fileDownloader().download(
        {"http://127.0.0.1:" + std::to_string(port), path, offset, patience}, *owner,
        [this](int64_t received, int64_t expected, double speed) {
          EXPECT_GE(speed, 0);
          progress = {received, expected};
        },
        [&](int code, int detail, bool again) {
          end = {code, detail, again};
        });
    EXPECT_TRUE(playUntil([&] { return end.has_value(); }, [&] { sockets.step(0.001); }));
    return end.value_or(End{-1, -1, false});
  }

  server::Sockets sockets;
  Ref<Object> owner = make<Object>();
  std::string path = freshTestFolder() + "pack.zip";
  std::vector<std::string> ranges;  // what each request asked for
  std::pair<int64_t, int64_t> progress;
};

constexpr const char* cutAfterHalf = "HTTP/1.1 200 OK\r\nContent-Length: 10\r\n\r\nhello";
constexpr const char* secondHalf =
    "HTTP/1.1 206 Partial Content\r\nContent-Length: 5\r\nContent-Range: bytes 5-9/10\r\n\r\nworld";
constexpr const char* whole = "HTTP/1.1 200 OK\r\nContent-Length: 10\r\n\r\nhelloworld";

TEST_F(DownloadTest, GoesOnWhereTheConnectionBroke) {
  const std::string otherPiece =
      "HTTP/1.1 206 Partial Content\r\nContent-Length: 4\r\nContent-Range: bytes "
      "6-9/10\r\n\r\norld";
  const std::string otherFile =
      "HTTP/1.1 206 Partial Content\r\nContent-Length: 2\r\nContent-Range: bytes 5-6/7\r\n\r\n!!";
  const std::string noRanges = "HTTP/1.1 416 Range Not Satisfiable\r\nContent-Length: 0\r\n\r\n";
  struct {
    std::vector<std::string> answers;
    std::vector<std::string> ranges;
  } cases[] = {
      {{cutAfterHalf, secondHalf}, {"", "bytes=5-"}},
      {{cutAfterHalf, whole}, {"", "bytes=5-"}},
      {{cutAfterHalf, otherPiece, whole}, {"", "bytes=5-", ""}},
      {{cutAfterHalf, otherFile, whole}, {"", "bytes=5-", ""}},
      {{cutAfterHalf, noRanges, whole}, {"", "bytes=5-", ""}},
  };
  for (const auto& one : cases) {
    // The volume before it stays, the rest of an earlier attempt goes.
    ASSERT_TRUE(writeFile(path, "volume 1, and what an earlier attempt left"));
    EXPECT_EQ(download(one.answers, 8), (End{FileDownloader::RESULT_SUCCESS, 0, false}));
    EXPECT_EQ(files().read(path), "volume 1helloworld");
    EXPECT_EQ(ranges, one.ranges);
    EXPECT_EQ(progress, (std::pair<int64_t, int64_t>(10, 10)));
  }
}

TEST_F(DownloadTest, GivesUpWithAReason) {
  const int failed = FileDownloader::RESULT_FAILED;
  EXPECT_EQ(download({"HTTP/1.1 404 Not Found\r\nContent-Length: 4\r\n\r\ngone"}),
            (End{failed, 404, false}));
  EXPECT_EQ(files().read(path), std::nullopt);
  EXPECT_EQ(download({}), (End{failed, 28, false})) << "the server never answers";
  EXPECT_EQ(download({cutAfterHalf, cutAfterHalf}), (End{failed, 18, false}))
      << "the second attempt gets no further";
  EXPECT_EQ(download({whole}, 100), (End{failed, 23, true})) << "the earlier volumes are missing";
  path = freshTestFolder() + "no/such/folder";
  EXPECT_EQ(download({whole}), (End{failed, 23, false}));
}

TEST_F(DownloadTest, AnEmptyFileIsAFile) {
  EXPECT_EQ(download({"HTTP/1.1 200 OK\r\nContent-Length: 0\r\n\r\n"}).code,
            FileDownloader::RESULT_SUCCESS);
  EXPECT_EQ(files().read(path), "");
}

}  // namespace
}  // namespace engine
