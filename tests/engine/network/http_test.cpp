#include "engine/network/http.h"

#include <arpa/inet.h>
#include <dlfcn.h>
#include <gtest/gtest.h>
#include <netdb.h>
#include <unistd.h>

#include <atomic>

#include "engine/core/singleton.h"
#include "engine/files/compress.h"
#include "engine/files/files.h"
#include "server/sockets.h"
#include "server/web.h"
#include "tests/fakes/folder.h"
#include "tests/fakes/frames.h"
#include "tests/fakes/real_server.h"

namespace {
std::atomic<bool> nameServerIsSilent = false;
}

// Replaces the system's function, for the libraries too.
extern "C" int getaddrinfo(const char* host, const char* service, const addrinfo* wanted,
                           addrinfo** found) {
  if (nameServerIsSilent) {
    nameServerIsSilent.wait(true);
    return EAI_AGAIN;
  }
  static const auto real =
      reinterpret_cast<decltype(&getaddrinfo)>(::dlsym(RTLD_NEXT, "getaddrinfo"));
  return real(host, service, wanted, found);
}

namespace engine {
namespace {

class HttpTest : public testing::Test {
 protected:
  ~HttpTest() override { endRun(); }

  // Listens with this behaviour, and returns the address.
  std::string serve(std::function<void(server::Peer&)> talk, int port = 0) {
    return "http://127.0.0.1:" + std::to_string(sockets->listen(port, std::move(talk)));
  }
  std::string answer(std::function<server::Response(const server::Request&)> answer, int port = 0) {
    auto talk = [answer](server::Peer& peer) {
      while (auto request = server::takeRequest(peer.in)) {
        peer.out += bytesOf(*request, answer(*request));
      }
    };
    return serve(talk, port);
  }
  HttpReply ask(HttpRequest request) {
    std::optional<HttpReply> reply;
    http().send(std::move(request), *owner, [&](const HttpReply& came) { reply = came; });
    EXPECT_FALSE(reply) << "a reply came inside send()";
    EXPECT_TRUE(playUntil([&] { return reply.has_value(); }, [&] { sockets->step(0.001); }));
    return reply.value_or(HttpReply());
  }

  std::optional<server::Sockets> sockets{std::in_place};
  Ref<Object> owner = make<Object>();
};

TEST_F(HttpTest, FormsArriveAsTheyWereSent) {
  const std::string bytes("\r\n--\0zeros & more", 18);
  const std::string path = freshTestFolder() + "photo.jpg";
  ASSERT_TRUE(writeFile(path, std::string(300'000, 'p')));
  std::map<std::string, std::string> fields;
  std::string address = answer([&](const server::Request& request) {
    fields = request.fields();
    return server::Response{200, std::string(100'000, 'r')};
  });

  HttpReply reply =
      ask({.url = address, .parts = {{"a", bytes}, {"photo", "", path, "image/jpeg"}}});
  EXPECT_EQ(reply.status, 200);
  EXPECT_EQ(fields["a"], bytes);
  EXPECT_EQ(fields["photo"], std::string(300'000, 'p'));

  reply = ask({.url = address, .body = "payload=" + urlEncode("{\"a\": \"ü+&%\"}"), .gzip = true});
  EXPECT_EQ(reply.body, std::string(100'000, 'r'));
  EXPECT_EQ(fields["payload"], "{\"a\": \"ü+&%\"}");
  EXPECT_EQ(sockets->peers().size(), 1u) << "the connection was not used again";
}

TEST_F(HttpTest, WhatFailsSaysWhy) {
  std::string silent = serve([](server::Peer&) {});
  std::string elsewhere = answer([](const server::Request&) {
    return server::Response{404, "gone"};
  });
  std::string astray = serve([](server::Peer& peer) {
    peer.out = "HTTP/1.1 302 Found\r\nLocation: file:///etc/passwd\r\nContent-Length: 0\r\n\r\n";
  });
  EXPECT_EQ(ask({.url = elsewhere}).body, "gone");
  for (const HttpRequest& request :
       {HttpRequest{.url = silent, .timeout = 0.05}, HttpRequest{.url = astray},
        HttpRequest{.url = "http://127.0.0.1:1"}, HttpRequest{.url = "file:///etc/passwd"},
        HttpRequest{.url = elsewhere, .parts = {{"a", "", "/no/such/file"}}}}) {
    HttpReply reply = ask(request);
    EXPECT_FALSE(reply.arrived()) << request.url;
    EXPECT_NE(reply.problem, "") << request.url;
    EXPECT_EQ(reply.body, "") << request.url;
  }
}

TEST_F(HttpTest, ASilentNameServerHoldsUpNoOtherRequest) {
  const std::string address = answer([](const server::Request&) {
    return server::Response{200, "here"};
  });
  nameServerIsSilent = true;
  EXPECT_FALSE(ask({.url = "http://far.invalid", .timeout = 0.05}).arrived());
  EXPECT_EQ(ask({.url = address}).body, "here");
  nameServerIsSilent = false;
  nameServerIsSilent.notify_all();
}

TEST_F(HttpTest, ARestartedServerAnswersAgain) {
  auto hello = [](const server::Request& request) { return server::Response{200, request.body}; };
  const ReservedPort port;
  const std::string address = answer(hello, port.number());
  EXPECT_EQ(ask({.url = address, .body = "1"}).body, "1");
  sockets.emplace();
  answer(hello, port.number());
  EXPECT_EQ(ask({.url = address, .body = "2"}).body, "2") << "over the connection that had ended";
  sockets.emplace();
  EXPECT_FALSE(ask({.url = address, .body = "3"}).arrived());
  answer(hello, port.number());
  EXPECT_EQ(ask({.url = address, .body = "4"}).body, "4");
}

TEST_F(HttpTest, AReplyIsDroppedWhenItsOwnerIsGone) {
  bool answered = false;
  std::string address = answer([&](const server::Request&) {
    answered = true;
    return server::Response();
  });
  bool heard = false;
  auto leaving = make<Object>();
  http().send({.url = address}, *leaving, [&](const HttpReply&) { heard = true; });
  leaving = nullptr;
  ask({.url = address});
  EXPECT_TRUE(answered);
  EXPECT_FALSE(heard);
}

TEST_F(HttpTest, NothingLargerThanItsLimitIsRead) {
  const std::string large(100'000, 'r');
  const std::string address = answer([&](const server::Request& request) {
    return server::Response{200, request.header("x-short").empty() ? large : "r"};
  });
  EXPECT_FALSE(ask({.url = address, .largestReply = 99'999, .gzip = true}).arrived());
  EXPECT_EQ(ask({.url = address, .headers = {{"X-Short", "1"}}, .largestReply = 1}).body, "r");

  EXPECT_EQ(inflated(deflated(large), large.size()), large);
  EXPECT_FALSE(inflated(deflated(large), large.size() - 1));
  for (std::string bytes : {large, {"POST / HTTP/1.1\r\nContent-Length: 600000000\r\n\r\n"}}) {
    EXPECT_THROW(server::takeRequest(bytes), std::runtime_error);
  }
}

TEST_F(HttpTest, IdleConnectionsMakeRoomForOthers) {
  const std::string address = answer([](const server::Request&) { return server::Response{}; });
  sockaddr_in door{};
  door.sin_family = AF_INET;
  door.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  door.sin_port = htons(static_cast<uint16_t>(std::stoi(address.substr(address.rfind(':') + 1))));
  std::vector<int> idle(server::Sockets::maxPeers + 10);
  for (int& file : idle) {
    file = ::socket(AF_INET, SOCK_STREAM, 0);
    ASSERT_EQ(::connect(file, reinterpret_cast<sockaddr*>(&door), sizeof(door)), 0);
    sockets->step(1);
  }
  EXPECT_EQ(ask({.url = address}).status, 200);
  EXPECT_EQ(sockets->peers().size(), server::Sockets::maxPeers);
  for (int file : idle) ::close(file);
}

}  // namespace
}  // namespace engine
