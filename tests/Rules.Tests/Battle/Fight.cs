using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;

namespace Dorvane.Rules.Tests.Battle;

/// <summary>A battle with known numbers, played step by step. Its choices are made by <see cref="Answer"/>.</summary>
sealed class Fight : IBattleView
{
    public readonly PlayCore Core;
    public readonly List<string> Log = [];

    /// <summary>Chooses for the player's side. Without it the battle waits.</summary>
    public Action<Player, Character>? Answer;

    public Fight(int team = 2, BaseStage? stage = null, int opponents = 0, ulong seed = 1, PvpType pvp = PvpType.AI_VS_AI, IReadOnlyList<Fighter>? heroes = null)
    {
        Core = new(new()
        {
            Seed = seed,
            Content = heroes is null ? GameContent.BuiltIn : RandomBattle.Content,
            Team = heroes ?? Team(team, 1),
            Stage = stage ?? (opponents > 0 ? null : new TestStage(1)),
            Opponents = opponents > 0 ? Team(opponents, 11) : null,
            Kind = opponents > 0 ? new(PlayCore.GameMode.PVP, pvp) : BattleKind.Story,
            View = this,
            Log = new((_, line) => Log.Add(line)),
        });
    }

    public static Fighter[] Team(int count, int firstId, Fighter.Class @class = Fighter.Class.AllRounder, int level = 3) =>
        [.. Enumerable.Range(firstId, count).Select(id => Fighter.Create(@class, id, level))];

    /// <summary>A plain attack that always hits.</summary>
    public static SkillCore.Skill Blow(int damage, string to = "oooo", int cost = 0, string from = "oooo") => new()
    {
        ID = "SKI_ENE001_001",
        minDamage = damage,
        maxDamage = damage + 1,
        accuracy = 200,
        positionSkillTarget = to,
        positionCanUseSkill = from,
        magnitue4 = cost,
    };

    /// <summary>Lets a fighter use a skill, and teaches it the skill first if necessary.</summary>
    public static string Use(Character fighter, SkillCore.Skill skill, params IReadOnlyList<Character> targets)
    {
        if (fighter.FindSkill(skill.ID) != skill) fighter.skillList.Insert(0, skill);
        return fighter.player.UseSkill(fighter, skill, targets);
    }

    /// <summary>The buffs of a fighter, such as "Shield:2 Poisoned:1".</summary>
    public static string Held(Character fighter) => string.Join(" ", fighter.buffList.Select(buff => $"{buff.buffType}:{buff.number}"));

    public Character Hero(int place = 0) => Core.player1.fighterList[place];
    public Character Enemy(int place = 0) => Core.player2.fighterList[place];

    void IBattleView.BossEntered(Character boss) => Log.Add("The boss enters");
    void IBattleView.Ask(Player player, Character fighter) => Answer?.Invoke(player, fighter);

    /// <summary>Continues the battle until a condition holds. Fails after ten minutes of battle time.</summary>
    public Fight Until(Func<bool> holds)
    {
        for (var step = 0; !holds(); step++)
        {
            Assert.True(step < 18_000, $"It never came to that. Last: {string.Join("; ", Log.TakeLast(5))}");
            Core.Advance(1 / 30f);
        }
        return this;
    }

    public Fight UntilAsked() => Until(() => Core.IsWaitingForChoice);

    /// <summary>Stops all questions in this turn: time passes, and the test controls the fighters directly.</summary>
    public Fight TakeOver()
    {
        UntilAsked().Core.StopAsking();
        return this;
    }
}

/// <summary>Waves of weak enemies. The last one can have a boss.</summary>
sealed class TestStage(int waves, int enemies = 2, bool boss = false, int hp = 50) : BaseStage
{
    public override List<EventBlock> eventBlockList =>
        [.. Enumerable.Range(1, waves).Select(wave => new EventBlock
        {
            isBossStage = boss && wave == waves,
            enemyList = [.. Enumerable.Range(1, enemies)
                .Select(place => new StageMonster("ENE001", "Dog", "AI_ENE001_BadDog", hp, 0, 10, "SKI_ENE001_001", "SKI_ENE001_002")
                {
                    isBoss = boss && wave == waves && place == 1,
                })],
        })];

    public override string stageId => "TEST";
    public override int zoneId => 1;
    public override int stageIndex => 7;
    public override string stageName => "Test";
    public override string bgPath => "";
    public override string bgmPath => "";
}
