#include "WarmUp.h"
#include "Assets/Bundle.h"
#include "Frame/Globals.h"
#include "Frame/ZintResources.h"
#include "Game/GameInst.h"
#include "Render/TexturePages.h"
#include "UI/Font.h"

// Sounds are read by a thread of their own, and of the texts one language is needed.
constexpr AB ReadAhead[]
    = {AB::fonts, AB::materials, AB::shared, AB::effects, AB::ui, AB::enemies, AB::pets, AB::player, AB::levels};

// What may appear at any moment of a fight. A street's picture is unpacked behind its wipe, and gear's when it is put on.
constexpr AB UnpackedAhead[] = {AB::effects, AB::ui, AB::enemies, AB::pets};

static void Unpack(const Texture& picture)
{
    if (picture.Name == "icon_1024") // no screen shows it
        return;
    TexturePages::Of(picture.Name.ends_with("_Lookup") ? TexturePages::Indices : TexturePages::Colors).PlaceOf(picture);
}

void WarmUp()
{
    for (const AB name : ReadAhead) {
        const Ref<ZintBundle> bundle = GameCode::Game->Resources->GetBundle(name);
        if (!ZintResources::IsBundleValid(bundle))
            continue; // the log has it
        for (const std::string& assetName : bundle->Value()->Names()) {
            const Ref<Object> asset = bundle->Value()->LoadAsset(assetName);
            if (const Ref<Font> font = Cast<Font>(asset))
                font->Prepare();
            else if (const Ref<Texture> picture = Cast<Texture>(asset); picture && std::ranges::count(UnpackedAhead, name))
                Unpack(*picture);
        }
    }
}
