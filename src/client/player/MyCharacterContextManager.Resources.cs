using System.Text.Json;

namespace Verdanth;

/// <summary>The player's currencies and points: `MyCharacterContextManager.Instance.GetResourceAmount(ECurrencyType.Gold)`.</summary>
public sealed partial class MyCharacterContextManager
{
    private readonly ResourceInfo _resourceInfo = new();

    public ResourceStuffBase? GetResourceData(ECurrencyType type) => GetResourceData(type.ToString());

    public ResourceStuffBase? GetResourceData(EPointType type) => GetResourceData(type.ToString());

    public ResourceStuffBase? GetResourceData(string typeId) => _resourceInfo.GetResourceData(typeId);

    /// <summary>Returns 0 until the server has sent the amount.</summary>
    public long GetResourceAmount(ECurrencyType type) => GetResourceAmount(type.ToString());

    public long GetResourceAmount(EPointType type) => GetResourceAmount(type.ToString());

    public long GetResourceAmount(string typeId) => _resourceInfo.GetResourceAmount(typeId);

    /// <summary>Calls `listener` at each change until the returned token is disposed.</summary>
    public IDisposable BindResourceChanged(Action<string, ResourceStuffBase> listener) =>
        _resourceInfo.ResourceAmountChanged.Listen(change => listener(change.Id, change.Resource));

    public void UpdateRecourceInfo(SC_CHANGE_CURRENCY_DATA message)
    {
        _resourceInfo.Update(message);
        GameStarter.ExtraContextData.LastRemainGem = GetResourceAmount(ECurrencyType.Gem);
        TellPlatform();
    }

    public void UpdateRecourceInfo(SC_CHANGE_POINT_DATA message)
    {
        _resourceInfo.Update(message);
        ReddotManager.Instance.Refresh(ReddotTagHelper.FreeActionPointReddotTag);
        TellPlatform();
    }

    /// <summary>Called when the player's points of one kind have grown by themselves, or have been reset for a new day.</summary>
    public void OnChangedPoint(PointStuff point)
    {
        _resourceInfo.OnChanged(point);
        if (point.PointType == EPointType.ActionPointFreeChargeCount)
            ReddotManager.Instance.Refresh(ReddotTagHelper.FreeActionPointReddotTag);
        TellPlatform();
    }

    /// <summary>
    /// Calculates the time of the next action point again, since the bonus has changed. The time that has passed since the last point still
    /// counts.
    /// </summary>
    public void OnActionPointsBonusChanged()
    {
        if (GetResourceData(EPointType.ActionPoint) is PointStuff point)
            point.UpdateLastChargeTime(point.LastChargeTime);
    }

    /// <summary>Returns the player's possessions as JSON, with the numbers by which the platform knows them.</summary>
    public string Bwlog_AssetArray()
    {
        (string Category, string Type, long Count)[] assets =
        [
            ("100", "4", GetResourceData(ECurrencyType.Gem)?.OwnAmount ?? 0),
            ("200", "5", GetResourceData(ECurrencyType.Gem_Free)?.OwnAmount ?? 0),
            ("300", "0", GetResourceAmount(ECurrencyType.Food)),
            ("300", "1", GetResourceAmount(ECurrencyType.Wood)),
            ("300", "2", GetResourceAmount(ECurrencyType.Stone)),
            ("300", "3", GetResourceAmount(ECurrencyType.Gold)),
            ("400", "0", GetResourceAmount(EPointType.ActionPoint)),
            ("500", "1", GetResourceAmount(EPointType.DailyQuestPoint)),
            ("500", "6", GetResourceAmount(ECurrencyType.IndividualCredit)),
            ("500", "vipPoint", Vip.VipPoint),
        ];
        return JsonSerializer.Serialize(
            assets.Select(static asset => new
            {
                assetcategory = asset.Category,
                assettype = asset.Type,
                cnt = asset.Count,
            })
        );
    }

    private void TellPlatform()
    {
        if (_resourceInfo is { IsCurrencyInitialized: true, IsPointInitialized: true })
            BWKelvarManager.Instance.Kelvar.SendAssignInfoUser("assetarray", Bwlog_AssetArray());
    }
}
