// The tabs of the hero's window that aren't written yet.
#include "game/common/unbuilt.h"

#include "game/heroes/windows/detail/hero_detail.h"

namespace {

// Reports the name through NotBuilt, then returns a plain HeroDetailTab, so the caller still gets
// an object whose base methods it can call instead of a null pointer.
std::unique_ptr<HeroDetailTab> MakeEmptyTab(const char* name, WindowHeroDetail& window, const Ref<Node>& panel) {
  NotBuilt(name);
  return std::make_unique<HeroDetailTab>(window, panel);
}

}  // namespace

// A weak definition gives way at link time to an ordinary one with the same name and parameter
// types, without a duplicate symbol error.
[[gnu::weak]] std::unique_ptr<HeroDetailTab> CreateEquipTab(WindowHeroDetail& window, const Ref<Node>& panel) {
  return MakeEmptyTab("CreateEquipTab", window, panel);
}
[[gnu::weak]] std::unique_ptr<HeroDetailTab> CreateSkinTab(WindowHeroDetail& window, const Ref<Node>& panel) {
  return MakeEmptyTab("CreateSkinTab", window, panel);
}
[[gnu::weak]] std::unique_ptr<HeroDetailTab> CreateAwakeTab(WindowHeroDetail& window, const Ref<Node>& panel) {
  return MakeEmptyTab("CreateAwakeTab", window, panel);
}
[[gnu::weak]] std::unique_ptr<HeroDetailTab> CreateWeaponTab(WindowHeroDetail& window, const Ref<Node>& panel) {
  return MakeEmptyTab("CreateWeaponTab", window, panel);
}
