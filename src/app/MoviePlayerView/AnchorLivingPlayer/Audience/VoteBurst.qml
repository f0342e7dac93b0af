pragma ComponentBehavior: Bound
import QtQuick
import Zoderi.Looks

// One puff of small pictures that fly out from a point, shrink and fade.
Item {
    id: root
    property string name
    property real time                                  // seconds
    NumberAnimation on time { from: 0; to: 0.75; duration: 750; onFinished: root.destroy() }

    Repeater {
        model: 12
        Icon {
            required property int index
            readonly property real age: root.time - 0.25 * Math.pow(index / 12, 2)      // most are born early
            readonly property real angle: index * 2.4 + Math.random()
            readonly property real speed: 75 + 50 * Math.random()
            name: root.name
            width: 18; height: 18
            x: Math.cos(angle) * speed * age - 9
            y: Math.sin(angle) * speed * age + 20 * age * age - 9
            visible: age >= 0 && age < 0.5
            scale: 1 - age * 2 / 3
            opacity: 1 - age
        }
    }
}
