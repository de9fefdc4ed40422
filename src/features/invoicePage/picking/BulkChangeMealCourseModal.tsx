import { useState } from 'react';
import { useSelector } from '@/core/store/hooks';
import { ChoiceDialog } from './ChoiceDialog';
import { useEditRowsInBulk } from './useEditRowsInBulk';

/** The picked rows are served with another course. */
export function BulkChangeMealCourseModal({ onClose }: { onClose: () => void }) {
  const courses = useSelector((state) => state.mealCourses.list);
  const [course, choose] = useState<number | null>(null);
  const edit = useEditRowsInBulk();
  return (
    <ChoiceDialog
      title="labels.invoiceRow.bulkChangeCourse"
      icon="room-service"
      choices={courses.flatMap(({ mealCourseId, mealCourseName }) =>
        mealCourseId === 0 ? [] : { value: mealCourseId, label: mealCourseName },
      )}
      chosen={course === null ? [] : [course]}
      onChoose={choose}
      onConfirm={() => {
        if (course === null) return;
        onClose();
        edit({ mealCourse: course });
      }}
      onClose={onClose}
    />
  );
}
