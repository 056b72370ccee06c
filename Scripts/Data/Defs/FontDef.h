#pragma once
#include "Data/Enums.h"
#include "Frame/ZintObject.h"

class Font;

// The two fonts of a script: one for reading, one for shouting.
struct FontDef : ZintObject {
    eFontType Type = eFontType::Default;
    std::string FilenameNormal;
    std::string FilenameStylized;
    Ref<Font> NormalAsset;
    Ref<Font> StylizedAsset;

    Ref<Font> GetNormalAsset(); // loaded when first asked for
    Ref<Font> GetStylizedAsset();
};
