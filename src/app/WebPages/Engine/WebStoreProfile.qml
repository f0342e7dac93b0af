import QtWebEngine

// What the engine's pages share. Only they may load this file, since it loads the engine.
WebEngineProfile {
    storageName: "web"                                  // without one it keeps no cookies
    offTheRecord: false
    httpCacheType: WebEngineProfile.NoCache
}
