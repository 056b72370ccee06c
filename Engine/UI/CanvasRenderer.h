#pragma once

// Paints all live canvases over the picture of the cameras, from back to front.
class CanvasRenderer {
public:
    static void Draw();
};
