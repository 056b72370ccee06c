/*
 * Counts calls down: with InterstitialTicker at 2, every second call resets.
 */
#include "Data/GameMisc.h"

void GameAdSettings::tickInterstitials()
{
    if (ticker-- > 1)
        return;
    Log::Info("Resetting Ticker");
    resetTicker();
}
