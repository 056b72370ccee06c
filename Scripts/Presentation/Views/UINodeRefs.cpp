/*
 * Derives a map node's number from its object's name and keeps it in CachedTypeId, so that later
 * calls skip the parsing.
 */
#include "Presentation/Views/UINodeRefs.h"

#include <charconv>

int UINodeRefs::GetTypeId()
{
    // 0 means both "not parsed yet" and "no number", so a name without a number is parsed again at
    // the next call.
    if (CachedTypeId == 0) {
        // A name ending in "_12" leaves "12". Without an underscore, rfind gives npos, and adding
        // 1 wraps to 0, so the whole name is tried.
        const std::string_view number = std::string_view(Name()).substr(Name().rfind('_') + 1);
        int value = 0;
        const auto [end, error] = std::from_chars(number.data(), number.data() + number.size(), value);
        // The end check rejects trailing characters: "12b" parses as 12 but stops before the "b",
        // so the result is 0. A number too large for int also gives 0.
        CachedTypeId = error == std::errc() && end == number.data() + number.size() ? value : 0;
    }
    return CachedTypeId;
}
