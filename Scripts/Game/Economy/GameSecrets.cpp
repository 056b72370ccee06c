/*
 * Counts taps towards a secret and reveals it when the count is reached. The running count sits in
 * the secret's definition, while the save holds whether it has been seen.
 */
#include "Game/Economy/GameSecrets.h"
#include "Data/Colors.h"
#include "Data/Defs/SecretDef.h"
#include "Data/eAnimTag.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Presentation/Controls/UIZintImage.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Views/UIHudRefs.h"
#include "Save/Records/SavedData.h"
#include "UI/Run/UIHud.h"

constexpr std::string_view SecretFaces = "SecretFace_";

static void ShowSecretFace(UIHud& hud)
{
    // The prefix doubles as a flag: the flash and the spark only play when the face changes.
    if (hud.PlayerIconPrefix != SecretFaces) {
        GameCode::JuiceColorIt(hud.Refs->PlayerMenuIcon, {}, Colors::Red, 0.5f, {.PingPong = true});
        GameCode::UI->SpawnUIAnimation1(hud.Refs->PlayerMenuIcon, eAnimTag::HitSpark_1, Colors::Yellow, 1.5f);
        hud.PreviousFaceIndex = -1;
        hud.PlayerIconPrefix = SecretFaces;
    }
    UIHud::SetDirty();
}

bool GameSecrets::Tick(eSecret secret, bool forceShow, const Ref<SecretContext>& context)
{
    const Ref<SecretDef> data = SecretDef::Get(secret);
    if (!data || data->IsDisabled)
        return false;
    // With a TickCount of 5, four taps return true and show nothing, and the fifth goes on. With
    // forceShow, any tap goes on.
    if (++data->CurrentTicks != data->TickCount && !forceShow)
        return true;
    // Starting over lets the same number of taps reveal the secret again.
    data->CurrentTicks = 0;
    if (context && context->OnTickComplete)
        context->OnTickComplete();
    if (secret == eSecret::HeroFace)
        ShowSecretFace(*GameCode::UI->Hud);
    SetSeen(secret, eSecretState::Seen);
    return true;
}

bool GameSecrets::IsSeen(eSecret secret) const
{
    return GameCode::Game->SaveData->Secrets[size_t(secret)]->State == eSecretState::Seen;
}

void GameSecrets::SetSeen(eSecret secret, eSecretState value)
{
    GameCode::Game->SaveData->Secrets[size_t(secret)]->State = value;
}
