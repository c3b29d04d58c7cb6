/*
 * Feeds server messages into the client's player context and compares the values and events that
 * come out. Listeners append short texts to Events, and Happened() gives them back as one string,
 * so the order of events is checked as well. Character() builds the message with the player's own
 * data for tests that need no full login, while Enter() goes through the whole login.
 */
using System.Numerics;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Tests what the client knows of the player, from the messages of the login and later ones.</summary>
public class PlayerContextTests : MapTest
{
    private static SC_CHANGE_CHARACTER_DATA Character(Vector2 position, string name = "Aurelia") =>
        new()
        {
            characterId = 7,
            characterName = name,
            characterImageIndex = 2,
            originalCivilType = ECivilizationType.Greece,
            civilType = ECivilizationType.China,
            cityObjectId = 70,
            position = position,
        };

    [Fact]
    public void Before_the_login_nobody_is_the_player()
    {
        Assert.Equal((0, ECivilizationType.Korea, EAge.AGE1), (Me.CharacterId, Me.CurrentCivilizationType, Me.Age));
        Assert.False(Me.IsMyCharacter(0) || Me.IsMyCity(0) || Me.InSvSServer());
    }

    [Fact]
    public void The_character_is_told_anew_and_the_home_world_once()
    {
        Me.SetServerInfo(new SC_SERVER_INFO { id = 3, originId = 1 });
        // The second message differs in its ids and names an SvS world, so an overwrite would show
        // below: the id has to stay 3.
        Me.SetServerInfo(
            new SC_SERVER_INFO
            {
                id = 9,
                originId = 8,
                worldType = EWorldType.SvS,
            }
        );
        Me.OnMyCityPositionChanged.Listen(place => Events.Add($"city({place.X},{place.Y})"));
        Me.OnMyCharacterDataChanged.Listen(character => Events.Add($"{character.Name}@{character.SocialId}"));
        Me.OnUpdateProfileImage.Listen(image => Events.Add($"image{image}"));
        Me.UpdateCharacterData(Character(new(5, 6)));
        Me.UpdateCharacterData(Character(new(5, 6), "Miru"));
        // Both messages carry the position (5,6), so the city event comes once, while picture and
        // name are told again.
        Assert.Equal("image2 city(5,6) Aurelia@1 image2 Miru@1", Happened());
        Assert.Equal((3, false), (Me.ServerId, Me.InSvSServer()));
    }

    [Fact]
    public void A_login_fills_everything()
    {
        Enter();
        Assert.Equal(300, Me.GetResourceAmount(ECurrencyType.Gem));
        Assert.Equal(100, Me.GetResourceAmount(EPointType.ActionPoint));
        Assert.True(Me.IsMyCity(Me.MyCityData!.ObjectId));
        Assert.Equal(Me.CityPosition, Me.MyCityData.Position);

        // A second record of the player's city changes its level, but does not count as another city.
        Me.OnMyTempleInitialized.Listen(_ => Events.Add("second city"));
        Me.OnMyTempleLevelUpUpdated.Listen(level => Events.Add($"above {level}"));
        var record = Records.City(Me.CityObjectId, Me.CityPosition);
        record.templeLevel = Me.MyCityData.TempleLevel + 1;
        Me.SpawnMyCity(record);
        // The listener gets the level before the rise: a temple that goes from 5 to 6 gives "above
        // 5".
        Assert.Equal($"above {record.templeLevel - 1}", Happened());
    }

    [Fact]
    public void Favourites_outlast_the_game()
    {
        Me.SetFavoriteAccountCharacter(11);
        Me.SetFavoriteAccountCharacter(12);
        Me.RemoveFavoriteAccountCharacter(11);
        Me.Restart();
        // After the restart the favourites are unknown until character data arrives again. The
        // removal of 11 has to outlast it just as the choice of 12 does.
        Assert.False(Me.IsFavoriteAccountCharacterSet(12));
        Me.UpdateCharacterData(Character(default));
        Assert.Equal((false, true), (Me.IsFavoriteAccountCharacterSet(11), Me.IsFavoriteAccountCharacterSet(12)));
    }

    [Fact]
    public void A_new_picture_has_to_wait()
    {
        Me.SetProfileImageIndex(0);
        Assert.Equal(0, Me.ProfileImageChangeRemainTime);
        Me.SetProfileImageIndex(4);
        // The wait reads 9 right after the change and 5 after 4.5 seconds. It ends at 0 and does
        // not go below, though 14.5 seconds have passed by then.
        Assert.Equal(9, Me.ProfileImageChangeRemainTime);
        Runtime.Run(4.5, 0.5);
        Assert.Equal(5, Me.ProfileImageChangeRemainTime);
        Runtime.Run(10, 0.5);
        Assert.Equal(0, Me.ProfileImageChangeRemainTime);
    }
}
