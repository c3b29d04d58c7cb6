/*
 * Builds the player and place descriptions that go with chat lines, and turns received places back
 * into names and coordinates. A place makes a round trip: `MakeChatPositionData` picks a subclass
 * of `ChatPositionData` by the kind of map object, and `GetChatPositionTargetName` switches on
 * that subclass to find the name in the reader's own tables. A new kind of map object therefore
 * needs a case in both. The class keeps no state, but its results depend on the current player,
 * whose world decides whether a world number is shown.
 */
using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>Describes players and places for chat messages, and turns such descriptions into text.</summary>
public static class ChatUtil
{
    private static MyCharacterContextManager Me => MyCharacterContextManager.Instance;

    /// <summary>
    /// `ChatManager` uses this for the player's own lines in personal rooms. The alliance is added
    /// after `User`, which leaves its texts empty.
    /// </summary>
    public static ChatUserInfo MyChatInfo()
    {
        var alliance = AllianceManager.Instance.Info;
        var me = User(Me.CharacterId, Me.MyCharacterContextData?.Name ?? "", Me.ProfileImageIndex, Me.ServerId);
        me.allianceId = alliance.Id;
        me.allianceInitial = alliance.Initial;
        me.allianceName = alliance.Name;
        return me;
    }

    /// <summary>
    /// The alliance texts stay empty here, even for a member of an alliance; the same holds for the
    /// other two overloads.
    /// </summary>
    public static ChatUserInfo ToChatUserInfo(this CharacterContextData one) =>
        User(one.CharacterId, one.Name, one.ProfileImageIndex, one.SocialId);

    public static ChatUserInfo ToChatUserInfo(this ProfileData one) =>
        User(one.characterId, one.characterName, one.characterImage, one.socialId);

    /// <summary>
    /// The world number is the current player's `ServerOriginId`, not a value of `one`, so the
    /// result fits only players of that world.
    /// </summary>
    public static ChatUserInfo ToChatUserInfo(this KingdomTitleTierData one) =>
        User(one.characterDbId, one.characterName, one.characterImage, Me.ServerOriginId);

    /// <summary>Returns the name; for a player of another world, with that world's number behind it.</summary>
    public static string NameWithServer(string name, int socialId) => Me.IsMyWorld(socialId) ? name : $"{name} #{socialId:D4}";

    /// <summary>Describes a place on the map, so that it can be sent with a line and named by those who read it.</summary>
    public static ChatPositionData MakeChatPositionData(int serverId, FieldObjectCommon? target, Vector2 position, string allianceInitial)
    {
        // Only a city sends its name. Other kinds send ids, types or levels, which the reader's
        // tables turn into a name. A null target or an unlisted kind becomes a plain
        // `ChatPositionData`, which is later named as open field.
        var place = target switch
        {
            FieldObjectCity city => new CityChatPositionData { userName = city.Nickname },
            FieldObjectNpcTroop npc => new NPCChatPositionData { levelNodeTemplateId = npc.LevelNode?.TemplateId ?? 0 },
            FieldObjectMonsterNest nest => new MonsterNestChatPositionData { level = nest.GetLevel() },
            FieldObjectGatherable point => new GatherObjectChatPositionData
            {
                gatherObjectType = point.GatherObjectType,
                level = point.Level,
            },
            FieldObjectMemorial memorial => new MemorialChatPositionData
            {
                memorialTemplateId = memorial.Node.TemplateId,
                memorialState = memorial.State,
            },
            FieldObjectOccupiedBuilding held => new OccupiedBuildingChatPositionData
            {
                fieldObjectType = held.GetObjectType(),
                templateId = held.TemplateId,
            },
            FieldObjectAllianceBuilding building => new AllianceBuildingChatPositionData { templateId = building.TemplateId },
            FieldObjectAllianceResource field => new AllianceResourceChatPositionData
            {
                allianceResourceObjectType = field.AllianceResourceObjectType,
            },
            _ => new ChatPositionData(),
        };
        // Common to every kind, so set once after the switch. `GetPositionText` later compares
        // this number with the reader's world.
        place.socialId = serverId;
        place.posX = position.X;
        place.posY = position.Y;
        place.allianceInitial = allianceInitial;
        return place;
    }

    /// <summary>
    /// Returns the name of what is at a shared place; empty when the data tables don't have it. Show it as plain text, never as markup.
    /// </summary>
    public static string GetChatPositionTargetName(ChatPositionData place)
    {
        var tables = DataContext.Tables;
        // The ids come from the sender and may be missing from the tables; `?.Id ?? ""` then looks
        // up an empty key instead of failing. A nest of level 3 is looked up as `monsterNest_3`.
        var name = place switch
        {
            CityChatPositionData city => city.userName,
            NPCChatPositionData npc => StringTable.GetNpcNameString(tables.NpcLevel.GetDataNodeByIndex(npc.levelNodeTemplateId)?.Id ?? ""),
            MonsterNestChatPositionData nest => StringTable.GetNpcNameString($"monsterNest_{nest.level}"),
            GatherObjectChatPositionData point => StringUtil.FormatUI(
                "ShareLocation_LevelName",
                point.level,
                StringTable.GetGatherObjectNameString(point.gatherObjectType.ToString())
            ),
            MemorialChatPositionData memorial => NameOf(memorial),
            OccupiedBuildingChatPositionData held => Held(
                OccupiedBuildingExtentions.GetOccupiedBuildingName(held.fieldObjectType, held.templateId)
            ),
            AllianceBuildingChatPositionData building => Held(
                StringTable.GetAllianceBuildingNameString(tables.AllianceBuilding.GetDataNodeByIndex(building.templateId)?.Id ?? "")
            ),
            AllianceResourceChatPositionData field => Held(
                StringTable.GetAllianceResourceObjectNameString(field.allianceResourceObjectType.ToString())
            ),
            _ => Held(StringTable.GetUIString("FieldObject_FieldName")),
        };
        return name ?? "";

        // Puts the alliance in front of the name. The check comes first because an unknown thing
        // must give an empty text, not an alliance without a thing.
        string Held(string? thing) => string.IsNullOrEmpty(thing) ? "" : AllianceUtil.GetFullName(place.allianceInitial, thing);
    }

    /// <summary>Returns the position of a shared place. It is always inside the map, whatever numbers the sender wrote.</summary>
    public static Vector2 GetPosition(this ChatPositionData place) =>
        Vector2.Clamp(new(place.posX, place.posY), Vector2.Zero, new Vector2(WorldUtil.WorldSize - 1));

    /// <summary>Returns the coordinates as text, with the world's number before them when it is not the player's world.</summary>
    public static string GetPositionText(this ChatPositionData place)
    {
        // The position is clamped before the casts, so -3.2 is shown as 0. Rounding is needed
        // because a cast alone cuts off the fraction: 1200.6 gives 1201, not 1200. Exact halves go
        // to the even number, so 12.5 gives 12.
        var position = place.GetPosition();
        var x = ((int)MathF.Round(position.X)).ToThousandSeperated();
        var y = ((int)MathF.Round(position.Y)).ToThousandSeperated();
        // `socialId` is the sender's number too, so a negative one is raised to 0 before it is
        // formatted.
        return Me.IsMyWorld(place.socialId)
            ? StringUtil.FormatUI("LocationInfo_XY", x, y)
            : StringUtil.FormatUI("LocationInfo_ServerXY", WorldUtil.WorldIdToString(Math.Max(0, place.socialId), false), x, y);
    }

    /// <summary>
    /// Null means that the tables lack the memorial; the caller turns it into an empty text.
    /// </summary>
    private static string? NameOf(MemorialChatPositionData memorial)
    {
        if (DataContext.Tables.FieldObjectMemorial.GetDataNodeByIndex(memorial.memorialTemplateId) is not { } row)
            return null;
        // The state is the one sent with the line, not the present one, so an old line keeps its
        // text when the memorial changes later.
        return memorial.memorialState == EMemorialState.Active
            ? StringTable.GetMemorialNameString(row.Id)
            : StringTable.GetUIString("MemorialNameBeforeRestore");
    }

    /// <summary>
    /// `portrait` must lie between 0 and 255, since it is stored as a byte.
    /// </summary>
    private static ChatUserInfo User(long characterId, string name, int portrait, int socialId) =>
        new()
        {
            characterId = characterId,
            name = name,
            profileImageIndex = (byte)portrait,
            socialId = socialId,
            allianceInitial = "",
            allianceName = "",
        };
}
