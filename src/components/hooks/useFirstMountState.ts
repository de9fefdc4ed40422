import { useEffect, useRef } from 'react';

/** True in the component's first drawing only. */
export function useFirstMountState(): boolean {
  const isFirst = useRef(true);
  useEffect(() => {
    isFirst.current = false;
  }, []);
  return isFirst.current;
}
