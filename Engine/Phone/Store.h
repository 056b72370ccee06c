#pragma once
#include <functional>
#include <optional>
#include <string>

// Purchases with real money. No money moves here: the player is asked, and told so. One purchase is open at a time.
namespace Store {

struct Question {
    std::string Title;
    std::string Text;
    std::string Yes;
    std::string No;
};

// The answer comes in a later frame. False: another purchase is open, and this one is never answered.
bool Buy(const std::string& productId, Question question, std::function<void(bool isBought)> answered);

// For whoever draws the question.
const Question* OpenQuestion();
void Answer(bool isBought);

// For whoever plays unseen: every purchase gets this answer, unasked. Nothing: the player is asked again.
void AnswerWith(std::optional<bool> answer);

void Update();
void Reset(); // forgets the open purchase: who waited for it is gone

}
