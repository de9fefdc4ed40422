export const mealCourseOut = {
  title: 'Title',
  networkErr: 'Network err',
  sent: 'Sent %{sent}',
  prepareCourse: 'Prepare course',
  mealCourseSentToKitchen: 'Meal course sent to kitchen %{courses}',
  minAndHourAgo: 'Min and hour ago %{hours} %{minutes}',
  minAgo: 'Min ago %{minutes}',
  withoutMealCourse: 'Without meal course',
} as const;
