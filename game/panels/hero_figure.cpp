/*
 * Fills a hero's place in a window with a background chosen by his nation and with either a spine
 * figure or a still portrait. The row's "spine" column decides between the two: when it is empty,
 * any earlier figure is removed.
 */
#include "game/panels/hero_figure.h"

#include "game/common/spine_figure.h"
#include "game/common/texture_pool.h"
#include "game/player/config_models.h"
#include "host/config_table.h"
#include "host/ui/window.h"

void ShowHeroBackground(const Ref<Node>& bg, const ConfigRow& hero) {
  const std::string name = "commander_bg_" + GetNationName(hero.int32Value("nation"));
  CommanderBGTexPool.ShowFrame(bg, name + "/" + name + ".png");
}

void ShowHeroFigure(WindowBase& window, const Ref<Node>& parent, const ConfigRow& hero, bool isFigureShown) {
  const Ref<Node> portrait = parent->At("commander_role");
  const std::string& spine = hero.strValue("spine");
  portrait->setVisible(spine.empty());
  if (spine.empty()) {
    RemoveSpineFigure(parent);
    // The picture may lie beside "commander_role" or inside it; the one beside it wins.
    const Ref<Node> beside = parent->Find("commander_portrait");
    const Ref<Node> picture = beside ? beside : portrait->At("commander_portrait");
    CommanderTexPool.ShowFrame(picture, hero.strValue("portrait"));
    portrait->setSkin("light");
    return;
  }
  const auto figure = ShowSpineFigure(parent, spine, "idle1", -1);
  // The figure takes over the hidden portrait's anchor and position.
  figure->setAnchorPoint(portrait->getAnchorPoint());
  figure->setPosition(portrait->getPosition());
  figure->setVisible(isFigureShown);
  window.AddSpineTexture(spine + ".png");
}
