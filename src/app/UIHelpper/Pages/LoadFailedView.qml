import Zoderi.Looks

// In the place of a list that didn't come.
NoDataView {
    objectName: "loadFailedView"
    image: "no-connect-icon"
    tips: "加载失败，下拉刷新重试"
}
