import { getPrintingLanguage } from '@/translations/getPrintingLanguage';
import { translateIn } from '@/translations/translate';
import type { RowKeywords } from './keywords';

export const courseHeading = (course: string | number): string =>
  `${course}. ${translateIn(getPrintingLanguage())('labels.mealCourse')}`;

const last = (course: number | null | undefined): number => course ?? Number.POSITIVE_INFINITY;

/** Course by course, each with its heading over the first row; what has no course comes last and has no heading. */
export function inCourses(rows: readonly RowKeywords[]): RowKeywords[] {
  const seen = new Set<number | null | undefined>();
  return [...rows]
    .sort((a, b) => (last(a.mealCourse) === last(b.mealCourse) ? 0 : last(a.mealCourse) - last(b.mealCourse)))
    .map((row) => {
      const course = row.mealCourse ?? null;
      const isFirst = course !== null && !seen.has(course);
      seen.add(course);
      return { ...row, '{mealCourse}': isFirst ? courseHeading(course) : '' };
    });
}
