#include "DownloadModel/DownloadModel.h"
#include "DownloadModel/Classes/IOS6FilesDownManage.h"
#include "DownloadModel/Classes/IOS7FilesDownManage.h"
#include "DownloadModel/DownloadConfig.h"
#include "platform/Device.h"

DownloadModel &DownloadModel::sharedModel()
{
    static DownloadModel model = [] {
        DownloadModel made;
        made.loadWithConfig(DownloadConfig::sharedConfig());
        return made;
    }();
    return model;
}

DownloadModel::DownloadModel()
{
    if (const float system = Device::systemVersionNumber(); system >= 8)
        m_manager = &IOS8FilesDownManage::sharedInstance();
    else if (system >= 7)
        m_manager = &IOS7FilesDownManage::sharedInstance();
    else
        m_manager = &IOS6FilesDownManage::sharedInstance();
}

void DownloadModel::loadWithConfig(const RecordPtr &given)
{
    config = given;
    warnUnlessConfig(given, DownloadConfig::staticRecordClass(), __func__);
}
