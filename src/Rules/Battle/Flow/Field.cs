using System.Numerics;

namespace Dorvane.Rules.Battle;

/// <summary>
/// Where fighters stand and where actions happen, in units of which the screen is some 26 wide.
/// Side 1 stands left and looks right. The y grows downward, toward the viewer.
/// </summary>
public static class Field
{
    /// <summary>New enemies start this far outside: far enough to be unseen, near enough to arrive before the fight begins.</summary>
    const float OffField = 12;

    static readonly float[] Slots = [2.3f, 4.9f, 7.5f, 10.1f];

    // Every second place lies a little further back, so that a full team does not hide itself.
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

    /// <summary>Where a fighter stands while something is done to it.</summary>
    public static Vector2 DamagePoint(int side, int position, int size) =>
        new(Outward(side) * (1.7f + (Math.Clamp(position, 0, 3) + (size - 1) / 2f) * 1.35f), position % 2 == 0 ? .15f : -.2f);
}
