import type { HTMLAttributes } from 'react';
import { createContext, useContext } from 'react';
import { useKeyboardHeight } from '@/core/platform/keyboard';
import { platformName } from '@/core/platform/platform';
import { cx } from '../theme/cx';
import { makeThemedStyles } from '../theme/makeThemedStyles';

/** True inside whatever makes room for the on-screen keyboard already. */
export const KeyboardAvoidedContext = createContext(false);

export interface KeyboardAvoidingProps extends Omit<HTMLAttributes<HTMLDivElement>, 'style' | 'className'> {
  /** Whether the content gets less height, or the same with room below it. */
  behavior?: 'height' | 'padding';
  style?: string;
}

const useStyles = makeThemedStyles({
  wrapper: { position: 'relative', display: 'flex', flexDirection: 'column', width: '100%', height: '100%' },
});

/** Fills its parent and keeps its content clear of the on-screen keyboard. */
export function KeyboardAvoidingWrapper({
  behavior = platformName === 'ios' ? 'padding' : 'height',
  style,
  children,
  ...rest
}: KeyboardAvoidingProps) {
  const styles = useStyles();
  const covered = useKeyboardHeight();
  const isAvoided = useContext(KeyboardAvoidedContext) || covered === 0;
  const room = behavior === 'height' ? { height: `calc(100% - ${covered}px)` } : { paddingBottom: covered };
  return (
    <div {...rest} className={cx(styles.wrapper, style)} style={isAvoided ? undefined : room}>
      <KeyboardAvoidedContext value>{children}</KeyboardAvoidedContext>
    </div>
  );
}
