using Dorvane.Client.Fighters;
using Dorvane.Client.Inventory;
using Dorvane.Client.Market;
using Dorvane.Client.Pve;
using Dorvane.Client.Recruit;
using Dorvane.Rules.Records;
using Myra.Graphics2D;

namespace Dorvane.Client.Roster;

// The button of a step, and what it does.
sealed partial record GrowthStep
{
    /// <summary>
    /// Takes the step. What needs no choice is done at once: an item is packed for the next battle, a box or a gift is opened, and a fighter steps in.
    /// Everything else is done in a scene.
    /// </summary>
    /// <param name="go">Opens a scene.</param>
    /// <param name="done">Called when an item is packed, or the player has seen what was in a box or a gift.</param>
    public void Take(GameHost game, Action<string> go, Action done)
    {
        if (Kind == GrowthKind.Supply)
        {
            Pack(game, () =>
            {
                game.Popups.ShowNotice($"{TextMarkup.Plain(Fighter!.name)} takes {FighterWords.The(Item!.item_name)} into battle");
                done();
            });
            return;
        }
        if (Kind == GrowthKind.Proof && Item is not null && game.Outlook.Known is { } remedy && remedy.Step.Item == Item)
        {
            game.Popups.Ask(remedy.Take, () =>
            {
                game.Sound.PlaySFX("UI_EQUIP");
                game.Popups.ShowNotice($"{TextMarkup.Plain(Fighter!.name)} wears {FighterWords.The(Item.item_name)}");
                game.Outlook.Look();
                done();
            });
            return;
        }
        if (Kind == GrowthKind.Box && FindBox(game) is { } box)
        {
            BoxOpening.Open(game, box, done, got => WearOffer.Make(game, got, asksOpenly: StoryMap.IsFirstEvening(game)), box.amount ?? 1);
            return;
        }
        if (Kind == GrowthKind.Friend && WaitingFriend(game) is { } friend)
        {
            GachaController.Welcome(game, friend, go);
            return;
        }
        if (Kind == GrowthKind.Gift && (WaitingPrize(game) ?? FindGift(game)) is { } gift)
        {
            game.Popups.Ask(() => game.Backend.Quests.ClaimQuestRewards(gift.quest_id), _ => Unpack(game, gift, done), onError: () => go("Quest"));
            return;
        }
        go(Prepare(game));
    }

    /// <summary>Lets the fighter take the item into battle.</summary>
    void Pack(GameHost game, Action packed) =>
        game.Popups.Ask(() => game.Backend.User.SaveEquipment(new(Fighter.CombatItemSlot, Fighter!.fighter_id, Item!.rid ?? 0)), () =>
        {
            game.Sound.PlaySFX("UI_EQUIP");
            packed();
        });

    /// <summary>Shows what a quest has brought, and offers to put it on.</summary>
    /// <param name="unpacked">Called when the player has seen it.</param>
    public static void Unpack(GameHost game, Quest gift, Action unpacked)
    {
        var things = gift.GetRewards().Select(thing => Unveiling.Thing(game, thing.item_id, thing.amount ?? 1));
        new Unveiling(game, gift.mission_type == Mission.BeatStage ? "Your prize" : "Your gift", "chest/closed", things)
        {
            Offer = got => WearOffer.Make(game, got),
        }.Open(unpacked);
    }

    /// <summary>Chooses what the step is about, and names the scene where it is taken.</summary>
    public string Prepare(GameHost game)
    {
        if (Fighter is not null) SelectedFighter.Save(game, Fighter);
        if (Item is not null) SelectedFighter.SaveItem(game, Item);
        if (Stage is not null) StoryMap.Choose(game, Stage);
        if (Newcomer is not null) game.Session.mintedFighter = Newcomer;
        if (Source is not null) return Source.Prepare(game);
        if (Kind == GrowthKind.Proof)
        {
            // What gets the team further waits on the page before that fight.
            var fight = game.Outlook.Known?.Step.Name == Name ? Challenge.Ahead(game) : NextChallenge(game)?.Battle;
            fight?.Choose(game);
            return fight is null ? "SelectStage" : "StageDetails";
        }
        var isScouted = Kind == GrowthKind.Recruit && Recruits.IsScouted(game);
        // The step names this price.
        if (Kind == GrowthKind.Recruit && !isScouted) new Masters(game).ChooseForQel();
        if (isScouted || Kind == GrowthKind.Scout) MarketController.LeadToScout(game, isForEquipment: !isScouted);
        return Kind switch
        {
            GrowthKind.Outfit or GrowthKind.Supply => "FighterInfo",
            GrowthKind.Recruit => isScouted ? "Market" : "Recruit",
            GrowthKind.Prize => "StageDetails",
            GrowthKind.Scout => "Market",
            GrowthKind.Craft => "Crafting",
            GrowthKind.Friend or GrowthKind.Gift => "Quest",
            GrowthKind.Meet or GrowthKind.Talent => "TeamSetup",
            _ => "Gym",
        };
    }

    /// <summary>The way there: who, what, and what it brings.</summary>
    /// <param name="onClick">Leads there.</param>
    /// <param name="wraps">No line of the text gets longer.</param>
    /// <param name="role">On a bright button, all words are white, because colours couldn't be read.</param>
    public Button MakeButton(GameHost game, Action onClick, int wraps = 420, ButtonRole role = ButtonRole.Quiet)
    {
        const int size = 50, faceSize = 66, mostHigh = 80;
        var ui = game.Ui;
        Widget picture = Newcomer is null ? ui.IconImage(Icon, size) : new FaceView(game, FighterLooks.Of(Newcomer), faceSize);
        var who = Fighter is null ? "" : $"<color=gold>{TextMarkup.Plain(Fighter.name)}:</color> ";
        var words = ui.Text(Tell(Short.Length > 0 ? Short : Describe()), TextStyles.SmallButton with { Size = 24, Glyphs = ui.BuffGlyphs }, wraps: wraps);
        // Two lines are enough for a thing. A long description can be read where it is put on.
        if (Item is not null)
            foreach (var shorter in (string[])[Gain, What])
                if (words.Measure(Canvas.Bounds.Size).Y > mostHigh) words.Text = Tell(shorter);
        var button = ui.Button(new HorizontalStackPanel { Spacing = 14 }.With(picture.Middle(), words.Middle(), ui.IconImage("ui/go", 34).Middle()), onClick, role);
        (button.Id, button.Height, button.Padding) = (Name, Math.Max(86, words.Measure(Canvas.Bounds.Size).Y + 30), new Thickness(20, 2, 20, 10));
        return button;

        string Tell(string about)
        {
            var text = $"{who}{Name}";
            return role == ButtonRole.Primary ? $"{TextMarkup.Strip(text)}\n{TextMarkup.Strip(about)}" : $"{text}\n{about}";
        }
    }

    public string Describe() => Gain.Length == 0 ? What : What.Length == 0 ? Gain : $"<color=quiet>{What}:</color> {Gain}";
}
