/*
 * Holds what neighbours say unprompted, at the end of letters and in revenge, and joins it with
 * the answers from `Answers.All` into one table by `Occasion`. `Phrase.ReadAll` turns each line of
 * a text block into one phrase when the class is first used. Static fields are set from top to
 * bottom, so the arrays must stand above `All`, which would otherwise take in nulls. `All` copies
 * the answers before adding its own entries, and an entry here replaces one with the same key.
 * `Greeting` stays outside the table, as it belongs to no occasion.
 */
namespace Realm;

/// <summary>The computer-played neighbours' small talk. Each line comes again only after all the others.</summary>
internal static class Phrases
{
    /// <summary>
    /// A line is English, Korean and, if wanted, the words actually said, parted by `|`. "Is
    /// anybody looking for members?" is said in German, and its first two forms are what it means.
    /// Without a third form the English is said; where the third repeats the Korean, the Korean is
    /// said. A line without any `|` has no Korean form, and reading it throws, which makes the
    /// whole class unusable. A `|` within a sentence would cut it in two. An empty line counts as a
    /// line and fails in the same way, so blocks cannot be spaced out.
    /// </summary>
    private static readonly Phrase[] Kingdom = Phrase.ReadAll(
        """
        Hello, kingdom!|안녕하세요, 왕국 여러분!
        Has anybody counted the sheep on the northern hill?|북쪽 언덕 양이 몇 마리인지 세어 보신 분?
        > Twice. I fell asleep both times.|두 번 셌어요. 두 번 다 잠들었고요.
        My baker wants to be mayor now.|우리 빵집 주인이 이제 시장이 되겠대요.
        > Let him. At least there will be bread.|시켜 주세요. 적어도 빵은 나오겠죠.
        I built the wall before the kitchen. We are safe and hungry.|부엌보다 성벽을 먼저 지었어요. 안전하고 배고파요.
        Who keeps emptying the woodland next to my city?|제 도시 옆 숲을 자꾸 비우는 분 누구세요?
        > Not me. My troops are asleep.|전 아니에요. 제 부대는 자고 있어요.
        Somebody left a cart of turnips at my gate. Thank you?|누가 성문 앞에 순무 한 수레를 두고 가셨네요. 고맙…습니다?
        > Wrong gate. But keep them.|문을 잘못 찾았네요. 그냥 드세요.
        My scouts found a lake. One of them found it with his boots on.|정찰병들이 호수를 찾았어요. 한 명은 장화를 신은 채로요.
        Is anybody looking for members?|동맹원 모집하는 곳 있나요?|Sucht hier jemand noch Mitglieder?
        > We are! Active players, friendly people, terrible jokes.|저희요! 접속 잘하고 친절하고 농담은 형편없습니다.
        What do you all do while the temple is being built?|신전 짓는 동안 다들 뭐 하세요?
        > I watch the builders. They love that.|일꾼들을 구경해요. 아주 좋아하더라고요.
        The hillfolk sent back my sword. With a note.|산골 패거리가 제 검을 돌려보냈어요. 쪽지까지 붙여서요.
        > What does it say?|뭐라고 써 있어요?
        > "Too heavy."|"너무 무거움."
        Tip: keep your builders busy, even at night.|팁: 밤에도 건설은 쉬게 하지 마세요.
        I have named all my horses. It took a week.|말들에게 전부 이름을 지어 줬어요. 일주일 걸렸네요.
        Whose goat is this?|이 염소 누구 거예요?
        > Depends. What did it eat?|뭘 먹었는지에 따라 달라요.
        My temple is finally done. Three days!|드디어 신전 완성. 사흘 걸렸어요!
        > Congratulations!|축하합니다!|¡Felicidades!
        My commander says we march at dawn. He said so yesterday, too.|우리 영웅이 새벽에 출정한대요. 어제도 그랬어요.
        Finally enough wood for the big hall!|드디어 큰 홀 지을 목재가 모였어요!
        How do I get more stone?|석재는 어떻게 더 얻나요?
        > Research it first, then send troops to the stone outcrops on the map.|먼저 연구하고, 지도의 바위터로 부대를 보내세요.
        Is it normal that the chickens salute me?|닭들이 저한테 경례하는데 정상인가요?
        > Only if you feed them.|먹이를 주신다면요.
        I opened a chest and got exactly what I needed. I am suspicious.|상자를 열었더니 딱 필요한 게 나왔어요. 수상해요.
        I just lost half of my archers to the hillfolk.|산골 패거리에게 궁병 절반을 잃었어요.|산골 패거리에게 궁병 절반을 잃었어요.
        > They are only wounded. Look into your hospital.|다친 것뿐이에요. 병원을 확인해 보세요.
        Looking for a good name for a mountain.|산 이름을 하나 찾고 있어요.
        > Call it Tiny. It will grow up.|'꼬마'요. 언젠간 크겠죠.
        My hospital is empty for the first time. It echoes.|병원이 처음으로 비었어요. 메아리가 울려요.
        Has anybody seen the dragon today?|오늘 용 보신 분?
        > It flew over my farms. The farms are fine. I am not.|제 농장 위로 날아갔어요. 농장은 멀쩡한데 저는 아니에요.
        My archers hit the target today. Not theirs, but still.|궁병들이 오늘 과녁을 맞혔어요. 자기 과녁은 아니지만요.
        Who taught the hillfolk to play the drums?|산골 패거리한테 북 치는 법 가르친 분 누구예요?
        > They are getting better, though.|그래도 점점 늘던데요.
        Hello from the other side of the river!|강 건너에서 인사드려요!|Bonjour depuis l'autre rive !
        If you see a troop walking in circles, that is mine.|빙빙 도는 부대를 보시면 그거 제 거예요.
        My grandmother would have taken that camp with a ladle.|우리 할머니였으면 그 진영을 국자로 점령하셨을 거예요.
        Cavalry beats archers, archers beat infantry. Write it on your wall.|기병은 궁병에 강하고 궁병은 보병에 강해요. 성벽에 적어 두세요.
        > My wall is on fire, I can't write on it.|성벽이 불타고 있어서 못 적어요.
        A merchant sold me a map of my own city.|상인이 저한테 제 도시 지도를 팔았어요.
        > Is it a good one?|지도는 괜찮아요?
        > Better than the city.|도시보다 나아요.
        Fresh apples at my gate, first come, first served.|성문 앞에 갓 딴 사과 있어요. 선착순이에요.
        Please stop scouting me, there is nothing here but cabbage.|정찰 그만하세요. 여긴 양배추밖에 없어요.
        My guard dog is afraid of the dark. And of cats. And of guards.|우리 경비견은 어둠을 무서워해요. 고양이도요. 경비병도요.
        Today I lose to nobody. I am staying at home.|오늘은 아무한테도 안 져요. 집에 있을 거거든요.
        When does the pass open?|관문은 언제 열리나요?|Quando abre a passagem?
        > Tap it, the panel counts down.|눌러 보면 남은 시간이 나와요.
        I asked the oracle about my future. It said "ask later".|신탁에 제 미래를 물었더니 "나중에 물어보라"네요.
        Somebody waved from a tower far away. I waved back.|멀리 탑에서 누가 손을 흔들길래 저도 흔들었어요.
        > That was me, drying a shirt.|저예요. 셔츠 말리던 중이었어요.
        Long live the king! (Please take the snail title back.)|국왕 폐하 만세! (달팽이 칭호 좀 거둬 주세요.)
        > You earned that snail.|그 달팽이는 자업자득이에요.
        The farther from home, the better the soup tastes.|집에서 멀어질수록 국이 맛있어요.
        Does anybody else talk to their statues?|조각상한테 말 거는 분 또 계세요?
        > Only when they start it.|조각상이 먼저 걸 때만요.
        Ten silver keys and not a single statue.|은 열쇠 열 개에 조각상이 하나도 안 나왔어요.
        I won! I don't know what, but there was confetti.|이겼어요! 뭔지는 모르지만 색종이가 날렸어요.
        The bridge is not on fire. Just in case somebody asks.|다리는 안 불타요. 혹시 물어보실까 봐요.
        I have to go. See you all later!|저 먼저 가 볼게요. 다들 나중에 봐요!
        > Don't forget your shield before you go.|가시기 전에 방패 잊지 마세요.
        The best thing about walls: you can lean on them.|성벽의 가장 좋은 점은 기댈 수 있다는 거예요.
        My cook has joined the infantry.|우리 요리사가 보병대에 들어갔어요.
        > Poor infantry.|보병대가 불쌍해요.
        My scout has been in the fog for an hour. I hope he took a sandwich.|정찰병이 한 시간째 안개 속이에요. 도시락은 챙겼길.
        Does anybody else get up before the roosters?|저 말고도 닭보다 먼저 일어나는 분 있나요?
        > I wake the roosters.|닭은 제가 깨워요.
        I drew the whole city on a napkin. Then I needed the napkin.|냅킨에 도시 계획을 다 그렸는데, 냅킨이 필요해졌어요.
        Peace and quiet at last. I don't trust it.|드디어 조용하네요. 못 믿겠어요.
        Which civilization is best for gathering?|채집에는 어느 문명이 좋아요?|채집에는 어느 문명이 좋아요?
        > The one whose troops are actually out gathering.|부대를 실제로 채집 보내는 문명이요.
        Who has the tallest tower around here?|이 근처에서 제일 높은 탑은 누구 거예요?
        > Mine, if you lie down.|누워서 보면 제 거요.
        The river took my hat. It looks better on the river.|강물이 제 모자를 가져갔어요. 강한테 더 잘 어울려요.
        Selling nothing, buying nothing, just saying hello.|팔 것도 살 것도 없고 그냥 인사드려요.
        I sent my troops for stone, and they came back with stories.|부대를 석재 캐러 보냈더니 이야기만 캐 왔어요.
        Small city, big plans.|도시는 작아도 계획은 커요.
        I found a memorial right behind my city.|도시 바로 뒤에서 기념물을 찾았어요.
        My scribe writes down everything. Even this. Even this.|우리 서기는 뭐든 다 적어요. 이것도요. 이것도요.
        Is anybody missing a wheel? It rolled through my market.|바퀴 잃어버리신 분? 우리 시장을 굴러서 지나갔어요.
        > Did it stop?|멈췄어요?
        > No. Good luck, everybody in the valley.|아뇨. 골짜기 여러분, 행운을 빌어요.
        What a beautiful view of the mountains from up here.|여기서 보는 산이 정말 아름답네요.|Che bella vista sulle montagne da quassù.
        My wall has a new crack. I call it a window.|성벽에 금이 갔어요. 저는 창문이라고 불러요.
        Today's lesson: count the soldiers before you leave.|오늘의 교훈: 떠나기 전에 병사 수를 세자.
        Spend your action points, they stop filling up at the limit.|행동력은 가득 차면 안 오르니 쓰세요.
        I would march, but it is laundry day.|출정하고 싶은데 오늘은 빨래하는 날이에요.
        The new fountain works! Now the street doesn't.|새 분수가 잘 나와요! 이제 길이 문제네요.
        Level 8 hillfolk hit a lot harder than they look.|8레벨 산골 패거리는 보기보다 훨씬 세요.
        > Bring a second commander.|보조 영웅을 데려가세요.
        Does a bigger flag make the soldiers faster?|깃발이 크면 병사들이 빨라지나요?
        > Only with the wind behind them.|뒤에서 바람이 불 때만요.
        Found a key. Now looking for the door.|열쇠를 찾았어요. 이제 문을 찾는 중이에요.
        Peace to all my neighbours. Except one. You know who you are.|이웃 모두에게 평화를. 한 분만 빼고요. 본인은 알 겁니다.
        I like how the land looks from far up.|높은 데서 본 땅이 참 예뻐요.
        Somebody is singing outside my walls. Badly.|성벽 밖에서 누가 노래해요. 못 불러요.
        > You are welcome.|감상 고마워요.
        Can somebody help me? I am new here.|도와주실 분? 처음 시작했어요.|Ada yang bisa bantu? Saya pemain baru.
        > Follow the story's tasks, they pay for almost everything.|이야기 임무만 따라가도 거의 다 해결돼요.
        My storekeeper has resigned. He says it is full.|창고지기가 그만뒀어요. 꽉 찼대요.
        Every time I build a road, the ducks use it first.|길을 낼 때마다 오리들이 먼저 써요.
        I moved my city and now I can't find it.|도시를 옮겼는데 어디 있는지 모르겠어요.
        > The big button in the corner takes you home.|구석의 큰 버튼을 누르면 집으로 가요.
        I have a plan. It needs a ladder and no questions.|계획이 있어요. 사다리가 필요하고 질문은 안 받아요.
        A child asked me who built this city. I pointed at the tired people.|한 아이가 이 도시를 누가 지었냐고 묻길래 지친 사람들을 가리켰어요.
        Our flags reach the lake at last!|드디어 우리 깃발이 호수까지 닿았어요!|드디어 우리 깃발이 호수까지 닿았어요!
        What goes best with soup, bread or cheese?|국에는 빵이 어울려요, 치즈가 어울려요?
        > More soup.|국이요. 한 그릇 더.
        My new commander is brave, strong and lost.|새 영웅은 용감하고 강하고 길을 잃었어요.
        Whoever left a troop on my gold vein: it has been there since yesterday.|제 금맥에 부대 두고 가신 분, 어제부터 그대로예요.
        Never play cards with a scout. They have seen everything.|정찰병과는 카드놀이 하지 마세요. 이미 다 봤거든요.
        My bell tower is half an hour late again.|우리 종탑이 또 삼십 분 늦어요.
        > Then it is early for tomorrow.|내일치고는 이른 거죠.
        I planted forty trees in my city. Power: unchanged. Happiness: doubled.|도시에 나무 마흔 그루를 심었어요. 전투력은 그대로, 행복은 두 배.
        Two neighbours shook hands at my well today. It was lovely.|오늘 우리 우물가에서 이웃 둘이 악수했어요. 보기 좋았어요.
        I told my troops a joke. They are still marching away.|부대에 농담을 했더니 아직도 멀어지는 중이에요.
        Who will take the citadel this week?|이번 주 성소는 누가 차지할까요?
        > We will, of course.|당연히 우리죠.|Nosotros, por supuesto.
        > You said that last week.|지난주에도 그렇게 말했잖아요.
        Is there a prize for the slowest builder?|제일 느린 일꾼한테 주는 상 있나요?
        > Yes, but it isn't finished yet.|있는데 아직 덜 만들어졌어요.
        Somebody should write a song about carts.|누가 수레에 대한 노래 좀 지어 주세요.
        My storehouse is full and my barracks are empty. Something went wrong.|창고는 가득한데 훈련소는 비었네요. 뭔가 잘못됐어요.
        All quiet at the gate, apart from the gate.|성문은 조용해요. 성문 소리만 빼고요.
        My rake and my spear look alike. The hillfolk noticed first.|제 갈퀴와 창이 비슷하게 생겼어요. 산골 패거리가 먼저 알아챘고요.
        Thanks for the fight, that was close!|좋은 전투였어요, 아슬아슬했네요!
        > See you on the battlefield.|전장에서 봅시다.|Wir sehen uns auf dem Schlachtfeld.
        Whoever painted my cow blue: it suits her.|제 소를 파랗게 칠하신 분, 잘 어울려요.
        I have been guarding this hill for a week. Nobody wants it.|일주일째 이 언덕을 지키는데 아무도 안 탐내요.
        > We know what is under it.|그 밑에 뭐가 있는지 알거든요.
        """
    );

    /// <summary>
    /// A line that starts with `&gt; ` is a reply by another neighbour to the line right above, so
    /// nothing may be put between them or sorted. Replies can follow replies: the question about
    /// the nest, "Count me in" and "Whatever isn't in the hospital" are three phrases and one
    /// conversation. The mark must be the very first thing after the block's common indentation,
    /// which the closing quotes set; one more space before it, and the line is read as ordinary
    /// talk with the mark in its text. The first line of a block cannot be a reply, having nothing
    /// to answer. `ChatLog.Turns` counts each occasion separately, so lines added here do not move
    /// the kingdom's talk.
    /// </summary>
    private static readonly Phrase[] Alliance = Phrase.ReadAll(
        """
        Hello, all. Help requests are up.|다들 안녕하세요. 지원 요청 올렸어요.
        > Helped!|도왔습니다!
        It is good to be among friends here.|친구들과 함께 있으니 좋네요.
        My scouts are back. Nothing to report but a very large frog.|정찰병이 돌아왔어요. 아주 큰 개구리 말고는 별일 없대요.
        My wall is mended. Please don't lean on it yet.|성벽을 고쳤어요. 아직 기대지는 마세요.
        Please give to the alliance research if you can spare anything.|여유 되시면 동맹 연구에 기부해 주세요.
        Any news from the hillfolk?|산골 패거리 소식 있나요?
        > They have moved closer. They brought chairs.|더 가까이 왔어요. 의자까지 들고요.
        Our roofs look good from above.|위에서 보니 우리 지붕들이 근사하네요.
        Thank you for the help!|도와주셔서 고마워요!|Merci pour votre aide !
        I need five more minutes. My commander can't find his boots.|5분만요. 우리 영웅이 장화를 못 찾아요.
        > His horse is wearing them.|말이 신고 있던데요.
        I am training archers. Mind your hats.|궁병 훈련 중이에요. 모자 조심하세요.
        Please keep a seat at the fire for me.|모닥불 옆자리 하나 맡아 주세요.
        Anybody up for a nest later?|이따가 둥지 가실 분?
        > Count me in. Cavalry or infantry?|저요. 기병이요, 보병이요?
        > Whatever isn't in the hospital.|병원에 없는 걸로요.
        I finished a research. I feel cleverer already.|연구를 하나 끝냈어요. 벌써 똑똑해진 기분이에요.
        Who cooks today?|오늘 밥은 누가 해요?
        > Anybody but the one from last time.|지난번 그분만 아니면 돼요.
        Don't forget to open your gifts.|선물 여는 것 잊지 마세요.|선물 여는 것 잊지 마세요.
        We should have a song.|우리도 노래 하나 있어야 해요.
        > One that rhymes, this time.|이번엔 운율이 맞는 걸로요.
        I am sending scouts into the fog. Wish them luck.|안개 속으로 정찰병을 보내요. 행운을 빌어 주세요.
        Move closer to one another when you can, it is safer.|가능하면 서로 가까이 이사하세요. 더 안전해요.
        My hospital is full, so I am peaceful for a while.|병원이 꽉 차서 당분간 얌전히 지낼게요.
        It is nice to have neighbours whom one needn't scout.|정찰 안 해도 되는 이웃이 있다는 건 좋네요.
        I will be back after dinner. Don't win without me.|밥 먹고 올게요. 저 없이 이기지 마세요.
        I have more wood than roof today.|오늘은 지붕보다 목재가 더 많네요.
        Keep some troops at home, in case somebody visits.|누가 찾아올지 모르니 부대를 좀 남겨 두세요.
        The ducks have taken my gate. Do I negotiate?|오리들이 우리 성문을 점령했어요. 협상할까요?
        > With bread, always.|빵으로요. 늘 그렇죠.
        Somebody scouted me twice. Keep your eyes open.|정찰을 두 번 당했어요. 다들 조심하세요.
        I have the best place in the kingdom: between all of you.|왕국에서 제일 좋은 자리예요. 여러분 사이요.
        My cavalry is faster than my orders.|우리 기병은 제 명령보다 빨라요.
        Whose turn is it to feed the alliance's goat?|동맹 염소 밥 줄 차례 누구예요?
        > We have a goat?|우리 염소 있어요?
        I am away for an hour.|한 시간 자리 비웁니다.|Estaré fuera una hora.
        A quiet day. I might even tidy up the storehouse.|조용한 날이네요. 창고 정리나 할까 봐요.
        We won that last fight with soup. I am sure of it.|지난 전투는 국 덕에 이겼어요. 확실해요.
        We went up in the ranking. Well done, everybody!|순위가 올랐어요. 모두 수고했어요!
        I moved a tree by two steps. It was worth it.|나무를 두 걸음 옮겼어요. 보람 있었어요.
        If I am quiet, I am building. If it is loud, it fell over.|조용하면 짓는 중이고, 시끄러우면 무너진 거예요.
        The next picnic is down by the river.|다음 소풍은 강가로 갑니다.
        Somebody wake me when my upgrade is done.|제 업그레이드 끝나면 깨워 주세요.
        > It was done an hour ago.|한 시간 전에 끝났어요.
        Our banner suits us. It is a little crooked, too.|우리 깃발은 우리랑 닮았어요. 살짝 삐뚤어졌거든요.
        I baked for everybody. Whoever is last gets the crust.|다 같이 먹을 빵을 구웠어요. 꼴찌는 껍질이에요.
        > I like the crust.|저 껍질 좋아해요.
        Whatever you gather, our storage gets a share of it.|채집을 하면 동맹 창고에도 몫이 들어와요.
        My builders have asked for a holiday. I have asked them what that is.|일꾼들이 휴가를 달래요. 그게 뭐냐고 물어봤어요.
        If you hear a bang, that is only the academy.|쾅 소리가 나면 그냥 학당이에요.
        > Again?|또요?
        Best alliance in the kingdom. I have checked.|왕국 최고의 동맹이에요. 제가 확인했어요.
        I would share my luck, but I used it all on one chest.|운을 나눠 드리고 싶은데 상자 하나에 다 썼어요.
        Nobody touches the cake until the rally is home.|집결 부대가 돌아올 때까지 케이크는 손대지 마세요.
        > What cake?|무슨 케이크요?
        """
    );

    /// <summary>
    /// These go with a place shared on the map, and speak of hillfolk or of something found,
    /// without saying where it is. Each has to make sense alone, so the block has no replies. There
    /// are 12 phrases, numbered 0 to 11 in the array. The saved turn is a number and not a text: a
    /// line put in at the top moves all others by one, and a world that is already running goes on
    /// at a different phrase than it would have. New lines do least harm at the end. Quotation
    /// marks, as around "later", need no escape in a raw string, as long as fewer than three stand
    /// together.
    /// </summary>
    private static readonly Phrase[] Places = Phrase.ReadAll(
        """
        Hillfolk here. I have soup on the stove.|여기 산골 패거리요. 저는 국을 올려놔서요.
        Anybody want this one?|이거 잡으실 분?
        They snore. My scout could not sleep.|얘들 코를 골아요. 정찰병이 한숨도 못 잤어요.
        Look what I found!|제가 뭘 찾았는지 보세요!|Schaut mal, was ich gefunden habe!
        Free experience for whoever is near.|가까이 계신 분, 경험치 가져가세요.
        This one looked at me. I looked away.|얘가 저를 쳐다봤어요. 저는 눈을 피했고요.
        Whoever goes there, greet them from me.|가시는 분, 제 안부도 전해 주세요.
        They have put up a tent and a flag. Cheeky.|천막에 깃발까지 세웠네요. 뻔뻔하게.
        I would, but my horse says no.|제가 갈 텐데 말이 싫대요.
        Somebody should have a word with these.|누가 얘들이랑 얘기 좀 해 주세요.
        They stole my ladder. The good one.|제 사다리를 훔쳐 갔어요. 좋은 걸로요.
        Marked on my map as "later".|제 지도에는 "나중에"라고 적어 뒀어요.
        """
    );

    /// <summary>
    /// Closing words, so each must fit below a letter on any subject and must not depend on what
    /// was written above it. All seven have just two forms, which makes `Said` the same as the
    /// English. `AnswerTo` chooses between the two by the text it is given: one Korean letter in it
    /// is enough for the Korean form, and anything else, an empty text included, gets the English.
    /// Both forms therefore have to work as an ending on their own, and a third form would never
    /// come out of `AnswerTo`.
    /// </summary>
    private static readonly Phrase[] LetterEnds = Phrase.ReadAll(
        """
        The pigeon is tapping its foot, so I'll stop here.|비둘기가 발을 구르고 있어서 이만 줄일게요.
        Keep your walls mended and your granary full!|성벽은 튼튼히, 곳간은 가득히!
        My troops are out gathering, so I had time to write for once.|부대가 채집을 나가서 모처럼 편지 쓸 틈이 났네요.
        Forgive the stain. That was lunch.|얼룩은 봐주세요. 점심이었어요.
        With greetings from the whole kitchen|온 부엌이 안부를 전하며
        P.S. The pigeon bites.|추신: 비둘기가 물어요.
        Your letter hangs over my fireplace now. Not too close.|보내신 편지는 벽난로 위에 걸어 뒀어요. 너무 가깝지는 않게요.
        """
    );

    /// <summary>
    /// Said to a player who has burnt the writer's city, be it in a letter or as an answer, so each
    /// phrase has to work as both: it names the fire, announces a visit and needs no question
    /// before it. They claim that the city was burnt by the reader, so they are wrong for a fire
    /// that somebody else has lit. Each is one long line, because a line break inside a phrase
    /// would split it into two, and the first half would lack its Korean form. The five come in
    /// this order, like those of every other occasion.
    /// </summary>
    private static readonly Phrase[] Revenges = Phrase.ReadAll(
        """
        You burnt my city, and my lunch with it. I'll return the visit. Put the kettle on.|제 도시를 태우셨죠. 점심까지요. 답방하러 가겠습니다. 차나 끓여 두세요.
        My roof is gone, and the rain has moved in. I'm coming to show you how that feels. Leave the gate open, it saves us both a gate.|지붕이 날아가서 빗물이 이사 왔어요. 어떤 기분인지 보여 드리러 갑니다. 성문은 열어 두세요, 서로 문 하나 아끼게요.
        I have counted what is left: one wall, two ladles and a very angry goat. All of them are on their way to you.|뭐가 남았나 세어 봤어요. 벽 하나, 국자 둘, 아주 화난 염소 하나요. 다 그쪽으로 갑니다.
        So that was you! The smoke wrote your name over my kitchen. My soldiers are putting on their boots.|그쪽이셨군요! 연기가 우리 부엌 위에 이름을 써 놨더라고요. 병사들이 장화를 신고 있어요.
        Everybody here smells of smoke now, and nobody of soup. That calls for a visit. Expect us.|이제 다들 연기 냄새만 나고 국 냄새는 안 나요. 찾아뵐 일이네요. 기다리고 계세요.
        """
    );

    /// <summary>What the computer-played neighbour next door writes first to a new player.</summary>
    public static readonly Phrase Greeting = Phrase.ReadAll(
        "Hello, neighbour! My city is right next to yours. If it smells of burnt soup, that is me.|안녕하세요, 이웃님! 바로 옆 도시예요. 국 타는 냄새가 나면 저예요."
    )[0];

    /// <summary>What computer-played neighbours say on each occasion, in the order in which it is said.</summary>
    public static readonly IReadOnlyDictionary<Occasion, Phrase[]> All = new Dictionary<Occasion, Phrase[]>(Answers.All)
    {
        [Occasion.KingdomTalk] = Kingdom,
        [Occasion.AllianceTalk] = Alliance,
        [Occasion.Place] = Places,
        [Occasion.LetterEnd] = LetterEnds,
        [Occasion.Revenge] = Revenges,
    };
}
