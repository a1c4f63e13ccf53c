// The server that runs in the same process, for the program and the tests.
//
// Features and tests register typed handlers; a request without one gets an empty reply. The requests can be read back.
//
//   server.On<OptMailRequest>([](const OptMailRequest& request) { return OptMailReply{...}; });
//   server.Refuse<ClaimRequest>(17);
//   server.On<BuyItemRequest>([](const BuyItemRequest&) -> ItemAwardReply { throw LocalServer::Refused(); });
//   server.Push(MailPush{...});
#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "host/net/codec.h"
#include "host/net/records.h"
#include "host/script_handler.h"

class LocalServer {
 public:
  struct Refused {  // thrown by a handler that refuses this one request
    int code = 1;
  };

  // What a handler returns: the reply, or nothing where that is an EmptyReply.
  template <class Request>
  using Returned =
      std::conditional_t<std::is_same_v<typename Request::Reply, EmptyReply>, void, typename Request::Reply>;

  template <class Request> void On(std::type_identity_t<std::function<Returned<Request>(const Request&)>> handler) {
    SetRule(Request::kMessage, Rule::kAnswer, 0, [handler = std::move(handler)](std::string_view bytes) {
      const auto request = MessageCodec::Decode<Request>(bytes);
      if constexpr (std::is_void_v<Returned<Request>>) {
        if (request) handler(*request);
        return std::string();
      } else {
        return request ? MessageCodec::Encode(handler(*request)) : std::string();
      }
    });
  }
  template <class Request> void Reply(typename Request::Reply reply) {
    On<Request>([reply = std::move(reply)](const Request&) { return reply; });
  }
  template <class Request> void Refuse(int code = 1) { SetRule(Request::kMessage, Rule::kRefuse, code); }
  template <class Request> void Lose() { SetRule(Request::kMessage, Rule::kLose); }
  template <class Request> void Garble() { SetRule(Request::kMessage, Rule::kGarble); }
  // Keeps the answers back until Release.
  template <class Request> void Hold() { held_[Request::kMessage] = true; }
  template <class Request> void Release() { held_.erase(Request::kMessage); }

  // What goes wrong with the next requests, in order, whatever their message.
  struct Trouble {
    enum Kind { kNone, kRefuse, kLose, kGarble, kAlter, kEmpty, kDelay } kind = kNone;
    // The code of a refusal, the seconds of a delay, or the seed of the damage; seed 0 makes the answer unreadable.
    double number = 0;
  };
  std::deque<Trouble> troubles;

  // Sends a push with the record's message number; a state other than 0 marks an unusual one.
  template <class Record> void Push(const Record& push, int state = 0) {
    PushBytes(Record::kMessage, MessageCodec::Encode(push), state);
  }
  void PushBytes(const std::string& message, std::string bytes, int state = 0);
  // For what the server does by itself after some time, such as ending a march.
  void After(double seconds, std::function<void()> work);

  // All requests of a kind so far, decoded.
  template <class Request> std::vector<Request> Sent() const {
    std::vector<Request> sent;
    for (const ServerRequest& request : requests) {
      if (request.message == Request::kMessage) sent.push_back(MessageCodec::Decode<Request>(request.bytes).value());
    }
    return sent;
  }
  template <class Request> int CountSent() const { return CountSent(Request::kMessage); }
  int CountSent(std::string_view message) const;  // for a message without a record

  std::deque<ServerRequest> requests;  // the latest ones, in order

  // What the host loads at login and on requestAllPlayerData.
  TRBGamePlayer player;
  std::vector<TRBBuilding> buildings;
  std::vector<TRBTechnology> technologies;
  std::map<std::int64_t, std::vector<TRBBuilding>> cities;  // of other players, for visits
  // What goes on in his city: host/net/local_city.h.
  struct Troops {
    std::int64_t armyModelId = 0;
    int count = 0;
  };
  std::map<std::int64_t, Troops> replacedTroops;  // by barracks: they return if the training of others is cancelled
  std::function<void(const TRBBuilding&)> onJob;  // work has begun or ended there: pushes the build queues
  std::function<void(std::int64_t)> onDiamonds;   // he has paid that many for an order
  // Sends the pushes of a login, the login push 11101 among them.
  std::function<void()> onLogin;
  // The store has been paid: the server pushes what was bought.
  std::function<void(const std::string& order)> onPay;

  // ---- For the network ----
  struct Answer {
    enum Kind { kReply, kRefused, kNone } kind = kNone;
    int code = 0;
    std::string bytes;
  };
  bool IsHeld(const ServerRequest& request) const { return held_.contains(request.message); }
  Answer Handle(const ServerRequest& request);

  struct PushedMessage {
    std::string message, bytes;
    int state;
    std::int64_t arrival;
  };
  std::deque<PushedMessage> pushes;
  void DoPlanned();  // once a frame

 private:
  struct Rule {
    enum Kind { kAnswer, kRefuse, kLose, kGarble } kind = kAnswer;
    int code = 0;
    std::function<std::string(std::string_view)> answer;
  };
  void SetRule(const char* message, Rule::Kind kind, int code = 0,
               std::function<std::string(std::string_view)> answer = {}) {
    rules_[message] = {kind, code, std::move(answer)};
  }

  std::map<std::string, Rule, std::less<>> rules_;
  std::multimap<std::int64_t, std::function<void()>> planned_;  // by server time
  std::map<std::string, bool, std::less<>> held_;
};

extern LocalServer server;
