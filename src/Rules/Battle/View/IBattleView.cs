namespace Dorvane.Rules.Battle.View;

/// <summary>
/// The screen of a battle. It is told what happens, in order, and only returns the choices of a person.
/// All members do nothing by default, so a battle runs without a screen.
/// </summary>
public interface IBattleView
{
    static IBattleView None { get; } = new Unseen();

    /// <summary>The side of the player at this screen. It makes no difference to the battle.</summary>
    int Side => 1;

    IFighterLook CreateLook(Character fighter) => IFighterLook.None;

    /// <summary>Called before each step of the battle. A screen that schedules by these steps keeps blows and sounds together on any computer.</summary>
    void Step(float seconds) { }

    /// <summary>The fight against a wave begins.</summary>
    void FightStarted() { }
    void TurnOrderChanged(IReadOnlyList<Character> order) { }
    void TurnStarted(Character fighter) { }

    /// <summary>The fighter has used up one of the items that it brought along.</summary>
    void ItemUsed(Character fighter) { }

    /// <summary>
    /// A person has to choose for this fighter, now or later, by <see cref="PlayCore.Choose"/> or its short forms in <see cref="Player"/>.
    /// In a live battle both sides are asked. For the remote side, the answer is the choice that arrives.
    /// </summary>
    void Ask(Player player, Character fighter) { }

    /// <summary>A script has chosen, and will act after <see cref="PlayCore.AiThinks"/> seconds. Until then a person can take over.</summary>
    void Planned(Character fighter, Choice choice) { }

    /// <summary>The choice has been made, or is no longer needed.</summary>
    void StopAsking() { }

    /// <summary>A choice has been carried out, by a person or a script. Its results are settled, but not shown yet.</summary>
    void Chosen(Choice choice) { }

    void ActionStarted(Character fighter, ActionShow show) { }
    void ActionEnded(Character fighter) { }
    void WalkToNextWave(bool isBoss) { }
    void BossEntered(Character boss) { }
    void FighterLeft(Character fighter) { }

    /// <summary>A side has lost because its last fighter can't attack from its place. The winners' last blow follows after <see cref="PlayCore.StrandedTime"/> seconds.</summary>
    void Stranded(Character last) { }
    void Ended(bool won) { }
    /// <summary>The closing scene is over.</summary>
    void Leave(bool won) { }

    sealed class Unseen : IBattleView;
}
