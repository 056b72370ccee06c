#include "Reader.h"
#include "Writer.h"

#include <fmt/format.h>

// TypeGen MODULE ROOT OUTPUT-FOLDER GROUP,GROUP... -- COMPILER-FLAGS
// Reads all headers below ROOT and writes one table for each group: a folder right below ROOT, or "." for all of it.
int main(int count, char** arguments)
{
    const std::vector<std::string> words(arguments + 1, arguments + count);
    if (words.size() < 5 || words[4] != "--") {
        fmt::print(stderr, "usage: TypeGen MODULE ROOT OUTPUT-FOLDER GROUP,GROUP... -- COMPILER-FLAGS\n");
        return 2;
    }
    try {
        const Headers headers = FindHeaders(words[1], words[3]);
        const Declarations declarations = ReadHeaders(headers, {words.begin() + 5, words.end()});
        WriteTables(words[0], words[2], headers, declarations);
    } catch (const std::exception& error) {
        fmt::print(stderr, "TypeGen: {}\n", error.what());
        return 1;
    }
    return 0;
}
