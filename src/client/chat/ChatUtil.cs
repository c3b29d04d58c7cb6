using System.Numerics;
using DataCenter;
using NetworkMessage;

namespace Verdanth;

/// <summary>Players and places as the chat writes them.</summary>
public static class ChatUtil
{
    private static MyCharacterContextManager Me => MyCharacterContextManager.Instance;

    public static ChatUserInfo MyChatInfo()
    {
        var alliance = AllianceManager.Instance.Info;
        var me = User(Me.CharacterId, Me.MyCharacterContextData?.Name ?? "", Me.ProfileImageIndex, Me.ServerId);
        me.allianceId = alliance.Id;
        me.allianceInitial = alliance.Initial;
        me.allianceName = alliance.Name;
        return me;
    }

    public static ChatUserInfo ToChatUserInfo(this CharacterContextData one) =>
        User(one.CharacterId, one.Name, one.ProfileImageIndex, one.SocialId);

    public static ChatUserInfo ToChatUserInfo(this ProfileData one) =>
        User(one.characterId, one.characterName, one.characterImage, one.socialId);

    public static ChatUserInfo ToChatUserInfo(this KingdomTitleTierData one) =>
        User(one.characterDbId, one.characterName, one.characterImage, Me.ServerOriginId);

    /// <summary>A player of another world has its number behind the name.</summary>
    public static string NameWithServer(string name, int socialId) => Me.IsMyWorld(socialId) ? name : $"{name} #{socialId:D4}";

    /// <summary>A place, with as much of what stands there as a reader needs to name it.</summary>
    public static ChatPositionData MakeChatPositionData(int serverId, FieldObjectCommon? target, Vector2 position, string allianceInitial)
    {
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
        place.socialId = serverId;
        place.posX = position.X;
        place.posY = position.Y;
        place.allianceInitial = allianceInitial;
        return place;
    }

    /// <summary>Empty for a row that this game does not know. Never markup.</summary>
    public static string GetChatPositionTargetName(ChatPositionData place)
    {
        var tables = DataContext.Tables;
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

        string Held(string? thing) => string.IsNullOrEmpty(thing) ? "" : AllianceUtil.GetFullName(place.allianceInitial, thing);
    }

    /// <summary>Inside the map, whatever its sender wrote.</summary>
    public static Vector2 GetPosition(this ChatPositionData place) =>
        Vector2.Clamp(new(place.posX, place.posY), Vector2.Zero, new Vector2(WorldUtil.WorldSize - 1));

    /// <summary>The coordinates, after the world's number if that is not the player's.</summary>
    public static string GetPositionText(this ChatPositionData place)
    {
        var position = place.GetPosition();
        var x = ((int)MathF.Round(position.X)).ToThousandSeperated();
        var y = ((int)MathF.Round(position.Y)).ToThousandSeperated();
        return Me.IsMyWorld(place.socialId)
            ? StringUtil.FormatUI("LocationInfo_XY", x, y)
            : StringUtil.FormatUI("LocationInfo_ServerXY", WorldUtil.WorldIdToString(Math.Max(0, place.socialId), false), x, y);
    }

    private static string? NameOf(MemorialChatPositionData memorial)
    {
        if (DataContext.Tables.FieldObjectMemorial.GetDataNodeByIndex(memorial.memorialTemplateId) is not { } row)
            return null;
        return memorial.memorialState == EMemorialState.Active
            ? StringTable.GetMemorialNameString(row.Id)
            : StringTable.GetUIString("MemorialNameBeforeRestore");
    }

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
