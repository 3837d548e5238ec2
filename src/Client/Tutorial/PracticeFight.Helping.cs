using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;

namespace Dorvane.Client.Tutorial;

// What the team does for a fighter who is to show an expensive move: it marks an opponent, and gives spirit. Both are seen before the move is asked for.
public sealed partial class PracticeFight
{
    /// <summary>How long a team-mate gives spirit, learns how to mark somebody, and does so, before the fighter's turn goes on. One comes after the other, so that the mark is what the player has seen last.</summary>
    const float SpiritTime = 2.6f, LendingTime = 2.4f, MarkTime = 3.6f;

    /// <summary>How long the mark is announced, and seen from near.</summary>
    const float MarkNews = 1.8f;

    /// <summary>The team has helped in this turn, and the player has used the last one for something else than the words ask for.</summary>
    bool _isHelped, _goesOwnWay;

    /// <summary>The team-mate knows how to mark somebody.</summary>
    bool _canMark;

    internal static Character? FindMate(Character fighter) => fighter.player.fighterList.Find(one => one != fighter);

    /// <summary>Lets the team help a fighter whose turn begins.</summary>
    /// <returns>Whether there was something to do. The turn goes on after that.</returns>
    bool Help(Character fighter)
    {
        if (_isHelped || Exercise.Act == Dialog.Act.NONE || !Exercise.CanDo(fighter) || FindMate(fighter) is not { } mate) return false;
        _isHelped = true;
        var cost = Exercise.Act switch
        {
            Dialog.Act.ULTIMATE => fighter.maxSP,
            Dialog.Act.COMBINATION => (int)Exercise.FindCombination(fighter)!.magnitue4,
            _ => 0,
        };
        if (Exercise.Act == Dialog.Act.MOVE && _goesOwnWay) mate.Look.Speak("Swap places with me!");
        _pause = 0;
        if (fighter.SP < cost)
        {
            GiveSpirit(fighter, mate, cost - fighter.SP);
            _pause += SpiritTime;
        }
        if (Exercise.Act != Dialog.Act.COMBINATION) return _pause > 0;
        if (!_canMark && FindTeacher(mate) is { } teacher && FindMarked(mate) is null)
        {
            _canMark = true;
            World.After(_pause, () => Lend(teacher, mate));
            _pause += LendingTime;
        }
        World.After(_pause, () => ShowMark(fighter, mate));
        _pause += MarkTime;
        return true;
    }

    /// <summary>Whoever can mark shows a team-mate how. Nobody should look for that in the team-mate's own cards later.</summary>
    void Lend(Character teacher, Character mate)
    {
        World.EndSpeech();
        teacher.Look.Speak($"{World.NameOf(mate)}, try my trick: mark {(FindVictim(teacher) == teacher ? "me" : World.NameOf(FindVictim(teacher)))}!");
        if (World.Find(teacher) is { } from && World.Find(mate) is { } to) World.ThrowLight(from, to, HelpArrives);
    }

    /// <summary>Whom the team-mate marks: rather the other one than whoever shows how.</summary>
    Character FindVictim(Character? teacher) => _battle.player2.fighterList.Where(static one => one.HP > 0).OrderBy(one => one == teacher).First();

    /// <summary>A team-mate marks an opponent, which is seen from near and stays in sight until the fighter strikes there.</summary>
    void ShowMark(Character fighter, Character mate)
    {
        var target = FindMarked(mate) ?? Feint(mate);
        World.EndSpeech();
        World.After(FighterBody.SparTime, () =>
        {
            if (World.Find(target) is { } body) World.Savour(body, MarkNews);
            Panel.News.Announce($"{World.NameOf(target).ToUpperInvariant()} IS MARKED!", MarkNews, Palette.Gold);
        });
        World.After(FighterBody.SparTime + MarkNews, () =>
        {
            World.Rest();
            // The sign of the card comes when the large words are gone.
            Panel.Marked = (target, Exercise.FindCombination(fighter)!);
            mate.Look.Speak("Strike there, and I strike too!");
        });
    }

    /// <summary>The opponent who can really mark, and lends that to a team-mate for the practice. Null if the team-mate can do it.</summary>
    Character? FindTeacher(Character marker) => CanMark(marker) ? null : _battle.player2.fighterList.Find(CanMark);

    static bool CanMark(Character fighter) => fighter.skillList.Exists(static skill => skill.useOnSide == SkillCore.SideName.Enemy && skill.Lists(Buff.BuffType.Weakened));

    /// <summary>The team-mate only strikes along if the mark is its own.</summary>
    static bool IsMarked(Character target, Character marker) => target.buffList.Exists(buff => buff.buffType == Buff.BuffType.Weakened && buff.fromCharacterID == marker.ID);

    internal static Character? FindMarked(Character marker) => marker.Enemies.Find(one => one.HP > 0 && IsMarked(one, marker));

    /// <summary>Marks an opponent with a blow that only hits the air.</summary>
    /// <returns>Whom it marks.</returns>
    Character Feint(Character marker)
    {
        var target = FindVictim(FindTeacher(marker));
        World.Find(marker)?.Greet();
        World.After(FighterBody.SparTime, () =>
        {
            World.Find(target)?.Flinch();
            target.RemoveBuff(Buff.BuffType.Weakened);
            target.AddBuff(Buff.BuffType.Weakened, 2, marker.ID);
            target.Look.Refresh();
        });
        return target;
    }

    /// <summary>Spirit that is spent is gone, so somebody has to give some. One sign says who gives how much to whom. The team-mate comes first; if that isn't enough, the opponents are friends, too.</summary>
    void GiveSpirit(Character fighter, Character mate, int lacking)
    {
        if (World.Find(fighter) is not { } to) return;
        World.EndSpeech();
        var rest = lacking;
        var gifts = new List<(string Name, int Points)>();
        foreach (var giver in _battle.player2.fighterList.Prepend(mate))
        {
            if (rest <= 0) break;
            var given = Math.Min(rest, giver.SP);
            if (given == 0) continue;
            rest -= given;
            gifts.Add((World.NameOf(giver), given / FighterWords.SpiritStep));
            giver.DecreaseFS(100 * given / giver.maxSP);
            if (World.Find(giver) is { } from) World.ThrowLight(from, to, HelpArrives);
        }
        World.After(HelpArrives, () =>
        {
            fighter.IncreaseFS(lacking);
            var sources = gifts.Select(gift => $"\n<size={BattleText.Cause.Size}>{(gifts.Count > 1 ? $"{gift.Points} " : "")}from {gift.Name}</size>");
            fighter.Look.ShowNote($"+{lacking / FighterWords.SpiritStep} SPIRIT{string.Concat(sources)}");
            World.Particles.Throw("spell", to.SpiritPlace.Center.ToVector2(), 1.2f);
        });
    }
}
