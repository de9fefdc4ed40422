/*
 * Finnish texts for calling a meal course from the kitchen. Elapsed time has forms with and
 * without hours: 1 and 5 give “1 h 5 min sitten”.
 */
import type { FinishedTranslation } from '../key';

export const mealCourseOut: FinishedTranslation['mealCourseOut'] = {
  title: 'Pyydä ruokalaji',
  networkErr: 'Ei verkkoyhteyttä. Aiemmat pyynnöt eivät näy.',
  sent: 'Pyydetty %{sent}',
  prepareCourse: 'Valmista ruokalaji',
  mealCourseSentToKitchen: 'Ruokalaji pyydetty: %{courses}',
  minAndHourAgo: '%{hours} h %{minutes} min sitten',
  minAgo: '%{minutes} min sitten',
  withoutMealCourse: 'Ei ruokalajia',
};
