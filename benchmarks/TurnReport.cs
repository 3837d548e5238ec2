/*
 * Fights many automatic battles for each stage and each kind of player, and prints how well the
 * announced enemy turns matched what the enemies then did. Print hands every battle its own
 * Watcher, which stands between the battle and the real player as an IBattleView. The battle calls
 * it back: Ask notes the announced turns and then passes the question on, Chosen compares each
 * scripted choice with those notes, and TurnOrderChanged counts stunned turns. Its counts are
 * complete once Bout.Fight returns, and Print adds them up.
 */
using Dorvane.Benchmarks.Evenings;
using Dorvane.Client.Battle;
using Dorvane.Client.Guidance;
using Dorvane.Client.Tutorial;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Dorvane.Server.Settings;

namespace Dorvane.Benchmarks;

/// <summary>Whether enemies do what was announced in the player's last turn, and how many turns the first streets take from the four starting fighters.</summary>
static class TurnReport
{
    static readonly (string Stage, GoodDay.News News)[] Stages =
    [
        ("STG001_1", GoodDay.News.Combination | GoodDay.News.Danger), ("STG001_2", GoodDay.News.Place | GoodDay.News.Danger),
        ("STG001_3", GoodDay.News.None), ("STG001_4", GoodDay.News.None), ("STG001_5", GoodDay.News.None), ("STG001_6", GoodDay.News.None),
    ];

    /// <summary>
    /// Factories instead of finished players, because the battles run in parallel and each needs a
    /// player of its own.
    /// </summary>
    static readonly (string Name, Func<IBattleView> Lead)[] Players = [("answering", static () => new SpaceBar(answers: true)), ("thinking", static () => new Thinker())];

    public static void Print(int battles)
    {
        Console.WriteLine("                    | blows of the next enemy  | of those behind it                | own turns");
        Console.WriteLine("stage     player    | seen  other victim  none | seen  perhaps  other victim  none | a fight  no free blow  stunned  rounds with two lost");
        foreach (var (stage, news) in Stages)
            foreach (var (name, lead) in Players)
            {
                // The battle's number, from 1 up, goes into the fight. The parallel results come
                // in no fixed order, which sums and counts don't mind. ToList runs the battles
                // once, before several sums read them.
                var fought = Enumerable.Range(1, battles).AsParallel().Select(number => Watcher.Fight(stage, news, number, lead())).ToList();
                var (next, later, turns) = (Blows(isNext: true), Blows(isNext: false), fought.Sum(static one => one.Turns));
                // Unsure announcements only feed the "perhaps" column: with 40 later blows, 30 of
                // them sure, it shows 25%. The two columns after it are shares of the 30.
                var sure = later.FindAll(static blow => !blow.IsUnsure);
                Console.WriteLine($"{stage,-10}{name,-10}|{next.Count,5}{Share(next, Outcome.OtherVictim),14:0.0%}{Share(next, Outcome.NoBlow),6:0%} |{later.Count,5}{1 - sure.Count / (double)later.Count,9:0%}"
                    + $"{Share(sure, Outcome.OtherVictim),14:0.0%}{Share(sure, Outcome.NoBlow),6:0%} |{turns / (double)battles,8:0.0}{fought.Sum(static one => one.Stuck) / (double)turns,14:0.0%}"
                    + $"{fought.Sum(static one => one.Stunned) / (double)turns,9:0.0%}{fought.Sum(static one => one.LostRounds) / (double)fought.Sum(static one => one.Rounds),22:0.0%}");

                List<(bool IsNext, bool IsUnsure, Outcome Outcome)> Blows(bool isNext) => [.. fought.SelectMany(static one => one.Blows).Where(blow => blow.IsNext == isNext)];
            }

        // An empty list gives 0 / 0.0, which is NaN and is printed as such instead of throwing.
        static double Share(List<(bool, bool, Outcome Outcome)> blows, Outcome outcome) => blows.Count(blow => blow.Outcome == outcome) / (double)blows.Count;
    }

    enum Outcome { AsSeen, OtherVictim, NoBlow }

    /// <summary>Notes what the screen announces while a player thinks, and what comes of it.</summary>
    sealed class Watcher(IBattleView player) : IBattleView
    {
        /// <summary>A round in which so many turns are lost leaves hardly a choice.</summary>
        const int ManyLost = 2;

        readonly List<ComingTurn> _coming = [];
        /// <summary>
        /// Kept apart from the list, so that a turn can still be recognised as the first one after
        /// Chosen has removed it.
        /// </summary>
        ComingTurn? _next;
        (int Wave, int Round) _now;
        int _lostNow;

        public List<(bool IsNext, bool IsUnsure, Outcome Outcome)> Blows { get; } = [];

        /// <summary>The player's turns: all, those without a free blow, and those lost to a stun.</summary>
        public int Turns, Stuck, Stunned;

        /// <summary>
        /// Rounds in which the player had a counted turn, and those of them with at least ManyLost
        /// lost turns.
        /// </summary>
        public int Rounds, LostRounds;

        public static Watcher Fight(string stage, GoodDay.News news, int number, IBattleView player)
        {
            var watcher = new Watcher(player);
            Bout.Fight(Bout.Founders, stage, number, news, watcher);
            return watcher;
        }

        void IBattleView.TurnOrderChanged(IReadOnlyList<Character> order)
        {
            // A stunned fighter of side 1 at the head of the order is counted here, as a lost turn
            // of the player. This relies on no Ask following for the same turn.
            if (order is not [{ side: 1 } next, ..] || !next.IsHasBuff(Buff.BuffType.Stunned)) return;
            Stunned++;
            Count(next, isLost: true);
        }

        void IBattleView.Ask(Player side, Character fighter)
        {
            var isStuck = Advice.FindFree(fighter, fighter.positionInTeam) is null;
            if (isStuck) Stuck++;
            Count(fighter, isStuck);
            // The old notes go and the new ones are taken before the player answers, since the
            // answer lets the battle move on to the enemies.
            _coming.Clear();
            _coming.AddRange(ComingTurn.Of(fighter));
            _next = _coming.FirstOrDefault();
            player.Ask(side, fighter);
        }

        void Count(Character fighter, bool isLost)
        {
            // Wave and round together identify a round, so an equal round number in another wave
            // still starts a new count.
            var now = (fighter.Core.wave, fighter.Core.round);
            if (now != _now)
            {
                Rounds++;
                (_now, _lostNow) = (now, 0);
            }
            Turns++;
            // Equality counts a round once: the second lost turn raises LostRounds, a third
            // doesn't.
            if (isLost && ++_lostNow == ManyLost) LostRounds++;
        }

        void IBattleView.Chosen(Choice choice)
        {
            // Removing the found turn lets a second choice of the same enemy match its next
            // announced turn.
            if (!choice.ByScript || _coming.Find(turn => turn.Striker.ID == choice.Fighter) is not { } turn) return;
            _coming.Remove(turn);
            if (!turn.IsAttack) return;
            var isBlow = turn.Striker.FindSkill(choice.Skill) is { useOnSide: SkillCore.SideName.Enemy };
            // One common target is enough for AsSeen: announced 3 and 4, chosen 4 and 5, still
            // counts as seen. An unknown skill, or one not aimed at the enemy side, is NoBlow.
            Blows.Add((turn == _next, turn.IsUnsure, !isBlow ? Outcome.NoBlow : turn.Targets.Exists(target => choice.Targets.Contains(target.ID)) ? Outcome.AsSeen : Outcome.OtherVictim));
        }
    }
}
