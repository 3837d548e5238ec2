namespace Dorvane.Rules.Records;

/// <summary>The user ids of computer players. They are far above any id that the database will ever give out.</summary>
public static class BotIds
{
    public const int First = 900_000_000;

    public static bool Contains(int user) => user >= First;
}
