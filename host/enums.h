// The enumerations that the host shares with the layer, as namespaces of integer constants: the layer reopens some of
// them for members of its own (game/common/enums.h).
#pragma once

namespace SCENE_TYPE {
inline constexpr int SCENE_MAIN_CITY = 2;
inline constexpr int SCENE_BATTLE = 4;
inline constexpr int SCENE_WORLD_MAP = 5;
inline constexpr int SCENE_REPLAY = 7;
inline constexpr int SCENE_VISIT_CITY = 8;
inline constexpr int SCENE_CITY_LAYOUT = 11;
inline constexpr int SCENE_CORPS_BATTLE = 12;
inline constexpr int SCENE_SELECT_NATION = 13;
inline constexpr int SCENE_CORPS_CARD = 14;
inline constexpr int SCENE_SLG_UNION = 15;
inline constexpr int SCENE_SLG_KVK = 16;
inline constexpr int SCENE_SLG_CAPITAL = 18;
inline constexpr int SCENE_CORPS_BATTLE4 = 19;
}  // namespace SCENE_TYPE

namespace ENUM_GAME_DEF {
inline constexpr int GAME_CITY = 1;
inline constexpr int GAME_CITY_LAYOUT = 2;
inline constexpr int GAME_RESOURCE_POINT = 3;
inline constexpr int GAME_WORLD_MAP = 4;
inline constexpr int GAME_BATTLE = 5;
inline constexpr int GAME_OTHER = 6;
}  // namespace ENUM_GAME_DEF

namespace ENUM_BUILDING_MODEL_ID {
inline constexpr int BUILDING_MODEL_ID_Base = 1;
}  // namespace ENUM_BUILDING_MODEL_ID

namespace ENUM_SOUND_INDEX {
inline constexpr int MUSIC_CITY_HOME_USA = 7001;
inline constexpr int MUSIC_CITY_HOME_DEU = 7002;
inline constexpr int MUSIC_CITY_HOME_ENG = 7003;
inline constexpr int MUSIC_CITY_HOME_JAP = 7004;
inline constexpr int MUSIC_CITY_HOME_SOV = 7005;
inline constexpr int MUSIC_CITY_HOME_CHN = 7006;
inline constexpr int MUSIC_CITY_HOME_ME = 7007;
}  // namespace ENUM_SOUND_INDEX
