#!/bin/sh
# The game draws with OpenGL, and a bare Linux has none. Installs it where that is allowed, and else says what to install.
packages="libegl1 libgl1"

has() { [ -n "$(find /usr/lib* -maxdepth 2 -name "$1" 2>/dev/null)" ]; }
is_there() { has libEGL.so.1 && has libGL.so.1; }

is_there && exit
if [ "$(id -u)" = 0 ] && command -v apt-get >/dev/null; then
    echo "Installing OpenGL, which the game draws with: $packages"
    export DEBIAN_FRONTEND=noninteractive
    {
        apt-get update -o Acquire::http::Timeout=10
        apt-get install -y --no-install-recommends $packages
    } </dev/null >/dev/null 2>&1
    is_there && exit
fi
echo "OpenGL is missing, which the game draws with. On Debian and Ubuntu: sudo apt-get install $packages"
