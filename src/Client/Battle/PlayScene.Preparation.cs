using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Client.Scenery;
using Dorvane.Client.Tutorial;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using DV;
using Dialog = Dorvane.Client.Tutorial.Dialog;

namespace Dorvane.Client.Battle;

// What has to be known and drawn before the curtain opens.
public sealed partial class PlayScene
{
    /// <summary>After so many further stages, automatic play doesn't leave the leaders of a stage to the player any more.</summary>
    const int StagesToOutgrow = 5;

    /// <summary>The poses that are seen before the first blow.</summary>
    static readonly FigurePose[] Entrance = [FigurePose.Walk, FigurePose.Idle, FigurePose.OneFrameIdle, FigurePose.Taunt, FigurePose.Ready];

    public override async Task Prepare(IProgress<float> progress)
    {
        await Game.ConnectAsync();
        Choose(Game.Battle!);
        if (DaysToChooseFrom is > 0 and var days && !HasOwnSeed) _seed = _stage.Seed = await Task.Run(() => GoodDay.Find(_seed, days, seed => Apart() with { Seed = seed }, FindNews()));
        var onlookers = new Onlookers(Game, _partners, _cast.Place.Light) { Door = _stage.hasTutorial ? new(Game, _cast.Enemies) : null };
        _world = new(Game, _effects)
        {
            OwnSide = _encounter.Live?.Side ?? 1,
            Cast = _cast,
            HasPlayer = true,
            IsBetweenPeople = _encounter.Kind.IsLive,
            Onlookers = onlookers,
            Fell = fighter => _panel.News.TellFall(fighter),
            KnockedOut = () => _panel.TellKnockOut(),
        };
        (_world.Surroundings.Occasion, _world.Surroundings.IsArena) = (Surroundings.OccasionOf(_stage), _encounter.Kind.IsArena);
        // In the lesson, fighters already exchange blows when the curtain opens.
        var blowsFirst = _stage.hasTutorial || !Game.Options.PreparesAhead;
        var needs = (blowsFirst ? GetBlows() : []).Concat(GetNeeds(_world.Surroundings)).Select(static need => need()).ToList();
        needs.Add(onlookers.Prepare());
        if (_stage.hasTutorial) needs.Add(Task.Run(() => _script = Dialog.Read(TutorialController.Script)));
        // Each pose is a need of its own, so that the progress bar moves steadily.
        needs.AddRange(GetLooks().SelectMany(look => Entrance.Select(pose => FilmOf(look).Prepare(pose))));
        var done = 0;
        await foreach (var need in Task.WhenEach(needs))
        {
            await need;
            progress.Report(BeforeWarmUp * ++done / needs.Count);
        }
        // In other battles, the first blow comes some seconds after the start.
        _ = Task.WhenAll(GetBlows().Select(static need => need()));
        var warmUp = WarmUpView(Left);
        while (await Task.WhenAny(warmUp, Task.Delay(LookAgain, CancellationToken.None)) != warmUp) progress.Report(BeforeWarmUp);
        await warmUp;
    }

    /// <summary>Only the built-in server accepts a seed that the player has chosen.</summary>
    bool HasOwnSeed => Game.Options.Seed is not null && (_encounter.Terms is null || Game.Options.Server.Length == 0);

    void Choose(Encounter encounter)
    {
        _encounter = encounter;
        _stage = encounter.GetStage(Game)!;
        _team = encounter.GetTeam(Game, _stage);
        _partners = encounter.GetOthers(Game, _stage);
        if (encounter.Live is { } live) _seed = (ulong)live.Seed;
        else if (encounter.Terms is { } terms)
        {
            _team = BattleTerms.Enter(terms.team, Game.Content, _team);
            if (!HasOwnSeed) _seed = (ulong)(terms.seed + (_stage.hasTutorial ? 0 : encounter.Repeats % BattleTerms.Repeats));
        }
        _stage.Seed = _seed;
        _packed = _team.Where(static fighter => fighter.combatItem is not null).ToDictionary(static fighter => fighter.fighter_id, static fighter => fighter.combatItem!.Copy());
        _cast = new(_stage, encounter.StartAtWave) { IsMastered = Game.Backend.Stages.GetStageResultRate(encounter.Stage) == StageResult.AllStars || IsOutgrown(encounter) };
    }

    /// <summary>The story has led the player far beyond this stage.</summary>
    bool IsOutgrown(Encounter encounter) => encounter is { Index: > 0, Difficulty: StagePlace.Normal } && Game.Session.userStageIndex >= encounter.Index + StagesToOutgrow;

    /// <summary>How many seeds the server accepts, if the player's first fights shall have a <see cref="GoodDay"/>: the tutorial, and the first two streets until they are won.</summary>
    int DaysToChooseFrom => _stage.hasTutorial ? BattleTerms.DaysOfLesson
        : _encounter is { Terms: not null, Index: 1 or 2 } && Game.Session.userStageIndex < _encounter.Index ? BattleTerms.Repeats - _encounter.Repeats % BattleTerms.Repeats : 0;

    /// <summary>What the first two streets should show, because the player hasn't seen it yet.</summary>
    GoodDay.News FindNews()
    {
        if (_stage.hasTutorial) return GoodDay.News.None;
        var news = _encounter.Index == 2 ? GoodDay.News.Danger | GoodDay.News.Place : GoodDay.News.Danger;
        return Game.Settings.GetInt(SavedKeys.CombinationMade(Game.Session)) == 0 ? news | GoodDay.News.Combination : news;
    }

    /// <summary>The looks of all fighters who can appear in this battle.</summary>
    List<FigureLook> GetLooks()
    {
        var enemies = _encounter.Opponents?.Select(FighterLooks.Of)
            ?? _cast.Enemies.Concat(_stage.summonableEnemyList.Select(FighterLooks.Of));
        // A card can bring a dummy.
        if (_team.Concat(_encounter.Opponents ?? []).Any(static fighter => fighter.cards.Exists(static card => card.script_id == "SKI_CRD_121")))
            enemies = enemies.Append(FighterLooks.Of(new StageMonster(StageMonster.Dummy, "", "", 1, 0, 0)));
        return [.. _team.Concat(_partners).Select(FighterLooks.Of).Concat(_encounter.Recruits.Select(FighterLooks.Of).OfType<FigureLook>())
            .Concat(enemies).DistinctBy(look => look.Name)];
    }

    FigureFilm FilmOf(FigureLook look) => Game.Films.Get(look.In(_cast.Place.Light));

    /// <summary>Draws all poses of all fighters.</summary>
    IEnumerable<Func<Task>> GetBlows() => GetLooks().Select(look => (Func<Task>)(() => FilmOf(look).PrepareAll()));

    /// <summary>What has to be ready before the battle opens. The slowest comes first.</summary>
    IEnumerable<Func<Task>> GetNeeds(Surroundings surroundings)
    {
        var looks = GetLooks();
        return
        [
            .. looks.Select(look => (Func<Task>)(() => FilmOf(look).Prepare(Entrance))),
            _effects.Prepare,
            () => surroundings.Prepare(Game, _stage.bgPath, _stage.bgDecorations),
            () => Task.WhenAll(looks.Select(look => Game.Films.PrepareFace(look, TurnStrip.Size))),
            Game.Ui.PrepareGlyphs,
            () => BattleText.Prepare(Game.Device),
            WarmUpRules,
        ];
    }
}
