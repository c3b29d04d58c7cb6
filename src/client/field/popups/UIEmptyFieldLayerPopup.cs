using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>
/// The panel of an empty position on the map: its coordinates, the alliance whose territory it is, and buttons to march or teleport there.
/// </summary>
public sealed class UIEmptyFieldLayerPopup : UIDirectionPopupBase
{
    [Required]
    private Label _coordinates,
        _owningAllianceName;

    [Required]
    private SceneObject _owningAlliance,
        _buttonsGroup,
        _visitObject;

    [Required]
    private UIORVEKButton _infoButton,
        _marchButton,
        _teleportButton;

    public Vector2 WorldPosition { get; private set; }

    /// <summary>The initial of the alliance that holds the territory; empty until the server has sent it.</summary>
    public string AllianceInitial { get; private set; } = "";

    /// <summary>Radius of the circle that is shown around the position, in map units.</summary>
    public static float Radius => EGeneralSetting.RadiusEmptyField.GetNodeValue();

    /// <summary>Opens the panel. The task ends when the panel is closed.</summary>
    public static Task Open(Vector2 place) =>
        UIManager.UntilClosed(
            UIManager.Instance.OpenLayerPopupAsync<UIEmptyFieldLayerPopup>(
                "UIEmptyFieldLayerPopup",
                popup => popup.SetTargetPosition(place)
            )
        );

    public void SetTargetPosition(Vector2 worldPosition)
    {
        WorldPosition = worldPosition;
        SetPoint(new Vector3(worldPosition, 0));
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        IndicatorManager.Instance.ShowFieldSelectorPin(WorldPosition);
        _coordinates.Text = WorldPosition.ToCoordinateStringThousandSeparated();
        var isVisiting = SocialServerManager.Instance.SocialState == SocialServerManager.ESocialState.Visit;
        _buttonsGroup.Active = !isVisiting;
        _visitObject.Active = isVisiting;
        _marchButton.OnClick.Listen(_disposables, () => UITroopProcessionLayerPopup.Open(WorldPosition, null, ETargetType.None).Forget());
        _teleportButton.OnClick.Listen(_disposables, OnTeleportButtonClicked);

        _owningAlliance.Active = false;
        AllianceInitial = "";
        if (TerrainManager.Instance.GetOriginTerritory(WorldPosition) is { OwnAllianceId: not 0 and var owner })
            _disposables.Run(token => ShowOwner(owner, token));
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        IndicatorManager.Instance.HideFieldSelectorPin();
    }

    protected override void Follow()
    {
        StayBeside(WorldPosition, Radius);
        IndicatorManager.Instance.SetFieldSelectorPinPosition(WorldPosition);
    }

    private async Task ShowOwner(long allianceId, CancellationToken token)
    {
        if (await AllianceManager.Instance.RequestDetailInfo(allianceId) is not { } details || token.IsCancellationRequested)
            return;
        var alliance = details.allianceData.baseData;
        _owningAlliance.Active = true;
        AllianceInitial = alliance.allianceInitial;
        _owningAllianceName.Text = Markup.Literal(AllianceUtil.GetFullName(alliance.allianceInitial, alliance.allianceName));
        _infoButton.OnClick.Listen(_disposables, () => AllianceManager.Instance.OpenOtherAllianceInfoPopup(allianceId));
    }

    private void OnTeleportButtonClicked()
    {
        if (TroopManager.Instance.CanTeleport())
            FieldObjectConstructionManager.Instance.SpawnCityPreview(WorldPosition).Forget();
        else
            UIManager.Instance.OpenNoticePopup("UIFailedTeleportPopup");
    }
}
