import { useEffect } from 'react';
import { backgroundWorker } from '@/core/backgroundWorker';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { isAdyenSDKAvailable } from '../support';
import {
  handleCardReaderAppResumed,
  isAdyenCardReaderConfigured,
  prepareAdyenCardReaderForTransaction,
  subscribeCardReaderState,
  unsubscribeCardReaderState,
} from './operations';

const useHasReader = (): boolean => useSelector((state) => isAdyenSDKAvailable() && isAdyenCardReaderConfigured(state));

/** Follows the reader beside this device, wherever the user is. */
export function useAdyenCardReaderState(isLoggedIn: boolean): void {
  const dispatch = useDispatch();
  const isActive = useHasReader() && isLoggedIn;
  useEffect(() => {
    if (!isActive) return undefined;
    void dispatch(subscribeCardReaderState());
    backgroundWorker.subscribeToAppStateChange('cardReader', (state) => {
      if (state === 'active') void dispatch(handleCardReaderAppResumed());
    });
    return () => {
      backgroundWorker.unsubscribeFromAppStateChange('cardReader');
      void dispatch(unsubscribeCardReaderState());
    };
  }, [dispatch, isActive]);
}

/** Wakes the reader where somebody may be about to pay. */
export function useAdyenCardReaderPreparation(): void {
  const dispatch = useDispatch();
  const isNeeded = useHasReader();
  useEffect(() => {
    if (isNeeded) void dispatch(prepareAdyenCardReaderForTransaction());
  }, [dispatch, isNeeded]);
}
