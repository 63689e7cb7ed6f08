#pragma once

#include "engine/network/http.h"
#include "engine/network/message_socket.h"

// The machine's own network, which a run has until another is put in its place.
namespace engine {

std::unique_ptr<Http> makeRealHttp();
Ref<TCPSocket> makeRealSocket(const std::string& host, int port);

}  // namespace engine
