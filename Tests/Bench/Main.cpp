#include "Frame/RegisterTypes.h"
#include "Render/Window.h"
#include "Types/Register.h"

#include <benchmark/benchmark.h>

int main(int count, char** arguments)
{
    RegisterEngineTypes();
    RegisterGameTypes();
    benchmark::Initialize(&count, arguments);
    Window::Open({.IsOffscreen = true});
    benchmark::RunSpecifiedBenchmarks();
    Window::Close();
}
