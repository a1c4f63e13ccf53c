// What pays, gives or changes something is asked for only once. SendRequest sees to that for most requests: it covers
// the screen until the answer comes, so that nobody taps again. A request that is sent quietly, or that more than a tap
// may send, says itself what it is about:
//
//   struct HeroStageUpRequest {
//     ...
//     host::Deed Once() const { return host::Deed("hero stage", heroId); }   // or a std::vector of them
//   };
//
// Once it is sent, no other request about the same deed goes out until its answer, its refusal or the time-out,
// whichever window asks: the other one counts as refused at once, and SendRequest returns false. The deed ends right
// before the reply's callback runs, which shows its windows whatever the player has opened since (host/place.h).
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace host {

// The kind of deed, and whom or what it is about. Two kinds of requests may share one.
struct Deed {
  template <class... About> explicit Deed(std::string_view kind, const About&... about) : key(kind) {
    ((key += ' ', key += Text(about)), ...);
  }
  std::string key;

 private:
  static std::string Text(const std::string& text) { return text; }
  static std::string Text(std::int64_t number) { return std::to_string(number); }
};

// What Once() returns, as a list.
inline std::vector<Deed> ListDeeds(std::vector<Deed> deeds) { return deeds; }
std::vector<Deed> ListDeeds(Deed deed);
std::vector<Deed> ListDeeds(Deed first, Deed second);

// The deeds of one request, while it is under way.
class DeedsUnderWay {
 public:
  // Empty when one of them is already under way.
  static std::shared_ptr<DeedsUnderWay> Begin(std::vector<Deed> deeds);
  static bool Has(const Deed& deed);

  ~DeedsUnderWay() { End(); }
  DeedsUnderWay(const DeedsUnderWay&) = delete;
  DeedsUnderWay& operator=(const DeedsUnderWay&) = delete;
  void End();

 private:
  explicit DeedsUnderWay(std::vector<Deed> deeds) : deeds_(std::move(deeds)) {}

  std::vector<Deed> deeds_;
};

}  // namespace host
