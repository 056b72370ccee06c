#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

// A request to a web server. It is sent at once, and carried out on another thread. A routine waits until it is done.
// Addresses are https, with the certificate checked; plain http only reaches this machine, and redirects only lead to https.
class WebRequest {
public:
    using Form = std::vector<std::pair<std::string, std::string>>; // fields in their order; a name may occur twice

    static WebRequest Get(const std::string& address);
    static WebRequest Post(const std::string& address, const Form& form);
    ~WebRequest(); // cancels a download, but not a post. When the program ends, posts have one more second

    // A server inside this process, which answers requests to addresses that are only a path. A download has no form.
    struct Reply {
        int Status = 200;
        std::string Body;
    };
    using LocalServer = std::function<Reply(const std::string& path, const std::optional<Form>& form)>;
    static void SetLocalServer(LocalServer server);

    inline static double TimeLimit = 120; // real seconds after which a request ends with an error

    WebRequest(WebRequest&&) noexcept;
    WebRequest& operator=(WebRequest&&) noexcept;

    bool IsDone() const;              // at the earliest in the frame after the start
    const std::string& Error() const; // empty when it succeeded; a status of 400 and above is an error
    const std::string& Body() const;  // empty after an error

    static std::string Escape(std::string_view text);
    static std::string Unescape(std::string_view text); // percent sequences only: a plus sign stays

private:
    friend class Transport;
    struct State;
    WebRequest(const std::string& address, const std::optional<Form>& form);
    std::shared_ptr<State> state;
};
