using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Battle;

// Code is slow when it runs for the first time. It does so before the battle, for nobody, and no blow has to wait for it.
public sealed partial class PlayScene
{
    /// <summary>What is played, and after that the rare moments and the end, in seconds of the battle.</summary>
    const float Beginning = 12, Aftermath = 3, Ending = .3f;

    /// <summary>Of all that the first battle has to wait for.</summary>
    const float RehearsalShare = .4f;

    static readonly TimeSpan Moment = TimeSpan.FromMilliseconds(10), LookAgain = TimeSpan.FromMilliseconds(50);

    static bool _isRehearsed;

    /// <summary>0 to 1.</summary>
    static float _rehearsed;

    /// <summary>How far a battle is that is drawn, but has to wait for the rehearsal.</summary>
    static float BeforeRehearsal => 1 - RehearsalShare * (1 - _rehearsed);

    bool _isRehearsal;

    /// <summary>Draws and rehearses a battle while the player still reads who waits there.</summary>
    /// <param name="left">Ends when he goes elsewhere, and the work with it.</param>
    public static async Task GetReady(GameHost game, Encounter encounter, CancellationToken left)
    {
        if (!game.Options.PreparesAhead) return;
        var scene = new PlayScene(game);
        scene.Choose(encounter);
        // Whoever has no team yet can't begin.
        if (scene._team.Count == 0 && encounter.Recruits.Count == 0) return;
        foreach (var need in scene.GetNeeds(new() { IsArena = encounter.Kind.IsArena }).Concat(scene.GetBlows()))
        {
            // What the screen itself shows comes first.
            do await Task.Delay(Moment, CancellationToken.None);
            while (game.Pictures.Unfinished > 0);
            if (left.IsCancellationRequested) return;
            await need();
        }
        if (!left.IsCancellationRequested) await scene.RehearseView(left);
    }

    /// <summary>Fights the whole battle without a picture: each has skills of its own.</summary>
    Task RehearseRules()
    {
        var battle = Apart() with { AutoBattle = true };
        return Task.Run(() => new PlayCore(battle).Run());
    }

    /// <summary>The same battle once more, which shares nothing with this one.</summary>
    BattleSetup Apart() => Alone(SetUp(StageLibrary.Create(_encounter.Stage)!));

    /// <summary>A rehearsal has nobody at the other end. It fights with copies: others look at the player's own fighters meanwhile, or have to agree on them.</summary>
    static BattleSetup Alone(BattleSetup setup) => setup with
    {
        Kind = setup.Kind.IsLive ? setup.Kind with { Pvp = PvpType.HUMAN_VS_AI } : setup.Kind,
        Team = [.. setup.Team.Select(static fighter => fighter.Copy())],
        Opponents = setup.Opponents?.Select(static fighter => fighter.Copy()).ToList(),
    };

    /// <summary>Once after the program's start, shows the first blows and then whatever else can happen, on a single pixel and without a sound.</summary>
    async Task RehearseView(CancellationToken left)
    {
        if (_isRehearsed)
        {
            // It may have begun on the screen before.
            await Game.Rehearsal;
            return;
        }
        _isRehearsed = true;
        try
        {
            await (Game.Rehearsal = Rehearse(left));
        }
        catch
        {
            // It was broken off, so the next battle rehearses again.
            (_isRehearsed, _rehearsed) = (false, 0);
            throw;
        }
    }

    async Task Rehearse(CancellationToken left)
    {
        var scene = new PlayScene(Game) { _isRehearsal = true, _encounter = _encounter, _stage = StageLibrary.Create(_encounter.Stage)!, _team = _team };
        using var world = scene._world = new(Game, _effects) { Cast = new(_stage, _encounter.StartAtWave) };
        using var widgets = new Desktop { BoundsFetcher = static () => Canvas.Bounds, Scale = new(Canvas.Scale), Root = scene.Root };
        using var pixel = new RenderTarget2D(Game.Device, 1, 1);
        using var sprites = new SpriteBatch(Game.Device);
        // Somebody may be looking at another screen meanwhile. That one goes on between any two steps.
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
        _rehearsed = 1;

        async Task Play(float seconds)
        {
            // Long steps save time, but the shortest effect must still be seen in one of them.
            const float Step = .1f;
            for (var time = 0f; time < seconds; time += Step)
            {
                // The pictures belong to the screen and are gone once it is left.
                left.ThrowIfCancellationRequested();
                // Each of these pictures is one of its own. As parts of a single one they would all keep their textures.
                Game.Pictures.Shelf.BeginFrame();
                Game.Device.SetRenderTarget(pixel);
                scene.Draw(sprites);
                widgets.UpdateLayout();
                widgets.RenderVisual();
                Game.Device.SetRenderTarget(null);
                await Task.Yield();
                Silently(() =>
                {
                    scene.Clock.Advance(Step);
                    scene.Update(Step);
                });
                await Task.Yield();
                _rehearsed = Math.Min(1, _rehearsed + Step / (Beginning + Aftermath + Ending));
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

    /// <summary>What the first turns of a battle seldom have.</summary>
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
