// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, test } from 'vitest';
import { TabViewContainer } from './TabViewContainer';

afterEach(cleanup);

const shown = () => screen.getByRole('tab', { selected: true }).textContent;

// In the last case 'Drinks' goes from place 1, 'Pantry' moves into that place and is chosen, and
// it stays chosen when 'Drinks' comes back.
test.each([
  ['one more comes before it', [['Lunch', 'Food', 'Drinks', 'Pantry']], 'Drinks'],
  ['one before it goes', [['Drinks', 'Pantry']], 'Drinks'],
  [
    'it goes, and comes again later',
    [
      ['Food', 'Pantry'],
      ['Food', 'Drinks', 'Pantry'],
    ],
    'Pantry',
  ],
])('the tab from which somebody sells stays when %s', (_, changes, expected) => {
  // Titles are the keys and places are counted anew, so 'Drinks' keeps its key while 'Lunch'
  // pushes it from place 1 to 2.
  const draw = (names: string[]) => (
    <TabViewContainer
      routes={names.map((title, index) => ({ key: title, title, index }))}
      renderScene={({ route }) => route.title}
    />
  );
  const { rerender } = render(draw(['Food', 'Drinks', 'Pantry']));
  fireEvent.click(screen.getByRole('tab', { name: 'Drinks' }));
  for (const names of changes) rerender(draw(names));
  expect(shown()).toBe(expected);
});
