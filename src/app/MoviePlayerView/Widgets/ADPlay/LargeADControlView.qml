import QtQuick
import Zoderi.PlayerWidgets as App
import Zoderi.Looks

ADButtons {
    id: root
    required property App.LargeADControlView view
    controls: view
    fontSize: 14
    onBack: view.clickSmallView()
}
