import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import type { BuiltInScaleState } from '@/core/platform/builtInScale';
import { builtInScale, isWeightStable } from '@/core/platform/builtInScale';
import { perStore } from '@/core/store/holder';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { clearToaster, showToaster } from '@/core/toaster/toaster';
import { roundQuantity } from '@/core/utils/numbers';
import { SUN_MI_S2_SCALE } from '../rules/models';
import { selectDevices } from '../selectors';
import { findComScale, readComScaleWeight, weightOf } from './comScale';
import { scaleError } from './ScaleError';

/** What the scales of this till are doing at the moment. */
interface ScaleState {
  /** Of the scale that is built in, if there is one. */
  built: BuiltInScaleState | null;
  isBuiltInUsable: boolean;
  isReading: boolean;
}

export const scaleState = perStore(() =>
  createStore<ScaleState>(() => ({ built: null, isBuiltInUsable: false, isReading: false })),
);

export const useScaleState = <R>(pick: (state: ScaleState) => R): R => useStore(scaleState(), pick);

export const hasBuiltInScale = (state: RootState): boolean =>
  builtInScale() !== null && selectDevices(state).some(({ deviceId }) => deviceId === SUN_MI_S2_SCALE);

/** Whether somebody who puts goods on the scale gets their weight. */
export const isScaleUsable = (state: RootState): boolean =>
  findComScale(selectDevices(state)) !== undefined ||
  (hasBuiltInScale(state) && scaleState().getState().isBuiltInUsable);

const COM_SCALE_TIME = 15_000;
const BUILT_IN_SCALE_TIME = 5000;

/** Waits until what lies on it has come to rest. */
function readBuiltInScale(): Promise<number> {
  const { getState, subscribe } = scaleState();
  const standing = (): number | undefined => {
    const { built } = getState();
    return built && isWeightStable(built.status) && built.net > 0 ? built.net / 1000 : undefined;
  };
  return new Promise((resolve, reject) => {
    const end = (): void => {
      clearTimeout(timer);
      stop();
    };
    const look = (): void => {
      const weight = standing();
      if (weight === undefined) return;
      end();
      resolve(roundQuantity(weight));
    };
    const stop = subscribe(look);
    const timer = setTimeout(() => {
      end();
      // One that says nothing is broken; all others wait for goods.
      reject(scaleError('labels.scale.weightRetrievalFailed', getState().built !== null));
    }, BUILT_IN_SCALE_TIME);
    look();
  });
}

/** The weight of what lies on the scale, in kilograms. The user is told to wait for it; one read at a time. */
export const getQuantity = (): ThunkAction<Promise<number>> => async (dispatch, getState) => {
  const { getState: present, setState } = scaleState();
  if (present().isReading) throw scaleError('labels.scale.weightReadInProgress', true);
  setState({ isReading: true });
  const device = findComScale(selectDevices(getState()));
  const duration = device ? COM_SCALE_TIME : BUILT_IN_SCALE_TIME;
  const toast = showToaster('labels.scale.waitingOnWeight', { duration, placement: 'top' });
  try {
    return await (device ? readComScaleWeight(device).then(weightOf) : readBuiltInScale());
  } finally {
    setState({ isReading: false });
    dispatch(clearToaster(toast));
  }
};
