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
    Ref<SpriteRenderer> R;             // if empty, the one on the same object is used
    NOT_COPIED PropertyBlock MatBlock; // the renderer's values, while they are being changed

    int RowCount() const;
    void SetRow(int value);
    void SetRandomRow() { SetRow(GetRandomRow()); } // never picks the first row, which has the original colours
    int GetRandomRow() const;
    void ApplyProps();
    void SetProps(int row);
    void CheckRenderer();
    void BeginMatBlock();
    void EndMatBlock();

protected:
    virtual void SetCustomProps() { } // called between BeginMatBlock and EndMatBlock
    void OnEnable() override { ApplyProps(); }
};
