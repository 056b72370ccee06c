#pragma once
#include <memory>
#include <string>
#include <utility>
#include <vector>

// A request to a web server, sent at once and worked on beside the game. A routine waits until it is done.
class WebRequest {
public:
    using Form = std::vector<std::pair<std::string, std::string>>; // fields in their order; a name may occur twice

    static WebRequest Get(const std::string& address);
    static WebRequest Post(const std::string& address, const Form& form);
    ~WebRequest(); // one that is still running ends without an answer

    WebRequest(WebRequest&&) noexcept;
    WebRequest& operator=(WebRequest&&) noexcept;

    bool IsDone() const;              // at the earliest in the frame after the start
    const std::string& Error() const; // empty when it succeeded; a status of 400 and above is an error
    const std::string& Body() const;

    static std::string Escape(std::string_view text);
    static std::string Unescape(std::string_view text); // percent sequences only: a plus sign stays

private:
    friend class Transport;
    struct State;
    explicit WebRequest(std::shared_ptr<State> state);
    std::shared_ptr<State> state;
};
