#pragma once
#include "DownloadModel/Classes/BaseFilesDownManage.h"

// The way into the download engine: hands everything to the manager that suits the system. Main thread.
class DownloadModel
{
public:
    static DownloadModel &sharedModel();
    DownloadModel();
    void loadWithConfig(const RecordPtr &config);
    void unload() { m_manager = nullptr; }              // from then on nothing happens, and every answer is no
    std::weak_ptr<DynamicCodingJsonData> config;
    QString basepath, TargetSubPath;

    // false: the key is downloading or finished already.
    bool downFileUrl(const DownloadOrder &order) { return m_manager && m_manager->downFileUrl(order); }
    bool downFileUrlWithCategoryId(const DownloadOrder &order, const QString &categoryId)
    {
        return m_manager && m_manager->downFileUrlWithCategoryId(order, categoryId);
    }
    bool isExist(const QString &key) const { return m_manager && m_manager->isExist(key); }
    bool isAllStop() const { return m_manager && m_manager->isAllStop(); }

    void startLoad() { if (m_manager) m_manager->startLoad(); }
    void startAllRquests() { if (m_manager) m_manager->startAllRquests(); }
    void stopAllRquests() { if (m_manager) m_manager->stopAllRquests(); }
    void changeRequestStatus(const FileModelPtr &record) { if (m_manager) m_manager->changeRequestStatus(record); }
    void retryDownload(const FileModelPtr &record) { if (m_manager) m_manager->retryDownload(record); }
    void beginRequest(const FileModelPtr &record, bool isBeginDown) { if (m_manager && record) m_manager->beginRequest(record, isBeginDown); }
    void deleteRequest(const FileModelPtr &record, bool isAutoStartNext = true) { if (m_manager) m_manager->deleteRequest(record, isAutoStartNext); }
    void deleteFinishFile(const FileModelPtr &record) { if (m_manager) m_manager->deleteFinishFile(record); }
    void saveFinishedFile() { if (m_manager) m_manager->saveFinishedFile(); }
    void loadFiles() { if (m_manager) m_manager->loadFiles(); }

    void networkChange() { if (m_manager) m_manager->networkChange(); }
    void updateAllowDownloadStatus() { if (m_manager) m_manager->updateAllowDownloadStatus(); }
    bool ensureDownloadIsAllowed() { return m_manager && m_manager->ensureDownloadIsAllowed(); }       // an alert says why not

    void setDownloadDelegate(DownloadDelegate *delegate) { if (m_manager) m_manager->downloadDelegate = delegate; }
    void setConfigDelegate(DownloadConfigDelegate *delegate) { if (m_manager) m_manager->configDelegate = delegate; }
    void setFileInfo(const FileModelPtr &record) { if (m_manager) m_manager->fileInfo = record; }

private:
    BaseFilesDownManage *m_manager;
};
