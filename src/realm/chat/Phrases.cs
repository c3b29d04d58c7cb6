namespace Realm;

/// <summary>A line as a neighbour says it, and in the game's two languages.</summary>
internal sealed record Phrase(string Said, string English, string Korean);

/// <summary>What the neighbours say: in English, in Korean, and for some in the language that it is said in.</summary>
internal static class Phrases
{
    public static readonly Phrase[] Kingdom = Read(
        """
        Good morning, kingdom!|좋은 아침이에요, 왕국 여러분!
        Who keeps emptying the woodland next to my city?|제 도시 옆 숲을 자꾸 비우는 분 누구세요?
        Not me. My troops are asleep.|전 아니에요. 제 부대는 자고 있어요.
        Is anybody looking for members?|동맹원 모집하는 곳 있나요?
        We are! Active players, friendly people, terrible jokes.|저희요! 접속 잘하고 친절하고 농담은 형편없습니다.
        Tip: keep both builders busy, even at night.|팁: 밤에도 건설은 쉬게 하지 마세요.
        My temple is finally done. Three days!|드디어 신전 완성. 사흘 걸렸어요!
        Congratulations!|축하합니다!|¡Felicidades!
        How do I get more stone?|석재는 어떻게 더 얻나요?
        Research it first, then send troops to the quarries on the map.|먼저 연구하고, 지도의 채석장으로 부대를 보내세요.
        I just lost half of my archers to the hillfolk.|산골 패거리에게 궁병 절반을 잃었어요.
        They are only wounded. Look into your hospital.|다친 것뿐이에요. 병원을 확인해 보세요.
        Has anybody seen the dragon today?|오늘 용 보신 분?
        It flew over my farms. The farms are fine. I am not.|제 농장 위로 날아갔어요. 농장은 멀쩡한데 저는 아니에요.
        Hello from the other side of the river!|강 건너에서 인사드려요!|Bonjour depuis l'autre rive !
        Cavalry beats archers, archers beat infantry. Write it on your wall.|기병은 궁병에 강하고 궁병은 보병에 강해요. 성벽에 적어 두세요.
        My wall is on fire, I can't write on it.|성벽이 불타고 있어서 못 적어요.
        Please stop scouting me, there is nothing here but cabbage.|정찰 그만하세요. 여긴 양배추밖에 없어요.
        When does the pass open?|관문은 언제 열리나요?
        Tap it, the panel counts down.|눌러 보면 남은 시간이 나와요.
        Long live the king! (Please take the snail title back.)|국왕 폐하 만세! (달팽이 칭호 좀 거둬 주세요.)
        You earned that snail.|그 달팽이는 자업자득이에요.
        Ten silver keys and not a single statue.|은 열쇠 열 개에 조각상이 하나도 안 나왔어요.
        Good night, everybody!|모두 안녕히 주무세요!|Всем спокойной ночи!
        Don't forget your shield before you go to bed.|자기 전에 방패 잊지 마세요.
        My scout has been in the fog for an hour. I hope he took a sandwich.|정찰병이 한 시간째 안개 속이에요. 도시락은 챙겼길.
        Which civilization is best for gathering?|채집에는 어느 문명이 좋아요?
        The one whose troops are actually out gathering.|부대를 실제로 채집 보내는 문명이요.
        Selling nothing, buying nothing, just saying hello.|팔 것도 살 것도 없고 그냥 인사드려요.
        I found a memorial right behind my city.|도시 바로 뒤에서 기념물을 찾았어요.
        What a beautiful sunset over the mountains.|산 너머 노을이 정말 아름답네요.|Che bel tramonto sulle montagne.
        Spend your action points, they stop filling up at the limit.|행동력은 가득 차면 안 오르니 쓰세요.
        Level 8 hillfolk hit a lot harder than they look.|8레벨 산골 패거리는 보기보다 훨씬 세요.
        Bring a second commander.|보조 영웅을 데려가세요.
        Peace to all my neighbours. Except one. You know who you are.|이웃 모두에게 평화를. 한 분만 빼고요. 본인은 알 겁니다.
        Can somebody help me? I am new here.|도와주실 분? 처음 시작했어요.
        Follow the story quests, they pay for almost everything.|이야기 임무만 따라가도 거의 다 해결돼요.
        I moved my city and now I can't find it.|도시를 옮겼는데 어디 있는지 모르겠어요.
        The big button in the corner takes you home.|구석의 큰 버튼을 누르면 집으로 가요.
        Our flags reach the lake at last!|드디어 우리 깃발이 호수까지 닿았어요!|드디어 우리 깃발이 호수까지 닿았어요!
        Whoever left a troop on my gold vein: it has been there since yesterday.|제 금맥에 부대 두고 가신 분, 어제부터 그대로예요.
        I planted forty trees in my city. Power: unchanged. Happiness: doubled.|도시에 나무 마흔 그루를 심었어요. 전투력은 그대로, 행복은 두 배.
        Who will take the citadel this week?|이번 주 성소는 누가 차지할까요?
        We will, of course.|당연히 우리죠.
        You said that last week.|지난주에도 그렇게 말했잖아요.
        My storehouse is full and my barracks are empty. Something went wrong.|창고는 가득한데 훈련소는 비었네요. 뭔가 잘못됐어요.
        Thanks for the fight, that was close!|좋은 전투였어요, 아슬아슬했네요!
        See you on the battlefield.|전장에서 봅시다.|Wir sehen uns auf dem Schlachtfeld.
        """
    );

    public static readonly Phrase[] Alliance = Read(
        """
        Morning, all. Help requests are up.|다들 좋은 아침. 지원 요청 올렸어요.
        Helped!|도왔습니다!
        Please give to the alliance research if you can spare anything.|여유 되시면 동맹 연구에 기부해 주세요.
        Thank you for the help!|도와주셔서 고마워요!|Merci pour votre aide !
        Anybody up for a nest later?|이따가 둥지 가실 분?
        Count me in. Cavalry or infantry?|저요. 기병이요, 보병이요?
        Whatever isn't in the hospital.|병원에 없는 걸로요.
        Don't forget to open your gifts.|선물 여는 것 잊지 마세요.|선물 여는 것 잊지 마세요.
        Move closer to our land when you can, it is safer.|가능하면 동맹 영토 가까이로 이사하세요. 더 안전해요.
        I have wood to spare if somebody needs it.|목재 남는데 필요하신 분?
        Somebody scouted me twice. Keep your eyes open.|정찰을 두 번 당했어요. 다들 조심하세요.
        I am away for an hour.|한 시간 자리 비웁니다.|Estaré fuera una hora.
        We went up in the ranking. Well done, everybody!|순위가 올랐어요. 모두 수고했어요!
        The next flag goes towards the river.|다음 깃발은 강 쪽으로 세웁니다.
        Gather inside our land, it goes faster.|영토 안에서 채집하면 더 빨라요.
        Best alliance in the kingdom. I have checked.|왕국 최고의 동맹이에요. 제가 확인했어요.
        """
    );

    public static readonly Phrase[] Places = Read(
        """
        Hillfolk here, too many for me.|여기 산골 패거리요. 저한텐 벅차네요.
        Anybody want this one?|이거 잡으실 분?
        They are camping in my front garden.|우리 앞마당에 진을 쳤어요.
        Look what I found!|제가 뭘 찾았는지 보세요!|Schaut mal, was ich gefunden habe!
        Free experience for whoever is near.|가까이 계신 분, 경험치 가져가세요.
        """
    );

    public static readonly Phrase[] Answers = Read(
        """
        Hello! Good to hear from you.|안녕하세요! 반가워요.
        One moment, my troops are just coming home.|잠시만요, 부대가 막 돌아오는 중이에요.
        Sounds good to me.|좋아요.
        Ha! I was about to say the same.|하하! 저도 같은 말 하려던 참이에요.
        I don't understand, but I agree.|잘 모르겠지만 찬성이에요.|No entiendo, pero estoy de acuerdo.
        Let me ask my alliance first.|먼저 동맹에 물어볼게요.
        As long as you leave my farms alone, we are friends.|제 농장만 안 건드리면 우린 친구예요.
        Thanks for telling me!|알려 주셔서 고마워요!|알려 주셔서 고마워요!
        Maybe tomorrow. My hospital is full.|내일쯤요. 병원이 꽉 찼어요.
        Your city looks great, by the way.|그나저나 도시가 참 멋지네요.
        Really? I had no idea.|정말요? 전혀 몰랐어요.
        With pleasure, neighbour.|기꺼이요, 이웃님.|Avec plaisir, voisin.
        I will think about it.|생각해 볼게요.
        Good luck out there!|행운을 빌어요!
        Write to me any time.|언제든 연락 주세요.
        """
    );

    public static readonly Phrase Greeting = Read(
        "Hello, neighbour! My city is right next to yours. Shall we keep the peace?|안녕하세요, 이웃님! 바로 옆 도시예요. 사이좋게 지낼까요?"
    )[0];

    /// <summary>From one whose city the listener has burnt.</summary>
    public static readonly Phrase Revenge = Read(
        "You burnt my city, and my lunch with it. I am on my way. Put the kettle on.|제 도시를 태우셨죠. 점심까지요. 지금 갑니다. 차나 끓여 두세요."
    )[0];

    /// <summary>To a member who has said something in the alliance's room; the first ones greet.</summary>
    public static readonly Phrase[] ToMembers = Read(
        """
        Hello! Good to have you here.|안녕하세요! 함께해서 반가워요.
        Hi! If you build something, ask for help. We press that button all day.|안녕하세요! 뭔가 지으면 도움을 요청하세요. 우린 하루 종일 그 버튼만 눌러요.
        Well said.|맞는 말씀이에요.
        I would follow the story first, it pays for most things.|우선 이야기부터 따라가 보세요. 웬만한 건 다 나와요.
        Agreed. And keep your shield up at night.|동감이에요. 밤에는 방패 잊지 마시고요.
        Ask away, somebody here always knows.|편하게 물어보세요. 누군가는 꼭 알아요.
        Good point, I'll tell the others.|좋은 의견이에요. 다른 분들께도 전할게요.
        """
    );

    public static IEnumerable<Phrase> All => [.. Kingdom, .. Alliance, .. Places, .. Answers, .. ToMembers, Greeting, Revenge];

    private static Phrase[] Read(string lines) =>
        [
            .. lines
                .Split('\n')
                .Select(static line => line.Split('|'))
                .Select(static forms => new Phrase(forms.ElementAtOrDefault(2) ?? forms[0], forms[0], forms[1])),
        ];
}
