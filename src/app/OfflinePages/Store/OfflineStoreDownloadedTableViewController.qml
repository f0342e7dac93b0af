import QtQuick
import Zoderi.Looks
import Zoderi.OfflinePages as App

OfflineStoreTable {
    required property App.OfflineStoreDownloadedTableViewController view
    page: view
}
