using DataCenter;

namespace Verdanth;

/// <summary>A piece of road or an ornament in a city. Decorations have no id: their cell tells them apart.</summary>
public sealed class Decoration : VillageObject
{
    private string? _shown;

    public VillageDecorationData Data { get; private set; } = null!;

    public override bool IsDeco => true;
    public override int Size => Data.Size;
    public override int TemplateId => Data.TemplateId;
    public override string BuildingName => Data.Name;
    public override string DataId => Data.Id;

    /// <summary>Whether the piece moves along with another piece of its line of road, which is selected.</summary>
    public bool IsFollowing { get; set; }

    public ESideRoadType SideRoadType => FindAbove<BuildingTiler>()?.GetSideRoadType(this) ?? ESideRoadType.None;

    protected override string? TemplatePath => Data.ResourceSetNode?.TemplatePath;

    public void Initialize(long characterId, VillageDecorationData data, GridPosition place, EAge age)
    {
        (CharacterId, Data, Age, GridPosition) = (characterId, data, age, place with { Size = data.Size });
        Owner.Name = data.Id;
    }

    /// <summary>Ends the placing of a decoration that the server has accepted.</summary>
    public new void ConvertToNormalBuilding()
    {
        base.ConvertToNormalBuilding();
        if (Data.IsCreateNewDeco)
            ShortEffect.Play("CityBuildingDone", new System.Numerics.Vector3(GetWorldPosition(), 0), Size);
        else
            PlayDustEffect();
        Data.IsCreateNewDeco = false;
    }

    public void ChangeAge(EAge age, ERelationship relationship)
    {
        Age = age;
        UpdateBuildingVisualTemplate(relationship);
    }

    public override void UpdateBuildingVisualTemplate(ERelationship relationship)
    {
        if (!VillageManager.AreDecorationsOpen)
            return;
        base.UpdateBuildingVisualTemplate(relationship);
        _shown = null;
        UpdateImage();
    }

    /// <summary>Shows the decoration's drawing. That of a road depends on the roads next to it.</summary>
    public void UpdateImage()
    {
        if (Visual.OrNull() is not { } visual || Data.ResourceSetNode?.UiTemplatePath is not { } path)
            return;
        if (Data.IsRoad)
            path = $"{path[..path.LastIndexOf('-')]}-{(int)SideRoadType}";
        if (_shown == path)
            return;
        _shown = path;
        visual.Show(path, Size, Data.IsRoad ? Castle.PlacedRoadOrder : 0);
        PlaceFloatingTarget(visual.Height);
    }

    /// <summary>Marks the piece of road as being moved after its line was rotated. Its buttons stay, unlike during a drag.</summary>
    public void Turn()
    {
        Moving();
        State = EBuildingState.Select;
    }

    // Only the selected piece of a line of road raises dust.
    protected override void PlayDustEffect()
    {
        if (!IsFollowing)
            base.PlayDustEffect();
    }

    public override void Moving()
    {
        base.Moving();
        UpdateImage();
    }

    public override void MoveEndResult(bool moved)
    {
        base.MoveEndResult(moved);
        UpdateImage();
    }

    public override void Unselect()
    {
        if (IsTemporaryBuilding)
            return;
        base.Unselect();
        UpdateImage();
    }
}
