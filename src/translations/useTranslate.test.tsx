// @vitest-environment jsdom
import { act, cleanup, render, screen } from '@testing-library/react';
import { useMemo } from 'react';
import { afterEach, expect, test } from 'vitest';
import { i18n } from './translate';
import { useTranslate } from './useTranslate';

afterEach(() => {
  cleanup();
  // `i18n` is shared by the whole module, so Finnish would otherwise stay on for a later test.
  i18n.locale = 'en';
});

function Heading() {
  const translate = useTranslate();
  // The memo depends on the function alone: without a new one it would keep the English text.
  return useMemo(() => `${translate('labels.table')} 5`, [translate]);
}

test('what a screen has worked out once is said anew when the texts of its language arrive', () => {
  render(<Heading />);
  act(() => {
    i18n.locale = 'fi';
    i18n.store('fi', { labels: { table: 'Pöytä' } });
  });
  expect(screen.getByText('Pöytä 5')).toBeTruthy();
});
