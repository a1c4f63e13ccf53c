/*
 * Presents a support weapon in a popup and reports when it closes. Opening stores the model id
 * from the parameter, fills in picture, name and note from the weapon's row, then plays the
 * animation and the sound. OnClose posts the same id in an event, so a listener can tell which
 * weapon's presentation has ended.
 */
#include "game/air_command/windows/window_453_support_weapon_unlock.h"

#include "game/air_command/windows/air_parts.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/texture_pool.h"
#include "host/commands.h"
#include "host/config_table.h"
#include "host/platform.h"
#include "host/ui/window.h"

namespace {

class WindowSupportWeaponUnlock : public WindowBase {
 public:
  void InitUI() override { InitPopup("ui_skill_unlocker_ascend_commander.ani", Size{}); }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    weaponModelId_ = ReadParam<SupportWeaponUnlockParam>(param)->weaponModelId;
    root->At("name_label")->setString(tr("ct_weapon_unlock_title"));
    const Ref<Node> icon = root->At("skill_icon");
    icon->setSkin("super_weapon");
    icon->At("wenzi")->setString(tr("loc_base_upgrade_new"));
    // Without a row for this id the popup still opens and its closing is still reported; picture,
    // name and note are just not set.
    if (const auto weapon = GetSupportWeapon(weaponModelId_)) {
      CommanderTexPool.ShowFrame(icon->At("super_weapon_icon"), weapon->strValue("model_icon") + "_bg.png");
      root->At("desc_label")->setString(tr(weapon->strValue("namekey")));
      root->At("info_label")->setString(tr(weapon->strValue("note")));
    }
    root->playAnimation("appear");
    SoundManager.PlayEffect(ENUM_SOUND_INDEX::sound_support_weapon_unlock);
  }

  void OnClose() override {
    event_trigger_event_support_weapon_unlock_close command;
    command.m_newUnlockSupportWeaponId = weaponModelId_;
    PostEvent(command.Make());
  }

 private:
  // Kept from OnOpenWindow because OnClose gets no parameter to read it from.
  std::int64_t weaponModelId_ = 0;
};

const RegisterWindow<WindowSupportWeaponUnlock> kSupportWeaponUnlock(SupportWeaponUnlockParam::kWindow);

}  // namespace
