#include "WarmUp.h"
#include "Assets/Bundle.h"
#include "Frame/Globals.h"
#include "Frame/ZintResources.h"
#include "Game/GameInst.h"
#include "UI/Font.h"

// Left out: sounds, which a thread of their own reads, and texts, of which only one language is needed.
constexpr AB ReadAhead[]
    = {AB::fonts, AB::materials, AB::shared, AB::effects, AB::ui, AB::enemies, AB::pets, AB::player, AB::levels};

void WarmUp()
{
    for (const AB name : ReadAhead) {
        const Ref<ZintBundle> bundle = GameCode::Game->Resources->GetBundle(name);
        if (!ZintResources::IsBundleValid(bundle))
            continue; // the log says why
        for (const std::string& assetName : bundle->Value()->Names())
            if (const Ref<Font> font = Cast<Font>(bundle->Value()->LoadAsset(assetName)))
                font->Prepare();
    }
}
