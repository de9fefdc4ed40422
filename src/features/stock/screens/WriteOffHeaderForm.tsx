/*
 * Renders the store picker, the document comment and the button that adds a row. It keeps no state
 * of its own: both fields show the draft that is handed in, and each edit goes to the store as a
 * SET_HEADER action carrying just the changed field, so the reducer leaves the other one as it
 * was. Adding a row is left to the caller through addRow.
 */
import { Button } from '@/components/buttons/Button';
import { DropdownSelect } from '@/components/inputs/DropdownSelect';
import { TextInput } from '@/components/inputs/TextInput';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useDispatch } from '@/core/store/hooks';
import type { WriteOffDraft } from '../types';

interface WriteOffHeaderFormProps {
  draft: WriteOffDraft;
  storeOptions: { value: number; label: string }[];
  addRow: () => void;
  disabled: boolean;
}

const useStyles = makeThemedStyles(({ sizing }, isMobile: boolean) => ({
  form: {
    display: 'flex',
    flexDirection: isMobile ? 'column' : 'row',
    alignItems: isMobile ? 'stretch' : 'center',
    gap: sizing.spacing[30],
  },
  store: { width: isMobile ? '100%' : 280 },
  comment: { flex: isMobile ? 'none' : 1 },
}));

export function WriteOffHeaderForm({ draft, storeOptions, addRow, disabled }: WriteOffHeaderFormProps) {
  // The flag turns the layout: on mobile the fields stack in a column at full width, elsewhere the
  // store has a width of 280 and the comment takes what is left.
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  const dispatch = useDispatch();
  return (
    <div className={styles.form}>
      <div className={styles.store}>
        <DropdownSelect<number>
          value={draft.storeId ?? undefined}
          options={storeOptions}
          handleSelect={(storeId) => dispatch({ type: 'WriteOff/SET_HEADER', payload: { storeId } })}
          disabled={disabled || !storeOptions.length}
          textInputProps={{ label: 'labels.writeOff.store' }}
          testID="writeOffStore"
        />
      </div>
      <TextInput
        label="labels.writeOff.documentComment"
        value={draft.comment}
        onTextChange={(_name, comment) => dispatch({ type: 'WriteOff/SET_HEADER', payload: { comment } })}
        disabled={disabled}
        style={styles.comment}
        testID="writeOffComment"
      />
      <Button label="labels.writeOff.addRow" leftIcon="plus" disabled={disabled} onPress={addRow} testID="addRow" />
    </div>
  );
}
