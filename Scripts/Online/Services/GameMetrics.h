#pragma once
#include "Frame/ZintObject.h"

enum class eMetricFtueStep : int { P1_StoryPanels, P1_RunSlide, P1_Combat, P1_Upgrade, P1_Ability, P1_Boss, P1_GearPerk };
enum class eMetricType : int {
    None,
    FTUESkip,
    WaveCleared,
    AdBoxPresent,
    AdBoxRewardPresent,
    ClickedFeaturedPopupHud,
    ReviveOffer,
    ReviveDone
};
enum class eMetricUIClick : int { PG, PS, PM, SH, MS, Count };
struct ChestInst;

// What the studio counts, without names.
class GameMetrics : public ZintObject {
public:
    void Initialize() { }
    void Tick(float dt) { }
    void Submit(eMetricType type) { }
    void SubmitFtue(eMetricFtueStep step) { }
    void SubmitWaveProgress(int highestWaveCleared) { }
    void SubmitMinibossReward(int gearId) { }
    void SubmitUIClick(eMetricUIClick clickType) { }
    void SubmitRevive(eMetricType type, std::string_view payment) { }
    void AdBox(const ChestInst& chest, eMetricType box, eMetricType reward) { }
    void SubmitEventTok_BOMB(int amount) { }
};
