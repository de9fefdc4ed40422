/**
 * Words the calling of courses to the kitchen. minAndHourAgo takes hours and minutes apart, so 75
 * minutes reads '1 h 15 min ago', while minAgo takes minutes alone.
 */
export const mealCourseOut = {
  title: 'Call course',
  networkErr: 'No network connection. Earlier calls are not shown.',
  sent: 'Called %{sent}',
  prepareCourse: 'Prepare course',
  mealCourseSentToKitchen: 'Course called: %{courses}',
  minAndHourAgo: '%{hours} h %{minutes} min ago',
  minAgo: '%{minutes} min ago',
  withoutMealCourse: 'No course',
} as const;
