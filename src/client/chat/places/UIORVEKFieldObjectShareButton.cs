namespace Verdanth;

/// <summary>
/// The button in a map panel that shares the panel's place in the chat. It is hidden while the player visits another world or fights in an
/// adventure. Its template is `ShareButton`.
/// </summary>
public sealed class UIORVEKFieldObjectShareButton : UIORVEKButton, IUIInitializable
{
    public void OnInitializeComponent() =>
        Owner.Active =
            SocialServerManager.Instance.SocialState == SocialServerManager.ESocialState.World
            && AdventureFieldStateMachine.Current is null;

    public void OnDeinitializeComponent() { }

    protected override void OnCreated()
    {
        base.OnCreated();
        OnClick.Listen(Life, OnClicked);
    }

    // Describes the place at once: while the player types a message, the panel may close and its object be reused for another.
    private void OnClicked()
    {
        if (FindPlace() is { } place)
            UIManager.Instance.OpenPopupAsync<UIShareLocationPopupBase>("UIShareLocationPopup", popup => popup.SetData(place));
    }

    private ChatPositionData? FindPlace()
    {
        var world = MyCharacterContextManager.Instance.ServerId;
        if (FindAbove<UIFieldObjectBasePopup>()?.TargetFieldObject is { } target)
            return ChatUtil.MakeChatPositionData(world, target, target.GetWorldPosition(), (target as IHasAlliance)?.AllianceInitial ?? "");
        if (FindAbove<UIEmptyFieldLayerPopup>() is { } ground)
            return ChatUtil.MakeChatPositionData(world, null, ground.WorldPosition, ground.AllianceInitial);
        return null;
    }
}
