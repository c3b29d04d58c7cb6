using NetworkMessage;

namespace Verdanth;

/// <summary>What the open resupply window is to reach, for the dots on its tabs.</summary>
public sealed class ResupplyMananger : VanillaSingleton<ResupplyMananger>
{
    private IReadOnlyList<ResupplyDataParam> _resources = [];

    public void SetData(IReadOnlyList<ResupplyDataParam> resources)
    {
        _resources = resources;
        ReddotManager.Instance.Refresh(ReddotTagHelper.ResupplyReddotTag);
    }

    public void ResetData() => SetData([]);

    /// <summary>1 while that currency is a target that is not reached.</summary>
    public int HasReddotFromType(ECurrencyType type) => _resources.Any(one => one.Currency == type && one.Missing > 0) ? 1 : 0;
}
