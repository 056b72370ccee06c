#pragma once
#include "Core/List.h"

#include <functional>
#include <memory>
#include <type_traits>
#include <unordered_map>

// Calls the function if there is one. Otherwise returns the default of the result's type.
template <class Result, class... Parameters, class... Arguments>
Result SafeInvoke(const std::function<Result(Parameters...)>& function, Arguments&&... arguments)
{
    if (function)
        return function(std::forward<Arguments>(arguments)...);
    if constexpr (!std::is_void_v<Result>)
        return Result{};
}

// A function, or a member function of a target. Unlike std::function, handlers can be compared: equal ones call the same function
// on the same target.
class Handler {
public:
    Handler(void (*function)())
        : function(function)
    {
    }
    template <auto Member, class T> static Handler Of(T& target) // the target must outlive the handler
    {
        Handler handler(nullptr);
        handler.target = &target;
        handler.member = [](void* object) { (static_cast<T*>(object)->*Member)(); };
        return handler;
    }

    void operator()() const { member ? member(target) : function(); }
    bool operator==(const Handler&) const = default;

private:
    void (*function)() = nullptr;
    void (*member)(void* target) = nullptr;
    void* target = nullptr;
};

// A callback that calls several handlers, in order.
struct CombinedAction {
    List<Handler> Handlers;

    void operator+=(Handler handler) { Handlers.push_back(handler); }
    void operator()() const
    {
        for (const Handler& handler : List<Handler>(Handlers)) // a handler may add another
            handler();
    }
};

inline bool HasHandler(const CombinedAction& callback, const Handler& handler)
{
    if (callback.Handlers.empty())
        throw GameError("There is no callback");
    return callback.Handlers.Has(handler);
}

// Returns a function that calls getValue once, and returns that result each time. It returns the default while that call runs,
// and if it fails.
template <class Result> std::function<Result()> Memoize(std::function<Result()> getValue)
{
    struct Cache {
        bool HasValue = false;
        Result Value{};
    };
    return [cache = std::make_shared<Cache>(), getValue = std::move(getValue)] {
        if (!std::exchange(cache->HasValue, true))
            cache->Value = getValue();
        return cache->Value;
    };
}

// Returns a function that calls the given one only once for each different argument.
template <class Result, class Argument> std::function<Result(Argument)> Memoize(std::function<Result(Argument)> function)
{
    using Key = std::remove_cvref_t<Argument>;
    return [results = std::make_shared<std::unordered_map<Key, Result>>(), function = std::move(function)](Argument argument) {
        if (const auto known = results->find(argument); known != results->end())
            return known->second;
        Result result = function(argument);
        results->emplace(argument, result);
        return result;
    };
}
