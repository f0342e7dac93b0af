pragma ComponentBehavior: Bound
import QtQuick

// A part of another item, blurred: made smaller by halves, then large again. It follows what moves there.
Item {
    id: root
    property Item source: null
    property rect area                                  // of the source
    readonly property bool isBlurred: source !== null && GraphicsInfo.api !== GraphicsInfo.Software

    component Step: ShaderEffectSource {
        required property int by
        anchors.fill: parent
        visible: false
        textureSize { width: Math.ceil(root.width / by); height: Math.ceil(root.height / by) }
    }
    Step { id: half; by: 2; sourceItem: root.isBlurred ? root.source : null; sourceRect: root.area }
    Step { id: quarter; by: 4; sourceItem: half }
    Step { id: eighth; by: 8; sourceItem: quarter }
    Step { id: least; by: 16; sourceItem: eighth }
    Step { id: larger; by: 8; sourceItem: least }
    Step { by: 4; sourceItem: larger; visible: root.isBlurred }
}
