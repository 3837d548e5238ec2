namespace Dorvane.Rules.Battle.View;

/// <summary>What kind of show an action gets.</summary>
public enum ActionKind { Attack, Cast, Combination, Ultimate }

/// <summary>
/// An action as it is seen. The rules settle it at once; its times say when each part of it is to be shown, in seconds from its start.
/// </summary>
public readonly record struct ActionShow(SkillCore.Skill Skill, ActionKind Kind, int Hits)
{
    /// <summary>A great attack is announced before anybody moves.</summary>
    public const float Announcement = 1.7f;

    /// <summary>Whoever joins a combination sets out so long after the one before.</summary>
    const float ComboPause = 1;

    /// <summary>When the fighter with this number, from 1, sets out in a great attack.</summary>
    public static float SetsOut(int number) => Announcement + (number - 1) * ComboPause;

    public bool IsGreat => Kind is ActionKind.Combination or ActionKind.Ultimate;

    /// <summary>From one blow to the next.</summary>
    public float Pause => Kind == ActionKind.Combination ? ComboPause : .2f;

    public float FirstBlow => (IsGreat ? Announcement : 0) + Skill.Landing;

    /// <summary>When everybody may see what the action has done.</summary>
    public float Landing => FirstBlow + Kind switch
    {
        ActionKind.Combination => (Hits - 1) * ComboPause,
        ActionKind.Ultimate => Math.Max(0, Skill.damageDelay),
        _ => 0,
    };

    /// <summary>When those whom an ultimate has drawn together stand apart again.</summary>
    public float End => Announcement + Skill.fxDuration + Character.GlideTime * 2;
}
