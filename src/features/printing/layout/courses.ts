import { getPrintingLanguage } from '@/features/printing/printingLanguage';
import { translateIn } from '@/translations/translate';
import type { RowKeywords } from './keywords';

const courseHeading = (course: number): string =>
  translateIn(getPrintingLanguage())('labels.numbered.printedCourse', { number: course });

/** The same for a course that is the key of a record: there "null" stands for none. */
export const headingOfKey = (key: string): string => (Number.isNaN(Number(key)) ? '' : courseHeading(Number(key)));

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
