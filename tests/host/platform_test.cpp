/*
 * Tries what the game asks of the device it runs on: payments, adverts, checks of typed text, a
 * folder for files and preferences that outlast a run, as well as a change of player and the
 * tutorial's progress. A test prepares the server, the store or the callbacks, calls the game's
 * interface, and where something is due later lets frames pass with Step or Run before it looks.
 * Much of this state is global, so the test that changes TMPDIR restores it.
 */
#include "host/platform.h"

#include <cstdlib>
#include <filesystem>
#include <set>
#include <thread>

#include "host/data/player.h"
#include "host/files.h"
#include "host/net/network.h"
#include "host/script_handler.h"
#include "host/store.h"
#include "tests/fixture.h"

class PlatformTest : public GameTest {};

TEST_F(PlatformTest, APaymentIsDoneThenToldThenDelivered) {
  std::vector<std::string> steps;
  GameScriptHandler.callbackOnMakePurchaseResult = [&](bool success, const std::string&) {
    steps.push_back(success ? "paid" : "refused");
  };
  server.onPay = [&](const std::string& order) { steps.push_back("delivered " + order); };
  DataLibrary.DoGameSDKPay("pack", [&] { steps.push_back("done"); }, false);
  // The call itself reports nothing. One step then does everything in a fixed order: the caller's
  // function, the result for the script, the delivery by the server.
  EXPECT_TRUE(steps.empty());
  EXPECT_TRUE(host::IsBusy()) << "another tap would pay again";
  Step();
  EXPECT_FALSE(host::IsBusy());
  EXPECT_EQ(steps, (std::vector<std::string>{"done", "paid", "delivered pack"}));

  EXPECT_TRUE(host::store.subscribedOrders.empty());

  steps.clear();
  host::store.isClosedUnpaid = true;
  DataLibrary.DoGameSDKPay("pack", [&] { steps.push_back("done"); }, true);
  Step();
  EXPECT_EQ(steps, (std::vector<std::string>{"done", "refused"}));
  // The refused pack isn't counted, nor is it listed as subscribed below, though it was asked for
  // with true as well; the card is listed without waiting for a step.
  EXPECT_EQ(DataLibrary.paidOrders.size(), 1u);
  DataLibrary.DoGameSDKPay("card", {}, true);
  EXPECT_EQ(host::store.subscribedOrders, std::vector<std::string>{"card"});

  DataLibrary.storePrices = {{"a", "4,99 €"}, {"b", "$9.99"}};
  EXPECT_EQ(DataLibrary.GetGamePayInfo(), "");
  DataLibrary.GameSDK_GetPayInfo({"b", "c"});
  EXPECT_EQ(DataLibrary.GetGamePayInfo(), R"({"products":[{"price":"$9.99","productId":"b"}]})");
}

TEST_F(PlatformTest, AnotherPlayerHasNothingOfTheOneBefore) {
  server.player = {.id = 1, .diamond = 500};
  host::LoadPlayerData();
  server.player = {.id = 2};
  host::LoadPlayerData();
  // The second record says nothing of diamonds, so 500 would remain here if a load merely wrote
  // over the fields it received.
  EXPECT_EQ(DataPlayer.GetDiamond(), 0);
}

TEST_F(PlatformTest, TheTutorialGoesOnWithoutTheSampleServersPlayer) {
  DataPlayer.guideValue = 2;
  DataPlayer.saveGuideValueToServer(5);
  EXPECT_EQ(DataPlayer.guideValue, 5);
  server.player = {.id = 1};  // has finished it
  host::LoadPlayerData();
  DataPlayer.saveGuideValueToServer(2);  // he changes his nation
  // With a player loaded, a save doesn't turn the progress back: it stands at 40 instead of
  // becoming 2.
  EXPECT_EQ(DataPlayer.guideValue, 40);
}

TEST_F(PlatformTest, AnAdvertIsToldWhenItHasBeenWatched) {
  int watched = 0;
  GameScriptHandler.callbackOnADWatched = [&](int kind) { watched = kind; };
  DataLibrary.GameSDK_ShowAD(1);
  Run(2.9);
  EXPECT_EQ(watched, 0);
  Run(0.2);
  EXPECT_EQ(watched, 1);

  // Another host's adverts may call back on a thread of their own, also while the frames have none, in the background.
  std::thread(host::ClaimThread).join();
  std::thread([] { host::Tell("advert watched", GameScriptHandler.callbackOnADWatched, 2); }).join();
  // Tell doesn't run the callback on the foreign thread, so watched stays 1 instead of becoming 2.
  // The step comes before the failure is looked for.
  Step();
  ExpectFailure("another thread");
  EXPECT_EQ(watched, 1);
}

TEST_F(PlatformTest, NamesAreChecked) {
  WordFilter.words = {"Darn"};
  EXPECT_TRUE(WordFilter.IsHaveInvalidWord("oh dARN it"));
  EXPECT_FALSE(WordFilter.IsHaveInvalidWord("oh dear"));
  EXPECT_TRUE(WordFilter.IsHaveUnaviliableWord("{C=#ff0000}red"));
  EXPECT_TRUE(WordFilter.IsHaveUnaviliableWord("two\nlines"));
  EXPECT_FALSE(WordFilter.IsHaveUnaviliableWord("Jürgen 王"));
  EXPECT_TRUE(WordFilter.IsHaveEmoji("gg \U0001F600"));
  EXPECT_FALSE(WordFilter.IsHaveEmoji("Jürgen 王"));

  const auto box = EditBox::create({100, 20});
  box->setNumeric(true);
  box->setMaxLength(3);
  // The sign, the letter and the space go first, which leaves 12345, and the limit of three then
  // makes 123. Cut to three characters before that, the text would end up as just 1.
  box->ChangeText("-1a2 345");
  EXPECT_EQ(box->getText(), "123");
}

TEST_F(PlatformTest, TheFolderForFilesIsAlwaysANewOne) {
  std::set<std::filesystem::path> made = {host::WritablePath()};
  const char* set = std::getenv("TMPDIR");
  // Copied, because the setenv calls below may invalidate what getenv returned; afterwards set
  // only tells whether there was a value at all.
  const std::string before = set ? set : "";
  for (const char* parent : {"", "/nowhere", "/tmp", "/tmp"}) {
    setenv("TMPDIR", parent, 1);
    host::SetWritablePath({});
    const auto folder = host::WritablePath();
    EXPECT_TRUE(std::filesystem::is_empty(folder)) << parent;
    EXPECT_TRUE(made.insert(folder).second) << parent;
  }
  set ? setenv("TMPDIR", before.c_str(), 1) : unsetenv("TMPDIR");

  // They are removed in the end, and one that a host has named is kept.
  const std::filesystem::path named = host::WritablePath().string() + "-named";
  std::filesystem::create_directory(named);
  host::SetWritablePath(named);
  host::RemoveTemporaryFolders();
  // remove returns true only if the folder was still there, so this line checks that it was kept
  // and also tidies it away.
  EXPECT_TRUE(std::filesystem::remove(named));
  for (const auto& folder : made) EXPECT_FALSE(std::filesystem::exists(folder)) << folder;
  host::SetWritablePath({});
}

TEST_F(PlatformTest, PreferencesLastInTheirFile) {
  const std::string file = host::WritablePath() / "preferences/game.json";
  const auto startAgain = [&](const std::string& keptIn) {
    host::Reset();
    PreferencesStore.KeepIn(keptIn);
  };
  startAgain(file);
  PreferencesStore.setBoolForKey("music", false);
  PreferencesStore.setIntegerForKey("seen", 3'000'000'000);
  PreferencesStore.setStringForKey("language", "de");
  PreferencesStore.setStringForKey("gone", "x");
  PreferencesStore.deleteValueForKey("gone");
  startAgain(file);
  // The default of true tells a kept false from a lost value.
  EXPECT_FALSE(PreferencesStore.getBoolForKey("music", true));
  EXPECT_EQ(PreferencesStore.getIntegerForKey("seen"), 3'000'000'000);
  EXPECT_EQ(PreferencesStore.getStringForKey("language"), "de");
  EXPECT_EQ(PreferencesStore.getStringForKey("gone", "none"), "none");

  PreferencesStore.setStringForKey("language", "en");
  host::Step();
  // Throws away what is in memory, so the step before must have written the file for "en" to be
  // found.
  PreferencesStore = {};  // the device ends the game without notice
  startAgain(file);
  EXPECT_EQ(PreferencesStore.getStringForKey("language"), "en");

  host::WriteFile(file, R"({"music": )");  // damaged: they begin anew
  startAgain(file);
  EXPECT_TRUE(PreferencesStore.getBoolForKey("music", true));

  startAgain(file + ".damaged/nowhere");  // below a file, not a folder: the game goes on without it
  PreferencesStore.setBoolForKey("music", false);
  // A value that can't be written still holds in memory while the game runs.
  EXPECT_FALSE(PreferencesStore.getBoolForKey("music", true));
}
