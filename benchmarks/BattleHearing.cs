using Dorvane.Art.Sound;
using Dorvane.Client;
using Dorvane.Client.Battle;
using Dorvane.Client.Tests.Playing;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Benchmarks;

/// <summary>Measures complete battles as a new player hears them, in LUFS like broadcasters.</summary>
static class BattleHearing
{
    const float Frame = 1 / 60f;

    /// <summary>The level in LUFS below which the music is too soft.</summary>
    const float TooSoft = -33;

    /// <summary>The length in seconds of the sections for that measurement.</summary>
    const int Moment = 3;

    /// <summary>The longest time in seconds from the moment when a blow is settled until it has been heard, as in a combination.</summary>
    const float LongestBlow = 3;

    /// <summary>The minimum damage of a medium and of a heavy hit.</summary>
    const int Middling = 8, Heavy = 20;

    /// <summary>The battles, with the state that the screens before them would have set. The tutorial needs none, because new players start with it.</summary>
    static readonly (string Name, Action<GameHost>? Prepare)[] Battles =
    [
        ("street", static game => Fight(game, new("STG001_8"))),
        ("station", static game => Fight(game, new("STG002_2"))),
        ("district 99", static game => Fight(game, new("STG003_2"))),
        ("arena", static game => Fight(game, new("STG002_1")
        {
            Kind = new(PlayCore.GameMode.PVP, PvpType.HUMAN_VS_AI),
            Opponents = [.. Enumerable.Range(5, 4).Select(static kind => Fighter.Create((Fighter.Class)kind, 5000 + kind, level: 6))],
        })),
        ("lesson", null),
    ];

    static void Fight(GameHost game, Encounter battle)
    {
        FrameReport.Prepare(game);
        game.Battle = battle;
    }

    /// <summary>Writes all battles to a folder, or only one of them.</summary>
    public static void Record(string folder, string? only)
    {
        Console.WriteLine("battle         seconds   music  everything   loudest   clipped   music too soft   blows under 8   to 20   over 20");
        foreach (var (name, prepare) in Battles)
        {
            if (only is not null && only != name) continue;
            var recorder = new Recorder();
            var blows = new List<(double At, int Damage)>();
            if (prepare is null) Offscreen.Play(player => Learn(player, recorder, blows), before: game => recorder.Listen(game.Clock), loudspeakers: recorder);
            else Offscreen.Play(player => Play(player, recorder, blows), "Play", game =>
            {
                prepare(game);
                recorder.Listen(game.Clock);
            }, recorder);

            Clip music = recorder.Music, effects = recorder.Effects;
            SoundReport.Save(recorder.All, Path.Combine(folder, $"battle {name}.wav"));
            SoundReport.Save(music, Path.Combine(folder, $"battle {name}, music alone.wav"));
            Console.WriteLine($"{name,-12} {recorder.Seconds,9:0}   {Lufs(Loudness.Of(music)),5:0.0}   {Lufs(Loudness.Of(recorder.All)),9:0.0}   {Lufs(Loudness.OfMoment(recorder.All)),7:0.0}   {recorder.Clipped,7}   {SoftSeconds(music),12} s   {Blows(0, Middling),13}   {Blows(Middling, Heavy + 1),5}   {Blows(Heavy + 1, int.MaxValue),7}");

            string Blows(int least, int below)
            {
                var heard = blows.Where(blow => blow.Damage >= least && blow.Damage < below)
                    .Select(blow => Lufs(Loudness.OfMoment(Part(effects, blow.At, UntilNext(blow.At))))).Order().ToList();
                return heard.Count > 0 ? $"{heard[heard.Count / 2]:0.0}" : "none";
            }

            // A blow is the loudest of what is heard until the next one.
            double UntilNext(double at) => Math.Min(LongestBlow, blows.Select(static blow => blow.At).Where(next => next > at).DefaultIfEmpty(double.MaxValue).Min() - at);
        }
    }

    static void Learn(GamePlayer player, Recorder recorder, List<(double At, int Damage)> blows)
    {
        player.SignIn(learns: true);
        var lesson = player.Fight.Tutorial!;
        player.WaitStill(() => recorder.PlaysMusic);
        recorder.Forget();
        while (!lesson.IsOver)
        {
            player.Wait(1);
            player.Press(Keys.Space);
        }
        Play(player, recorder, blows);
    }

    static void Play(GamePlayer player, Recorder recorder, List<(double At, int Damage)> blows)
    {
        var battle = player.Fight.Battle;
        battle.player1.SetAutoBattle(true);
        // The recording is faster than real time, but computing a song isn't.
        player.WaitStill(() => recorder.PlaysMusic);
        // Discards the sounds from while the battle was loading.
        if (battle.round == 0) recorder.Forget();
        var hits = new Dictionary<Character, object?>();
        while (!battle.gameEnd)
        {
            // Automatic play stops when a boss comes.
            battle.player1.SetAutoBattle(true);
            player.Game.Update(Frame);
            foreach (var fighter in battle.player1.fighterList.Concat(battle.player2.fighterList))
            {
                var before = hits.GetValueOrDefault(fighter);
                hits[fighter] = fighter.LastHit;
                if (fighter.LastHit is { Damage: > 0 } hit && !hit.Equals(before)) blows.Add((recorder.Seconds, hit.Damage));
            }
        }
    }

    /// <summary>The offset to LUFS, which add up both channels.</summary>
    static float Lufs(float loudness) => loudness + 2.32f;

    static Clip Part(Clip clip, double from, double seconds)
    {
        var start = Math.Clamp((int)(from * Clip.Rate) * 2, 0, clip.Samples.Length);
        return new(clip.Samples[start..Math.Min(clip.Samples.Length, start + (int)(seconds * Clip.Rate) * 2)], 2);
    }

    static int SoftSeconds(Clip music) => Enumerable.Range(0, (int)music.Seconds - Moment).Count(second => Lufs(Loudness.Of(Part(music, second, Moment))) < TooSoft);
}
