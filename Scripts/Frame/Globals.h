#pragma once
#include "Core/Ref.h"

class GameInst;
class GameUI;
class GameData;
class GameServer;
class IPlatform;

// Through these, each subsystem reaches the others. They are set at start-up, and anew by a restart.
namespace GameCode {

inline Ref<GameInst> Game;
inline Ref<GameUI> UI;
inline Ref<GameData> Datas;
inline Ref<GameServer> Server;
inline Ref<IPlatform> Platform;

inline constexpr int UNASSIGNED = -1;
inline constexpr int NOTFOUND = -1;
inline constexpr int TEMPVAL = -2;

inline bool SkippedTutorial = false; // survives a restart

}
