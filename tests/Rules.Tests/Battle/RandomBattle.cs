using System.Text.Json;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;
using Dorvane.Rules.Time;

namespace Dorvane.Rules.Tests.Battle;

/// <summary>Random teams, with and without items and traits, in any stage or in the arena. The player's side makes random choices among those that the game offers.</summary>
sealed class RandomBattle : IBattleView
{
    static readonly Trait.TraitType[] Traits = Enum.GetValues<Trait.TraitType>();
    static readonly string[] Stages = [.. StageLibrary.Names.Order()];
    static readonly int[] Items = [.. MasterItemData.masterItemList.Where(item => item.skill.Length > 0).Select(item => item.item_id)];

    /// <summary>All skills that a player's fighter can have.</summary>
    public static readonly string[] Skills = [.. GameContent.BuiltIn.Skills.Where(skill => !skill.ID.Contains("_ENE")).Select(skill => skill.ID).Order()];
    static readonly string[] Cards = [.. Skills.Where(id => id.Contains("CRD"))];
    static readonly string[] Moves = [.. Skills.Where(id => !id.Contains("CRD") && !id.Contains("ITM") && !id.Contains("ULT"))];
    static readonly string[] Blows = [.. GameContent.BuiltIn.Skills.Where(skill => skill is { skillAttackType: SkillCore.SkillAttackType.Attack, magnitue4: 0 }
        && Moves.Contains(skill.ID)).Select(skill => skill.ID)];

    /// <summary>Includes artifacts and stones.</summary>
    public static readonly GameContent Content = GameContent.BuiltIn.WithArtifacts(Read("artifacts.csv")).WithStones(Read("stones.csv"));

    readonly BattleSetup _setup;
    readonly Trait.TraitType[] _traits = [];
    readonly Dice _person;
    readonly int _spirit;
    readonly Func<Character, IFighterLook> _look;
    Action? _answer;

    /// <param name="seed">Determines everything about the battle.</param>
    /// <param name="look">Observes a fighter.</param>
    public RandomBattle(ulong seed, Func<Character, IFighterLook>? look = null)
    {
        _look = look ?? (static _ => IFighterLook.None);
        var dice = new Dice(seed);
        _person = new(seed);
        Fighter[] Team(int firstId) => [.. Enumerable.Range(firstId, dice.Next(1, 5)).Select(id =>
        {
            var fighter = Fighter.Create((Fighter.Class)dice.Next(1, 9), id, dice.Next(1, 7));
            fighter.SetEquipment(Fighter.CombatItemSlot, new() { item_id = dice.Pick(Items), amount = dice.Next(0, 3) });
            // Only fighters from the first generation on keep the skills and cards given here.
            if (dice.Next(0, 3) > 0)
                (fighter.generation_id, fighter.cards, fighter.skills) = (1,
                    [.. new[] { dice.Pick(Cards), Cards[(int)(seed * 4 + (ulong)id) % Cards.Length] }.Distinct().Select(card => new Card { script_id = card })],
                    [.. new[] { dice.Pick(Blows), dice.Pick(Moves), dice.Pick(Moves) }.Distinct().Select(move => new Fighter.Skill { skill_code = move })]);
            if (dice.Next(0, 2) == 0)
                for (var slot = 0; slot <= Fighter.FirstCardSlot + 1; slot++)
                    fighter.SetEquipment(slot, new() { item_id = slot < Fighter.FirstSkillSlot ? dice.Pick(Content.Stones).id : dice.Pick(Content.Artifacts).id });
            return fighter;
        })];

        var kind = dice.Next(0, 5);
        _setup = new()
        {
            Seed = seed,
            Content = Content,
            Team = Team(1),
            Kind = kind <= 1 ? BattleKind.Story : new(PlayCore.GameMode.PVP, (PvpType)(kind - 2)),
            Stage = kind <= 2 ? StageLibrary.Create(dice.Pick(Stages)) : null,
            Opponents = kind > 2 ? Team(11) : null,
            AutoBattle = dice.Next(0, 2) == 0,
            Settings = new() { SKILL4_UNLOCK_LEVEL = 1, ULTIMATE_SKILL_UNLOCK_LEVEL = 1 },
        };
        _spirit = dice.Next(2, 6) * 20;
        if (dice.Next(0, 4) == 0) _traits = [.. Enumerable.Range(0, 16).Select(_ => dice.Pick(Traits))];
        (Core, Log) = Create(_setup with { View = this });
    }

    static string Read(string table)
    {
        using var reader = new StreamReader(typeof(RandomBattle).Assembly.GetManifestResourceStream(table)!);
        return reader.ReadToEnd();
    }

    /// <summary>Four fighters as a server would send them, from beginners to the highest level, with random equipment and skill sets.</summary>
    public static List<Combatant> Team(Dice dice, int firstId) => [.. Enumerable.Range(firstId, 4).Select(id =>
    {
        var fighter = Fighter.Create((Fighter.Class)dice.Next(1, 9), id, dice.Next(3, 7));
        fighter.combatItem = new() { item_id = dice.Pick(Items), rid = id, amount = dice.Next(1, 4) };
        for (var slot = 0; slot <= Fighter.LastCardSlot; slot++)
            if (dice.Next(0, 3) > 0)
                fighter.SetEquipment(slot, new() { item_id = slot < Fighter.FirstSkillSlot ? dice.Pick(Content.Stones).id : dice.Pick(Content.Artifacts).id });
        if (dice.Next(0, 2) == 0)
        {
            fighter.ResetCustomSkill();
            foreach (var order in fighter.customSkills) (order.isAlwaysActive, order.castRate) = (dice.Next(0, 2) == 0, dice.Next(0, 100));
            fighter.custom_skill = GameJson.Write(fighter.customSkills);
        }
        return Combatant.Of(fighter);
    })];

    public PlayCore Core { get; }
    public List<string> Log { get; }

    /// <summary>Everything needed to repeat the battle.</summary>
    public override string ToString() =>
        $"""
        Seed {_setup.Seed}: {_setup.Kind.Mode} {_setup.Kind.Pvp}, {_setup.Stage?.GetType().Name}, {Names(_setup.Team)} against {Names(_setup.Opponents ?? [])}
        wave {Core.wave}, round {Core.round}; {string.Join("; ", Log.TakeLast(6))}
        {JsonSerializer.Serialize(Core.Choices)}
        """;

    static string Names(IEnumerable<Fighter> team) => string.Join(", ", team.Select(fighter => $"{(Fighter.Class)fighter.class_id} {fighter.level}"));

    (PlayCore, List<string>) Create(BattleSetup setup)
    {
        var log = new List<string>();
        // Leaves out the lines that say who chooses, because a repeated battle asks no player.
        var core = new PlayCore(setup with
        {
            Log = new((name, line) => { if (!line.StartsWith("ProcessPlayer", StringComparison.Ordinal)) log.Add($"{name}: {line}"); }),
        });
        foreach (var (index, fighter) in core.GetFighterList(1).Concat(core.GetFighterList(2)).Index())
        {
            fighter.SP = _spirit;
            if (_traits.Length > 0) fighter.traits = [_traits[index], _traits[^(index + 1)]];
        }
        return (core, log);
    }

    /// <summary>Plays the battle without interruptions.</summary>
    public RandomBattle Run()
    {
        for (var time = 0; time < 3600 && !Core.gameEnd; time++)
        {
            Core.Run(1);
            Answer();
            // A fighter that can only dodge, against one that never hits, would go on for ever.
            if (Core.round > 300) Core.Defeat();
        }
        Assert.True(Core.gameEnd, "Not over after an hour");
        return this;
    }

    /// <summary>Plays the battle as on a screen: with uneven frames, thinking time, and switches between manual and automatic play at random moments.</summary>
    public void Dawdle()
    {
        var moods = new Dice(_setup.Seed + 1);
        for (var frames = 0; frames < 1_000_000 && !Core.gameEnd; frames++)
        {
            Core.Advance(.2f * moods.NextFloat());
            if (moods.Next(0, 20) == 0)
            {
                // Forecasts must not change the battle.
                foreach (var fighter in Core.GetFighterList(1).Concat(Core.GetFighterList(2))) Core.Foresee(fighter);
                Answer();
            }
            if (moods.Next(0, 100) == 0) Core.player1.SetAutoBattle(!Core.player1.AI);
        }
        Assert.True(Core.gameEnd, "Nobody wants to end it");
    }

    /// <summary>Repeats the battle with the recorded choices.</summary>
    public (PlayCore Core, List<string> Log) Repeat()
    {
        var (core, log) = Create(_setup with { Choices = JsonSerializer.Deserialize<Choice[]>(JsonSerializer.Serialize(Core.Choices))! });
        core.Run();
        return (core, log);
    }

    void IBattleView.Ask(Player player, Character fighter) => _answer = () => Choose(player, fighter, _person);
    IFighterLook IBattleView.CreateLook(Character fighter) => _look(fighter);
    void IBattleView.StopAsking() => _answer = null;

    void Answer()
    {
        _answer?.Invoke();
        _answer = null;
    }

    /// <summary>Makes a random choice among those that are offered and allowed.</summary>
    public static void Choose(Player player, Character fighter, Dice person)
    {
        for (var tries = 0; tries < 10; tries++)
        {
            // Skills that bring in a fighter are rarely possible, so they are always tried first.
            var skill = tries == 0 && fighter.cardSkillList.Find(static card => card.skillProcess.BringsFighter) is { } call
                ? call : person.Pick(player.GetOfferedSkills(fighter));
            if (player.UseSkill(fighter, skill, Aim.Of(fighter, skill).Choose(person)).Length == 0) return;
        }
        if (player.GetSwapPartners(fighter) is { Count: > 0 } partners) player.SwapFighterToPosition(fighter, person.Pick(partners).positionInTeam);
        else player.Pass(fighter);
    }
}
