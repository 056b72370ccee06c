#pragma once
#include "UI/TextMaterial.h"

#include <span>

class PixelFace;
struct PixelPainter;
struct TextLayout;

// The tones of letters. A label takes the ink whose `For` is nearest to the label's colour.
struct LetterInk {
    Color For = Color::White();
    List<Color> Tones; // from the top of the letters to their foot, and one more for their sides; at least two
};

// What lies behind a line of letters. Lengths are dots.
struct LetterBand {
    Color Fill{0, 0, 0, 0};
    Color Shade{0, 0, 0, 0}; // of its lowest third
    Color Edge{0, 0, 0, 0};
    int Line = 0;     // the thickness of a band that only underlines the letters; 0: it lies behind them
    int Fray = 0;     // how far the bristles of the brush run out at its ends; 0: a straight board
    int Rays = 0;     // how far the rays stand out above and below it; 0: none
    int Sparks = 0;   // how many sparks rise from it
    int Flames = 0;   // how high the flames on it are; 0: none
    int Spikes = 0;   // how far the spikes of a star stand out, which then takes the place of the stroke
    int BulbStep = 0; // from one bulb to the next, along its edges; 0: none
    List<Color> Glow; // three tones of rays, sparks, flames and bulbs, from the rim to the middle
};

// For letters that stand over moving pictures. They lie on the grid, and have only the colours of their inks: they are never
// stretched, and never half transparent. When their label fades, they get a tone darker, and then vanish.
class StampedLetters : public TextMaterial {
public:
    List<LetterInk> Inks;
    int Depth = 0;         // how thick the letters are: their sides show below them
    bool Pops = false;     // letters that appear flash in their lightest tone
    bool IsThrown = false; // its letters climb to the right, within one heavy outline
    LetterBand Band;

    // What a label's colour and scale mean for its picture.
    struct Moment {
        std::span<const Color> Tones; // from top to foot. None: nothing shows.
        Color Side;
    };

    Vec2 Margin() const;                                              // the room that outline and band take round the letters
    Rect AreaOf(const PixelFace* face, const TextLayout& laid) const; // of the letters; on a band, with accents and tails
    Moment MomentOf(Color color, float scale) const;
    void PaintBand(const PixelPainter& pixels, Rect letters) const;
    void PaintLetters(const PixelPainter& pixels, const PixelFace& face, const TextLayout& laid, const Moment& moment) const;

    Ref<Material> Clone() const override;
};
