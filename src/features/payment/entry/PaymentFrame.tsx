import type { ReactNode } from 'react';
import { Button } from '@/components/buttons/Button';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import type { FooterAction } from './paymentFooter';
import { usePaymentModalFooterAvailable, useRegisterPaymentModalFooter } from './paymentFooter';

const useStyles = makeThemedStyles(({ sizing }) => ({
  view: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[40], minHeight: 0 },
  content: { minHeight: 0, overflowY: 'auto' },
  notice: { flexShrink: 0, marginBlock: -sizing.spacing[20] },
  footer: { display: 'flex', flexShrink: 0 },
  /** Pressed more than all the others. */
  confirm: { height: 72 },
}));

interface PaymentFrameProps {
  /** On a phone it stands in the frame of the dialog around it. */
  button: Required<Pick<FooterAction, 'onPress' | 'disabled' | 'label'>>;
  isRunning: boolean;
  /** Stays in sight, however low the screen is. */
  notice?: ReactNode;
  testID: string;
  children: ReactNode;
}

/** What every view of a payment looks like: what is to be entered, and below it the button that takes the money. */
export function PaymentFrame({ button, isRunning, notice, testID, children }: PaymentFrameProps) {
  const styles = useStyles();
  const hasFooter = usePaymentModalFooterAvailable();
  const named = { ...button, testID: button.disabled ? 'confirm-disabled' : 'confirm' };
  useRegisterPaymentModalFooter(named);
  return (
    <div className={styles.view} data-testid={testID}>
      <div className={styles.content}>{children}</div>
      {notice && <div className={styles.notice}>{notice}</div>}
      {!hasFooter && (
        <footer className={styles.footer}>
          <Button {...named} size="large" maxWidth loading={isRunning} style={styles.confirm} />
        </footer>
      )}
    </div>
  );
}
