/*
 * Estonian texts for calling courses to the kitchen and showing how long ago that was.
 */
import type { FinishedTranslation } from '../key';

/**
 * 125 minutes fits minAndHourAgo as '2 h 5 min tagasi'; minAgo has no place for hours.
 */
export const mealCourseOut: FinishedTranslation['mealCourseOut'] = {
  title: 'Käik töösse',
  networkErr: 'Võrguühendus puudub. Varem töösse antud käike ei näidata.',
  sent: 'Töösse antud %{sent}',
  prepareCourse: 'Valmista käik',
  mealCourseSentToKitchen: 'Käik töösse antud: %{courses}',
  minAndHourAgo: '%{hours} h %{minutes} min tagasi',
  minAgo: '%{minutes} min tagasi',
  withoutMealCourse: 'Käiguta',
};
