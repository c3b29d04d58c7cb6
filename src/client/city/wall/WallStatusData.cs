using R3;

namespace Verdanth;

/// <summary>
/// The record of the city's wall. The server sends it at login and after attacks, repairs and fires, but not while a fire lowers the
/// durability or when a new level raises it. Whoever shows the durability calls `RequestUpdate`.
/// </summary>
public sealed class WallStatusData
{
    public ReactiveProperty<long> CurrentHp { get; } = new(0);
    public ReactiveProperty<ESocialBuildingState> CurrentState { get; } = new(ESocialBuildingState.Normal);
    public ReactiveProperty<DateTime> LastRepairTime { get; } = new(default);

    /// <summary>Whether the city burns and the player has not opened the wall's window since the fire broke out.</summary>
    public bool IsFireNews { get; private set; }

    /// <summary>Raised when the values above have been set to those of a new message from the server.</summary>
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

/// <summary>The record of the city's guard post. Its durability is -1 until the server has told it.</summary>
public sealed class GuardPostData
{
    public ReactiveProperty<long> CurrentHp { get; } = new(-1);

    [Listed]
    public static void RequestUpdate() => NetworkManager.Instance.SendToServer(new CS_GET_GUARD_POST_INFO());
}
