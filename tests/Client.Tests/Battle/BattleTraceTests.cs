/*
 * Runs battles without a screen and checks the text files that BattleTrace writes about them. The
 * local function Fight plays one battle with a given seed and returns its main log.
 */
using Dorvane.Client.Battle;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Tests.Battle;

public sealed class BattleTraceTests
{
    [Fact]
    public void The_trace_option_logs_each_battle_to_new_files()
    {
        var folder = Directory.CreateTempSubdirectory("dorvane-").FullName;
        var options = new GameOptions { Profile = folder };
        // Without the option there is no log, and the folder stays empty.
        Assert.Null(BattleTrace.Begin(options));
        Assert.Empty(Directory.GetFileSystemEntries(folder));

        var first = Fight(seed: 1);
        Assert.NotEqual(first, Fight(seed: 2));
        // Seed 1 comes again after seed 2. If a battle added to the old files, this text would be
        // longer than the first.
        Assert.Equal(first, Fight(seed: 1));
        foreach (var line in (string[])["ChangeState: StartFighterTurn", "PlayerInteractionState.CheckingPlayerReady", "ProcessPlayerAI", "FighterUseSkillToTargets"])
            Assert.Contains(line, first);
        var fighter = File.ReadAllLines(Path.Combine(folder, "trace", "log_fighter1.txt"));
        Assert.Contains("ToAttack", fighter);
        // The line right after the way back must be "None".
        Assert.Equal("None", fighter[Array.IndexOf(fighter, "ToOriginal") + 1]);
        Assert.True(File.Exists(Path.Combine(folder, "trace", "log_fighter8.txt")));
        // At least one log has to end with exactly these two lines.
        Assert.Contains(Directory.GetFiles(Path.Combine(folder, "trace")), static log => File.ReadAllLines(log) is [.., "Dying", "Death"]);
        Directory.Delete(folder, recursive: true);

        // Begin is called anew for each battle.
        string Fight(ulong seed)
        {
            new PlayCore(new BattleSetup
            {
                Seed = seed,
                Content = GameContent.BuiltIn,
                Team = [Fighter.Create(Fighter.Class.Brawler, 1, 3)],
                Stage = StageLibrary.Create("STG001_1"),
                AutoBattle = true,
                Log = BattleTrace.Begin(options with { Trace = true }),
            }).Run();
            return File.ReadAllText(Path.Combine(folder, "trace", "log.txt"));
        }
    }
}
