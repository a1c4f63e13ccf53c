// What something costs the player: whether he can pay it, and the booking of what he has paid. The server takes the
// same on its side.
//
// A button that costs something is three lines, the price, the request and the booking:
//
//   const auto payment = Cover({.gold = 500, .resume = {.useDiamond = ..., .useItem = ...}}, useDiamond);
//   if (!payment) return;  // a window tells him what is missing
//   RequestHeroStageUp(heroId, useDiamond, [payment] { payment->Book(); });
//
// Prices that a table gives are added up: Price().Add(row->intValue("cost"), row->doubleValue("price")).
#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "game/items/items.h"

// The events by which the window for missing resources lets the button's owner go on.
struct ResumeEvents {
  int useDiamond = 0;  // the player pays for what is missing in diamonds: Cover(price, true)
  int useItem = 0;     // items have brought it: Cover(price, false)
};

struct Price {
  double gold = 0, wood = 0, oil = 0, iron = 0;
  double diamonds = 0;
  double munition = 0, contribution = 0;
  std::vector<ItemCost> items;
  ResumeEvents resume = {};       // for gold, wood, oil and iron
  std::string noSourceText = {};  // a warning for missing items that nothing leads to

  // By the code that a table gives: a resource's, diamonds being 5 or 11, or else an item's ID.
  Price& Add(std::int64_t code, double amount);
  Price& Add(const std::vector<ItemCount>& cost);                 // as SplitItemRewards reads it from a table's text
  Price& Add(const std::map<std::int64_t, std::int64_t>& items);  // counts by item
};

bool CanPay(const Price& price);  // asks and opens nothing

// A price that the player can pay. It is booked once, by whoever holds a copy: what the client shows sinks by it, and
// never below nothing.
class Payment {
 public:
  explicit Payment(Price price) : due_(std::make_shared<std::optional<Price>>(std::move(price))) {}
  void Book() const;

 private:
  std::shared_ptr<std::optional<Price>> due_;
};

// Nothing when something is missing. He then sees where items are found, is offered diamonds, or covers what lacks of
// the four resources and goes on by the events. useDiamond: he has agreed to pay for that in diamonds, as many as lack
// now, since items may have covered a part. When it has become dearer than what he was shown, he is asked again.
std::optional<Payment> Cover(const Price& price, bool useDiamond = false);

// Books what a request has cost that asks nobody, or what its answer tells.
void Pay(const Price& price);
