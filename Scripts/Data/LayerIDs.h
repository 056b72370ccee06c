#pragma once

// The layers of objects. Each camera draws some of them.
namespace LayerIDs {

inline constexpr int Default = 0;
inline constexpr int UI = 5;
inline constexpr int IgnoreTransition = 8; // stays visible over the wipe of the screen

}

// Drawn from the lowest to the highest. Actors are on Default.
namespace SortLayerIDs {

inline constexpr int Background_4 = -5;
inline constexpr int Background_3 = -4;
inline constexpr int Background_2 = -3;
inline constexpr int Background_1 = -2;
inline constexpr int Midground = -1; // the train, and the ball behind the hoop
inline constexpr int Default = 0;
inline constexpr int Foreground = 1;

}

// Tells the engine the names of the layers. Called once, before the first template is made.
void RegisterLayers();
