namespace Dorvane.Rules.Battle.Ai;

/// <summary>Scripts of the eight fighter classes: the default behaviour, with the places that each class prefers.</summary>
public abstract class ClassAi(params int[] places) : BaseEnemyAi
{
    public override int[] preferedPosition => places;
    protected override SkillDecision? Decide() => GetDefaultSkillDecision();
}

public sealed class AI_AllRounder() : ClassAi(1, 2);
public sealed class AI_Bodyguard() : ClassAi(0, 1);
public sealed class AI_Duelist() : ClassAi(1, 2);
public sealed class AI_Stalker() : ClassAi(2, 3);
public sealed class AI_Acrobat() : ClassAi(1, 2);
public sealed class AI_Trickster() : ClassAi(2, 3);
public sealed class AI_Destroyer() : ClassAi(0, 1);
public sealed class AI_Brawler() : ClassAi(0, 1);
