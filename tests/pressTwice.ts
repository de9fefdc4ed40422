import type { Locator } from 'playwright-core';

/** Between two presses in the same place that are both meant: at once the second one would count for the first. */
export const restFinger = (): Promise<void> => new Promise((resolve) => setTimeout(resolve, 300));

/**
 * As a hurried finger does: in the same place, before the eye has seen what the first press did. No browser says that they
 * belong together, as Android's takes each tap for a first one.
 */
export async function pressTwice(target: Locator): Promise<void> {
  // What has come by itself takes no press before somebody can have seen it.
  await target.hover();
  const box = await target.boundingBox();
  if (!box) throw new Error('There is nothing to press');
  const [x, y] = [box.x + box.width / 2, box.y + box.height / 2];
  const { mouse } = target.page();
  await mouse.click(x, y);
  await new Promise((resolve) => setTimeout(resolve, 60));
  await mouse.click(x, y);
  await restFinger();
}
