/*
 * Lets an operation wait for a modal: `ask` returns a promise, and the modal's answer hides the
 * modal and resolves it.
 */
import type { ReactNode } from 'react';
import { useCallback, useEffect, useRef, useState } from 'react';
import type { AskTerms } from '../operations/selectClientCardForInvoice';
import { TermsAndConditionsModal } from './TermsAndConditionsModal';

type Answer = (agrees: boolean | null) => void;

/** The question for the terms: draw `question`, and `ask` when it is needed. Whoever leaves has not answered. */
export function useTermsQuestion(): { ask: AskTerms; question: ReactNode } {
  const [answer, setAnswer] = useState<Answer | null>(null);
  const open = useRef<Answer | null>(null);
  const ask = useCallback<AskTerms>(() => {
    // A second `ask` settles the first with null, so no earlier caller is left waiting.
    open.current?.(null);
    return new Promise((resolve) => {
      const settle: Answer = (agrees) => {
        setAnswer(null);
        open.current = null;
        resolve(agrees);
      };
      open.current = settle;
      // Wrapped, because React would call a bare function as an updater.
      setAnswer(() => settle);
    });
  }, []);
  // Leaving the screen counts as null.
  useEffect(() => () => open.current?.(null), []);
  return { ask, question: answer && <TermsAndConditionsModal handleChange={answer} /> };
}
