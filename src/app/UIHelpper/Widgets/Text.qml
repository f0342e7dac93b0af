import QtQuick as Quick

// Takes the place of Qt's Text wherever Zoderi.Looks is imported after QtQuick. Qt's own would take a stranger's
// <img src> for markup, and fetch it.
Quick.Text {
    textFormat: Quick.Text.PlainText
}
