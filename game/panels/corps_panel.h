// What several of the alliance's windows show: an alliance, and the list of its members.
#pragma once

#include <cstdint>
#include <functional>
#include <set>
#include <string>
#include <vector>

#include "game/corps/alliance_records.h"
#include "host/ref.h"

class GUIScrollSlider;
class Node;

// ---- An alliance ----

std::string GetCorpsLanguageName(const std::string& languageCode);
// An alliance that hasn't chosen a country shows the first one; an unknown one changes nothing.
void ShowCorpsCountry(const Ref<Node>& picture, std::int64_t countryId);
// Emblem, name, power and the number of members; in the overseas version also language and country. The window itself
// shows the leader and the notice.
void ShowCorpsPanel(const Ref<Node>& panel, const Ref<AllianceRecord>& alliance);

// ---- Its members ----

struct CorpsMemberListParam {
  Ref<Node> window;
  std::function<std::vector<Ref<AllianceMemberRecord>>()> members;
  // The highest number of ordinary members. Absent for the player's own alliance, which lists members who are online
  // first; elsewhere the strongest come first.
  std::function<int()> maxNum;
  std::function<void(const Ref<AllianceMemberRecord>& member, const Ref<Node>& button)> click;
};

// The leader has his own panel. The others follow by title, two to a row, below a bar that opens and closes their
// group.
class CorpsMemberList {
 public:
  void Create(CorpsMemberListParam param);
  void OpenGroups() { closed_.clear(); }
  void Show(bool isKeepPosition = false);
  const Ref<AllianceMemberRecord>& GetLeader() const { return leader_; }  // the last one that was shown

 private:
  struct Row {
    int title = 0;                                // of a group's bar; 0: a row of members
    std::string count;                            // on the bar
    std::vector<Ref<AllianceMemberRecord>> pair;  // one or two
  };

  void AddGroup(int title, std::vector<Ref<AllianceMemberRecord>> group);
  std::string GetCountText(int title, int count) const;
  void ShowLeader() const;
  void ShowRow(const Row& row, const Ref<Node>& node) const;
  void Click(int index, const Ref<Node>& button);

  CorpsMemberListParam param_;
  Ref<GUIScrollSlider> list_;
  std::set<int> closed_;  // groups, by title
  std::vector<Row> rows_;
  Ref<AllianceMemberRecord> leader_;
};
