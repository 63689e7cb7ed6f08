#!/bin/sh
# Runs the compiler through a cache that all checkouts on this machine share.
#   tools/compile.sh COMPILER ARGUMENT...
case "$*" in
  *-emit-pch*)
    # A precompiled header holds the paths of its checkout, so each makes its own. The cache keeps
    # nothing that was made from a file of the same second.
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
# What is in a precompiled header counts by the headers that the compiler lists, not by its bytes.
export CCACHE_DEPEND=1 CCACHE_PCH_EXTSUM=1 CCACHE_SLOPPINESS=pch_defines,time_macros
# A failed test names the file within its checkout, whichever has compiled it.
exec ccache "$@" "-ffile-prefix-map=$folder/="
