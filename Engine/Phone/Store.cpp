#include "Phone/Store.h"
#include "Phone/Dialog.h"

#include <deque>

namespace Store {

struct Purchase {
    std::string Title;
    std::string Price;
    std::function<void(bool)> Answered;
};
static std::deque<Purchase> waiting;
static std::optional<bool> fixedAnswer;

void Buy(const std::string& productId, const std::string& title, const std::string& price, std::function<void(bool)> answered)
{
    waiting.push_back({title, price, std::move(answered)});
}

void AnswerWith(bool answer)
{
    fixedAnswer = answer;
}

static bool Asks(const Purchase& purchase)
{
    const std::string text
        = fmt::format("{}\n{}\n\nThis is a game without payments: nothing is charged.", purchase.Title, purchase.Price);
    return Dialog::Ask("Buy?", text, "Take it", "Not now");
}

void Update()
{
    if (waiting.empty())
        return;
    const Purchase purchase = std::move(waiting.front());
    waiting.pop_front();
    const bool answer = fixedAnswer ? *fixedAnswer : Asks(purchase);
    if (purchase.Answered)
        purchase.Answered(answer);
}

}
