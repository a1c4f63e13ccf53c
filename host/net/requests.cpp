// What every request of the layer goes through, whatever carries it to the server.
#include <algorithm>
#include <charconv>
#include <optional>
#include <set>
#include <utility>

#include "host/call.h"
#include "host/net/current_waiter.h"
#include "host/net/describe_record.h"
#include "host/net/network.h"
#include "host/place.h"

namespace host {

namespace {

// Null while no scope has set one. WaiterScope swaps it and puts the former one back, so scopes
// must end in reverse order.
std::shared_ptr<Waiter> currentWaiter;

}  // namespace

void Waiter::Complete(RequestEnd end) {
  // The function is taken out before it runs: a nested call finds nothing to do, and Drop can't
  // destroy it while it is running.
  if (const auto complete = std::exchange(onComplete_, nullptr)) complete(end);
}

WaiterScope::WaiterScope(std::shared_ptr<Waiter> waiter) : before_(std::exchange(currentWaiter, std::move(waiter))) {}
WaiterScope::~WaiterScope() { currentWaiter = std::move(before_); }

namespace {

// Never destroyed: the last requests end with the program.
std::set<std::string>& UnderWay() {
  static auto& keys = *new std::set<std::string>();
  return keys;
}

}  // namespace

std::vector<Deed> ListDeeds(Deed deed) {
  std::vector<Deed> deeds;
  deeds.push_back(std::move(deed));
  return deeds;
}

std::vector<Deed> ListDeeds(Deed first, Deed second) {
  std::vector<Deed> deeds = ListDeeds(std::move(first));
  deeds.push_back(std::move(second));
  return deeds;
}

std::shared_ptr<DeedsUnderWay> DeedsUnderWay::Begin(std::vector<Deed> deeds) {
  // All deeds are checked before one is entered. With A under way, a request for A and B is
  // refused and leaves B free. An empty list always succeeds.
  if (std::any_of(deeds.begin(), deeds.end(), Has)) return nullptr;
  for (const Deed& deed : deeds) UnderWay().insert(deed.key);
  return std::shared_ptr<DeedsUnderWay>(new DeedsUnderWay(std::move(deeds)));
}

bool DeedsUnderWay::Has(const Deed& deed) { return UnderWay().contains(deed.key); }

void DeedsUnderWay::End() {
  // Empties deeds_ as well, so that a second End can't erase the key of a later request about the
  // same deed.
  for (const Deed& deed : std::exchange(deeds_, {})) UnderWay().erase(deed.key);
}

std::shared_ptr<Waiter> GetCurrentWaiter() { return currentWaiter; }

void CompleteCurrentWaiter(RequestEnd end) {
  // The copy keeps the waiter alive even if its function replaces the current one.
  if (const auto waiter = currentWaiter) Guarded("waiter", [&] { waiter->Complete(end); });
}

namespace {

// What a request remembers, so that its answer runs as if it had come at once: what the player wanted, and who waits.
class Asker {
 public:
  explicit Asker(bool isDeed) : isDeed_(isDeed) {}

  template <class Function> void Run(Function answer) const {
    const WishScope wished(wish_);
    std::optional<ResultScope> result;
    // Must follow WishScope, whose tap it reads. If tap 3 sent the request and tap 5 has opened
    // something since, the current tap becomes 3 and then 5, so the result isn't overtaken.
    if (isDeed_) result.emplace();
    const WaiterScope waiting(waiter_);
    try {
      answer();
    } catch (...) {
      CompleteCurrentWaiter(RequestEnd::kUnreadable);  // an answer whose handling failed won't call back either
      throw;
    }
  }

 private:
  bool isDeed_;
  Wish wish_;
  std::shared_ptr<Waiter> waiter_ = currentWaiter;
};

}  // namespace

}  // namespace host

int ServerRequest::Number() const {
  // Takes the first run of digits only: "Mail12Get3" gives 12. Without digits, or when they don't
  // fit an int, the number stays 0.
  const std::size_t digits = message.find_first_of("0123456789");
  int number = 0;
  if (digits != message.npos) std::from_chars(message.data() + digits, message.data() + message.size(), number);
  return number;
}

bool network_detail::Send(ServerRequest request, std::vector<host::Deed> deeds, const host::RecordTable& reply,
                          std::function<void(void* reply)> callback, bool overlay) {
  const bool isDeed = !deeds.empty();
  auto underWay = host::DeedsUnderWay::Begin(std::move(deeds));
  if (!underWay) {
    host::CompleteCurrentWaiter(host::RequestEnd::kRefused);
    return false;
  }
  // Made before the scope below, so that it remembers the caller's waiter and not the new one,
  // which would only complete itself.
  const host::Asker asker(isDeed);
  // sendRequest stores this waiter with the request. When the request is refused or times out, it
  // restores the caller's place, tap and waiter and completes that waiter.
  const host::WaiterScope refused(std::make_shared<host::Waiter>([asker](host::RequestEnd end) {
    asker.Run([end] { host::CompleteCurrentWaiter(end); });
  }));
  // The callback refers to the reply's table without copying it, so the table must outlive the
  // request.
  GameScriptHandler.sendRequest(
      request,
      [&reply, asker, callback = std::move(callback), underWay = std::move(underWay)](int, int, std::string_view data) {
        // Ended before the callback runs, so that the callback can send a request about the same
        // deed.
        underWay->End();
        const std::shared_ptr<void> record = reply.make();
        const bool isRead = MessageCodec::Read(reply, data, record.get());
        asker.Run([&] {
          if (callback) callback(isRead ? record.get() : nullptr);
          // After a readable answer, completing the waiter is left to the callback.
          if (!isRead) host::CompleteCurrentWaiter(host::RequestEnd::kUnreadable);
        });
      },
      overlay);
  return true;
}
