namespace Dorvane.Rules.Battle;

public sealed partial class Character
{
    /// <summary>The front one of the places that the fighter takes in its team, from 0.</summary>
    public int positionInTeam;
    public int positionInTeam_before;
    public int memberInTeam_before;

    public void MoveForward(int n) => MoveToPosition(positionInTeam - n);
    public void MoveBackward(int n) => MoveToPosition(positionInTeam + n);
    public void MoveFrontLine() => MoveForward(3);
    public void MoveBackLine() => MoveBackward(3);

    public void MoveToPosition(int position)
    {
        if (IsLock()) return;
        Core.log?.SaveLogFighter(ID, position < positionInTeam ? "MoveForward" : "MoveBackward");
        var team = player.fighterList;
        // Locked fighters keep their places.
        var pinned = team.Where(mate => mate.IsHasBuff(Buff.BuffType.Locked)).Select(mate => (Mate: mate, Place: mate.positionInTeam)).ToArray();
        foreach (var (mate, _) in pinned) team.Remove(mate);
        SortByPosition(team);
        team.Remove(this);
        Insert(team, Math.Max(0, position), this);
        foreach (var (mate, place) in pinned) Insert(team, place, mate);
        FinishMove();
        AddPassiveBuff(PassiveBuff.PassiveBuffType.ResMove, 2, 50);
    }

    public void MoveRandom()
    {
        var team = player.fighterList;
        if (IsLock() || team.Count == 0) return;
        SortByPosition(team);
        team.Remove(this);
        var place = Dice.Next(0, team.Count);
        Insert(team, place == team.Count - 1 ? team.Count : place, this);
        FinishMove();
    }

    /// <summary>Changes places with a team-mate, unless one of them is locked.</summary>
    public void Swap(Character other)
    {
        if (IsHasBuff(Buff.BuffType.Locked) || other.IsHasBuff(Buff.BuffType.Locked)) return;
        Core.log?.SaveLogFighter(ID, "Swap");
        TakePlace(other.positionInTeam);
    }

    /// <summary>Takes a place in the team and gives its own to the fighter there. Callers check whether that is allowed.</summary>
    internal void TakePlace(int position)
    {
        if (player.fighterList.Find(mate => mate != this && mate.positionInTeam == position) is { } mate) mate.positionInTeam = positionInTeam;
        positionInTeam = position;
        SortByPosition(player.fighterList);
        FinishMove();
    }

    void FinishMove()
    {
        player.ReAssignPositionInTeam();
        player.SortFigther();
        foreach (var mate in player.fighterList) mate.OnPositionChange();
        Core.log?.SaveLogFighter(ID, $"moves to place {positionInTeam}");
        Core.GetTally(side).Quests.move_count++;
    }

    static void Insert(List<Character> team, int index, Character fighter) => team.Insert(Math.Min(index, team.Count), fighter);

    internal static void SortByPosition(List<Character> team)
    {
        // Short and nearly sorted: an insertion sort is stable and allocates nothing.
        for (var i = 1; i < team.Count; i++)
            for (var j = i; j > 0 && team[j - 1].positionInTeam > team[j].positionInTeam; j--)
                (team[j - 1], team[j]) = (team[j], team[j - 1]);
    }

    /// <summary>True if the fighter resists being moved. Every call draws from the dice, and a failure can give a buff.</summary>
    /// <param name="move">Which sign is shown if it does.</param>
    public bool IsMoveRes(Buff.BuffType move = Buff.BuffType.MoveBack)
    {
        var firm = HasPassiveBuff(PassiveBuff.PassiveBuffType.ResMove);
        var draw = Dice.Next(0, 100);
        if (firm || resMove > draw)
        {
            if (IsStanding) Look.ShowResistance(move);
            return true;
        }
        if (GetPassiveBuff(PassiveBuff.PassiveBuffType.GainBuffWhenMoved) is { } passive) GainBuffFromPassiveBuff(passive);
        return false;
    }
}
