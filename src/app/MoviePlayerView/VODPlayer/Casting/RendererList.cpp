#include "MoviePlayerView/VODPlayer/Casting/RendererList.h"

static bool isCastTo(const MediaDevicePtr &device)
{
    const DLNAManager &manager = DLNAManager::sharedManager();
    return manager.currentDLNAState() != DLNAManager::Failed && device->isEqualToMediaDevice(manager.currentDLNADevice());
}

bool RendererList::choose(int row)
{
    const MediaDevicePtr device = DLNADevices.value(row);
    if (!device || !choiceBlock || isCastTo(device))
        return false;
    std::exchange(choiceBlock, nullptr)(device);        // once: a second tap may come while the chooser leaves
    return true;
}

QVariant RendererList::data(const QModelIndex &index, int role) const
{
    const MediaDevicePtr device = DLNADevices.value(index.row());
    if (!device)
        return {};
    return role == Name ? QVariant(device->name()) : QVariant(isCastTo(device));
}

// Row by row, so that the list stays where the viewer has scrolled it to.
void RendererList::DLNAManagerDidUpdateDevices(DLNAManager *, const QList<MediaDevicePtr> &devices)
{
    for (int row = 0; row < rowCount();) {
        if (DLNADevices[row] == devices.value(row)) {
            ++row;
            continue;
        }
        beginRemoveRows({}, row, row);
        DLNADevices.removeAt(row);
        endRemoveRows();
    }
    if (rowCount() == devices.size())
        return;
    beginInsertRows({}, rowCount(), int(devices.size()) - 1);
    DLNADevices = devices;
    endInsertRows();
}
