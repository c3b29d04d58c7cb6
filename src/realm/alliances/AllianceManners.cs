using NetworkMessage;

namespace Realm;

/// <summary>How the neighbours' alliances differ: whom they let in, what they speak and what they say of themselves.</summary>
internal static class AllianceManners
{
    private static readonly (ELanguageType Language, string English, string Korean)[] Notices =
    [
        (
            ELanguageType.en,
            "Welcome, neighbour! Help each other every day, give to the marked research, and nobody gets left out in the rain.",
            "환영합니다, 이웃님! 매일 서로 돕고 추천 연구에 기부해 주세요. 아무도 빗속에 남겨 두지 않습니다."
        ),
        (
            ELanguageType.any,
            "Small, stubborn and fond of honey. Shields up before you go to bed.",
            "작지만 고집 세고 꿀을 좋아합니다. 자기 전에 보호막을 꼭 켜세요."
        ),
        (
            ELanguageType.ko,
            "We farm by day and rally in the evening. Newcomers are welcome.",
            "낮에는 채집, 저녁에는 집결합니다. 새로 오신 분 환영해요."
        ),
        (
            ELanguageType.en,
            "Active players only. Move your city close to the fort, and tell an officer before a holiday.",
            "활동하는 분만 받습니다. 도시를 요새 근처로 옮기고, 휴가 전에는 임원에게 알려 주세요."
        ),
        (
            ELanguageType.any,
            "Quiet people, tidy borders. We never attack gatherers.",
            "조용한 사람들, 깔끔한 국경. 채집 부대는 절대 공격하지 않습니다."
        ),
    ];

    /// <summary>Every third alliance chooses its members.</summary>
    public static void Give(Alliance alliance, int number)
    {
        var (language, english, korean) = Notices[number % Notices.Length];
        alliance.JoinType = number % 3 == 2 ? EAllianceJoinType.Approval : EAllianceJoinType.Instant;
        alliance.Language = language;
        alliance.Notice = language == ELanguageType.ko ? korean : english;
    }

    public static void Teach(TranslateFeature translator)
    {
        foreach (var (_, english, korean) in Notices)
            translator.Add(english, korean);
    }
}
