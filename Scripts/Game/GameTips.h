#pragma once
#include "Core/Routine.h"
#include "Data/Enums.h"
#include "Frame/ZintObject.h"

// The tutorials that are shown once.
class GameTips : public ZintObject {
public:
    std::optional<eTip> ActiveTipType; // while one runs

    void Initialize() { }
    void Check(eTip tipType, bool force = false, Ref<Object> context = nullptr);
    Routine CheckCR(eTip tipType, bool force = false, Ref<Object> context = nullptr);
    bool IsActive() const { return ActiveTipType.has_value(); }
    bool IsSeen(eTip tip) const;
    void SetSeen(eTip tip);
};
