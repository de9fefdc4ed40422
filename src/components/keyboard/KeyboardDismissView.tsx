import type { ReactNode } from 'react';
import { cx } from '../theme/cx';
import { makeThemedStyles } from '../theme/makeThemedStyles';
import { KeyboardAvoidingWrapper } from './KeyboardAvoidingWrapper';

const useStyles = makeThemedStyles(({ colors }) => ({ view: { background: colors.background } }));

/** The outer container of a screen with a form. A press beside the fields takes the keyboard away, as on any page. */
export function KeyboardDismissView({ style, children }: { style?: string; children: ReactNode }) {
  const styles = useStyles();
  return <KeyboardAvoidingWrapper style={cx(styles.view, style)}>{children}</KeyboardAvoidingWrapper>;
}
