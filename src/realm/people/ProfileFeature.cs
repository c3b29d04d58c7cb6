using NetworkMessage;

namespace Realm;

/// <summary>Shows a character's profile. A request that names nobody means the asker.</summary>
internal sealed class ProfileFeature : Feature
{
    protected override void Begin() => On<CS_PROFILE_VIEW>(View);

    private void View(Player player, CS_PROFILE_VIEW message)
    {
        if (Realm.People.Find(message.characterId != 0 ? message.characterId : player.CharacterId) is not { } person)
        {
            player.Send(new SC_PROFILE_VIEW { result = EResultCS.FailedUnknownReason });
            return;
        }
        var profile = new ProfileData
        {
            socialId = RealmHost.ServerId,
            characterId = person.CharacterId,
            characterName = person.Name,
            characterImage = person.Image,
            civilType = person.Civilization,
            currenctGodPower = person.Power,
            maxGodPower = person.Power,
        };
        player.Send(new SC_PROFILE_VIEW { data = profile });
    }
}
