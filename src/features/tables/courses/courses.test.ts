/*
 * Checks how the rows of a bill are grouped by course and dish, and how the time since a course
 * was called is put into words.
 */
import dayjs from 'dayjs';
import { expect, test } from 'vitest';
import type { InvoiceRow } from '@/features/invoice/types';
import { courseGroups } from './groups';
import { calledText } from './MealCourseOutModal';

test('a course tells once how much of each dish it has; what belongs to none comes first', () => {
  const row = (mealCourse: number | null, productId: number, quantity: number) =>
    ({ mealCourse, productId, quantity }) as InvoiceRow;
  // Course 2 has dish 7 twice, 1 + 0.5 = 1.5, and dish 5 once, which gives [1, 1.5] in the order
  // of the product ids. It isn't in the list of courses, so its id serves as its name.
  const rows = [row(2, 7, 1), row(1, 7, 1), row(2, 5, 1), row(2, 7, 0.5), row(null, 5, 1)];
  const groups = courseGroups(rows, [{ mealCourseId: 1, mealCourseName: 'Starters' }], {});
  expect(groups.map(({ mealCourseName, data }) => [mealCourseName, data.map((line) => line.quantity)])).toEqual([
    ['No course', [1]],
    ['Starters', [1]],
    ['2', [1, 1.5]],
  ]);
});

test.each([
  [59, '59 min ago'],
  [125, '2 h 5 min ago'],
])('a course that was called %i minutes ago says so', (minutes, text) => {
  const now = dayjs('2026-12-31T20:00:30');
  expect(calledText(now.subtract(minutes, 'minute').toISOString(), now)).toBe(text);
  expect(calledText(undefined, now)).toBe('');
});
