#pragma once
#include "PixelMaps/PixelMapsCanvas.h"

// The words that begin a line of a pixel map, and the function that draws each. The comment at a function lists its arguments,
// which follow the word on the line. Assets/ui/Pictures.md explains them, Assets/effects/README.md those of effects.
namespace PixelMaps {

const Shapes& Solids();  // bodies with a surface that takes light
const Shapes& Marks();   // flat lines and planes, letters, lamps
const Shapes& Scenes();  // trees, houses, walls; other pictures and figures
const Shapes& Changes(); // what is done to all that is drawn so far

// Effects: their lines end with colours, from the coldest to the hottest.
const Shapes& Smokes();
const Shapes& Splinters(); // drops, embers, pieces that fly and fall
const Shapes& Powers();    // rays, lightning, fire, waves; ice and serpents

}
