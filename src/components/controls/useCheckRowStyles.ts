import { PRESSED } from '../press/pressFeedback';
import { makeThemedStyles } from '../theme/makeThemedStyles';

/** A row with a mark and its text, pressed as a whole. */
export const useCheckRowStyles = makeThemedStyles(({ sizing }) => ({
  row: {
    display: 'inline-flex',
    alignItems: 'center',
    gap: sizing.spacing[25],
    borderRadius: sizing.borderRadius.sm,
    minWidth: 40,
    minHeight: 40,
    maxWidth: '100%',
    [PRESSED]: { opacity: 0.7 },
    '&:disabled': { opacity: 0.5 },
  },
}));
