import QtQuick
import Zoderi.Looks
import Zoderi.LivingPlayer as App

SlideSheet {
    id: root
    required property App.FullScreenLiveCameraSelectionView view
    sheet: view
    panelHeight: 127
    App.Face { y: 12; width: parent.width; height: 115; of: root.view.selectionView }
}
