namespace Verdanth;

/// <summary>The icons that replace gather points, where troops collect resources, when the camera is far away.</summary>
public sealed class GatherMiniIconResource : AssetSingleton<GatherMiniIconResource>
{
    private Map<EGatherObjectType, AssetRef<Sprite>> _gatherObjectMiniIconResourceMap = [];

    /// <summary>
    /// Returns the icon for a kind of gather point; null for a kind without an icon. On some kinds of ground, such as snow, the icon has
    /// another picture.
    /// </summary>
    public Sprite? GetGatherObjectMiniIcon(EGatherObjectType type, GroundKind ground)
    {
        var address = _gatherObjectMiniIconResourceMap.Get(type).Address;
        return FieldSprites.Get(address?.Replace("small/", $"small/{FieldObjectPictures.GetBareLand(ground)}"))
            ?? FieldSprites.Get(address);
    }
}

/// <summary>The icons of gather points and resource fields outside the map, such as in the list of reports.</summary>
public sealed class GatherPopupIconResource : AssetSingleton<GatherPopupIconResource>
{
    public Map<EGatherObjectType, AssetRef<Sprite>> IconMap { get; private set; } = [];
    public Map<EAllianceResourceObjectType, AssetRef<Sprite>> AllianceResourceIconMap { get; private set; } = [];

    public Sprite? GetGatherPopupIcon(EGatherObjectType type) => FieldSprites.Get(IconMap.Get(type).Address);

    [Listed]
    public Sprite? GetAllianceResourcePopupIcon(EAllianceResourceObjectType type) =>
        FieldSprites.Get(AllianceResourceIconMap.Get(type).Address);

    public static string GetGatherResourceName(EGatherObjectType type) =>
        type switch
        {
            EGatherObjectType.Plantation => "Food",
            EGatherObjectType.Woodland => "Wood",
            EGatherObjectType.StoneMine => "Stone",
            EGatherObjectType.GoldVein => "Gold",
            EGatherObjectType.GemMine => "Gem",
            _ => "",
        };
}
