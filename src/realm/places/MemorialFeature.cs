using System.Numerics;
using NetworkMessage;

namespace Realm;

/// <summary>Each player finds the memorials for itself. They lie buried until it works on them.</summary>
internal sealed class MemorialFeature : Feature
{
    private static readonly EMemorialState[] GrownStates = [EMemorialState.Active, EMemorialState.Restorable, EMemorialState.Deactive];

    protected override void Begin() =>
        Command("MemorialState", (Player player, EMemorialState state) => SetState(player, SpotsNear(player).First(), state));

    public override void Grow(Player player)
    {
        foreach (var (spotId, state) in SpotsNear(player).Skip(1).Zip(GrownStates))
            player.Part<Memorials>().States[spotId] = state;
    }

    public override void Login(Player player) =>
        player.Send(new SC_MEMORIAL_FULL_DATA { fullData = [.. SpotsNear(player).Select(spotId => Describe(player, spotId))] });

    public void SetState(Player player, int spotId, EMemorialState state)
    {
        player.Part<Memorials>().States[spotId] = state;
        player.Send(new SC_MEMORIAL_UPDATE { updateMemorial = [Describe(player, spotId)] });
    }

    private static MemorialData Describe(Player player, int spotId) =>
        new() { spawnTemplateId = spotId, state = player.Part<Memorials>().StateOf(spotId) };

    // All of them, the nearest first.
    private IEnumerable<int> SpotsNear(Player player) =>
        Realm
            .Ground.Spots(EFieldObjectType.Memorial)
            .OrderBy(spot => Vector2.Distance(Ground.PlaceOf(spot), player.Part<Character>().Position))
            .Select(static spot => spot.TemplateId);
}
