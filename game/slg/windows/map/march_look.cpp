// What marches look like on the map.
#include "game/battle/battle_units.h"
#include "game/common/localization.h"
#include "game/common/logger.h"
#include "game/icons/hero_icons.h"
#include "game/player/config_models.h"
#include "game/slg/windows/map/slg_map.h"
#include "host/config_table.h"

// The card's own skin is the caller's choice.
void WindowSLGUnionMap::UpdateHeroHead(const Ref<Node>& cardAnim, const BattleHeroRecord& heroData) {
  const auto model = GetHeroCfgById(heroData.modelId);
  if (!model) {
    logger.debug("a march has an unknown hero: %s", ToText(heroData.modelId).c_str());
    return;
  }
  cardAnim->At("head_card_icon")->changeTextureName("hero_head_icon_square/" + ToText(heroData.modelId) + ".png");
  const std::string frame =
      GetHeroCardFrameSkinName(static_cast<int>(model->intValue("quality")), heroData.star, heroData.awaken);
  cardAnim->At("frame_bottom")->setSkin(frame);
  cardAnim->At("quality_frame_anim")->setSkin(frame);
  if (const auto troops = cardAnim->Find("troops_number_label")) troops->setVisible(false);
}
