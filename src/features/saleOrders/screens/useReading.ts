import { useCallback, useEffect, useState } from 'react';
import { messageOf } from '@/core/api/errors';
import { latest } from '@/core/utils/latest';

/** Reads when it is first used, whenever `read` is another function, and on request. Until a new answer came the old one stays. */
export function useReading<Found>(read: () => Promise<Found>, first: Found) {
  const [found, setFound] = useState(first);
  const [status, setStatus] = useState<'reading' | 'failed' | 'there'>('reading');
  const [reads] = useState(latest);
  const again = useCallback(async () => {
    const isLatest = reads();
    setStatus('reading');
    try {
      const answer = await read();
      if (!isLatest()) return;
      setFound(answer);
      setStatus('there');
    } catch (error) {
      console.warn('Sale orders were not read:', messageOf(error));
      if (isLatest()) setStatus('failed');
    }
  }, [read, reads]);
  useEffect(() => {
    void again();
    return () => void reads();
  }, [again, reads]);
  return { found, status, again };
}
