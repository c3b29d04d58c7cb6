namespace Verdanth;

/// <summary>Keeps the amounts that the open resupply window is to reach, for the badges on its tabs.</summary>
public sealed class ResupplyMananger : VanillaSingleton<ResupplyMananger>
{
    private IReadOnlyList<ResupplyDataParam> _resources = [];

    public void SetData(IReadOnlyList<ResupplyDataParam> resources)
    {
        _resources = resources;
        ReddotManager.Instance.Refresh(ReddotTagHelper.ResupplyReddotTag);
    }

    public void ResetData() => SetData([]);

    /// <summary>Returns 1 while the player still lacks some of this currency, and otherwise 0.</summary>
    public int HasReddotFromType(ECurrencyType type) => _resources.Any(one => one.Currency == type && one.Missing > 0) ? 1 : 0;
}
