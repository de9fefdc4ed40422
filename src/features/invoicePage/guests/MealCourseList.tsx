import { useSelector } from '@/core/store/hooks';
import { useTranslate } from '@/translations/useTranslate';
import { useInvoicePageContext } from '../pageContext';
import { ChoiceStrip } from './ChoiceStrip';

/** The course that the next products belong to; nothing where the shop serves everything at once. */
export function MealCourseList({ style }: { style?: string }) {
  const translate = useTranslate();
  const courses = useSelector((state) => state.mealCourses.list);
  const { selectedMealCourse, setSelectedMealCourse } = useInvoicePageContext((page) => ({
    selectedMealCourse: page.selectedMealCourse,
    setSelectedMealCourse: page.setSelectedMealCourse,
  }));
  if (courses.length === 0) return null;
  return (
    <ChoiceStrip
      icon="room-service"
      label={translate('labels.mealCourse')}
      choices={courses.map(({ mealCourseId, mealCourseName }) => ({
        value: mealCourseId,
        label: mealCourseName,
        testID: `mealCourse-${mealCourseId}${mealCourseId === selectedMealCourse ? '-selected' : ''}`,
      }))}
      selected={selectedMealCourse}
      onChoose={setSelectedMealCourse}
      style={style}
      testID="mealCourseListScrollView"
    />
  );
}
