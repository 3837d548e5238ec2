namespace Dorvane.Rules.Battle;

// What scripts are about to do. Looking at it changes nothing in the battle.
public sealed partial class PlayCore
{
    /// <summary>What a fighter's script would choose if it was its turn now. Null if it would lose that turn, or if a person plays it.</summary>
    public Choice? Foresee(Character fighter) => IsForeseeable(fighter) ? fighter.player.Foresee(fighter) : null;

    /// <summary>What the fighter's script would choose if two fighters of the other side had changed places before, see <see cref="ForeseeSwapped"/>.</summary>
    public Choice? Foresee(Character fighter, Character one, Character other) => ForeseeSwapped(one, other, () => Foresee(fighter));

    /// <summary>Looks at the battle as it would be if two fighters of a side had changed places. This sorts their list, so the caller mustn't be enumerating it.</summary>
    public static T ForeseeSwapped<T>(Character one, Character other, Func<T> look)
    {
        ChangePlaces();
        var seen = look();
        ChangePlaces();
        return seen;

        void ChangePlaces()
        {
            (one.positionInTeam, other.positionInTeam) = (other.positionInTeam, one.positionInTeam);
            Character.SortByPosition(one.player.fighterList);
        }
    }

    /// <summary>Looks at the battle as it would be if a fighter had this many HP.</summary>
    public static T ForeseeHurt<T>(Character fighter, int health, Func<T> look)
    {
        var now = fighter.HP;
        fighter.HP = health;
        var seen = look();
        fighter.HP = now;
        return seen;
    }

    bool IsForeseeable(Character fighter) => fighter.player.AI && currentStage is not { isTraining: true } && !fighter.isPanic && !fighter.IsHasBuff(Buff.BuffType.Stunned);
}
