// A colour in a figure's palette is opaque (alpha 255), clear (alpha 0), or has one of these marks in place of its alpha. The
// mark says how the colour takes a tint. SpriteForge writes the marks, and Tints.glsl reads them; both include this file.

const int AirMark = 251;    // Speed lines behind a body, flames and steam. Drawn opaque, but not part of the silhouette.
const int SootMark = 252;   // A burning or electrified figure. Drawn opaque; a tint only warms it.
const int SparedMark = 253; // A large figure, or an enemy's lit flesh. Drawn opaque; keeps its hue, and only its shadows glow.
const int EdgeMark = 254;   // The outline of a silhouette, and its eyes and mouth.
const int ShadeMark = 240;  // The inside of a silhouette. It has only the four greys below.

const int DeepGrey = 16;
const int DimGrey = 26;
const int HalfGrey = 36;
const int LitGrey = 66;
