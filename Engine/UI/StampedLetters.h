#pragma once
#include "UI/TextMaterial.h"

// For letters that stand over moving pictures. Half clear they would turn to mud there: as they fade, they are flattened.
class StampedLetters : public TextMaterial {
public:
    Color BandColor{0, 0, 0, 0}; // of a stroke of the brush behind them

    Ref<Material> Clone() const override;
};
