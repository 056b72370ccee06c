#pragma once
#include <functional>
#include <memory>
#include <type_traits>
#include <unordered_map>

// Calls it when it is there. Nothing answers the default of the result.
template <class Result, class... Parameters, class... Arguments>
Result SafeInvoke(const std::function<Result(Parameters...)>& function, Arguments&&... arguments)
{
    if (function)
        return function(std::forward<Arguments>(arguments)...);
    if constexpr (!std::is_void_v<Result>)
        return Result{};
}

// The result of the first call, for every call. While that one runs, and when it fails, the default.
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

// One call for each different argument.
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
