import QtQuick
import Zoderi.Looks
import Zoderi.UIHelpper as App

// A name, a date or a text in a comment's row: a stranger wrote it.
Text {
    color: App.Colors.ink
    font.pixelSize: 14
}
