// A line-up that shows a new hero before the server has answered, so that the player can place the next one at once.
//
//   const auto answered = gOreData.attackList.Save(heroes);
//   const UndoIfRefused undo([answered] { answered(false); });
//   SendRequest(request, undo.Unless([answered] { answered(true); }));
//
// Each save sends the whole line-up. What shows is the last one still on its way or, if there is none, the last one
// that the server has accepted.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <vector>

// Hero by camp building; 0: none. It has to outlive the answers.
class FormationAhead : public std::map<std::int64_t, std::int64_t> {
 public:
  using Heroes = std::map<std::int64_t, std::int64_t>;
  using Heroes::Heroes;
  using Heroes::operator=;  // only while no save is on its way

  // Shows heroes that are about to be sent. Call the result with whether the server has accepted them.
  std::function<void(bool isAccepted)> Save(const Heroes& heroes);
  // Call this when requesting the line-up from the server, and the result with its answer, which is ignored if the
  // player has changed the line-up in the meantime.
  std::function<void(const Heroes& heroes)> Fetch();
  void Take(const Heroes& heroes) { Fetch()(heroes); }  // a line-up pushed by the server
  void Drop(std::int64_t heroId);                       // a hero who is gone: no late answer brings him back

 private:
  void Show();

  Heroes accepted_;                                // while saves are on their way
  std::vector<std::shared_ptr<Heroes>> underWay_;  // in the order of sending
  int saves_ = 0;                                  // that were accepted
};
