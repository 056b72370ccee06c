/*
 * Lets frameDelay frames pass, then checks the crash reporter's dependencies and starts it if they
 * are available.
 */
#include "Online/Services/CrashlyticsInitializer.h"
#include "Phone/CrashReports.h"

void CrashlyticsInitializer::OnEnable()
{
    Run(StartCR());
}

Routine CrashlyticsInitializer::StartCR()
{
    while (frameDelay > 0) {
        --frameDelay;
        co_await NextFrame();
    }
    if (!instance)
        instance = this;
    isInitialized = false;
    CrashReports::CheckDependencies([self = Ref<CrashlyticsInitializer>(this)](CrashReports::Status status) {
        if (status != CrashReports::Status::Available)
            return Log::Error("Crashes cannot be reported: " + EnumName(status));
        CrashReports::Start();
        // The reports run even if this object is gone by now; only the flag needs it.
        if (self)
            self->isInitialized = true;
    });
}
