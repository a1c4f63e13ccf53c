/*
 * Draws the maze's cells from gDataMaze and turns touches into drags of the board or taps on
 * cells. Paint sets each cell to its present state, and on the way Bind ties the layout's boxes to
 * the rows of the current layer. PlayChanges then plays openings, hits and deaths over that
 * picture, so it has to follow a paint. The board keeps the boss's record from one paint to the
 * next, since the exit depends on it. Taps go to the callback given to Install, which must run
 * before anything else because it sets node_.
 */
#include "game/maze/windows/maze_board.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/player_text.h"
#include "game/common/utils.h"
#include "game/player/player_records.h"
#include "host/config_table.h"
#include "host/platform.h"

namespace {

constexpr int kColumns = 10, kRows = 6;
constexpr int kBarTag = 800;

int KindOf(const Ref<ConfigRow>& cell) { return cell->int32Value("npc_id"); }

bool IsItem(int kind) {
  return kind == MazeCellType::shovel || kind == MazeCellType::detector || kind == MazeCellType::map;
}

bool IsMonster(int kind) {
  return kind == MazeCellType::monster1 || kind == MazeCellType::monster2 || kind == MazeCellType::monster3;
}

void ShowStrength(const Ref<Node>& cell, const MazeCellState& state, bool isBoss) {
  // Removed before the checks below, so a cell that has lost its last strength also loses its bar.
  if (const auto old = cell->getChildByTag(kBarTag)) old->removeFromParent();
  if (state.anim == "slabstone" || state.progressCurNum <= 0) return;
  const Ref<Node> bar = Node::createNodeFromFile("reichtreasure_obstacle_progress_bar.ani");
  cell->addChild(bar, 0, kBarTag);
  const double share =
      GetShare(static_cast<double>(state.progressCurNum), static_cast<double>(state.progressMaxNum), 1);
  const Size full = bar->At("bar_bg")->getContentSize();
  bar->At("bar")->setContentSize({full.width * share, full.height});
  bar->At("number_label")->setString(ToText(state.progressCurNum) + "/" + ToText(state.progressMaxNum));
  bar->setSkin(isBoss ? "boss" : "ordinary");
}

// ---- What the members are told about each other's actions ----

void TellChange(int kind, bool isGone, const PlayerText& player) {
  if (!IsMonster(kind) && kind != MazeCellType::rock) return;
  struct Texts {
    const char *own, *others;
  };
  static constexpr Texts kMonster[] = {
      {"loc_maze_atk_succ_tips", "loc_maze_other_atk_succ_tips"}, {"loc_maze_atk_tips", "loc_maze_other_atk_tips"}};
  static constexpr Texts kRock[] = {{"loc_maze_remove_tips", "loc_maze_other_remove_tips"},
                                    {"loc_maze_remove_succ_tips", "loc_maze_other_remove_succ_tips"}};
  // Entry 1 is for a cell whose strength is used up, entry 0 for one that still has some.
  const Texts& texts = (IsMonster(kind) ? kMonster : kRock)[isGone ? 1 : 0];
  const auto row = GetMazeCellTypeCfgById(kind);
  const std::string name = row ? tr(row->strValue("name")) : "";
  std::string text;
  if (player == GetOwnName()) {
    text = tr(texts.own, {name});
  } else if (IsMonster(kind) && isGone) {
    text = tr(texts.others, {name, player});  // the one text that names the monster first
  } else {
    text = tr(texts.others, {player, name});
  }
  GlobleFunc.ShowNormalMessageOnMessageLayer(text);
}

void PlayChangeSound(int kind, bool isGone) {
  using namespace ENUM_SOUND_INDEX;
  struct Sounds {
    int gone, left;
  };
  static const std::map<int, Sounds> kSounds = {
      {MazeCellType::monster1, {MUSIC_DEAD_SOLDIER_2, MUSIC_FIRE_ARMY_BAZOOKA}},
      {MazeCellType::monster2, {MUSIC_DEAD_SOLDIER_2, MUSIC_FIRE_ARMY_BAZOOKA}},
      {MazeCellType::monster3, {MUSIC_FIRE_ARMY_MACHINE_GUN, MUSIC_FIRE_ARMY_BAZOOKA}},
      {MazeCellType::rock, {MUSIC_REMOVE_BUILD_STONE, sound_remove_build_stone}},
      {MazeCellType::shovel, {sound_pickup_shovel, sound_pickup_shovel}},
      {MazeCellType::map, {sound_pickup_map, sound_pickup_map}},
      {MazeCellType::detector, {sound_pickup_detector, sound_pickup_detector}}};
  const auto sounds = kSounds.find(kind);
  if (sounds != kSounds.end()) SoundManager.PlayEffect(isGone ? sounds->second.gone : sounds->second.left);
}

}  // namespace

void MazeBoard::Install(WindowBase& window, const Ref<Node>& node, TapCell tap) {
  constexpr int kAboveContent = 10;
  node_ = node;
  home_ = node->getPosition();
  node->changeFile("reichtreasure_map_ui.ani");
  for (const auto& part : node->getChildren()) {
    if (part->getName().starts_with("box")) part->setVisible(false);
  }
  node->OnClick([this, tap = std::move(tap)](const Ref<Node>& button) {
    const bool isSlab = button->buttonType() == "shiban";
    // A drag that ends on a button would otherwise count as a tap on it.
    if (isDragged_ || (!isSlab && button->buttonType() != "obstacle")) return;
    // The tag is the id that Bind has given to both buttons of the cell.
    const auto cell = GetMazeMapLevelCfg().row(button->getTag());
    if (!cell) return;
    button->getParent()->playAnimation("idle");
    tap(button, cell, isSlab);
  });

  const Size& screen = host::screen.size;
  const Ref<Node> finger = Node::create();
  finger->setContentSize(screen);
  finger->setAnchorPoint({0, 0});
  finger->setPosition(-screen.width / 2, -screen.height / 2);
  finger->SetTouchListener(
      {.began =
           [this](const Touch&) {
             // With no held place, Drag measures the first step from where the touch began.
             heldX_.reset();
             heldY_.reset();
             isDragged_ = false;
             return true;
           },
       .moved = [this](const Touch& touch) { Drag(touch); },
       .swallow = false});
  // Not swallowing touches is what lets the buttons below still get their clicks.
  window.addChild(finger, kAboveContent);
}

void MazeBoard::Open() {
  Forget();
  node_->setPosition(home_);
  heldX_.reset();
  heldY_.reset();
  isDragged_ = false;
}

// Without a bound layer, PlayChanges keeps its changes, so none is played on cells of the old
// layer.
void MazeBoard::Forget() { bound_.reset(); }

// A step that would reach the edge is skipped entirely, and added to the next one.
void MazeBoard::Drag(const Touch& touch) {
  // The least step is smaller than the tap limit: a finger moved by 5 shifts the board, yet its
  // touch still counts as a tap.
  constexpr double kLeast = 3, kReachX = 75, kReachY = 60;
  constexpr double kSteady = 10;  // up to here it is still a tap, as on lists
  const Point &finger = touch.location, &start = touch.startLocation;
  // Once set, it stays set until the next touch, even if the finger returns to its start. A move
  // of 6 by 8 is exactly 10 and still a tap.
  isDragged_ = isDragged_ || std::hypot(finger.x - start.x, finger.y - start.y) > kSteady;
  const double dx = finger.x - heldX_.value_or(start.x);
  const double dy = finger.y - heldY_.value_or(start.y);
  if (std::abs(dx) <= kLeast && std::abs(dy) <= kLeast) return;
  Point place = node_->getPosition();
  // The axes are checked apart, so the board can still slide along one edge. At 70 right of home,
  // a step of 10 would make 80 and is refused; heldX_ stays, so when the finger then goes back by
  // 20, dx is -10 and the board moves to 60.
  if (std::abs(place.x + dx - home_.x) < kReachX) {
    place.x += dx;
    heldX_ = finger.x;
  }
  if (std::abs(place.y + dy - home_.y) < kReachY) {
    place.y += dy;
    heldY_ = finger.y;
  }
  node_->setPosition(place);
}

// ---- Painting ----

void MazeBoard::Bind() {
  const std::pair layer(gDataMaze.levelId, gDataMaze.mapId);
  // Binding on every paint would hide damage numbers that are still playing.
  if (bound_ == layer) return;
  bound_ = layer;
  // The new layer may leave some of these boxes unused, and nothing else would hide them.
  for (const Cell& cell : cells_) cell.node->setVisible(false);
  cells_.clear();
  const auto& board = GetMazeMapCfgById(gDataMaze.mapId);
  for (int column = 0; column < kColumns; ++column) {
    for (int row = 0; row < kRows; ++row) {
      const auto cell = board.find({column, row});
      if (cell == board.end()) continue;
      // The box names give the row first, the table's key the column first: {3, 1} is box1_3.
      const Ref<Node> node = node_->At("box" + ToText(row) + "_" + ToText(column));
      const int id = cell->second->int32Value("id");
      cells_.push_back({cell->second, node, ButtonAt(node, "shiban"), ButtonAt(node, "obstacle")});
      const Cell& bound = cells_.back();
      bound.slabButton->setTag(id);
      bound.obstacleButton->setTag(id);
      const Ref<Node> obstacle = bound.GetObstacle();
      obstacle->playAnimation("idle");  // on the previous layer, something may have died here
      obstacle->At("num_anim")->setVisible(false);
    }
  }
}

void MazeBoard::Paint() {
  // PaintContent sets it again only if the boss's cell is open to view, so it never outlives its
  // layer.
  boss_ = {};
  const bool isInPlay = IsMazePass().state == MazePhase::kInPlay;
  node_->setSkin(isInPlay ? "ordinary" : "pass");
  if (!isInPlay) return;
  Bind();
  for (const Cell& cell : cells_) PaintCell(cell);
  // The cells come in column order, so the exit may be painted before the boss; hence the second
  // pass.
  for (const Cell& cell : cells_) {
    if (KindOf(cell.row) == MazeCellType::exit) PaintExit(cell);  // the boss is known now
  }
}

void MazeBoard::PaintCell(const Cell& cell) {
  const MazeCellState state = GetMazeCellStateById(cell.row);
  const bool isOpen = state.anim == "open_obstacle";
  cell.node->setVisible(true);
  cell.node->playAnimation(state.anim);
  // Change puts the mask over a dying cell; here it goes again.
  cell.node->At("mask")->setVisible(false);
  const Ref<Node> slab = cell.GetSlab(), obstacle = cell.GetObstacle();
  if (isOpen) {
    constexpr int kLastPose = -1;
    slab->playAnimation("open", kLastPose, true);
  } else {
    slab->setSkin(GetMazeCellUnlockSkin(cell.row->intValue("id")));
    slab->playAnimation("idle");
  }
  // Things seen through a slab can't be reached yet.
  cell.slabButton->setEnabled(!isOpen);
  cell.obstacleButton->setEnabled(isOpen);
  obstacle->setSkin(state.obstacleSkin);
  // A damage number that is still running is left alone, so a repaint doesn't cut it off.
  if (const Ref<Node> damage = obstacle->At("num_anim"); !damage->IsPlaying()) damage->setVisible(false);
  ShowStrength(cell.node, state, KindOf(cell.row) == MazeCellType::monster3);
  PaintContent(cell, state);
}

void MazeBoard::PaintContent(const Cell& cell, const MazeCellState& state) {
  const int kind = KindOf(cell.row);
  const bool isSeen = state.anim != "slabstone";
  const Ref<Node> obstacle = cell.GetObstacle();
  if (const Ref<Node> arrow = cell.node->Find("arrow_anim")) {
    arrow->setVisible(isSeen && IsItem(kind) && !state.isClear);
    arrow->At("tips_label")->setString(tr("loc_guide_treasure_prompt_tips"));
  }
  obstacle->setVisible(false);
  if (!isSeen || kind == MazeCellType::kongdi) return;
  if (kind == MazeCellType::monster3) {
    boss_ = GetMazeCellDataById(cell.row->intValue("id"));
    // With no record yet, the boss counts as alive.
    obstacle->setVisible(!boss_ || boss_->cellRemainHp > 0);
    return;
  }
  obstacle->playAnimation("idle");
  // The entrance stays in view even when it is clear; other things go once they are cleared.
  obstacle->setVisible(kind == MazeCellType::enter || !state.isClear);
}

void MazeBoard::PaintExit(const Cell& cell) const {
  if (GetMazeCellStateById(cell.row).anim == "slabstone") return;
  const Ref<Node> obstacle = cell.GetObstacle();
  obstacle->setVisible(true);
  // An empty boss_ means he is still covered or has no record, so the exit stays idle.
  obstacle->playAnimation(boss_ && boss_->cellRemainHp <= 0 ? "effect" : "idle");
}

// ---- Changes ----

void MazeBoard::PlayChanges() {
  if (!bound_) return;
  for (const MazeUpdateCellEntry& change : gDataMaze.updateCells) {
    const auto cell = std::ranges::find(cells_, change.dataId, [](const Cell& at) { return at.row->intValue("id"); });
    if (cell == cells_.end()) continue;
    // Under a slab, a change is only visible when whatever lies there has lost strength.
    const auto record = GetMazeCellDataById(change.dataId);
    if (record && record->block && change.diffHp == 0) continue;
    change.isOpen ? Reveal(*cell) : Change(*cell, change);
  }
  // Emptied only now, as the loop reads the list; left full, the next push would play the same
  // changes again.
  ClearMazeUpdateCell();
}

void MazeBoard::Reveal(const Cell& cell) const {
  const int kind = KindOf(cell.row);
  SoundManager.PlayEffect(ENUM_SOUND_INDEX::sound_remove_build_stone);
  cell.node->At("mask")->setVisible(false);
  cell.node->playAnimation(kind == MazeCellType::monster3 ? "open_boss" : "open_obstacle");
  if (kind == MazeCellType::kongdi) cell.GetObstacle()->setVisible(false);
}

void MazeBoard::Change(const Cell& cell, const MazeUpdateCellEntry& change) const {
  const int kind = KindOf(cell.row);
  // Read from the cell's present state, so if several changes to one cell wait, each is shown with
  // the final outcome.
  const bool isGone = GetMazeCellStateById(cell.row).progressCurNum == 0;
  const Ref<Node> obstacle = cell.GetObstacle();
  if (isGone) {
    // The paint just before has hidden what is beaten, so it has to show again for its dying
    // animation.
    obstacle->setVisible(true);
    cell.node->At("mask")->setVisible(true);  // until the next paint
  }
  obstacle->playAnimation(isGone ? "dead" : "effect");
  TellChange(kind, isGone, change.player ? change.player->name : "");
  PlayChangeSound(kind, isGone);
  if (change.diffHp == 0) return;
  const Ref<Node> damage = obstacle->At("num_anim");
  damage->setVisible(true);
  damage->At("number_label")
      ->setString(
          tr(kind == MazeCellType::rock ? "loc_maze_stone_cost_tips" : "loc_maze_hp_cost_tips", {change.diffHp}));
  damage->playAnimation("Animation");
}
