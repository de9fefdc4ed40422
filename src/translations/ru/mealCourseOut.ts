/*
 * Russian texts for telling the kitchen to prepare a course. With `hours` 1 and `minutes` 5,
 * `minAndHourAgo` reads "1 ч 5 мин назад".
 */
import type { FinishedTranslation } from '../key';

export const mealCourseOut: FinishedTranslation['mealCourseOut'] = {
  title: 'Готовить подачу',
  networkErr: 'Нет связи. Прежние команды кухне не показаны.',
  sent: 'Отправлено %{sent}',
  prepareCourse: 'Готовить подачу',
  mealCourseSentToKitchen: 'Кухне передана подача: %{courses}',
  minAndHourAgo: '%{hours} ч %{minutes} мин назад',
  minAgo: '%{minutes} мин назад',
  withoutMealCourse: 'Без подачи',
};
