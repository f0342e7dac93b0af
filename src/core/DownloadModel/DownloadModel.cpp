#include "DownloadModel/DownloadModel.h"
#include "DownloadModel/Classes/IOS8FilesDownManage.h"
#include "DownloadModel/DownloadConfig.h"

DownloadModel &DownloadModel::sharedModel()
{
    static DownloadModel model = [] {
        DownloadModel made;
        made.loadWithConfig(DownloadConfig::sharedConfig());
        return made;
    }();
    return model;
}

DownloadModel::DownloadModel() : m_manager(&IOS8FilesDownManage::sharedInstance()) {}

void DownloadModel::loadWithConfig(const RecordPtr &given)
{
    config = given;
    warnUnlessConfig(given, DownloadConfig::staticRecordClass(), __func__);
}
