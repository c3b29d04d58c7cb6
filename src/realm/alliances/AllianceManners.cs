/*
 * Hands each alliance one of a fixed set of bilingual notices, chosen by the alliance's number.
 * Give writes the language, notice and join type straight into the alliance. Teach hands the same
 * pairs to the translator, so a notice stored in one language can be matched with its other
 * wording. A new or changed notice therefore belongs in the shared table that both methods read.
 */
namespace Realm;

/// <summary>How the computer-played neighbours' alliances differ: whom they accept, their language and their notice.</summary>
internal static class AllianceManners
{
    // A notice that alliances in older worlds still have.
    private const string FormerNotice = "Quiet people, tidy borders. We never attack gatherers.";
    /// <summary>
    /// Teach pairs this with FormerNotice, which Give no longer hands out.
    /// </summary>
    private const string FormerNoticeInKorean = "조용한 사람들, 깔끔한 국경. 채집 부대는 절대 공격하지 않습니다.";

    /// <summary>
    /// The position in this table decides which number gets which notice, so inserting or
    /// reordering rows shifts the assignment for later calls of Give.
    /// </summary>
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
            "작지만 고집 세고 꿀을 좋아합니다. 자기 전에 방패를 꼭 켜세요."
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
            "Quiet people, tidy borders. Whoever shouts sweeps the leaves.",
            "조용한 사람들, 깔끔한 국경. 떠들면 낙엽 쓸기."
        ),
        (
            ELanguageType.en,
            "We have a plan. We have several plans. Ask for the one of this week.",
            "계획이 있습니다. 사실 여러 개 있습니다. 이번 주 계획은 물어보세요."
        ),
        (
            ELanguageType.any,
            "Nests on Tuesdays, dragons on Fridays, soup whenever somebody has made some.",
            "화요일엔 둥지, 금요일엔 용, 수프는 누가 끓이는 날에."
        ),
        (
            ELanguageType.ko,
            "Ask anything here. Somebody knows, and the others pretend to.",
            "무엇이든 물어보세요. 누군가는 알고, 나머지는 아는 척합니다."
        ),
        (
            ELanguageType.any,
            "Fell asleep on watch? Bring cake. Those are the rules, there are no others.",
            "보초 서다 졸면 케이크를 사 옵니다. 규칙은 그것뿐입니다."
        ),
        (
            ELanguageType.en,
            "Beginners get wood, old hands get to tell stories. Everybody helps with the flags.",
            "초보에게는 목재를, 고참에게는 옛날이야기 할 기회를. 깃발은 다 같이 세웁니다."
        ),
        (ELanguageType.any, "First in the ranking one day. Until then: good company.", "언젠가는 순위 1위. 그때까지는 좋은 이웃."),
    ];

    /// <summary>Gives an alliance its language, notice and join type. Every third alliance takes members only by approval.</summary>
    public static void Give(Alliance alliance, int number)
    {
        // The remainder wraps around the 11 rows: number 13 takes the row at index 2, a Korean
        // one. The number must not be negative, since the remainder would be negative too and the
        // index would throw.
        var (language, english, korean) = Notices[number % Notices.Length];
        // Numbers 2, 5, 8 and so on ask for approval. As 3 and 11 share no factor, a pairing of
        // notice and join type repeats only after 33 numbers.
        alliance.JoinType = number % 3 == 2 ? EAllianceJoinType.Approval : EAllianceJoinType.Instant;
        alliance.Language = language;
        // Only Korean alliances store the Korean text; those open to any language store the
        // English one.
        alliance.Notice = language == ELanguageType.ko ? korean : english;
    }

    public static void Teach(TranslateFeature translator)
    {
        // The language of a row does not matter here, because both wordings exist for each.
        foreach (var (_, english, korean) in Notices)
            translator.Add(english, korean);
        // The former notice is not in the table, so it has to be added separately.
        translator.Add(FormerNotice, FormerNoticeInKorean);
    }
}
