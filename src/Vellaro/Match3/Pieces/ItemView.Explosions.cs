namespace Vellaro.Match3;

/// <summary>How a piece explodes: marked first, then blown up while listeners can still see its type and place, then pooled
/// again.</summary>
public partial class ItemView
{
    public virtual void PreExplode(bool showPreExplodeAnim)
    {
        if (Mark(showPreExplodeAnim))
            SignalBus.OnPreExplodeItem?.Invoke(this);
    }

    /// <summary>False when the piece stays: it can't explode in its current state, or a cover took the blast and reports the end.</summary>
    public virtual bool Explode(Action? onComplete, bool showItemExplodeAnim)
    {
        if (!BlowUp(onComplete, showItemExplodeAnim))
            return false;
        RemoveFXLight();
        SignalBus.OnPlayAudioOnceVolume?.Invoke("VS_eliminate", 0.1f, 0.5f);
        Leave(onComplete);
        return true;
    }

    /// <summary>Silently removes a piece that was used up by a merge.</summary>
    public virtual bool MergeExplode(Action? onComplete, bool showItemExplodeAnim)
    {
        if (!BlowUp(onComplete, showItemExplodeAnim))
            return false;
        Leave(() =>
        {
            IsSkillSelected = false;
            onComplete?.Invoke();
        });
        return true;
    }

    public virtual void ResetItem()
    {
        ItemState = ItemState.Normal;
        foreach (var part in new[] { transform, SpriteImage.OrNone()?.Transform })
            if (part.Alive())
                (part.LocalScale, part.LocalEuler) = (Vector3.One, Vector3.Zero);
        ResetAnimator();
        (HasExternal, HasExternal2) = (false, false);
        ForgetOneTurn();
        RemoveCover();
        RemoveFXLight();
        (IsSkillSelected, IsSkillCreated) = (false, false);
    }

    public virtual void RemoveItem()
    {
        (IsExplodeAvailable, IsSkillSelected) = (false, false);
        Cell = null;
        RemoveFXLight();
        RemoveCover();
        RemoveExternal();
        BattleResourceLoader.Instance.RemoveItem(this);
        RemoveItemFromList();
        ForgetOneTurn();
        (transform, TriggerItem) = (null, null);
    }

    /// <summary>Holds the cell and the piece until the blast. False if the piece was already marked.</summary>
    protected bool Mark(bool showPreExplodeAnim)
    {
        if (Cell != null)
            Cell.LockCount++;
        if (ItemState != ItemState.Normal)
            return false;
        ItemState = ItemState.PreExplode;
        if (showPreExplodeAnim)
            PlayAnim("PreExplode");
        return true;
    }

    /// <summary>Takes the piece off the board: reports the blast, frees the cell, and stops counting the piece.</summary>
    protected void TakeOffBoard()
    {
        IsExploding = true;
        Announce();
        LeaveCell();
        (ColorType, ItemType) = (ColorType.None, ItemType.None);
        (IsSpecialCreated, IsExplodeFX, IsOneTurn) = (false, false, false);
        SetOrderFront();
        RemoveExternal();
        RemoveItemFromList();
    }

    /// <summary>The piece stays for its next match, so its bonuses from this one are reset.</summary>
    protected bool CoverTakes(Action? onComplete)
    {
        if (!IsExplodeCover())
            return false;
        Cover!.Explode(onComplete);
        (Multiple, ExtraScore) = (1, 0);
        return true;
    }

    /// <summary>Listeners work out scores and effects, so type, colour and cell must still be set.</summary>
    protected void Announce()
    {
        Multiple *= Match3Util.GetModeItemMultiple(this);
        if (Cell == null)
            return;
        Multiple *= Cell.Multiple * Match3Util.GetModeCellMultiple(Cell);
        SignalBus.OnExplodeItem?.Invoke(this);
    }

    protected void LeaveCell()
    {
        if (Cell?.MatchItem == this)
            (Cell.MatchItem, Cell.PresetItem) = (null, null);
        Cell = null;
    }

    protected void Leave(Action? onComplete) => TansyTools.Instance.DOLateExec(Config.ItemExplodeDelay, () =>
    {
        ResetItem();
        RemoveItem();
        IsExploding = false;
        onComplete?.Invoke();
    });

    private bool BlowUp(Action? onComplete, bool showItemExplodeAnim)
    {
        if (ItemState is not (ItemState.Normal or ItemState.PreExplode) || CoverTakes(onComplete))
            return false;
        if (showItemExplodeAnim)
            PlayAnim("Explode");
        TakeOffBoard();
        return true;
    }
}
