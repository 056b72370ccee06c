/*
 * Takes one purchase from Buy, through the player's answer or a fixed one, to Update, which
 * reports it.
 */
#include "Phone/Store.h"

namespace Store {

struct Purchase {
    Question Asked;
    std::function<void(bool)> Answered;
    std::optional<bool> IsBought;
};
static std::optional<Purchase> open;
static std::optional<bool> fixedAnswer;

bool Buy(const std::string&, Question question, std::function<void(bool)> answered)
{
    if (open)
        return false;
    // A fixed answer settles the purchase at once, so OpenQuestion does not offer it to the
    // screen.
    open = {std::move(question), std::move(answered), fixedAnswer};
    return true;
}

const Question* OpenQuestion()
{
    return open && !open->IsBought ? &open->Asked : nullptr;
}

void Answer(bool isBought)
{
    if (OpenQuestion())
        open->IsBought = isBought;
}

void AnswerWith(std::optional<bool> answer)
{
    fixedAnswer = answer;
    if (answer)
        Answer(*answer);
}

void Update()
{
    if (!open || !open->IsBought)
        return;
    // The purchase is taken out before the call, so that the listener can call Buy again without
    // being refused.
    const Purchase purchase = *std::exchange(open, std::nullopt);
    if (purchase.Answered)
        purchase.Answered(*purchase.IsBought);
}

void Reset()
{
    open.reset();
}

}
