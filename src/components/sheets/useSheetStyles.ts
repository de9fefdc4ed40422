import { makeThemedStyles } from '../theme/makeThemedStyles';

export const SHEET_CORNER_RADIUS = 15;

/** The rows of a sheet, for the sheets themselves and for what screens put into them. */
export const useSheetStyles = makeThemedStyles(({ colors, sizing, safeArea }) => ({
  header: { flexShrink: 0, padding: sizing.spacing[50] },
  content: {
    paddingInline: sizing.spacing[50],
    paddingBottom: safeArea.bottom || sizing.spacing[50],
  },
  footer: {
    display: 'flex',
    flexShrink: 0,
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: sizing.spacing[25],
    padding: sizing.spacing[50],
    background: colors.backgroundColors.lighter,
  },
  /** Both are as wide as the other while their labels fit; a long one takes room from a short one, or a row of its own. */
  answer: { minWidth: 'auto' },
}));
