// How each window reacts to touches and to the back key, in one table. Add new windows here.
//
// A pop-up closes at a touch outside it; a modal one also dims what lies behind; a locked one has buttons to close it.
// A screen covers everything. A strip lets touches through to the scene.
#include <map>
#include <set>

#include "game/common/register_window.h"
#include "tests/fixture.h"

namespace {

// clang-format off
const std::map<std::string, std::set<int>> kKinds = {
    {"locked modal", {70, 450, 623, 821, 911, 1021, 1022, 1090, 1096, 1114, 1120}},
    {"locked modal, no back key", {471, 488, 1116, 1205}},
    {"modal",
      {62, 203, 209, 224, 300, 301, 302, 332, 340, 341, 342, 343, 401, 403, 410, 412, 414, 415, 416, 418, 419,
       420, 423, 424, 425, 426, 427, 428, 429, 431, 475, 476, 500, 510, 511, 512, 513, 514, 515, 516, 520, 521, 522,
       523, 524, 525, 526, 624, 625, 626, 627, 630, 631, 634, 635, 636, 637, 642, 645, 655, 664, 665, 666, 700, 701,
       702, 703, 704, 705, 706, 707, 708, 709, 711, 712, 713, 714, 716, 730, 737, 764, 916, 933, 947, 1005, 1006,
       1007, 1011, 1012, 1013, 1014, 1015, 1016, 1017, 1018, 1024, 1050, 1051, 1052, 1053, 1054, 1055, 1056, 1057,
       1058, 1080, 1092, 1093, 1094, 1095, 1101, 1102, 1103, 1104, 1115, 1121, 1122, 1123, 1124, 1223, 1224, 1225,
       1235, 1236, 1300}},
    {"modal, layer 11", {201, 221, 223, 667, 1233}},
    {"modal, layer 2", {422, 432}},
    {"pop-up",
      {207, 208, 210, 213, 216, 217, 218, 222, 225, 296, 297, 298, 299, 310, 322, 331, 351, 353, 354, 359, 406, 421,
       430, 451, 453, 462, 463, 464, 466, 467, 469, 482, 483, 484, 485, 489, 601, 602, 603, 604, 605, 606, 607, 608,
       621, 622, 628, 629, 638, 640, 644, 646, 647, 648, 649, 650, 651, 652, 653, 654, 660, 661, 662, 663, 710, 715,
       718, 731, 732, 733, 734, 736, 741, 742, 751, 755, 756, 757, 759, 760, 897, 955, 975, 1000, 1001, 1003, 1004,
       1010, 1023, 1097, 1203, 1204, 1206, 1207, 1208, 1222, 1226, 1227, 1228, 1229, 9007}},
    {"pop-up, layer 2", {639, 1091, 1100, 1112, 1202}},
    {"screen",
      {212, 219, 333, 350, 352, 400, 411, 413, 417, 460, 461, 465, 468, 480, 481, 486, 600, 641, 643, 717, 735, 750, 899, 1019,
       1020, 1113, 1220, 1221, 1230, 1231, 1232, 1234, 1237}},
    {"screen, layer 20, no back key", {970}},
    {"screen, no back key", {214, 402, 404, 405, 1002}},
    {"strip", {33, 41, 125, 205, 215, 455, 470, 620, 752, 753, 761, 909, 910, 919, 1110, 1111, 1117, 1200, 1201}},
    {"strip, layer 10", {206, 932}},
    {"strip, layer 2", {202, 231, 232}},
    {"strip, layer 2, no back key", {948}},
    {"strip, layer 20, no back key", {230}},
    {"strip, no back key", {200, 204, 211, 240, 241, 242, 243, 321, 452, 632, 633}}};
// clang-format on

std::string Describe(const WindowBase& window) {
  std::string kind = window.IsNeedMask()        ? window.CloseableMask ? "modal" : "locked modal"
                     : window.CloseableMask     ? "pop-up"
                     : window.TakesAllTouches() ? "screen"
                                                : "strip";
  if (window.GetZOrderLayer() != 1) kind += ", layer " + std::to_string(window.GetZOrderLayer());
  if (!window.IsAcceptBackKey()) kind += ", no back key";
  return kind;
}

TEST_F(GameTest, EachWindowIsOfTheKindThatTheTableTells) {
  Login();
  std::map<std::string, std::set<int>> kinds;
  constexpr int kDialog = 201, kSecondDialog = 223;  // two numbers of one class
  constexpr int kRebate = 953;                       // the test of the login's offers brings a page for it
  for (int id = 1; id < 10'000; ++id) {
    if (id == kRebate || !window_factory::Has(id)) continue;
    const auto window = window_factory::Create(id);
    window->InitUI();
    EXPECT_EQ(window->OnGetWindowType(), id == kSecondDialog ? kDialog : id) << "its class tells another number";
    kinds[Describe(*window)].insert(id);
  }
  for (const auto& [kind, ids] : kinds) {
    for (const int id : ids) {
      EXPECT_TRUE(kKinds.contains(kind) && kKinds.at(kind).contains(id)) << "window " << id << " is now: " << kind;
    }
  }
}

}  // namespace
