import QtQuick
import Zoderi.NewSearchViewController as App

Item { required property App.SearchRowView view }
