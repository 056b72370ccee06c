#!/bin/sh
# Compiles through ccache, so that work trees share what they compile. Two things would prevent that, and are worked around here:
# full paths into the build folder, and precompiled headers, which differ from build to build although their text is the same.
root=$1
shift
output=
previous=
for argument do
    shift
    case $argument in "$PWD"/*) argument=${argument#"$PWD"/} ;; esac
    [ "$previous" = -o ] && output=$argument
    [ "$previous" = -MF ] && dependencies=$argument
    case $argument in *cmake_pch.hxx) export CCACHE_IGNOREHEADERS="$argument:$argument.cxx" ;; esac # it holds full paths
    previous=$argument
    set -- "$@" "$argument"
done

export GLIBC_TUNABLES=glibc.malloc.hugetlb=1 # with large pages the compiler takes a sixth less time
export CCACHE_BASEDIR="$root" CCACHE_NOHASHDIR=1 CCACHE_PCH_EXTSUM=1
export CCACHE_DEPEND=1 # a file that is not in the cache is read once, not twice
export CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime
case $output in
*.pch)
    "$@" || exit
    # ccache compares this sum in place of the precompiled header. It depends only on the text of the headers in it.
    sed -e 's/^[^ ]*: *//' -e 's/\\$//' "$dependencies" | tr ' ' '\n' | sed '/^$/d;/cmake_pch/d' | xargs cat | md5sum > "$output.sum"
    ;;
*) exec ccache "$@" ;;
esac
