#pragma once
#include "Frame/ZintScript.h"
#include "Render/Material.h"

class SpriteRenderer;

// Colours a sprite whose pixels are numbers of colours: each row of the palette is another look.
class PalleteRenderer : public ZintScript {
public:
    Ref<Texture> LookupTex;
    Ref<Texture> PalleteTex;
    Ref<Material> PalleteMat;
    int PalleteRow = 0;
    Ref<SpriteRenderer> R; // nothing: the one on the same object

    int RowCount() const;
    void SetRow(int value);
    void SetRandomRow() { SetRow(GetRandomRow()); } // never the first one, the source's own colours
    int GetRandomRow() const;
    void ApplyProps();
    void SetProps(int row);

protected:
    void OnEnable() override { ApplyProps(); }
};
