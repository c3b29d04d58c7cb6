namespace Verdanth;

/// <summary>The packages of the VIP levels, by level, and the device's notifications that remind the player of the daily gift.</summary>
public sealed class VipPackageProcessor : PackageProcessor<VipPackageDataContext>
{
    // Days after today on which a reminder comes.
    private static readonly int[] ReminderDays = [1, 2, 3, 4, 5, 7, 10, 15];
    private static readonly TimeSpan ReminderTime = new(10, 5, 0);

    private static VipInfo Vip => MyCharacterContextManager.Instance.Vip;

    public override void Initialize() =>
        Vip.VipLevelEvent.Listen(Disposables, static _ => ReddotManager.Instance.Refresh(ReddotTagHelper.PackageReddotTag));

    public override void PostLoginInitialize() => ReserveLocalPushSchedule();

    public override void OnNextDate() => Vip.SetShowVipBalloon(true);

    public void ON_VIP_DATA(SC_VIP_DATA message)
    {
        foreach (var row in VipInfo.Levels)
            if (Packages.GetPackageData(row.PackageId) is { } package)
                GetPackageDataContext(row.Level, () => new VipPackageDataContext(package, row.Level));
        foreach (var record in message.vipPackagePurchaseList)
            PackageDataContexts
                .Values.FirstOrDefault(context => context.TemplateId == record.templateId)
                ?.PackageData.PurchaseData = record;
    }

    public bool HasShowVipPackageReddot(int vipLevel) => GetPackageDataContext(vipLevel)?.GetPackageReddot() > 0;

    /// <summary>Schedules the reminders of the daily gift, in the device's time. Each replaces the earlier one with the same id.</summary>
    public static void ReserveLocalPushSchedule()
    {
        foreach (var (i, days) in ReminderDays.Index())
        {
            var type = EPushMessageType.VIPDailyReward_1 + (short)i;
            BWKelvarManager.Instance.LocalPushSend(-(long)type, type, TimeUtil.DeviceNow.Date.AddDays(days) + ReminderTime);
        }
    }
}
