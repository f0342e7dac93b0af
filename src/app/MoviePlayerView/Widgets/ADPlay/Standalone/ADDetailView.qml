import QtQuick

ADCustomView { stripHeight: height }
