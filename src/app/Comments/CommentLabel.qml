import QtQuick
import Zoderi.UIHelpper as App

// A name, a date or a text in a comment's row: a stranger wrote it.
Text {
    textFormat: Text.PlainText
    color: App.Colors.ink
    font.pixelSize: 14
}
