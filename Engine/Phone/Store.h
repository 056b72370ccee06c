#pragma once
#include <functional>
#include <optional>
#include <string>

// Purchases with real money. Here nobody pays: the game only asks the player whether to buy. One purchase is open at a time.
namespace Store {

struct Question {
    std::string Title;
    std::string Text;
    std::string Yes;
    std::string No;
};

// The answer comes in a later frame. Returns false if another purchase is open: this one then gets no answer.
bool Buy(const std::string& productId, Question question, std::function<void(bool isBought)> answered);

// For the screen that shows the question.
const Question* OpenQuestion();
void Answer(bool isBought);

// For tests and other programs that play the game: every purchase gets this answer without a question. nullopt: the player is
// asked again.
void AnswerWith(std::optional<bool> answer);

void Update();
void Reset(); // forgets the open purchase, which then gets no answer

}
