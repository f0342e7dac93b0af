import QtQuick
import Zoderi.BrowsingPages as App

Item { required property App.TemplateBaseCell view }
