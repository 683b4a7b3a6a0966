#!/bin/sh
# Adds the game to the desktop's menu, from the folder in which it lies. With --remove it takes it out again.
set -e
here=$(dirname "$(readlink -f "$0")")
menu="${XDG_DATA_HOME:-$HOME/.local/share}/applications"
entry="$menu/restaurant.desktop"

if [ "$1" = --remove ]; then
    rm -f "$entry"
    echo "The game is no longer in the menu."
    exit
fi

# What an entry would take for a sign of its own is written with backslashes, and those are doubled once more.
icon=$(printf %s "$here/files/restaurant.png" | sed 's/\\/\\\\/g')
program=$(printf %s "$here/Tavomi" | sed 's/\\/\\\\\\\\/g; s/["`$]/\\\\&/g; s/%/%%/g')
# Some desktops look for the program under this name as it is written here, and leave out the entry if a folder has a "%". The shell is always found.
start='sh -c "exec \\"\\$0\\""'
mkdir -p "$menu"
cat >"$entry" <<END
[Desktop Entry]
Type=Application
Name=Tavomi
Comment=A small restaurant at its busiest hour
Comment[de]=Ein kleines Restaurant zu seiner vollsten Stunde
Comment[es]=Un pequeño restaurante en su hora punta
Comment[fr]=Un petit restaurant à l’heure de pointe
Comment[ru]=Маленький ресторан в самый час пик
Exec=$start "$program"
Icon=$icon
StartupWMClass=Tavomi
Categories=Game;StrategyGame;
END
echo "The game is in the menu now. If you move its folder, start this once more."
