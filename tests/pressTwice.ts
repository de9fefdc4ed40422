import type { Locator } from 'playwright-core';

/** As a hurried finger does: in the same place, before the eye has seen what the first press did. */
export async function pressTwice(target: Locator): Promise<void> {
  await target.waitFor();
  const box = await target.boundingBox();
  if (!box) throw new Error('There is nothing to press');
  const [x, y] = [box.x + box.width / 2, box.y + box.height / 2];
  const { mouse } = target.page();
  await mouse.click(x, y);
  await new Promise((resolve) => setTimeout(resolve, 60));
  await mouse.down({ clickCount: 2 });
  await mouse.up({ clickCount: 2 });
}
