interface Area {
  top: number;
  bottom: number;
  left: number;
  right: number;
}

/**
 * Below the anchor, above it where there is no room, and never past the upper or the left edge. It begins where the
 * anchor begins, or ends where that ends.
 */
export function placeMenu(anchor: Area, menu: { width: number; height: number }, room: Area): { x: number; y: number } {
  const fitsBelow = anchor.bottom + menu.height <= room.bottom;
  const fitsBeside = anchor.left + menu.width <= room.right;
  return {
    x: Math.max(room.left, fitsBeside ? anchor.left : Math.min(anchor.right, room.right) - menu.width),
    y: Math.max(room.top, fitsBelow ? anchor.bottom : anchor.top - menu.height),
  };
}
