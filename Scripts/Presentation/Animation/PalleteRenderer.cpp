#include "Presentation/Animation/PalleteRenderer.h"
#include "Data/ShaderProps.h"
#include "Render/SpriteRenderer.h"
#include "Util/ZintRandom.h"

int PalleteRenderer::RowCount() const
{
    return PalleteTex ? PalleteTex->Height() : 0;
}

// Without a palette the row waits for one to come.
void PalleteRenderer::SetRow(int value)
{
    const int last = PalleteTex ? RowCount() - 1 : value;
    PalleteRow = std::max(std::min(value, last), 0);
    ApplyProps();
}

int PalleteRenderer::GetRandomRow() const
{
    return ZintRandom::Inclusive(1, RowCount() - 1);
}

void PalleteRenderer::ApplyProps()
{
    if (!R)
        R = Owner().Find<SpriteRenderer>();
    if (LookupTex && PalleteMat && PalleteTex)
        SetProps(std::clamp(PalleteRow, 0, RowCount() - 1));
}

void PalleteRenderer::SetProps(int row)
{
    if (!R)
        return;
    R->SetMaterial(PalleteMat);
    PropertyBlock block = R->Properties();
    block.Set(ShaderProps::PalleteTex, PalleteTex);
    block.Set(ShaderProps::PalleteRow, float(row));
    block.Set(ShaderProps::AlphaTex, LookupTex);
    R->SetProperties(std::move(block));
}
