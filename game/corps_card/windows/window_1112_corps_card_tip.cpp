/*
 * Shows who holds a tapped point and offers a look at his city or an attack. The opener passes a
 * CorpsCardTipParam with the button, the point and its side; OnOpenWindow keeps it in param_, from
 * which the drawing, the placing and both buttons read. An attack is requested only if the point
 * still has score and the player has attempts left.
 */
#include "game/corps_card/windows/window_1112_corps_card_tip.h"

#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/warnings.h"
#include "game/corps/data_corps.h"
#include "game/player/player_icons.h"
#include "game/player/profile.h"
#include "game/tips/tip_placement.h"
#include "host/data/player.h"
#include "host/ui/node.h"

namespace {

constexpr char kEnemy[] = "btn2";

class WindowCorpsCardTip : public WindowBase {
 public:
  void InitUI() override {
    SetZOrderLayer(2);
    LoadLayout("corps_rockover_battle_build_details_tips.ani");
    SetCloseableMask(true);
    SetClickBoundBox({});  // any touch closes it
    root->At("attack_anim/btn_label")->setString(tr("loc_corps_table_button_attack"));
    root->OnClick([this](const Ref<Node>& button) {
      if (!param_.palyerData || !param_.palyerData->player) return;
      if (button->buttonType() == "zhencha") RequestVisitOtherCity(param_.palyerData->player->playerId, kCardMapWindow);
      if (button->buttonType() == "gongji") Attack();
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<CorpsCardTipParam>(param);
    // Checked before Show and Place, which dereference the holder and the button.
    if (!param_.palyerData || !param_.palyerData->player || !param_.parent) return GoBack();
    root->playAnimation("Animation");
    Show(*param_.palyerData->player);
    Place();
  }

 private:
  void Show(const PlayerSimpleRecord& holder) {
    UpdatePlayerHeadAndFrame(
        root->At("player_head_anim"), holder.headIcon.cfgId, holder.headFrame.cfgId, "", holder.nation);
    UpdateAllianceIconAndName(root->At("badge_corps"), root->At("corps_name"), param_.alliData.simple);
    root->At("name_label")->setString(holder.name);
    root->At("fighting_capacity")->setString("{T=rich/icon_fighting_capacity_12.png} " + ToText(holder.power));
    const Ref<Node> label = root->At("view_anim/btn_label");
    label->setString("");
    // The player's own id comes first: he belongs to his alliance too and would otherwise get the
    // skin for fellow members.
    if (DataPlayer.GetPlayerID() == holder.playerId) {
      root->setSkin("btn0");
    } else if (holder.alliId == gCorpsData.corpsId) {
      root->setSkin("btn1");
      label->setString(tr("loc_corps_table_button_visit"));
    } else {
      root->setSkin(kEnemy);
      label->setString(tr("loc_corps_table_button_detection"));
    }
    root->At("attack_anim")->setSkin(param_.palyerData->currScore == 0 ? "grey_xc1" : "red_xc1");
  }

  // Up and to the right of the building, unless it would leave the screen there.
  void Place() {
    const Point place = param_.parent->convertToWorldSpace({40, 30});
    const Ref<Node> board = root->At("board_node");
    const Size& size = board->getContentSize();
    const Size screen = GetScreenSize();
    MoveWithBoard(board, [&] {
      // The anchor is the corner of the board that lies on place. At x 900 with a width of 300 on
      // a screen 1100 wide, 1200 is too far, so the anchor's x is 1 and the board extends to the
      // left. The height is judged separately.
      board->setAnchorPoint(
          {place.x + size.width > screen.width ? 1.0 : 0.0, place.y + size.height > screen.height ? 1.0 : 0.0});
    });
    root->setPosition(place);
  }

  void Attack() {
    if (param_.palyerData->currScore == 0) return;
    if (GetCorpsCardAtkCount() == 0) {
      return WarnKey("loc_h3o_times_left_none");
    }
    // Copied out before GoBack, so the request doesn't depend on the closing window's param_.
    const CorpsCardTarget target{param_.palyerData->pointId, param_.palyerData->player->playerId};
    GoBack();
    RequestCorpsCardBattle(target);
  }

  CorpsCardTipParam param_;
};

const RegisterWindow<WindowCorpsCardTip> kTip(CorpsCardTipParam::kWindow);

}  // namespace
