// @vitest-environment jsdom
import { cleanup, render } from '@testing-library/react';
import { afterEach, expect, test } from 'vitest';
import { ForemostLayers, Layer } from './Layer';
import { getTopLayer } from './layerStack';

afterEach(cleanup);

const draw = (name: string, open = true) => (
  <Layer open={open} label={name} onDismiss={() => {}}>
    {name}
  </Layer>
);

test('a payment on its terminal stays over a sheet that opens anew as the tablet is turned', () => {
  const page = (isSheetOpen: boolean) => (
    <>
      <ForemostLayers value>{draw('Terminal')}</ForemostLayers>
      {draw('Sum', isSheetOpen)}
    </>
  );
  const { rerender } = render(page(false));
  rerender(page(true));
  expect(getTopLayer()?.root.getAttribute('aria-label')).toBe('Terminal');
});
