/*
 * Arabic wording for ordering a meal course from the kitchen and telling how long ago that was.
 */
import type { FinishedTranslation } from '../key';

export const mealCourseOut: FinishedTranslation['mealCourseOut'] = {
  title: 'طلب المرحلة',
  networkErr: 'لا يوجد اتصال بالشبكة. المراحل المطلوبة سابقًا لا تظهر.',
  sent: 'طُلبت %{sent}',
  prepareCourse: 'تحضير المرحلة',
  mealCourseSentToKitchen: 'تم طلب المرحلة: %{courses}',
  minAndHourAgo: 'قبل %{hours} س %{minutes} د',
  minAgo: 'قبل %{minutes} د',
  withoutMealCourse: 'بدون مرحلة',
};
