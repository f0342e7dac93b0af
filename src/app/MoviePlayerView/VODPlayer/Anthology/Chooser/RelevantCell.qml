import QtQuick
import Zoderi.Looks
import Zoderi.UIHelpper as App

// A row of the chooser, to be watched.
RelevantRow {
    property bool isSelected: false
    isPlaying: isSelected
    color: isSelected ? App.Colors.line : "transparent"
}
