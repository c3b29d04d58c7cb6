using NetworkMessage;

namespace Realm;

/// <summary>Name, looks, civilization and the place of the city.</summary>
internal sealed class CharacterFeature : Feature
{
    protected override void Begin()
    {
        On<CS_CHANGE_PROFILE_IMAGE>(
            (player, message) =>
            {
                player.Part<Character>().Image = (byte)Math.Clamp((int)message.imageIndex, 1, 255);
                player.Send(Describe(player));
                player.Send(new SC_CHANGE_PROFILE_IMAGE());
            }
        );
    }

    public override void Create(Player player) => player.Part<Character>().CityId = Realm.NextId();

    public override void Login(Player player)
    {
        player.Send(Describe(player));
        player.Send(new SC_LOAD_AGE { age = player.Part<Character>().Age });
        player.Send(new SC_CITY_NOTIFICATION());
    }

    public static SC_CHANGE_CHARACTER_DATA Describe(Player player)
    {
        var character = player.Part<Character>();
        return new SC_CHANGE_CHARACTER_DATA
        {
            characterId = player.CharacterId,
            characterName = player.Name,
            characterImageIndex = character.Image,
            originalCivilType = character.Civilization,
            civilType = character.Civilization,
            cityObjectId = character.CityId.objectId,
            position = character.Position,
        };
    }
}
