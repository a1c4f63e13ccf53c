// Throws bytes at the codec and at the layer's push handlers.
//
//   cmake --preset fuzz && cmake --build --preset fuzz && ./build/fuzz/fuzz/fuzz -max_total_time=60
//
// The first two bytes choose what reads the rest: 0 the codec itself, other numbers the push of that message number.
#include <cstdlib>
#include <string_view>

#include "game/startup/bootstrap.h"
#include "game/startup/modules.h"
#include "host/call.h"
#include "host/config_table.h"
#include "host/host.h"
#include "host/scene.h"
#include "host/script_handler.h"
#include "tests/host/coded_records.h"

extern "C" int LLVMFuzzerInitialize(int*, char***) {
  TD.Reset(false);
  host::Boot(kGameLayer);
  host::StartGame();
  SceneManager.ReplaceSceneNotLoading(SCENE_TYPE::SCENE_MAIN_CITY);
  host::Run(0.1);
  return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  if (size < 2) return 0;
  const int message = data[0] << 8 | data[1];
  const std::string_view bytes(reinterpret_cast<const char*>(data) + 2, size - 2);
  if (message == 0) {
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
