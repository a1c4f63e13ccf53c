// GameScriptHandler, the bridge between host and layer: the layer sends its requests and translates its texts here, and
// installs the callbacks that the host calls. A callback that isn't installed gives no answer.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "host/city_records.h"
#include "host/ui/geometry.h"
#include "host/ui/node.h"

class GUIScrollSlider;
struct CommanderRecord;

struct DebugMenuEntry {
  int itemType = 0;  // 0 opens another group, 1 an item row, 2 a button row
  int data = 0;      // the group's state
  std::string dataStr;
};

// A message on its way to the server.
struct ServerRequest {
  std::string message;  // "Protocol2201"
  std::string bytes;

  int Number() const;  // 2201
};

// What came back: the number of the answer, the ID of the message, the encoded record.
using ReplyCallback = std::function<void(int type, int msgId, std::string_view data)>;

struct HostScriptHandler {
  // The reply comes in a later frame. A refused request has no reply: its callback is dropped, and
  // callbackOnResponseError is called.
  void sendRequest(const ServerRequest& request, ReplyCallback callback = {}, bool withOverlay = false);

  // Fills "{0}", "{1}" ... of the text for the key; a key without a text is returned as it is.
  std::string translate(const std::string& key, const std::vector<std::string>& args = {});
  Rect getSafeRect() const;
  std::optional<int> getBattleVersion() const { return battleVersion; }
  void setLockBuildingMenu(bool locked) { lockBuildingMenu = locked; }  // no other object can be selected

  std::optional<int> battleVersion = 1;
  bool lockBuildingMenu = false;

  // ---- Before login ----
  std::function<void(const std::string& channel)> callbackOnOpenWarning;
  std::function<void()> callbackOnOpenNotice;
  std::function<void()> callbackOnRequestNotice;

  // ---- Start and login ----
  std::function<void()> callbackOnGameInit;
  std::function<void()> callbackOnClearData;        // before each login
  std::function<void()> callbackOnGameReloadTable;  // resources were downloaded
  std::function<void()> callbackOnGameLoading;      // load the player's data, then post event 1000
  std::function<void()> callbackOnInitSelectNation;
  std::function<bool()> callbackIsReloadTextureAfterHotFix;

  // ---- Server ----
  std::function<void(int type, int msgId, std::string_view data, int state)> callbackOnResp;  // a push
  std::function<void(int type, int code)> callbackOnResponseError;  // type: the request's number + 10000

  // ---- Windows and frames ----
  std::function<void(int id)> callbackOnWindowClosed;
  std::function<void(int id)> callbackOnTopWindow;  // another window is the uppermost now
  std::function<void()> callbackOnFrameEnd;         // the windows are updated; the frame is about to be drawn

  // ---- Tutorial and battles ----
  std::function<void(int p1, int p2, int p3, int p4)> callbackPushTutorialState;
  std::function<void()> callbackOnClearUnforceGuide;
  std::function<void()> callbackOnPVEBattle;
  std::function<void()> callbackOnReplayEnd;
  std::function<std::vector<Ref<CommanderRecord>>()> callbackGetUserHeroes;

  // ---- The main city asks ----
  std::function<std::vector<CampEntry>()> callbackGetPlayerGarrisonHeroDatas;
  std::function<std::vector<EliteGarrisonRecord>()> callbackGetEliteArmyGrrrisonData;
  std::function<bool(int funcId)> callbackGetFunctionIsUnlock;
  std::function<int(std::int64_t buildId)> callbackHeroCampGarrisonState;
  std::function<int(std::int64_t buildId)> callbackHeroCampHeroIndex;
  std::function<bool()> callbackOnGetMailIconIsShow;
  std::function<bool()> callbackOnGetInstanceIconIsShow;
  std::function<int()> callbackOnGetShopIconState;
  std::function<int()> callbackOnGetEquipBuildingIconState;
  std::function<BubbleState()> callbackOnGetEliteArmyEquipState;
  std::function<BubbleState()> callbackOnGetSoldierEquipState;
  // Costs that may be absent. True when each fits its storage cap; otherwise a window has opened.
  std::function<bool(
      std::optional<double> gold, std::optional<double> wood, std::optional<double> oil, std::optional<double> iron)>
      checkResourceMaxLimit;
  std::function<bool()> callbackOnAirCommandIsMax;
  std::function<std::string()> callbackOnGetAirCommandAnimFileName;
  std::function<std::string()> callbackOnGetVisitAirCommandAnimFileName;
  std::function<int()> callbackOnGetAirCommandIconState;
  std::function<bool()> callbackIsArenaBattle;
  std::function<std::int64_t()> callbackOnGetPlayerCastleSkinId;
  std::function<std::int64_t()> callbackOnGetVisitCastleSkinId;
  std::function<std::vector<CampHeroRecord>()> callbackGetVisitHeroList;
  std::function<std::vector<EliteArmyEntry>()> callbackGetVisitEliteArmyList;

  // The attributes of buildings and troops, asked for where the host counts output. An absent ID is 0.
  std::function<std::int64_t(
      std::int64_t cfgId, int cfgType, bool isTrans, int infotipType, std::int64_t objId, std::int64_t modelId)>
      getBuildOrArmyInfoBase;
  std::function<double(double baseValue, int buffType)> getBuildOrArmyInfoBuff2;
  std::function<std::int64_t(std::int64_t cfgId, int cfgType, std::int64_t objId, std::int64_t modelId)>
      getBuildOrArmyFight;
  // Build queues, by number: 1 free, 2 diamond, 3 charge, 0 none.
  std::function<int()> getBuildIdleQueue;
  std::function<int(std::int64_t buildingId)> getBuildingState;  // the queue that works on the building
  std::function<int()> callbackMaxBuildTask;                     // how many queues can be used

  // ---- The main city commands ----
  std::function<void()> callbackOnGameCityInit;
  std::function<void(std::int64_t buildId)> callbackOpenHeroCampWindow;
  std::function<void(std::int64_t buildId, int pageType, int componentIdx)> callbackOpenEliteArmyWindow;
  std::function<void(std::int64_t buildId, int tabIndex, int equipPos)> callbackOpenSoldierEquipWindow;
  std::function<void(std::int64_t buildingId, int eventType)> callbackBuildTask;  // all queues are busy
  std::function<void()> callbackMainSceneOpenCloud;                               // the way back from the world map
  std::function<void()> callbackOnOpenInstanceList;
  std::function<void()> callbackOnOpenShopList;

  // ---- The developers' menu ----
  std::function<std::vector<DebugMenuEntry>(int state)> callbackDebugGroups;
  std::function<void(const Ref<GUIScrollSlider>& slider, const Ref<Node>& item, int state, int index)>
      callbackDebugMenuUpdate;
  std::function<void(int state)> callbackDebugMenuClick;
  std::function<void(const Ref<GUIScrollSlider>& slider, int levels)> GmPlayerLvUP;
  std::function<void(int level)> GmPlayerSetCityLv;
  std::function<void(const std::string& timeText)> SetServerTime;

  // ---- For files of your own to call ----
  // All others are called by files that you keep, by the layer's own menu, or by nobody.
  std::function<void(bool success, const std::string& message)> callbackOnMakePurchaseResult;
  std::function<void(int kind)> callbackOnADWatched;  // an advert was watched to its end
  // What the player's bonuses add to a building's output.
  std::function<std::int64_t(double baseValue, int infotipType, int cfgType)> getBuildOrArmyInfoBuff;
  // The tutorial's battle and its steps: 64 tells what alone can be built, and on which page of the building list.
  std::function<void()> callbackOnFirstBattle;
  std::function<bool(int action, int endOffset, const std::vector<std::string>& params)> callbackOnTriggerAction;
  // Paints a hero's head, such as over the building that he guards.
  std::function<void(
      const Ref<Node>& head, std::int64_t heroModelId, int star, int level, bool isAwake, const std::string& skinName)>
      callbackUpdateHeroHead;
};

extern HostScriptHandler GameScriptHandler;

namespace host {

// What the host knows about the layer before it has installed its callbacks.
struct Layer {
  void (*main)() = nullptr;        // boots it
  void (*at_startup)() = nullptr;  // its start-up list
};

}  // namespace host
