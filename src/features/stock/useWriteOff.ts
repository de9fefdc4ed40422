/*
 * Gives the page its draft, store choices and flags, and keeps the draft's store valid. It fetches
 * the stores for the current user, again whenever that user changes, and waits while there is
 * none.
 */
import { useEffect } from 'react';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { fetchWriteOffStores } from './operations/writeOff';
import { settledStore, storeChoices } from './rules/storeOptions';
import { selectDefaultStoreId, selectWriteOffUserId } from './selectors';
import type { WriteOffDraft } from './types';

interface WriteOffPageModel {
  draft: WriteOffDraft;
  storeOptions: { value: number; label: string }[];
  submitting: boolean;
  isOffline: boolean;
}

/** The draft, whose store always is one that the user may write off from. */
export function useWriteOff(): WriteOffPageModel {
  const dispatch = useDispatch();
  const state = useSelector(({ writeOff }) => writeOff);
  const userId = useSelector(selectWriteOffUserId);
  const defaultStoreId = useSelector(selectDefaultStoreId);
  const isOffline = useSelector(({ offline }) => !offline.online);
  useEffect(() => {
    if (userId !== null) void dispatch(fetchWriteOffStores(userId));
  }, [dispatch, userId]);
  // Worked out on each render and written back only if it differs from the draft. Settling a
  // settled store gives the same value, so the effect below comes to rest after one dispatch.
  const storeId = settledStore(state.draft, state, defaultStoreId);
  useEffect(() => {
    if (storeId !== state.draft.storeId) dispatch({ type: 'WriteOff/INIT_STORE', payload: storeId });
  }, [dispatch, storeId, state.draft.storeId]);
  return {
    draft: state.draft,
    storeOptions: storeChoices(state, defaultStoreId),
    submitting: state.submitting,
    isOffline,
  };
}
