#pragma once
#include "Core/Clock.h"

#include <coroutine>
#include <exception>
#include <functional>
#include <utility>

class Component;
class Routine;
template <class T> class Ref;

// The number of a started routine. Stopping what has ended does nothing.
struct RoutineHandle {
    int Number = 0;
    bool operator==(const RoutineHandle&) const = default;
};

// What a routine waits for. IsOver is asked once a frame, first in the frame after the wait began.
class RoutineWait {
public:
    virtual bool IsOver() = 0;
    virtual bool IsAfterDrawing() const { return false; } // resumed when the frame is drawn, before it is shown

    bool await_ready() const noexcept { return false; }
    template <class Promise> void await_suspend(std::coroutine_handle<Promise> routine) noexcept
    {
        routine.promise().WaitFor(this);
    }
    void await_resume() const noexcept { }

protected:
    ~RoutineWait() = default;
};

struct NextFrame final : RoutineWait {
    bool IsOver() override { return true; }
};

// Resumes in the same frame, after everything is drawn.
struct EndOfFrame final : RoutineWait {
    bool IsOver() override { return true; }
    bool IsAfterDrawing() const override { return true; }
};

// Game time: stands still while the time scale is 0.
struct Seconds final : RoutineWait {
    explicit Seconds(float seconds)
        : end(Clock::Time() + seconds)
    {
    }
    bool IsOver() override { return Clock::Time() >= end; }

private:
    double end;
};

// Real time, counted from where this object is made.
struct WaitForRealSeconds final : RoutineWait {
    explicit WaitForRealSeconds(float seconds)
        : EndTime(Clock::RealTime() + seconds)
    {
    }
    bool keepWaiting() const { return EndTime > Clock::RealTime(); }
    bool IsOver() override { return !keepWaiting(); }

    double EndTime;
};

struct Until final : RoutineWait {
    explicit Until(std::function<bool()> condition)
        : condition(std::move(condition))
    {
    }
    bool IsOver() override { return condition(); }

private:
    std::function<bool()> condition;
};

// Waits until another routine, which was started on its own, has ended.
struct Ended final : RoutineWait {
    explicit Ended(RoutineHandle handle)
        : handle(handle)
    {
    }
    bool IsOver() override;

private:
    RoutineHandle handle;
};

// A function that works over many frames. A call only makes the routine: it runs once it is started on a component or awaited.
//
//   Routine Blink(Ref<Image> image, int times)     // parameters by value; never a capturing lambda
//   {
//       for (int i = 0; i < times; ++i) {
//           image->SetEnabled(i % 2);
//           co_await Seconds(0.1f);
//       }
//   }
//
// Component::Run starts it, and returns when it reaches its first wait. Stopping a routine destroys it where it waits: the
// destructors of its locals run, and nothing else.
class Routine {
public:
    struct promise_type;
    using Coroutine = std::coroutine_handle<promise_type>;

    Routine() = default;
    Routine(Routine&& other) noexcept
        : coroutine(std::exchange(other.coroutine, nullptr))
    {
    }
    Routine& operator=(Routine&& other) noexcept
    {
        std::swap(coroutine, other.coroutine);
        return *this;
    }
    ~Routine()
    {
        if (coroutine)
            coroutine.destroy();
    }

    explicit operator bool() const { return bool(coroutine); }
    RoutineHandle Handle() const; // the number under which it will run: it can be stopped by that later

    // A routine that awaits another runs it nested. If the inner one ends without a wait, the outer one goes on at once.
    struct Nested;
    Nested operator co_await() &&;

private:
    friend struct RunningRoutine;
    friend class Routines;
    explicit Routine(Coroutine coroutine)
        : coroutine(coroutine)
    {
    }

    Coroutine coroutine;
};

struct RunningRoutine;

struct Routine::promise_type : Recycled {
    Routine get_return_object() { return Routine(Coroutine::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    struct Final {
        bool await_ready() noexcept { return false; }
        std::coroutine_handle<> await_suspend(Coroutine ended) noexcept;
        void await_resume() noexcept { }
    };
    Final final_suspend() noexcept { return {}; }
    void return_void() { }
    void unhandled_exception() { Error = std::current_exception(); }
    void WaitFor(RoutineWait* wait) noexcept;

    int Number = 0;
    RunningRoutine* Running = nullptr;
    Coroutine Outer;
    std::exception_ptr Error;
};

struct Routine::Nested {
    Coroutine Inner;

    explicit Nested(Coroutine inner)
        : Inner(inner)
    {
    }
    Nested(const Nested&) = delete;
    ~Nested()
    {
        if (Inner)
            Inner.destroy();
    }
    bool await_ready() const noexcept { return !Inner; }
    std::coroutine_handle<> await_suspend(Coroutine outer) noexcept;
    void await_resume() const
    {
        if (Inner && Inner.promise().Error)
            std::rethrow_exception(Inner.promise().Error);
    }
};

// Runs the routines of all components, in the order in which they were started.
class Routines {
public:
    // Use Component::Run.
    static RoutineHandle Start(Component& host, Routine routine);
    static void Stop(RoutineHandle handle);
    static void StopAll(Component& host);
    static void DestroyAll(); // of all components, at once; only between frames
    static bool IsRunning(RoutineHandle handle);
    static int Count();

    static void Resume();                 // once a frame, after the components
    static void ResumeAfterDrawing();     // once a frame, before the picture is shown
    static inline bool AreHalted = false; // set by the loop: no routine runs until the restart

private:
    friend struct RunningRoutine;
    static void ResumeWaiting(bool isAfterDrawing);
};
