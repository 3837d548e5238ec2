using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Benchmarks;

/// <summary>
/// The value of each card: two equal teams fight, and one fighter of the first team has this card instead of the first card of its class.
/// Both sides spend their spirit on cards, and don't heal or cure fighters who don't need it.
/// </summary>
public static class CardReport
{
    /// <summary>Turns without a card after each card, so that free cards don't fill the whole battle.</summary>
    const int Pause = 3;

    public static void Print(int battles)
    {
        Console.WriteLine("\ncard                                                   cost   won   used in a battle");
        var cards = GameContent.BuiltIn.Skills.Where(skill => skill.ID.Contains("_CRD_")).ToList();
        var lines = cards.AsParallel().Select(card =>
        {
            int won = 0, used = 0;
            for (var seed = 1; seed <= battles; seed++)
            {
                var duel = new Duel(card.ID, seed);
                if (duel.Fight()) won++;
                used += duel.Uses;
            }
            return (Card: card, Won: won * 100 / battles, Used: used / (float)battles);
        }).OrderBy(line => line.Won).ToList();
        foreach (var (card, won, used) in lines) Console.WriteLine($"{card.ID,-18} {card.name,-24} {card.characterType,-10} {card.magnitue4,4} {won,4}% {used,6:0.0}");
    }

    sealed class Duel(string card, int seed) : IBattleView
    {
        readonly Dictionary<Character, int> _turns = [];
        PlayCore _battle = null!;

        public int Uses { get; private set; }

        public bool Fight()
        {
            var owner = GameContent.BuiltIn.GetSkill(card)!.characterType;
            var team = BalanceReport.Draw(new((ulong)seed), owner);
            var (own, others) = (BalanceReport.Enlist(team, 1001, level: 4), BalanceReport.Enlist(team, 2001, level: 4));
            // Both fighters have no other card on which they could spend their spirit.
            own.Find(IsOwner)!.cards = [new() { script_id = card }];
            others.Find(IsOwner)!.cards.RemoveAt(1);
            _battle = new(new()
            {
                Seed = (ulong)seed,
                Content = GameContent.BuiltIn,
                Team = own,
                Opponents = others,
                Kind = new(PlayCore.GameMode.PVP, PvpType.HUMAN_VS_HUMAN),
                View = this,
            });
            _battle.Run();
            return _battle.HasWon;

            bool IsOwner(Fighter fighter) => fighter.class_id == (int)owner;
        }

        void IBattleView.TurnStarted(Character fighter) => fighter.player.SetAutoBattle(false);

        void IBattleView.Ask(Player player, Character fighter)
        {
            _turns[fighter] = _turns.GetValueOrDefault(fighter, Pause) + 1;
            if (_turns[fighter] > Pause)
                foreach (var skill in fighter.cardSkillList)
                    if (Choose(fighter, skill) is { Count: > 0 } targets && player.UseSkill(fighter, skill, targets).Length == 0)
                    {
                        if (skill.ID == card && fighter.side == 1) Uses++;
                        _turns[fighter] = 0;
                        return;
                    }
            player.SetAutoBattle(true);
        }

        /// <summary>The whole group or the weakest target. Empty if the skill would have no effect.</summary>
        static List<Character> Choose(Character fighter, SkillCore.Skill skill)
        {
            var aim = Aim.Of(fighter, skill);
            List<Character> targets = aim.Group.Count > 0 ? aim.Group : aim.Singles.Count > 0 ? [aim.Singles.MinBy(target => target.HP)!] : [];
            var isOfUse = skill.skillAttackType == SkillCore.SkillAttackType.Attack
                || !(skill.Lists(Buff.BuffType.Heal) && !targets.Exists(target => target.GetHpPercent() < 60)
                    || skill.Lists(Buff.BuffType.Cure) && !targets.Exists(target => target.SelectBuffByType(false).Count > 0)
                    || skill.Lists(Buff.BuffType.Purge) && !targets.Exists(target => target.HasBuff()));
            return isOfUse ? targets : [];
        }
    }
}
