#pragma once
#include "Data/Enums.h"
#include "Frame/ZintObject.h"

class Font;

// The two fonts of a script: a plain one for reading, and a stylized one for what must stand out.
struct FontDef : ZintObject {
    eFontType Type = eFontType::Default;
    std::string FilenameNormal;
    std::string FilenameStylized;
    Ref<Font> NormalAsset;
    Ref<Font> StylizedAsset;

    Ref<Font> GetNormalAsset(); // loaded when first asked for
    Ref<Font> GetStylizedAsset();
};
