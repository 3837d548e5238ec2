/*
 * Sets up four sample fighters for a test battle and logs the screen modes. Fill is the way in: it
 * has Create draw random parts for each class, puts fixed stats and skills on top, stores the
 * results at 0 to 3, chooses the mode and finally logs.
 */
using System.Diagnostics;
using Dorvane.Engine.Input;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Microsoft.Xna.Framework.Graphics;
using static Dorvane.Art.Figures.CharacterCore;

namespace Dorvane.Client.Workshop.Sandbox;

/// <summary>Fills side 1 with sample fighters, in place of the previous ones. Their body parts are random.</summary>
static class DemoCore
{
    public static void Fill(FighterStore store)
    {
        // The numbers are HP, SP, speed and power, in this order: 110, 90, 60 and 90 here.
        store[0] = Create(Fighter.Class.Destroyer, 110, 90, 60, 90, "SKI_DTY_008", "SKI_DTY_005", "SKI_DTY_006", "SKI_DTY_010");
        store[1] = Create(Fighter.Class.Brawler, 120, 80, 80, 70, "SKI_BRL_015", "SKI_BRL_007", "SKI_BRL_002", "SKI_BRL_016");
        store[2] = Create(Fighter.Class.AllRounder, 90, 140, 120, 20, "SKI_ARD_006", "SKI_ARD_005", "SKI_ARD_004", "SKI_ARD_002");
        store[3] = Create(Fighter.Class.Trickster, 80, 200, 140, 10, "SKI_TST_010", "SKI_TST_004", "SKI_TST_005", "SKI_TST_014");
        store.ChooseMode(PlayCore.GameMode.AVA);
        LogScreen();
    }

    /// <summary>Logs the current screen resolution, and all others that the screen supports.</summary>
    static void LogScreen()
    {
        var now = GraphicsAdapter.DefaultAdapter.CurrentDisplayMode;
        Trace.TraceInformation($"Screen Width : {now.Width}");
        Trace.TraceInformation($"Screen Height : {now.Height}");
        foreach (var (width, height, rate) in DisplayModes.All) Trace.TraceInformation($"{width}x{height} : {rate}");
    }

    /// <summary>
    /// The parts come from the draw, and the values below replace its other data. ID and name are
    /// drawn separately, so their numbers usually differ. SP and maxSP are equal, so a fighter
    /// starts with full SP.
    /// </summary>
    static Character.CharacterData Create(Fighter.Class type, int hp, int sp, int speed, int power, params List<string> skills) => PartPicker.Draw(type) with
    {
        ID = $"{type}{Random.Shared.Next(9999999)}",
        fighterName = $"{type}{Random.Shared.Next(9999999)}",
        HP = hp,
        SP = sp,
        maxSP = sp,
        Speed = speed,
        Power = power,
        skillList = skills,
    };
}
