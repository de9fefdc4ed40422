/*
 * Latvian texts for calling a course to the kitchen and saying how long ago that was. networkErr
 * warns that earlier calls are not visible.
 */
import type { FinishedTranslation } from '../key';

export const mealCourseOut: FinishedTranslation['mealCourseOut'] = {
  title: 'Gatavot kārtu',
  networkErr: 'Nav tīkla savienojuma. Agrāk nodotās kārtas nav redzamas.',
  sent: 'Nodota %{sent}',
  prepareCourse: 'Gatavot kārtu',
  mealCourseSentToKitchen: 'Kārta nodota gatavošanai: %{courses}',
  minAndHourAgo: 'pirms %{hours} h %{minutes} min',
  minAgo: 'pirms %{minutes} min',
  withoutMealCourse: 'Bez kārtas',
};
