import { makeThemedStyles } from '@/components/theme/makeThemedStyles';

/** Both ways to bind a till fill the same card, so that it stays as it is when the tab changes. */
export const useFormStyles = makeThemedStyles(({ sizing }) => ({
  form: { display: 'flex', flex: 1, flexDirection: 'column', gap: sizing.spacing[40] },
  buttons: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[20], marginTop: 'auto' },
}));
