#pragma once
#include "Core/Routine.h"
#include "Data/Enums.h"
#include "Frame/ZintObject.h"

// What a tip is to say, when that depends on the moment.
struct TipText : ZintObject {
    explicit TipText(std::string token)
        : Token(std::move(token))
    {
    }
    std::string Token;
};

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
