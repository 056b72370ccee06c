#include "Presentation/Animation/PalleteRenderer.h"
#include "Data/ShaderProps.h"
#include "Render/SpriteRenderer.h"
#include "Util/ZintRandom.h"

int PalleteRenderer::RowCount() const
{
    return PalleteTex ? PalleteTex->Height() : 0;
}

// Without a palette the number is kept as it is; ApplyProps limits it once there is one.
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

void PalleteRenderer::CheckRenderer()
{
    if (!R)
        R = Owner().Find<SpriteRenderer>();
}

void PalleteRenderer::ApplyProps()
{
    CheckRenderer();
    if (LookupTex && PalleteMat && PalleteTex)
        SetProps(std::clamp(PalleteRow, 0, RowCount() - 1));
}

void PalleteRenderer::SetProps(int row)
{
    if (!R)
        return;
    R->SetMaterial(PalleteMat);
    BeginMatBlock();
    MatBlock.Set(ShaderProps::PalleteTex, PalleteTex);
    MatBlock.Set(ShaderProps::PalleteRow, float(row));
    MatBlock.Set(ShaderProps::AlphaTex, LookupTex);
    SetCustomProps();
    EndMatBlock();
}

void PalleteRenderer::BeginMatBlock()
{
    MatBlock = R->Properties();
}

void PalleteRenderer::EndMatBlock()
{
    R->SetProperties(MatBlock);
}
