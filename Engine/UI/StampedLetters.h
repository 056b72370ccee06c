#pragma once
#include "UI/TextMaterial.h"

#include <span>

class PixelFace;
struct PixelPainter;
struct TextLayout;

// What letters are painted with while their label's colour is nearest to `For`.
struct LetterInk {
    Color For = Color::White();
    List<Color> Tones; // from the top of the letters to their foot, and one more for their sides; at least two
};

// What lies behind a line of letters. Lengths are dots.
struct LetterBand {
    Color Fill{0, 0, 0, 0};
    Color Shade{0, 0, 0, 0}; // of its lowest third
    Color Edge{0, 0, 0, 0};
    int Line = 0;     // how thick it is where it only underlines them; 0: it covers all that lies behind them
    int Fray = 0;     // how far the bristles of the brush run out at its ends; 0: a straight board
    int Rays = 0;     // how far they stand out above and below it
    int Sparks = 0;   // how many rise from it
    int Flames = 0;   // how high it burns
    int Spikes = 0;   // how far they stand out: it is a burst, and no stroke
    int BulbStep = 0; // between the bulbs that chase round it
    List<Color> Glow; // three tones of all these, from the rim to the heart
};

// For letters that stand over moving pictures. They keep to the grid and to their inks: never stretched, never half clear.
// As their label fades they go a tone darker, then out.
class StampedLetters : public TextMaterial {
public:
    List<LetterInk> Inks;
    int Depth = 0;         // of the block that each letter is the face of
    bool Pops = false;     // as it comes, it flashes in its lightest tone
    bool IsThrown = false; // its letters climb to the right, within one heavy outline
    LetterBand Band;

    // What a label's colour and scale mean for its picture.
    struct Moment {
        std::span<const Color> Tones; // from top to foot. None: nothing shows.
        Color Side;
    };

    Vec2 Margin() const;                                              // that all of it takes round the letters
    Rect AreaOf(const PixelFace* face, const TextLayout& laid) const; // of the letters; on a band, with accents and tails
    Moment MomentOf(Color color, float scale) const;
    void PaintBand(const PixelPainter& pixels, Rect letters) const;
    void PaintLetters(const PixelPainter& pixels, const PixelFace& face, const TextLayout& laid, const Moment& moment) const;

    Ref<Material> Clone() const override;
};
