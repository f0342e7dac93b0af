import QtQuick
import Zoderi.Looks

Icon {
    property bool isSelected
    anchors.verticalCenter: parent.verticalCenter
    x: 15
    width: 22; height: 22
    name: isSelected ? "choice-iconA" : "choice-iconB"
}
