// Messages travel as bytes, a few in each frame, to the sample server and back. The program's command "server" spoils
// none of them.
#include <algorithm>
#include <cstring>

#include "host/console.h"
#include "host/net/connection.h"
#include "host/net/describe_record.h"
#include "host/net/local_city.h"
#include "host/net/local_server.h"

struct Packet {
  std::int64_t number = 0;  // of a request and its answer; 0 for a push
  int code = 0;             // of a refusal; a push's state
  std::string message, bytes;
};
DESCRIBE_RECORD(Packet, (), (number, code, message, bytes))

namespace {

// One way of the connection. Before each message stands its size.
struct Way {
  void Send(const Packet& packet) {
    const std::string sent = MessageCodec::Encode(packet);
    const auto size = static_cast<std::uint32_t>(sent.size());
    bytes.append(reinterpret_cast<const char*>(&size), sizeof(size)).append(sent);
  }
  void Step() { come = std::min(bytes.size(), come + inFrame); }
  // The next message, once all of it has come.
  std::optional<Packet> Take() {
    std::uint32_t size = 0;
    if (come >= sizeof(size)) std::memcpy(&size, bytes.data(), sizeof(size));
    if (come < sizeof(size) + size) return {};
    const auto packet = MessageCodec::Decode<Packet>(bytes.substr(sizeof(size), size));
    bytes.erase(0, sizeof(size) + size);
    come -= sizeof(size) + size;
    return packet;
  }

  std::size_t inFrame, come = 0;
  std::string bytes;
};
Way toServer{20}, toGame{4000};

void SendPushes() {
  for (const auto& push : std::exchange(server.pushes, {})) toGame.Send({0, push.state, push.message, push.bytes});
}

void Serve() {
  SendPushes();
  toServer.Step();
  while (const auto request = toServer.Take()) {
    const LocalServer::Answer answer = server.Handle({request->message, request->bytes});
    toGame.Send({request->number, answer.kind == answer.kRefused ? answer.code : 0, "", answer.bytes});
    SendPushes();
  }
}

}  // namespace

void host::SendToServer(std::int64_t number, const ServerRequest& request) {
  Remember(server.requests, request);
  toServer.Send({number, 0, request.message, request.bytes});
}

void host::FetchFromServer() {
  server.DoPlanned();
  Serve();
  toGame.Step();
  while (const auto packet = toGame.Take()) {
    if (packet->number == 0) {
      TakePush(packet->message, packet->bytes, packet->code);
    } else if (packet->code != 0) {
      TakeRefusal(packet->number, packet->code);
    } else {
      TakeReply(packet->number, packet->bytes);
    }
  }
  local_city::Step();
}

void host::LeaveServer() {
  while (!toServer.bytes.empty()) Serve();
  server.pushes.clear();
  toGame = {toGame.inFrame};
}

void host::ResetServer() {
  server = {};
  toServer = {toServer.inFrame};
  toGame = {toGame.inFrame};
}

bool host::HasPushes() { return !server.pushes.empty() || !toGame.bytes.empty(); }
bool host::IsKeptWaiting() { return !toServer.bytes.empty(); }
