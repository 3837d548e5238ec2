using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;

namespace Dorvane.Client.Battle.Bodies;

/// <summary>What is written above the victim of a blow.</summary>
static class HitText
{
    /// <summary>Critical numbers are higher, because they are wide enough to cover both faces.</summary>
    const float CriticalAbove = 50;

    /// <summary>The numbers of critical blows are large from their first picture on: so many seconds of their growth are left out.</summary>
    public const float Sudden = .1f;

    /// <summary>Shows at once, and in its place, what a loud blow would take without its luck.</summary>
    public static void ShowPlain(FighterBody body, int damage) => body.Texts.Count(damage, 1.5f, isStill: true);

    /// <summary>Shows a hit as a knock-out, the end of a combination, a critical one, or just a number in the colour of its element's effect.</summary>
    /// <param name="shield">What has weakened it, if anything.</param>
    public static void Show(FighterBody body, IFighterLook.Hit hit, string shield)
    {
        var (victim, weight, damage, isGreat) = (body.Victim, body.Victim.WeightOf(hit.Damage), hit.Damage, body.World.Shown.IsGreat);
        // Only the element decides the colour, however large the number is.
        var style = hit.ElementEffect.Length == 0 ? BattleText.Damage : hit.ElementEffect == "RESIST" ? BattleText.Weak : BattleText.Strong;
        // Explains why so little damage was done.
        var kept = damage == 1 && body.Fighter.IsHasBuff(Buff.BuffType.Immune) ? "BLOCKED" : shield;
        if (victim.IsBeaten(hit)) body.Texts.ShowKnockOut(damage);
        else if (hit.Combo is { } combo) body.Texts.ShowNumber(combo == Buff.BuffType.ExecuteStunCombo ? "Stunned\nCombo \n" : "Combo \n", BattleText.Combo);
        // Even the lightest critical blow has a larger number than any other.
        else if (hit.Critical || kept.Length == 0 && victim.IsGrand(hit))
        {
            // Where several are hit, a word beside the number would be over the next one.
            var text = !hit.Critical ? $"{damage}" : victim.IsOneOfMany ? $"<size={BattleText.SharedWord}>Critical <sprite=2></size>\n{damage}"
                : $"<size={BattleText.CriticalWord.Size}>Critical </size><size={BattleText.CriticalSign}><sprite=2></size>{damage}";
            body.Texts.ShowNumber(text, hit.Critical ? BattleText.Critical : style with { Size = BattleText.Critical.Size, Outline = BattleText.Critical.Outline },
                FighterTexts.NumberHeight + CriticalAbove, isGreat && !victim.IsOneOfMany ? 1.35f : MathHelper.Lerp(.92f, 1.15f, weight), Sudden);
        }
        else body.Texts.ShowNumber(kept.Length == 0 ? $"{damage}" : $"<size={BattleText.Cause.Size}>{kept}</size>{(victim.IsOneOfMany ? '\n' : ' ')}{damage}", style,
            // With a word it is wide enough to cover a face.
            FighterTexts.NumberHeight + (kept.Length == 0 ? 0 : CriticalAbove), isGreat ? 2.1f : MathHelper.Lerp(1.05f, 1.5f, weight));
    }
}
