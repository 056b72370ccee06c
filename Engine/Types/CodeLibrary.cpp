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
// This function adds the entries of that table, and makes them writable.
void CodeLibrary::AddEntries(Entries& entries) const
{
    link_map* library = nullptr;
    dlinfo(handle, RTLD_DI_LINKMAP, &library);
    std::map<Elf64_Sxword, uintptr_t> sections;
    for (const Elf64_Dyn* section = library->l_ld; section->d_tag != DT_NULL; ++section)
        sections[section->d_tag] = section->d_un.d_ptr;
    const auto* symbols = reinterpret_cast<const Elf64_Sym*>(sections[DT_SYMTAB]);
    const auto* names = reinterpret_cast<const char*>(sections[DT_STRTAB]);
    const uintptr_t pageSize = uintptr_t(sysconf(_SC_PAGESIZE));
    uintptr_t writablePage = 0;

    for (const auto& [list, size] : {std::pair(DT_RELA, DT_RELASZ), {DT_JMPREL, DT_PLTRELSZ}}) {
        for (const Elf64_Rela& relocation :
            std::span(reinterpret_cast<const Elf64_Rela*>(sections[list]), sections[size] / sizeof(Elf64_Rela))) {
            const Elf64_Sym& symbol = symbols[ELF64_R_SYM(relocation.r_info)];
            if (symbol.st_shndx == SHN_UNDEF || !std::ranges::count(NamedAddresses, ELF64_R_TYPE(relocation.r_info)))
                continue;
            const uintptr_t place = library->l_addr + relocation.r_offset, page = place / pageSize * pageSize;
            if (std::exchange(writablePage, page) != page
                && mprotect(reinterpret_cast<void*>(page), pageSize, PROT_READ | PROT_WRITE))
                throw GameError("The earlier build cannot be written to");
            entries[names + symbol.st_name].push_back({reinterpret_cast<char**>(place), relocation.r_addend});
        }
    }
}

// The address sanitizer forbids writing to some of those entries, so it is switched off here.
__attribute__((no_sanitize("address"))) void CodeLibrary::TakeOverFrom(CodeLibrary& previous)
{
    earlierEntries = std::move(previous.earlierEntries);
    previous.AddEntries(earlierEntries);
    for (const auto& [name, entries] : earlierEntries) {
        if (dlsym(RTLD_DEFAULT, name.data()))
            continue; // the program itself defines this name
        if (char* successor = static_cast<char*>(dlsym(handle, name.data())))
            for (const Entry& entry : entries)
                *entry.Address = successor + entry.Addend;
    }
}
