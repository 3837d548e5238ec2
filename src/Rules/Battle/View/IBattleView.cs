namespace Dorvane.Rules.Battle.View;

/// <summary>
/// The screen of a battle: it is told what happens, in order, and asked for nothing but the choices of a person.
/// Every member has a silent default, so a battle runs without a screen.
/// </summary>
public interface IBattleView
{
    static IBattleView None { get; } = new Unseen();

    /// <summary>The side that sits before the screen and hears of its victory. The battle goes the same way for both.</summary>
    int Side => 1;

    IFighterLook CreateLook(Character fighter) => IFighterLook.None;

    /// <summary>A step of the battle begins. What the screen has planned goes by the same steps, so that a blow and its sound fall together on any computer.</summary>
    void Step(float seconds) { }

    void BattleCreated() { }
    /// <summary>The fight of a wave begins.</summary>
    void FightStarted() { }
    void TurnOrderChanged(IReadOnlyList<Character> order) { }
    void TurnStarted(Character fighter) { }

    /// <summary>One of the items that the fighter has brought along is gone.</summary>
    void ItemUsed(Character fighter) { }

    /// <summary>
    /// A person chooses for this fighter, now or later, by <see cref="PlayCore.Choose"/> or its short forms in <see cref="Player"/>.
    /// In a live battle both sides are asked: for the far one the choice that arrives is the answer.
    /// </summary>
    void Ask(Player player, Character fighter) { }

    /// <summary>A script has chosen, and thinks on for <see cref="PlayCore.AiThinks"/> seconds before it acts. A person can still take its side over.</summary>
    void Planned(Character fighter, Choice choice) { }

    /// <summary>The choice is made, or nobody is asked any more.</summary>
    void StopAsking() { }

    /// <summary>A choice has been carried out, whoever made it: what it does to whom is settled, and is yet to be seen.</summary>
    void Chosen(Choice choice) { }

    void ActionStarted(Character fighter, ActionShow show) { }
    void ActionEnded(Character fighter) { }
    void WalkToNextWave(bool isBoss) { }
    void BossEntered(Character boss) { }
    void FighterLeft(Character fighter) { }
    void Ended(bool won) { }
    /// <summary>The closing scene is over.</summary>
    void Leave(bool won) { }

    sealed class Unseen : IBattleView;
}
