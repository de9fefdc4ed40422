/*
 * Takes a typed table name and passes it on trimmed, either from the add button or when the field
 * is submitted.
 */
import { useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { TextInput } from '@/components/inputs/TextInput';

const LONGEST_NAME = 20;

/** A table that stands on no list: two pushed together, or the bench outside. */
export function CustomTableInput({ onAdd, style }: { onAdd: (tableName: string) => void; style?: string }) {
  const [name, setName] = useState('');
  // Submitting the field bypasses the button's disabled state, so a name of nothing but blanks has
  // to be stopped here as well.
  const add = (): void => {
    const tableName = name.trim();
    if (tableName) onAdd(tableName);
  };
  return (
    <TextInput
      label="labels.chooseTable.customTable"
      value={name}
      maxLength={LONGEST_NAME}
      autoCapitalize="sentences"
      onTextChange={(_, text) => setName(text)}
      onSubmitEditing={add}
      right={
        <Button size="small" type="secondary" label="labels.chooseTable.add" disabled={!name.trim()} onPress={add} />
      }
      style={style}
      testID="customTableName"
    />
  );
}
