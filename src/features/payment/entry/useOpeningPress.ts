import type { MouseEvent } from 'react';
import { useRef } from 'react';
import { isSecondHalf } from '@/components/press/doublePress';

/**
 * The second half of a double press on the button that opened a view lands on whatever has come up under the finger.
 * This keeps it from there; all later presses count, however quick.
 */
export function useOpeningPress(): { onClickCapture: (event: MouseEvent) => void } {
  const hasBegun = useRef(false);
  return {
    onClickCapture: (event) => {
      if (isSecondHalf(event) && !hasBegun.current) event.stopPropagation();
      else hasBegun.current = true;
    },
  };
}
