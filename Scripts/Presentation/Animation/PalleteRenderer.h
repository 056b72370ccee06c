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
    Ref<SpriteRenderer> R;             // nothing: the one on the same object
    NOT_COPIED PropertyBlock MatBlock; // the renderer's values, while they are being changed

    int RowCount() const;
    void SetRow(int value);
    void SetRandomRow() { SetRow(GetRandomRow()); } // never the first one, the source's own colours
    int GetRandomRow() const;
    void ApplyProps();
    void SetProps(int row);
    void CheckRenderer();
    void BeginMatBlock();
    void EndMatBlock();

protected:
    virtual void SetCustomProps() { } // while the block is open
    void OnEnable() override { ApplyProps(); }
};
