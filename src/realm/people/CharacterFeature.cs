namespace Realm;

/// <summary>Characters' names, portraits and civilizations, and where their cities are.</summary>
internal sealed class CharacterFeature : Feature
{
    // How often the online players' `LastSeen` is updated.
    private static readonly TimeSpan LookTime = TimeSpan.FromMinutes(1);

    protected override void Begin()
    {
        Realm.Every(LookTime, Look);
        On<CS_CHANGE_PROFILE_IMAGE>(
            (player, message) =>
            {
                player.Part<Character>().Image = (byte)Math.Clamp((int)message.imageIndex, 1, 255);
                Introduce(player);
                player.Send(new SC_CHANGE_PROFILE_IMAGE());
            }
        );
    }

    public override void Create(Player player) => player.Part<Character>().CityId = Realm.NextId();

    public override void Login(Player player)
    {
        var character = player.Part<Character>();
        var notice = Realm.Feature<TeleportFeature>().CatchUp(player);
        character.LastSeen = Realm.Now.UtcDateTime;
        player.Send(Describe(player));
        player.Send(new SC_LOAD_AGE { age = character.Age });
        player.Send(new SC_CITY_NOTIFICATION { noti = notice });
    }

    /// <summary>
    /// Tells players of a new name or portrait: the player's own client, and all who see the city, its troops or its alliance.
    /// </summary>
    public void Introduce(Player player)
    {
        player.Send(Describe(player));
        Realm.Feature<MapFeature>().ShowCity(player);
        Realm.Alliances.ShowMember(player.CharacterId);
    }

    private void Look()
    {
        foreach (var player in Realm.Players.Where(static one => one.IsOnline && !one.IsGuest))
            player.Part<Character>().LastSeen = Realm.Now.UtcDateTime;
    }

    public static SC_CHANGE_CHARACTER_DATA Describe(Player player)
    {
        var character = player.Part<Character>();
        return new SC_CHANGE_CHARACTER_DATA
        {
            characterId = player.CharacterId,
            characterName = player.Name,
            characterImageIndex = character.Image,
            originalCivilType = character.FirstCivilization ?? character.Civilization,
            civilType = character.Civilization,
            cityObjectId = character.CityId.objectId,
            position = character.Position,
        };
    }
}
