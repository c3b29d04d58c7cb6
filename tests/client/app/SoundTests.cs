/*
 * Checks in a booted game which music, ambience and troop sounds play, and how the sky turns a
 * clock time into a place of the sun. The constructor boots the game, starts the realm and enters
 * it, and xUnit makes a new instance for each case, so no case inherits sounds from another. The
 * tests call the sound managers directly, let the runtime run, and then compare short texts from
 * Heard and Effects with the expected ones.
 */
using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

public class SoundTests : BootTest
{
    public SoundTests()
    {
        StartGame();
        StartRealm();
        Enter();
    }

    private static string Heard => $"{Name(Audio.Music)} {Name(Audio.Ambience)}";

    /// <summary>
    /// A track whose clip has ended counts as "nothing", like a track without a clip, so a sound
    /// that is over can't satisfy a wait.
    /// </summary>
    private static string Name(AudioTrack track) => track.Current is { IsOver: false, Clip: { } clip } ? clip.Names[0] : "nothing";

    [Fact]
    public void Music_and_ambience_follow_the_scene_the_height_and_the_time_of_day()
    {
        var (sounds, scenes) = (SoundManager.Instance, SceneSoundPlayer.Instance);
        sounds.OnDayChanged(FieldEnvironment.EDayNNight.Day);
        Until(() => Heard == "theme_day amb_day");
        Until(() => VillageManager.Instance.MyVillageInitialized);
        var bustle = VillageManager.Instance.MyVillage!.Owner.FindAllBelow<AmbienceSoundBase>().Single();
        Until(() => bustle.IsPlaying);
        // A full-screen interface covers the city.
        CameraManager.Instance.EnterFullScreenUIMode();
        Until(() => !bustle.IsPlaying);
        CameraManager.Instance.EnterFieldMode();
        Until(() => bustle.IsPlaying);
        sounds.OnDayChanged(FieldEnvironment.EDayNNight.Night);
        Until(() => Heard == "theme_night amb_night");

        // The same track object must still play afterwards. Comparing names would also accept the
        // theme starting again from its beginning.
        var land = Audio.Music.Current;
        scenes.PlaySceneSound("WorldInfoScene");
        Runtime.Run(5);
        Assert.Same(land, Audio.Music.Current);
        scenes.PlaySceneSound("Pub");
        Until(() => Heard == "theme_tavern amb_crowd");
        scenes.PlaySceneSound("DefaultScene");
        Until(() => Heard == "theme_night amb_night");

        // Height changes the ambience alone. The night's music goes on.
        CameraManager.Instance.DistanceFromViewPoint = 3000;
        Until(() => Heard == "theme_night amb_quiet");
    }

    // The names of the troops' sounds that play now. Paused ones are in brackets.
    private string Effects()
    {
        // Reading the sounds also lets the game run on, so that a call made just before has taken
        // effect. Loops that call this advance the game with each pass.
        Runtime.Run(1, 1 / 60.0);
        return string.Join(
            " ",
            SoundManager
                .Instance.Owner.FindAllBelow<SFXBase>()
                // Leaves out neighbours' troops that pass by. Only they have all four kinds of soldiers.
                .Where(one => one.IsPlaying && !one.AudioIdByToolkit.EndsWith("_I_C_A_S"))
                .Select(one => one.IsPaused ? $"({one.AudioIdByToolkit})" : one.AudioIdByToolkit)
                .Order()
        );
    }

    private static SoldierData Group(string kind, ESoldierState state) =>
        new()
        {
            templateId = DataContext.Tables.Soldier.DataList.First(row => row.UnitCategory.ToString() == kind)!.TemplateId,
            amount = 100,
            state = state,
        };

    [Fact]
    public void Troops_are_heard_as_long_as_they_are_in_view()
    {
        var (sounds, camera, here) = (SoundManager.Instance, CameraManager.Instance, MyCharacterContextManager.Instance.CityPosition);
        var record = Records.UserTroop(7, here);
        // The dead cavalry must not be heard: the living infantry and archery give "March_I_A",
        // without a C.
        record.troop.soldierData =
        [
            Group("Infantry", ESoldierState.Alive),
            Group("Archery", ESoldierState.Alive),
            Group("Cavalry", ESoldierState.Dead),
        ];
        var troop = (FieldObjectTroop)FieldObjectContextManager.Instance.CreateFieldObject(record, isFieldSpawnInView: true)!;
        // A troop that stands still from the start makes no sound.
        Assert.Equal("", Effects());

        sounds.OnMarching(troop);
        Assert.Equal("March_I_A", Effects());
        // The order to march adds no sound to that of the steps.
        sounds.OnMarchStartTroop(troop);
        Assert.Equal("March_I_A", Effects());

        // Moves the camera until the troop is beyond the screen's edge, but not so far that its view is removed.
        for (var way = 1; way < 100 && Effects() == "March_I_A"; way++)
            camera.SetViewPointOnField(here + new Vector2(way, 0), teleport: true);
        Assert.Equal("(March_I_A)", Effects());
        // The troop begins to fight outside the screen.
        sounds.OnStopMarching(troop);
        sounds.OnStartAttack(troop);
        Assert.Equal("(Attack_I_A)", Effects());
        camera.SetViewPointOnField(here, teleport: true);
        Assert.Equal("Attack_I_A", Effects());
        // A full-screen interface covers the map.
        camera.EnterFullScreenUIMode();
        Runtime.Run(1);
        Assert.Equal("(Attack_I_A)", Effects());
        // A skill that starts while the map is covered adds no sound, not even a paused one.
        sounds.OnStartSkill(troop, 1);
        Assert.Equal("(Attack_I_A)", Effects());
        camera.EnterFieldMode();
        Runtime.Run(1);
        Assert.Equal("Attack_I_A", Effects());

        // Two casts overlap as two sounds. Both run out by themselves, while the sound of the
        // attack lasts.
        sounds.OnStartSkill(troop, 1);
        sounds.OnStartSkill(troop, 1);
        Assert.Equal("Attack_I_A Cast_Sylva Cast_Sylva", Effects());
        Runtime.Run(2);
        Assert.Equal("Attack_I_A", Effects());
        sounds.DespawnFieldObject(troop);
        Assert.Equal("", Effects());
    }

    [Theory]
    [InlineData("06:30", 0.125f, FieldEnvironment.EDayNNight.Day)]
    [InlineData("12:00", 0.375f, FieldEnvironment.EDayNNight.Day)]
    [InlineData("22:00", 0.8333f, FieldEnvironment.EDayNNight.Night)]
    [InlineData("05:59", 0.9996f, FieldEnvironment.EDayNNight.Night)]
    public void The_sun_follows_the_servers_clock(string time, float place, FieldEnvironment.EDayNNight half)
    {
        // The four phases add up to 86400 seconds, and each takes a quarter of the circle, however
        // long it lasts. 12:00 is 21600 seconds after DayStart, thus 18000 of 36000 into the day:
        // 0.25 + 0.5 / 4 = 0.375. 05:59 still belongs to the night that began the evening before,
        // 43140 of 43200 seconds in, which gives about 0.9996.
        var sky = new SceneObject("Sky").Add<FieldEnvironment>();
        (sky.DayStart, sky.SunriseSec, sky.DaySec, sky.SunsetSec, sky.NightSec) = (6, 3600, 36000, 3600, 43200);
        Assert.Equal(place, sky.PlaceAt(new DateTime(2026, 5, 5).Add(TimeSpan.Parse(time))), 0.001f);
        // Takes no time of its own, so it must be read after PlaceAt.
        Assert.Equal(half, sky.NowDayNNight);
    }
}
