namespace Dorvane.Rules.Battle.View;

/// <summary>How an action is staged.</summary>
public enum ActionKind { Attack, Cast, Combination, Ultimate }

/// <summary>The timing of an action on the screen, in seconds from its start. The rules settle its results at once.</summary>
public readonly record struct ActionShow(SkillCore.Skill Skill, ActionKind Kind, int Hits)
{
    /// <summary>Ultimates and combinations are announced before any fighter moves.</summary>
    public const float Announcement = 1.7f;

    /// <summary>The time between the starts of two fighters in a combination.</summary>
    const float ComboPause = 1;

    /// <summary>When the fighter with this number, from 1, sets out in an ultimate or a combination.</summary>
    public static float SetsOut(int number) => Announcement + (number - 1) * ComboPause;

    public bool IsGreat => Kind is ActionKind.Combination or ActionKind.Ultimate;

    /// <summary>The time between two blows.</summary>
    public float Pause => Kind == ActionKind.Combination ? ComboPause : .2f;

    public float FirstBlow => (IsGreat ? Announcement : 0) + Skill.Landing;

    /// <summary>When the results of the action may be shown.</summary>
    public float Landing => FirstBlow + Kind switch
    {
        ActionKind.Combination => (Hits - 1) * ComboPause,
        ActionKind.Ultimate => Math.Max(0, Skill.damageDelay),
        _ => 0,
    };

    /// <summary>When the targets of an ultimate are back in their places.</summary>
    public float End => Announcement + Skill.fxDuration + Character.GlideTime * 2;
}
