// A colour of a figure's palette that is opaque or clear says so. Any other alpha is one of these marks, by which the colour
// tells how it takes a tint. SpriteForge paints them into the palettes, and Tints.glsl reads them: the same text for both.

const int AirMark = 251;    // Lines in the air behind a body, and flames and steam on it. Drawn opaque; they are not of its shape.
const int SootMark = 252;   // Burning. Drawn opaque; a tint only warms it.
const int SparedMark = 253; // Keeps its own hue: a large figure, or the lit flesh of an enemy. Drawn opaque; only its shadows glow.
const int EdgeMark = 254;   // The outline of a silhouette, and its eyes and mouth.
const int ShadeMark = 240;  // What lies inside that outline. It has no colours of its own, only these four greys.

const int DeepGrey = 16;
const int DimGrey = 26;
const int HalfGrey = 36;
const int LitGrey = 66;
