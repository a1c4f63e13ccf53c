// Throws bytes at the codec and at the layer's push handlers.
//
//   cmake --preset fuzz && cmake --build --preset fuzz && ./build/fuzz/fuzz/fuzz -max_total_time=60
//
// The first byte chooses what reads the rest: the codec itself, or one of the pushes.
#include <cstdlib>
#include <iterator>
#include <string_view>

#include "game/startup/bootstrap.h"
#include "game/startup/modules.h"
#include "host/call.h"
#include "host/config_table.h"
#include "host/host.h"
#include "host/scene.h"
#include "host/script_handler.h"
#include "tests/host/net/coded_records.h"

namespace {

constexpr int kCodec = 0;
constexpr int kMessages[] = {kCodec, 11100, 11101, 11122, 11180, 11181, 11200, 11201, 11206, 11301,
                             11330,  12601, 12602, 19991, 21140, 21182, 21183, 21186, 21188, 21189,
                             21280,  21281, 21282, 21283, 22970, 23360, 23361, 23362, 23401};

}  // namespace

extern "C" int LLVMFuzzerInitialize(int*, char***) {
  TD.Reset(false);
  host::Boot(kGameLayer);
  host::StartGame();
  SceneManager.ReplaceSceneNotLoading(SCENE_TYPE::SCENE_MAIN_CITY);
  host::Run(0.1);
  return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  if (size == 0) return 0;
  const int message = kMessages[data[0] % std::size(kMessages)];
  const std::string_view bytes(reinterpret_cast<const char*>(data) + 1, size - 1);
  if (message == kCodec) {
    if (const auto record = MessageCodec::Decode<CodedAll>(bytes)) {
      const std::string encoded = MessageCodec::Encode(*record);
      const auto again = MessageCodec::Decode<CodedAll>(encoded);
      if (!again || MessageCodec::Encode(*again) != encoded) std::abort();
    }
    return 0;
  }
  GameScriptHandler.callbackOnClearData();
  DispatchPush(message, 1, bytes, 0);
  host::Step();
  host::failures.clear();
  return 0;
}
