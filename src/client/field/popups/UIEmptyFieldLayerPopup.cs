using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

/// <summary>Where an empty place of the map lies and on whose land, and what can be done there.</summary>
public sealed class UIEmptyFieldLayerPopup : UIDirectionPopupBase
{
    [Required]
    private Label _coordinates = null!,
        _owningAllianceName = null!;

    [Required]
    private SceneObject _owningAlliance = null!,
        _buttonsGroup = null!,
        _visitObject = null!;

    [Required]
    private UIORVEKButton _infoButton = null!,
        _marchButton = null!,
        _teleportButton = null!;

    private Vector2 _worldPosition;

    /// <summary>The marked circle around the place.</summary>
    public static float Radius => EGeneralSetting.RadiusEmptyField.GetNodeValue();

    /// <summary>Ends when the panel is closed.</summary>
    public static Task Open(Vector2 place)
    {
        var closed = new Completion<bool>();
        UIManager
            .Instance.OpenLayerPopupAsync<UIEmptyFieldLayerPopup>(
                "UIEmptyFieldLayerPopup",
                popup =>
                {
                    popup.SetTargetPosition(place);
                    popup.ClosedEvent.Subscribe(_ => closed.Complete(true));
                }
            )
            .Subscribe(popup =>
            {
                if (popup is null)
                    closed.Complete(false);
            });
        return closed.Task;
    }

    public void SetTargetPosition(Vector2 worldPosition)
    {
        _worldPosition = worldPosition;
        SetPoint(new Vector3(worldPosition, 0));
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        IndicatorManager.Instance.ShowFieldSelectorPin(_worldPosition);
        _coordinates.Text = _worldPosition.ToCoordinateStringThousandSeparated();
        var isVisiting = SocialServerManager.Instance.SocialState == SocialServerManager.ESocialState.Visit;
        _buttonsGroup.Active = !isVisiting;
        _visitObject.Active = isVisiting;
        // The same as dropping the own city there.
        _marchButton.OnClick.Listen(_disposables, () => UITroopProcessionLayerPopup.Open(_worldPosition, null, ETargetType.None).Forget());
        _teleportButton.OnClick.Listen(_disposables, OnTeleportButtonClicked);

        _owningAlliance.Active = false;
        if (TerrainManager.Instance.GetOriginTerritory(_worldPosition) is { OwnAllianceId: not 0 and var owner })
            _disposables.Run(token => ShowOwner(owner, token));
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        IndicatorManager.Instance?.HideFieldSelectorPin();
    }

    protected override void Follow()
    {
        StayBeside(_worldPosition, Radius);
        IndicatorManager.Instance.SetFieldSelectorPinPosition(_worldPosition);
    }

    private async Task ShowOwner(long allianceId, CancellationToken token)
    {
        if (await AllianceManager.Instance.RequestDetailInfo(allianceId) is not { } details || token.IsCancellationRequested)
            return;
        var alliance = details.allianceData.baseData;
        _owningAlliance.Active = true;
        _owningAllianceName.Text = Markup.Literal(AllianceUtil.GetFullName(alliance.allianceInitial, alliance.allianceName));
        _infoButton.OnClick.Listen(_disposables, () => AllianceManager.Instance.OpenOtherAllianceInfoPopup(allianceId));
    }

    private void OnTeleportButtonClicked()
    {
        if (TroopManager.Instance.CanTeleport())
            FieldObjectConstructionManager.Instance.SpawnCityPreview(_worldPosition).Forget();
        else
            UIManager.Instance.OpenNoticePopup("UIFailedTeleportPopup");
    }
}
