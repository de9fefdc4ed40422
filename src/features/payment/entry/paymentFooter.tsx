import type { ReactNode } from 'react';
import { createContext, useContext, useLayoutEffect, useMemo, useState } from 'react';
import { useLatest } from '@/components/hooks/useLatest';
import type { PlainTranslationKey } from '@/translations/key';

export interface FooterAction {
  /** A promise that it answers keeps the button busy until it has settled. */
  onPress: () => unknown;
  disabled?: boolean;
  label?: PlainTranslationKey;
  testID?: string;
}

interface FooterActions {
  primary?: FooterAction;
  secondary?: FooterAction;
}

interface Footer {
  actions: FooterActions;
  setActions: (actions: FooterActions) => void;
}

const NOTHING: FooterActions = {};

const FooterContext = createContext<Footer | null>(null);

/** On a phone a payment's buttons stand in the frame of its dialog: the view inside registers them here. */
export function PaymentModalActionsProvider({ children }: { children: ReactNode }) {
  const [actions, setActions] = useState(NOTHING);
  const footer = useMemo(() => ({ actions, setActions }), [actions]);
  return <FooterContext value={footer}>{children}</FooterContext>;
}

export function usePaymentModalActionsState(): FooterActions {
  const footer = useContext(FooterContext);
  if (!footer) throw new Error('usePaymentModalActionsState must be used within PaymentModalActionsProvider');
  return footer.actions;
}

/** Without a frame that takes them, a payment view draws its buttons itself. */
export const usePaymentModalFooterAvailable = (): boolean => useContext(FooterContext) !== null;

/** Puts a view's button into the frame as long as the view is there. Its handler may be a new one at each drawing. */
export function useRegisterPaymentModalFooter({ onPress, disabled, label, testID }: FooterAction): void {
  const setActions = useContext(FooterContext)?.setActions;
  const press = useLatest(onPress);
  useLayoutEffect(() => {
    setActions?.({ primary: { onPress: () => press.current(), disabled, label, testID } });
    return () => setActions?.(NOTHING);
  }, [setActions, press, disabled, label, testID]);
}
