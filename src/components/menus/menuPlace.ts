interface Area {
  top: number;
  bottom: number;
  left: number;
  right: number;
}

/** Below the anchor, above it where there is no room, and never past the upper or the left edge. */
export function placeMenu(anchor: Area, menu: { width: number; height: number }, room: Area): { x: number; y: number } {
  const fitsBelow = anchor.bottom + menu.height <= room.bottom;
  return {
    x: Math.max(room.left, Math.min(anchor.left, room.right - menu.width)),
    y: Math.max(room.top, fitsBelow ? anchor.bottom : anchor.top - menu.height),
  };
}
