using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Battle;

// Code is slow when it runs for the first time. So it first runs in an invisible battle, and no real blow has to wait for it.
public sealed partial class PlayScene
{
    /// <summary>Seconds of the battle that are played: its beginning, the time after the rare moments, and its end.</summary>
    const float Beginning = 12, Aftermath = 3, Ending = .3f;

    /// <summary>HP that no blow takes.</summary>
    const int Endless = 10_000;

    /// <summary>The warm-up's share of the progress bar of the first battle.</summary>
    const float WarmUpShare = .4f;

    static readonly TimeSpan Moment = TimeSpan.FromMilliseconds(10), LookAgain = TimeSpan.FromMilliseconds(50);

    static bool _isWarm;

    /// <summary>How much of the warm-up is done, from 0 to 1.</summary>
    static float _warmed;

    /// <summary>The progress of a battle whose pictures are ready, but which waits for the warm-up.</summary>
    static float BeforeWarmUp => 1 - WarmUpShare * (1 - _warmed);

    bool _isWarmUp;

    /// <summary>Draws a battle and warms it up in advance, while the player still reads about it.</summary>
    /// <param name="left">Cancels the work when the player leaves the screen.</param>
    public static async Task GetReady(GameHost game, Encounter encounter, CancellationToken left)
    {
        if (!game.Options.PreparesAhead) return;
        var scene = new PlayScene(game);
        scene.Choose(encounter);
        // Without a team, the battle can't begin.
        if (scene._team.Count == 0 && encounter.Recruits.Count == 0) return;
        foreach (var need in scene.GetNeeds(new() { IsArena = encounter.Kind.IsArena }).Concat(scene.GetBlows()))
        {
            // The pictures of the current screen come first.
            do await Task.Delay(Moment, CancellationToken.None);
            while (game.Pictures.Unfinished > 0);
            if (left.IsCancellationRequested) return;
            await need();
        }
        if (!left.IsCancellationRequested) await scene.WarmUpView(left);
    }

    /// <summary>Fights the whole battle without a view, because each battle has skills of its own.</summary>
    Task WarmUpRules()
    {
        var battle = Apart() with { AutoBattle = true };
        return Task.Run(() => new PlayCore(battle).Run());
    }

    /// <summary>The same battle once more, which shares nothing with this one.</summary>
    /// <param name="partners">Replace the enemies, if there are any.</param>
    public BattleSetup Apart(List<Fighter>? partners = null)
    {
        var setup = SetUp(StageLibrary.Create(_encounter.Stage)!);
        setup = Alone(partners is { Count: > 0 } ? setup with { Opponents = partners } : setup);
        foreach (var fighter in setup.Team) fighter.combatItem = _packed.GetValueOrDefault(fighter.fighter_id);
        return setup;
    }

    /// <summary>Makes a set-up independent of other players. The fighters are copied, because other screens show them meanwhile, or live battles have to agree on them.</summary>
    static BattleSetup Alone(BattleSetup setup) => setup with
    {
        Kind = setup.Kind.IsLive ? setup.Kind with { Pvp = PvpType.HUMAN_VS_AI } : setup.Kind,
        Team = [.. setup.Team.Select(static fighter => fighter.Copy())],
        Opponents = setup.Opponents?.Select(static fighter => fighter.Copy()).ToList(),
    };

    /// <summary>Shows the first blows of a battle, then all rare moments, on a single pixel and without sound. Once after the program's start.</summary>
    async Task WarmUpView(CancellationToken left)
    {
        if (_isWarm)
        {
            // The warm-up may still be running, begun by another screen. If the player leaves that one, it isn't finished.
            await Game.WarmUp.ConfigureAwait(ConfigureAwaitOptions.ContinueOnCapturedContext | ConfigureAwaitOptions.SuppressThrowing);
            if (_isWarm) return;
        }
        _isWarm = true;
        try
        {
            await (Game.WarmUp = WarmUp(left));
        }
        catch
        {
            // The warm-up was cancelled, so the next battle repeats it.
            (_isWarm, _warmed) = (false, 0);
            throw;
        }
    }

    async Task WarmUp(CancellationToken left)
    {
        var scene = new PlayScene(Game) { _isWarmUp = true, _encounter = _encounter, _stage = StageLibrary.Create(_encounter.Stage)!, _team = _team };
        using var world = scene._world = new(Game, _effects) { Cast = new(_stage, _encounter.StartAtWave) };
        using var widgets = new Desktop { BoundsFetcher = static () => Canvas.Bounds, Scale = new(Canvas.Scale), Root = scene.Root };
        using var pixel = new RenderTarget2D(Game.Device, 1, 1);
        using var sprites = new SpriteBatch(Game.Device);
        // Another screen may be shown meanwhile. It goes on between any two steps.
        await Task.Yield();
        Silently(scene.Start);
        await Task.Yield();
        await Play(Beginning);
        foreach (var moment in scene.GetRareMoments())
        {
            await Task.Yield();
            Silently(moment);
        }
        await Play(Aftermath);
        Silently(() => ((IBattleView)scene).Ended(won: true));
        Silently(scene._battle.GiveUp);
        await Play(Ending);
        _warmed = 1;

        async Task Play(float seconds)
        {
            // Long steps save time, but the shortest effect must still be seen in one of them.
            const float Step = .1f;
            for (var time = 0f; time < seconds; time += Step)
            {
                // The pictures belong to the screen and are gone once it is left.
                left.ThrowIfCancellationRequested();
                // Each picture is a frame of its own. Otherwise all of them would keep their textures.
                Game.Pictures.Shelf.BeginFrame();
                Game.Device.SetRenderTarget(pixel);
                scene.Draw(sprites);
                widgets.UpdateLayout();
                widgets.RenderVisual();
                Game.Device.SetRenderTarget(null);
                await Task.Yield();
                Silently(() =>
                {
                    // A strong team would win before all has been seen.
                    foreach (var fighter in scene._battle.player1.fighterList.Concat(scene._battle.player2.fighterList)) fighter.HP = fighter.maxHP = Endless;
                    scene.Clock.Advance(Step);
                    scene.Update(Step);
                });
                await Task.Yield();
                _warmed = Math.Min(1, _warmed + Step / (Beginning + Aftermath + Ending));
            }
        }

        void Silently(Action act)
        {
            left.ThrowIfCancellationRequested();
            Game.Sound.IsSilent = true;
            act();
            Game.Sound.IsSilent = false;
        }
    }

    /// <summary>Events that are rare in the first turns of a battle.</summary>
    Action[] GetRareMoments()
    {
        IBattleView view = this;
        var (fighter, enemy) = (_battle.player1.fighterList[0], _battle.player2.fighterList[0]);
        return
        [
            () => view.Ask(_battle.player1, fighter),
            () => view.WalkToNextWave(isBoss: true),
            () => view.BossEntered(enemy),
            () =>
            {
                fighter.lastStand = true;
                fighter.Look.Refresh();
            },
            fighter.Look.EnterRage,
            fighter.Look.LeaveRage,
            () => fighter.Look.ShowTrait(Enum.GetValues<Trait.TraitType>()[^1]),
            () => fighter.Look.ShowHeal(1),
            () => fighter.Look.ShowCounter(striking: true),
            () => fighter.Look.Speak("!"),
            () => enemy.AddBuff(Buff.BuffType.Poisoned, 2, fighter.ID),
            () => enemy.AddBuff(Buff.BuffType.AttackUp, 2, enemy.ID),
            () => enemy.AddPassiveBuff(PassiveBuff.PassiveBuffType.ResStun, 2, 50),
            () => enemy.Look.ShowLoss(1, IFighterLook.LossKind.Bleed),
            () => enemy.Look.ShowHit(new(Damage: SkillProcess.Miss, Critical: false, Deadly: false, Last: false, Combo: null, ElementEffect: "", Delay: 0)),
            () => enemy.Look.ShowHit(new(Damage: 1, Critical: true, Deadly: true, Last: true, Combo: null, ElementEffect: "RESIST", Delay: 0)),
            () => _panel.ShowCard(enemy),
        ];
    }
}
