// @vitest-environment jsdom
import { cleanup, render } from '@testing-library/react';
import { afterEach, expect, test } from 'vitest';
import { Layer, LayerRank } from './Layer';
import { getTopLayer } from './layerStack';

afterEach(cleanup);

test.each([
  ['a payment on its terminal stays over a sheet', ['Terminal', 1], ['Sum', 0]],
  ['the question whether a card was charged stays over that payment', ['Question', 2], ['Terminal', 1]],
] as const)('%s that opens anew as the tablet is turned', (_, [top, topRank], [other, otherRank]) => {
  const draw = (name: string, rank: number, open = true) => (
    <LayerRank value={rank}>
      <Layer open={open} label={name} onDismiss={() => {}}>
        {name}
      </Layer>
    </LayerRank>
  );
  const page = (isOtherOpen: boolean) => (
    <>
      {draw(top, topRank)}
      {draw(other, otherRank, isOtherOpen)}
    </>
  );
  // The layer of lower rank opens last on purpose. openLayer puts a newcomer before the first open
  // layer of greater rank, 1 over 0 or 2 over 1 here, so the one that was there first stays at the
  // end, where getTopLayer looks.
  const { rerender } = render(page(false));
  rerender(page(true));
  expect(getTopLayer()?.root.getAttribute('aria-label')).toBe(top);
});
