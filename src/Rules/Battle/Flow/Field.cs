using System.Numerics;

namespace Dorvane.Rules.Battle;

/// <summary>
/// Where fighters stand and act, in units. The screen is about 26 units wide.
/// Side 1 stands on the left and faces right. Y grows downward, toward the viewer.
/// </summary>
public static class Field
{
    /// <summary>How far outside new enemies start: out of sight, but near enough to arrive before the fight begins.</summary>
    const float OffField = 12;

    static readonly float[] Slots = [2.3f, 4.9f, 7.5f, 10.1f];

    // Every second place lies a little further back, so that fighters don't hide each other.
    static float Depth(int slot) => slot % 2 == 0 ? .25f : -.35f;

    static float Outward(int side) => side == 1 ? -1 : 1;

    /// <summary>The middle of the places a fighter takes.</summary>
    public static Vector2 SlotPoint(int side, int position, int size, bool onField = true)
    {
        var first = Math.Clamp(position, 0, Slots.Length - 1);
        var last = Math.Clamp(position + size - 1, first, Slots.Length - 1);
        return new(Outward(side) * ((Slots[first] + Slots[last]) / 2 + (onField ? 0 : OffField)), size > 1 ? 0 : Depth(first));
    }

    /// <summary>Where an attacker strikes from.</summary>
    public static Vector2 AttackPoint(int side, int size) => new(Outward(side) * (size > 1 ? 3.2f : 1.9f), .1f);

    public static Vector2 CastPoint(int side, int size) => new(Outward(side) * (size > 1 ? 4 : 3), .1f);

    /// <summary>Where a fighter stands while a skill is used on it.</summary>
    public static Vector2 DamagePoint(int side, int position, int size) =>
        new(Outward(side) * (1.7f + (Math.Clamp(position, 0, 3) + (size - 1) / 2f) * 1.35f), position % 2 == 0 ? .15f : -.2f);
}
