#include "Core/Routine.h"
#include "Core/Errors.h"
#include "Scene/Component.h"

#include <memory>
#include <vector>

// A started routine with those nested in it.
struct RunningRoutine : Recycled {
    int Number;
    int HostId;
    Routine Outermost;
    Routine::Coroutine Innermost;
    RoutineWait* Wait = nullptr;
    int WaitsSince = 0; // the frame in which the wait began
    bool IsResuming = false;
    bool IsStopped = false;

    bool HasEnded() const { return IsStopped || !Innermost; }
    void Continue();
};

static std::vector<std::unique_ptr<RunningRoutine>> running;
static int lastNumber = 0;

void RunningRoutine::Continue()
{
    IsResuming = true;
    Wait = nullptr;
    Innermost.resume();
    IsResuming = false;
    if (IsStopped || Innermost)
        return;
    if (const std::exception_ptr error = Outermost.coroutine.promise().Error)
        Guarded([&] { std::rethrow_exception(error); });
}

std::coroutine_handle<> Routine::promise_type::Final::await_suspend(Coroutine ended) noexcept
{
    promise_type& promise = ended.promise();
    promise.Running->Innermost = promise.Outer;
    if (promise.Outer)
        return promise.Outer;
    return std::noop_coroutine();
}

void Routine::promise_type::WaitFor(RoutineWait* wait) noexcept
{
    Running->Wait = wait;
    Running->WaitsSince = Clock::Frame();
}

std::coroutine_handle<> Routine::Nested::await_suspend(Coroutine outer) noexcept
{
    promise_type& inner = Inner.promise();
    inner.Outer = outer;
    inner.Running = outer.promise().Running;
    inner.Running->Innermost = Inner;
    return Inner;
}

Routine::Nested Routine::operator co_await() &&
{
    return Nested(std::exchange(coroutine, nullptr));
}

RoutineHandle Routine::Handle() const
{
    if (!coroutine)
        return {};
    int& number = coroutine.promise().Number;
    if (number == 0)
        number = ++lastNumber;
    return {number};
}

bool Ended::IsOver()
{
    return !Routines::IsRunning(handle);
}

RoutineHandle Routines::Start(Component& host, Routine routine)
{
    if (!routine)
        return {};
    const RoutineHandle handle = routine.Handle();
    auto started = std::make_unique<RunningRoutine>();
    RunningRoutine* entry = started.get();
    entry->Number = handle.Number;
    entry->HostId = host.Id();
    entry->Innermost = routine.coroutine;
    entry->Outermost = std::move(routine);
    entry->Innermost.promise().Running = entry;
    running.push_back(std::move(started));
    entry->Continue();
    return handle;
}

static RunningRoutine* Find(RoutineHandle handle)
{
    for (const auto& entry : running)
        if (entry->Number == handle.Number && !entry->HasEnded())
            return entry.get();
    return nullptr;
}

void Routines::Stop(RoutineHandle handle)
{
    if (RunningRoutine* entry = Find(handle))
        entry->IsStopped = true;
}

void Routines::StopAll(Component& host)
{
    for (const auto& entry : running)
        if (entry->HostId == host.Id())
            entry->IsStopped = true;
}

void Routines::DestroyAll()
{
    while (!running.empty())
        std::exchange(running, {}).clear(); // the destructor of a local may start another routine
}

bool Routines::IsRunning(RoutineHandle handle)
{
    return Find(handle) != nullptr;
}

int Routines::Count()
{
    int count = 0;
    for (const auto& entry : running)
        count += !entry->HasEnded();
    return count;
}

void Routines::ResumeWaiting(bool isAfterDrawing)
{
    // A routine may start and stop others meanwhile: new ones are added behind `count`, stopped ones are erased at the end.
    const int frame = Clock::Frame();
    for (size_t i = 0, count = running.size(); i < count && !AreHalted; ++i) {
        RunningRoutine& entry = *running[i];
        if (entry.HasEnded() || entry.IsResuming || !entry.Wait || entry.Wait->IsAfterDrawing() != isAfterDrawing)
            continue;
        if (!isAfterDrawing && entry.WaitsSince == frame)
            continue;
        bool isOver = false;
        if (!Guarded([&] { isOver = entry.Wait->IsOver(); }))
            entry.IsStopped = true;
        if (isOver && !entry.IsStopped)
            entry.Continue();
    }
    std::erase_if(running, [](const auto& entry) { return entry->HasEnded() && !entry->IsResuming; });
}

void Routines::Resume()
{
    ResumeWaiting(false);
}

void Routines::ResumeAfterDrawing()
{
    ResumeWaiting(true);
}
