using NetworkMessage;

namespace Verdanth;

/// <summary>Offers to post the place of the map panel that it stands in. Hidden from guests and in a stage. Its template is `ShareButton`.</summary>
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

    // The place is written down now: the panel may close, and its object go back to the pool, while the player types.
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
