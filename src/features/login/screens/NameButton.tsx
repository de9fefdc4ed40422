/*
 * Draws one user as a pressable tile and hands that user back when it is pressed. The lists put it
 * into their grids and may add a line of their own under the name, such as the time of a login. It
 * keeps no state, so what a pick leads to is up to the caller.
 */
import type { ReactNode } from 'react';
import { Pressable } from '@/components/press/Pressable';
import { PRESSED } from '@/components/press/pressFeedback';
import { ThemedText } from '@/components/text/ThemedText';
import { cx } from '@/components/theme/cx';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { fullName } from '@/features/users/rules/names';
import type { PosUser } from '@/features/users/types';

interface NameButtonProps {
  user: PosUser;
  /**
   * Receives the whole user, not just the id.
   */
  onPick: (user: PosUser) => void;
  style?: string;
  /** Under the name. */
  children?: ReactNode;
}

/**
 * The zero minimum width lets a tile shrink to its grid column, so a long name wraps instead of
 * widening the column.
 */
const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  button: {
    display: 'flex',
    flexDirection: 'column',
    justifyContent: 'center',
    gap: 2,
    border: `1px solid ${colors.selection.border}`,
    borderRadius: sizing.borderRadius.md,
    minWidth: 0,
    minHeight: 64,
    padding: `${sizing.spacing[25]}px ${sizing.spacing[40]}px`,
    background: colors.selection.background,
    [PRESSED]: { borderColor: colors.selection.pressedBorder, background: colors.selection.pressedBackground },
  },
}));

/** Somebody to log in as. */
export function NameButton({ user, onPick, style, children }: NameButtonProps) {
  const styles = useStyles();
  // The caller's class is joined to the tile's own, which is how a list places a tile in a certain
  // column. The name may take two lines before it is cut.
  return (
    <Pressable style={cx(styles.button, style)} onPress={() => onPick(user)} testID={`user-${user.vxUserId}`}>
      <ThemedText fontWeight={600} lineHeight={1.25} numberOfLines={2}>
        {fullName(user)}
      </ThemedText>
      {children}
    </Pressable>
  );
}
