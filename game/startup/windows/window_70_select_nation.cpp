/*
 * Lets the player look through the nations page by page, and carries a choice through to the
 * server. OnChoose packs the nation into an event and gives it to the nation box, which posts it
 * back when the player agrees; OnConfirmed then sends the request. The reply stores the new nation
 * and posts the closing event, on which OnChosen leads into the city after a first choice or
 * reloads the game after a change. IsFirstChoice tells the two cases apart by the current scene,
 * so it has to be asked before that scene is replaced.
 */
#include "game/startup/windows/window_70_select_nation.h"

#include <algorithm>
#include <iterator>
#include <memory>
#include <string>

#include "game/common/events.h"
#include "game/common/flip_x.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/spine_figure.h"
#include "game/common/stringutils.h"
#include "game/common/warnings.h"
#include "game/guide/scenes.h"
#include "game/player/config_models.h"
#include "game/player/services.h"
#include "game/startup/opening.h"
#include "host/commands.h"
#include "host/config_table.h"
#include "host/data/enemy_city.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/net/network.h"
#include "host/platform.h"
#include "host/scene.h"
#include "host/scheduler.h"

namespace {

struct NationPage {
  int nation;
  std::int64_t hero;  // who stands for it
};
// The order is that of the pages, not of the nation numbers: page 2 shows nation 5. Code that
// holds a page must go through this table to get a nation.
constexpr NationPage kPages[] = {{1, 3006}, {2, 3010}, {5, 3007}, {4, 3011}, {7, 3012}, {6, 4007}};
constexpr int kPageCount = std::size(kPages);
// An index into kPages and not a nation number, so it stands for nation 6. It has to move along
// when the table is reordered.
constexpr int kComingSoon = 5;  // can be looked at, not chosen

// Otherwise the player changes the nation.
bool IsFirstChoice() { return GetCurSceneType() == SCENE_TYPE::SCENE_SELECT_NATION; }

// A hero missing from the table gets a path made from the ID: 3006 gives "spine_3006/spine_3006".
std::string GetSpinePath(std::int64_t hero) {
  if (const auto row = TD.getTable("ct_hero").row(hero)) return row->strValue("spine");
  const std::string name = "spine_" + ToText(hero);
  return name + "/" + name;
}

void RequestSelectNation(int nation) {
  // The server may know the choice though its answer got lost: another one would cost diamonds. A new login tells.
  const host::WaiterScope unanswered(std::make_shared<host::Waiter>([](host::RequestEnd end) {
    // Other ends of the request are left alone here; only a timeout leaves it open whether the
    // choice was booked.
    if (end == host::RequestEnd::kTimedOut) DataLibrary.GameReload(true);
  }));
  SendRequest(SelectNationRequest{nation}, [](const SelectNationReply* reply) {
    // Unreadable or without a nation, it tells as little as none.
    if (!reply || reply->nationType == 0) return DataLibrary.GameReload(true);
    // Stored before the closing event is posted, so whoever handles that event already finds the
    // new nation.
    DataPlayer.SetNationType(reply->nationType);
    // Asked before the event leads into the city, since a host may drop the old scene at once.
    const bool isOpen = WindowManager.GetCurrentWindowManager().IsWindowShow(WINDOW_TYPE::WINDOW_SELECTNATION_UI);
    // An open window answers this in OnChosen, which looks after the change of scene or the reload
    // itself. That is why the reload below is for a closed window only.
    PostEvent(EVENT_TYPE::e_event_nation_window_close);
    DataPlayer.SetChangeNationNum(reply->changeCount);
    // The window had gone in the meantime, and the city still shows the old nation.
    if (!isOpen) DataLibrary.GameReload(true);
  });
}

class WindowSelectNation : public WindowBase {
 public:
  void InitUI() override {
    AlignCenter();
    SetNeedMask(true);
    LoadLayout("select_country_ui.ani");
    PlaceAtX(root->At("left"), host::screen.safe.x);
    PlaceAtX(root->At("right"), GetScreenSize().width);
    // Opens a pair that EndHighUsage has to close exactly once.
    QWEnergyManager.beginHighUsagePair(HighEnergyPairType::HEPairType_UISelectNation);
    root->OnClick([this](const Ref<Node>& button) { OnButton(*button); });
    root->OnAnimationEnd("into", [] { PostEvent(EVENT_TYPE::e_event_trigger_event_enter_change_nation_ui); });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    root->playAnimation("into");
    DrawPage();
    // The same key is read before the opening video is shown, so a player who has come this far
    // isn't led through the video again.
    PreferencesStore.setBoolForKey(GetLookStartAnimationKey(), true);
    DataLibrary.GameLogAction("country_select_appear", "country_select_appear");
    OpenAgeWarningView();
  }

  bool OnDoEvent(const Event& event) override {
    if (event.GetEvent() == EVENT_TYPE::e_event_nation_message_back) {
      if (const auto* confirmed = event.As<event_nation_message_back>()) OnConfirmed(*confirmed);
    } else if (event.GetEvent() == EVENT_TYPE::e_event_nation_window_close) {
      OnChosen();
    }
    return true;
  }

  void OnClose() override { EndHighUsage(); }

 private:
  static void PlaceAtX(const Ref<Node>& node, double x) {
    // The x is meant on the screen, while a node's position counts in its parent's space, so it is
    // converted first.
    node->setPositionX(node->getParent()->convertToNodeSpace({x, 0}).x);
  }

  void DrawPage() {
    const std::string nation = GetNationName(kPages[page_].nation);
    root->setSkin(nation);
    PartAt(root, "desc_label")->setString(tr("loc_country_choose_tips"));
    PartAt(root, "wait_label")->setString(tr("loc_unavailable"));
    if (page_ == kComingSoon) {
      PartAt(root, "loc_country_name")->setString(tr("loc_unavailable"));
      PartAt(root, "expect_label")->setString(tr("loc_unavailable"));
    } else {
      DrawNation(nation);
    }
    PartAt(root, "icon3_label")->setString(tr("loc_elite_army"));

    const bool first = IsFirstChoice();
    // A first choice can't be put off: both the button and the back key are taken away. When
    // changing, the player may leave without choosing.
    PartAt(root, "BackAnim")->setVisible(!first);
    SetAcceptBackKey(!first);
    PartAt(root, "pageBtnNode")->setSkin(first ? "first" : "ordinary");
    DrawPageButtons();
    DrawHero();
  }

  void DrawNation(const std::string& nation) {
    PartAt(root, "confirmAnim")->setSkin("yellow_kc1");
    PartAt(root, "confirmAnim/btn_label")->setString(tr("loc_choose"));
    PartAt(root, "loc_country_name")->setString(tr("loc_country_name_" + nation));
    PartAt(root, "icon1_label")->setString(tr("loc_nation_choose_hero"));
    PartAt(root, "icon1_desc_label")->setString(Local::GetCommanderName(kPages[page_].hero));

    const Ref<ConfigRow> gift = GetCountryGiftCfg(kPages[page_].nation);
    const Ref<Node> talent = PartAt(root, "icon2_desc_label");
    // Without a gift row there is nothing to format, so general texts are shown instead.
    if (!gift) {
      PartAt(root, "icon2_label")->setString(tr("loc_unavailable"));
      talent->setString(tr("loc_nation_choose_talent"));
      return;
    }
    std::vector<std::string> values = GetCountryGiftValue(gift->intValue("buff_id"));
    // The text below takes exactly two values. Missing ones are filled up with empty strings, so
    // that reading values[1] stays within the vector, and further ones are cut off.
    values.resize(2);
    PartAt(root, "icon2_label")->setString(tr(gift->strValue("gift_name")));
    talent->SetRightToLeft(Is_FlipX);
    talent->setString(tr(gift->strValue("gift_des"), {values[0], values[1]}));
  }

  void DrawPageButtons() {
    for (int page = 0; page < kPageCount; ++page) {
      // The nodes count from 1, so page 0 has the node page01.
      const Ref<Node> button = PartAt(root, "pageBtnNode/page0" + std::to_string(page + 1));
      if (page == page_) {
        button->playAnimation("Selected");
      } else {
        button->playLoop("Push");
      }
    }
  }

  void DrawHero() {
    const Ref<Node> symbol = PartAt(root, "symbolNode");
    const Ref<Node> place = symbol->getParent();
    const std::string path = GetSpinePath(kPages[page_].hero);
    // The symbol stands in when there is no figure. Otherwise it stays hidden and only lends the
    // figure its anchor and position.
    symbol->setVisible(path.empty());
    if (path.empty()) return RemoveSpineFigure(place);
    const auto figure = ShowSpineFigure(place, path, "idle1", -1);
    figure->setAnchorPoint(symbol->getAnchorPoint());
    figure->setPosition(symbol->getPosition());
    AddSpineTexture(path + ".png");
  }

  void OnButton(const Node& button) {
    if (button.buttonType() == "nation") {
      // An ID that isn't a number becomes -1 and is dropped by the range check, which also comes
      // before the value is narrowed to int.
      const std::int64_t page = ToWholeNumber(button.buttonID()).value_or(-1);
      if (page >= 0 && page < kPageCount) TurnTo(static_cast<int>(page));
    } else if (button.buttonType() == "back") {
      GoBack();
    } else if (button.buttonType() == "normalBtn") {
      OnChoose();
    }
  }

  void TurnTo(int page) {
    // A tap on the page already shown only sets the looks of the buttons again, without the
    // turning animation or a new drawing.
    if (page == page_) return DrawPageButtons();
    page_ = page;
    root->playAnimation("cut");
    DrawPage();
  }

  void OnChoose() {
    const int nation = kPages[page_].nation;
    if (page_ == kComingSoon) return;
    // Only a change can meet the player's own nation; a first choice passes this test whatever the
    // stored nation is.
    if (!IsFirstChoice() && nation == DataPlayer.GetNationType()) {
      return WarnKey("loc_countrychange_info3");
    }
    if (DataPlayer.IsLevelUpSth()) {
      return WarnKey("loc_change_nation_limited");
    }
    DataCountRecord.saveGuideStepValue(3);
    event_nation_message_back confirmed;
    confirmed.nationId = nation;
    // Marks the event as coming from this choice. OnConfirmed sends no request for an event with
    // another mark.
    confirmed.operationId = EVENT_TYPE::e_event_select_nation;
    event_select_nation_box box;
    // The box writes the cost into this object and posts it when the player agrees, so the nation
    // comes back together with its price.
    box.m_pOkEvent = MakeRef<event_nation_message_back>(confirmed);
    OpenWindow(WINDOW_TYPE::WINDOW_NATION_BOX_UI, box);
  }

  void OnConfirmed(const event_nation_message_back& confirmed) {
    DataCountRecord.saveGuideStepValue(4);
    if (confirmed.operationId != EVENT_TYPE::e_event_select_nation) return;
    DataPlayer.saveGuideValueToServer(2);
    RequestSelectNation(confirmed.nationId);
    DataLibrary.GameLogAction("click_selcet_country", "click_selcet_country");
  }

  void OnChosen() {
    for (const NationPage& page : kPages) {
      // Gives back the sprite frames of all the nations, not just those of the page shown last.
      YXAnimManager.unuseSpriteframesFromPath("ui_" + GetNationName(page.nation));
    }
    if (IsFirstChoice()) {
      // The data of the city is loaded and the player's reload asked for before the scene is
      // replaced.
      DataPlayerCity.Instance().LoadLevelData();
      PushPlayerReload();  // the server may build the city with the choice
      EndHighUsage();
      SceneManager.ReplaceScene(SCENE_TYPE::SCENE_MAIN_CITY);
    } else {
      host::timers.Once(0.01, [] { DataLibrary.GameReload(true); });  // also when the player leaves at once
    }
  }

  void EndHighUsage() {
    // Both OnChosen and OnClose come here. The flag makes the second call do nothing, so the pair
    // isn't ended twice.
    if (!highUsage_) return;
    highUsage_ = false;
    QWEnergyManager.endHighUsagePair(HighEnergyPairType::HEPairType_UISelectNation);
  }

  int page_ = 0;
  bool highUsage_ = true;  // the hint is given when the window is built
};

const RegisterWindow<WindowSelectNation> kSelectNation(WINDOW_TYPE::WINDOW_SELECTNATION_UI);

}  // namespace

std::int64_t GetNationHero(int nation) {
  // Searches by nation number rather than by page: nation 5 is found at page 2 and gives hero
  // 3007.
  const auto* page = std::ranges::find(kPages, nation, &NationPage::nation);
  return page == std::end(kPages) ? 0 : page->hero;
}
