import type { ComponentType } from 'react';
import { createContext, useContext, useEffect, useState } from 'react';
import { messageOf } from '@/core/api/errors';
import { addPosErrorLog } from '@/core/log/appLogger';
import type { DeviceFieldsProps } from '../DeviceForm';
import { DeviceForm } from '../DeviceForm';
import type { DeviceFormProps } from '../types';

export interface ModeFieldProps {
  mode: string;
  disabled: boolean;
  choose: (mode: string) => void;
}

interface TerminalMode extends Omit<ModeFieldProps, 'disabled'> {
  /** Back to what the terminal does. */
  reset: () => void;
  Field: ComponentType<ModeFieldProps>;
}

const Mode = createContext<TerminalMode | null>(null);

function Fields({ isEditing }: DeviceFieldsProps) {
  const terminal = useContext(Mode);
  // biome-ignore lint/correctness/useExhaustiveDependencies: what was chosen and not saved goes with the dialog
  useEffect(() => (isEditing ? terminal?.reset : undefined), []);
  return terminal && <terminal.Field mode={terminal.mode} disabled={!isEditing} choose={terminal.choose} />;
}

interface TerminalModeFormProps extends DeviceFormProps {
  Field: ComponentType<ModeFieldProps>;
  usual: string;
  read: () => Promise<string>;
  /** Gives how the terminal works from now on; null when it refused, which the user has heard. */
  write: (mode: string) => Promise<string | null>;
}

/** How such a terminal works is kept on the terminal itself: it is read there, and changed when the device is saved. */
export function TerminalModeForm({ Field, usual, read, write, ...form }: TerminalModeFormProps) {
  const [saved, setSaved] = useState(usual);
  const [mode, choose] = useState(usual);
  const show = (told: string): void => {
    setSaved(told);
    choose(told);
  };
  // biome-ignore lint/correctness/useExhaustiveDependencies: the terminal is asked once
  useEffect(() => {
    read().then(show, (error) => addPosErrorLog(`The terminal's mode was not read: ${messageOf(error)}`));
  }, []);
  const prepare = async (): Promise<boolean> => {
    const now = await write(mode);
    show(now ?? saved);
    return now !== null;
  };
  return (
    <Mode value={{ mode, choose, reset: () => choose(saved), Field }}>
      <DeviceForm {...form} Fields={Fields} prepare={prepare} />
    </Mode>
  );
}
