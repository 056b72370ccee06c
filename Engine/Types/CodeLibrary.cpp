#include "Types/CodeLibrary.h"

#include <dlfcn.h>
#include <link.h>
#include <sys/mman.h>
#include <unistd.h>

#if defined(__aarch64__)
constexpr unsigned NamedAddresses[] = {R_AARCH64_JUMP_SLOT, R_AARCH64_GLOB_DAT, R_AARCH64_ABS64};
#else
constexpr unsigned NamedAddresses[] = {R_X86_64_JUMP_SLOT, R_X86_64_GLOB_DAT, R_X86_64_64};
#endif

// Loads a copy under a new name: for a path that it knows, the loader would return the first build again.
static void* OpenCopy(const std::filesystem::path& file)
{
    static int copies = 0;
    const std::filesystem::path copy = fmt::format("{}.{}.{}", std::filesystem::absolute(file).string(), getpid(), ++copies);
    std::error_code failure;
    if (!std::filesystem::copy_file(file, copy, failure))
        throw GameError(fmt::format("{}: {}", file.string(), failure.message()));
    void* handle = dlopen(copy.c_str(), RTLD_NOW | RTLD_LOCAL);
    std::filesystem::remove(copy, failure);
    if (!handle)
        throw GameError(dlerror());
    return handle;
}

CodeLibrary::CodeLibrary(const std::filesystem::path& file)
    : handle(OpenCopy(file))
{
    auto& registerTypes = Find<void()>("RegisterLibraryTypes");
    const Types::Tables inUse = Types::Take(Module);
    registerTypes();
    Tables = Types::Take(Module);
    Types::Put(inUse);
}

void* CodeLibrary::Address(const char* name) const
{
    void* address = dlsym(handle, name);
    if (!address)
        throw GameError(fmt::format("The library has no {}", name));
    return address;
}

// A library finds all named functions and variables in a table of addresses, which the loader fills from the list of relocations.
// This function fills the earlier build's table again, with the addresses of this build. The address sanitizer forbids writing to
// some of those places, so it is switched off here.
__attribute__((no_sanitize("address"))) void CodeLibrary::TakeOverFrom(const CodeLibrary& earlier) const
{
    link_map* library = nullptr;
    dlinfo(earlier.handle, RTLD_DI_LINKMAP, &library);
    std::map<Elf64_Sxword, uintptr_t> entries;
    for (const Elf64_Dyn* entry = library->l_ld; entry->d_tag != DT_NULL; ++entry)
        entries[entry->d_tag] = entry->d_un.d_ptr;
    const auto* symbols = reinterpret_cast<const Elf64_Sym*>(entries[DT_SYMTAB]);
    const auto* names = reinterpret_cast<const char*>(entries[DT_STRTAB]);
    const uintptr_t pageSize = uintptr_t(sysconf(_SC_PAGESIZE));
    uintptr_t writablePage = 0;

    for (const auto& [list, size] : {std::pair(DT_RELA, DT_RELASZ), {DT_JMPREL, DT_PLTRELSZ}}) {
        for (const Elf64_Rela& relocation :
            std::span(reinterpret_cast<const Elf64_Rela*>(entries[list]), entries[size] / sizeof(Elf64_Rela))) {
            const Elf64_Sym& symbol = symbols[ELF64_R_SYM(relocation.r_info)];
            if (symbol.st_shndx == SHN_UNDEF || !std::ranges::count(NamedAddresses, ELF64_R_TYPE(relocation.r_info)))
                continue;
            const char* name = names + symbol.st_name;
            // Names that the program itself defines are not replaced.
            void* successor = dlsym(RTLD_DEFAULT, name) ? nullptr : dlsym(handle, name);
            if (!successor)
                continue;
            const uintptr_t place = library->l_addr + relocation.r_offset, page = place / pageSize * pageSize;
            if (std::exchange(writablePage, page) != page
                && mprotect(reinterpret_cast<void*>(page), pageSize, PROT_READ | PROT_WRITE))
                throw GameError("The earlier build cannot be written to");
            *reinterpret_cast<char**>(place) = static_cast<char*>(successor) + relocation.r_addend;
        }
    }
}
