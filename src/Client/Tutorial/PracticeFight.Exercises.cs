using Dorvane.Client.Battle;
using Dorvane.Rules.Battle;

namespace Dorvane.Client.Tutorial;

// What the player learns by doing it: who can do it, what is said about it, what comes before it, and how its use is seen.
public sealed partial class PracticeFight
{
    List<Exercise> DescribeExercises() =>
    [
        new(Dialog.Act.ATTACK, "attack")
        {
            Why = fighter => _subject is "from" or "to" ? $": {World.NameOf(fighter)} stands on yellow" : ", an orange skill",
            Rest = _ => SayTarget(_subject == "to" ? " on pink" : ""),
        },
        new(Dialog.Act.BUFF, "buff")
        {
            // Only skills whose effect the next turns can show.
            Needs = static fighter => fighter.skillList.Exists(static skill => skill.Lists(Buff.BuffType.Shield)),
            Why = static _ => ": it softens the next blow",
            IsAnswer = true,
            ShowUse = (_, choice) => _helped = choice.Targets.Count > 0 ? _battle.GetCharacterByID(choice.Targets[0]) : null,
        },
        new(Dialog.Act.DEBUFF, "debuff")
        {
            Why = static _ => ": it makes the next blow miss",
            Rest = _ => SayTarget(),
            IsAnswer = true,
        },
        new(Dialog.Act.ULTIMATE, "ultimate")
        {
            Needs = static fighter => fighter.ultimateSkill?.useOnSide == SkillCore.SideName.Enemy,
            Cost = static fighter => fighter.maxSP,
            Why = static _ => ": it stops both opponents",
            Rest = static _ => "In a real fight, full spirit soon burns out. Click an opponent.",
            IsAnswer = true,
            ShowUse = (fighter, _) => CelebrateUltimate(fighter),
            BringsFreeHit = true,
        },
        // No page asks for it: it comes before the one about the combination.
        new(Dialog.Act.MARK, "debuff")
        {
            // Whoever has the combination himself strikes next.
            Needs = fighter => FindCombination(fighter) is null && FindCombination(FindMate(fighter)) is not null && FindTeacher() is not null,
            Prepare = (fighter, _) => Lend(fighter),
            Why = _ => $": it marks {World.NameOf(FindVictim(FindTeacher()))} for a team combination",
            ShowUse = CelebrateMark,
        },
        new(Dialog.Act.COMBINATION, "combination")
        {
            Needs = static fighter => FindCombination(fighter) is not null,
            Cost = static fighter => (int)FindCombination(fighter)!.magnitue4,
            Prepare = PointAtMarked,
            Why = fighter => FindMarked(FindMate(fighter)) is { } marked ? $": {World.NameOf(marked)} is marked" : ": you all strike at once",
            ShowUse = (_, _) => CelebrateCombination(),
        },
        new(Dialog.Act.MOVE, "move")
        {
            Needs = static _ => true,
            Prepare = (_, mate) =>
            {
                if (_otherActs > 0) mate.Look.Speak("Swap places with me!");
            },
            Why = SayWhyNobodyStrikes,
            Rest = fighter => $"Now click {World.NameOf(FindMate(fighter))}.",
            ShowUse = static (fighter, _) => fighter.Look.Speak("We can reach them from here!"),
            BringsFreeHit = true,
        },
    ];
}
