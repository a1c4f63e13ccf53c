#include "game/expedition/windows/window_488_expedition_battle_result.h"

#include <algorithm>

#include "game/battle/data_battle.h"
#include "game/battle/way_back.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/expedition/data_expedition.h"
#include "game/icons/item_icon.h"
#include "game/items/award.h"
#include "game/panels/war_result.h"
#include "game/player/config_models.h"
#include "game/tips/item_tips.h"
#include "host/config_table.h"
#include "host/data/enemy_city.h"
#include "host/platform.h"
#include "host/scene.h"

namespace {

class WindowExpeditionBattleResult : public WindowBase {
 public:
  void InitUI() override {
    AlignCenter();
    SetNeedMask(true);
    SetAcceptBackKey(false);
    LoadLayout("ui_battle_settle_accounts_expedition.ani");
    root->At("rewards_label")->setString(tr("loc_pve_hud_rewards_tips"));
    SetButtonText(ButtonAt(root, "fanhui"), tr("loc_back"));
    SetButtonText(ButtonAt(root, "jixu"), tr("下一关"));
    root->OnClick([this](const Ref<Node>& button) {
      const std::string& type = button->buttonType();
      if (type == "fanhui" || type == "jixu") QuitBattle(type == "jixu");
      if (type == "item") ShowTip(button);
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<ExpeditionResultParam>(param);
    ShowFloor();
    OfferNextLevel();
    const bool isWon = param_.starNum > 0;
    root->At("title_label")->setString(tr(isWon ? "loc_battle_pvp_win" : "loc_battle_pvp_lose"));
    DataCountRecord.recordPvpBattle(0);
    PlayWarOutcome(root, std::clamp(param_.starNum, 0, 3));
    items_.clear();
    GroupAt(root, "item")->setVisible(false);
    if (isWon) ShowPvpReward();
  }

  bool OnDoEvent(const Event& event) override {
    if (event.GetEvent() == EVENT_TYPE::e_event_fetch_player_data_done) GlobleFunc.RemoveWindowLoding();
    return true;
  }

 private:
  void ShowFloor() {
    const std::int64_t levels = Count(gExpeditionData.curExpeditionType);
    const auto level = TD.getTable("ct_expedition_information").row(gExpeditionData.curAttackLevelId);
    const std::int64_t floor = std::min(level ? level->intValue("order") : 0, levels);
    root->setSkin(floor == levels ? "expedition1" : "expeditio2");
    root->At("floor_label")->setString("通关第" + ToText(floor) + "层");
    root->At("prize_label")->setString("距离通关大奖:" + ToText(floor) + "/" + ToText(levels));
  }

  static std::int64_t Count(int type) { return std::ssize(GetExpeditionLevels(type)); }

  // The levels of a trial are numbered in a row; behind its last one another trial may begin.
  static void OfferNextLevel() {
    const std::int64_t next = gExpeditionData.curAttackLevelId + 1;
    const auto level = TD.getTable("ct_expedition_information").row(next);
    const bool isSameTrial = level && level->intValue("type") == gExpeditionData.curExpeditionType;
    gExpeditionData.nextAttackLevelId = isSameTrial ? next : 0;
  }

  void ShowPvpReward() {
    constexpr int kPlaces = 6;
    const auto result = gExpeditionData.battleResultData;
    const Ref<Award> award = result ? result->award : Ref<Award>();
    if (!award) return;
    items_ = award->items;
    if (std::ssize(items_) > kPlaces) items_.resize(kPlaces);
    const Ref<Node> panel = GroupAt(root, "item");
    panel->setVisible(!items_.empty());
    if (!items_.empty()) panel->setSkin("prop" + ToText(items_.size()));
    for (int i = 1; i <= kPlaces; ++i) {
      const Ref<Node> button = ButtonAt(root, "item", i);
      ShowButton(button, i <= std::ssize(items_));
      if (i > std::ssize(items_)) continue;
      const ItemRecord& item = items_[i - 1];
      UpdateItemIcon(GetButtonFace(button), {.row = GetItemById(item.itemId), .count = item.count}, false, "reward");
    }
    HandleRewardData(award);
  }

  void ShowTip(const Ref<Node>& button) {
    const int place = GetButtonNumber(*button);
    if (place < 1 || place > std::ssize(items_)) return;
    ShowItemTips(GetButtonFace(button), items_[place - 1].itemId);
  }

  void QuitBattle(bool isNextLevel) {
    if (SceneManager.IsSwitching()) return;
    gExpeditionData.isOpenNextArraying = isNextLevel;
    LeaveBattle();
  }

  ExpeditionResultParam param_;
  std::vector<ItemRecord> items_;  // that are shown
};

const RegisterWindow<WindowExpeditionBattleResult> kExpeditionBattleResult(ExpeditionResultParam::kWindow);

}  // namespace
