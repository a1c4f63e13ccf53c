// The class of the recruitment window.
//
//   window_402_heroes_recruit.cpp  opening, pools, the page's buttons, events
//   recruit_start.cpp              a draw: what can prevent it, its animation, its answer
//   recruit_lists.cpp              what can be drawn, and what others have drawn
//   special_recruit_page.cpp       the pages of the SS and SSS pools
#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "game/heroes/recruit.h"
#include "game/heroes/windows/roster/recruit_draws.h"
#include "game/heroes/windows/roster/special_recruit_page.h"
#include "host/ui/focus_layer.h"
#include "host/ui/window.h"

class ConfigRow;
class GUIScrollSlider;
struct ActivityRecord;

// How the window looks on a pool's page.
struct RecruitPoolLook {
  int poolId;
  const char* idle;  // of the root, while nobody draws
  const char* book;  // skin and animation; none on pages of their own
  const char *resourceBar, *broadcast;
};

class WindowHeroesRecruit final : public WindowBase {
 public:
  void InitUI() override;
  void OnOpenWindow(const WindowParam& param) override;
  bool OnDoEvent(const Event& event) override;
  void GoBack() override;

 private:
  // A row of the preview: a title, or up to six of what can be drawn.
  struct PreviewRow {
    int quality = 0;
    std::vector<Ref<ConfigRow>> drops;  // of ct_dropbag; none: a title
  };
  // The advert that pays for a draw today.
  struct Advert {
    std::int64_t id = 0;
    int watched = 0, claimed = 0, limit = 0;
    bool IsReady() const { return claimed < watched; }  // one was watched, and its draw is left
  };
  struct Draw {
    int recruitType = 0;
    std::optional<RecruitCost> cost;
  };

  // ---- Pools ----
  bool IsBookPage() const { return selectPoolId_ <= RecruitPool::kLimited; }
  const RecruitPoolLook& GetLook() const;
  Ref<ConfigRow> GetPool() const;  // the shown one's row of ct_hero_recruit
  void BuildPoolList();
  void ShowTab(int poolId, const Ref<Node>& row);
  void TapTab(int poolId, YXButtonEvent event);

  // ---- The page ----
  void UpdateUI(bool isPush = false);
  void UpdateButtons();
  void UpdateFreeDraw();
  std::optional<Advert> FindAdvert() const;
  void UpdateFlipX();
  void OnUpdate();

  void OnButton(const Ref<Node>& button, YXButtonEvent event);
  void OpenWishList();
  void OpenActivity();
  void TakeActivity();  // refreshes its progress
  void ReportActivityEnd();

  // ---- A draw ----
  void RecruitHeroes(int recruitType);
  bool SpendAdvert();  // false: the draw has to wait for one
  void TellItemsShort(const RecruitCost& cost);
  bool IsWithinDailyCap(int draws) const;
  void StartDraw(const Draw& draw);
  void SendDraw(const Draw& draw);
  void ReturnToIdle();

  // ---- Lists ----
  void BuildPreview();
  void ShowPreviewRow(const PreviewRow& entry, const Ref<Node>& row);
  void ShowDropTip(const ConfigRow& drop, const Ref<Node>& button);
  void CreateLists();
  void UpdateBroadcast();

  int selectPoolId_ = RecruitPool::kOrdinary;
  std::vector<int> pools_;  // that have a tab
  bool isPreview_ = false;
  bool skipAnimation_ = false;

  Ref<Node> mainPage_, previewPage_;  // of the pools with a book
  std::optional<FreeDrawTimer> freeDraw_;
  std::optional<Advert> advert_;
  bool isAdvertSpent_ = false;      // the button for one draw uses a watched advert, and looks free
  std::optional<Draw> playedDraw_;  // sent when the book has opened

  Ref<ActivityRecord> activity_;  // rewards the number of draws; known after the first result
  bool isActivityEndReported_ = false;

  std::vector<PreviewRow> preview_;
  std::int64_t dropWeight_ = 0;  // of all that can be drawn
  std::vector<RecruitLogEntry> broadcast_;
  Ref<Node> measure_;  // an unseen row of the broadcast
  Ref<GUIScrollSlider> tabs_, previewList_, broadcastList_;
  SpecialRecruitPage ssPage_, sssPage_;
  Ref<FocusLayer> focusLayer_;  // while the guide points at a button here, the others don't respond
};
