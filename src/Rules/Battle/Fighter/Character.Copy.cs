using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Records;

namespace Dorvane.Rules.Battle;

public sealed partial class Character
{
    /// <summary>The same fighter in a copy of the battle. It isn't shown, and shares nothing that can change.</summary>
    internal Character Copy(PlayCore core, Player side)
    {
        var copy = (Character)MemberwiseClone();
        (copy.Core, copy.player, copy.Look, copy.Whim) = (core, side, IFighterLook.None, Whim.Copy());
        copy.characterData = characterData with { };
        (copy.buffList, copy.passiveBuffList) = (buffList.ConvertAll(static buff => buff.Copy()), passiveBuffList.ConvertAll(static passive => passive.Copy()));
        (copy.skillList, copy.cardSkillList) = (skillList.ConvertAll(static skill => skill.Clone()), cardSkillList.ConvertAll(static skill => skill.Clone()));
        (copy.ultimateSkill, copy.itemSkill, copy.skillUseCount) = (ultimateSkill?.Clone(), itemSkill?.Clone(), new(skillUseCount));
        (copy._itemStats, copy._named) = (new(_itemStats), _named is null ? null : [.. _named]);
        return copy;
    }

    /// <summary>This fighter as it would have begun the battle with other equipment. It has worn nothing until now, and is replaced in its team.</summary>
    internal Character Wearing(Dictionary<string, Item.EquipmentEffect>? things)
    {
        var dressed = (Character)MemberwiseClone();
        (dressed.skillList, dressed.cardSkillList) = (skillList.ConvertAll(static skill => skill.Clone()), cardSkillList.ConvertAll(static skill => skill.Clone()));
        (dressed.equipmentEffect, dressed._itemStats, dressed.buffList, dressed.passiveBuffList) = (things, [], [], []);
        player.fighterList[player.fighterList.FindIndex(one => one.Number == Number)] = dressed;
        // All are tried with the same luck.
        Core.dice = new(0);
        dressed.OnGameStartEffect();
        dressed.OnSelfTurnEffect(isTurnBegin: true, []);
        return dressed;
    }

    /// <summary>Replaces the other fighters whom this one remembers by their copies.</summary>
    internal void MeetCopies() => (_aimedAt, previosAttackTarget) = (Core.CopyOf(_aimedAt), Core.CopyOf(previosAttackTarget));
}
