using NetworkMessage;
using R3;

namespace Verdanth;

/// <summary>The city's wall as the server last told of it. Whoever shows it asks first.</summary>
public sealed class WallStatusData
{
    public ReactiveProperty<long> CurrentHp { get; } = new(0);
    public ReactiveProperty<ESocialBuildingState> CurrentState { get; } = new(ESocialBuildingState.Normal);
    public ReactiveProperty<DateTime> LastRepairTime { get; } = new(default);

    /// <summary>The city burns, and the player has not looked at the wall since the fire broke out.</summary>
    public bool IsFireNews { get; private set; }

    /// <summary>After all of it has been taken over.</summary>
    public Subject<WallStatusData> WallStatusUpdated { get; } = new();

    public static void RequestUpdate() => NetworkManager.Instance.SendToServer(new CS_GET_WALL_STATUS_INFO());

    public void SeeFire() => IsFireNews = false;

    public void Update(WallStatusInfo info)
    {
        if (info.state != CurrentState.Value)
            IsFireNews = info.state == ESocialBuildingState.Burning;
        (CurrentHp.Value, CurrentState.Value, LastRepairTime.Value) = (info.hp, info.state, info.lastRepairTime);
        WallStatusUpdated.OnNext(this);
    }
}

/// <summary>The guard post of the city; -1 until the server has told.</summary>
public sealed class GuardPostData
{
    public ReactiveProperty<long> CurrentHp { get; } = new(-1);

    [Listed]
    public static void RequestUpdate() => NetworkManager.Instance.SendToServer(new CS_GET_GUARD_POST_INFO());
}
