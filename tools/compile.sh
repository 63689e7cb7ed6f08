#!/bin/sh
# Runs the compiler through a cache that all checkouts on this machine share.
#   tools/compile.sh COMPILER ARGUMENT...
case "$*" in
  *-emit-pch*)
    # A precompiled header contains the paths of its checkout, so it isn't cached. The pause is
    # for what includes it: the cache skips sources that include a file written in the same second.
    "$@" && sleep 1
    exit
    ;;
esac
folder=${0%/tools/*}
case "$folder" in
  *" "*) ;;  # its list of files would be taken for that of every checkout
  *) export CCACHE_BASEDIR="$folder" ;;
esac
export CCACHE_NOHASHDIR=1 CCACHE_MAXSIZE="${CCACHE_MAXSIZE:-20G}"
# The cache identifies a precompiled header by the headers in it, not by its bytes.
export CCACHE_DEPEND=1 CCACHE_PCH_EXTSUM=1 CCACHE_SLOPPINESS=pch_defines,time_macros
# Makes the paths in messages relative to the checkout, whichever checkout has compiled the file.
exec ccache "$@" "-ffile-prefix-map=$folder/="
