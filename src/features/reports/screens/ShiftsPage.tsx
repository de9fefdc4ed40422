/*
 * Puts the shift buttons on a settings page of their own, under a title.
 */
import { SettingsPageContainer } from '@/components/navigation/SettingsPageContainer';
import { ShiftButtons } from '../ShiftButtons';

export function ShiftsPage() {
  return (
    <SettingsPageContainer title="labels.shifts.shift">
      <ShiftButtons />
    </SettingsPageContainer>
  );
}
