using System.Numerics;
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>Moving and deleting guns. A gun is either dragged, or picked up with one click and placed with the next, which also works by keyboard.</summary>
public sealed partial class GunRackManager
{
    /// <summary>How far from the wall a gun is carried, in metres, and how fast it follows.</summary>
    private const float CarryDistance = 0.3f, CarrySpeed = 18;

    /// <summary>The slot whose gun is being carried.</summary>
    private GunRackSlot? customizeClickedSlot;
    private bool gunRoomChange, menuGunMoved;

    private void EnterCustomize()
    {
        AudioManager.instance.PlayButton1SFX();
        mode = RackMode.Customising;
    }

    private void ExitCustomize()
    {
        Log.Info("[ExitCustomize] ===== ExitCustomize START =====");
        Log.Info($"[ExitCustomize] gunRoomChange: {gunRoomChange}");
        AudioManager.instance.PlayButton1SFX();
        PutBack();
        if (!gunRoomChange) Log.Info("[ExitCustomize] gunRoomChange is FALSE. Skipping save.");
        StoreMoves();
        Log.Info($"[ExitCustomize] Hiding Customize UI for {currentGunRack!.currentRackStyle.GetSlotSize()} slots.");
        mode = RackMode.Browsing;
        Log.Info("[ExitCustomize] ===== ExitCustomize END =====");
    }

    /// <summary>A click picks up a gun or places the carried one.</summary>
    private void Carry(GunRackSlot slot)
    {
        if (customizeClickedSlot is null) PickUp(slot);
        else HangAt(slot);
    }

    private void PickUp(GunRackSlot slot)
    {
        if (mode != RackMode.Customising || customizeClickedSlot is not null || !slot.HasGunDisplay()) return;
        AudioManager.instance.PlayPickUp();
        customizeClickedSlot = slot;
        UpdateSlotOverlays();
    }

    /// <summary>Ends a drag: places the gun in the slot under the pointer, or puts it back.</summary>
    private void Drop(GunRackSlot from)
    {
        if (customizeClickedSlot != from) return;
        // With the button still down the drag was broken off, as when the window loses focus.
        int under = Input.GetMouseButton(0) ? -1 : slotOverlays.FindIndex(static overlay => overlay.Contains(Input.mousePosition));
        if (under < 0) PutBack(); else HangAt(currentGunRack!.currentRackStyle.gunSlots[under]);
    }

    private void PutBack() { if (customizeClickedSlot is { } slot) HangAt(slot); }

    /// <summary>Places the carried gun in a slot, swapping with any gun already there.</summary>
    private void HangAt(GunRackSlot target)
    {
        GunRackSlot from = customizeClickedSlot!;
        customizeClickedSlot = null;
        if (target == from) from.ResetMovingPos();
        else
        {
            EngagementProfileManager.instance.SwapSlots(from.myGunRack.rackIndex, from.slotIndex, target.slotIndex);
            Log.Info($"&&& gunSlot index is {target.slotIndex} in {target.myGunRack.rackIndex}");
            AudioManager.instance.PlaySaveGun();
            bool fromMenu = IsOnMenu(from), targetMenu = IsOnMenu(target);
            from.SwapSlot(target);
            if (fromMenu || targetMenu) SetMenuGun(fromMenu ? target : from);
            menuGunMoved |= fromMenu || targetMenu;
            gunRoomChange = true;
        }
        UpdateSlotOverlays();
    }

    internal void AskToDelete(GunRackSlot slot) =>
        Confirm(deleteGunPopUpData, "This build will be deleted. You keep the gun and its parts.", () => DeleteGun(slot));

    private void DeleteGun(GunRackSlot slot)
    {
        bool onMenu = IsOnMenu(slot);
        slot.DeleteGun();
        if (onMenu) SetMenuGun(null);
        menuGunMoved |= onMenu;
        gunRoomChange = true;
        StoreMoves();
        UpdateSlotOverlays();
    }

    /// <summary>Saves all pending moves in one request, and the menu gun's slot if it changed. Also called when the player quits in the middle.</summary>
    private void StoreMoves()
    {
        if (gunRoomChange)
        {
            UpdateSlotIndices(currentGunRack!.gunRackData.gunSlotDatas);
            Log.Info("[ExitCustomize] Calling SaveGunRackData()");
            Save(currentGunRack);
            EngagementProfileManager.instance.SaveProcessedProfiles();
            Log.Info("[ExitCustomize] SaveGunRackData() called.");
        }
        if (menuGunMoved) StoreMenuGun();
        gunRoomChange = menuGunMoved = false;
    }

    /// <summary>Moved builds take the numbers of their new slots.</summary>
    private static void UpdateSlotIndices(List<GunSlotData?> slots)
    {
        Log.Info("[ExitCustomize] gunRoomChange is TRUE. Updating slot indices.");
        Log.Info($"[ExitCustomize] gunSlotDatas Count: {slots.Count}");
        for (int i = 0; i < slots.Count; i++)
        {
            if (slots[i] is null) Log.Info($"[ExitCustomize] gunSlotDatas[{i}] is NULL!");
            if (slots[i]?.gunSaveData is not { } gun) continue;
            Log.Info($"[ExitCustomize] Setting slot {i}. Old Index: {gun.slotIndex}, New Index: {i}");
            gun.slotIndex = i;
        }
    }

    /// <summary>The carried gun follows the pointer, or the focused slot when using the keyboard.</summary>
    protected override void Update()
    {
        if (opened) UpdateHoverMarker();
        if (customizeClickedSlot?.gunDisplay is not { } gun || gunRackCamera is not { } view) return;
        float distance = customizeClickedSlot.transform.position.Z - CarryDistance - view.transform.position.Z;
        Vector2 pointer = Focus.visible && Focus.current is { } control ? PointerDispatcher.CenterOf(control.sceneObject) : Input.mousePosition;
        Vector3 wanted = view.ScreenToWorld(new(pointer, distance));
        gun.transform.position = Vector3.Lerp(gun.transform.position, wanted, 1 - MathF.Exp(-CarrySpeed * Time.deltaTime));
    }
}
