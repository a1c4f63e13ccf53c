// Prices and amounts as rich text: a small picture and a number, which is red when the player can't pay.
//
// What is paid is named by a resource code, or by an item's ID above 100. Diamonds are 5 among the player's resources
// and 11 in pictures; the functions that build a text take both.
#pragma once

#include <cstdint>
#include <optional>
#include <string>

// ---- Colours of amounts ----

inline constexpr char kEnoughColor[] = "{C=#ffffff}";
inline constexpr char kShortColor[] = "{C=#ff201a}";      // more than the player has, in a price
inline constexpr char kIconShortColor[] = "{C=#ff6d5a}";  // the same on an icon

// ---- Pictures ----

// The picture for a "{T=...}" tag; empty for what has none, 5 included.
std::string GetResourcesIconPath(std::int64_t costId);
std::string GetResourcesIconPathByIdx(std::int64_t costId);  // takes 5 as diamonds
std::string GetResourcesSkinName(int resType);               // of a picture node, for codes 1 to 4; else empty

// ---- Prices. Only diamonds and items turn red; for other resources compare with GetPlayerResource ----

std::string GetResShowTxt2(std::int64_t costId, double count);      // picture and amount
std::string GetResShowTxtColor(std::int64_t costId, double count);  // the amount alone

// On a button, with any resource: red when the player has less of it.
std::string GetButtonPriceTxt(int resType, double count);

// ---- Given by the game's interfaces; nothing here calls them yet ----

std::string GetResShowTxt3(std::int64_t costId, double count);  // GetResShowTxt2 with an "x" in the middle

// A reward from config text, "id,count".
std::string GetResShowTxt(const std::string& reward);  // picture, "x" and the amount with its thousands
// What a month card gives each day: the key of a text and its argument. Empty for other items.
struct ItemResShowText {
  std::string key;
  double count = 0;
};
std::optional<ItemResShowText> GetItemResShowTxt(const std::string& reward);
