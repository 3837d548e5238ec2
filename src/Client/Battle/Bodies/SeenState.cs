using Dorvane.Art.Figures;
using Dorvane.Rules.Battle;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Battle.Bodies;

/// <summary>What the player has seen of a fighter's state. The rules may be ahead of that, until a blow lands.</summary>
sealed class SeenState(FighterBody body)
{
    /// <summary>With less than this share of its HP, a fighter looks exhausted.</summary>
    const float Weak = .35f;

    /// <summary>An icon for a state that isn't a buff, and one for all passives together.</summary>
    public static readonly Buff NoMoreHealth = new() { buffType = Buff.BuffType.LastStand };
    static readonly Buff Passives = new() { buffType = Buff.BuffType.PassiveBuff };

    Character Fighter => body.Fighter;
    BattleWorld World => body.World;

    /// <summary>The share of the HP that is left.</summary>
    public float Health { get; private set; } = 1;

    public bool IsWeak => Health < Weak;
    public bool IsDisarmed { get; private set; }
    public bool IsHiding { get; private set; }

    /// <summary>The next hit beats the fighter.</summary>
    public bool IsInLastStand { get; private set; }

    /// <summary>The full spirit of an own fighter is about to be lost.</summary>
    public bool BurnsOut { get; private set; }

    public List<(Texture2D Icon, Buff Buff)> Signs { get; } = [];

    /// <summary>The share of the HP after all blows, seen or not.</summary>
    float HealthInRules => Math.Clamp(Fighter.HP / (float)Math.Max(1, Fighter.maxHP), 0, 1);

    /// <summary>One of several blows has taken its part of the HP.</summary>
    /// <param name="left">How many of them are still to come, with this one.</param>
    public void LosePart(int left) => Health += Math.Min(0, HealthInRules - Health) / left;

    public void Refresh()
    {
        Health = HealthInRules;
        // The player can do nothing about the spirit of enemies.
        BurnsOut = World.IsOwn(Fighter) && FirstChoice.LosesSpirit(Fighter);
        body.Mood.ShowDizziness(Fighter.IsHasBuff(Buff.BuffType.Stunned) ? "stun" : Fighter.IsHasBuff(Buff.BuffType.Dazed) ? "daze" : null);
        (IsDisarmed, IsHiding) = (Fighter.IsHasBuff(Buff.BuffType.Disarm), Fighter.IsHasBuff(Buff.BuffType.Stealth));
        body.Load.Refresh();
        // A fallen fighter can be revived before it has left.
        if (body.IsDown && Fighter.HP > 0)
        {
            body.Fall.Revive();
            body.Figure.Animation.Play(FigurePose.Idle);
        }
        RefreshLastStand();
        Signs.Clear();
        if (Fighter.passiveBuffList.Exists(static passive => passive.GetPassiveBuffStat().Count > 0)) AddSign(Passives);
        if (IsInLastStand) AddSign(NoMoreHealth);
        foreach (var buff in Fighter.WorkingBuffs) AddSign(buff);
    }

    void RefreshLastStand()
    {
        var (was, isNow) = (IsInLastStand, Fighter is { lastStand: true, HP: > 0 });
        // It is shown with the last of several blows. Otherwise the next ones would seem to beat the fighter.
        if (isNow && !was && World.UntilLastBlow > 0)
        {
            World.After(World.UntilLastBlow, Refresh);
            return;
        }
        IsInLastStand = isNow;
        if (isNow && !was) body.LastStand.Show();
    }

    void AddSign(Buff buff)
    {
        if (BuffKind.Of(buff.buffType).Glyph is { } glyph && World.Game.Ui.BuffGlyphs($"{glyph}") is { } icon) Signs.Add((icon, buff));
    }
}
