import QtQuick

// Pages side by side, each as large as the window on them. One that is chosen elsewhere is gone to.
ListView {
    required property int wanted
    orientation: ListView.Horizontal
    snapMode: ListView.SnapOneItem
    highlightRangeMode: ListView.StrictlyEnforceRange
    highlightMoveDuration: 0
    cacheBuffer: width
    keyNavigationEnabled: false                                 // it would turn the page and leave the tab behind
    onWantedChanged: if (currentIndex !== wanted) show()
    onCountChanged: show()
    function show() {
        currentIndex = wanted
        positionViewAtIndex(wanted, ListView.Beginning)         // after a click with the right button it doesn't follow by itself
    }
}
