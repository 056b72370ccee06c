# Programs that the build and developers use. Each lives in a folder of its own under Tools/.

pkg_check_modules(PNG REQUIRED IMPORTED_TARGET libpng)
pkg_check_modules(VORBIS REQUIRED IMPORTED_TARGET vorbisenc vorbis ogg)
find_package(yaml-cpp REQUIRED)

# Tools are optimised in every preset, and identical in all of them, so that the presets share what the tools make.
add_library(vqr_tool_flags INTERFACE)
target_link_libraries(vqr_tool_flags INTERFACE vqr_flags)
target_compile_options(vqr_tool_flags INTERFACE -O2 -g0 -U_GLIBCXX_ASSERTIONS)

function(vqr_tool NAME)
    file(GLOB_RECURSE SOURCES CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/Tools/${NAME}/*.cpp)
    if(NOT SOURCES)
        return()
    endif()
    add_executable(${NAME} ${SOURCES})
    target_include_directories(${NAME} PRIVATE ${CMAKE_SOURCE_DIR}/Tools/${NAME})
    target_precompile_headers(${NAME} PRIVATE ${CMAKE_SOURCE_DIR}/Tools/Pch.h)
    target_link_libraries(${NAME} PRIVATE vqr_tool_flags fmt::fmt yaml-cpp PkgConfig::PNG Threads::Threads ${ARGN})
endfunction()

# Reads the headers with the compiler's own library.
add_executable(TypeGen Tools/TypeGen/Layout.cpp Tools/TypeGen/Main.cpp Tools/TypeGen/Reader.cpp Tools/TypeGen/Writer.cpp)
target_include_directories(TypeGen SYSTEM PRIVATE /usr/lib/llvm-16/include)
target_link_libraries(TypeGen PRIVATE vqr_flags fmt::fmt /usr/lib/llvm-16/lib/libclang.so)

# What SpriteForge and the Packer share: pictures, the master palette, sheets.
file(GLOB FORGE_SOURCES CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/Tools/Forge/*.cpp)
add_library(forge STATIC ${FORGE_SOURCES})
target_include_directories(forge PUBLIC ${CMAKE_SOURCE_DIR}/Tools/Forge)
target_link_libraries(forge PUBLIC vqr_tool_flags fmt::fmt PkgConfig::PNG)

# The forges draw and compose; they know nothing of the engine.
vqr_tool(SpriteForge forge)
vqr_tool(SoundForge PkgConfig::VORBIS)
target_compile_options(SoundForge PRIVATE -O3 -U_GLIBCXX_ASSERTIONS) # it renders an hour of music in a build from scratch

# Puts everything into the twelve bundles.
pkg_check_modules(ZIP REQUIRED IMPORTED_TARGET libzip liblz4)
find_package(nlohmann_json REQUIRED)
vqr_tool(Packer forge PkgConfig::ZIP nlohmann_json::nlohmann_json)
target_sources(Packer PRIVATE Engine/Render/TiledPicture.cpp)
target_include_directories(Packer PRIVATE Engine)
