import QtQuick
import Zoderi.OrvoPlayer as App

App.FilmScreen {
    required property App.KXVideoPlayerLayerView view
    of: view
}
